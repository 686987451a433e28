/*
 * Both strikes sweep a row: slot 0 at half ratio, with a stun roll only if slot 2 is there to
 * help, and slot 1 as a ControlSkill with its own rate of 500.
 */
#include "kinds.h"

// He sweeps a whole row, and may stun it.

struct qoJiangqin_2 : NamedSkill {
    void initMy() override { ratio = 0.2; }
};
struct qoJiangqin_0 : HelpedSkill<qoJiangqin_2> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 12_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        // Each target in the row gets its own roll.
        if (helper() && isSucceedRate(100)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
};
struct qoJiangqin_1 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 500> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 29_f;
    }
};

static Unit<qoJiangqin_0, qoJiangqin_1, qoJiangqin_2> jiangqin{3021};
