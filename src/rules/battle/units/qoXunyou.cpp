#include "kinds.h"

// Twelve stratagems: he gathers one for each enemy that he hurts and each blow that he takes, and spends all on a strike at the
// whole side. Awake, he curses and profits by it.

struct qoXunyou_3 : QuietSkill {  // lets his blows gather
    void initMy() override { hero->energy.visible = true; }
};

struct XunyouSkill : qoBaseSkill {  // slots 0, 1 and 2
    XunyouSkill() { maxTimeout = 7_s; }
    void gather() {
        if (sibling<qoXunyou_3>()) hero->energy.addCount();
    }
    bool spendGauge();             // true: it was full, and the extra strike goes on with this turn
    void checkGauge(Cast& cast) {  // whom he has hit answers first, and once more after it
        cast.idle().then([this] { spendGauge(); });
    }
};

struct qoXunyou_0 : XunyouSkill {  // the extra strike too
    bool extra = false;
    void initMy() override { aim = {Enemy, Random_5}; }
    double factor(const qoHero& target) const { return hero->isAwake() && target.is(Zuzhou) ? 1.5 : 1; }
    double getDamageRatio(const qoHero& target) const override { return (extra ? 0.5 : 0.3) * factor(target); }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * factor(target); }
    void onHit(qoHero& target, const Hit&) override {
        if (extra || !isQteRedo) gather();
        if (!hero->isAwake()) return;
        if (extra && sibling<qoXunyou_3>() && target.is(Zuzhou)) createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, -0.5, 0, 2);
        if (isSucceedRate(150)) createZuzhouBuff(target);
    }
    void action() override {
        extra = false;
        playFor(*this);
    }
    void action2(qoBaseSkill& source) {
        extra = true;
        playFor(source);
    }
    void play(Cast& cast) override {
        skillDurationTime = hero->getAnimDuration(extra ? "skill4" : "phyattack");
        if (extra) conjure(cast);
        else cast.start().at(8_f).bomb();
        cast.wait(10_f).hitAll().tail().back();
        if (extra) return checkGauge(cast);
        cast.then([this] {  // here the extra strike is aimed before they answer
            if (spendGauge()) enterIdle();
        });
    }
    void conjure(Cast& cast) {
        cast.animate("skill4").then([this] { createInstantEffect(*hero, 10170040); });
        cast.at(15_f).each([this](qoHero& target) { createInstantEffect(target, 10170041); });
    }
};

bool XunyouSkill::spendGauge() {
    if (!hero->energy.isFull()) return false;
    hero->energy.clearCount();
    sibling<qoXunyou_0>()->action2(*srcSkill);
    return true;
}

struct qoXunyou_1 : XunyouSkill {  // who defends best against magic suffers what the worst did
    void initMy() override {
        aim = {Enemy, Condition_MinMagicDefend};
        ratio = 1.5;
    }
    void echo(qoHero& target) {
        Targets side = battle().getHeros(target.forceType, true);
        std::reverse(side.begin(), side.end());  // of equals the last
        qoHero* best = highest(side, &qoHero::magicDefend);
        double damage = strike(target).damage;
        if (damage <= 0) return;
        gather();
        if (best && best != &target) {
            strike(*best, damage);
            gather();
        }
    }
    void play(Cast& cast) override {
        checkGauge(cast.screen().start().at(13_f).bomb().wait(10_f).each([this](qoHero& target) { echo(target); }).tail().lift().back());
    }
};

struct qoXunyou_2 : XunyouSkill {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Condition_MaxMp};
        hitFrame = 13_f;
        attackHitDelayTime = 10_f;
        ratio = hero->isAwake() ? 2.25 : 1.5;
    }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * (hero->isAwake() ? 1.5 : 1); }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
        gather();
    }
    void play(Cast& cast) override {
        qoBaseSkill::play(cast);
        checkGauge(cast);
    }
};

struct qoXunyou_4 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.5;
        passiveTriggerType = Beattacked;
        hero->energy.visible = true;
    }
    void play(Cast& cast) override {
        cast.then([this] {
                popupSkillBubble();
                hero->energy.addCount();
            })
            .riseEffect()
            .wait(15_f)
            .then([this] {
                bool foreseen = hero->isAwake() && hero->lastAttacker && hero->lastAttacker->is(Zuzhou);
                if (foreseen) hero->energy.addCount();
                if (foreseen || isSucceedRate(200)) cure(*hero);
            })
            .tail();
    }
};

static Unit<qoXunyou_0, qoXunyou_1, qoXunyou_2, qoXunyou_3, qoXunyou_4> xunyou{1017, {.charges = 12}};
