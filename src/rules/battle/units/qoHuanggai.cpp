/*
 * Slots 0, 1 and 2 lay Chaofeng on those they hit, slot 0 only outside a redo. Slots 0 and 2 also
 * hook slot 4, which turns his lost HP into a short physical damage buff. Awakened, slots 1 and 2
 * take MP as well, and slot 3 locks his last attacker when he dies. Slot 1 ends its own use, once
 * its last bomb has fallen.
 */
#include "kinds.h"

// He draws all blows on himself, and the more he has suffered the harder he strikes.

struct qoHuanggai_4 : QuietSkill {
    void initMy() override { sequenceName = "show"; }
    void actionEx(Cast& cast) {
        if (hero->getHpPercent() == 100) return;
        cast.start()
            .at(15_f)
            .then([this] {
                // Counts lost tenths of HP, doubled at 50% or less while awake. At 40% that is 6 *
                // 2 = 12, so a ratio of 0.36 and 12 times the flat base; not awake it stays 6 and
                // 0.18. Dividing by 10.0 keeps fractions, so 95% still counts as 0.5.
                double lost = (100 - hero->getHpPercent()) / 10.0 * (hero->isAwake() && hero->getHpPercent() <= 50 ? 2 : 1);
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, lost * 0.03, lost * getDamageAbsBase(), 1);
            })
            .tail();
    }
};

struct qoHuanggai_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Random_1};
        hitFrame = 8_f;
        missilePathType = Bezier;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (!isQteRedo) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoHuanggai_4>();
        qoBaseSkill::play(cast);
    }
};

struct qoHuanggai_1 : qoBaseSkill {  // five bombs; wherever they fall, each hurts all
    int fallen = 0;
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.2;
        missilePathType = Bezier;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        // Limited by what the target has: with 3 MP it loses 3, with none the step is skipped.
        // Each bomb strikes all, so this can happen five times in one cast.
        double loss = hero->isAwake() ? std::min(target.curMp, isSucceedRate(500) ? 10.0 : 5.0) : 0;
        if (loss > 0) giveMp(target, -loss);
    }
    void bombard(const Targets& targets) {
        // Needs a non-empty list, since the first target tells which side to bomb. The point only
        // places the explosion; who is hurt depends on the list.
        Point place = getCombatHeroPos(targets[0]->forceType, 5);
        place.x += battle().luck.randomRange(-120, 121);
        place.y += battle().luck.randomRange(-120, 121);
        shoot(
            place,
            [this, targets] {
                for (qoHero* target : targets) {
                    target->resume();
                    strike(*target);
                }
            },
            [this] {
                // The 5 must equal the number of times listed in play: with fewer bombs endUse
                // would never be reached, with more it would come too early.
                if (++fallen == 5) endUse();
            });
    }
    void play(Cast& cast) override {
        fallen = 0;
        cast.screen().start();
        // Each step holds its own copy of the target list, taken while the cast is built, so all
        // five bombs strike the same heroes.
        for (Time when : {29_f, 36_f, 42_f, 48_f, 59_f}) cast.at(when).then([this, targets = cast.targets()] { bombard(targets); });
        cast.tail().lift().back().idle(false).hold();
    }
};

struct qoHuanggai_2 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_1};
        ratio = 2;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        // He gains exactly what is taken: a target with 12 MP loses 12 and he gets 12, never more
        // than 20.
        double stolen = hero->isAwake() ? std::min(target.curMp, 20.0) : 0;
        if (stolen > 0) {
            giveMp(target, -stolen);
            giveMp(*hero, stolen);
        }
    }
    void play(Cast& cast) override { cast.hook<qoHuanggai_4>().start().at(10_f).targetEffects().wait(5_f).hitAll().tail().back(); }
};

struct qoHuanggai_3 : qoBaseSkill {
    void initMy() override {
        form = Death;
        aim = {Enemy, Random_5};
        passiveTriggerType = DeathAttack;
    }
    void onHit(qoHero&, const Hit&) override {
        // The lock goes to whoever struck him last, not to the target of this hit, and is left out
        // if no attacker is recorded.
        if (hero->isAwake() && hero->lastAttacker) createSuodingBuff(*hero->lastAttacker);
    }
};

static Unit<qoHuanggai_0, qoHuanggai_1, qoHuanggai_2, qoHuanggai_3, qoHuanggai_4> huanggai{3012};
