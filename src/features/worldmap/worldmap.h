// What other features may open here.
#pragma once
#include "base/Value.h"

class qoWorldMap;

void showWorld();
void hideWorld();
qoWorldMap* shownWorldMap();  // to find a node on it; none while the window is hidden

void showWorldResWnd(int node);      // one that the player holds
void showWorldResInfoWnd(int node);  // one that he would have to take: the window "WorldResInfo" with its "btnFight"
void showEmbattleWorldRes(int node);
void showWorldLeftResWnd(const Value& settleList);
void showWorldFastGetResWnd(const Value& awardList);
void showWorldTaskWnd(const Value& task);
void showWorldTaskSetWnd(const Value& task);

void showWorldRobInfoWnd(int node);
void showWorldBoxWnd(int node);
void showWorldGameWnd(int node);
void showWorldYuanZheng();

void showWorldBoss();
void showWorldBossRank(const Value& rank);
void showWorldBossBalance();
void showWorldBossAward();
void hideWorldBossAward();
void showCDClearWnd(int node);
