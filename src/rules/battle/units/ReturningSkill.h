// A passive skill of some: whatever control is laid on its hero he throws at an enemy, with a blow, and is free again. Nothing
// else that is bad for him sticks.
#pragma once
#include "rules/battle/qoBaseSkill.h"

struct ReturningSkill : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_1};
        ratio = 0.2;
        passiveTriggerType = InitShow;
        actsControlled = true;
        hero->setState(ImmuneDebuff, true);
    }

    void action() override {
        if (std::exchange(passiveTriggerType, Beattacked) == InitShow) return popupSkillBubble();
        if (hero->isControlled()) cast({hero}, *this)->start().at(hitFrame).then([this] { throwBack(); }).tail().back();
    }
    void throwBack() {
        constexpr struct {
            State state;
            int buff;
        } controls[] = {
            {Chenmo, BUFF_TYPE_CONTROL_CHENMO},   {Hunmi, BUFF_TYPE_CONTROL_HUNMI},  {Meihuo, BUFF_TYPE_CONTROL_MEIHUO},
            {Fengyin, BUFF_TYPE_CONTROL_FENGYIN}, {Jiaoxie, BUFF_TYPE_MISC_JIAOXIE},
        };
        for (qoHero* target : selectUncharmed(aim)) {
            for (auto& control : controls) {
                if (target->is(ImmuneDebuff) || !hero->is(control.state)) continue;
                if (control.state == Jiaoxie) createJiaoxieBuff(*target);
                else createControlBuff(*target, control.buff);
                removeBuff(*hero, control.buff);
            }
            strike(*target);
            thrown();
        }
        for (auto& control : controls) removeBuff(*hero, control.buff);
    }
    virtual void thrown() {}
};
