/*
 * Builds unit 2016 from five skills tied together by the Xuesha state. Slots 0 to 2 hook slot 3
 * before they start, and it turns the state on when her HP is low and heals while it lasts. The
 * two attacks read the same state to decide on critical hits, and slot 1 passes its damage to slot
 * 4 for healing.
 */
#include "areas.h"
#include "kinds.h"
#include <utility>

// Below half of her HP she thirsts for blood: from then on she is tougher, heals before every skill, and hits critically.

struct qoXingcai_3 : QuietSkill {
    bool triggered = false;
    void initMy() override {
        sequenceName = "win";
        skillDurationTime = 40_f;
        skillRecord.riseEffectId = 0;
    }
    void actionEx(Cast& cast) {
        // HP is tested first, so the flag is not used up while she is still at 50 percent or more.
        // After that the defence is raised no second time, even if she is healed and falls again.
        if (hero->getHpPercent() < 50 && !std::exchange(triggered, true)) {
            hero->addExtraPhysicDamageDefendRatio(0.3);
            hero->addExtraMagicDamageDefendRatio(0.3);
            bubble(PhysicMagicDefendUp, *hero);
            createXueshaBuff();
        }
        // Tested apart from the block above, so the use that brings the state on can heal already,
        // and so can later ones while it holds.
        if (hero->is(Xuesha)) cast.start().at(15_f).then([this] { heal(*hero, hero->maxHp * 0.1 + getDamageAbsBase()); }).tail();
    }
};

struct qoXingcai_4 : QuietSkill {  // lets her big skill drink
    void actionEx(double damage) {
        if (hero->is(Xuesha)) {
            popupSkillBubble();
            // A hit of 1000 with a base of 50 heals 250, or 375 when she is awake.
            heal(*hero, (damage * 0.2 + getDamageAbsBase()) * (hero->isAwake() ? 1.5 : 1));
        }
    }
};

struct qoXingcai_0 : qoBaseSkill {
    void initMy() override { aim = {Enemy, Random_1}; }
    bool isViolent(const qoHero&) override { return hero->is(Xuesha); }
    void thrust(qoHero& target) {
        // Compared before the blow, since the strike may change the MP of either.
        bool cripples = hero->isAwake() && hero->getMpPercent() < target.getMpPercent();
        // No damage, no control: a blow that was fully held off ends here.
        if (strike(target).damage <= 0) return;
        if (!isQteRedo) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        if (cripples) createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
    }
    void play(Cast& cast) override {
        // A redo belongs to the same use, so it must not heal her again.
        if (!isQteRedo) cast.hook<qoXingcai_3>();
        cast.charge().start().at(19_f).each([this](qoHero& target) { thrust(target); }).tail().back();
    }
};

struct qoXingcai_1 : qoBaseSkill {  // the stronger the more of her side stand
    void initMy() override {
        aim = {Enemy, Random_5};
        damageSectionCount = 4;
        maxTimeout = 7_s;
    }
    // Counted anew whenever damage is reckoned: four friends give a ratio of 2, and if one falls
    // between strikes the next uses 1.5.
    double getDamageRatio(const qoHero&) const override { return 0.5 * double(friends().size()); }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * double(friends().size()); }
    bool isViolent(const qoHero&) override { return hero->is(Xuesha); }
    void onHit(qoHero& target, const Hit& hit) override {
        // Rolled at each hit, so a target that takes all four strikes faces four chances.
        if (isSucceedRate(75)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        if (auto* thirst = sibling<qoXingcai_4>()) thirst->actionEx(hit.damage);
    }
    void stunAny() {
        Targets hurt = living(hurtList);
        // The empty test also guards the remainder, which has no meaning for a size of zero.
        if (hero->isAwake() && !hurt.empty()) createControlBuff(*hurt[battle().luck.range() % hurt.size()], BUFF_TYPE_CONTROL_HUNMI);
    }
    void play(Cast& cast) override {
        ForceType side = cast.first().forceType;
        cast.screen().hook<qoXingcai_3>().start().at(17_f).then(areaAt(*this, side, offMiddle(side, 150, 0))).at(32_f).lift();
        for (Time when : {32_f, 41_f, 50_f, 59_f}) cast.at(when).sound("audio/sound/bomb_2.mp3").wait(0.2_s).hitAll();
        // Queued behind the last strike, so the draw is made among all who were hurt and still
        // live.
        cast.then([this] { stunAny(); }).wait(0.1_s).tail(56_f).back();
    }
};

struct qoXingcai_2 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    void play(Cast& cast) override {
        cast.hook<qoXingcai_3>()
            .start()
            .at(32_f)
            .targetEffects()
            .each([this](qoHero& target) {
                // Three living Shu heroes make the share 0.07 + 0.09 = 0.16, or 160 of 1000 max
                // HP. Unless she is awake it stays at 0.07.
                int shu = hero->isAwake() ? battle().getLiveCountryCount(hero->forceType, ECountryType::Shu) : 0;
                createFaliShield(target, hero->maxHp * (0.07 + 0.03 * shu) + getDamageAbsBase());
            })
            .tail()
            .back();
    }
};

static Unit<qoXingcai_0, qoXingcai_1, qoXingcai_2, qoXingcai_3, qoXingcai_4> xingcai{2016, {.stops = {50}}};
