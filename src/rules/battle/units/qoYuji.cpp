#include "kinds.h"

// A poisoner. The big skill is a flight into the void, where nothing hurts and two turns pass; who strikes at it is poisoned.

struct qoYuji_3 : qoBaseSkill {
    bool yujiFirstDefendAdd = false;  // half damage until the first flight
    const qoHero* shotAt = nullptr;   // since the last turn began
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.3;
        sequenceName = "win";
        passiveTriggerType = InitShow;
        reduceStep = DamageStep::Yuji;
    }
    double reduce(double damage, const Hit&) override {
        if (!yujiFirstDefendAdd) return damage;
        bubble(JianMian, *hero);
        return damage * 0.5;
    }
    void onHit(qoHero& target, const Hit&) override { createZhongduBuff(target); }
    // An answer to her own answer goes by: nothing hurts her, so the two would never stop.
    bool noticesInVoid(const qoBaseSkill& blow) override { return blow.hero != shotAt || !blow.srcSkill->runsAt(Beattacked); }
    void turnBegins(qoHero&) override { shotAt = nullptr; }
    void action() override {
        if (std::exchange(passiveTriggerType, Beattacked) == InitShow) {
            yujiFirstDefendAdd = true;
            popupSkillBubble();
        } else if (hero->is(Yikong) && hero->lastAttacker) {
            cast({hero}, *this)->then([this] { popupSkillBubble(); }).wait(13_f).then([this] { answer(); }).tail().idle(false).hold();
        }
    }
    void answer() {  // at who that is by now; one who struck in death would only do so again
        qoHero* attacker = hero->lastAttacker;
        if (!attacker || attacker->isDie()) {
            endUse();
            return;
        }
        shotAt = attacker;
        battle().effects.createMissileEffect(*this, *attacker);
    }
};

struct qoYuji_1 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.75;
    }
    void action() override {
        if (auto* ward = sibling<qoYuji_3>()) ward->yujiFirstDefendAdd = false;
        Cast& flight = cast({hero}, *this)->screen().start("skill1_1", 55_f).at(13_f).then([this] { enter(); });
        flight.animate("skill1_1", 13_f).tail().lift().back();  // the rest of it, which no idle follows
    }
    void enter() {
        battle().buffs.removeHeroAllBuff(*hero);
        createBuff(*hero, BUFF_TYPE_MISC_YUJI, 0, 0, 30);
        for (qoHero* target : selectTarget())
            if (target->is(Zhongdu)) createControlBuff(*target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
    void actionEx(Cast& cast) {  // the way back
        if (!hero->is(Yikong)) return;
        cast.animate("skill1_2").targetEffects().then([this] {
            hero->setState(Yikong, false);
            removeBuff(*hero, BUFF_TYPE_MISC_YUJI);
        });
        cast.wait(13_f).cureAll().wait(7_f);
    }
};

struct YujiAttack : qoBaseSkill {  // slots 0 and 2
    void action() override {
        if (!hero->is(Yikong) || hero->is(YikongNeedExit)) playFor(*this);
    }
};

struct qoYuji_0 : YujiAttack {
    void initMy() override {
        form = Missile;
        hitFrame = 11_f;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        if (target.is(Zhongdu) && !hero->isDie()) {
            addHp(*hero, hit.damage * 0.5);
            createInstantEffect(*hero, 2003);
        }
    }
    void play(Cast& cast) override { qoBaseSkill::play(cast.hook<qoYuji_1>()); }
};

struct qoYuji_2 : YujiAttack {
    void initMy() override {
        aim = {Enemy, Condition_MaxForce};
        ratio = 2;
    }
    void onHit(qoHero& target, const Hit&) override { createJiaoxieBuff(target); }
    void play(Cast& cast) override { cast.hook<qoYuji_1>().start().targetEffects().at(28_f).hitAll().tail().back(); }
};

struct qoYuji_4 : qoBaseSkill {  // poisons one enemy of each type
    void initMy() override {
        passiveTriggerType = InitShow;
        sequenceName = "win";
    }
    void action() override {
        Targets targets = battle().getLiveHerosRandomSort(getFlipForceType(hero->forceType));
        if (Cast* steps = cast(targets, *this)) steps->animate("win").wait(13_f).then([this, targets] { spread(targets); }).tail().back();
    }
    void spread(const Targets& targets) {
        popupSkillBubble();
        hero->addBuffMaxHp(hero, (hero->magicAttack + getDamageAbsBase()) / hero->baseMaxHp);
        bubble(MaxHpUp, *hero);
        for (auto isType : {&qoHero::isForceHero, &qoHero::isIntelligenceHero, &qoHero::isTiliHero})
            if (auto first = std::ranges::find_if(targets, isType); first != targets.end()) createZhongduBuff(**first);
    }
};

static Unit<qoYuji_0, qoYuji_1, qoYuji_2, qoYuji_3, qoYuji_4> yuji{4007};
