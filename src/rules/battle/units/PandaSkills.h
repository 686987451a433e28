// What the three panda bosses share. They name their own animations, and grow more dangerous with every round after the fifth.
#pragma once
#include "areas.h"
#include "kinds.h"

// Stays 0 through round five and then grows by one a round, so round 8 gives 3. The floor at 0
// keeps the early rounds from lowering what is scaled by it.
inline int lateRounds(const qoCombat& battle) { return std::max(battle.round.getCurRound() - 5, 0); }

struct PandaShot : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 500> {
    void initMy() override {
        form = Missile;
        hitFrame = 20_f;
        sequenceName = "skill4";
        skillDurationTime = 37_f;
    }
};

// No rate is given, so the template's default of 1000 in a thousand applies, where PandaShot
// passes 500. The two times in play() match damageSectionCount.
struct PandaRoar : ControlSkill<BUFF_TYPE_CONTROL_CHENMO> {
    void initMy() override {
        aim = {Enemy, Random_5};
        damageSectionCount = 2;
        sequenceName = "skill3";
        skillDurationTime = 48_f;
    }
    void play(Cast& cast) override { cast.screen().start().hitsAt({23_f, 34_f}).lift().tail(); }
};

// Follows the wave, and breaks shields.
struct PandaStorm : QuietSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        damageSectionCount = 4;
        sequenceName = "skill11";
        skillDurationTime = 43_f;
    }
    // 0.2 up to round five, then 0.2 more each round: round 8 gives 0.2 * (1 + 3) = 0.8.
    double getDamageRatio(const qoHero&) const override { return 0.2 * (1 + lateRounds(battle())); }
    void onHit(qoHero& target, const Hit&) override { battle().buffs.clearHeroShield(target); }
    // Runs only as the hook of PandaWave, since QuietSkill leaves action() empty. It picks its own
    // targets and carries on the wave's cast in its own name; with nobody left to hit it adds no
    // steps.
    void actionEx(Cast& cast) {
        Targets targets = selectTarget();
        if (!targets.empty())
            cast.as(*this, targets)
                .wait(skillDurationTime)
                .start()
                .at(19_f)
                .then(sweep(*this, 80))
                .hitsAt({27_f, 36_f, 45_f, 55_f})
                .wait(12_f);
    }
};

struct PandaWave : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 500> {
    void initMy() override {
        aim = {Enemy, Default, Row};
        sequenceName = "skill9";
        skillDurationTime = 35_f;
    }
    void play(Cast& cast) override {
        cast.start()
            .then([this] { createInstantEffect(*hero, skillRecord.riseAttackEffectId); })
            .at(21_f)
            .hitAll()
            .tail()
            .hook<PandaStorm>();
    }
};

// From his entrance on: half of one kind of damage, and no control.
struct PandaHide : qoBaseSkill {
    // Each boss that derives from this names the buff he enters with; play() lays it on himself.
    virtual int buffId() = 0;
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
    }
    void play(Cast& cast) override {
        cast.wait(26_f)
            .then([this] {
                popupSkillBubble();
                createBuff(*hero, buffId(), 0, 0, 300);
            })
            .wait(14_f);
    }
};
