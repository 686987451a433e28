// What the arena, the tower and the trials share, and what rankings and tools ask of them.
#pragma once
#include "rules/common/enums.h"
#include "server/host/Answer.h"

namespace server {

Value heroesOf(int id);  // a player's or a person's line-up, as others see it
Value tipsOf(int id);    // his PlayerBaseInfo, with his legion's name

int bestArenaRank(const Player& player);  // 0: he has never come

Value arenaReport(Player& player, const std::string& uuid);  // the summary of a fight that his arena still lists, or none

// For the seasoned player
void enterArena(Player& player, int place);
void inventArenaPast(Player& player);
void climbTower(Player& player, int layer);
void passTrials(Player& player, ETrialLevel level);
void openContest(double since);  // a server time

}
