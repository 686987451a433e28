#include "kinds.h"

// A ballista, whose bolts rake a row or a column and may cripple.

struct qoNupao_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 13_f;
        missilePathType = Bezier;
    }
};
struct qoNupao_1 : ControlSkill<BUFF_TYPE_CONTROL_CANFEI, 200> {
    void initMy() override {
        form = Missile;
        hitFrame = 27_f;
        missilePathType = Bezier;
    }
    void action() override {
        aim.area = isSucceedRate(500) ? Column : Row;
        playFor(*this);
    }
};

static Unit<qoNupao_0, qoNupao_1> nupao{16};
