/*
 * Slots 0 and 2 strike between two passive skills: slot 4 hands out MP and healing before the
 * blow, slot 3 restores him after it. Slot 1 strikes without them and then heals the weakest
 * friend. Being awake widens most of this, and several conditions are read only at the frame where
 * they count, not when the cast is built.
 */
#include "areas.h"
#include "kinds.h"

// He goes for the enemy's MP. Before a strike he helps the friend who has least of them (slot 4), after it himself (slot 3).

struct qoLusu_3 : QuietSkill {
    void initMy() override { sequenceName = "skill4"; }
    // Read anew by each caller. When awake and below 50% HP he gets 20 MP instead of 10, and both
    // parts of the cure are doubled.
    bool isAwakeEffect() const { return hero->isAwake() && hero->getHpPercent() < 50; }
    double getDamageRatio(const qoHero&) const override { return isAwakeEffect() ? 0.1 : 0.05; }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * (isAwakeEffect() ? 2 : 1); }
    void actionEx(Cast& cast) {
        cast.start()
            .at(15_f)
            .then([this] {
                giveMp(*hero, isAwakeEffect() ? 20 : 10);
                cure(*hero);
                // Asked again after the cure: if that has brought him to 50%, the immunity is left
                // out.
                if (isAwakeEffect())
                    createBuff(*hero, isSucceedRate(500) ? BUFF_TYPE_IMMUNE_MAGICDAMAGE : BUFF_TYPE_IMMUNE_PHYSICDAMAGE, 0, 0, 1);
            })
            .tail();
    }
};

struct qoLusu_4 : QuietSkill {
    void initMy() override {
        aim = {Self, Condition_MinMp};
        ratio = 0.1;
        sequenceName = "show";
    }
    bool rich() const { return hero->getMpPercent() >= 50; }
    void give(qoHero& target, double mp) {
        target.addMp(mp);
        bubble(MpUp, target, 10_f);
    }
    void actionEx(Cast& cast) {
        // Either condition is enough to go on: MP of 50% or more for the gift to the poorest,
        // being awake for the gift to shielded friends.
        if (!rich() && !hero->isAwake()) return;
        cast.start()
            .at(15_f)
            .then([this] {
                // Below half his MP the list is empty and the loop does nothing.
                for (qoHero* poorest : rich() ? selectTarget() : Targets{}) {
                    cure(*poorest);
                    give(*poorest, 30);
                }
                for (qoHero* other : friends())
                    if (hero->isAwake() && other->isIntelligenceHero() && battle().buffs.heroHasShield(*other)) give(*other, 20);
            })
            .tail();
    }
};

struct LusuSkill : qoBaseSkill {  // slots 0 and 2
    void play(Cast& cast) override {
        // A redo is the bare strike, with neither passive around it.
        if (isQteRedo) return qoBaseSkill::play(cast);
        qoBaseSkill::play(cast.hook<qoLusu_4>());
        cast.hook<qoLusu_3>();
    }
};

struct qoLusu_0 : LusuSkill {
    void initMy() override {
        aim = {Enemy, Condition_MaxMp};
        hitFrame = 28_f;
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(200)) {
            createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
            createInstantEffect(target, skillRecord.targetEffectId);
        }
        // Needs no roll: when he is awake, a target that is already under CHAOFENG is silenced by
        // every hit.
        if (hero->isAwake() && target.isChaofeng()) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
    }
};

struct qoLusu_1 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Condition_MaxMp};
        ratio = 1.5;
    }
    void play(Cast& cast) override {
        // The effects appear at frame 28, and the targets are chosen once more at 33 just before
        // the blow, so that it falls on those who fit then.
        cast.screen()
            .start()
            .at(28_f)
            .targetEffects()
            .at(33_f)
            .aimAgain()
            .hitAll()
            .at(40_f)
            .then([this] {
                for (qoHero* weak : weakest(friends(), 1)) {
                    // resume() comes before the healing, on the same friend. He may be the weakest
                    // himself.
                    weak->resume();
                    createInstantEffect(*weak, skillRecord.targetEffectId);
                    calcCure(*weak);
                }
            })
            .tail()
            .lift()
            .back();
    }
};

struct qoLusu_2 : LusuSkill {
    void initMy() override {
        // Settled when this runs; he isn't asked again at each cast.
        aim = {Enemy, hero->isAwake() ? Condition_MaxMp : Random_1};
        ratio = 1.5;
    }
    void play(Cast& cast) override {
        // Sets the hooks itself, in the same order as the base class: slot 4 before the blow, slot
        // 3 after it.
        cast.hook<qoLusu_4>().start().at(17_f).then(areaAt(*this, hero->forceType, getCombatHeroPos(hero->forceType, 5)));
        cast.wait(5_f).hitAll().tail().hook<qoLusu_3>();
    }
    void onHit(qoHero& target, const Hit&) override {
        target.addMp(-30);
        bubble(MpDown, target, 10_f);
    }
};

static Unit<qoLusu_0, qoLusu_1, qoLusu_2, qoLusu_3, qoLusu_4> lusu{3013};
