/*
 * Five skills turn on two buffs: the mark BAOFENG, which slots 0 and 2 lay on enemies, and BAWANG,
 * which slot 3 gives the hero himself. Slots 0, 1 and 2 hook slot 3 in ahead of their own steps,
 * and slot 3 also answers blows through its own action. The marks then feed the attacks: slot 0
 * hits the marked harder, slot 1 adds a shot for each, and slot 2 uses them up.
 */
#include "kinds.h"

// The little conqueror marks enemies with his storm and profits by it. In danger he becomes the overlord, whom nothing bad touches.

struct qoSunce_3 : qoBaseSkill {  // when he is hit, or before any of his skills
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = Beattacked;
        sequenceName = "show";
    }
    // Below half HP or taunted, and not while the buff still holds, so it can't be renewed early.
    // action asks before playFor, and actionEx asks again, because the hook from the other skills
    // doesn't pass through action.
    bool isCanTrigger() const {
        return !hero->isDie() && !hasBuff(*hero, BUFF_TYPE_MISC_BAWANG) && (hero->getHpPercent() < 50 || hero->isChaofeng());
    }
    void action() override {
        if (isCanTrigger()) playFor(*this);
    }
    void play(Cast& cast) override {
        actionEx(cast);
        cast.back();
    }
    void actionEx(Cast& cast) {
        if (!isCanTrigger()) return;
        cast.start()
            .sound("audio/sound/rise_normal.mp3")
            .at(14_f)
            .then([this] {
                battle().buffs.removeHeroAllDebuff(*hero);
                createBuff(*hero, BUFF_TYPE_MISC_BAWANG, 0.3, getDamageAbsBase(), 1000);
            })
            .tail();
    }
};

struct qoSunce_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 6_f;
    }
    double getDamageRatio(const qoHero& target) const override { return target.is(Baofeng) ? 1.5 : 1; }
    // The base amount is scaled too: 100 becomes 150 against a marked enemy.
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * getDamageRatio(target); }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(500)) createBaofengDebuff(target);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoSunce_3>();
        qoBaseSkill::play(cast);
        if (!isQteRedo && hasBuff(*hero, BUFF_TYPE_MISC_BAWANG) && isSucceedRate(300)) qoBaseSkill::play(cast);
    }
};

struct qoSunce_1 : HelpedSkill<qoSunce_0, VolleySkill> {  // one spear, and another for every marked enemy
    Targets targetList;
    void initMy() override {
        aim = {Enemy, Condition_MaxForce};
        ratio = 0.5;
        maxTimeout = 8_s;
        skillDurationTime = hero->getAnimDuration(sequenceName) + 0.2_s;
    }
    Targets marks(size_t) override { return targetList; }
    void rest(Cast& cast) override { cast.wait(10_f).tail(int(shots.size()) * 10_f); }
    void play(Cast& cast) override {
        targetList = cast.targets();
        shots.clear();
        // Shot 0 is his own, so two marked enemies give three shots, at 26, 36 and 46 frames. The
        // list is cleared first because it outlives the cast.
        for (int shot = 0; shot <= count(enemies(), Baofeng); shot++) shots.push_back(26_f + shot * 10_f);
        VolleySkill::play(cast.hook<qoSunce_3>());
    }
};

struct qoSunce_2 : qoBaseSkill {  // marks, or lets a mark burst
    bool detonates = false;
    void initMy() override { ratio = 1.5; }
    void onHit(qoHero& target, const Hit&) override {
        if (!detonates) return createBaofengDebuff(target);
        removeBuff(target, BUFF_TYPE_MISC_BAOFENG);
        createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    void play(Cast& cast) override {
        // One choice for the whole cast, made before the hits that read it: with two of three
        // targets marked, 2 is not 3, so the hits lay marks and none bursts.
        detonates = count(cast.targets(), Baofeng) == int(cast.targets().size());
        cast.hook<qoSunce_3>().start().at(15_f);
        if (detonates) cast.bomb();
        else cast.targetEffects().sound("audio/sound/bomb_2.mp3");
        cast.wait(2_f).hitAll().tail();
    }
};

struct qoSunce_4 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI> {
    void initMy() override {
        form = Death;
        aim = {Enemy, Condition_MaxForce};
        passiveTriggerType = DeathAttack;
    }
    void play(Cast& cast) override { qoBaseSkill::play(cast.targetEffects()); }
};

static Unit<qoSunce_0, qoSunce_1, qoSunce_2, qoSunce_3, qoSunce_4> sunce{3003};
