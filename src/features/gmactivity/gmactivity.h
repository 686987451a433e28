// What other features may open here.
#pragma once
#include "base/Value.h"

void showGmActivityWnd(int tab = 0);  // without one: the tab that was open last; kGmActivityHandler->firstTabOf() knows them
void hideGmActivityWnd();
void showGmTimeHeroWnd(int index);  // from 1
void showTimeHeroListWnd();
void showGmTimeGiftWnd();
void showGmCrossTurntableWnd();
void showGmTimeForceFightWnd(const Value& boss);
void showGmShopBuyConfirm(const Value& goods, Uid actId, int count);
void showGmWorldCupWnd();

void showRobberWnd();
