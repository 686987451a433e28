// Some things keep for some days only. What is left of them is sold, and nobody takes it in payment any more.
#pragma once
#include "base/Value.h"

inline bool hasExpired(const Value& stack, double now) {
    double until = stack["TimeLimit"].real();
    return until && until <= now;
}
