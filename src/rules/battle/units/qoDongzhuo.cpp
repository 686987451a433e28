/*
 * Slot 4 is hooked at the start of the casts of slots 0 and 2, so he may swell before he acts.
 * Slots 0 and 1 hook slot 2 at their end and pass their targets, and it looks among these for
 * somebody charmed. Slot 3 raises the health of Qun friends at the outset and later helps slot 0.
 * Both hooked skills keep their own memory of having run, as they are offered far more often than
 * they may act.
 */
#include "kinds.h"

// A glutton. Worn down he swells up once (slot 4), and where somebody is charmed he eats (slot 2, awake).

struct qoDongzhuo_4 : QuietSkill {
    bool triggered = false;
    void initMy() override { sequenceName = "show"; }
    void actionEx(Cast& cast) {
        // Looks at his health only when a cast hooks it, so he swells with his next action and not
        // at the moment he falls to 30 percent.
        if (triggered || hero->getHpPercent() > 30) return;
        triggered = true;
        cast.start()
            .at(17_f)
            .then([this] {
                // The price in damage is paid only while he is not awake; the larger health comes
                // in both cases.
                if (!hero->isAwake()) {
                    hero->addExtraPhysicDamageRatio(-0.5);
                    hero->addExtraMagicDamageRatio(-0.5);
                    hero->addExtraPhysicDamageAbs(-getDamageAbsBase() / 2);
                    hero->addExtraMagicDamageAbs(-getDamageAbsBase() / 2);
                    bubble(PhysicMagicDamageDown, *hero);
                }
                // addBuffMaxHp is given a share, so the fixed part is divided by his base health
                // first. With a base of 1000 and 100 from the level it is 0.5 + 0.1 = 0.6.
                hero->addBuffMaxHp(hero, 0.5 + getDamageAbsBase() / hero->baseMaxHp);
                bubble(MaxHpUp, *hero, 0.8_s);
            })
            .tail();
    }
};

struct qoDongzhuo_2 : qoBaseSkill {
    int lastRound = 0;
    void initMy() override { aim = {Self, Self}; }
    void eat(Cast& cast) {
        cast.start()
            .at(22_f)
            .then([this] {
                hero->addHp(hero, hero->baseMaxHp * 0.2 + getDamageAbsBase(), false, 1, 0.25_s);
                createCureEffect(*hero);
            })
            .tail()
            .back();
    }
    // Used as a skill of its own it needs nobody charmed and leaves lastRound alone, so he can
    // still eat through a hook in the same round.
    void play(Cast& cast) override { eat(cast.hook<qoDongzhuo_4>()); }
    void actionEx(Cast& cast, const Targets& targets) {
        int round = battle().round.getCurRound();
        // He eats if a target or he himself is charmed, and once a round at most. The round is
        // stored only when that holds, so a cast without charm does not spend it.
        if ((count(targets, Meihuo) > 0 || hero->is(Meihuo)) && std::exchange(lastRound, round) != round) eat(cast);
    }
};

struct qoDongzhuo_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
        ratio = 0.2;
    }
    void action() override {
        if (!hero->isAwake()) return;
        popupSkillBubble();
        for (qoHero* target : selectTarget()) {
            if (!target->isCountryQun()) continue;
            // Every friend gains the same health, a tenth of his, turned into a share of the
            // friend's own base: with 2000 against a base of 1000 it is 0.2, which is 200.
            target->addBuffMaxHp(hero, hero->maxHp * 0.1 / target->baseMaxHp);
            bubble(MaxHpUp, *target);
        }
    }
    void pour(qoHero& target) {
        if (isSucceedRate(100)) createJiuqiDebuff(target);
    }
};

struct qoDongzhuo_0 : HelpedSkill<qoDongzhuo_3> {
    void initMy() override { aim = {Enemy, Random_1}; }
    void onHit(qoHero& target, const Hit&) override {
        if (isQteRedo) return;
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        // Without slot 3 there is no helper, and the blow only taunts.
        if (helper()) helper()->pour(target);
    }
    void play(Cast& cast) override {
        // The order of the hooks is the order of the steps: swelling before he runs up, eating
        // after he is back. A redo gets neither.
        if (!isQteRedo) cast.hook<qoDongzhuo_4>();
        cast.charge().start().at(10_f).hitAll().tail().back();
        if (!isQteRedo && hero->isAwake()) cast.hook<qoDongzhuo_2>(cast.targets());
    }
};

struct qoDongzhuo_1 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
        // Must agree with the three frames given to hitsAt in play: 35, 43 and 53.
        damageSectionCount = 3;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(100)) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
        if (hero->isAwake()) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
    }
    void play(Cast& cast) override {
        cast.screen().start().at(27_f).sound("audio/sound/sunquan_skill1.mp3").hitsAt({35_f, 43_f}).lift().hitsAt({53_f}).tail().back();
        // Comes after the last step, so the meal follows the blows; slot 2 still decides for
        // itself whether there is one.
        if (hero->isAwake()) cast.hook<qoDongzhuo_2>(cast.targets());
    }
};

static Unit<qoDongzhuo_0, qoDongzhuo_1, qoDongzhuo_2, qoDongzhuo_3, qoDongzhuo_4> dongzhuo{4011};
