/*
 * Slot 0 is a single melee blow that slot 2 helps, and slot 1 a charge that strikes three times.
 */
#include "kinds.h"

// A swordsman who, with slot 2, locks whom he hits.

struct qoLeitong_2 : NamedSkill {
    void initMy() override { ratio = 0.2; }
};
struct qoLeitong_0 : HelpedSkill<qoLeitong_2> {
    void initMy() override {
        form = Melee;
        hitFrame = 7_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        // Without slot 2 the blow lands but locks nobody.
        if (helper()) createSuodingBuff(target);
    }
};
struct qoLeitong_1 : qoBaseSkill {
    void initMy() override {
        ratio = 3;
        // Matches the three hitAll() calls in play(); change both together.
        damageSectionCount = 3;
    }
    void play(Cast& cast) override {
        cast.screen().charge().start().at(27_f).hitAll().riseEffect().at(36_f).hitAll().riseEffect().at(47_f).hitAll().tail().lift().back();
    }
};

static Unit<qoLeitong_0, qoLeitong_1, qoLeitong_2> leitong{2023};
