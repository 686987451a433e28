// What other features may open here.
#pragma once
#include "engine/Value.h"

// Parameter types have to stay the same here and in the definitions. If only one side changes, C++
// takes the two for different overloads, and callers fail at the link and not where the mistake
// is.
void showWorld();
void showWorldRobInfoWnd(int node);
void showWorldBoxWnd(int node);
void showWorldGameWnd(int node);
void showWorldYuanZheng();
void showWorldResWnd(int node);
void showWorldResInfoWnd(int node);
void showWorldLeftResWnd(const Value& settleList);
void showWorldFastGetResWnd(const Value& awardList);
void showCDClearWnd(int node);
void showWorldTaskWnd(const Value& task);
void showWorldTaskSetWnd(const Value& task);
void showWorldHeroSelectWnd();

void showWorldBoss();
void showWorldBossInspire();
void showWorldBossAward();
void showWorldBossRank(const Value& rank);
void showWorldBossBalance();
void showRobberWnd();
void showRobberAwardWnd(bool box, int index);
