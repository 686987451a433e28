// Records keep what is owned, open or taken as lists of its numbers.
//
//   if (holds(taken, chest)) refuse(EErrorCode::AwardAlreadyGain);
#pragma once
#include "Value.h"

inline bool holds(const Value& numbers, int number) {
    for (Value item : numbers)
        if (item.num() == number) return true;
    return false;
}
