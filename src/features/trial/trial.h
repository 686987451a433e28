// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void showHeroTrialWnd();
void showHeroTrialDetailWnd(ETrialType trial);
void showHeroTrialSweepWnd(const Value& result);
