// What the arena, the tower and the trials share, and what rankings and tools ask of them.
#pragma once
#include "rules/common/enums.h"
#include "server/host/Answer.h"

namespace server {

// A fight is settled once, by the client that it was ordered for. `kept` is what the mode wants to know again then.
void openFight(Player& player, const char* mode, const Value& order, Value kept = Value::record());
Value closeFight(Player& player, const char* mode, const Value& result);  // what was kept, with the Stars that he has won
void requireOpen(Player& player, EFuncType func);

Value heroesOf(int id);  // a player's or a person's line-up, as others see it
Value tipsOf(int id);    // his PlayerBaseInfo, with his legion's name

// For the seasoned player
void enterArena(Player& player, int place);
void inventArenaPast(Player& player);
void climbTower(Player& player, int layer);
void passTrials(Player& player, ETrialLevel level);
void openContest(double since);  // a server time

}
