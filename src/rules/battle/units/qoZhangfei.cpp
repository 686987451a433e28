/*
 * Slots 0, 1 and 2 hook slot 3 into their casts, so its actionEx runs with each of them. It
 * watches his HP and the taunt, and once either calls for it, hands out the defence bonuses and
 * the Xuesha buff a single time. That buff is the shared switch: slot 3 heals by it, isViolent
 * answers by it, slot 2 drains by it and slot 4 strikes back only under it. The first normal
 * attack is replaced by slot 1, lent out at half strength.
 */
#include "AnsweringSkill.h"
#include "kinds.h"

// He opens a battle with half of his roar. Wounded or taunted he thirsts for blood: from then on he is tougher, heals before every
// skill, hits critically and strikes back.

struct qoZhangfei_3 : QuietSkill {
    bool triggered = false;
    void initMy() override {
        sequenceName = "show";
        skillRecord.riseEffectId = 0;
    }
    void actionEx(Cast& cast) {
        // The order inside the condition matters: the flag is set only once he qualifies, so
        // skills used in good health don't waste it. At 50 percent nothing happens, at 49 it does,
        // and the bonuses can't pile up afterwards.
        if ((hero->getHpPercent() < 50 || hero->isChaofeng()) && !std::exchange(triggered, true)) {
            hero->addExtraPhysicDamageDefendRatio(0.3);
            hero->addExtraMagicDamageDefendRatio(0.3);
            bubble(PhysicMagicDefendUp, *hero);
            createXueshaBuff();
        }
        // The amount is worked out when the step runs: with physicAttack 500 and a base of 40 he
        // gets 90.
        if (hero->is(Xuesha)) cast.start().at(15_f).then([this] { heal(*hero, hero->physicAttack * 0.1 + getDamageAbsBase()); }).tail();
    }
};

struct ZhangfeiSkill : qoBaseSkill {
    bool isViolent(const qoHero&) override { return hero->is(Xuesha); }
};

struct qoZhangfei_1 : ZhangfeiSkill {
    void initMy() override { aim = {Enemy, Random_5}; }
    // Used in its own right it deals full damage. Lent to slot 0, srcSkill is another skill and
    // both ratio and base are halved, so a base of 200 counts as 100.
    double getDamagePercent() const { return srcSkill == this ? 1 : 0.5; }
    double getDamageRatio(const qoHero&) const override { return getDamagePercent(); }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * getDamagePercent(); }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
        // Rates are out of 1000, so this is one in five.
        if (isSucceedRate(200)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    void hitTarget(const Targets& targets) {
        endUse();
        playSound("audio/sound/bomb_2.mp3");
        for (qoHero* target : targets) {
            target->resume();
            strike(*target);
        }
    }
    void play(Cast& cast) override {
        Point middle = getCombatHeroPos(cast.first().forceType, 5);
        // The list is copied into the callback, which runs only when the shot lands. One shot at
        // position 5 stands for the hits on all targets.
        cast.screen().hook<qoZhangfei_3>().start().at(50_f).shootAt(middle, [this, targets = cast.targets()] { hitTarget(targets); });
        cast.tail().lift().back().idle(false).hold();
    }
};

struct qoZhangfei_0 : ZhangfeiSkill {
    bool triggered = false;
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Column};
        hitFrame = 12_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(200)) createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
    }
    void action() override {
        // The old value decides: false on the first use, which goes to slot 1, and true from then
        // on.
        if (std::exchange(triggered, true)) playFor(*this);
        else chain<qoZhangfei_1>();
    }
    void play(Cast& cast) override {
        // A redo leaves slot 3 out, so it brings no second heal.
        if (!isQteRedo) cast.hook<qoZhangfei_3>();
        qoBaseSkill::play(cast);
    }
};

struct qoZhangfei_2 : ZhangfeiSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MinPhyDefend};
        hitFrame = 22_f;
        ratio = 2;
    }
    void onHit(qoHero&, const Hit& hit) override {
        if (hero->is(Xuesha)) heal(*hero, hit.damage);
    }
    void play(Cast& cast) override { qoBaseSkill::play(cast.hook<qoZhangfei_3>()); }
};

struct qoZhangfei_4 : AnsweringSkill<ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 100>> {
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.2;
    }
    // Repeated here because this skill doesn't derive from ZhangfeiSkill.
    bool isViolent(const qoHero&) override { return hero->is(Xuesha); }
    void action() override {
        qoHero* attacker = livingAttacker(*hero);
        if (!hero->is(Xuesha) || !attacker || isReply) return;
        cast({attacker}, *this)
            ->charge()
            .start()
            .at(34_f)
            .then([this] {
                // Asked again after the 34 frames, since the attacker may have died or changed
                // meanwhile; with nobody left the blow is dropped.
                if (qoHero* latest = livingAttacker(*hero)) strike(*latest);
            })
            .tail()
            .back();
    }
};

static Unit<qoZhangfei_0, qoZhangfei_1, qoZhangfei_2, qoZhangfei_3, qoZhangfei_4> zhangfei{2004, {.stops = {50, 200, 120, 0, 35}}};
