/*
 * The Dianran state links these slots. Slot 4 lays it, slot 0 hits its bearers critically, slot 1
 * lays it or turns it into Zhuoshao, and slot 2 lays it around an enemy it has killed. Slot 0
 * hooks slots 3 and 4 before its charge, except when it is repeated. In the scripted battle slots
 * 1 and 2 take other targets, sections and effects, and slot 1 also has its own way of playing.
 */
#include "areas.h"
#include "kinds.h"
#include <algorithm>

// He fights with fire: who burns already is hit critically, and scorched. Before a normal attack his ruses play (slots 3 and 4).
// In the scripted first battle his big and his active skill look different.

struct qoZhouyu_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.5;
    }
    void actionEx(Cast& cast) {
        cast.start()
            .at(16_f)
            .then([this] {
                bool outnumbered = enemies().size() > friends().size(), alone = friends().size() == 1;
                if (outnumbered) {
                    calcCure(*hero);
                    createInstantEffect(*hero, skillRecord.targetEffectId);
                }
                // The two flags count as 0 or 1: alone against two gives 0.2 + 1 = 1.2, two
                // against three gives 0.2, and alone against one gives 1.
                if (outnumbered || alone) createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC, 0.2 * outnumbered + alone, 0, 1);
                if (alone) createBuff(*hero, BUFF_TYPE_MISC_ZHOUYU, 0, 0, 3);
            })
            .tail();
    }
};

struct qoZhouyu_4 : qoBaseSkill {
    void initMy() override { aim = {Enemy, Random_1}; }
    void actionEx(Cast& cast) {
        // This selection only decides whether there is anything to do. The target is selected
        // again at frame 16, so it may be a different enemy.
        if (!selectTarget().empty()) cast.start().at(16_f).then([this] { deceive(); }).tail();
    }
    // Reached through the strike in deceive, which falls on a target with 1 Mp or less.
    void onHit(qoHero& target, const Hit&) override { createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI); }
    void deceive() {  // his friends get what the enemy has gathered
        qoHero* wisest = highest(friends(), &qoHero::intelligence);
        if (!wisest) return;
        for (qoHero* target : selectTarget()) {
            createDianranBuff(*target);
            if (target->curMp > 1) giveMp(*wisest, target->curMp);
            else strike(*target);
        }
    }
};

struct qoZhouyu_0 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Default, Row};
        ratio = 0.5;
    }
    bool isViolent(const qoHero& target) override { return target.is(Dianran); }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoZhouyu_3>().hook<qoZhouyu_4>();
        cast.charge(getFormationRowFrontPos(hero->forceType, cast.first().cell)).start().at(9_f).then([this] {
            createInstantEffect(*hero, skillRecord.flyEffectId);
        });
        cast.at(11_f).hitColumn(1).at(14_f).hitColumn(2).at(17_f).hitColumn(3).tail().back();
    }
};

struct qoZhouyu_1 : qoBaseSkill {
    // Filled afresh by each unscripted cast. This skill lights enemies itself and hits in four
    // sections, so without the list a later section could take a fire it had just laid for an old
    // one.
    Targets burning;  // before it began
    int zhuoshaoCount = 0;
    bool scripted() const { return battle().start.script; }
    void initMy() override {
        if (scripted()) {
            aim = {Enemy, Random_1};
            ratio = 3;
            damageSectionCount = landings = 5;
            sequenceName = "skill4";
            setEffects(30080040, 30080041, 1002, 0);
        } else {
            aim = {Enemy, Random_5};
            ratio = 0.8;
            damageSectionCount = 4;
            setEffects(30081010, 0, 1001, 30081011);
        }
    }
    void onHit(qoHero& target, const Hit&) override {
        if (scripted()) return;
        bool burns = target.is(Dianran) && std::ranges::find(burning, &target) != burning.end();
        if (burns) {
            createZhuoshaoBuff(target);
            // Adds 1 only if the target bears the state afterwards, so a buff that did not take
            // hold earns no Mp. A count of 2 brings 40.
            zhuoshaoCount += target.is(Zhuoshao);
        } else createDianranBuff(target);
    }
    void play(Cast& cast) override {
        if (scripted()) return playScripted(cast);
        zhuoshaoCount = 0;
        burning = cast.targets();
        std::erase_if(burning, [](qoHero* target) { return !target->is(Dianran); });
        cast.screen().start().bomb().hitsAt({40_f, 47_f, 53_f, 62_f}).lift().tail().back().then([this] {
            if (zhuoshaoCount > 0) giveMp(*hero, 20 * zhuoshaoCount);
        });
    }
    void playScripted(Cast& cast) {  // five fireballs, at the first five of five selections
        Targets marks = cast.targets();
        // Starts at 1 because the cast's own targets are the first selection; with five landings
        // four more follow.
        for (int selection = 1; selection < landings; selection++)
            for (qoHero* target : selectTarget()) marks.push_back(target);
        cast.screen();
        size_t shot = 0;
        // The index wraps when there are fewer marks than shots: three marks are hit in the order
        // 0, 1, 2, 0, 1. There must be at least one, or the remainder would divide by zero.
        for (Time delay : {18_f, 12_f, 12_f, 12_f, 12_f}) cast.as(*this, {marks[shot++ % marks.size()]}).start().at(delay).shootAll();
        cast.lift().tail(66_f).back();
    }
};

struct qoZhouyu_2 : qoBaseSkill {
    bool killTargeted = false;
    bool scripted() const { return battle().start.script; }
    void initMy() override {
        if (scripted()) {
            aim = {Enemy, Random_5};
            damageSectionCount = 4;
            setEffects(0, 0, 1001, 9020031);
        } else {
            aim = {Enemy, Condition_MinHpPercent};
            setEffects(30081020, 0, 0, 30081021);
        }
    }
    // Once set it stays set for the cast, so a later hit that does not kill cannot undo it; play
    // clears it for the next use.
    void onHit(qoHero&, const Hit& hit) override { killTargeted = killTargeted || hit.killed; }
    void play(Cast& cast) override {
        killTargeted = false;
        if (scripted()) {
            cast.start().at(14_f).then(sweep(*this, 110)).hitsAt({22_f, 31_f, 40_f, 50_f}).tail();
            return;
        }
        qoHero& target = cast.first();
        // The lambda refers to the hero himself and not to the local name, so the last step can
        // still use him after play has returned. The fire spreads only then, when it is known
        // whether a hit has killed.
        cast.charge().start().bomb(getCombatHeroPos(target.forceType, target.cell)).at(8_f).hitAll().tail().back().then([this, &target] {
            if (!killTargeted) return;
            for (qoHero* near : around(target, Ten)) createDianranBuff(*near);
        });
    }
};

static Unit<qoZhouyu_0, qoZhouyu_1, qoZhouyu_2, qoZhouyu_3, qoZhouyu_4> zhouyu{3008};
