/*
 * Shields tie these skills together. Slot 3 opens the battle by strengthening heroes of Wu and
 * shielding them through slot 2, slot 0 counts shielded friends for its damage, and slot 4 watches
 * the hero's own shield and answers its loss with the same storm that slot 1 casts.
 */
#include "areas.h"
#include "rules/battle/qoBaseSkill.h"
#include <algorithm>
#include <utility>

// His shields make his own arrows stronger and the blows of the taunted weaker. Who breaks his own brings a storm on all.

struct SunquanStorm : qoBaseSkill {  // slots 1 and 4
    Cast& storm(Cast& cast) {
        constexpr Point screenCentre{740, 360};
        return cast.start()
            .then(areaAt(*this, strikingSide(*hero), screenCentre))
            .at(27_f)
            .sound("audio/sound/sunquan_skill1.mp3")
            .at(37_f)
            .hitAll()
            .tail()
            .back();
    }
};

struct qoSunquan_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 6_f;
    }
    int getShieldCount() const {
        return int(std::ranges::count_if(friends(), [this](qoHero* other) { return battle().buffs.hasSunquanShield(*other); }));
    }
    // Three shielded friends make 1.3, and getDamageAbs scales the base by it too, so 200 becomes
    // 260.
    double getDamageRatio(const qoHero&) const override { return 1 + 0.1 * getShieldCount(); }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * getDamageRatio(target); }
};

struct qoSunquan_1 : SunquanStorm {
    void initMy() override { aim = {Enemy, Random_5}; }
    void play(Cast& cast) override { storm(cast.screen()).lift(); }
};

struct qoSunquan_4 : SunquanStorm {
    bool lastHasShield = false;
    void initMy() override {
        aim = {Enemy, Random_5};
        passiveTriggerType = Beattacked;
        sequenceName = "skill1";
        skillDurationTime = hero->getAnimDuration("skill1") + 10_f;
    }
    void action() override {
        bool shielded = battle().buffs.hasSunquanShield(*hero);
        // exchange comes first so that the memory is updated at each call. The storm breaks out on
        // the change from shielded to bare, and not again until he has had a new shield.
        if (std::exchange(lastHasShield, shielded) && !shielded) playFor(*this);
    }
    void play(Cast& cast) override {
        // The buff is queued ahead of the storm, so that the storm's own hits profit from it.
        storm(cast.then([this] { createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC, 0.2, getDamageAbsBase(), 2); }));
    }
};

struct qoSunquan_2 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    void protect(qoHero& target) {
        createSunquanShield(target, hero->magicAttack * 2 + getDamageAbsBase());
        // Without this, a shield broken by the very first blow would go unnoticed, as action would
        // never have seen it up. For heroes with another skill in slot 4 the dynamic_cast gives
        // null.
        if (auto* watch = dynamic_cast<qoSunquan_4*>(target.skill(4))) watch->lastHasShield = true;
    }
    void play(Cast& cast) override {
        cast.start().at(6_f).targetEffects().wait(1_s).each([this](qoHero& target) { protect(target); }).tail().back();
    }
};

struct qoSunquan_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
    }
    void action() override {
        popupSkillBubble();
        for (qoHero* other : selectTarget()) {
            if (!other->isCountryWu()) continue;
            other->addExtraPhysicDamageDefendRatio(0.1);
            other->addExtraMagicDamageDefendRatio(0.1);
            other->addExtraPhysicDamageDefendAbs(getDamageAbsBase());
            other->addExtraMagicDamageDefendAbs(getDamageAbsBase());
            bubble(PhysicMagicDefendUp, *other);
            // The shield's size comes from slot 2's base, not from this one's; without slot 2 the
            // defence alone is given.
            if (auto* shields = sibling<qoSunquan_2>()) shields->protect(*other);
        }
    }
};

static Unit<qoSunquan_0, qoSunquan_1, qoSunquan_2, qoSunquan_3, qoSunquan_4> sunquan{3001};
