// What other features may open here.
#pragma once
#include "engine/Value.h"

void showGmActivityWnd(int tab);
void showGmTimeHeroWnd(int index);
void showTimeHeroListWnd();
void showGmTimeGiftWnd();
void showGmCrossTurntableWnd();
void showGmCrossTurntableAwardWnd(bool box, int index);
void showGmTimeForceFightWnd(const Value& boss);
void showGmTimeForceTeamWnd(const Value& boss);
void showGmTimeForceBalanceWnd();
void showGmShopBuyConfirm(const Value& goods, int actId, int count);
void showGmWorldCupWnd();
void showGmWorldCupSubWnd();
// May be called whether or not a window is open: for now it does nothing, while the functions
// above answer with notOpenYet().
void hideGmActivityWnd();
