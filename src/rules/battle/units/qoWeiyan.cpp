/*
 * Builds unit 2012 from five skills, four of which share WeiyanSkill. Its play clears two tallies,
 * lets attack queue the blows, then queues a closing step that reads what onHit has gathered:
 * healing comes first, then the pursuit by slot 3 if something was killed. Slot 4 stands apart and
 * answers a blow with a defence buff.
 */
#include "areas.h"
#include "rules/battle/qoBaseSkill.h"
#include <utility>

// He drinks from his blows, and once a round a kill lets him strike at the weakest again.

struct WeiyanSkill : qoBaseSkill {  // slots 0 to 3
    bool killTarget = false;
    double cureHp = 0;
    WeiyanSkill() { maxTimeout = 8_s; }
    void onHit(qoHero&, const Hit& hit) override {
        // Once set it stays set, so a kill by an early hit is not lost when a later one kills
        // nobody.
        killTarget = killTarget || hit.killed;
        // Slot 0 gathers no healing. For the others, hits of 100 and 50 add up to 60.
        if (slot > 0) cureHp += hit.damage * 0.4;
    }
    virtual void attack(Cast& cast) { qoBaseSkill::play(cast); }
    void play(Cast& cast) override;
};

struct qoWeiyan_0 : WeiyanSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, hero->isAwake() ? Condition_MinPhyDefend : Random_1};
        hitFrame = 7_f;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        WeiyanSkill::onHit(target, hit);
        // A redo still adds to the tallies above, but brings no control.
        if (isQteRedo) return;
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        if (hero->isAwake() && isSucceedRate(500)) createSuodingBuff(target);
    }
};

struct qoWeiyan_1 : WeiyanSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = hero->isAwake() ? 0.8 : 0.4;
    }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * (hero->isAwake() ? 2 : 1); }
    void attack(Cast& cast) override {
        ForceType side = cast.first().forceType;
        // The area is shifted from the front point by 100 in the side's forward direction and by
        // 70 in y: from (300, 200) with forward 1 it is (400, 270).
        Point front = getFormationCenterFrontPos(side), place{front.x + 100 * float(forward(side)), front.y + 70};
        cast.screen().start().at(30_f).then(areaAt(*this, side, place)).wait(0.5_s).lift().hitAll().tail().back();
    }
};

struct qoWeiyan_2 : WeiyanSkill {
    void initMy() override {
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 11_f;
        ratio = 1.5;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        WeiyanSkill::onHit(target, hit);
        if (hero->isAwake()) createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
    }
};

struct qoWeiyan_3 : WeiyanSkill {  // slot 2 once more; awake, now and then also when he is hit
    int lastRound = 0;
    void initMy() override {
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 11_f;
        ratio = 1.5;
        passiveTriggerType = hero->isAwake() ? Beattacked : InitShow;
        sequenceName = "skill2";
    }
    double getDamageAbs(const qoHero& target) const override { return sibling<qoWeiyan_2>()->getDamageAbs(target); }
    void action() override {
        if (hero->isAwake() && isSucceedRate(100)) actionKillTarget(*this);
    }
    void actionKillTarget(qoBaseSkill& source) {
        int round = battle().round.getCurRound();
        popupSkillBubble();
        // The first call in a round stores its number, and a second finds it there and stops. With
        // 1 stored, round 2 passes once. Slot 2 must exist as well, since getDamageAbs here
        // borrows from it.
        if (std::exchange(lastRound, round) != round && sibling<qoWeiyan_2>()) playFor(source);
    }
    void attack(Cast& cast) override {
        cast.animate("show")
            .then([this] { createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.1, getDamageAbsBase(), 2); })
            .wait(skillDurationTime);
        qoBaseSkill::play(cast);
    }
};

void WeiyanSkill::play(Cast& cast) {
    // The skill object outlives one use, so both tallies must be cleared before new blows are
    // queued.
    killTarget = false;
    cureHp = 0;
    attack(cast);
    // Queued behind the steps of attack, so that it sees the sums of all of them.
    cast.then([this] {
        if (cureHp > 0) {
            addHp(*hero, cureHp);
            bubble(XiShou, *hero);
        }
        // Slot 3 runs through this same play, and the test against this keeps its own kill from
        // starting it again.
        if (auto* pursuit = sibling<qoWeiyan_3>(); pursuit && pursuit != this && killTarget) pursuit->actionKillTarget(*this);
    });
}

struct qoWeiyan_4 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = Beattacked;
    }
    void action() override {
        popupSkillBubble();
        createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSICMAGIC, 0.2, getDamageAbsBase(), 1);
    }
};

static Unit<qoWeiyan_0, qoWeiyan_1, qoWeiyan_2, qoWeiyan_3, qoWeiyan_4> weiyan{2012, {.stops = {60}}};
