// What Taoists do: charms along a row, five bolts at random, and a second life.
#pragma once
#include "kinds.h"

struct TaoistCharms : qoBaseSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Default, Row};
        hitFrame = 12_f;
        ratio = 0.5;
    }
};

struct TaoistBolts : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 300> {
    void initMy() override {
        aim = {Enemy, Random_1};
        ratio = 0.4;
    }
    void play(Cast& cast) override {
        cast.screen().start().at(27_f).lift();
        for (int i = 0; i < 5; i++) cast.aimAgain(true).targetEffects().hitAll().wait(12_f);
        cast.back();
    }
};

struct TaoistRising : RisingSkill {
    void initMy() override { hero->reviveSequence = "skill2"; }
};
