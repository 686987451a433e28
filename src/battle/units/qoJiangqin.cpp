/*
 * Registers three skills for unit 3021. The passive one only shows its bubble itself; its real
 * effect lies in the basic attack, which asks for it through sibling(). It is defined first
 * because the attack calls its methods and so needs the complete type.
 */
#include "battle/rules/qoBaseSkill.h"

// He sweeps a whole row, and may stun it.

struct qoJiangqin_2 : qoBaseSkill {
    void initMy() override { aim = {Self, Self}, passiveTriggerType = InitShow; }
    void action() override { popupSkillBubble(); }
};
struct qoJiangqin_0 : qoBaseSkill {
    void initMy() override { form = Melee, aim = {Enemy, Default, Row}, hitFrame = 12_f; }
    // With the passive skill the ratio rises from 0.5 to 0.7, and below its absolute damage is
    // added.
    double getDamageRatio(const qoHero&) const override { return sibling<qoJiangqin_2>() ? 0.7 : 0.5; }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() + (sibling<qoJiangqin_2>() ? sibling<qoJiangqin_2>()->getDamageAbsBase() : 0); }
    void onHit(qoHero& target, const Hit&) override {
        if (sibling<qoJiangqin_2>() && isSucceedRate(100)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
};
struct qoJiangqin_1 : qoBaseSkill {
    void initMy() override { form = Melee, aim = {Enemy, Default, Row}, hitFrame = 29_f; }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(500)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
};

static Unit<qoJiangqin_0, qoJiangqin_1, qoJiangqin_2> jiangqin{3021};
