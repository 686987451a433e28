// What stands before a fight, a sweep or a reset of a level, wherever it is chosen. Each check tells the player what is missing
// and how he gets it.
//
//   if (canPayLevel(at) && hasEntries(at)) showEmbattleLevel(at.mode, at.force, at.level);
#pragma once
#include "rules/campaign/qoForceTables.h"

struct LevelAt {
    ELevelType mode = 0;
    int force = 0, level = 0;
    bool isGeneral() const { return isGeneralLevel(level); }
};

int getNeedTili(const LevelAt& at, int fights = 1);
bool canPayLevel(const LevelAt& at, int fights = 1);
bool hasSweepTickets(int count);
EExchangeType lackedBySweep(const LevelAt& at);  // what the exchange has for him: 0 when he can pay for one
bool hasEntries(const LevelAt& at);
int resetsLeft(const LevelAt& at);  // today; below 0 without a limit
void askReset(const LevelAt& at, const char* question = "重置关卡进入次数需要花费{}钻石，是否继续？(今日已重置{}次)");  // and resets
