/*
 * Slot 0 throws one javelin and, when its helper slot 2 is there, may add a control; slot 1 throws
 * a volley of four.
 */
#include "kinds.h"

// A javelin thrower who, with slot 2, may cripple.

struct qoWangping_2 : QuietSkill {
    void initMy() override { ratio = 0.2; }
    void action() override { popupSkillBubble(); }
};
struct qoWangping_0 : HelpedSkill<qoWangping_2> {
    void initMy() override {
        form = Missile;
        hitFrame = 8_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        // helper() is tested first, so without slot 2 no roll is made.
        if (helper() && isSucceedRate(200)) createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
    }
};
struct qoWangping_1 : VolleySkill {
    void initMy() override {
        aim = {Enemy, Random_1};
        shots = {27_f, 35_f, 44_f, 50_f};
        ratio = 4;
        damageSectionCount = 4;
        missilePathType = Bezier;
    }
};

static Unit<qoWangping_0, qoWangping_1, qoWangping_2> wangping{2020};
