/*
 * Both slots are melee strikes along a row that leave the cast to qoBaseSkill; only slot 0 sets a
 * ratio of its own, 0.5.
 */
#include "rules/battle/qoBaseSkill.h"

// Halberdiers, who strike a whole row.

struct qoChangqiangbing_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 12_f;
        ratio = 0.5;
    }
};

struct qoChangqiangbing_1 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 37_f;
    }
};

static Unit<qoChangqiangbing_0, qoChangqiangbing_1> changqiangbing{3, {.stops = {0, 20}}};
