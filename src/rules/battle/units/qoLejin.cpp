/*
 * Slots 0 and 2 hook slot 3 to cure him before they strike, and report their hits to slot 4, which
 * pays for kills. Slot 1 is a heavy stun outside this circle. Once he is awake, Zuzhou links them:
 * slot 0 puts it on, slot 1 takes 20 MP from those who carry it, and slot 4 heals more for killing
 * one.
 */
#include "kinds.h"

// First on the wall: he binds his wounds before he strikes, and every kill heals and strengthens him.

struct qoLejin_3 : QuietSkill {
    void initMy() override {
        ratio = 0.1;
        sequenceName = "show";
    }
    void actionEx(Cast& cast) {
        cast.start()
            .at(13_f)
            .then([this] {
                cure(*hero);
                if (hero->isAwake()) giveMp(*hero, 10);
            })
            .tail();
    }
};

struct qoLejin_4 : QuietSkill {
    void actionKillTarget(const qoHero& target) {
        popupSkillBubble();
        // With maxHp 1000 a kill gives 200, or 300 if he is awake and the dead enemy carried
        // Zuzhou.
        heal(*hero, hero->maxHp * (hero->isAwake() && target.is(Zuzhou) ? 0.3 : 0.2));
        createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0, getDamageAbsBase(), 2);
    }
};

struct LejinSkill : qoBaseSkill {  // slots 0 and 2
    void reward(const Hit& hit) {
        // Does nothing if the hit didn't kill or he has no slot 4, so callers needn't ask.
        if (auto* trophy = sibling<qoLejin_4>(); trophy && hit.killed) trophy->actionKillTarget(hit.target);
    }
};

struct qoLejin_0 : LejinSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Row};
        hitFrame = 12_f;
        riseEffectDelayTime = 8_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        if (isQteRedo) return;
        // Comes before the new Zuzhou, so only one from an earlier blow can bring the larger heal.
        reward(hit);
        if (hero->isAwake()) createZuzhouBuff(target);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoLejin_3>();
        qoBaseSkill::play(cast);
    }
};

struct qoLejin_1 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Condition_MaxForce};
        hitFrame = 50_f;
        ratio = 3;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        if (hero->isAwake() && target.is(Zuzhou)) giveMp(target, -20);
    }
};

struct qoLejin_2 : LejinSkill {
    void initMy() override {
        ratio = 2;
        damageSectionCount = 2;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        // Runs for both sections, but only a hit marked as killed is paid for.
        reward(hit);
        createSuodingBuff(target);
    }
    // Two frames for the two sections of initMy.
    void play(Cast& cast) override { cast.hook<qoLejin_3>().charge().start().targetEffects().hitsAt({13_f, 20_f}).tail().back(); }
};

static Unit<qoLejin_0, qoLejin_1, qoLejin_2, qoLejin_3, qoLejin_4> lejin{1008, {.stops = {30, 40}}};
