// What other features may open here.
#pragma once
#include "base/Value.h"

void showPataWnd();
void showPataFirstAwardWnd();
void showPataSaoDangWnd();  // of the step that the sweep has come to, unless it is open
void showPataSaoDangBuyWnd();
void showPataSaoDangAwardWnd(const Value& awardList, bool ofArena = false);
void showPataScoreAwardWnd();
void doShowPataBalance();  // what ended the battle decides which
void showPataBalanceWin();
