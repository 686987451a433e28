// What other features may open here.
#pragma once
#include "base/Value.h"

void showPataWnd();
void showPataFirstAwardWnd();
void showPataSaoDangBuyWnd(const Value& sweep);
void showPataSaoDangAwardWnd(const Value& awardList, bool ofArena = false);
void hidePataSaoDangWnds();
void showPataScoreAwardWnd();
void doShowPataBalance();  // what ended the battle decides which
void showPataBalanceWin();
