/*
 * Slot 0 is a plain melee strike left to qoBaseSkill, while slot 1 runs up and strikes the same
 * targets three times in one cast.
 */
#include "rules/battle/qoBaseSkill.h"

// Swordsmen.

struct qoDaobing_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        hitFrame = 7_f;
    }
};

struct qoDaobing_1 : qoBaseSkill {
    void initMy() override {
        ratio = 3;
        // Must agree with the number of hitAll calls in play.
        damageSectionCount = 3;
    }
    void play(Cast& cast) override {
        cast.screen().charge().start().at(27_f).hitAll().riseEffect().at(36_f).hitAll().riseEffect().at(47_f).hitAll().tail().lift().back();
    }
};

static Unit<qoDaobing_0, qoDaobing_1> daobing{1};
