/*
 * Slots 0 and 2 carry slot 4 with them through HookedSkill, which raises his magic damage step by
 * step once three rounds are over. Slot 1 goes without it and strikes several enemies with a
 * chance to stun. Slot 3 reacts to hits on him, and the head count of both sides decides whether
 * it lessens the damage or may silence the attacker.
 */
#include "kinds.h"

// The old counsellor silences and stuns, and his words gain weight from the fourth round on.

struct qoZhangzhao_3 : qoBaseSkill {  // outnumbered he may silence who hits him; else he suffers less
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.4;
        sequenceName = "show";
        passiveTriggerType = Beattacked;
        reduceStep = DamageStep::Zhangzhao;
    }
    // Equal numbers don't count: at three against three he still takes the lessened damage.
    bool outnumbered() const { return enemies().size() > friends().size(); }
    double reduce(double damage, const Hit& hit) override { return outnumbered() ? damage : lessened(damage, hit, *this); }
    void action() override {
        // The roll comes last, so it is made only when an answer is possible. Awake and under a
        // shield the rate of 1000 makes it certain, otherwise it is one in five.
        if (!hero->lastAttacker || !outnumbered() || !isSucceedRate(hero->isAwake() && battle().buffs.heroHasShield(*hero) ? 1000 : 200))
            return;
        cast({hero}, *this)
            ->start()
            .at(15_f)
            .then([this] {
                if (hero->lastAttacker) createControlBuff(*hero->lastAttacker, BUFF_TYPE_CONTROL_CHENMO);  // who may be another by now
            })
            .tail()
            .back();
    }
};

struct qoZhangzhao_4 : QuietSkill {
    int triggerCount = 0;
    void initMy() override { sequenceName = "show"; }
    void actionEx(Cast& cast) {
        // The count goes up only from round 4 on, because the round is tested first. Six uses pass
        // and the seventh returns, so the ratio grows by 0.6 at most.
        if (battle().round.getCurRound() <= 3 || ++triggerCount > 6) return;
        cast.start()
            .at(20_f)
            .then([this] {
                hero->addExtraMagicDamageRatio(0.1);
                hero->addExtraMagicDamageAbs(getDamageAbsBase());
                bubble(MagicDamageUp, *hero);
            })
            .tail();
    }
};

struct qoZhangzhao_0 : HookedSkill<qoZhangzhao_4> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Column};
        hitFrame = 15_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (hero->isAwake()) giveMp(target, -10);
    }
};

struct qoZhangzhao_1 : qoBaseSkill {
    const qoHero* strongest = nullptr;
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override {
        // The strongest is stunned even if the roll fails, provided he is awake; the others depend
        // on the 30 percent.
        if (isSucceedRate(300) || (hero->isAwake() && &target == strongest)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    void play(Cast& cast) override {
        // Picked by force among the targets of this cast, before a hit can change anything. onHit
        // only compares the pointer.
        strongest = highest(cast.targets(), &qoHero::force);
        cast.screen().start().at(27_f).bomb().wait(10_f).hitAll().tail().lift().back();
    }
};

struct qoZhangzhao_2 : HookedSkill<qoZhangzhao_4, ControlSkill<BUFF_TYPE_CONTROL_CHENMO>> {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Random_1};
        hitFrame = 0.92_s;
        attackHitDelayTime = 6_f;
        ratio = 1.5;
    }
};

static Unit<qoZhangzhao_0, qoZhangzhao_1, qoZhangzhao_2, qoZhangzhao_3, qoZhangzhao_4> zhangzhao{3011};
