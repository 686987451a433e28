/*
 * Slots 0, 1 and 2 each hook slot 4 into their casts, and slot 4 acts on the hero's state: below
 * or at 1 in the Xuebao gauge it transforms him a single time, and once he is Mowang it heals him
 * at most once a round. Slot 3 sets the gauge when he is shown, by how many of the cast's targets
 * are Qun; afterwards slot 1's damage and the transformation refill it. Slots 0 and 1 also share
 * KingSkill's lock, which has no effect until he is Mowang.
 */
#include "kinds.h"

// A pool of blood guards him. When it is spent he becomes a demon king, for good.

static void fillPool(qoHero& hero, double blood) {
    // The reference leads to the hero's own gauge, so the write lands there. Whatever exceeds max
    // is lost: 900 of 1000 plus 300 gives 1000.
    Amount& pool = hero.store(Gauge::Xuebao);
    pool.cur = std::min(pool.cur + blood, pool.max);
}

struct qoDongzhuoSP_4 : QuietSkill {
    bool triggered = false;
    int lastRound = 0;
    void initMy() override { aim = {Enemy, Condition_MaxHp}; }
    void actionEx(Cast& cast) {
        // The exchange stands behind the gauge test on purpose: tested first, it would spend the
        // single transformation on a cast made with a full pool.
        if (hero->is(Mowang)) feast(cast);
        else if (hero->store(Gauge::Xuebao).cur <= 1 && !std::exchange(triggered, true)) transform(cast, selectTarget());
    }
    void feast(Cast& cast) {  // once a round
        // The exchange stores this round and hands back the one stored before. In round 3 with 0
        // stored, 0 differs from 3 and he feasts; a second call in round 3 gets 3 back and ends
        // here.
        if (std::exchange(lastRound, battle().round.getCurRound()) == battle().round.getCurRound()) return;
        sequenceName = "win";
        skillDurationTime = 40_f;
        skillRecord.riseEffectId = 0;
        cast.start().at(23_f).then([this] { addHp(*hero, 0.05 * hero->maxHp); }).sound("audio/sound/cure.mp3").tail();
    }
    void transform(Cast& cast, const Targets& targets) {
        if (targets.empty()) return;
        // The steps run after this method has returned, so the target list is captured by copy and
        // not by reference.
        cast.start()
            .at(1.4_s)
            .then([this, targets] {
                for (qoHero* target : targets) drain(*target);
                // This adds a fifth of max to what is left: with a max of 1000 and 1 remaining,
                // the gauge goes to 201.
                fillPool(*hero, hero->store(Gauge::Xuebao).max * 0.2);
            })
            .sound("audio/sound/rise_normal.mp3")
            .at(2_s)
            .then([this] {
                createMowangBuff();
                hero->addExtraPhysicDamageRatio(0.3);
                hero->addExtraMagicDamageRatio(0.3);
                // These bonuses carry no duration and nothing here takes them back; the triggered
                // flag is what keeps them from being added twice.
                hero->addExtraPhysicDamageAbs(getDamageAbsBase());
                hero->addExtraMagicDamageAbs(getDamageAbsBase());
                bubble(PhysicMagicDamageUp, *hero);
            })
            .tail();
    }
    // He is healed by what the target really lost, measured around loseHp. With 5000 max HP he
    // asks for 1000; if the target's HP falls by only 600, he gets 600, and if it doesn't fall,
    // nothing.
    void drain(qoHero& target) {
        double before = target.curHp;
        target.loseHp(hero, 0.2 * hero->maxHp);
        target.playBehitAnimation(skillRecord.hitEffectId, this);
        if (target.curHp < before) addHp(*hero, before - target.curHp);
    }
};

struct KingSkill : qoBaseSkill {
    KingSkill() { maxTimeout = 8_s; }
    void lock(qoHero& target) {
        // Both are needed, the Mowang state and slot 4; without either, the hit leaves no lock.
        if (hero->is(Mowang) && sibling<qoDongzhuoSP_4>()) createSuodingBuff(target);
    }
};

struct qoDongzhuoSP_0 : KingSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.3;
        sequenceName = "skill0";
        skillDurationTime = 127_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        if (isSucceedRate(200)) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
        // Tested before lock is called, so a target pays only for a lock it already carried, not
        // for the one this hit lays. Five such targets give 50 MP.
        if (hasBuff(target, BUFF_TYPE_MISC_SUODING)) giveMp(*hero, 10);
        lock(target);
    }
    void play(Cast& cast) override {
        // A redo leaves slot 4 out, so repeating this skill can neither transform nor feed him.
        if (!isQteRedo) cast.hook<qoDongzhuoSP_4>();
        ForceType side = cast.first().forceType;
        Point front = getCombatHeroPos(side, 2);
        cast.start().move([=] { return Point{front.x + 100 * forward(side), front.y}; }, 25_f).at(59_f).hitAll().tail().back();
    }
};

struct qoDongzhuoSP_1 : KingSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.8;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        // Runs for each hit, so five hits of 200 raise the gauge by 1000, as far as max allows.
        fillPool(*hero, hit.damage);
        lock(target);
    }
    void play(Cast& cast) override {
        cast.screen().hook<qoDongzhuoSP_4>().start().at(40_f).sound("audio/sound/rise_normal.mp3").at(42_f).hitAll().lift().tail().back();
    }
};

struct qoDongzhuoSP_2 : KingSkill {
    bool playFor(qoBaseSkill& source) override {  // a dead friend, or else the weakest
        // The aim set here outlives the search: the delayed step in play calls selectTarget()
        // again and relies on it, so the fallback has to change the field itself.
        aim = {Self, Random_1_Died};
        Targets found = selectTarget();
        if (found.empty()) {
            aim = {Self, Condition_MinHpPercent};
            found = selectTarget();
        }
        Cast* steps = cast(found, source);
        // If cast yields no steps, nothing is played and the caller is told false.
        if (steps) play(*steps);
        return steps;
    }
    void play(Cast& cast) override {
        cast.hook<qoDongzhuoSP_4>()
            .start()
            .at(0.8_s)
            .then([this] {
                for (qoHero* target : selectTarget()) addHp(*target, 0.2 * target->maxHp);
                for (qoHero* target : selectTarget({Self, Random_5})) {
                    // The shield is measured by his own max HP, while the cure above goes by each
                    // target's.
                    createDongzhuoSPShield(*target, 0.1 * hero->maxHp + getDamageAbsBase());
                    giveMp(*target, 30);
                }
            })
            .sound("audio/sound/cure.mp3")
            .tail()
            .back();
    }
};

struct qoDongzhuoSP_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
        hero->showSequence = "skill3";
    }
    void play(Cast& cast) override {
        Targets people = cast.targets();
        // This works on a copy, so the cast keeps its full target list.
        std::erase_if(people, [](qoHero* target) { return !target->isCountryQun(); });
        // The gauge is set, not added to: three Qun heroes give 3/5 of max. With none it starts at
        // 0, which is already low enough for slot 4 to transform him.
        cast.start().then([this, people] { hero->store(Gauge::Xuebao).cur = hero->store(Gauge::Xuebao).max * double(people.size()) / 5; });
        cast.at(13_f)
            .then([this, people] {
                for (qoHero* target : people) createDongzhuoSPShield(*target, 0.1 * hero->maxHp + getDamageAbsBase());
            })
            .tail();
    }
};

static Unit<qoDongzhuoSP_0, qoDongzhuoSP_1, qoDongzhuoSP_2, qoDongzhuoSP_3, qoDongzhuoSP_4> dongzhuoSP{4102};
