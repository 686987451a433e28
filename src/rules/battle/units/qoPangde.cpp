/*
 * Slots 1 and 3 strengthen his whole side, with amounts drawn from his own maximum HP. Slots 0 and
 * 2 hook slot 4 first, which adds a cure and a damage buff only when he is low on HP. Slot 3 works
 * once the battle opens, by its InitShow trigger.
 */
#include "kinds.h"

// He brings his coffin to battle: shields and HP for his side, and a last stand of his own.

struct qoPangde_4 : QuietSkill {
    void initMy() override { ratio = 0.1; }
    void actionEx(Cast& cast) {
        // Above 30 percent it adds no steps at all; at exactly 30 it still acts.
        if (hero->getHpPercent() > 30) return;
        cast.start()
            .at(18_f)
            .then([this] {
                cure(*hero);
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 0.5, 0, 1);
            })
            .tail();
    }
};

struct qoPangde_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 14_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        // A redo deals its damage without taunting, and below it leaves out the hook too.
        if (!isQteRedo) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
    void play(Cast& cast) override {
        // Hooked ahead of the base class's steps, so the last stand comes before the blow.
        if (!isQteRedo) cast.hook<qoPangde_4>();
        qoBaseSkill::play(cast);
    }
};

struct qoPangde_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    void play(Cast& cast) override {
        cast.screen().start().at(27_f).targetEffects().each([this](qoHero& target) {
            // Measured by his HP, not the receiver's: with 5000 everybody gets 1000 plus the flat
            // amount.
            createFaliShield(target, hero->maxHp * 0.2 + getDamageAbsBase());
        });
        cast.tail().lift().back().idle().wait(FIGHT_RANGEWAIT_TIME);
    }
};

struct qoPangde_2 : qoBaseSkill {
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override {
        cast.hook<qoPangde_4>()
            .start()
            .at(15_f)
            .then([this] {
                battle().calcCure(*hero, *hero, *this, 5_f);
                // Debuffs go after the cure has been worked out, in the same step.
                battle().buffs.removeHeroAllDebuff(*hero);
            })
            .tail()
            .back()
            .idle()
            .wait(FIGHT_RANGEWAIT_TIME);
    }
};

struct qoPangde_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
    }
    void action() override {
        popupSkillBubble();
        double gain = hero->maxHp * 0.1 + getDamageAbsBase();  // the same for all, also after his own has grown
        for (qoHero* other : selectTarget()) {
            // The buff is a share of each one's base HP. A gain of 600 is 0.2 for a base of 3000
            // and 0.1 for 6000, so both grow by 600.
            other->addBuffMaxHp(hero, gain / other->baseMaxHp);
            bubble(MaxHpUp, *other);
        }
    }
};

static Unit<qoPangde_0, qoPangde_1, qoPangde_2, qoPangde_3, qoPangde_4> pangde{4004};
