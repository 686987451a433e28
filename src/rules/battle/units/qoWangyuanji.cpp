#include "rules/battle/qoBaseSkill.h"

// She poisons, and the poisoned pay for it, once more when she dies.

struct qoWangyuanji_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 12_f;
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override { createZhongduBuff(target); }
};
struct qoWangyuanji_1 : qoBaseSkill {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Random_5};
        hitFrame = 33_f;
    }
    double getDamageRatio(const qoHero& target) const override { return target.is(Zhongdu) ? 1.2 : 1; }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * getDamageRatio(target); }
};
struct qoWangyuanji_2 : qoBaseSkill {
    void initMy() override {
        form = Death;
        aim = {Enemy, Random_5};
        ratio = 0.5;
        passiveTriggerType = DeathAttack;
    }
    void play(Cast& cast) override {
        cast.start()
            .at(hitFrame)
            .each([this](qoHero& target) {
                if (target.is(Zhongdu)) strike(target);
            })
            .tail();
    }
};

static Unit<qoWangyuanji_0, qoWangyuanji_1, qoWangyuanji_2> wangyuanji{1020};
