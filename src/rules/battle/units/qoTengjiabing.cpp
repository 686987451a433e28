#include "kinds.h"

// Men in rattan armour, who taunt, and shield their side.

struct qoTengjiabing_0 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 8_f;
        riseEffectDelayTime = 4_f;
    }
};
struct qoTengjiabing_1 : WallSkill {};

static Unit<qoTengjiabing_0, qoTengjiabing_1> tengjiabing{12};
