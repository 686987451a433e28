#include "kinds.h"

// He wears his lord's red cap: his big skill gives the whole side MP, and with slot 2 his attack may silence.

struct qoZumao_2 : NamedSkill {
    void initMy() override { ratio = 0.2; }
};

struct qoZumao_0 : HelpedSkill<qoZumao_2> {
    void initMy() override {
        form = Magic;
        hitFrame = 11_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (helper() && isSucceedRate(100)) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
    }
};

struct qoZumao_1 : DrumSkill {};

static Unit<qoZumao_0, qoZumao_1, qoZumao_2> zumao{3022};
