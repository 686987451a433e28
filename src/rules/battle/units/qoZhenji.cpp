/*
 * Healing and Mp for her side, spread over five slots. The normal attack turns part of its damage
 * into healing for the weakest, slots 1 and 2 treat a group, and slots 3 and 4 answer deaths, her
 * own and that of a friend. Slot 1 can also raise one of the dead, and slot 3 hands her remaining
 * Mp on.
 */
#include "kinds.h"

// The goddess of the Luo heals with all she does, even with her death.

struct qoZhenji_0 : qoBaseSkill {
    void initMy() override {
        form = Magic;
        hitFrame = 15_f;
        attackHitDelayTime = 6_f;
    }
    void onHit(qoHero&, const Hit& hit) override {
        // A repeated attack does damage but heals nobody. Otherwise a hit of 500 gives 200 HP.
        if (isQteRedo) return;
        for (qoHero* weak : weakest(hero->is(Meihuo) ? othersOf(*hero) : friends(), 1)) {
            addHp(*weak, hit.damage * 0.4);
            createInstantEffect(*weak, 10130021);
        }
    }
};

struct qoZhenji_1 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        ratio = 0.5;
    }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .at(40_f)
            .sound("audio/sound/cure.mp3")
            .then([this] {
                // The dead friend is selected when this step runs, not when the cast was aimed, so
                // one who fell in between can still be chosen.
                for (qoHero* dead : selectUncharmed({Self, Random_1_Died})) {
                    calcCure(*dead);
                    createInstantEffect(*dead, skillRecord.targetEffectId);
                }
            })
            .targetEffects()
            .each([this](qoHero& target) {
                battle().calcCure(*hero, target, *this, 0, 7, 20_f);
                battle().buffs.removeHeroAllDebuff(target);
            })
            .tail()
            .idle()
            .wait(1_s)
            .lift();
    }
};

struct qoZhenji_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        ratio = 0.5;
    }
    void play(Cast& cast) override {
        cast.start()
            .at(15_f)
            .targetEffects()
            .each([this](qoHero& target) {
                calcCure(target);
                giveMp(target, 10);
            })
            .tail();
    }
};

struct qoZhenji_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.5;
        passiveTriggerType = DeathAttack;
    }
    void play(Cast& cast) override {
        cast.start()
            .at(10_f)
            .targetEffects(5_f)
            .each([this](qoHero& target) {
                calcCure(target);
                // The amount is read once, before either call, so that the target gains exactly
                // what she is charged: 60 Mp means +60 and -60. With 1 or less only the cure
                // remains.
                if (double mp = hero->curMp; mp > 1) {
                    giveMp(target, mp);
                    giveMp(*hero, -mp);
                }
            })
            .tail()
            .back();
    }
};

struct qoZhenji_4 : qoBaseSkill {  // with it no debuff sticks to her
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.5;
        passiveTriggerType = FriendDied;
        // Set as soon as the skill is initialised, and not tied to its being played; nothing in
        // this skill takes it back.
        hero->setState(ImmuneDebuff, true);
    }
    void mend(qoHero& target) {
        createInstantEffect(target, skillRecord.targetEffectId);
        calcCure(target);
    }
    void play(Cast& cast) override {
        cast.aimAgain(true);  // it may have waited for her big skill
        // Her own 50 Mp come with the start of the motion, ahead of the cures at frame 10.
        cast.start().then([this] { giveMp(*hero, 50); }).at(10_f).each([this](qoHero& target) { mend(target); }).tail();
    }
};

static Unit<qoZhenji_0, qoZhenji_1, qoZhenji_2, qoZhenji_3, qoZhenji_4> zhenji{1013};
