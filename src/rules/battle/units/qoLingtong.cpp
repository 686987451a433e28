/*
 * Slots 0, 1 and 2 add up the damage of their hits in damageValue and turn it into healing once
 * the attack's own steps are done. play() clears the sum first, so no attack heals from the one
 * before. Slots 0 and 2 also set off slot 4, which heals by the number of absent friends, while
 * slot 0 leaves its healing to slot 3.
 */
#include "kinds.h"
#include <utility>

// He lives on the damage that he deals, and mends the faster the fewer stand beside him.

struct qoLingtong_3 : QuietSkill {  // lets slot 0 drink too
    void actionEx(double damage) {
        popupSkillBubble();
        heal(*hero, damage * 0.2 + getDamageAbsBase());
    }
};

struct qoLingtong_4 : QuietSkill {
    bool triggered = false;
    void initMy() override { sequenceName = "show"; }
    // friends() counts him too, so 4 missing mean that he stands alone.
    int missing() const { return 5 - int(friends().size()); }
    void actionEx(Cast& cast) {
        if (missing() <= 0) return;
        cast.start()
            .at(10_f)
            .then([this, alone = missing() == 4] {
                // Counted again at this frame: with two standing, 3 are missing and he gets 0.21
                // of his physicAttack.
                heal(*hero, hero->physicAttack * 0.07 * missing());
                // The flag is asked last, so it is used up only when the shield is really made,
                // and then for good.
                if (alone && hero->isAwake() && !std::exchange(triggered, true)) createWudiImmuneShield(*hero, 1);
            })
            .tail();
    }
};

struct LingtongSkill : qoBaseSkill {  // slots 0, 1 and 2
    double damageValue = 0;
    virtual void drink() { heal(*hero, damageValue); }
    void play(Cast& cast) override {
        damageValue = 0;
        if (slot != 1 && !isQteRedo) cast.hook<qoLingtong_4>();
        qoBaseSkill::play(cast);
        cast.then([this] {
            if (damageValue > 0) drink();
        });
    }
};

struct qoLingtong_0 : LingtongSkill {
    void initMy() override {
        form = Melee;
        hitFrame = 7_f;
        riseEffectDelayTime = 6_f;
    }
    // Null in a redo or without slot 3. Slot 0 then neither takes MP nor heals, as its drink()
    // doesn't fall back on the base class.
    qoLingtong_3* thirst() const { return isQteRedo ? nullptr : sibling<qoLingtong_3>(); }
    void onHit(qoHero& target, const Hit& hit) override {
        damageValue += hit.damage;
        if (thirst() && hero->isAwake()) giveMp(target, -10);
    }
    void drink() override {
        if (thirst()) thirst()->actionEx(damageValue);
    }
};

struct qoLingtong_1 : LingtongSkill {
    void initMy() override {
        form = Melee;
        hitFrame = 27_f;
        ratio = 1.5;
    }
    void onHit(qoHero&, const Hit& hit) override {
        damageValue += hit.damage;
        if (hit.killed && hero->isAwake()) createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.3, 0, 2);
    }
};

struct qoLingtong_2 : LingtongSkill {
    void initMy() override {
        aim = {Enemy, Default, Column};
        hitFrame = 15_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        damageValue += hit.damage;
        if (hero->isAwake()) giveMp(target, -20);
    }
};

static Unit<qoLingtong_0, qoLingtong_1, qoLingtong_2, qoLingtong_3, qoLingtong_4> lingtong{3018, {.stops = {30}}};
