// How far the player has come in the campaign, in each of its three modes. The server's ForceSection tells his stars; which
// chapters they have opened and which level comes next is worked out whenever a chapter has changed.
//
//   if (kWarPathHandler->isVisibleForce(ELevelType::Elite, force)) ...
//   int next = kWarPathHandler->levelModes[ELevelType::Normal].curLevelId;
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include "rules/common/enums.h"
#include <set>

class qoWarPathHandler {
public:
    qoWarPathHandler() { refresh(); }
    void refresh();
    void updateForceDetail(int force, const Value& detail);  // a chapter in one mode, as the server now has it

    struct Mode {
        std::set<int> visibleForces;         // reached; isVisibleForce tells whether he may enter
        int curForceId = 1, curLevelId = 0;  // the furthest chapter, and in it the level to fight next
    };
    Mode levelModes[4];  // by ELevelType

    bool isVisibleForce(ELevelType mode, int force) const;
    Value getForceDetail(ELevelType mode, int force) const;
    Value getLevelInfo(ELevelType mode, int force, int level) const;  // none before its first fight
    int getLevelStar(ELevelType mode, int force, int level) const;
    bool blevelPassed(int force, int level, ELevelType mode = ELevelType::Normal) const { return getLevelStar(mode, force, level) > 0; }
    bool isBossLevelPass(ELevelType mode, int force) const;  // a chapter's last level
    int getLastLevelId(int force) const;

    int getForceStarCount(ELevelType mode, int force) const;  // won of the generals of a chapter: soldiers don't count
    int getForceStarMax(ELevelType mode, int force) const;
    bool isGetForceAward(ELevelType mode, int force, int stars) const;  // whether that chest has been taken
    bool hasAvailableForceAward(ELevelType mode, int force) const;      // one can be
    bool hasAvailableAward() const;

    int fightsLeft(ELevelType mode, int force, int level) const;  // today, where there is one
private:
    void refresh(ELevelType mode);
};
extern Handler<qoWarPathHandler> kWarPathHandler;
