#include "kinds.h"

// A dancer who may charm the strongest, and rises once from the dead.

struct qoWuji_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 15_f;
    }
};
struct qoWuji_1 : ControlSkill<BUFF_TYPE_CONTROL_MEIHUO, 500> {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MaxHp};
        hitFrame = 25_f;
        ratio = 2;
    }
};
struct qoWuji_2 : RisingSkill {
    double secondLife() const override { return hero->maxHp * 0.5; }
};

static Unit<qoWuji_0, qoWuji_1, qoWuji_2> wuji{14};
