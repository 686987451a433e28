// Fights of a player against another's line-up, which both can look up afterwards.
//
//   static constexpr FightMode arenaFight{"Arena", EBattleType::Arena};
//   Value order = openDuel(player, arenaFight, opponent);               // the BattleInfo of his answer
//   Value fight = arenaFight.close(player, ask);                        // with its Opponent, Stars and Record
#pragma once
#include "contests.h"
#include "fights.h"

namespace server {

struct Troops {  // as they stand, where they aren't given
    Value own, other;
    Value opponent;  // his PlayerBaseInfo
};
Value openDuel(Player& player, const FightMode& mode, int opponent, Value kept = Value::record(), const Troops& troops = {});
bool outweighs(double own, double other);  // a fight that nobody watches goes by the line-ups' worth
Value recordDuel(Player& player, const Value& fight, const Value& told, EBattleType type);  // as either side saw it; his summary

Value keepNewest(Value holder, const char* list, const Value& entry, int most = 10);  // the one that is forgotten for it, if any
void writeLog(const Value& holder, const char* list, const std::string& text, double time = serverTime());
std::vector<Award> awardsIn(const Value& triples);  // of a feature's settings

}
