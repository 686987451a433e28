// The player's god weapon, which is the snapshot's GodInfo: {GodId, Level, Exp, Star, Power, SkillList, GodList}.
//
//   kGodHandler->updateGodInfo(ack["RetData"]["GodInfo"]);           // in any answer that may bring one
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"
#include <string>

struct qoGodHandler {
    qoGodHandler();
    void updateGodInfo(const Value& info, bool detect = false);  // detect: looks for a weapon that has just opened
    int hasNewGodOpen(const Value& info) const;                  // the last one that no answer has told of yet, or 0
    bool isGodOpen(int god) const;

    int getGodMaxLevel() const;                               // it never outgrows the player
    int getSkillLevel(int skill) const;                       // 0 for another weapon's
    std::string getGodSkillDesc(int skill, int level) const;  // with the power that he has now

    bool isGodCanLevelUp() const;
    bool isGodCanStarUp() const;
    bool isGodSkillCanUp(const Value& entry) const;
    bool haveGodSkillCanUp() const;

    int getnewGodId = 0;  // opened by the last fight, until it has been celebrated
    int godLevelPreReqLevelUp = 0;
    bool bgodChange = false;  // he has taken another, and its window hasn't shown that yet
private:
    Value told;  // the record as of the last answer: after a lost line the snapshot is ahead of the answer that comes again
};
inline Handler<qoGodHandler> kGodHandler;
