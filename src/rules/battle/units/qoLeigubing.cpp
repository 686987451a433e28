#include "kinds.h"

// A drummer, whose beat gives his side MP.

struct qoLeigubing_0 : qoBaseSkill {
    void initMy() override {
        form = Magic;
        hitFrame = 11_f;
    }
};
struct qoLeigubing_1 : DrumSkill {};

static Unit<qoLeigubing_0, qoLeigubing_1> leigubing{7};
