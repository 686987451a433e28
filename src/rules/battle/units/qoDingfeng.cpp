/*
 * Slot 2 puts a shield on him, and slots 0 and 1 ask for it to strike harder. Slot 4 passes the
 * same shield to the friend with the most health when he dies. Slot 3 answers a debuff with a
 * damage buff and then calls slot 4 directly to heal the whole side, so slot 4 serves both as a
 * passive and as a helper.
 */
#include "rules/battle/qoBaseSkill.h"

// A guard. Behind his shield he strikes harder when awake, and he leaves it to the strongest.

struct GuardSkill : qoBaseSkill {
    // Shared by slots 2 and 4, so the heir gets just what he gives himself.
    void guard(qoHero& target) {
        giveMp(target, 20);
        createBuff(target, BUFF_TYPE_SHIELD_ROUNDREDUCE_DINGFENG, 0.7, getDamageAbsBase(), 3);
    }
};

struct qoDingfeng_4 : GuardSkill {
    void initMy() override {
        form = Death;
        aim = {Self, Condition_MaxHp};
        // Only an awake hero leaves the shield behind. healAll does not hang on this trigger, as
        // slot 3 calls it directly.
        passiveTriggerType = hero->isAwake() ? DeathAttack : Unknown;
    }
    void healAll() {
        popupSkillBubble(1_s);
        // Each friend gets the same amount, taken from his own full health and not from theirs:
        // with 1000 max HP and a base of 30 it is 20 + 30 = 50.
        for (qoHero* friendly : friends()) heal(*friendly, 0.02 * hero->maxHp + getDamageAbsBase());
    }
    void play(Cast& cast) override {
        cast.start().at(hitFrame).aimAgain().each([this](qoHero& target) { guard(target); }).tail();
    }
};

struct ShieldedSkill : qoBaseSkill {  // slots 0 and 1
    double strong = 1;                // so much stronger behind the shield
    // Both conditions are needed, and strong keeps its neutral 1 unless a slot sets it. For slot 1
    // the ratio is 2 * 2 = 4 behind the shield and 2 without.
    double factor() const { return hero->isAwake() && hero->is(DingfengShield) ? strong : 1; }
    double getDamageRatio(const qoHero&) const override { return ratio * factor(); }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * factor(); }
};
struct qoDingfeng_0 : ShieldedSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 14_f;
        strong = 1.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        // A redo strikes but does not taunt again.
        if (!isQteRedo) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
};
struct qoDingfeng_1 : ShieldedSkill {
    void initMy() override {
        aim = {Enemy, Condition_MaxForce};
        ratio = 2;
        strong = 2;
    }
    void onHit(qoHero& target, const Hit&) override { createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI); }
    void play(Cast& cast) override {
        qoHero& target = cast.first();
        cast.screen().charge().start().at(27_f).bomb(target.position).wait(10_f).hitAll().tail().lift().back();
    }
};

struct qoDingfeng_2 : GuardSkill {
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override {
        cast.start()
            .at(11_f)
            .then([this] {
                guard(*hero);
                // Awake he also regains a fifth of his full health, after the shield is up.
                if (hero->isAwake()) heal(*hero, 0.2 * hero->maxHp);
            })
            .tail()
            .back();
    }
};

struct qoDingfeng_3 : qoBaseSkill {
    int lastRound = 0;
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = Beattacked;
        sequenceName = "show";
    }
    void action() override {  // what weakens others makes him angry, once a round
        int round = battle().round.getCurRound();
        // The debuff is asked for first, so a blow without one does not use up the round. If
        // lastRound is 2 and the round is 4, a clean blow leaves the 2, the first debuffed one
        // stores 4 and acts, and the next finds 4 and stops.
        if (battle().buffs.heroHasDebuffThisRound(*hero) && std::exchange(lastRound, round) != round) qoBaseSkill::action();
    }
    void play(Cast& cast) override {
        cast.start()
            .at(17_f)
            .then([this] {
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.5, getDamageAbsBase(), 3);
                // Slot 4 may not be learnt yet; the buff stands on its own.
                if (auto* comrades = sibling<qoDingfeng_4>()) comrades->healAll();
            })
            .tail()
            .back();
    }
};

static Unit<qoDingfeng_0, qoDingfeng_1, qoDingfeng_2, qoDingfeng_3, qoDingfeng_4> dingfeng{3010, {.stops = {50, 200}}};
