/*
 * Two missile attacks, the second aimed at the enemy with the lowest share of HP and stripping its
 * shield.
 */
#include "rules/battle/qoBaseSkill.h"

// Crossbowmen, whose heavy bolt goes through any shield of the weakest.

struct qoNubing_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 17_f;
    }
};
struct qoNubing_1 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 27_f;
        ratio = 2;
    }
    bool canClearImmuneShield(const qoHero&) override { return true; }
    // Runs for each target hit, beside the permission above to break immunity.
    void onHit(qoHero& target, const Hit&) override { battle().buffs.clearHeroShield(target); }
};

static Unit<qoNubing_0, qoNubing_1> nubing{10};
