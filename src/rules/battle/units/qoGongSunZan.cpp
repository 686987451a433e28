/*
 * The hero's energy count ties the skills together. Arrows from slots 0 and 2 add a point on each
 * hit and clear the target's shield; slot 0's damage grows with the points, and slot 1 turns them
 * all into damage and clears them. Slot 3 works by being present, which allows slot 0 its extra
 * arrows. Slot 4 stands apart: it remembers the round and the enemy's fight index, so that it
 * shoots at most once for each enemy turn.
 */
#include "kinds.h"

// An archer. Every arrow that hurts makes the next ones hurt more, until the big skill spends it all. He may shoot again (slot 3),
// or before the enemy does (slot 4).

struct qoGongSunZan_3 : QuietSkill {
    void initMy() override { ratio = 0.2; }
};

struct ArrowSkill : qoBaseSkill {  // slots 0 and 2
    void onHit(qoHero& target, const Hit&) override {
        hero->energy.addCount();
        battle().buffs.clearHeroShield(target);
    }
    void shootOnce(Cast& cast) { cast.start().at(19_f).aimAgain(true).shootAll(); }
    // The caller first sets landings to the arrows it has already planned, and the loop counts on
    // from there. Slot 0 starts at 1 and may add three, slot 2 starts at 2 and may add two. The
    // first failed roll ends it, and the rolls are made while the cast is being built, not when
    // arrows land.
    void shootOn(Cast& cast, int most, qoBaseSkill* again) {  // more arrows, each only after the one before
        while (landings < most && isSucceedRate(300)) {
            landings++;
            if (again) cast.then([again] { again->popupSkillBubble(); });
            shootOnce(cast);
            cast.tail();
        }
    }
};

struct GrowingArrow : ArrowSkill {
    // The count is read when damage is worked out: 3 points give 1.3.
    double getDamageRatio(const qoHero&) const override { return 1 + hero->energy.count * 0.1; }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * (1 + hero->energy.count * 0.1); }
};

struct qoGongSunZan_0 : HelpedSkill<qoGongSunZan_3, GrowingArrow> {
    void initMy() override {
        aim = {Enemy, Random_1};
        hero->energy.visible = true;
    }
    bool again() const { return !isQteRedo && helper(); }
    void action() override {
        // One point at most, however many Qun friends there are, and it is added before the action
        // so that this cast already profits.
        if (again() && std::ranges::any_of(othersOf(*hero), &qoHero::isCountryQun)) hero->energy.addCount();
        ArrowSkill::action();
    }
    void play(Cast& cast) override {
        landings = 1;
        shootOnce(cast);
        if (!again()) {
            cast.tail();
            return;
        }
        // Whatever time remains after the shot is kept between 0.1 and 0.3 seconds: half a second
        // left over becomes 0.3, and a negative rest becomes 0.1.
        cast.wait(std::clamp(skillDurationTime - 19_f, 0.1_s, 0.3_s));
        shootOn(cast, 4, helper());
    }
};

struct qoGongSunZan_1 : qoBaseSkill {
    // A copy taken in play, because the live count is cleared before the arrows leave; damage read
    // from the live one would miss the bonus. Five points give 1 + 5 * 0.2 = 2.
    int execEnergyCount = 0;
    void initMy() override { aim = {Enemy, Random_5}; }
    double getDamageRatio(const qoHero&) const override { return 1 + execEnergyCount * 0.2; }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * (1 + execEnergyCount * 0.2); }
    void play(Cast& cast) override {
        execEnergyCount = hero->energy.count;
        landings = int(cast.targets().size());
        cast.screen().start().at(31_f).then([this] { hero->energy.clearCount(); }).shootAll().tail().lift();
    }
};

struct qoGongSunZan_2 : HelpedSkill<qoGongSunZan_0, ArrowSkill> {
    void initMy() override {
        aim = {Enemy, Random_1};
        ratio = 0.2;
        sequenceName = "phyattack";
    }
    void play(Cast& cast) override {
        landings = 2;
        shootOnce(cast);
        shootOnce(cast.wait(0.5_s));
        cast.tail();
        shootOn(cast, 4, nullptr);
    }
};

struct qoGongSunZan_4 : qoBaseSkill {  // at whom it is the turn of
    int lastRound = 0, lastFightIndex = 0;
    void initMy() override {
        form = Missile;
        ratio = 0.5;
        hitFrame = 19_f;
        sequenceName = "phyattack";
        passiveTriggerType = LootAttack;
    }
    ForceType foes() const { return getFlipForceType(hero->forceType); }
    bool canClearImmuneShield(const qoHero&) override { return true; }
    void onHit(qoHero& target, const Hit&) override { battle().buffs.clearHeroShield(target); }
    bool checkTriggerRate() override {
        auto& round = battle().round;
        // The roll comes last, so no chance is drawn for a turn already used. The stamps are
        // written in action, not here, so a failed roll leaves the turn open for another try.
        return (lastRound != round.getCurRound() || lastFightIndex != round.getFightIndex(foes())) && isSucceedRate(500);
    }
    void action() override {
        auto& round = battle().round;
        lastRound = round.getCurRound();
        lastFightIndex = round.getFightIndex(foes());
        // The guess may be null; then the ordinary aim chooses.
        qoHero* next = round.guessNextAttackHero(foes());
        if (Cast* steps = cast(next ? Targets{next} : selectTarget(), *this)) play(*steps);
    }
};

static Unit<qoGongSunZan_0, qoGongSunZan_1, qoGongSunZan_2, qoGongSunZan_3, qoGongSunZan_4> gongSunZan{4013, {.charges = 8}};
