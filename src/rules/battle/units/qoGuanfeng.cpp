/*
 * Slots 0, 1 and 2 heal her by a share of their damage through drink, provided she has slot 3.
 * They share healDelay, which each play must reset and which drink moves on, so that heals from
 * several hits come one after another. Awakened, slot 0 can leave a lock that slot 2 later turns
 * into a shield for her. Slot 4 answers blows against her, limiting the damage and sometimes
 * curing her.
 */
#include "rules/battle/qoBaseSkill.h"

// Her blows heal her (slot 3). Awakened she locks, stuns and guards herself, and no blow takes more than a part of her.

struct qoGuanfeng_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
    }
    void action() override {
        popupSkillBubble();
        hero->addExtraPhysicDamageRatio(0.1);
        hero->addExtraPhysicDamageAbs(getDamageAbsBase());
        bubble(PhysicDamageUp, *hero);
    }
};

struct GuanfengSkill : qoBaseSkill {
    Time healDelay = 0;
    void drink(double damage, Time step) {
        // The delay grows before it is used: with a step of 0.3 s the heals come at 0.3, 0.6 and
        // 0.9 s. Slot 2 passes 0, so its heal keeps the 0.1 s set in its play.
        if (sibling<qoGuanfeng_3>()) hero->addHp(hero, 0.2 * damage, false, 1, healDelay += step);
    }
};

struct qoGuanfeng_0 : GuanfengSkill {
    void initMy() override { aim = {Enemy, Default, Column}; }
    void onHit(qoHero& target, const Hit& hit) override {
        if (!isQteRedo) drink(hit.damage, 0.3_s);
        // A Canfei target is locked without a roll; others depend on the chance.
        if (hero->isAwake() && (target.is(Canfei) || isSucceedRate(200))) createSuodingBuff(target);
    }
    void play(Cast& cast) override {
        healDelay = 0;
        cast.charge().start().at(7_f).hitAll().tail().back();
    }
};

struct qoGuanfeng_1 : GuanfengSkill {
    // Starts at 1 so that the divisions below hold before the first play.
    int count = 1;
    qoHero* rearmost = nullptr;
    void initMy() override { aim = {Enemy, Default, Row}; }
    // A total of 3 is shared among the targets: one takes 3, two take 1.5 each. The 3.0 matters,
    // as whole-number division would give two targets only 1.
    double getDamageRatio(const qoHero&) const override { return 3.0 / count; }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() / count; }
    void onHit(qoHero& target, const Hit& hit) override {
        drink(hit.damage, 0.3_s);
        // Keeps the survivor with the highest cell among those hit. A lone target is never chosen,
        // since count must exceed 1.
        if (hero->isAwake() && count > 1 && !target.isDie() && (!rearmost || target.cell > rearmost->cell)) rearmost = &target;
    }
    void play(Cast& cast) override {
        healDelay = 0;
        // Cleared for each cast, or the stun could fall on a hero remembered from the last one.
        rearmost = nullptr;
        count = int(cast.targets().size());
        cast.screen()
            .charge(getFormationCenterFrontPos(hero->forceType))
            .start()
            .at(38_f)
            .hitAll()
            .then([this] {
                // Placed after hitAll because onHit must first have seen the targets; it stays
                // null if nobody qualified.
                if (rearmost) createControlBuff(*rearmost, BUFF_TYPE_CONTROL_HUNMI);
            })
            .tail(33_f)
            .lift()
            .back();
    }
};

struct qoGuanfeng_2 : GuanfengSkill {
    void initMy() override {
        aim = {Enemy, hero->isAwake() ? Condition_MinPhyDefend : Default};
        ratio = 2;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        drink(hit.damage, 0);
        // She is guarded only if the target is Canfei or locked by the time this hit is handled.
        if (hero->isAwake() && (target.is(Canfei) || hasBuff(target, BUFF_TYPE_MISC_SUODING))) createWudiImmuneShield(*hero, 1);
    }
    void play(Cast& cast) override {
        healDelay = 0.1_s;
        cast.charge().start().targetEffects(11_f).at(14_f).hitAll().tail().back();
    }
};

struct qoGuanfeng_4 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = Beattacked;
        ratio = 0.5;
        reduceStep = DamageStep::Caps;
    }
    double reduce(double damage, const Hit& hit) override {
        // With 1000 max HP, a single-section blow of 900 comes down to 300 while she is awake;
        // otherwise damage passes unchanged.
        return hero->isAwake() ? std::min(damage, hero->maxHp * 0.3) / hit.skill.damageSectionCount : damage;
    }
    void action() override {
        // A blow that lands while she is playing a skill of her own sets off no cure, so that
        // skill is not disturbed.
        if (isSucceedRate(200) && !hero->isPlaying()) qoBaseSkill::action();
    }
    void play(Cast& cast) override { cast.start().at(15_f).cureAll().tail().back().idle().release(); }
};

static Unit<qoGuanfeng_0, qoGuanfeng_1, qoGuanfeng_2, qoGuanfeng_3, qoGuanfeng_4> guanfeng{2015, {.stops = {30, 0, 140}}};
