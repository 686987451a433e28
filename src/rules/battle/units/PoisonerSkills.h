// What poisoners do: a dart that poisons, a cloud that the poisoned suffer more from, and a last breath that only they feel.
#pragma once
#include "kinds.h"

struct PoisonDart : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 12_f;
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override { createZhongduBuff(target); }
};

struct PoisonCloud : qoBaseSkill {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Random_5};
        hitFrame = 33_f;
    }
    double getDamageRatio(const qoHero& target) const override { return target.is(Zhongdu) ? 1.2 : 1; }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * getDamageRatio(target); }
};

struct PoisonBreath : qoBaseSkill {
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
