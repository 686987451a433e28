/*
 * Defines three skills and registers them for unit 1023 through a static object. The first two put
 * the same control buff on whomever they hit; the third waits for the Beattacked trigger and then
 * casts at the hero's last attacker.
 */
#include "battle/rules/qoBaseSkill.h"

// An archer who provokes whom he hits, and shoots back.

struct qoCaozhang_0 : qoBaseSkill {
    void initMy() override { form = Missile, aim = {Enemy, Condition_MinHpPercent}, hitFrame = 17_f; }
    void onHit(qoHero& target, const Hit&) override { createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG); }
};
struct qoCaozhang_1 : qoBaseSkill {
    void initMy() override { aim = {Enemy, Random_5}; }
    void onHit(qoHero& target, const Hit&) override { createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG); }
    void play(Cast& cast) override { cast.screen().start().bomb().at(38_f).lift().hitAll().tail().back(); }
};
struct qoCaozhang_2 : qoBaseSkill {
    void initMy() override { form = Missile, hitFrame = 17_f, sequenceName = "phyattack", passiveTriggerType = Beattacked; }
    void onHit(qoHero& target, const Hit&) override { battle().buffs.clearHeroShield(target); }
    void action() override {
        // Without an attacker there is nobody to aim at, so that is checked before the chance is
        // rolled.
        if (hero->lastAttacker && isSucceedRate(200)) play(*cast({hero->lastAttacker}, *this));
    }
};

static Unit<qoCaozhang_0, qoCaozhang_1, qoCaozhang_2> caozhang{1023};
