// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void showHeroTrialWnd();
void showHeroTrialDetailWnd(ETrialType trial);
void showEmbattleTrial(ETrialType trial, ETrialLevel level);
void showHeroTrialSweepWnd(const Value& result);
