/*
 * Slot 0 strikes one enemy under CHAOFENG control and brings in slot 2 through HookedSkill, so
 * that his own attack also heals him. Slot 3 gives the same heal by chance when he is struck. Both
 * heals go through healSelf. Slot 1 deals no damage and only hands out shields.
 */
#include "kinds.h"

// A monk who draws blows on himself, heals his wounds and makes his side invulnerable for a turn.

struct HealingSkill : qoBaseSkill {  // slots 2 and 3
    // Heals a fiftieth of his full health, whatever he has lost: with 1000 max HP it is 20.
    void healSelf() {
        addHp(*hero, hero->maxHp * 0.02);
        createInstantEffect(*hero, skillRecord.targetEffectId);
    }
};

struct qoChanshi_2 : HealingSkill {
    void initMy() override {
        aim = {Self, Self};
        hitFrame = 15_f;
        sequenceName = "show";
    }
    // Adds its steps to a cast that it is handed, and heals on the hit frame of its own show
    // sequence.
    void actionEx(Cast& cast) {
        cast.start().sound("audio/sound/cure.mp3").at(hitFrame).then([this] { healSelf(); }).tail();
    }
};

struct qoChanshi_0 : HookedSkill<qoChanshi_2, ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG>> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 6_f;
    }
};

struct qoChanshi_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    void play(Cast& cast) override {
        cast.screen().start().at(27_f).each([this](qoHero& target) { createWudiImmuneShield(target, 1); }).tail().lift().back();
    }
};

struct qoChanshi_3 : HealingSkill {
    void initMy() override {
        aim = {Self, Self};
        hitFrame = 18_f;
        sequenceName = "show";
        passiveTriggerType = Beattacked;
    }
    void action() override {
        if (!isSucceedRate(300)) return;
        cast({hero}, *this)->start().at(hitFrame).then([this] { healSelf(); }).release().back().tail();  // nobody waits for the rest
    }
};

static Unit<qoChanshi_0, qoChanshi_1, qoChanshi_2, qoChanshi_3> chanshi{25};
