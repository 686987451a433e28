/*
 * At the start slot 3 sets up his lasting defence and an empty store of damage with room for half
 * his maximum HP. Slots 0, 1 and 2 hook it in ahead of their own steps, and its actionEx pays the
 * store out as healing. When he dies, slot 4 draws one living hero of Wu from its targets and
 * strengthens him.
 */
#include "kinds.h"
#include <utility>

// The tiger draws all blows, wards off every other one, and gets half of what he lost back before he acts. His spirit goes to an
// heir of Wu.

struct qoSunjian_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
        sequenceName = "block";
        skillDurationTime = 1_s;
        skillRecord.riseEffectId = 0;
    }
    void action() override {
        hero->addPMReduceRate(0.5);
        hero->addPMReduceRatio(0.4);
        hero->addPMReduce(getDamageAbsBase());
        hero->pmReduceSkill = this;
        popupSkillBubble();
        hero->setState(SunjianDiyun, true);
        hero->store(Gauge::SunjianDamage) = {0, hero->maxHp / 2};
    }
    void actionEx(Cast& cast) {
        // Below 5 the store is kept for a later skill. The test is made when the cast is laid out,
        // but the amount is read and set to 0 in the later step, so nothing is healed twice.
        if (hero->store(Gauge::SunjianDamage).cur < 5) return;
        cast.start()
            .at(6_f)
            .then([this] {
                addHp(*hero, std::exchange(hero->store(Gauge::SunjianDamage).cur, 0));
                createInstantEffect(*hero, 2004);
            })
            .tail();
    }
};

struct qoSunjian_0 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.35;
        damageSectionCount = 2;
    }
    void onHit(qoHero& target, const Hit&) override {
        // A redone attack still hurts but doesn't taunt.
        if (!isQteRedo) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
    void play(Cast& cast) override { cast.hook<qoSunjian_3>().start().hitsAt({10_f, 17_f}).tail().back(); }
};

struct qoSunjian_1 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
        damageSectionCount = 4;
    }
    void play(Cast& cast) override {
        cast.hook<qoSunjian_3>()
            .screen()
            .start()
            .at(27_f)
            .sound("audio/sound/vo_male.mp3")
            .bomb()
            .lift()
            .hitsAt({37_f, 48_f, 59_f, 72_f})
            .then([this] {
                // Taken after the four blows and not with each of them.
                for (qoHero* hurt : hurtList) giveMp(*hurt, -30);
            })
            .wait(16_f)
            .back();
    }
};

struct qoSunjian_2 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Condition_MaxPhyAttack};
        hitFrame = 18_f;
        ratio = 2;
    }
    void onHit(qoHero& target, const Hit&) override { createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, -0.5, 0, 2); }
    void play(Cast& cast) override {  // its name doesn't show
        cast.hook<qoSunjian_3>().charge().animate("skill2").then([this] { createInstantEffect(*hero, skillRecord.riseEffectId, 0.5_s); });
        cast.wait(hitFrame).hitAll().tail(hitFrame).back();
    }
};

struct qoSunjian_4 : DyingSkill {
    void initMy() override { aim = {Self, Random_5}; }
    qoHero* choose(Targets heirs) {
        // heirs is a copy, so it can be thinned out here. The targets were picked when the cast
        // was laid out and this runs later, hence the test for the dead.
        std::erase_if(heirs, [this](qoHero* other) { return other == hero || other->isDie() || !other->isCountryWu(); });
        return drawOne(heirs);
    }
    void bequeath(qoHero& heir) {
        heir.addExtraPhysicDamageRatio(0.5);
        heir.addExtraMagicDamageRatio(0.5);
        // The HP limit rises before the healing, so that the gift has room. With 10000 maximum HP
        // of his own and a base of 500, the heir is healed by 3500.
        heir.addBuffMaxHp(hero, 0.5);
        bubble(PhysicMagicDamageUp, heir);
        addHp(heir, hero->maxHp * 0.3 + getDamageAbsBase());
        createInstantEffect(heir, skillRecord.riseEffectId);
    }
    void play(Cast& cast) override {
        // his own light, not that of all who die
        cast.then([this] { popupSkillBubble(); }).sound("audio/sound/rise_normal.mp3").riseEffect();
        cast.at(hitFrame)
            .then([this, targets = cast.targets()] {
                // Without a fitting heir choose gives null, and nothing is passed on.
                if (qoHero* heir = choose(targets)) bequeath(*heir);
            })
            .tail();
    }
};

static Unit<qoSunjian_0, qoSunjian_1, qoSunjian_2, qoSunjian_3, qoSunjian_4> sunjian{3002, {.stops = {0, 0, 80}}};
