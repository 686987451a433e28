/*
 * Slot 0 strips shields and, with slot 2 at hand, may silence; slot 1 sends three missiles in one
 * volley.
 */
#include "kinds.h"

// An archer in ambush, against whom neither shields nor immunity help.

struct qoPanzhang_2 : NamedSkill {
    void initMy() override { ratio = 0.2; }
};
struct qoPanzhang_0 : HelpedSkill<qoPanzhang_2> {
    void initMy() override {
        form = Missile;
        hitFrame = 22_f;
    }
    bool canClearImmuneShield(const qoHero&) override { return true; }
    void onHit(qoHero& target, const Hit&) override {
        battle().buffs.clearHeroShield(target);
        // Without slot 2 the roll isn't even made.
        if (helper() && isSucceedRate(100)) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
    }
};
struct qoPanzhang_1 : VolleySkill {
    void initMy() override {
        shots = {26_f, 32_f, 40_f};
        ratio = 3;
        // One section for each entry in shots; change the two together.
        damageSectionCount = 3;
        missilePathType = Bezier;
    }
};

static Unit<qoPanzhang_0, qoPanzhang_1, qoPanzhang_2> panzhang{3023};
