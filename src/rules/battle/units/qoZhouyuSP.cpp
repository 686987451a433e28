/*
 * Sparks are kept in hero->energy: slot 0 adds one per attack and slot 4 one each time it plays.
 * Slots 0, 3 and 4 end by calling burst, which chains slot 1 from five sparks on. Slot 1 runs as
 * two casts, a fireball and then, if there are sparks, a fire that clears them. Slot 0 gives its
 * first action to slot 2, and after scorching somebody it leaves the call of burst to slot 3.
 */
#include "rules/battle/qoBaseSkill.h"
#include <algorithm>

// Zhouyu as a spirit of fire. Blows and wounds gather sparks, and whichever of his skills ends with five of them goes on with
// the big one, which spends them.

struct SparkSkill : qoBaseSkill {
    SparkSkill() { maxTimeout = 13_s; }  // for whole chains
    void burst();                        // the big skill, if there are enough
};

struct qoZhouyuSP_1 : SparkSkill {
    bool second = false;  // the fireball first, then the fire
    // Remembered because spend clears the energy before the damage of the fire is worked out.
    int sparks = 0;       // when it began
    void initMy() override { aim = {Enemy, Random_5}; }
    double getDamageRatio(const qoHero&) const override { return second ? 0 : 0.8; }
    // The fire has no share and puts its whole strength here: with 1000 magicAttack and 5 sparks
    // it is 700 * 2.5 = 1750.
    double getDamageAbs(const qoHero&) const override { return second ? 0.7 * hero->magicAttack * (1 + 0.3 * sparks) : getDamageAbsBase(); }
    void onHit(qoHero& target, const Hit&) override {
        if (second) createDianranBuff(target);
    }
    void play(Cast& cast) override {
        second = false;
        sparks = hero->energy.count;
        damageSectionCount = 1;
        skillDurationTime = 76_f;
        sequenceName = "skill1_1";
        setEffects(31020010, skillRecord.flyEffectId, 1001, 0);
        cast.screen().start().at(57_f).then([this, targets = cast.targets()] { throwFireball(targets); }).tail().lift().idle(false).hold();
    }
    // The side is read from the first target, so the list must not be empty. It is handed in as a
    // copy made when the cast was built, and the same enemies are struck when the ball arrives.
    void throwFireball(const Targets& targets) {  // it flies level, and bursts on the ground
        ForceType side = targets[0]->forceType;
        Point middle = getCombatHeroPos(side, 5);
        shoot(
            {middle.x, hero->position.y + 80},
            [this, targets, side, middle] {
                createBombEffect(side, middle, 31020012);
                playSound("audio/sound/bomb_2.mp3");
                for (qoHero* target : targets) {
                    target->resume();
                    strike(*target);
                }
            },
            [this] {
                endUse();
                // One spark is enough here, since the limit of five belongs to burst. Used in its
                // own turn with 2 sparks, the fire has 0.7 * 1.6 = 1.12 of magicAttack.
                if (hero->energy.count > 0) spend();
            });
    }
    void spend() {
        second = true;
        damageSectionCount = 5;
        skillDurationTime = 132_f;
        sequenceName = "skill1_2";
        setEffects(31020013, skillRecord.flyEffectId, 1001, 31020014);
        // Cleared before the new cast is asked for, so the sparks are gone even if none comes
        // about.
        hero->energy.clearCount();
        if (Cast* fire = cast(selectTarget(), *srcSkill))
            fire->sound("audio/sound/vo_male.mp3").start().bomb().hitsAt({55_f, 64_f, 74_f, 84_f, 102_f}).tail();
    }
};

// Defined below qoZhouyuSP_1 because chain names that type, which itself derives from SparkSkill.
void SparkSkill::burst() {
    if (hero->energy.count >= 5) chain<qoZhouyuSP_1>();
}

