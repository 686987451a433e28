// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void showRankListWnd(ERankTab tab);
bool isRankListShown();
void showRankTipWnd(const Value& formation);  // a player and his line-up; WS_Player_BaseFormation_Req leads here
void showRankTipSingleWnd(const Value& hero, bool fromFormation = false);
void showOsRankWnd();  // the contest of a new server
void hideOsRankWnd();
void showMainLvbuWnd();     // the strongest players,
void showMainLvbuSubWnd();  // and how to become one
