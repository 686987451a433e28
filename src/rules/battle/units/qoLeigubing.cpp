#include "rules/battle/qoBaseSkill.h"

// A drummer, whose beat gives his side MP.

struct qoLeigubing_0 : qoBaseSkill {
    void initMy() override {
        form = Magic;
        hitFrame = 11_f;
    }
};
struct qoLeigubing_1 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        sequenceName = "skill2";
    }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .targetEffects()
            .sound("audio/sound/rise_normal.mp3")
            .each([this](qoHero& target) { giveMp(target, 10); })
            .tail(25_f)
            .lift()
            .back();
    }
};

static Unit<qoLeigubing_0, qoLeigubing_1> leigubing{7};
