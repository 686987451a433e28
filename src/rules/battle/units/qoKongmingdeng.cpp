/*
 * Slot 0 shoots the enemy with the most HP, after hooking slot 2 to dive at that same target; both
 * may set it on fire. Slot 1 sends missiles to nine cells in three passes, each in a freshly drawn
 * order. Missiles for a cell with a target are tied to that hero, the rest fly to the bare
 * position.
 */
#include "kinds.h"

// A sky lantern that sets the strongest on fire, or rains fire on all cells: only where one of its targets stands does it hurt.

struct qoKongmingdeng_2 : QuietSkill {  // dives at him before slot 0 shoots
    void initMy() override {
        aim = {Enemy, Condition_MaxHp};
        ratio = 0.2;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(300)) createDianranBuff(target);
    }
    void actionEx(Cast& cast, qoHero& target) {
        cast.charge(target.getBeattackPosition(*hero, slot)).start().at(15_f).aimAgain().hitAll().tail().back();
    }
};

struct qoKongmingdeng_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MaxHp};
        hitFrame = 11_f;
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(300)) createDianranBuff(target);
    }
    void play(Cast& cast) override {
        // Passes on the first target of this cast, so the dive doesn't select for itself and both
        // attacks meet the same enemy.
        cast.hook<qoKongmingdeng_2>(cast.first());
        qoBaseSkill::play(cast);
    }
};

struct qoKongmingdeng_1 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
        damageSectionCount = 3;
        missilePathType = Bezier;
    }
    void onHit(qoHero& target, const Hit&) override { createDianranBuff(target); }
    void hited(const Hit& hit) override {  // the turn doesn't wait for them
        // A hit that does no damage sets nobody on fire.
        if (hit.damage > 0) onHit(hit.target, hit);
    }
    void drop(int cell, const Targets& targets) {
        auto hit = std::ranges::find(targets, cell, &qoHero::cell);
        // An empty cell gets a plain shot without a hero. Its side is read from the first target,
        // so the list must not be empty.
        if (hit != targets.end()) battle().effects.createMissileEffect(*this, **hit);
        else shoot(getCombatHeroPos(targets.front()->forceType, cell));
    }
    void play(Cast& cast) override {
        cast.screen().start().at(25_f).lift();
        // Three passes fit damageSectionCount, one section for each time a target's cell comes up.
        for (int pass = 0; pass < 3; pass++) {
            int drops = 0;
            for (int cell : battle().luck.order(9)) {
                // Each drop waits 0.065 to 0.16 seconds after the last, so all 27 take about 1.8
                // to 4.3 seconds. The targets are captured by value, as the step runs after this
                // loop has ended.
                cast.wait(Time((0.065 + battle().chance.randomRange(0, 0.095)) * Second)).then([this, cell, targets = cast.targets()] {
                    drop(cell, targets);
                });
                // Sounds with the fourth and eighth drop; the counter starts again in each pass,
                // which makes six in all.
                if (++drops % 4 == 0) cast.sound("audio/sound/bomb_2.mp3");
            }
        }
        cast.tail().back();
    }
};

static Unit<qoKongmingdeng_0, qoKongmingdeng_1, qoKongmingdeng_2> kongmingdeng{19, {.fliesInto = true}};
