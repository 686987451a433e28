/*
 * Slots 0 and 2 hook slot 3, whose actionEx lets bolts fall on enemies one by one ahead of the
 * attack itself. Slot 1 strikes a single target and, if that kills, strikes again over the whole
 * enemy side, with one flag telling the two phases apart. Slot 4 acts at his death: it heals him
 * back to life once and, if he is awake, goes on with slot 1.
 */
#include "kinds.h"

// The general of heaven calls lightning down, and rises once whatever killed him; awake, with his big skill.

struct qoZhangjiao_3 : qoBaseSkill {  // before an attack: from one enemy to the next
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.35;
    }
    // Empty on purpose: the work is done in actionEx, which needs the cast of the skill that hooks
    // it.
    void action() override {}
    void onHit(qoHero& target, const Hit&) override {
        if (hero->isAwake() && isSucceedRate(200)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    void actionEx(Cast& cast) {
        // Awake he skips the roll; otherwise the bolts come one time in five.
        if (!hero->isAwake() && !isSucceedRate(200)) return;
        cast.start().at(30_f);
        // A separate cast part for each target, with 5 frames before each hit, makes the bolts
        // fall in turn instead of all together.
        for (qoHero* target : selectTarget()) cast.as(*this, {target}).targetEffects().wait(5_f).hitAll();
        cast.tail();
    }
};

struct qoZhangjiao_0 : qoBaseSkill {
    void initMy() override {
        form = Magic;
        hitFrame = 10_f;
    }
    // Doubles both parts of the damage, so the ratio goes from 0.7 to 1.4 and a base of 100 to
    // 200. Equal intelligence gives no bonus.
    double factor(const qoHero& target) const { return hero->isAwake() && target.intelligence < hero->intelligence ? 2 : 1; }
    double getDamageRatio(const qoHero& target) const override { return 0.7 * factor(target); }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * factor(target); }
    void onHit(qoHero& target, const Hit&) override {
        if (!isQteRedo && isSucceedRate(200)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoZhangjiao_3>();
        qoBaseSkill::play(cast);
    }
};

struct qoZhangjiao_1 : qoBaseSkill {  // a bolt that bursts over all when it kills
    bool bursts = false;
    void initMy() override { aim = {Enemy, Condition_MinHpPercent}; }
    double getDamageRatio(const qoHero&) const override { return bursts ? 0.5 : 2; }
    void play(Cast& cast) override {
        // Left over from an earlier kill, the flag would weaken the first bolt to 0.5 and make
        // onHit return at once.
        bursts = false;
        cast.screen().start().at(36_f).shootAll().tail().lift();
    }
    void onHit(qoHero& target, const Hit& hit) override {
        // The strikes of the burst come back through onHit too. Stopping here keeps a kill among
        // them from starting another burst, and the burst from stunning.
        if (bursts) return;
        if (hit.killed) burst(selectTarget({Enemy, Random_5}));
        else if (hero->isAwake() && !target.isDie()) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    void burst(const Targets& targets) {
        if (targets.empty()) return;
        // Must be set before the strikes, as getDamageRatio reads it for each of them.
        bursts = true;
        createBombEffect(targets[0]->forceType, getCombatHeroPos(targets[0]->forceType, 5), 40170013);
        for (qoHero* target : targets) strike(*target);
    }
};

struct qoZhangjiao_2 : ControlSkill<BUFF_TYPE_CONTROL_CHENMO> {
    void initMy() override {
        aim = {Enemy, Condition_MaxMp};
        ratio = 1.5;
    }
    void play(Cast& cast) override {
        cast.hook<qoZhangjiao_3>().animate("skill2").riseEffect().targetEffects().wait(25_f).hitAll().tail(25_f);
    }
};

struct qoZhangjiao_4 : DyingSkill {
    void initMy() override {
        ratio = 0.5;
        maxTimeout = 7_s;
        hero->reviveSequence = "skill4";
    }
    // The flag is used up before the cast is tried, so a second death gets false and he stays
    // down.
    bool actionDead() override { return !std::exchange(triggered, true) && playFor(*this); }
    void play(Cast& cast) override {
        cast.idle(false);  // now, while he lies: at the end it would cut off his rising
        // The cure waits until his fall is over, and the big skill comes 0.1 seconds after the
        // cure, when he can act again.
        cast.wait(hero->getDiedDeltaTime()).start().then([this] { calcCure(*hero); }).riseEffect().wait(0.1_s).then([this] {
            if (hero->isAwake()) chain<qoZhangjiao_1>();
        });
    }
};

static Unit<qoZhangjiao_0, qoZhangjiao_1, qoZhangjiao_2, qoZhangjiao_3, qoZhangjiao_4> zhangjiao{4017};
