/*
 * Three active skills lead to the quiet slot 4, which raises magic damage and gives 30 MP to the
 * friend it selects. Slots 0 and 1 name it in HookedSkill, while slot 2 hooks it itself once its
 * own sequence is laid out. Slot 0 also leans on slot 3 through helper(). Slot 2 looks at the
 * other side once and arms the intelligence heroes of her own side accordingly.
 */
#include "kinds.h"

// An inventor: she arms her side's clever heads against whatever the enemy has more of.

struct qoHuangyueying_3 : NamedSkill {  // strengthens slot 0
    void initMy() override { ratio = 0.5; }
};

struct qoHuangyueying_4 : QuietSkill {  // after all that she does
    void initMy() override {
        aim = {Self, Condition_MaxIntelligence};
        sequenceName = "skill4";
    }
    void actionEx(Cast& cast) {
        cast.start()
            .at(10_f)
            .then([this] {
                // Selection happens inside the step, so it sees the friends as they are at that
                // frame, not when the sequence was built.
                for (qoHero* target : selectTarget()) {
                    createInstantEffect(*target, skillRecord.targetEffectId);
                    createBuff(*target, BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC, 0.2, getDamageAbsBase(), 2);
                    giveMp(*target, 30);
                }
            })
            .tail();
    }
};

struct qoHuangyueying_0 : HookedSkill<qoHuangyueying_4, HelpedSkill<qoHuangyueying_3>> {
    void initMy() override {
        form = Magic;
        hitFrame = 10_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        // A redo neither weakens the target nor takes MP. Below, helper() is asked before the
        // roll, so without slot 3 no roll is made at all.
        if (isQteRedo) return;
        if (helper() && isSucceedRate(200)) createJiaoxieBuff(target);
        giveMp(target, -20);
    }
};

struct qoHuangyueying_1 : HookedSkill<qoHuangyueying_4> {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Random_5};
        hitFrame = 28_f;
        attackHitDelayTime = 10_f;
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override { createZuzhouBuff(target); }
};

struct qoHuangyueying_2 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    // The list handed to cast holds just herself, so there is a sequence to play without any
    // selection; the friends are looked up in the steps.
    void action() override { play(*cast({hero}, *this)); }  // it needs no targets
    void play(Cast& cast) override {
        cast.start()
            .at(17_f)
            .then([this] {
                for (qoHero* other : friends()) createInstantEffect(*other, skillRecord.targetEffectId);
            })
            .wait(5_f)
            .then([this] { arm(); })
            .tail()
            .back()
            .hook<qoHuangyueying_4>();
    }
    void arm() {
        // Asked once before the loop, so all armed friends get the same kind of defence.
        bool blades = battle().isMorePhysicHero(getFlipForceType(hero->forceType));
        int defence = blades ? BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSIC : BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_MAGIC;
        for (qoHero* other : friends()) {
            // Friends skipped here have still shown the effect from the earlier step, which goes
            // to the whole list.
            if (!other->isIntelligenceHero()) continue;
            createBuff(*other, defence, 0.5, getDamageAbsBase(), 2);
            createBuff(*other, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 0.5, 0, 2);
        }
    }
};

static Unit<qoHuangyueying_0, qoHuangyueying_1, qoHuangyueying_2, qoHuangyueying_3, qoHuangyueying_4> huangyueying{2006};
