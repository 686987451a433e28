// The legion war. So far it only answers what other features ask.
#pragma once
#include "core/enums.h"
#include "player/Handler.h"

struct qoLegionWarHandler {
    int getTimeLeftByState(ELegionWarState) const { return 0; }         // seconds until that state is over
    bool hasAchieveGift() const { return false; }
    bool hasResGainNotify() const { return false; }
    bool firstFight = false;                                            // he has gone to the war since he came
};
inline Handler<qoLegionWarHandler> kLegionWarHandler;
