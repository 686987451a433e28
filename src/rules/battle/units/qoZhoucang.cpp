/*
 * A melee attack that brings a control, a big skill that restores a fifth of his HP, and a passive
 * that raises his defence.
 */
#include "kinds.h"

// The bearer of the blade draws the blows, shrugs a part of them off, and heals himself.

struct qoZhoucang_0 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 7_f;
    }
};

struct qoZhoucang_1 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        skillDurationTime = 88_f;
    }
    void play(Cast& cast) override {
        cast.screen().start().sound("audio/sound/rise_normal.mp3").at(53_f).then([this] {
            // The amount follows maxHp and not what he has lost: with 10000 it is 2000.
            hero->addHp(hero, hero->maxHp * 0.2, false, 3, 0, 10_f);
        });
        cast.targetEffects().sound("audio/sound/cure.mp3").tail().lift().back();
    }
};

struct qoZhoucang_2 : NamedSkill {
    // Works directly on the hero's values, without building a cast.
    void action() override {
        popupSkillBubble();
        hero->addExtraPhysicDamageDefendRatio(0.2);
        hero->addExtraPhysicDamageDefendAbs(getDamageAbsBase());
        bubble(PhysicMagicDefendUp, *hero);
    }
};

static Unit<qoZhoucang_0, qoZhoucang_1, qoZhoucang_2> zhoucang{2022};
