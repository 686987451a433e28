// Rankings, as the server last told them.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoRankHandler {
    Value ArenaRankList;                                                // PlayerTipsInfo of the first players
    Value getArenaRankData(int rank) const { return ArenaRankList.find("Rank", rank); }
    bool canShowArenaInfo() const { return true; }                      // while a new server's contest runs, the arena hides levels
    Value ArenaFormationInfo;                                           // another player with his heroes, for whom a window asked last
};
inline Handler<qoRankHandler> kRankHandler;