struct qoZhouyuSP_2 : SparkSkill {  // whoever of Wu is worst off gains by each of its blows
    void initMy() override {
        aim = {Enemy, Random_1};
        ratio = 2;
        damageSectionCount = 5;
    }
    // The first of Wu found with a debuff is cleansed and shielded; if none has one, a random one
    // is healed by half of magicAttack. In the two lambdas hero is the friend being looked at, in
    // the last line it is the owner of the skill.
    void help() {
        Targets side = friends();
        std::erase_if(side, [](qoHero* hero) { return !hero->isCountryWu(); });
        auto bad = [this](qoHero* hero) { return battle().buffs.heroHasDebuffThisRound(*hero); };
        auto found = std::ranges::find_if(side, bad);
        if (found != side.end()) {
            battle().buffs.removeHeroAllDebuff(**found);
            createZhouyuSPShield(**found, 0);
        } else if (!side.empty()) addHp(*side[battle().luck.range() % side.size()], 0.5 * hero->magicAttack);
    }
    void hitOne(qoHero& target) {
        // Asked before the strike, so that the fire laid by this same blow does not count. A blow
        // without damage neither burns nor helps.
        bool bad = battle().buffs.heroHasDebuffThisRound(target);
        if (strike(target).damage <= 0) return;
        createDianranBuff(target);
        if (bad) help();
    }
    void play(Cast& cast) override {
        cast.start().bomb();
        // The aim is taken anew for each of the five blows, so they may fall on different enemies.
        for (Time when : {39_f, 45_f, 51_f, 57_f, 63_f}) cast.at(when).aimAgain(true).each([this](qoHero& target) { hitOne(target); });
        cast.tail();
    }
};

struct qoZhouyuSP_3 : SparkSkill {  // follows a scorching attack
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.3;
    }
    void play(Cast& cast) override {
        cast.start().at(11_f).then([this] { giveMp(*hero, 10); }).tail().then([this] { burst(); });
    }
};

struct qoZhouyuSP_0 : SparkSkill {
    bool firstAction = true, scorched = false;
    void initMy() override {
        aim = {Enemy, Random_5};
        damageSectionCount = 3;
        sequenceName = "skill0";
        skillDurationTime = 80_f;
        hero->energy.visible = true;
    }
    // Null if the target does not burn or slot 3 is absent, so this one test decides on the higher
    // damage and on the scorching.
    const qoZhouyuSP_3* fuel(const qoHero& target) const { return target.is(Dianran) ? sibling<qoZhouyuSP_3>() : nullptr; }
    double getDamageRatio(const qoHero& target) const override { return fuel(target) ? 0.6 : 0.3; }
    double getDamageAbs(const qoHero& target) const override {
        return getDamageAbsBase() + (fuel(target) ? fuel(target)->getDamageAbsBase() : 0);
    }
    void onHit(qoHero& target, const Hit&) override {
        // Must be tested before the Dianran below is laid, or an enemy lit by this very hit would
        // be scorched at once.
        if (fuel(target)) {
            createZhuoshaoBuff(target);
            scorched = true;
        }
        createDianranBuff(target);
    }
    void action() override {
        // The flag is touched only if slot 2 exists; that skill then takes the place of the first
        // normal attack.
        if (sibling<qoZhouyuSP_2>() && std::exchange(firstAction, false)) chain<qoZhouyuSP_2>();
        else qoBaseSkill::action();
    }
    void play(Cast& cast) override {
        scorched = false;
        cast.start().bomb().at(43_f).hitAll().then([this] { hero->energy.addCount(); }).hitsAt({49_f, 56_f}).tail().then([this] {
            // If slot 3 can be chained it calls burst itself at its end; in the other cases the
            // call is made here.
            if (!scorched || !chain<qoZhouyuSP_3>()) burst();
        });
    }
};

struct qoZhouyuSP_4 : SparkSkill {  // burning enemies hurt him less
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = Beattacked;
        reduceStep = DamageStep::ZhouyuSP;
        ratio = 0.15;
    }
    // An enemy with both states counts twice. The flat part is divided by the sections of the
    // attack, so that it is taken off once over all of them: damage 1000, two burning, 60 flat and
    // 3 sections give 700 - 40 = 660.
    double reduce(double damage, const Hit& hit) override {
        int burning = count(enemies(), Dianran) + count(enemies(), Zhuoshao);
        if (!burning) return damage;
        bubble(JianMian, *hero);
        return damage * (1 - burning * ratio) - burning * getDamageAbsBase() / hit.skill.damageSectionCount;
    }
    void action() override {
        // Plays when the roll fails, which at 500 out of 1000 is half of the time.
        if (!isSucceedRate(500)) qoBaseSkill::action();
    }
    void play(Cast& cast) override {
        cast.start().then([this] { hero->energy.addCount(); }).tail(16_f).then([this] { burst(); });
    }
};

static Unit<qoZhouyuSP_0, qoZhouyuSP_1, qoZhouyuSP_2, qoZhouyuSP_3, qoZhouyuSP_4> zhouyuSP{3102, {.charges = 5}};
