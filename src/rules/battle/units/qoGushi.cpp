#include "PoisonerSkills.h"

// A poisoner: whom he has poisoned he hits harder, and suffers less from.

struct qoGushi_0 : PoisonDart {};
struct qoGushi_1 : PoisonCloud {
    void initMy() override {
        PoisonCloud::initMy();
        attackHitDelayTime = 6_f;
    }
};
struct qoGushi_2 : NamedSkill {
    void initMy() override { reduceStep = DamageStep::Poisoner; }
    double reduce(double damage, const Hit& hit) override { return hit.attacker.is(Zhongdu) ? damage * 0.8 : damage; }
};
struct qoGushi_3 : PoisonBreath {};

static Unit<qoGushi_0, qoGushi_1, qoGushi_2, qoGushi_3> gushi{23};
