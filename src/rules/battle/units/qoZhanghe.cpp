#include "kinds.h"
#include <utility>

// He hunts the weakest, and strikes before that one can. Awake, a kill of his normal attack goes on with the big skill.

constexpr Time wholeHunt = 8_s;  // both skills

struct qoZhanghe_1 : qoBaseSkill {  // at the two with least HP, whatever steers him; the better off takes double
    const qoHero* minTarget = nullptr;
    double getDamageRatio(const qoHero& target) const override { return &target == minTarget ? 2 : 1; }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * getDamageRatio(target); }
    void onHit(qoHero& target, const Hit&) override {
        if (hero->isAwake()) createZuzhouBuff(target);
        else createSuodingBuff(target);
    }
    bool playFor(qoBaseSkill& source) override {
        Targets targets = enemies();
        std::ranges::stable_sort(targets, {}, &qoHero::curHp);
        if (targets.size() > 2) targets.resize(2);
        minTarget = highest(targets, &qoHero::curHp);
        Cast* steps = cast(targets, source);
        if (steps) steps->screen().start().at(29_f).targetEffects().at(40_f).hitAll().tail().lift().back();
        return steps;
    }
};

struct qoZhanghe_0 : qoBaseSkill {
    bool killTargeted = false;
    void initMy() override {
        form = Melee;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 12_f;
        maxTimeout = wholeHunt;
    }
    void onHit(qoHero&, const Hit& hit) override { killTargeted = killTargeted || hit.killed; }
    void play(Cast& cast) override {
        killTargeted = false;
        qoBaseSkill::play(cast);
        cast.then([this] {
            if (!killTargeted || !hero->isAwake() || hero->is(Hunmi)) return;
            chain<qoZhanghe_1>();
            hero->addMp(-hero->curMp);  // also when nobody was left for it
        });
    }
};

struct qoZhanghe_2 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 20_f;
        ratio = 1.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
        if (hero->isAwake()) giveMp(target, -20);
    }
};

struct qoZhanghe_3 : DyingSkill {
    void play(Cast& cast) override {
        cast.start()
            .at(hitFrame)
            .then([this] {
                addHp(*hero, 10);
                createInstantEffect(*hero, 2003);
                createQiShield(*hero, hero->maxHp * 0.5 + getDamageAbsBase());
            })
            .tail();
    }
};

struct qoZhanghe_4 : qoBaseSkill {  // once a round; awake, against four or more it is his normal attack
    int lastRound = 0;
    void initMy() override {
        hitFrame = 27_f;
        ratio = 0.2;
        passiveTriggerType = LootAttack;
        maxTimeout = wholeHunt;
    }
    qoHero* nextEnemy() const { return battle().round.guessNextAttackHero(getFlipForceType(hero->forceType)); }
    bool checkTriggerRate() override {  // the chance is spent also when he can't act: else he would try for ever
        int round = battle().round.getCurRound();
        return weakest(enemies(), 1) == Targets{nextEnemy()} && std::exchange(lastRound, round) != round;
    }
    void action() override {
        if (hero->isAwake() && enemies().size() > 3) chain<qoZhanghe_0>();
        else if (Cast* steps = cast(nextEnemy() ? Targets{nextEnemy()} : selectTarget(), *this)) play(*steps);
    }
};

static Unit<qoZhanghe_0, qoZhanghe_1, qoZhanghe_2, qoZhanghe_3, qoZhanghe_4> zhanghe{1012, {.stops = {90, 0, 10}}};
