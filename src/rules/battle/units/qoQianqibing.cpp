#include "kinds.h"

// Lancers, who ride down a row and may stun it.

struct qoQianqibing_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 12_f;
        ratio = 0.5;
    }
};
struct qoQianqibing_1 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 500> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 29_f;
    }
};

static Unit<qoQianqibing_0, qoQianqibing_1> qianqibing{8};
