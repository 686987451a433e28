/*
 * Slots 0, 1 and 2 share one action: a cast on himself first runs slot 3, which restores a hero of
 * Wei, and only then does playFor choose targets and build the real attack. Slot 0 may go on with
 * slot 2, which steals MP and heals him. Slot 1 counts its uses in his energy gauge and adds a
 * throw when the gauge is about to fill. Slot 4 stands apart, lessening the damage he takes and
 * answering once a round.
 */
#include "kinds.h"

// Zhangliao at the ford. Before each skill he restores a hero of Wei, and every third big skill cuts an enemy down to a tenth.

struct qoZhangliaoSP_3 : QuietSkill {  // one with a debuff first, and anybody before himself
    void initMy() override {
        aim = {Self, Random_5};
        ratio = 0.2;
    }
    // Narrows the list step by step: heroes of Wei, then the afflicted if there are any, then
    // others before himself. He stays only when he is the last one left, for instance as the sole
    // afflicted hero. With nobody of Wei it returns null.
    qoHero* choose() {
        Targets wei = selectTarget();
        std::erase_if(wei, [](qoHero* other) { return !other->isCountryWei(); });
        auto afflicted = [this](qoHero* other) { return battle().buffs.heroHasDebuffThisRound(*other); };
        if (std::ranges::any_of(wei, afflicted)) std::erase_if(wei, [&](qoHero* other) { return !afflicted(other); });
        if (wei.size() > 1) std::erase(wei, hero);
        // The empty case must be caught first, as it would divide by zero.
        return wei.empty() ? nullptr : wei[battle().luck.range() % wei.size()];
    }
    void restore(qoHero& target) {
        giveMp(target, 20);
        battle().buffs.removeHeroAllDebuff(target);
        calcCure(target);
        // When he is the patient himself he has already had his share; without this test he would
        // get MP and cure twice.
        if (&target != hero) {
            createInstantEffect(target, 2003);
            giveMp(*hero, 20);
            calcCure(*hero);
        }
    }
    void actionEx(Cast& cast) {
        // The patient is chosen while the cast is built; without one no step is added and the
        // attack simply follows.
        if (qoHero* target = choose())
            cast.start().at(20_f).then([this, target] { restore(*target); }).sound("audio/sound/rise_normal.mp3").tail();
    }
};

struct ZhangliaoSPSkill : qoBaseSkill {
    ZhangliaoSPSkill() { maxTimeout = 9_s; }
    void action() override {  // he aims afterwards: it may free him of a taunt
        // A redo goes straight to the attack and restores nobody.
        if (isQteRedo) playFor(*this);
        else cast({hero}, *this)->hook<qoZhangliaoSP_3>().then([this] { playFor(*this); });
    }
    void leap(Cast& cast) {
        // The place is asked for when the step runs, so it fits where the target stands by then.
        // The reference is to the hero, not to the cast.
        cast.move([this, &target = cast.first()] { return target.getBeattackPosition(*hero, slot); }, 20_f);
    }
    void stealMp(qoHero& target, double most) {
        // He gains just what the target loses: of 15 MP a theft of 20 takes 15, and with none left
        // nothing happens.
        double mp = std::min(target.curMp, most);
        if (mp > 0) {
            giveMp(target, -mp);
            giveMp(*hero, mp);
        }
    }
};

struct qoZhangliaoSP_2 : ZhangliaoSPSkill {
    void initMy() override {
        aim = {Enemy, Condition_MaxMp};
        ratio = 2;
        skillRecord.hitEffectId = 123003;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        stealMp(target, 20);
        addHp(*hero, hit.damage);
    }
    bool playFor(qoBaseSkill& source) override {
        // Before the base class looks for targets, so that debuffs which steer his aim no longer
        // count.
        battle().buffs.removeHeroAllDebuff(*hero);
        return qoBaseSkill::playFor(source);
    }
    void play(Cast& cast) override {
        leap(cast.start().at(40_f));
        cast.at(76_f).hitAll().tail().back();
    }
};

struct qoZhangliaoSP_0 : ZhangliaoSPSkill {  // against the locked and the cursed it goes on with slot 2
    bool triggerSkill2 = false;
    void initMy() override { aim = {Enemy, Condition_MaxHp}; }
    void onHit(qoHero& target, const Hit&) override { createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG); }
    void play(Cast& cast) override {
        leap(cast.start("skill0", skillDurationTime));
        cast.at(37_f).hitAll([this](qoHero& target, const Hit&) {
            // Either buff is enough.
            triggerSkill2 = hasBuff(target, BUFF_TYPE_MISC_SUODING) || target.is(Zuzhou);
        });
        // The flag is known only once the blow has landed, so it is read in a step, and after he
        // is back in his place.
        cast.tail().back().then([this] {
            if (triggerSkill2) chain<qoZhangliaoSP_2>();
        });
    }
};

