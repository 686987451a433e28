/*
 * Five slots feed one another through the hero's energy count and his Panlong state. Slot 0 adds a
 * count per hit and chains slot 2 once the energy is full, while slot 1 chains it when one enemy
 * has drawn at least two of its three controls. Slot 2 begins with a throw; the report of that
 * throw starts a second cast, the flight, which strikes its targets one after another and then
 * lets slot 3 coil him. Slots 0, 1 and 2 hook slot 4 ahead of their own steps, so that the raising
 * of a fallen friend can come first.
 */
#include "kinds.h"

// Zhaoyun as a silver dragon. He strikes from front to back and locks whom he hits; three hits, or two controls on one enemy, go on
// with his flight through all of them (slot 2), after which he lies coiled.

struct qoZhaoyunSP_3 : qoBaseSkill {  // strengthens the flight, and lets him coil
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.3;
        passiveTriggerType = InitShow;
    }
    void play(Cast& cast) override { cast.start().at(27_f).sound("audio/sound/rise_normal.mp3").tail().back(); }
    // Called by slot 2 through helper() at the end of the flight; when helper() gives nothing, the
    // flight ends without coiling.
    void coil() {
        popupStringBubble("盘龙");
        playSound("audio/sound/rise_normal.mp3");
        createPanlongBuff();
    }
};

struct qoZhaoyunSP_4 : QuietSkill {  // coiled, he raises one of Shu, once
    // Nothing here sets it back, so this object raises one friend at most.
    bool triggered = false;
    void initMy() override {
        ratio = 0.3;
        skillDurationTime = 50_f;
    }
    void actionEx(Cast& cast) {
        Targets fallen = battle().getHeros(hero->forceType);
        std::erase_if(fallen, [](qoHero* other) { return !other->isDie() || !other->isCountryShu(); });
        // The exchange must stay last: it marks the chance as used, and is reached only when he is
        // coiled and somebody can be raised.
        if (!hero->is(Panlong) || fallen.empty() || std::exchange(triggered, true)) return;
        // The list is not empty here, so the remainder is defined; with three fallen a draw of 7
        // takes index 1.
        cast.as(*this, {fallen[battle().luck.range() % fallen.size()]}).start().at(30_f);
        cast.each([this](qoHero& target) {
                calcCure(target);
                createWudiImmuneShield(target, 1);
            })
            .targetEffects()
            .sound("audio/sound/cure.mp3");
        cast.at(37_f).then([this] { giveMp(*hero, 50); }).tail();
    }
};

struct DragonSkill : qoBaseSkill {  // slots 0, 1 and 2
    DragonSkill() { maxTimeout = 12_s; }
    bool isMustViolent(const qoHero&) override { return hero->is(Panlong) && hero->getHpPercent() < 50; }
    // The wait is as long as the move, so the steps a caller adds afterwards begin when he has
    // arrived. The point is captured by value because the lambda outlives this call.
    void advance(Cast& cast, const char* motion, Point to) {  // before his own lines
        cast.hook<qoZhaoyunSP_4>().animate(motion).move([to] { return to; }, 17_f).wait(17_f).riseEffect();
    }
};

struct qoZhaoyunSP_2 : HelpedSkill<qoZhaoyunSP_3, DragonSkill> {  // a throw at the weakest, then the flight
    // Tells which half of the skill is running. The throw and the flight share this object, and
    // the damage and the sure critical hit both depend on it.
    bool flies = false;
    bool foundExposed = false;  // at the impact: a cripple ends with his death
    void initMy() override {
        aim = {Enemy, Condition_MinHpPercent};
        skillRecord.riseEffectId = 0;
    }
    bool exposed(const qoHero& target) const { return target.is(Canfei) || hasBuff(target, BUFF_TYPE_MISC_SUODING); }
    bool isMustViolent(const qoHero& target) override { return !flies && (DragonSkill::isMustViolent(target) || exposed(target)); }
    // Share and flat part are halved alike: 2 and 100 for the throw become 1 and 50 for each blow
    // of the flight.
    double getDamageRatio(const qoHero& target) const override { return HelpedSkill::getDamageRatio(target) / (flies ? 2 : 1); }
    double getDamageAbs(const qoHero& target) const override { return HelpedSkill::getDamageAbs(target) / (flies ? 2 : 1); }
    void onHit(qoHero& target, const Hit&) override { createSuodingBuff(target); }
    void play(Cast& cast) override {
        flies = false;
        cast.hook<qoZhaoyunSP_4>().start("skill2_1", 3_s).at(41_f).shootAll().tail().back();
    }
    void dealt(const Hit& hit) override {
        if (&hit.skill == this) foundExposed = exposed(hit.target);
    }
    // The order of the tests matters: a dead hero gets nothing, while one who is busy with his big
    // skill still gets the healing but starts no flight. The flight picks its own targets, so the
    // one hit by the throw need not be among them.
    void hited(const Hit& hit) override {
        endUse();
        if (hero->isDie()) return;
        if (foundExposed) addHp(*hero, hit.damage);
        if (hero->isExecBigSkilling()) return;
        if (Cast* flight = cast(selectTarget({Enemy, Random_5}), *srcSkill)) fly(*flight);
    }
    void fly(Cast& cast) {
        constexpr double speed = 2.1;
        flies = true;
        cast.wait(0.5_s);
        // Runs over a copy, because as() gives the cast a new target list in each round.
        for (qoHero* target : Targets(cast.targets())) {
            cast.as(*this, {target}).jump([this, target] { return target->getBeattackPosition(*hero, slot); });
            // The waits shrink with the faster motion: 40 frames become about 19 and 25 about 12,
            // which keeps the blow at the same point of the animation.
            cast.animate("skill2_2", 0, speed).wait(Time(40_f / speed)).hitAll().wait(Time(25_f / speed));
        }
        cast.back()
            .animate("skill2_3")
            .wait(19_f)
            .then([this] {
                if (helper()) helper()->coil();
            })
            .wait(21_f);
    }
};

