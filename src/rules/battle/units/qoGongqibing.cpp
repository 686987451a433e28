/*
 * Both slots shoot timed missiles, slot 1 at several enemies with a weaker ratio and a chance to
 * clear shields.
 */
#include "rules/battle/qoBaseSkill.h"

// Mounted archers, who may break shields.

struct qoGongqibing_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 19_f;
    }
};
struct qoGongqibing_1 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Random_5};
        hitFrame = 34_f;
        ratio = 0.7;
    }
    // Rolled apart from the chance in onHit, so either may succeed without the other.
    bool canClearImmuneShield(const qoHero&) override { return isSucceedRate(300); }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(300)) battle().buffs.clearHeroShield(target);
    }
};

static Unit<qoGongqibing_0, qoGongqibing_1> gongqibing{9};
