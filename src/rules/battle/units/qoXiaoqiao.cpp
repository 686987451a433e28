/*
 * Builds unit 3015 from five skills, several of which do more once she is awake. Slot 0 lays the
 * melody on a friend, and slot 2 reuses it after healing. Slot 1 strikes three times and silences,
 * slot 3 answers a blow with buffs, and slot 4 runs as she dies, curing her side and draining the
 * enemy's MP.
 */
#include "kinds.h"
#include <utility>

// Her melody waits on a friend and heals him when he is hit. She rallies her side whenever she is hurt, and when she dies.

struct qoXiaoqiao_0 : qoBaseSkill {
    void initMy() override { aim = {Self, Condition_MinHpPercent}; }
    void serenade(qoHero& target) { createBuff(target, BUFF_TYPE_MISC_QINYIN, hero->magicAttack * 0.5 + getDamageAbsBase(), 0, 30); }
    void play(Cast& cast) override {
        if (hero->isAwake()) {  // for one more
            // Two are drawn so that one is left if the first target is among them. If neither is,
            // the front one of the two joins.
            Targets others = selectTarget({Self, Random_2});
            std::erase(others, &cast.first());
            if (!others.empty()) cast.as(*this, {&cast.first(), others.front()});
        }
        cast.start().at(10_f).targetEffects().each([this](qoHero& target) { serenade(target); }).tail();
    }
};

struct qoXiaoqiao_1 : qoBaseSkill {
    Targets hurt;  // by the present strike
    void initMy() override {
        aim = {Enemy, Random_5};
        sequenceName = "skill2";
    }
    void onHit(qoHero& target, const Hit&) override { hurt.push_back(&target); }
    void hushKeenest() {
        // Emptying the list as it is read makes each strike judge only those it hit itself. This
        // happens before the test for being awake, so nothing piles up otherwise. Of those still
        // alive, the one with most MP is chosen.
        qoHero* keenest = highest(living(std::exchange(hurt, {})), &qoHero::curMp);
        if (keenest && hero->isAwake()) createControlBuff(*keenest, BUFF_TYPE_CONTROL_CHENMO);
    }
    void play(Cast& cast) override {
        // What an earlier use left behind must not be taken for hits of this one.
        hurt.clear();
        cast.screen().start();
        // The choice is queued right behind each strike, when onHit has filled the list.
        for (Time when : {12_f, 31_f}) cast.at(when).hitAll().then([this] { hushKeenest(); });
        cast.at(43_f)
            .hitAll([this](qoHero& target, const Hit& hit) {
                // The third strike rolls for each target by itself instead of picking one, and a
                // hit without damage cannot silence.
                if (hit.damage > 0 && isSucceedRate(300)) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
            })
            .tail()
            .lift()
            .back();
    }
};

struct qoXiaoqiao_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.7;
        sequenceName = "skill1";
    }
    void play(Cast& cast) override {
        cast.start()
            .at(13_f)
            .targetEffects()
            .each([this](qoHero& target) {
                calcCure(target);
                giveMp(target, 20);
                // Called on slot 0, so the melody's strength comes from that skill's base amount
                // and not from this one's.
                if (hero->isAwake()) sibling<qoXiaoqiao_0>()->serenade(target);
            })
            .tail();
    }
};

struct qoXiaoqiao_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = Beattacked;
        sequenceName = "show";
    }
    void play(Cast& cast) override {
        cast.start()
            .then([this] {
                qoHero* attacker = hero->lastAttacker;
                // Looked up when the step runs, not when the skill was triggered, for the attacker
                // may have died since. One who fights with magic is spared.
                if (hero->isAwake() && attacker && !attacker->isDie() && attacker->attackType == EAttackType::Physic)
                    createBuff(*attacker, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, -0.3, 0, 2);
            })
            .each([this](qoHero& target) { createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 0.2, getDamageAbsBase(), 1); })
            .wait(25_f)
            .back();
    }
};

struct qoXiaoqiao_4 : DyingSkill {
    void initMy() override { ratio = 0.8; }
    void play(Cast& cast) override {
        cast.start()
            .at(hitFrame)
            .then([this] {
                for (qoHero* other : othersOf(*hero)) cure(*other);
                // A fixed 100 from each, unlike a drain that follows the size of the bar.
                for (qoHero* enemy : enemies()) giveMp(*enemy, -100);
            })
            .tail();
    }
};

static Unit<qoXiaoqiao_0, qoXiaoqiao_1, qoXiaoqiao_2, qoXiaoqiao_3, qoXiaoqiao_4> xiaoqiao{3015};
