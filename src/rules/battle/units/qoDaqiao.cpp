/*
 * Slots 0 and 3 drain MP, the one from those she hits and the other from whoever struck her. Slot
 * 1 shields her own side, and slot 2 puts a control on the enemy with the most force. Slot 3 also
 * carries her standing defences, and slot 4 builds on ReturningSkill. Being awake strengthens each
 * slot but the shields of slot 1.
 */
#include "ReturningSkill.h"

// She takes MP from all who touch her or her shields, and nothing that is to bind her sticks.

struct qoDaqiao_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 11_f;
        ratio = 0.8;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isQteRedo) return;
        // Read before the drain, which would otherwise falsify it. A target with 4 MP yields her
        // 4, not 10, and she gains it only when awake.
        double taken = std::min(target.curMp, 10.0);
        giveMp(target, -10);
        if (hero->isAwake() && taken > 0) giveMp(*hero, taken);
    }
};
struct qoDaqiao_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    void play(Cast& cast) override {
        cast.screen()
            .then([this] { popupStringBubble("姹紫嫣红"); })
            .start()
            .at(33_f)
            .each([this](qoHero& target) { createDaqiaoShield(target, 0.5 * hero->magicAttack + getDamageAbsBase()); })
            .tail()
            .back()
            .lift();
    }
};
struct qoDaqiao_2 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Condition_MaxForce};
        hitFrame = 10_f;
        ratio = 1.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, hero->isAwake() ? BUFF_TYPE_CONTROL_MEIHUO : BUFF_TYPE_CONTROL_HUNMI);
    }
};
struct qoDaqiao_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = Beattacked;
        reduceStep = DamageStep::Caps;
        // These bonuses come with the set-up and wait for no blow. They are added to what the hero
        // has, so each further run of initMy would add them again.
        hero->addExtraPhysicDamageDefendRatio(0.2);
        hero->addExtraMagicDamageDefendRatio(0.2);
        hero->addExtraPhysicDamageDefendAbs(getDamageAbsBase());
        hero->addExtraMagicDamageDefendAbs(getDamageAbsBase());
    }
    double reduce(double damage, const Hit& hit) override {
        return hero->isAwake() ? std::min(damage, hero->maxHp * 0.3) / hit.skill.damageSectionCount : damage;
    }
    // Replaces the usual action altogether: no cast is made, and the attacker loses the MP at
    // once.
    void action() override {
        if (hero->lastAttacker) {
            popupSkillBubble();
            giveMp(*hero->lastAttacker, -10);
        }
    }
};
struct qoDaqiao_4 : ReturningSkill {
    void initMy() override {
        // Comes first, so that the frame and sequence set below win over any that the base sets.
        ReturningSkill::initMy();
        hitFrame = 17_f;
        sequenceName = "show";
    }
    void thrown() override {
        if (hero->isAwake()) addHp(*hero, hero->maxHp * 0.1);
    }
};

static Unit<qoDaqiao_0, qoDaqiao_1, qoDaqiao_2, qoDaqiao_3, qoDaqiao_4> daqiao{3009};
