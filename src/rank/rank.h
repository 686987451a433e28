// What other features may open here.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"

void showRankListWnd(ERankTab tab);
void showRankTipWnd(const Value& formation);
void showRankTipSingleWnd(const Value& hero, bool fromFormation);
void showOsRankWnd();
void showMainLvbuWnd();                              // the strongest players,
void showMainLvbuSubWnd();                           // and how to become one
void askRankArena();                                  // shows the arena's with the answer
