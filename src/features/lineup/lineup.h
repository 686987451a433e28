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
void showEmbattleLevel(ELevelType level, int force, int levelId);
void showEmbattleArena(const Value& opponent);
void showEmbattleChat(const Value& player);
void showEmbattleFriend(const Value& player);
void showEmbattleFriendBoss(const Value& boss);
void showEmbattleLegionBoss(const Value& boss);
void showEmbattleLegionMem(const Value& player);
void showEmbattlePata(const Value& opponent, int layer);
void showEmbattleYuanzheng(const Value& opponent, int index);
void showEmbattleTrial(ETrialType trial, ETrialLevel level);
void showEmbattleWorldRes(int node);
void showEmbattleWorldHorse(int node, const Value& opponent);
void showEmbattleWorldBoss(int boss, const Value& buffList);
void gotoPrevWnd();  // after a fight: the window that it was chosen from
