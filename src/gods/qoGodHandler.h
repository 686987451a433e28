// The god weapons. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"
#include <string>

struct qoGodHandler {
    bool isGodCanLevelUp() const { return false; }
    bool isGodCanStarUp() const { return false; }
    bool haveGodSkillCanUp() const { return false; }
    std::string getGodSkillDesc(int, int) const { return ""; }          // a skill at a level
    int getnewGodId = 0;                                                // unlocked by the last fight, until it has been celebrated
};
inline Handler<qoGodHandler> kGodHandler;
