/*
 * Slot 0 shoots at the enemy with the least health left, slot 1 bombs the other side, and both put
 * the CHAOFENG control on those they hit through ControlSkill. Slot 2 waits for blows against him
 * and answers with an arrow that also strips the shield.
 */
#include "kinds.h"

// An archer who provokes whom he hits, and shoots back.

struct qoCaozhang_0 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 17_f;
    }
};
struct qoCaozhang_1 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override { aim = {Enemy, Random_5}; }
    void play(Cast& cast) override { cast.screen().start().bomb().at(38_f).lift().hitAll().tail().back(); }
};
struct qoCaozhang_2 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 17_f;
        sequenceName = "phyattack";
        passiveTriggerType = Beattacked;
    }
    void onHit(qoHero& target, const Hit&) override { battle().buffs.clearHeroShield(target); }
    void action() override {
        qoHero* attacker = livingAttacker(*hero);
        // The attacker is tested before the roll, so without a living one nothing is cast.
        if (attacker && isSucceedRate(200)) play(*cast({attacker}, *this));
    }
};

static Unit<qoCaozhang_0, qoCaozhang_1, qoCaozhang_2> caozhang{1023};
