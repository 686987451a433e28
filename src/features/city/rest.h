// Features that rest at night.
//
//   button->grey = rests(EFuncType::Pata) ? Yes : AsAbove;
//   button->tap = [] { if (!tellRest(EFuncType::Pata)) climb(); };
#pragma once
#include "rules/common/enums.h"
#include <string>

bool rests(EFuncType func);
std::string whyItRests(EFuncType func);  // until when; "" while it is awake
bool tellRest(EFuncType func);           // says so by a bubble
