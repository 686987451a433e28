/*
 * Builds unit 1005 from five skills. Slot 0 drains MP and taunts, slot 1 moves max HP from an
 * enemy to himself, and slot 2 visits its targets one by one. Slot 3 reacts to blows he suffers,
 * while slot 4 turns the count of living Wei heroes into defence.
 */
#include "kinds.h"
#include <algorithm>

// He tears HP out of the strongest for good, leaps from enemy to enemy, and throws the blows of the cursed back.

struct qoXiahoudun_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1, Row};
        hitFrame = 19_f;
        riseEffectDelayTime = 0.5_s;
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override {
        giveMp(target, -10);
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
};

struct qoXiahoudun_1 : qoBaseSkill {  // three times a battle he keeps what he tore out
    int triggerCount = 0;
    void initMy() override { aim = {Enemy, Condition_MaxHp}; }
    void tear(qoHero& target) {
        createWudiImmuneShield(*hero, 1);
        double before = target.maxHp;
        // Capped at what the target has. With 5000 max HP and a base of 100 he would take 1600,
        // but from a target with 1200 he takes 1200.
        target.reduceBuffMaxHpPoint(std::min(hero->maxHp * 0.3 + getDamageAbsBase(), before));
        target.playBehitAnimation(skillRecord.hitEffectId, this);
        bubble(ECombatBubble::MaxHpDown, target);
        addHitedTarget(target);
        calcDamage(target);
        // Counts targets torn, not casts. From the fourth on the enemy still loses max HP and
        // takes damage, but he gains nothing.
        if (++triggerCount > 3) return;
        // The gain is passed as a share of his base max HP: 600 torn off with a base of 3000 gives
        // 0.2. At least one point is credited, even if the target lost none.
        hero->addBuffMaxHp(hero, std::max(before - target.maxHp, 1.0) / hero->baseMaxHp);
        bubble(MaxHpUp, *hero);
    }
    void play(Cast& cast) override {
        cast.screen().charge().start().at(59_f).each([this](qoHero& target) { tear(target); }).tail().lift().back();
    }
};

struct qoXiahoudun_2 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI> {
    void initMy() override {
        aim = {Enemy, Random_3};
        sequenceName = "phyattack";
    }
    void play(Cast& cast) override {
        for (qoHero* target : Targets(cast.targets())) {
            // Each leap gets its own target list of one, so that the hitAll below strikes this
            // enemy and not the whole selection.
            cast.as(*this, {target}).jump([this, target] { return target->getBeattackPosition(*hero, slot); });
            cast.start(0.5_s).at(19_f).sound("audio/sound/bomb_1.mp3").targetEffects().hitAll().wait(10_f);
        }
        cast.wait(0.2_s).back();
    }
};

struct qoXiahoudun_3 : QuietSkill {
    void suffered(const Hit& hit) override {
        if (!hit.attacker.is(Zuzhou)) return;
        createControlBuff(hit.attacker, BUFF_TYPE_CONTROL_CHAOFENG);
        // The fixed part is split over the sections of the attacking skill, so a blow in three
        // sections with a base of 90 returns 30 at each. The share of the damage needs no split,
        // as it is taken hit by hit.
        hit.attacker.loseHp(hero, hit.damage * 0.2 + getDamageAbsBase() / hit.skill.damageSectionCount);
        bubble(FanTan, *hero);
    }
};

struct qoXiahoudun_4 : NamedSkill {  // tougher for every hero of Wei
    void action() override {
        int wei = battle().getLiveCountryCount(hero->forceType, ECountryType::Wei);
        // With nobody counted there is no bonus, and no bubble to announce one.
        if (wei == 0) return;
        popupSkillBubble();
        hero->addExtraPhysicDamageDefendRatio(0.1 * wei);
        hero->addExtraMagicDamageDefendRatio(0.1 * wei);
        hero->addExtraPhysicDamageDefendAbs(getDamageAbsBase() * wei);
        hero->addExtraMagicDamageDefendAbs(getDamageAbsBase() * wei);
        bubble(PhysicMagicDefendUp, *hero);
    }
};

static Unit<qoXiahoudun_0, qoXiahoudun_1, qoXiahoudun_2, qoXiahoudun_3, qoXiahoudun_4> xiahoudun{1005, {.stops = {60, 150, 60}}};
