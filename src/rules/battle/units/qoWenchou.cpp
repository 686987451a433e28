/*
 * Builds unit 4014 from five skills. Slots 0 and 1 hurt and taunt, slot 2 heals him on his turn,
 * slot 3 hands out shields when the battle opens, and slot 4 may heal him after a blow. The
 * amounts healed and shielded are reckoned from his own max HP.
 */
#include "kinds.h"

// He draws the blows, shields the fighters of his side as they enter, and binds his own wounds.

struct qoWenchou_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Column};
        hitFrame = 12_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (!isQteRedo) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
};

struct qoWenchou_1 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_5};
        hitFrame = 30_f;
    }
};

struct qoWenchou_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        sequenceName = "show";
    }
    void play(Cast& cast) override {
        cast.start()
            .at(21_f)
            .then([this] {
                // With 1000 max HP this is 200 plus the skill's base amount.
                hero->addHp(hero, hero->maxHp * 0.2 + getDamageAbsBase(), false, 1, 0.25_s);
                createCureEffect(*hero);
            })
            .tail();
    }
};

struct qoWenchou_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
    }
    void action() override {
        popupSkillBubble();
        // Those picked who are neither of the two hero kinds go without. The size follows the
        // giver, not the receiver: his 1000 max HP gives 50 plus the base.
        for (qoHero* other : selectTarget())
            if (other->isForceHero() || other->isTiliHero()) createFaliShield(*other, hero->maxHp * 0.05 + getDamageAbsBase());
    }
};

struct qoWenchou_4 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = Beattacked;
        sequenceName = "show";
    }
    void action() override {
        // A blow may land while he is in the middle of another animation, and then the healing is
        // skipped.
        if (isSucceedRate(200) && !hero->isPlaying()) playFor(*this);
    }
    void play(Cast& cast) override {
        cast.start().at(15_f).then([this] { heal(*hero, hero->maxHp * 0.03 + getDamageAbsBase()); }).tail().back().idle().release();
    }
};

static Unit<qoWenchou_0, qoWenchou_1, qoWenchou_2, qoWenchou_3, qoWenchou_4> wenchou{4014};
