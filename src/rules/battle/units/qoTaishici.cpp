/*
 * Kills drive these skills on. Slot 1 shoots an arrow; when it kills and slot 3 is there, hited
 * plays the skill again through its own actionEx, and a kill by slot 0 enters the chain the same
 * way. chained tells such arrows from the first, since they hook slot 3's healing in before they
 * fly. Slot 4 has no steps of its own and lends its presence and base amount to the buff.
 */
#include "kinds.h"

// He breaks shields, and with slot 3 every kill earns him another great arrow.

constexpr Time longestChain = 16_s;

struct qoTaishici_3 : QuietSkill {  // before each of those arrows
    void initMy() override {
        ratio = 0.5;
        sequenceName = "show";
        skillRecord.riseEffectId = 0;
    }
    void actionEx(Cast& cast) { cast.start().at(15_f).cureAll().tail(); }
};

struct qoTaishici_4 : QuietSkill {};  // with slot 3: each arrow strengthens him

struct qoTaishici_1 : qoBaseSkill {
    bool chained = false;
    void initMy() override {
        aim = {Enemy, Condition_MinHpPercent};
        ratio = 3;
        maxTimeout = longestChain;
    }
    bool canClearImmuneShield(const qoHero&) override { return true; }
    void action() override {
        chained = false;
        playFor(*this);
    }
    // Not the kind of actionEx that fills a cast: this one takes a source and tells whether
    // another arrow was started. mustViolent is cleared so that it doesn't carry over to that
    // arrow.
    bool actionEx(qoBaseSkill& source) {
        chained = true;
        mustViolent = false;
        return sibling<qoTaishici_3>() && playFor(source);
    }
    void play(Cast& cast) override {
        cast.screen();
        if (chained) cast.hook<qoTaishici_3>();
        cast.start().at(26_f).shootAll().tail().lift().back();
    }
    void hited(const Hit& hit) override {
        if (hit.damage > 0) battle().buffs.clearHeroShield(hit.target);
        // The skill is ended here when the chain stops; while another arrow follows, it stays in
        // use.
        if (!hit.killed || !actionEx(*srcSkill)) endUse();
        if (auto* courage = sibling<qoTaishici_4>(); courage && sibling<qoTaishici_3>())
            createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.5, courage->getDamageAbsBase(), 2);
    }
};

struct qoTaishici_0 : qoBaseSkill {  // harder and surer against the taunted
    bool killTargeted = false;
    void initMy() override {
        form = Magic;
        aim = {Enemy, Random_5};
        hitFrame = 18_f;
        attackHitDelayTime = 0.2_s;
        maxTimeout = longestChain;
    }
    // 0.42 is 0.35 * 1.2, the same step up as in getDamageAbs.
    double getDamageRatio(const qoHero& target) const override { return target.isChaofeng() ? 0.42 : 0.35; }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * (target.isChaofeng() ? 1.2 : 1); }
    // A taunted target needs no roll. For others this roll and the one in onHit are separate, so
    // one may succeed without the other.
    bool canClearImmuneShield(const qoHero& target) override { return target.isChaofeng() || isSucceedRate(500); }
    void onHit(qoHero& target, const Hit& hit) override {
        if (target.isChaofeng() || isSucceedRate(600)) battle().buffs.clearHeroShield(target);
        killTargeted = killTargeted || hit.killed;
    }
    void play(Cast& cast) override {
        killTargeted = false;
        qoBaseSkill::play(cast);
        cast.idle().then([this] {
            // One arrow follows, however many fell. Slot 1 must be there, and its actionEx does
            // nothing more without slot 3.
            if (killTargeted && !isQteRedo) sibling<qoTaishici_1>()->actionEx(*this);
        });
    }
};

struct qoTaishici_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        sequenceName = "skill3";
    }
    void play(Cast& cast) override {
        cast.start()
            .sound("audio/sound/effect_jinshu_1208.mp3")
            .at(12_f)
            .then([this] {
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 1, getDamageAbsBase(), 1);
                hero->setNextRoundViolent();
            })
            .tail();
    }
};

static Unit<qoTaishici_0, qoTaishici_1, qoTaishici_2, qoTaishici_3, qoTaishici_4> taishici{3007};
