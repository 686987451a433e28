/*
 * Slot 2 strengthens her magic defence when she is shown and serves as helper to slot 0, a timed
 * missile; slot 1 aims at the highest MP and carries the silence through ControlSkill.
 */
#include "kinds.h"

// She silences whoever has most MP, and minds no magic.

struct qoHuaman_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
        ratio = 0.2;
    }
    void action() override {
        popupSkillBubble();
        // This 0.2 stands apart from ratio, so changing ratio alone leaves the defence bonus as it
        // is.
        hero->addExtraMagicDamageDefendRatio(0.2);
        bubble(MagicDefendUp, *hero);
    }
};
struct qoHuaman_0 : HelpedSkill<qoHuaman_2> {
    void initMy() override {
        form = Missile;
        hitFrame = 12_f;
        sequenceName = "skill2";
    }
};
struct qoHuaman_1 : ControlSkill<BUFF_TYPE_CONTROL_CHENMO> {
    void initMy() override {
        aim = {Enemy, Condition_MaxMp};
        ratio = 2;
    }
    void play(Cast& cast) override { cast.screen().start().at(33_f).lift().targetEffects().wait(18_f).hitAll().tail().back(); }
};

static Unit<qoHuaman_0, qoHuaman_1, qoHuaman_2> huaman{2024};
