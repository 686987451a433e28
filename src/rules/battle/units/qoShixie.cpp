/*
 * A taunting blow, a shared shield skill, and a passive that lowers physical damage from the start
 * and later answers blows with silence.
 */
#include "kinds.h"
#include <utility>

// He taunts and shields, minds blades less than others, and may silence who strikes him.

struct qoShixie_0 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 8_f;
        riseEffectDelayTime = 4_f;
    }
};
struct qoShixie_1 : WallSkill {};
struct qoShixie_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
        // Given at set-up, so it holds before action first runs; that call only shows it.
        hero->addExtraPhysicDamageDefendRatio(0.2);
        hero->addExtraPhysicDamageDefendAbs(getDamageAbsBase());
    }
    void action() override {
        // The first call swaps the trigger and leaves, later ones come from blows.
        if (std::exchange(passiveTriggerType, Beattacked) == InitShow) return bubble(PhysicDefendUp, *hero);
        if (!isSucceedRate(200) || !hero->lastAttacker) return;
        popupSkillBubble();
        createControlBuff(*hero->lastAttacker, BUFF_TYPE_CONTROL_CHENMO);
    }
};

static Unit<qoShixie_0, qoShixie_1, qoShixie_2> shixie{3020};
