/*
 * Slots 3 and 4 do not strike; slots 0 and 1 look them up with sibling and add their values when
 * they are there. Slot 1 picks its aim anew on each action, and that aim decides its damage, its
 * control and how hard it drains. Slot 2 runs to the struck row and moves MP from its targets to
 * him.
 */
#include "kinds.h"

// He wears a whole side down, and breaks the weakest when only two are left.

struct qoChengyu_3 : NamedSkill {  // strengthens slot 0, twice when he is awake
    void initMy() override { ratio = 0.2; }
    int times() const { return hero->isAwake() ? 2 : 1; }
};

struct qoChengyu_4 : QuietSkill {};  // strengthens slot 1 against the weakest

struct qoChengyu_0 : qoBaseSkill {
    void initMy() override { aim = {Enemy, Random_5}; }
    // The ratio is 0.3 alone, 0.5 with slot 3 and 0.7 when he is awake as well, because slot 3's
    // 0.2 then counts twice. The fixed part grows in the same way.
    double getDamageRatio(const qoHero&) const override {
        auto* more = sibling<qoChengyu_3>();
        return 0.3 + (more ? more->ratio * more->times() : 0);
    }
    double getDamageAbs(const qoHero&) const override {
        auto* more = sibling<qoChengyu_3>();
        return getDamageAbsBase() + (more ? more->getDamageAbsBase() * more->times() : 0);
    }
    void onHit(qoHero& target, const Hit&) override {
        if (!isQteRedo && sibling<qoChengyu_3>() && isSucceedRate(500)) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
    }
    void play(Cast& cast) override { cast.start().at(20_f).targetEffects().wait(7_f).hitAll().tail().back(); }
};

struct qoChengyu_1 : qoBaseSkill {
    // Slot 4 counts only while the aim is at the weakest. It is null for the wide aim and also
    // when he lacks slot 4, and then the skill keeps its plain values even against the weakest.
    const qoChengyu_4* strength() const { return aim.target == Condition_MinHpPercent ? sibling<qoChengyu_4>() : nullptr; }
    double getDamageRatio(const qoHero&) const override { return strength() ? 1.7 : 0.7; }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() + (strength() ? strength()->getDamageAbsBase() : 0); }
    void onHit(qoHero& target, const Hit&) override {
        // With slot 4 at work the control needs no roll, for the test stops at the first half.
        if (strength() || isSucceedRate(300)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        if (!hero->isAwake()) return;
        // Takes exactly what the target has, which leaves it at zero.
        if (strength()) giveMp(target, -target.curMp);
        createZuzhouBuff(target);
    }
    void action() override {
        // The aim must be set before the base action, which goes by it. With two enemies or fewer
        // it goes to the weakest, with three or more to Random_5.
        aim = {Enemy, enemies().size() < 3 ? Condition_MinHpPercent : Random_5};
        qoBaseSkill::action();
    }
    void play(Cast& cast) override {
        cast.screen().start().at(37_f).bomb().sound("audio/sound/bomb_2.mp3").wait(0.7_s).hitAll().tail().lift().back();
    }
};

struct qoChengyu_2 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Default, Row};
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override {
        // Never takes more than the target has, so he cannot gain MP out of nothing: from a target
        // with 6 MP he gets 6, awake or not.
        double stolen = std::min(target.curMp, hero->isAwake() ? 20.0 : 10.0);
        if (stolen > 0) {
            giveMp(target, -stolen);
            giveMp(*hero, stolen);
        }
    }
    void play(Cast& cast) override {
        // He stops at the front of his own side's centre, but at the height from which the first
        // target is struck, so that he faces the row.
        float y = cast.first().getBeattackPosition(*hero, slot).y;
        cast.charge({getFormationCenterFrontPos(hero->forceType).x, y}).start().at(10_f).hitAll().tail().back();
    }
};

static Unit<qoChengyu_0, qoChengyu_1, qoChengyu_2, qoChengyu_3, qoChengyu_4> chengyu{1018};
