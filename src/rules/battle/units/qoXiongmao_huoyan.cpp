/*
 * Sets up unit 902 from the shared panda skills. Slot 4 adds the one thing of its own, the buff
 * that PandaHide is to use.
 */
#include "PandaSkills.h"

// The panda of fire, whom blades hardly hurt.

struct qoXiongmao_huoyan_0 : PandaShot {};
struct qoXiongmao_huoyan_1 : PandaRoar {};
struct qoXiongmao_huoyan_2 : PandaWave {};
struct qoXiongmao_huoyan_3 : PandaStorm {};
struct qoXiongmao_huoyan_4 : PandaHide {
    int buffId() override { return BUFF_TYPE_MISC_XIONGMAO_HUO; }
};

static Unit<qoXiongmao_huoyan_0, qoXiongmao_huoyan_1, qoXiongmao_huoyan_2, qoXiongmao_huoyan_3, qoXiongmao_huoyan_4> huoyan{902};
