/*
 * Slot 0 taunts one enemy and brings in slot 2, which gives him a little HP; slot 1 shields two of
 * his side and then heals him.
 */
#include "kinds.h"

// A protector: he draws the blows on himself, and makes two of his side immune.

struct qoMizhu_2 : QuietSkill {
    void initMy() override { sequenceName = "show"; }
    void actionEx(Cast& cast) {
        cast.start().sound("audio/sound/cure.mp3").at(15_f).then([this] { addHp(*hero, hero->maxHp * 0.05); }).targetEffects().tail();
    }
};
struct qoMizhu_0 : HookedSkill<qoMizhu_2, ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG>> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 6_f;
    }
};
struct qoMizhu_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_2}; }
    void play(Cast& cast) override {
        cast.screen().start().at(27_f).each([this](qoHero& target) { createWudiImmuneShield(target, 1); });
        // Queued after his return, and meant for him alone, whether or not he was one of the two
        // drawn.
        cast.tail().lift().back().then([this] { heal(*hero, hero->maxHp * 0.15); });
    }
};

static Unit<qoMizhu_0, qoMizhu_1, qoMizhu_2> mizhu{2019};
