// The god weapons. So far it only answers what other features ask.
#pragma once
#include "core/events.h"
#include "player/Handler.h"
#include "player/qoSelf.h"
#include <string>

struct qoGodHandler {
    bool isGodCanLevelUp() const { return false; }
    bool isGodCanStarUp() const { return false; }
    bool haveGodSkillCanUp() const { return false; }
    std::string getGodSkillDesc(int, int) const { return ""; }          // a skill at a level
    void updateGodInfo(const Value& info) {
        if (!info.isRecord()) return;
        g_GameData.set("GodInfo", info);
        sendEvent(Event_Update_GodInfo);
    }
    int getnewGodId = 0;                                                // unlocked by the last fight, until it has been celebrated
};
inline Handler<qoGodHandler> kGodHandler;
