/*
 * Her side's mix of heroes picks one of two modes, and the shared base holds what both need. After
 * a blow the skills call hitOne or hitMany, and the one that doesn't fit the mode returns at once.
 * Slot 4 unlocks the taking of MP, and being awake unlocks the healing. Slot 1 chooses its form in
 * action, borrows the numbers of slot 0 or 2, and in its single form plays itself a second time.
 */
#include "rules/battle/qoBaseSkill.h"
#include <algorithm>

// Daughter of Wu, wife of Shu: with more heroes of Wu beside her she strikes the whole enemy side, else one enemy at a time.

struct SunshangxiangSkill : qoBaseSkill {
    int targetCount = 1;
    Time delay = 0;                   // of the next number over her
    bool isMoreWuHeroCount() const {  // the dead count too
        Targets side = battle().getHeros(hero->forceType);
        // Strictly more: with equal numbers she fights one enemy at a time. As the dead stay in
        // the count, a loss doesn't switch her mode midway.
        return std::ranges::count_if(side, &qoHero::isCountryWu) > std::ranges::count_if(side, &qoHero::isCountryShu);
    }
    void drink(double damage) {
        hero->addHp(hero, damage, false, 1, delay);
        createCureEffect(*hero);
    }
    void hitOne(qoHero& target, double damage);   // after a blow at one enemy,
    void hitMany(qoHero& target, double damage);  // or at all
    // over a whole side, so far below its middle
    void shootRain(Cast& cast, float below, int effectId) {
        delay = 0;
        // Must be set before the hits, because the damage is divided by it.
        targetCount = int(cast.targets().size());
        ForceType side = cast.first().forceType;
        Point middle = getFormationRowCenterPos(side, 3);
        cast.then([=, this] { createBombEffect(side, {middle.x, middle.y - below}, effectId); });
        cast.sound("audio/sound/bomb_2.mp3").wait(0.2_s);
    }
};

struct qoSunshangxiang_4 : SunshangxiangSkill {  // lets her blows take MP
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
    }
    void action() override {
        popupStringBubble(isMoreWuHeroCount() ? "吴姬" : "蜀姬");
        hero->addExtraPhysicDamageRatio(0.1);
        hero->addExtraPhysicDamageAbs(getDamageAbsBase());
        bubble(PhysicDamageUp, *hero);
    }
};

void SunshangxiangSkill::hitOne(qoHero& target, double damage) {
    if (isMoreWuHeroCount()) return;
    double stolen = std::min(target.curMp, 20.0);
    if (sibling<qoSunshangxiang_4>() && stolen > 0) {
        // No more than the target has: from 12 MP she takes 12, from 50 she takes 20, and she gets
        // the same amount herself.
        giveMp(target, -stolen);
        giveMp(*hero, stolen);
    }
    if (hero->isAwake()) drink(damage);
}

void SunshangxiangSkill::hitMany(qoHero& target, double damage) {
    if (!isMoreWuHeroCount()) return;
    if (sibling<qoSunshangxiang_4>()) giveMp(target, -10);
    if (hero->isAwake()) {
        drink(0.3 * damage);
        // Spreads the numbers over her head: the healing from the next target shows 0.3 seconds
        // later.
        delay += 0.3_s;
    }
}

struct qoSunshangxiang_3 : qoBaseSkill {  // she thrives among many enemies
    void initMy() override {
        aim = {Self, Self};
        sequenceName = "show";
        reduceStep = DamageStep::Sunshangxiang;
    }
    double reduce(double damage, const Hit& hit) override {
        // Needs four enemies, while actionEx is content with three: against exactly three she gets
        // the buff but takes physical damage unreduced.
        if (enemies().size() <= 3 || hit.attacker.attackType != EAttackType::Physic) return damage;
        bubble(JianMianPhysic, *hero);
        return damage * 0.7;
    }
    void actionEx(Cast& cast) {
        if (enemies().size() < 3) return;
        cast.start().at(13_f).then([this] { createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.3, getDamageAbsBase(), 1); }).tail();
    }
};

struct qoSunshangxiang_0 : SunshangxiangSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 8_f;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        if (!isQteRedo) hitOne(target, hit.damage);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoSunshangxiang_3>();
        qoBaseSkill::play(cast);
    }
};

