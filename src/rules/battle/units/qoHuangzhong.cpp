/*
 * Slots 0, 1 and 2 are shots that strip the target's shield when they hit, a habit they share
 * through HuangzhongSkill. Each hooks slot 4 before its own start, and that strengthens him and
 * puts a Suoding buff on one random enemy. Slots 1 and 2 then answer isViolent by that buff, so
 * the hook has to come before the shots. Slot 3 stands apart and acts at InitShow for his friends.
 */
#include "kinds.h"

// An old archer whose arrows break every shield, and never miss the heart of whom he has locked.

struct qoHuangzhong_4 : QuietSkill {  // before each shot
    void initMy() override {
        aim = {Enemy, Random_1};
        sequenceName = "show";
        skillRecord.riseEffectId = 0;
    }
    void actionEx(Cast& cast) {
        cast.start()
            .at(15_f)
            .then([this] {
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.2, getDamageAbsBase(), 1);
                for (qoHero* target : selectTarget()) createSuodingBuff(*target);
            })
            .tail();
    }
};

struct HuangzhongSkill : qoBaseSkill {
    bool canClearImmuneShield(const qoHero&) override { return true; }
    // An override hides this one, so a slot with its own onHit must call it, as slot 0 does, or
    // the shield stays.
    void onHit(qoHero& target, const Hit&) override { battle().buffs.clearHeroShield(target); }
};

struct qoHuangzhong_0 : HuangzhongSkill {
    void initMy() override { aim = {Enemy, Condition_MaxHp}; }
    void onHit(qoHero& target, const Hit& hit) override {
        if (isSucceedRate(300)) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
        HuangzhongSkill::onHit(target, hit);
    }
    void play(Cast& cast) override {
        // The hook is left out on a redo, so a repeated shot brings neither another damage buff
        // nor another Suoding.
        if (!isQteRedo) cast.hook<qoHuangzhong_4>();
        cast.start().at(21_f).shootAll().tail();
    }
};

struct qoHuangzhong_1 : HuangzhongSkill {
    void initMy() override { aim = {Enemy, Random_5}; }
    // Any Suoding on the target counts, whoever put it there. Slot 4 picks its enemy at random, so
    // when five are shot at, the one it has just locked can be violent while the others are not.
    bool isViolent(const qoHero& target) override { return hasBuff(target, BUFF_TYPE_MISC_SUODING); }
    void play(Cast& cast) override { cast.screen().hook<qoHuangzhong_4>().start().at(30_f).lift().shootAll().tail().back(); }
};

struct qoHuangzhong_2 : HuangzhongSkill {
    void initMy() override {
        aim = {Enemy, Condition_MinHpPercent};
        ratio = 2;
    }
    // The target is the enemy with the lowest HP share, which need not be the one slot 4 drew; if
    // it isn't, only an earlier Suoding makes the shot violent.
    bool isViolent(const qoHero& target) override { return hasBuff(target, BUFF_TYPE_MISC_SUODING); }
    void play(Cast& cast) override { cast.hook<qoHuangzhong_4>().start().at(21_f).shootAll().tail(); }
};

struct qoHuangzhong_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
    }
    void action() override {
        popupSkillBubble();
        for (qoHero* target : selectTarget()) {
            // A selected friend gets both a share and a flat amount: 10% more physical damage and
            // getDamageAbsBase() on top.
            target->addBuffMaxHp(hero, 0.1);
            target->addExtraPhysicDamageRatio(0.1);
            target->addExtraPhysicDamageAbs(getDamageAbsBase());
            bubble(MaxHpUp, *target);
            bubble(PhysicDamageUp, *target, 0.8_s);
        }
    }
};

static Unit<qoHuangzhong_0, qoHuangzhong_1, qoHuangzhong_2, qoHuangzhong_3, qoHuangzhong_4> huangzhong{2011};
