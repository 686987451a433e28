// The arena. So far it only answers what other features ask.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoArenaHandler {
    bool hasArenaCanFight() const { return false; }                     // today
    Value ArenaBaseInfo;                                                // the player's Rank and BestRank
};
inline Handler<qoArenaHandler> kArenaHandler;
