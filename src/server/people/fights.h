// A fight from its order to its result. Every mode's result is taken here: once, from the client that the fight was ordered for.
// The god weapon keeps the energy that it ended with, but for fights against players, where each begins with the same. A fight of a
// listed kind enters the player's records.
//
//   static constexpr FightMode towerFight{"Tower"};
//   towerFight.open(player, order, {{"Layer", layer}});              // with what the mode wants to know again
//   Value fight = towerFight.close(player, ask);                     // that, the Stars that he has won, and Tm, when it began
#pragma once
#include "server/host/Answer.h"

namespace server {

struct FightMode {
    const char* name;        // a player has one open fight of each
    int listedAs = 0;        // the EBattleType under which he can look it up afterwards; its summary is the closed fight's Record
    bool seeded = true;      // whether its results name the order's RandomSeed
    bool versus = listedAs;  // against players

    void open(Player& player, const Value& order, Value kept = Value::record()) const;
    Value close(Player& player, const Value& result) const;
    // The answer that begins the open one comes again after a lost line: for fights that his client can't ask for a second time, or where
    // it asks something else first, so that another would begin, at another price.
    Value tellAgain(Player& player, const Value& answer) const;  // which it returns
    Value pending(Player& player) const;                         // what was kept of the open one, if any
    void drop(Player& player) const;                             // its result will be refused
};

}
