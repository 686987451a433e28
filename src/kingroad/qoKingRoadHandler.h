// The king road, open from the 1st to the 25th of every month. Its awards are still to come.
#pragma once
#include "player/Handler.h"

struct qoKingRoadHandler {
    int levelLimit = 30;                                                // of the player, from which it is open to him
    bool isKingRoadOpen() const;
    struct Season { double start = 0, end = 0; };
    Season getKingRoadStartTmAndEndTm() const;                          // the next start once this month's has ended
    bool hasKingRoadGift() const { return false; }
};
inline Handler<qoKingRoadHandler> kKingRoadHandler;
