// Features that rest at night.
//
//   button->grey = rests(EFuncType::Pata) ? Yes : AsAbove;
//   button->tap = [] { if (!tellRest(EFuncType::Pata)) climb(); };
#pragma once
#include "rules/common/enums.h"

bool rests(EFuncType func);
bool tellRest(EFuncType func);  // until when, by a bubble; false while it is awake
