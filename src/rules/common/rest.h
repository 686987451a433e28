// Features that rest at night, for client and server: each gives its clock, and how far its local time is ahead of it.
#pragma once
#include "enums.h"

bool restsAt(EFuncType func, double time, int zone);
constexpr int Resting = 3035;  // the error that tells so