struct qoSunshangxiang_2 : SunshangxiangSkill {  // shared out among all, twice for those who are taunted
    void initMy() override {
        aim = {Enemy, Random_5};
        skillRecord.riseEffectId = 0;
    }
    // With four targets this is 0.5 for each, or 1.0 for a taunted one. The numbers are doubles so
    // that the division keeps its fraction.
    double getDamageRatio(const qoHero& target) const override { return (target.isChaofeng() ? 4.0 : 2.0) / targetCount; }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * (target.isChaofeng() ? 2 : 1) / targetCount; }
    void onHit(qoHero& target, const Hit& hit) override { hitMany(target, hit.damage); }
    void play(Cast& cast) override {
        cast.hook<qoSunshangxiang_3>().start().at(20_f);
        shootRain(cast, 110, skillRecord.targetEffectId);
        cast.hitAll().tail().back();
    }
};

struct qoSunshangxiang_1 : SunshangxiangSkill {  // slot 0 twice, or slot 2, each with double force
    bool many = false, repeated = false, controlled = false;
    void initMy() override { maxTimeout = 7_s; }
    double getDamageRatio(const qoHero& target) const override {
        auto* rain = sibling<qoSunshangxiang_2>();
        // Twice the shares of slot 2. Without slot 2 the rain has both ratio and amount 0.
        return !many ? 2 : rain ? (target.isChaofeng() ? 8.0 : 4.0) / targetCount : 0;
    }
    double getDamageAbs(const qoHero& target) const override {
        if (!many) return getDamageAbsBase() + sibling<qoSunshangxiang_0>()->getDamageAbs(target);
        auto* rain = sibling<qoSunshangxiang_2>();
        // Just slot 2's base is shared out: with 300 here, 200 there and four targets it is 300 +
        // 50, or 300 + 100 for a taunted one.
        return rain ? getDamageAbsBase() + rain->getDamageAbsBase() * (target.isChaofeng() ? 2 : 1) / targetCount : 0;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        // The first hit of a play brings the control and sets the flag; play clears it again, so
        // the repeated blow may control too.
        if (hero->isAwake() && !std::exchange(controlled, true))
            createControlBuff(target, many ? BUFF_TYPE_CONTROL_MEIHUO : BUFF_TYPE_CONTROL_HUNMI);
        if (many) hitMany(target, hit.damage);
        else hitOne(target, hit.damage);
    }
    void action() override {
        // Awake she follows her mode. Otherwise chance decides, and the form may not fit the mode,
        // in which case hitMany or hitOne adds nothing.
        many = hero->isAwake() ? isMoreWuHeroCount() : !isSucceedRate(500);
        // Cleared here and not in play, which runs again for the second blow and would then repeat
        // without end.
        repeated = false;
        aim = {Enemy, many ? Random_5 : Condition_MinHpPercent};
        if (many) setEffects(30140011, 0, 1002, 30140021);
        else setEffects(30140010, 0, 1001, 0);
        SunshangxiangSkill::action();
    }
    void play(Cast& cast) override {
        controlled = false;
        delay = 0.1_s;
        cast.screen().start().wait(std::max(skillDurationTime, 0.1_s));
        const char* motion = many ? "skill2" : "phyattack";
        Time hitTime = many ? 20_f : 8_f, length = hero->getAnimDuration(motion);
        if (!many) cast.charge(cast.first().getBeattackPosition(*hero, 0));
        cast.animate(motion).then([this] { createInstantEffect(*hero, many ? 30140020 : 30140000); }).wait(hitTime);
        if (many) {
            shootRain(cast, 0, 30140021);
            // shootRain has already waited 0.2 seconds of the motion.
            length -= 0.2_s;
        }
        cast.lift().hitAll().wait(std::max(length - hitTime, 0.1_s)).back().then([this] {
            if (!many && !std::exchange(repeated, true)) playFor(*srcSkill);
        });
    }
};

static Unit<qoSunshangxiang_0, qoSunshangxiang_1, qoSunshangxiang_2, qoSunshangxiang_3, qoSunshangxiang_4> sunshangxiang{3014};