struct qoZhangliaoSP_1 : ZhangliaoSPSkill {
    bool second = false;        // the throw after every third blow
    // Carries the decision from getDamageAbs to onHit, where the target's HP has already dropped
    // and cuts could answer differently. Mutable because getDamageAbs is const.
    mutable bool ytqj = false;  // it has cut him down
    void initMy() override { hero->energy.visible = true; }
    // The target must have less HP than he has and still more than a tenth of its own maximum;
    // otherwise the throw deals ordinary damage.
    bool cuts(const qoHero& target) const { return second && target.curHp < hero->curHp && target.getHpPercent() > 10; }
    // A violent hit would spoil the exact amount of the cut.
    bool noViolent(const qoHero& target) override { return cuts(target); }
    // In a cut the whole damage comes from getDamageAbs, so the ratio has to be 0.
    double getDamageRatio(const qoHero& target) const override { return cuts(target) ? 0 : 3; }
    double getDamageAbs(const qoHero& target) const override {
        ytqj = cuts(target);
        // With 600 of 1000 HP left the cut is 600 - 100 = 500, which leaves the tenth. At least 1
        // is dealt.
        return ytqj ? std::max(target.curHp - target.maxHp * 0.1, 1.0) : getDamageAbsBase();
    }
    void onHit(qoHero& target, const Hit&) override {
        if (ytqj) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    // Blow and throw differ in aim and effects. Each use starts as a blow again, because action
    // calls this with false.
    void prepare(bool throws) {
        second = throws;
        aim = {Enemy, throws ? Condition_MaxPhyAttack : Condition_MaxHp};
        setEffects(throws ? 11020011 : 11020010, skillRecord.flyEffectId, throws ? 11020013 : 11020001, 0);
    }
    void readyThrow() {
        hero->energy.clearCount();
        prepare(true);
        if (selectTarget().empty()) cast({hero}, *this);  // nobody is left: a cast without steps ends the use
    }
    void action() override {
        prepare(false);
        ZhangliaoSPSkill::action();
    }
    void play(Cast& cast) override {
        leap(cast.screen().then([this] { hero->energy.addCount(); }).start("skill1_1", 85_f));
        cast.at(60_f).hitAll().tail().back();
        // The step that adds this use to the gauge hasn't run yet while the cast is built, hence
        // the + 1: with a maximum of 3, a count of 2 brings the throw and a count of 1 doesn't.
        if (hero->energy.count + 1 >= hero->energy.maxCount) {
            // readyThrow must come before aimAgain, which would otherwise choose by the aim of the
            // blow.
            cast.then([this] { readyThrow(); }).aimAgain();
            cast.start("skill1_2", 50_f).at(33_f).sound("audio/sound/vo_male.mp3").shootAll().tail();
        }
        cast.lift();
    }
};

struct qoZhangliaoSP_4 : ZhangliaoSPSkill {  // softens every blow, and answers one a round
    int lastRound = 0;
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.3;
        passiveTriggerType = Beattacked;
        reduceStep = DamageStep::ZhangliaoSP;
    }
    double reduce(double damage, const Hit& hit) override {
        bubble(JianMian, *hero);
        return lessened(damage, hit, *this);
    }
    void action() override {
        int round = battle().round.getCurRound();
        // The first call in a round stores its number; further hits in that round find it equal
        // and get no answer.
        if (std::exchange(lastRound, round) != round) playFor(*this);
    }
    void play(Cast& cast) override {
        cast.start()
            .at(44_f)
            .then([this] {
                // Looked up when the step runs, 44 frames after the start, so it is checked here
                // and not in action.
                if (!hero->lastAttacker) return;
                stealMp(*hero->lastAttacker, 10);
                if (isSucceedRate(300)) createControlBuff(*hero->lastAttacker, BUFF_TYPE_CONTROL_CHENMO);
            })
            .sound("audio/sound/vo_male.mp3")
            .tail();
    }
};

static Unit<qoZhangliaoSP_0, qoZhangliaoSP_1, qoZhangliaoSP_2, qoZhangliaoSP_3, qoZhangliaoSP_4> zhangliaoSP{
    1102, {.charges = 3, .stops = {100, 100, 60}}};
