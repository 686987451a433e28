/*
 * The skills share the hero's energy count. Slot 4 adds a point for each wound, slot 2 adds one or
 * two for a kill, and slot 1 reads the count to scale its damage without spending it. Slots 4 and
 * 2 both then call actionYiTian, which does nothing until the gauge is full and otherwise empties
 * it for the strike. Slot 3 leaves the gauge alone and strengthens friends of Wei at the entrance.
 */
#include "areas.h"

// His kills and his wounds fill a gauge of five points. It strengthens his big skill; when full, it strikes the whole enemy side.

struct qoCaocao_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        hitFrame = 8_f;
        riseEffectDelayTime = 2_f;
    }
};

struct qoCaocao_1 : qoBaseSkill {
    // Four points give a ratio of 3.4 and 1.4 times the absolute value.
    double getDamageRatio(const qoHero&) const override { return 3 + 0.1 * hero->energy.count; }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * (1 + 0.1 * hero->energy.count); }
    void play(Cast& cast) override { cast.screen().charge().start().targetEffects(0.2_s).at(28_f).hitAll().tail().lift().back(); }
};

struct qoCaocao_4 : qoBaseSkill {
    void initMy() override {
        passiveTriggerType = Beattacked;
        aim = {Enemy, Random_5};
        sequenceName = "skill3";
        hero->energy.visible = true;
    }
    // The point comes first, so the wound that fills the gauge also sets off the strike; the
    // damage buff is laid before the strike too.
    void action() override {
        hero->energy.addCount();
        createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.1, getDamageAbsBase(), 2);
        actionYiTian(*this);
    }
    // The cast is made in the name of the source, while targets and area effect are this skill's
    // own. The gauge is emptied before the cast is asked for, so the points are spent even if none
    // is given.
    void actionYiTian(qoBaseSkill& source) {  // takes over the turn of that skill
        if (!hero->energy.isFull()) return;
        hero->energy.clearCount();
        Cast* strike = cast(selectTarget(), source);
        if (!strike) return;
        ForceType side = strikingSide(*hero);
        Point middle = getFormationRowCenterPos(side, hero->cell);
        strike->start().at(26_f).then(areaAt(*this, side, {middle.x, middle.y - 40})).wait(6_f).hitAll().tail().back();
        strike->idle().wait(FIGHT_NORMALWAIT_TIME).then([this] { hero->energy.clearCount(); }).release();  // also what he gained meanwhile
    }
};

struct qoCaocao_2 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Condition_MinHpPercent};
        ratio = 2;
    }
    void onHit(qoHero&, const Hit& hit) override {
        if (hit.killed) hero->energy.addCount(isSucceedRate(500) ? 2 : 1);
    }
    // The gauge is looked at in a last step, after the hits, because onHit has to add the points
    // of a kill first. The sibling is null when slot 4 isn't there, and then nothing follows.
    void play(Cast& cast) override {
        cast.start().at(26_f).targetEffects().wait(10_f).hitAll().tail().back().then([this] {
            if (auto* strike = sibling<qoCaocao_4>()) strike->actionYiTian(*this);
        });
    }
};

struct qoCaocao_3 : qoBaseSkill {
    void initMy() override {
        passiveTriggerType = InitShow;
        aim = {Self, Random_5};
    }
    void action() override {
        popupSkillBubble();
        for (qoHero* target : selectTarget()) {
            // The selection takes in friends of any country, so the others are passed over here.
            if (!target->isCountryWei()) continue;
            target->addExtraPhysicDamageRatio(0.1);
            target->addExtraPhysicDamageAbs(getDamageAbsBase());
            target->addExtraMagicDamageRatio(0.1);
            target->addExtraMagicDamageAbs(getDamageAbsBase());
            bubble(PhysicMagicDamageUp, *target);
        }
    }
};

static Unit<qoCaocao_0, qoCaocao_1, qoCaocao_2, qoCaocao_3, qoCaocao_4> caocao{1001, {.charges = 5, .stops = {20}}};
