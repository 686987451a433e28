/*
 * Spreads control effects with slots 0 to 2 and leaves a legacy through slots 3 and 4 when he
 * dies. Both legacy slots share one amount, points(), made from his magic attack. If he owns both,
 * slot 3 stands back and slot 4 plays the curse on the enemy first, then the blessing on friends,
 * in a single cast.
 */
#include "kinds.h"

// The false emperor taunts, silences and stuns. His death takes from the greatest HP of an enemy, and adds to those of his side.

struct qoYuanshu_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, hero->isAwake() ? Random_5 : Random_1};
        hitFrame = 16_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (!isQteRedo) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
    // Awake the aim takes in up to the whole enemy side, and this narrows it to the picks of
    // strongestAndWisest before the shot is built.
    void play(Cast& cast) override { qoBaseSkill::play(cast.as(*this, strongestAndWisest(cast.targets()))); }
};

struct qoYuanshu_1 : ControlSkill<BUFF_TYPE_CONTROL_CHENMO, 300> {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
    }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .at(25_f)
            .bomb()
            .wait(9_f)
            .hitAll()
            .then([this] {
                // Runs after hitAll, because it needs hurtList filled. Those killed by the blow
                // are left out, and with nobody alive in the list there is no extra silence.
                if (qoHero* readiest = highest(living(hurtList), &qoHero::curMp); readiest && hero->isAwake())
                    createControlBuff(*readiest, BUFF_TYPE_CONTROL_CHENMO);
            })
            .tail()
            .lift()
            .back();
    }
};

struct qoYuanshu_2 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI> {
    void initMy() override {
        form = Magic;
        aim = {Enemy, hero->isAwake() ? Condition_MaxForce : Random_1};
        hitFrame = 10_f;
        ratio = 1.5;
    }
};

struct LegacySkill : DyingSkill {  // slots 3 and 4
    double points() const { return 0.2 * hero->magicAttack + getDamageAbsBase(); }
};

struct qoYuanshu_3 : LegacySkill {
    void initMy() override { aim = {Enemy, Random_1}; }
    void action() override {
        if (!hero->skill(4)) LegacySkill::action();  // else that plays both
    }
    void curse(Cast& cast) {
        cast.start().at(hitFrame).targetEffects().each([this](qoHero& target) {
            target.reduceBuffMaxHpPoint(points());
            bubble(ECombatBubble::MaxHpDown, target);
            // Strictly less: an enemy of equal intelligence loses max HP but isn't charmed.
            if (target.intelligence < hero->intelligence) createControlBuff(target, BUFF_TYPE_CONTROL_MEIHUO);
        });
    }
    void play(Cast& cast) override {
        curse(cast);
        cast.tail();
    }
    void actionEx(Cast& cast) {
        // The cast it joins is aimed at friends, so the curse picks an enemy for itself. With none
        // to pick, only the short wait remains and the blessing still follows.
        if (Targets targets = selectTarget(); !targets.empty()) curse(cast.as(*this, targets));
        cast.wait(5_f);
    }
};

struct qoYuanshu_4 : LegacySkill {
    void initMy() override { aim = {Self, Random_5}; }
    void play(Cast& cast) override {
        if (sibling<qoYuanshu_3>()) cast.hook<qoYuanshu_3>().then([this] { popupSkillBubble(); });
        else cast.start();
        cast.wait(hitFrame)
            .targetEffects()
            .each([this](qoHero& target) {
                int times = hero->isAwake() ? 2 : 1;
                // The amount is passed as a share of base max HP. With 500 magic attack and a base
                // of 20, points() is 120; on 1200 base max HP that is 0.1, or 0.2 awake.
                target.addBuffMaxHp(hero, times * points() / target.baseMaxHp);
                bubble(MaxHpUp, target);
                giveMp(target, times * 20);
            })
            .tail(hitFrame);
    }
};

static Unit<qoYuanshu_0, qoYuanshu_1, qoYuanshu_2, qoYuanshu_3, qoYuanshu_4> yuanshu{4019};
