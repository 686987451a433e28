/*
 * A melee blow at half strength against a row, and a skill that restores HP to its user alone.
 */
#include "rules/battle/qoBaseSkill.h"

// A wooden ox that rams a row and mends itself.

struct qoMuniuliuma_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 10_f;
        ratio = 0.5;
    }
};
struct qoMuniuliuma_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override {
        // The share is of maximum HP: with 5000 it restores 3000, however little is left.
        cast.screen().start().at(30_f).targetEffects().then([this] { addHp(*hero, hero->maxHp * 0.6); }).tail().lift().back();
    }
};

static Unit<qoMuniuliuma_0, qoMuniuliuma_1> muniuliuma{17};
