// How far the player has come in the campaign. So far it only answers what other features ask.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"
#include "player/Handler.h"

struct qoWarPathHandler {
    struct Mode { int curForceId = 0, curLevelId = 0; };
    Mode levelModes[4];                                                 // by ELevelType
    bool isVisibleForce(ELevelType, int) const { return false; }        // a chapter
    bool isBossLevelPass(ELevelType, int) const { return false; }       // the last level of a chapter
    int getLevelStar(ELevelType, int, int) const { return 0; }          // of a chapter's level
    int getForceStarCount(ELevelType, int) const { return 0; }          // of a chapter
    Value getForceDetail(ELevelType, int) const { return {}; }          // a chapter, its Passed
    int getLastLevelId(int) const { return 0; }                         // of a chapter
    struct Fight { int levelType = 0, levelId = 0; } lastFight;         // the last one in the campaign
    bool hasAvailableAward() const { return false; }
};
inline Handler<qoWarPathHandler> kWarPathHandler;
