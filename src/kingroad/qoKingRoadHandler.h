// The king road. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoKingRoadHandler {
    int levelLimit = 0;                                                 // of the player, from which it is open
};
inline Handler<qoKingRoadHandler> kKingRoadHandler;
