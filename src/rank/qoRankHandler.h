// Rankings. So far it only answers what other features ask.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoRankHandler {
    Value getArenaRankData(int) const { return {}; }                    // who holds a rank
    Value ArenaFormationInfo;                                           // another player with his heroes, for whom a window asked last
};
inline Handler<qoRankHandler> kRankHandler;
