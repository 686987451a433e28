// What other features may open here.
#pragma once
#include "rules/common/enums.h"
#include "base/Value.h"

void showHeroTrialWnd();
void showHeroTrialDetailWnd(ETrialType trial);
void showHeroTrialSweepWnd(const Value& result);
