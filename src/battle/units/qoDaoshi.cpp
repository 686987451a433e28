/*
 * Registers four skills for unit 24. The last two work as a chain: the DeathAttack trigger brings
 * the hero back with half his maxHp, and the Revived trigger then gives him 100 mp.
 */
#include "battle/rules/qoBaseSkill.h"

// A Taoist who strikes at random and rises once from the dead, full of strength.

struct qoDaoshi_0 : qoBaseSkill {
    void initMy() override { form = Missile, aim = {Enemy, Default, Row}, hitFrame = 12_f, ratio = 0.5; }
};

struct qoDaoshi_1 : qoBaseSkill {
    void initMy() override { aim = {Enemy, Random_1}, ratio = 0.4; }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(300)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    void play(Cast& cast) override {
        cast.screen().start().at(27_f).lift();
        // Five rounds at ratio 0.4 add up to 2.0, each aimed anew.
        for (int i = 0; i < 5; i++) cast.aimAgain(true).targetEffects().hitAll().wait(12_f);
        cast.back();
    }
};

struct qoDaoshi_2 : qoBaseSkill {
    bool isTriggered = false;
    void initMy() override {
        form = Death, aim = {Self, Self}, passiveTriggerType = DeathAttack;
        hero->reviveSequence = "skill2";
    }
    void action() override {
        // The exchange returns the old value: false the first time, true ever after, so he rises
        // once per skill object.
        if (std::exchange(isTriggered, true)) return;
        cast({hero}, *this)->wait(hero->getDiedDeltaTime()).start().at(hitFrame).then([this] { addHp(*hero, hero->maxHp * 0.5); }).riseEffect().tail();
    }
};

struct qoDaoshi_3 : qoBaseSkill {
    void initMy() override { passiveTriggerType = Revived; }
    void action() override { hero->addMp(100); }
};

static Unit<qoDaoshi_0, qoDaoshi_1, qoDaoshi_2, qoDaoshi_3> daoshi{24};
