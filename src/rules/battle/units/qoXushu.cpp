#include "kinds.h"
#include <utility>

// His body is with Wei, his heart with Shu: whichever has more heroes beside him decides whether he silences or stuns.

struct qoXushu_3 : QuietSkill {  // strengthens the big skill
    void initMy() override { ratio = 0.2; }
};

struct qoXushu_4 : QuietSkill {  // after a skill he may double a friend's damage; awake, the first time for sure
    bool firstTriggered = false;
    void initMy() override {
        aim = {Self, Random_1};
        sequenceName = "show";
        skillRecord.riseEffectId = 0;
    }
    void actionEx(Cast& cast) {
        bool sure = hero->isAwake() && !std::exchange(firstTriggered, true);
        if (!sure && !isSucceedRate(200)) return;
        cast.as(*this, selectTarget()).start().at(15_f);
        cast.each([this](qoHero& target) { createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 1, getDamageAbsBase(), 2); }).tail();
    }
};

struct qoXushu_0 : HookedSkill<qoXushu_4> {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Random_5};
        hitFrame = 6_f;
        ratio = 0.35;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isQteRedo) return;
        if (isSucceedRate(200)) battle().buffs.clearHeroShield(target);
        if (hero->isAwake()) giveMp(target, -5);
    }
};

struct qoXushu_1 : HelpedSkill<qoXushu_3> {  // at two; awake, at those with most MP
    void initMy() override {
        form = Magic;
        aim = {Enemy, hero->isAwake() ? Condition_MaxMp : Random_2};
        hitFrame = 30_f;
        attackHitDelayTime = 25_f;
        ratio = 1.5;
        sequenceName = "skill3";
    }
    int beside(ECountryType country) const { return battle().getLiveCountryCount(hero->forceType, country); }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(
            target, beside(ECountryType::Shu) < beside(ECountryType::Wei) ? BUFF_TYPE_CONTROL_CHENMO : BUFF_TYPE_CONTROL_HUNMI);
        if (hero->isAwake() && thisRoundHitCount == 1) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
    }
    void play(Cast& cast) override {
        if (qoHero* second = highest(othersOf(cast.first()), &qoHero::curMp); second && hero->isAwake())
            cast.as(*this, {&cast.first(), second});
        qoBaseSkill::play(cast);
        cast.hook<qoXushu_4>();
    }
};

struct qoXushu_2 : HookedSkill<qoXushu_4, ControlSkill<BUFF_TYPE_CONTROL_CHENMO>> {
    void initMy() override {
        form = Magic;
        aim = {Enemy, hero->isAwake() ? Condition_MaxMp : Random_1};
        hitFrame = 29_f;
        attackHitDelayTime = 16_f;
        ratio = 2;
    }
};

static Unit<qoXushu_0, qoXushu_1, qoXushu_2, qoXushu_3, qoXushu_4> xushu{2003};
