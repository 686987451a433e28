/*
 * Slot 0 sweeps a row once, or twice if he has slot 2 and the roll succeeds. The flag second
 * decides whether the damage functions draw on slot 2, and slot 1 is a plain sweep.
 */
#include "kinds.h"

// He sweeps a row; with slot 2 mostly twice, and harder the second time.

struct qoLiufeng_2 : QuietSkill {
    void initMy() override { ratio = 0.2; }
};

struct qoLiufeng_0 : HelpedSkill<qoLiufeng_2> {
    bool second = false;
    void initMy() override {
        aim = {Enemy, Default, Row};
        ratio = 0.5;
    }
    double getDamageRatio(const qoHero& target) const override { return second ? HelpedSkill::getDamageRatio(target) : ratio; }
    double getDamageAbs(const qoHero& target) const override { return second ? HelpedSkill::getDamageAbs(target) : getDamageAbsBase(); }
    void play(Cast& cast) override {
        second = false;
        bool twice = !isQteRedo && helper() && isSucceedRate(800);
        cast.charge();
        // The flag is raised by a step after the first hitAll(), so the first sweep is still
        // reckoned with the plain ratio of 0.5. A single sweep never gets the bonus, nor does a
        // redo.
        if (twice) cast.then([this] { helper()->popupSkillBubble(); }).start().at(12_f).hitAll().then([this] { second = true; });
        cast.start().at(12_f).hitAll().tail().back();
    }
};

struct qoLiufeng_1 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 37_f;
    }
};

static Unit<qoLiufeng_0, qoLiufeng_1, qoLiufeng_2> liufeng{2021};
