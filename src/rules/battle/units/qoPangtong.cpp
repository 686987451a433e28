/*
 * All five slots aim at his own side. Slots 0 and 2 hook slot 3, a smaller cure for many, before
 * their own cure of the weakest. Slot 1 chooses between raising the dead and healing the living,
 * first in action and again in play. Slot 4 is set off by his death.
 */
#include "kinds.h"

// The young phoenix never strikes anybody: he heals, raises the fallen, and shields the weakest with his last breath.

struct qoPangtong_3 : QuietSkill {
    void initMy() override {
        aim = {Self, Random_5};
        ratio = 0.1;
        sequenceName = "show";
        skillRecord.riseEffectId = 0;
    }
    void actionEx(Cast& cast) {
        cast.start().at(5_f).aimAgain().each([this](qoHero& target) { calcCure(target); }).tail();
    }
};

struct qoPangtong_0 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.5;
    }
    void play(Cast& cast) override {
        // A redo goes without the cure for many.
        if (!isQteRedo) cast.hook<qoPangtong_3>();
        cast.start().at(10_f).cureAll().tail();
    }
};

struct qoPangtong_1 : qoBaseSkill {  // a dead friend first
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 1.5;
    }
    void action() override {
        // An empty list means nobody has fallen, and the usual aim takes over.
        Targets dead = selectUncharmed({Self, Random_1_Died});
        if (Cast* steps = cast(dead.empty() ? selectTarget() : dead, *this)) play(*steps);
    }
    void play(Cast& cast) override {
        cast.screen().start().at(35_f).lift();
        // The first target tells which list action chose. The dead get the effect first and are
        // cured 8 frames later, one by one; the living go through cureAll.
        if (cast.first().isDie()) cast.targetEffects().wait(8_f).each([this](qoHero& target) { calcCure(target); });
        else cast.wait(10_f).cureAll();
        cast.tail(10_f).back().idle().wait(0.4_s);
    }
};

struct qoPangtong_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.8;
    }
    void play(Cast& cast) override {
        cast.hook<qoPangtong_3>()
            .start()
            .each([this](qoHero& target) {
                double amount = battle().calcCure(*hero, target, *this, 9_f);
                createCureEffect(target);
                // A fifth of the cure just worked out goes into the HP buff: 1000 gives 200.
                createBuff(target, BUFF_TYPE_PROPERTY_HP_UP, amount * 0.2, 0, 3);
            })
            .tail(13_f);
    }
};

struct qoPangtong_4 : qoBaseSkill {
    void initMy() override {
        form = Death;
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.5;
        // The trigger and the Death form belong together, as this is played when he falls.
        passiveTriggerType = DeathAttack;
    }
    void play(Cast& cast) override {
        // Cure first, then the shield, both for the same target.
        cast.start().at(hitFrame).cureAll().each([this](qoHero& target) { createWudiImmuneShield(target, 1); }).tail();
    }
};

static Unit<qoPangtong_0, qoPangtong_1, qoPangtong_2, qoPangtong_3, qoPangtong_4> pangtong{2005};