struct qoZhaoyunSP_0 : DragonSkill {  // along the row in which most stand
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.5;
        hero->energy.visible = true;
    }
    void onHit(qoHero& target, const Hit&) override {
        createSuodingBuff(target);
        hero->energy.addCount();
    }
    // Rows are numbered from 1, hence the subtraction. On a tie the first row wins: 2, 2 and 1
    // targets give row 1.
    static Targets fullestRow(const Targets& heros) {
        Targets rows[3];
        for (qoHero* one : heros) rows[getTargetFormationRow(one->cell) - 1].push_back(one);
        return *std::ranges::max_element(rows, {}, [](const Targets& row) { return row.size(); });
    }
    void play(Cast& cast) override {
        // Has to come before advance, whose goal is worked out from the first target of the chosen
        // row.
        cast.as(*this, fullestRow(cast.targets()));
        advance(cast, "skill0", getFormationLineFristFrontPos(hero->forceType, cast.first().cell));
        cast.wait(16_f).hitColumn(1).wait(3_f).hitColumn(2).wait(3_f).hitColumn(3).wait(28_f).back().then([this] {
            // Without slot 2 the count is not cleared and the energy stays full.
            if (hero->energy.isFull() && sibling<qoZhaoyunSP_2>()) {
                chain<qoZhaoyunSP_2>();
                hero->energy.clearCount();
            }
        });
    }
};

struct qoZhaoyunSP_1 : DragonSkill {
    // One enemy may fill several of these parts. The last two are chosen once in play, the first
    // anew before each column.
    const qoHero *readiest = nullptr, *strongest = nullptr, *wisest = nullptr;
    double damageValue = 0;
    bool triggerSkill2 = false;
    void initMy() override { aim = {Enemy, Random_5}; }
    void onHit(qoHero& target, const Hit& hit) override {
        if (&target == readiest) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
        if (&target == strongest) createControlBuff(target, BUFF_TYPE_CONTROL_MEIHUO);
        if (&target == wisest) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        // Counts the parts an enemy fills and not the controls that took hold: strongest and
        // wisest in one makes 2.
        if ((&target == readiest) + (&target == strongest) + (&target == wisest) >= 2) triggerSkill2 = true;
        // Half of each hit is saved up and paid out at the end if he is coiled; hits of 300 and
        // 500 heal 400.
        damageValue += hit.damage * 0.5;
    }
    void sweep(Cast& cast, int column) {
        // The choice sits in a step of its own so that curMp is read just before the column is
        // struck, not when the cast is put together.
        cast.then([this, targets = cast.targets()] { readiest = highest(targets, &qoHero::curMp); }).hitColumn(column);
    }
    void play(Cast& cast) override {
        damageValue = 0;
        triggerSkill2 = false;
        strongest = highest(cast.targets(), &qoHero::force);
        wisest = highest(cast.targets(), &qoHero::intelligence);
        advance(cast.screen(), "skill1", getFormationCenterFrontPos(hero->forceType));
        cast.sound("audio/sound/vo_male.mp3").wait(40_f);
        for (int column : {1, 2, 3}) sweep(cast.wait(6_f), column);
        cast.wait(25_f)
            .then([this] {
                if (hero->is(Panlong)) addHp(*hero, damageValue);
            })
            .tail(100_f)
            .back()
            .lift()
            .then([this] {
                if (triggerSkill2) chain<qoZhaoyunSP_2>();
            });
    }
};

static Unit<qoZhaoyunSP_0, qoZhaoyunSP_1, qoZhaoyunSP_2, qoZhaoyunSP_3, qoZhaoyunSP_4> zhaoyunSP{2103, {.charges = 3}};
