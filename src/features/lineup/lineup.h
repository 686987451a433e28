// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void showFormationWnd(bool fromEmbattle = false);
void showFormationTip(int tech);
void hideFormationTip();
void showTeamForce();

void hideEmbattle();
void showEmbattleAndRefreshItems();
void gotoPrevWnd();  // after a fight: the window that it was chosen from
