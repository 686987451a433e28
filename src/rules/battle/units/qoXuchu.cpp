/*
 * Builds unit 1007 from five skills. Slots 0 and 2 hook slot 3, which waits for low HP and then, a
 * single time, puts a free roar and a shield in front of the skill being cast. Slot 4 strikes back
 * at blows on the same condition of HP, and asks for it afresh each time.
 */
#include "AnsweringSkill.h"
#include "kinds.h"
#include <utility>

// The tiger fool stuns and taunts. Below half of his HP he roars once for nothing, gets a second life as a shield, and answers
// every blow.

struct qoXuchu_2 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, -0.1, 0, 3);
    }
    // Kept apart from play so that slot 3 can borrow the roar without running the hook a second
    // time.
    void roar(Cast& cast) {
        cast.charge(getFormationCenterFrontPos(hero->forceType)).start().at(18_f).targetEffects().hitAll().tail().back();
    }
    void play(Cast& cast) override;
};

struct qoXuchu_3 : QuietSkill {
    bool triggered = false;
    void initMy() override { sequenceName = "show"; }
    void actionEx(Cast& cast) {
        // At 50 percent or more the flag is not touched, so the one chance is kept for later.
        if (hero->getHpPercent() >= 50 || std::exchange(triggered, true)) return;
        if (auto* voice = sibling<qoXuchu_2>())
            if (Targets targets = voice->selectTarget(); !targets.empty()) voice->roar(cast.as(*voice, targets));
        // The steps above ran in the name of slot 2, so the cast is turned back to this skill and
        // to himself. With no one to roar at, the shield still comes.
        cast.as(*this, {hero}).start().at(17_f).then([this] { createQiShield(*hero, hero->maxHp + getDamageAbsBase()); }).wait(5_f);
    }
};

// Defined here because the hook needs qoXuchu_3 to be complete.
void qoXuchu_2::play(Cast& cast) { roar(cast.hook<qoXuchu_3>()); }

struct qoXuchu_0 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 200> {
    void initMy() override {
        form = Melee;
        hitFrame = 8_f;
        riseEffectDelayTime = 0.2_s;
        ratio = 0.7;
    }
    void play(Cast& cast) override {
        // A redo does not ask again.
        if (!isQteRedo) cast.hook<qoXuchu_3>();
        qoBaseSkill::play(cast);
    }
};

struct qoXuchu_1 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI> {
    void initMy() override {
        form = Melee;
        hitFrame = 46_f;
        ratio = 2;
    }
};

struct qoXuchu_4 : AnsweringSkill<ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 200>> {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Condition_MaxHp};
        hitFrame = 22_f;
        attackHitDelayTime = 8_f;
        ratio = 0.2;
    }
    void action() override {
        // A blow that is itself a reply gets no answer, or two such fighters could go on forever.
        if (hero->getHpPercent() < 50 && !isReply) playFor(*this);
    }
};

static Unit<qoXuchu_0, qoXuchu_1, qoXuchu_2, qoXuchu_3, qoXuchu_4> xuchu{1007, {.stops = {20, 100}}};
