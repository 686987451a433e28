// Hero trials, and the claw machine that they pay for. So far it only answers what other features ask.
#pragma once
#include "trial.h"
#include "engine/Value.h"
#include "player/Handler.h"

struct qoHeroTrialHandler {
    struct Count { int left = 0, limit = 0; };
    Count getLeftTrialNumByType(ETrialType) const { return {}; }        // today
    int getTrialCurrDiff(ETrialType) const { return 0; }                // the hardest one passed, 0 for none
    bool hasChallengeNotify(ETrialType) const { return false; }         // fights are left today
    Value getMonsterList(ETrialType, ETrialLevel) const { return {}; }  // who waits there: {Index, TemplateId}
    void openHeroTrial() { showHeroTrialWnd(); }
    Value DollsInfo;                                                    // of the claw machine
};
inline Handler<qoHeroTrialHandler> kHeroTrialHandler;
