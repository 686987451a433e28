/*
 * Two bow attacks: slot 0 is a single timed missile, while slot 1 looses three volleys on curved
 * paths.
 */
#include "rules/battle/qoBaseSkill.h"

// Archers.

struct qoGongjianshou_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 22_f;
    }
};
struct qoGongjianshou_1 : qoBaseSkill {
    void initMy() override {
        ratio = 3;
        // This matches the three shootAll calls in play; change the number of volleys and this
        // must change too.
        damageSectionCount = landings = 3;
        missilePathType = Bezier;
    }
    void play(Cast& cast) override {
        cast.screen().start().at(26_f).shootAll().at(32_f).shootAll().at(40_f).shootAll().tail().lift().back();
    }
};

static Unit<qoGongjianshou_0, qoGongjianshou_1> gongjianshou{5};
