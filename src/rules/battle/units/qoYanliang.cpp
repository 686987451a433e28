/*
 * Raises physical damage in two ways: once for good at the start of the fight, and for a short
 * while around his own attacks. qoYanliang_3 runs at InitShow over his side. qoYanliang_4 is
 * hooked in front of slots 0 and 2, so its buff is there when the blow lands; slot 1 goes without
 * it.
 */
#include "kinds.h"

// A swordsman who spurs the fighters of his side on, and himself before each attack while one of force stands with him.

struct qoYanliang_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
    }
    void action() override {
        popupSkillBubble();
        for (qoHero* other : selectTarget()) {
            if (!other->isForceHero() && !other->isTiliHero()) continue;
            other->addExtraPhysicDamageRatio(0.05);
            other->addExtraPhysicDamageAbs(getDamageAbsBase());
            bubble(PhysicDamageUp, *other);
        }
    }
};

struct qoYanliang_4 : QuietSkill {
    void initMy() override { sequenceName = "skill2"; }
    void actionEx(Cast& cast) {
        cast.start()
            .at(21_f)
            .then([this] {
                // Asked when the step runs, so a force hero who has fallen by then no longer
                // counts.
                if (std::ranges::any_of(friends(), &qoHero::isForceHero))
                    createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.07, getDamageAbsBase(), 1);
            })
            .tail();
    }
};

struct qoYanliang_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        hitFrame = 11_f;
        ratio = 0.5;
    }
    void play(Cast& cast) override {
        // The hook must be queued before the base play, or the buff would come after the blow. A
        // redo skips it and so doesn't stack a second one.
        if (!isQteRedo) cast.hook<qoYanliang_4>();
        qoBaseSkill::play(cast);
    }
};

struct qoYanliang_1 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 29_f;
        ratio = 1.5;
    }
};

struct qoYanliang_2 : HelpedSkill<qoYanliang_0> {  // slot 0 twice, and a little harder
    void initMy() override {
        ratio = 0.1;
        sequenceName = "phyattack";
    }
    void play(Cast& cast) override {
        // Two full swings share one charge and one return, so he stays at the enemy between them.
        cast.hook<qoYanliang_4>().charge().start().at(11_f).hitAll().tail().start().at(11_f).hitAll().tail().back();
    }
};

static Unit<qoYanliang_0, qoYanliang_1, qoYanliang_2, qoYanliang_3, qoYanliang_4> yanliang{4015, {.stops = {30, 0, 30}}};
