#include "kinds.h"

// A poisoner: whom he has poisoned he hits harder, and suffers less from.

struct qoGushi_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 12_f;
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override { createZhongduBuff(target); }
};
struct qoGushi_1 : qoBaseSkill {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Random_5};
        hitFrame = 33_f;
        attackHitDelayTime = 6_f;
    }
    double getDamageRatio(const qoHero& target) const override { return target.is(Zhongdu) ? 1.2 : 1; }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * getDamageRatio(target); }
};
struct qoGushi_2 : NamedSkill {
    void initMy() override { reduceStep = DamageStep::Poisoner; }
    double reduce(double damage, const Hit& hit) override { return hit.attacker.is(Zhongdu) ? damage * 0.8 : damage; }
};
struct qoGushi_3 : qoBaseSkill {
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

static Unit<qoGushi_0, qoGushi_1, qoGushi_2, qoGushi_3> gushi{23};
