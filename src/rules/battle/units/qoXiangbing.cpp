/*
 * Sets up unit 20 with two attacks that control whom they hit. Slot 0 is hooked to slot 2, which
 * supplies the healing.
 */
#include "kinds.h"

// A war elephant: all enemies turn on it, and its hide mends.

struct qoXiangbing_2 : QuietSkill {
    void initMy() override { sequenceName = "phyattack"; }
    void actionEx(Cast& cast) {
        // Healing waits for frame 30 of the motion and restores a twentieth of max HP, 50 out of
        // 1000.
        cast.start().at(30_f).then([this] { heal(*hero, hero->maxHp * 0.05); }).tail();
    }
};
struct qoXiangbing_0 : HookedSkill<qoXiangbing_2, ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG>> {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Random_5};
        hitFrame = 21_f;
        ratio = 0.3;
        sequenceName = "skill3";
    }
};
struct qoXiangbing_1 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 500> {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Random_3};
        hitFrame = 33_f;
        sequenceName = "skill2";
    }
};

static Unit<qoXiangbing_0, qoXiangbing_1, qoXiangbing_2> xiangbing{20};
