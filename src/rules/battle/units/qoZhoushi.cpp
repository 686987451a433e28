#include "kinds.h"

// The widow of Wancheng may charm who has most HP, and rises once from the dead.

struct qoZhoushi_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 15_f;
    }
};
struct qoZhoushi_1 : ControlSkill<BUFF_TYPE_CONTROL_MEIHUO, 500> {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MaxHp};
        hitFrame = 25_f;
        ratio = 2;
    }
};
struct qoZhoushi_2 : RisingSkill {};

static Unit<qoZhoushi_0, qoZhoushi_1, qoZhoushi_2> zhoushi{4023};
