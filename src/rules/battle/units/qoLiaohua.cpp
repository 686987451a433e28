/*
 * Slot 1 trades HP for defence and the Yegui state, on which the rest depends: slot 2 heals him by
 * its damage while he has it, and slot 4 answers his death only then. Slots 0 and 2 hook slot 3,
 * which strengthens him when he is at half HP or less. Being awake changes targets, prices and
 * shares in most of these skills, and lets a kill by slot 4 bring him back.
 */
#include "kinds.h"
#include <algorithm>
#include <utility>

// He buys the state of a night ghost with his own blood. While it lasts he drinks from his blows, and strikes even in death.

struct Liaohua_3 : QuietSkill {  // cornered, he hits harder
    void initMy() override { sequenceName = "show"; }
    void actionEx(Cast& cast) {
        // Above 50% nothing is added to the cast; exactly 50% is enough.
        if (hero->getHpPercent() > 50) return;
        cast.start().at(12_f).then([this] { createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.4, getDamageAbsBase(), 1); }).tail();
    }
};

struct Liaohua_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        // Chosen when the skill is set up, whereas the control in onHit is chosen at each hit.
        aim = {Enemy, hero->isAwake() ? Condition_MinPhyDefend : Random_1};
        hitFrame = 12_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (!isQteRedo) createControlBuff(target, hero->isAwake() ? BUFF_TYPE_CONTROL_CANFEI : BUFF_TYPE_CONTROL_CHAOFENG);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<Liaohua_3>();
        qoBaseSkill::play(cast);
    }
};

struct Liaohua_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .at(27_f)
            .then([this] {
                double price = hero->curHp * (hero->isAwake() ? 0.3 : 0.6);
                // From 1000 HP he pays 600, or 300 when awake. At 1.5 HP the price of 0.9 is cut
                // to 0.5, which leaves him 1; at 1 HP he pays nothing and still gets both buffs.
                if (hero->curHp > 1) addHp(*hero, -std::min(price, hero->curHp - 1));  // never his life
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSICMAGIC, 0.5, 0, 2);
                // The value is an amount, not a share: with maxHp 1000 and 50 flat it is 250.
                createBuff(*hero, BUFF_TYPE_MISC_YEGUI, hero->maxHp * 0.2 + getDamageAbsBase(), 0, 3);
            })
            .lift()
            .back();
    }
};

struct Liaohua_2 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 21_f;
        ratio = 1.5;
    }
    bool canClearImmuneShield(const qoHero&) override { return true; }
    void onHit(qoHero& target, const Hit& hit) override {
        battle().buffs.clearHeroShield(target);
        // A hit of 500 gives him 200, or all 500 when he is awake.
        if (hero->is(Yegui)) heal(*hero, hit.damage * (hero->isAwake() ? 1 : 0.4));
    }
    void play(Cast& cast) override { qoBaseSkill::play(cast.hook<Liaohua_3>()); }
};

struct Liaohua_4 : qoBaseSkill {  // awake, a kill raises him, once
    // killTargeted belongs to one play and is cleared there; triggered lasts, so he is raised only
    // once.
    bool triggered = false, killTargeted = false;
    void initMy() override {
        form = Death;
        aim = {Enemy, Condition_MinHpPercent};
        ratio = hero->isAwake() ? 3 : 1.5;
        passiveTriggerType = DeathAttack;
        skillRecord.hitEffectId = 1001;
    }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * (hero->isAwake() ? 2 : 1); }
    void onHit(qoHero& target, const Hit& hit) override {
        createInstantEffect(target, 20170041);
        killTargeted = killTargeted || hit.killed;
    }
    void action() override {
        // If he dies without Yegui, no strike follows.
        if (hero->is(Yegui)) playFor(*this);
    }
    void play(Cast& cast) override {
        killTargeted = false;
        qoBaseSkill::play(cast);
        // Added behind the whole strike, so the hits have reported their kills by then. The
        // exchange stands last, so a strike without a kill, or one made while he isn't awake,
        // doesn't spend his only return.
        cast.then([this] {
            if (killTargeted && hero->isAwake() && !std::exchange(triggered, true)) heal(*hero, hero->maxHp);
        });
    }
};

static Unit<Liaohua_0, Liaohua_1, Liaohua_2, Liaohua_3, Liaohua_4> liaohua{2017};
