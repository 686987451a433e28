#include "rules/battle/qoBaseSkill.h"

// Liubei as a god: a light hand, and a wrath that strikes all.

struct qoShenliubei_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        hitFrame = 12_f;
        ratio = 0.3;
    }
};
struct qoShenliubei_1 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 3;
    }
    void play(Cast& cast) override {
        cast.screen().start().at(30_f).targetEffects().wait(12_f).targetEffects().hitAll().tail().lift().back();
    }
};

static Unit<qoShenliubei_0, qoShenliubei_1> shenliubei{504, {.stops = {120}}};
