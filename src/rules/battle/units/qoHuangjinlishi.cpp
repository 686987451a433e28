/*
 * Two skills: a melee control strike at one random enemy, and a sequence he plays on himself that
 * gives back 60% of his maximum HP.
 */
#include "kinds.h"

// A strong man with a yellow scarf, who takes the blows for others.

struct qoHuangjinlishi_0 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 7_f;
    }
};
struct qoHuangjinlishi_1 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        skillDurationTime = 88_f;
    }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .sound("audio/sound/rise_normal.mp3")
            .at(53_f)
            .then([this] {
                // The amount follows maxHp, not what he has lost: with maxHp 1000 it asks for 600,
                // however wounded he is.
                hero->addHp(hero, 0.6 * hero->maxHp, false, 3, 0, 10_f);
                createInstantEffect(*hero, skillRecord.targetEffectId);
            })
            .sound("audio/sound/cure.mp3")
            .tail()
            .lift()
            .back();
    }
};

static Unit<qoHuangjinlishi_0, qoHuangjinlishi_1> huangjinlishi{13, {.stops = {25}}};
