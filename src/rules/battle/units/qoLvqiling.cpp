/*
 * Slots 0, 1 and 2 share a base that raises both parts of their damage by half against favoured
 * targets, provided she is awake and slot 3 is there. Slot 3 has no code of its own: its presence
 * and its flat amount are what the others ask for. Slot 4 acts only when slot 2 calls it after a
 * kill. What a cast learns from its hits is kept in fields of the skill object, so each play sets
 * them afresh before the hits that use them.
 */
#include "kinds.h"
#include <utility>

// Her father's daughter: she hunts the weakest, drinks from her blows, and strikes again as long as she kills.

struct qoLvqiling_3 : NamedSkill {};  // lets slot 0 drink; awake, all her blows hurt the charmed more

struct qoLvqiling_4 : QuietSkill {
    void actionKillTarget() {
        popupSkillBubble();
        // The flat part comes from this skill's own getDamageAbsBase(), not from slot 2, which
        // makes the call.
        createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.5, getDamageAbsBase(), 2);
    }
};

struct LvqilingSkill : qoBaseSkill {  // slots 0, 1 and 2
    // Charmed targets count for all three slots, those under half HP for slot 0 alone. Slot 0 with
    // its ratio of 0.3 strikes at 0.45 when the target has 49 percent HP, and still at 0.3 when it
    // has exactly 50.
    double factor(const qoHero& target) const {
        bool prey = target.is(Meihuo) || (slot == 0 && target.getHpPercent() < 50);
        return prey && hero->isAwake() && sibling<qoLvqiling_3>() ? 1.5 : 1;
    }
    double getDamageRatio(const qoHero& target) const override { return ratio * factor(target); }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * factor(target); }
};

struct qoLvqiling_0 : LvqilingSkill {
    const qoHero* frailest = nullptr;
    Time delay = 0;  // of the next number over her
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.3;
    }
    // Compares addresses, so just the one enemy picked at the start of the cast is sure to be hit
    // violently, unless mustViolent is set anyway.
    bool isMustViolent(const qoHero& target) override { return mustViolent || &target == frailest; }
    void onHit(qoHero&, const Hit& hit) override {
        auto* blood = sibling<qoLvqiling_3>();
        if (!blood) return;
        // A hit for 1000 gives back 200 plus the flat amount of slot 3. The exchange hands over
        // the present delay and stores one 0.3 s longer, so the numbers of five hits rise at 0,
        // 0.3, 0.6, 0.9 and 1.2 s instead of on top of each other.
        hero->addHp(hero, hit.damage * 0.2 + blood->getDamageAbsBase(), false, 1, std::exchange(delay, delay + 0.3_s));
        createCureEffect(*hero);
    }
    // Locks the first enemy in line who is neither locked nor immune to debuffs, then stops. With
    // nobody left to lock it does nothing.
    void lockOne() {
        for (qoHero* enemy : enemies())
            if (!hasBuff(*enemy, BUFF_TYPE_MISC_SUODING) && !enemy->is(ImmuneDebuff)) return createSuodingBuff(*enemy);
    }
    void play(Cast& cast) override {
        cast.charge(getFormationRowFrontPos(hero->forceType, cast.first().cell)).start().at(7_f);
        cast.then([this, targets = cast.targets()] {
                // Must come before hitAll, since the hits ask isMustViolent and onHit moves the
                // delay on. front() needs at least one target.
                frailest = weakest(targets, 1).front();
                delay = 0;
            })
            .hitAll()
            .then([this] {
                // One try for each friend of Qun: three of them lock up to three enemies.
                for (qoHero* other : friends())
                    if (hero->isAwake() && other->isCountryQun()) lockOne();
            })
            .tail()
            .back();
    }
};

struct qoLvqiling_1 : LvqilingSkill {
    double damageValue = 0;
    void initMy() override { aim = {Enemy, Random_5}; }
    void onHit(qoHero&, const Hit& hit) override { damageValue += hit.damage; }
    void play(Cast& cast) override {
        // The sum outlives the cast, so without this the old damage would be healed again.
        damageValue = 0;
        cast.screen()
            .start()
            .at(25_f)
            .bomb()
            .sound("audio/sound/bomb_2.mp3")
            .wait(10_f)
            .hitAll()
            .then([this] {
                // Hits of 400 and 600 heal her by 500.
                if (damageValue > 0) heal(*hero, damageValue * 0.5);
                if (!hero->isAwake()) return;
                // Picks among the survivors of this cast; when all have fallen the loop has
                // nothing to do.
                for (qoHero* weak : weakest(living(hurtList), 1)) createControlBuff(*weak, BUFF_TYPE_CONTROL_MEIHUO);
            })
            .tail()
            .lift()
            .back();
    }
};

struct qoLvqiling_2 : LvqilingSkill {
    bool killTarget = false;
    void initMy() override {
        form = Magic;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 9_f;
        attackHitDelayTime = 10_f;
        ratio = 1.5;
        maxTimeout = 9_s;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        if (isSucceedRate(500)) createControlBuff(target, BUFF_TYPE_CONTROL_MEIHUO);
        // One kill is enough, and later hits can't undo it.
        killTarget = killTarget || hit.killed;
    }
    void after() {
        // playFor starts a new cast, whose play clears killTarget, so the chain ends with the
        // first cast that kills nobody. A kill without slot 4 brings neither the repeat nor the
        // friend's buff.
        if (auto* hunt = sibling<qoLvqiling_4>(); hunt && killTarget) {
            hunt->actionKillTarget();
            playFor(*this);
        } else if (qoHero* strongest = highest(friends(), &qoHero::force); strongest && !killTarget && hero->isAwake())
            createBuff(*strongest, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.3, 0, 2);
    }
    void play(Cast& cast) override {
        killTarget = false;
        qoBaseSkill::play(cast);
        // Queued behind the steps of the base class, because killTarget is settled only by their
        // hits.
        cast.then([this] { after(); });
    }
};

static Unit<qoLvqiling_0, qoLvqiling_1, qoLvqiling_2, qoLvqiling_3, qoLvqiling_4> lvqiling{4021};
