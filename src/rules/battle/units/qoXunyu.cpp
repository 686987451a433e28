/*
 * Adds an up-to-date blessing to the end of each turn that slots 0, 1 and 2 take. Slots 0 and 1
 * get qoXunyu_3 from their HookedSkill base, while slot 2 hooks it by hand once it is back in
 * place. That hook picks its own targets among friends, since the cast it joins may be aimed at
 * enemies. The death strike in slot 4 stands apart and guards itself with a flag.
 */
#include "kinds.h"
#include <algorithm>
#include <utility>

// A king's aide: whatever he does, his side hits harder after it. His death silences all enemies.

struct qoXunyu_3 : QuietSkill {
    void initMy() override {
        aim = {Self, Random_5};
        sequenceName = "show";
        skillRecord.riseEffectId = 0;
    }
    void actionEx(Cast& cast) {
        // What is left of the animation after the buff at 19 frames is split in two, with the MP
        // gift in between: 59 frames leave 20 and 20. The floor of 0.1 s keeps both waits positive
        // when the animation is shorter than that.
        Time half = std::max((skillDurationTime - 19_f) / 2, 0.1_s);
        cast.as(*this, selectTarget()).start().at(19_f);
        cast.each([this](qoHero& target) { createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 0.1, getDamageAbsBase(), 1); })
            .wait(half);
        if (hero->isAwake()) cast.each([this](qoHero& target) { giveMp(target, 5); });
        cast.wait(half);
    }
};

struct qoXunyu_0 : HookedSkill<qoXunyu_3> {
    void initMy() override {
        form = Missile;
        hitFrame = 12_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (hero->isAwake()) giveMp(target, -10);
    }
};

struct qoXunyu_1 : HookedSkill<qoXunyu_3, ControlSkill<BUFF_TYPE_CONTROL_MEIHUO>> {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Condition_MaxPhyAttack};
        hitFrame = 29_f;
        attackHitDelayTime = 6_f;
        ratio = hero->isAwake() ? 3 : 2;
    }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * (hero->isAwake() ? 1.5 : 1); }
};

struct qoXunyu_2 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    void play(Cast& cast) override {
        cast.start()
            .at(10_f)
            .each([this](qoHero& target) {
                createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_MAGIC, 0.5, getDamageAbsBase(), 2, 0.3_s);
                if (hero->isAwake()) giveMp(target, 20);
            })
            .wait(8_f)
            .bomb()
            .tail()
            .back()
            .hook<qoXunyu_3>();
    }
};

struct qoXunyu_4 : qoBaseSkill {
    bool triggered = false;
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.35;
        passiveTriggerType = DeathAttack;
    }
    void onHit(qoHero& target, const Hit&) override {
        giveMp(target, -20);
        createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
    }
    void action() override { actionDead(); }
    // The flag goes up before the cast is tried, so one attempt is all he gets, even if playFor
    // fails. A call through action() uses up the same chance.
    bool actionDead() override { return !std::exchange(triggered, true) && playFor(*this); }
    void play(Cast& cast) override {
        cast.start()
            .at(55_f)
            .bomb(getCombatHeroPos(getFlipForceType(hero->forceType), 5))
            .wait(5_f)
            .then([this] {
                for (qoHero* enemy : enemies()) strike(*enemy);
            })
            .tail()
            .back();
    }
};

static Unit<qoXunyu_0, qoXunyu_1, qoXunyu_2, qoXunyu_3, qoXunyu_4> xunyu{1010};
