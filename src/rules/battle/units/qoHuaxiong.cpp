/*
 * Slots 0, 1 and 2 are melee strikes built on HuaxiongSkill, which adds the figures of slot 4
 * against intelligence heroes. Before slots 0 and 2 strike, it also calls brace() of slot 3, whose
 * buff depends on his HP at that moment. Slots 3 and 4 may be absent, and the strikes then go on
 * without them.
 */
#include "kinds.h"

// He hates clever heads (slot 4). While he is strong he strikes harder, later he covers himself (slot 3).

struct qoHuaxiong_4 : NamedSkill {
    void initMy() override { ratio = 0.2; }
};

struct qoHuaxiong_3 : QuietSkill {
    void brace() {
        popupSkillBubble();
        // At exactly 50% he already covers himself. The attack buff is given for 1, the defence
        // for 2.
        if (hero->getHpPercent() > 50) createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 0.2, getDamageAbsBase(), 1);
        else createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSICMAGIC, 0.2, getDamageAbsBase(), 2);
    }
};

struct HuaxiongSkill : qoBaseSkill {
    HuaxiongSkill() { form = Melee; }
    // Null means either that the target is no intelligence hero or that he lacks slot 4; both
    // callers then add 0. Slot 0 strikes such a hero with 0.5 + 0.2 = 0.7.
    const qoHuaxiong_4* hate(const qoHero& target) const { return target.isIntelligenceHero() ? sibling<qoHuaxiong_4>() : nullptr; }
    double getDamageRatio(const qoHero& target) const override { return ratio + (hate(target) ? hate(target)->ratio : 0); }
    double getDamageAbs(const qoHero& target) const override {
        return getDamageAbsBase() + (hate(target) ? hate(target)->getDamageAbsBase() : 0);
    }
    void play(Cast& cast) override {
        // Runs at once, before the strike is laid out, so the buff is there when the blow lands.
        // Slot 1 and redos go without it.
        if (auto* braced = sibling<qoHuaxiong_3>(); braced && slot != 1 && !isQteRedo) braced->brace();
        qoBaseSkill::play(cast);
    }
};

struct qoHuaxiong_0 : HuaxiongSkill {
    void initMy() override {
        aim = {Enemy, Default, Column};
        hitFrame = 8_f;
        riseEffectDelayTime = 5_f;
        ratio = 0.5;
    }
};
struct qoHuaxiong_1 : HuaxiongSkill {
    void initMy() override {
        aim = {Enemy, Default, Column};
        hitFrame = 31_f;
        ratio = 0.5;
    }
};
struct qoHuaxiong_2 : HuaxiongSkill {
    void initMy() override { hitFrame = 17_f; }
    void onHit(qoHero& target, const Hit&) override { createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI); }
};

static Unit<qoHuaxiong_0, qoHuaxiong_1, qoHuaxiong_2, qoHuaxiong_3, qoHuaxiong_4> huaxiong{4018, {.stops = {10, 50, 10}}};
