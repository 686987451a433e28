#include "TaoistSkills.h"

// A Taoist who strikes at random and rises once from the dead, full of strength.

struct qoDaoshi_0 : TaoistCharms {};
struct qoDaoshi_1 : TaoistBolts {};
struct qoDaoshi_2 : TaoistRising {
    double secondLife() const override { return hero->maxHp * 0.5; }
};

struct qoDaoshi_3 : qoBaseSkill {
    void initMy() override { passiveTriggerType = Revived; }
    void action() override { hero->addMp(100); }
};

static Unit<qoDaoshi_0, qoDaoshi_1, qoDaoshi_2, qoDaoshi_3> daoshi{24};
