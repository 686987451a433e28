/*
 * Both attacks charge in and spread their damage over several timed hits, two for slot 0 and three
 * for slot 1.
 */
#include "rules/battle/qoBaseSkill.h"

// Men with two swords, who never strike only once.

struct qoShuangdaobing_0 : qoBaseSkill {
    void initMy() override {
        ratio = 2;
        // Must match the number of frames given to hitsAt, here two.
        damageSectionCount = 2;
    }
    void play(Cast& cast) override { cast.charge().start().hitsAt({7_f, 12_f}).tail().back(); }
};
struct qoShuangdaobing_1 : qoBaseSkill {
    void initMy() override {
        ratio = 3;
        // Three sections for the three frames below.
        damageSectionCount = 3;
    }
    void play(Cast& cast) override { cast.screen().charge().start().hitsAt({28_f, 32_f, 45_f}).tail().lift().back(); }
};

static Unit<qoShuangdaobing_0, qoShuangdaobing_1> shuangdaobing{4, {.stops = {20, 20}}};
