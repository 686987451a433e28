#include "PandaSkills.h"

// The panda of qigong, whom magic hardly hurts. No immunity holds against his storm.

struct qoXiongmao_qigong_0 : PandaShot {};
struct qoXiongmao_qigong_1 : PandaRoar {};
struct qoXiongmao_qigong_2 : PandaWave {};
struct qoXiongmao_qigong_3 : PandaStorm {
    bool canClearImmuneShield(const qoHero&) override { return true; }
};
struct qoXiongmao_qigong_4 : PandaHide {
    int buffId() override { return BUFF_TYPE_MISC_XIONGMAO_BIN; }
};

static Unit<qoXiongmao_qigong_0, qoXiongmao_qigong_1, qoXiongmao_qigong_2, qoXiongmao_qigong_3, qoXiongmao_qigong_4> qigong{901};
