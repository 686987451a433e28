/*
 * Critical hits of his friends fill a gauge that slot 3 empties five at a time to raise the
 * critical chance of Shu heroes. The payment comes inside his own skills through the hook, or at
 * once from friendViolent() and turnBegins() while he is idle. Slots 1 and 2 heal: the first
 * strengthens the side's next round, the second levels his HP with one friend before it refreshes
 * both.
 */
#include "kinds.h"
#include <algorithm>
#include <cmath>

// Every critical hit of his side adds to his gauge, and five of them make those of Shu hit harder still. He shares his HP with
// a friend, and makes the next skill of all critical.

struct qoLiubei_3 : qoBaseSkill {
    static constexpr int Price = 5, MostBonuses = 4;
    int triggerCount = 0;
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
        sequenceName = "show";
        skillDurationTime = 35_f;
    }
    void action() override {
        popupSkillBubble();
        triggerAction();
    }
    void triggerAction() {
        // Every payment counts here, the one from action() included. The first four add 0.25 each,
        // 1.0 in all for a hero chosen each time; later ones still cost five and show the bubble,
        // but add nothing.
        triggerCount++;
        hero->energy.addCount(-Price);
        for (qoHero* other : selectTarget()) {
            if (!other->isCountryShu()) continue;
            if (triggerCount <= MostBonuses) {
                other->addExtraViolentPercent(0.25);
                other->addExtraViolentAbs(getDamageAbsBase());
            }
            bubble(ViolentUp, *other);
        }
    }
    void actionEx(Cast& cast) {
        if (hero->energy.count >= Price) cast.start().at(15_f).then([this] { triggerAction(); }).tail();
    }
    void checkImmTrigger() {  // at once, if he has nothing else to do; nobody waits for it
        // While he is playing, the charges stay in the gauge until a skill of his hooks this slot
        // or a later check finds him idle.
        if (hero->energy.count >= Price && !hero->isPlaying()) actionEx(*cast({hero}, *this));
    }
    bool friendViolent() override {
        hero->energy.addCount();
        checkImmTrigger();
        return true;
    }
    void turnBegins(qoHero& whose) override {
        // Heroes with this same skill in the slot, himself included, are left out: their own
        // skills hook it during the turn.
        if (!dynamic_cast<qoLiubei_3*>(whose.skill(slot))) checkImmTrigger();
    }
};

struct qoLiubei_4 : NamedSkill {
    void initMy() override { ratio = 0.15; }
    void action() override { popupSkillBubble(15_f); }
    void actionEx(Cast& cast) {
        if (hero->getHpPercent() <= 50) cast.then([this] { calcCure(*hero); });
    }
};

struct qoLiubei_0 : HelpedSkill<qoLiubei_4> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 9_f;
        riseEffectDelayTime = 3_f;
        hero->energy.visible = true;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (!isQteRedo) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
    void play(Cast& cast) override {
        // Slot 3 may pay out in a redo as well; slot 4 and the control on hit may not.
        qoBaseSkill::play(cast.hook<qoLiubei_3>());
        if (!isQteRedo) cast.hook<qoLiubei_4>();
    }
};

struct qoLiubei_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    void play(Cast& cast) override {
        cast.screen()
            .hook<qoLiubei_3>()
            .start()
            .then([this] { createInstantEffect(*hero, skillRecord.targetEffectId); })
            .at(25_f)
            .targetEffects()
            .each([this](qoHero& target) {
                // The share is taken from his own maxHp, not from that of the target.
                addHp(target, hero->maxHp * 0.1 + getDamageAbsBase());
                createInstantEffect(target, skillRecord.riseEffectId);
                target.setNextRoundViolent();
            })
            .lift()
            .tail(19_f)
            .back();
    }
};

struct qoLiubei_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        setEffects(20010022, 0, 0, 20010021);
    }
    qoHero* partner() const {  // who needs him, or whom he needs
        if (hero->getHpPercent() <= 50) return highest(othersOf(*hero), &qoHero::curHp);
        // The sign is turned so that highest() finds the lowest percentage. At 50% or less the
        // line above picks the friend with most HP instead, who can give him some.
        return highest(othersOf(*hero), [](qoHero* other) { return -other->getHpPercent(); });
    }
    void even(qoHero& other) {
        // Both shares are fixed before either HP changes. With 1000 and 301 the sum is 1301: he
        // goes to 651, the friend to 650. What exceeds a maxHp is lost, and the one who had more
        // gets a negative amount.
        double sum = other.curHp + hero->curHp, half = std::ceil(sum / 2);
        addHp(other, std::min(other.maxHp, sum - half) - other.curHp);
        addHp(*hero, std::min(hero->maxHp, half) - hero->curHp);
        createInstantEffect(other, 20010022);
        createInstantEffect(other, 20010023);
    }
    void refresh(qoHero& target) { target.addHp(hero, target.maxHp * 0.2 + getDamageAbsBase(), false, 1, 20_f); }
    void play(Cast& cast) override {
        cast.hook<qoLiubei_3>()
            .start()
            .targetEffects()
            .at(21_f)
            .then([this] {
                if (qoHero* other = partner()) {
                    // Levelling comes first, so that the 20% of refresh() is added on top for each
                    // and isn't shared out. Without a friend only his own refresh is left.
                    even(*other);
                    refresh(*other);
                }
                refresh(*hero);
            })
            .sound("audio/sound/cure.mp3")
            .tail()
            .back();
    }
};

static Unit<qoLiubei_0, qoLiubei_1, qoLiubei_2, qoLiubei_3, qoLiubei_4> liubei{2001, {.charges = 10}};
