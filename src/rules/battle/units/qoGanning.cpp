/*
 * Slots 0, 1 and 2 pass their hits to slot 4, if he has it, which takes MP, lowers physical
 * defence and may heal him; slot 0 does so only outside a redo. Slots 0 and 2 also strike harder
 * at a target that has a debuff this round, and share rush for their movement. Slot 3 takes its
 * behaviour from ReturningSkill and changes just the timing and the sequence.
 */
#include "ReturningSkill.h"
#include "kinds.h"

// A pirate who confuses the cleverest, and throws back at somebody whatever control is laid on him.

struct qoGanning_4 : QuietSkill {  // what each of his blows does besides
    void plunder(qoHero& target, double damage) {
        target.addMp(-20);
        bubble(MpDown, target, 10_f);
        createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSIC, -0.2, -getDamageAbsBase(), 2, 1_s);
        // Only a target under Chaofeng feeds him: 500 damage then heals 100.
        if (target.isChaofeng()) addHp(*hero, 0.2 * damage);
    }
};

struct GanningSkill : qoBaseSkill {
    bool suffers(const qoHero& target) const { return battle().buffs.heroHasDebuffThisRound(target); }
    void plunder(qoHero& target, const Hit& hit) {
        // Without slot 4 the hit simply has no side effects.
        if (auto* pirate = sibling<qoGanning_4>()) pirate->plunder(target, hit.damage);
    }
    void rush(Cast& cast, Time hitTime) {  // from the front of his own side, in the target's row
        // The first target alone fixes the row, so he runs to one spot even when a whole column is
        // aimed at.
        cast.charge(getFormationRowFrontPos(hero->forceType, cast.first().cell)).start().at(hitTime).hitAll().tail().back();
    }
};

struct qoGanning_0 : GanningSkill {
    void initMy() override { aim = {Enemy, Default, Column}; }
    double getDamageRatio(const qoHero& target) const override { return suffers(target) ? 0.7 : 0.5; }
    void onHit(qoHero& target, const Hit& hit) override {
        if (!isQteRedo) plunder(target, hit);
    }
    void play(Cast& cast) override { rush(cast, 15_f); }
};

struct qoGanning_1 : GanningSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MaxIntelligence};
        hitFrame = 30_f;
        ratio = 3;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_MEIHUO);
        plunder(target, hit);
    }
};

struct qoGanning_2 : GanningSkill {
    void initMy() override { aim = {Enemy, Condition_MaxIntelligence}; }
    double getDamageRatio(const qoHero& target) const override { return suffers(target) ? 2 : 1.5; }
    // The flat part has to grow here as well, since getDamageRatio covers only the other part: a
    // base of 100 becomes 150 against a debuffed target.
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * (suffers(target) ? 1.5 : 1); }
    void onHit(qoHero& target, const Hit& hit) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
        plunder(target, hit);
    }
    void play(Cast& cast) override { rush(cast, 12_f); }
};

struct qoGanning_3 : ReturningSkill {
    void initMy() override {
        // The base must run first, so that the two values below have the last word over anything
        // it sets.
        ReturningSkill::initMy();
        hitFrame = 18_f;
        sequenceName = "skill4";
    }
};

static Unit<qoGanning_0, qoGanning_1, qoGanning_2, qoGanning_3, qoGanning_4> ganning{3004};
