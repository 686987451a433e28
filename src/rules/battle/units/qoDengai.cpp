/*
 * Slot 2 strikes nobody: its mere presence lets slot 0 clear shields, immune ones included. Slot 1
 * asks for no such thing and does the same on its own, with twice the ratio against the weakest
 * enemy.
 */
#include "rules/battle/qoBaseSkill.h"

// He breaks shields: with the big skill always, with arrows once slot 2 is learnt.

struct qoDengai_2 : qoBaseSkill {
    void initMy() override { aim = {Self, Self}; }
    // Shows the name of the skill and makes no cast.
    void action() override { popupSkillBubble(); }
};
struct qoDengai_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 17_f;
    }
    bool canClearImmuneShield(const qoHero&) override { return sibling<qoDengai_2>(); }
    void onHit(qoHero& target, const Hit&) override {
        if (sibling<qoDengai_2>()) battle().buffs.clearHeroShield(target);
    }
};
struct qoDengai_1 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 27_f;
        ratio = 2;
    }
    bool canClearImmuneShield(const qoHero&) override { return true; }
    void onHit(qoHero& target, const Hit&) override { battle().buffs.clearHeroShield(target); }
};

static Unit<qoDengai_0, qoDengai_1, qoDengai_2> dengai{1022};
