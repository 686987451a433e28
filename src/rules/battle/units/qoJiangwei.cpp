/*
 * Slots 0 and 1 strike, drive back and fill the energy gauge, and once he is back in place they
 * decide how to go on. again() leads to slot 2 and grow() to slot 3, and these two may call each
 * other, held in check by simple, triggerCount and the slot that began the chain. Both helpers
 * pass on srcSkill, so the links know where the chain started. Slot 4 is separate: it answers his
 * death once, while he is Longyan.
 */
#include "rules/battle/qoBaseSkill.h"
#include <utility>

// He drives his enemies back. A blow that did so makes him stronger (slot 3), a full gauge sets off two more (slot 2), and these
// may drive back again.

struct JiangweiSkill : qoBaseSkill {
    bool btTriggered = false;  // his last push succeeded
    bool simple = false;       // the chain goes no further than one more link
    JiangweiSkill() { maxTimeout = 10_s; }
    // Overwrites the flag instead of gathering: if the first of a column is driven back and the
    // last one pushed is not, it ends false.
    void push(qoHero& target) { btTriggered = target.execBitui(*hero); }
    // Both are defined further down, because they need the complete types of slots 2 and 3.
    bool again(bool simple);  // slot 2 goes on
    bool grow(bool simple);   // slot 3 does
};

struct qoJiangwei_0 : JiangweiSkill {
    void initMy() override {
        aim = {Enemy, Default, Column};
        ratio = 0.5;
        hero->energy.visible = true;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(200)) push(target);
        // Every hit counts for the gauge, whether it drove the target back or not.
        hero->energy.addCount();
    }
    void play(Cast& cast) override {
        cast.charge().start().at(14_f).hitAll().tail().back().then([this] {
            // The full gauge comes first here. If slot 2 starts, this step is done, for slot 2 can
            // call grow() itself; otherwise a push leads to slot 3 with no further link.
            if (hero->energy.isFull() && again(false)) return;
            if (btTriggered) grow(true);
        });
    }
};

struct qoJiangwei_1 : JiangweiSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 1.5;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        push(target);
        // Half of the damage returns as HP, so 200 dealt asks for 100. With the boss halo or as a
        // time force boss he gets nothing.
        if (!hero->hasBossHalo && !hero->isTimeForceBoss()) addHp(*hero, 0.5 * hit.damage);
        hero->energy.addCount();
    }
    void play(Cast& cast) override {
        cast.screen().charge(getFormationCenterFrontPos(hero->forceType)).start().at(30_f).lift().hitAll().tail().back().then([this] {
            // The reverse order of slot 0. A push leads to slot 3, which may go on to slot 2 by
            // itself; the gauge is looked at only if slot 3 didn't start.
            if (btTriggered && grow(false)) return;
            if (hero->energy.isFull()) again(false);
        });
    }
};

struct qoJiangwei_2 : JiangweiSkill {
    // Tells the two blows of one play apart: the first neither pushes nor has to be violent, the
    // second does both.
    bool second = false;
    void onHit(qoHero& target, const Hit&) override {
        if (second) push(target);
    }
    bool isMustViolent(const qoHero&) override { return second || mustViolent; }
    void action() override {
        // On his own turn the chain may go on, even if an earlier link left this true.
        simple = false;
        playFor(*this);
    }
    void play(Cast& cast) override {
        // Only a push of this play may lead to slot 3.
        btTriggered = false;
        breatheFire(false);
        cast.charge().start().at(22_f).hitAll().at(56_f).then([this] { breatheFire(true); }).hitAll().tail().back().then([this] {
            if (btTriggered) grow(simple);
        });
    }
    void breatheFire(bool fire) {
        // Swaps the two effect ids only on a change. From false, breatheFire(true) exchanges them
        // for the second blow, and breatheFire(false) at the next play puts them back; a swap
        // without the test would mix them up.
        if (second != fire) std::swap(skillRecord.hitEffectId, skillRecord.targetEffectId);
        second = fire;
    }
};

struct qoJiangwei_3 : JiangweiSkill {
    int triggerCount = 0;
    void initMy() override {
        aim = {Self, Self};
        hero->jituiLongyan = true;
    }
    // Nothing happens on a turn of its own; grow() is the way in.
    void action() override {}
    void play(Cast& cast) override {
        triggerCount++;
        cast.start()
            .at(12_f)
            .then([this] {
                hero->addExtraPhysicDamageRatio(0.3);
                hero->addExtraPhysicDamageAbs(getDamageAbsBase());
                bubble(PhysicDamageUp, *hero);
            })
            .tail()
            .then([this] {
                // A long chain runs from slot 1 through slot 3 to slot 2 and, after a push, to
                // slot 3 again, where simple is now true and ends it. The gauge needn't be full
                // for this slot 2, but again() empties it all the same.
                if (!simple && srcSkill->slot == 1) again(true);
            });
    }
};

bool JiangweiSkill::again(bool simple) {
    auto* next = sibling<qoJiangwei_2>();
    // Leaves before the gauge is emptied, so without a target the energy is kept for another time.
    if (!next || next->selectTarget().empty()) return false;
    hero->energy.clearCount();
    next->simple = simple;
    return next->playFor(*srcSkill);
}

bool JiangweiSkill::grow(bool simple) {
    auto* next = sibling<qoJiangwei_3>();
    // The count rises in play(), so values 0 to 3 pass and he can grow four times in a battle.
    if (!next || next->triggerCount > 3) return false;
    next->simple = simple;
    return next->playFor(*srcSkill);
}

struct qoJiangwei_4 : qoBaseSkill {  // with the dragon in his eyes he rises once, and charms somebody
    void initMy() override {
        form = Death;
        aim = {Enemy, Random_1};
        passiveTriggerType = DeathAttack;
        keepsPower = true;
    }
    void action() override { actionDead(); }
    bool actionDead() override {
        // Longyan is tested first, so a death without it leaves keepsPower set; the exchange then
        // makes sure that he rises only once.
        if (!hero->is(Longyan) || !std::exchange(keepsPower, false)) return false;
        // In the middle of another sequence he starts none of his own and does everything at once.
        // Otherwise rising and charming become steps, 8 frames apart.
        bool busy = hero->isPlaying();
        if (busy) {
            popupSkillBubble();
            createInstantEffect(*hero, 4001);
            playSound("audio/sound/rise_normal.mp3");
            rise();
            charm();
        } else
            cast({hero}, *this)
                ->start()
                .at(hitFrame)
                .then([this] { rise(); })
                .wait(8_f)
                .then([this] { charm(); })
                .wait(8_f)
                .idle()
                .release();
        return true;
    }
    void rise() {
        // With a physicAttack of 300 and 50 flat he rises with 650. The debuffs go right after it.
        hero->rise(2 * hero->physicAttack + getDamageAbsBase());
        createInstantEffect(*hero, 2003);
        battle().buffs.removeHeroAllDebuff(*hero);
    }
    void charm() {
        for (qoHero* target : selectTarget()) createControlBuff(*target, BUFF_TYPE_CONTROL_MEIHUO);
    }
};

static Unit<qoJiangwei_0, qoJiangwei_1, qoJiangwei_2, qoJiangwei_3, qoJiangwei_4> jiangwei{
    2101, {.charges = 3, .stops = {140, 0, 200}, .violent = 0.85, .damage = 0.8}};
