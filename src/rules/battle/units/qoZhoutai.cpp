/*
 * Three skills he uses himself, with two others hooked around them. Slot 4 is hooked ahead of
 * their own steps, so that a kneeling hero gets up before he acts; slot 3 follows slots 0 and 2
 * and lets his max HP grow. Being awake changes the numbers: slot 1 hits harder, slot 2 gives Mp,
 * and slot 4 gives Mp in place of the Buqu state.
 */
#include "kinds.h"

// The man of scars grows with his blows and does not yield: killed, he kneels for a turn and fights on.

struct qoZhoutai_3 : QuietSkill {
    int triggerCount = 0;
    void initMy() override { sequenceName = "show"; }
    void actionEx(Cast& cast) {
        // Counted before the test, so calls one to five grow him and the sixth adds no steps.
        if (++triggerCount > 5) return;
        cast.start()
            .at(25_f)
            .then([this] {
                // The flat part is turned into a share of baseMaxHp: with 200 and a base of 10000
                // the call adds 0.05 + 0.02 = 0.07.
                hero->addBuffMaxHp(hero, 0.05 + getDamageAbsBase() / hero->baseMaxHp);
                bubble(MaxHpUp, *hero);
            })
            .tail();
    }
};

struct qoZhoutai_4 : DyingSkill {
    void initMy() override { form = Place; }
    void play(Cast& cast) override {
        cast.then([this] {
                addHp(*hero, hero->maxHp * 0.5 + getDamageAbsBase());
                if (hero->isAwake()) giveMp(*hero, 50);
                else createBuquBuff();
            })
            .start("skill4_1", 40_f)
            .tail();
    }
    void actionEx(Cast& cast) {  // he gets up
        if (hero->is(Buqu)) cast.animate("skill4_3").wait(35_f);
    }
};

struct qoZhoutai_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 7_f;
        riseEffectDelayTime = 5_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, -0.2, 0, 2);
    }
    void play(Cast& cast) override {
        qoBaseSkill::play(cast.hook<qoZhoutai_4>());
        // A repeated attack is left out, or it would use up one of the five growths.
        if (!isQteRedo) cast.hook<qoZhoutai_3>();
    }
};

struct qoZhoutai_1 : qoBaseSkill {  // the last whom it hits is stunned for sure
    void initMy() override {
        aim = {Enemy, Random_5};
        skillDurationTime = 80_f;
    }
    // Applied to share and flat part alike, so an awake hero strikes with 0.7 * 1.5 = 1.05.
    double factor() const { return hero->isAwake() ? 1.5 : 1; }
    double getDamageRatio(const qoHero&) const override { return 0.7 * factor(); }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * factor(); }
    void play(Cast& cast) override {
        cast.screen().hook<qoZhoutai_4>().charge(getFormationCenterFrontPos(hero->forceType)).start().sound("audio/sound/vo_male.mp3");
        cast.at(55_f)
            .sound("audio/sound/zhoutai_skill1.mp3")
            .hitAll([this, last = cast.targets().back()](qoHero& target, const Hit& hit) {
                if (hit.damage > 0 && isSucceedRate(&target == last ? 1000 : 300)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
            })
            .tail()
            .lift()
            .back();
    }
};

struct qoZhoutai_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        sequenceName = "skill3";
    }
    void play(Cast& cast) override {
        cast.hook<qoZhoutai_4>()
            .start()
            .at(15_f)
            .then([this] {
                createFaliShield(*hero, hero->maxHp * 0.4 + getDamageAbsBase());
                if (hero->isAwake()) giveMp(*hero, 30);
            })
            .tail()
            .back()
            .hook<qoZhoutai_3>();
    }
};

static Unit<qoZhoutai_0, qoZhoutai_1, qoZhoutai_2, qoZhoutai_3, qoZhoutai_4> zhoutai{3016};
