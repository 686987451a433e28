/*
 * Sets up unit 11 with a plain missile attack and a screen-wide cast that shows its effects on the
 * targets 18 frames before it hits and silences.
 */
#include "kinds.h"

// A sorcerer, who silences whoever has most MP.

struct qoWushi_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 12_f;
        sequenceName = "skill2";
    }
};
struct qoWushi_1 : ControlSkill<BUFF_TYPE_CONTROL_CHENMO> {
    void initMy() override {
        aim = {Enemy, Condition_MaxMp};
        ratio = 2;
    }
    void play(Cast& cast) override { cast.screen().start().at(33_f).lift().targetEffects().wait(18_f).hitAll().tail().back(); }
};

static Unit<qoWushi_0, qoWushi_1> wushi{11};
