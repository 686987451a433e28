// What other features may open here.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"

void showHeroTrialWnd();
void showHeroTrialDetailWnd(ETrialType trial);
void showHeroTrialSweepWnd(const Value& result);
