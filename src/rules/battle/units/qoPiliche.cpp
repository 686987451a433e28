/*
 * All three slots stun through one shared onHit, and differ in aim, strength and trigger.
 */
#include "rules/battle/qoBaseSkill.h"

// A stone thrower whose hits stun, even the last one, out of its ruins.

struct StunningSkill : qoBaseSkill {
    // A default that initMy may replace: slot 0 lowers it to 100, the others keep 300.
    int chance = 300;
    void onHit(qoHero& target, const Hit&) override {
        // Rolled for each target hit, so a row can be stunned in part.
        if (isSucceedRate(chance)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
};
struct qoPiliche_0 : StunningSkill {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Default, Row};
        hitFrame = 14_f;
        ratio = 0.5;
        chance = 100;
    }
};
struct qoPiliche_1 : StunningSkill {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Random_5};
        hitFrame = 27_f;
        ratio = 0.7;
    }
};
struct qoPiliche_2 : StunningSkill {
    void initMy() override {
        form = Death;
        aim = {Enemy, Random_5};
        ratio = 0.3;
        // Called by his death, not by his turn.
        passiveTriggerType = DeathAttack;
    }
};

static Unit<qoPiliche_0, qoPiliche_1, qoPiliche_2> piliche{18};
