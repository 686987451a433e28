// The hero trials, as the snapshot's TrialInfo tells them, and the claw machine.
#pragma once
#include "base/Value.h"
#include "client/player/Gains.h"
#include "client/player/Handler.h"
#include "trial.h"

struct qoHeroTrialHandler {
    void openHeroTrial() const;  // asks for the record first, if need be
    void updateAllTrialInfo(const Value& all);
    void updateTrialInfo(const Value& trial);

    struct Count {  // a limit of 0: closed today
        int left = 0, limit = 0;
    };
    Count getLeftTrialNumByType(ETrialType trial) const;
    bool hasChallengeNotify(ETrialType trial) const { return getLeftTrialNumByType(trial).left > 0; }
    int getTrialStars(ETrialType trial, ETrialLevel level) const;
    int getTrialCurrDiff(ETrialType trial) const;                     // the hardest one passed without a gap, 0 for none
    Value getMonsterList(ETrialType trial, ETrialLevel level) const;  // who waits there: {Index, TemplateId}

    void updateDollsInfo(const Value& info);
    Value DollsInfo, DollsList;  // the coins in the machine (DollsCount); its dolls, of which Index 0 is a bomb
    int DollsGrabResult = 0;     // 1: the last grab has won
    bool opensDolls = true;      // the next answer opens the machine
    Ref<Gains> caught;           // by it, until the claw has come back
};
inline Handler<qoHeroTrialHandler> kHeroTrialHandler;
