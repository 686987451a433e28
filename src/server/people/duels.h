// Fights of a player against another's line-up, which both can look up afterwards.
//
//   Value order = openDuel(player, "Arena", opponent);                  // the BattleInfo of his answer
//   Value fight = closeFight(player, "Arena", ask);                     // with its Opponent and Stars
//   return {{"ResultInfo", recordDuel(player, fight, ask["ResultInfo"], EBattleType::Arena)}};
#pragma once
#include "contests.h"

namespace server {

struct Troops {
    Value own, other;
};  // as they stand, where they aren't given
Value openDuel(Player& player, const char* mode, int opponent, Value kept = Value::record(), const Troops& troops = {});
Value recordDuel(Player& player, const Value& fight, const Value& told, EBattleType type);  // as either side saw it; his summary

Value keepNewest(Value holder, const char* list, const Value& entry, int most = 10);  // the one that is forgotten for it, if any
void writeLog(const Value& holder, const char* list, const std::string& text, double time = serverTime());
std::vector<Award> awardsIn(const Value& triples);  // of a feature's settings

}
