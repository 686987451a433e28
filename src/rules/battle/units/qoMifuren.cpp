/*
 * Healing and support built mostly on shared healer classes, which call the mend overrides here
 * for the target they help. Being awake adds a shield, MP, or double strength, depending on the
 * slot.
 */
#include "HealerSkills.h"

// She looks after the weakest of her side; awake, she shields him and gives him MP too.

struct qoMifuren_0 : MendingAttack {};

struct qoMifuren_1 : TransfusingSkill {
    void mend(qoHero& target, double amount) override {
        heal(target, amount);
        if (hero->isAwake()) createBuff(target, BUFF_TYPE_SHIELD_ROUNDREDUCE, 0.5, 0, 2);
    }
};

struct qoMifuren_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        sequenceName = "show";
    }
    void play(Cast& cast) override {
        cast.start()
            .each([this](qoHero& target) {
                bool urgent = hero->isAwake() && target.getHpPercent() < 50;
                // With a magic attack of 1000 and a flat 100 the gain is 600, or 1200 for a friend
                // under half HP when she is awake. At exactly 50 percent it isn't doubled.
                createBuff(target, BUFF_TYPE_PROPERTY_HP_UP, (hero->magicAttack * 0.5 + getDamageAbsBase()) * (urgent ? 2 : 1), 0, 2);
            })
            .tail(15_f);
    }
};

struct qoMifuren_3 : MendingHook {
    void mend(qoHero& target) override {
        cure(target);
        if (hero->isAwake()) giveMp(target, 20);
    }
};

struct qoMifuren_4 : MourningSkill {
    // Doubled together with the flat part below, so the whole amount doubles.
    double getDamageRatio(const qoHero&) const override { return ratio * (hero->isAwake() ? 2 : 1); }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * (hero->isAwake() ? 2 : 1); }
};

static Unit<qoMifuren_0, qoMifuren_1, qoMifuren_2, qoMifuren_3, qoMifuren_4> mifuren{2018};
