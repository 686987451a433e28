/*
 * Sets up a unit with a plain throw and a volley at one enemy, whose four shot times go with four
 * damage sections.
 */
#include "kinds.h"

// Javelin throwers.

struct qoTouqiangbing_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 8_f;
    }
};
struct qoTouqiangbing_1 : VolleySkill {
    void initMy() override {
        aim = {Enemy, Random_1};
        shots = {27_f, 35_f, 44_f, 50_f};
        ratio = 4;
        damageSectionCount = 4;
        missilePathType = Bezier;
    }
};

static Unit<qoTouqiangbing_0, qoTouqiangbing_1> touqiangbing{6};
