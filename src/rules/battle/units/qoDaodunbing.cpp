/*
 * Slot 0 is a plain melee strike left to qoBaseSkill; slot 1 strikes nobody and, a second into the
 * cast, puts a physical defence buff on the caster himself.
 */
#include "rules/battle/qoBaseSkill.h"

// Swordsmen with shields.

struct qoDaodunbing_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        hitFrame = 8_f;
    }
};

struct qoDaodunbing_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .at(1_s)
            .then([this] { createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSIC, 0.5, 0, 2); })
            .tail()
            .lift()
            .back();
    }
};

static Unit<qoDaodunbing_0, qoDaodunbing_1> daodunbing{2};
