/*
 * Builds unit 1009 from five skills around one shield. Each way of handing it out goes through
 * arm, which also tells slot 4 of the receiver that he has it. Slot 4 gives the first one at the
 * start, then compares that note with the present state after each blow, and charges when the
 * shield has gone. Slot 0 may renew it and lead on to slot 2.
 */
#include "kinds.h"
#include <utility>

// He hands out mail worth a tenth of his HP, which the taunted hurt but half, and rides at whoever breaks his own.

struct XuhuangSkill : qoBaseSkill {
    bool armoured() const { return hasBuff(*hero, BUFF_TYPE_SHIELD_PHYSICMAGIC_XUHUANG); }
    // Defined further down, as it needs the whole of qoXuhuang_4.
    void arm(qoHero& target);
};

struct qoXuhuang_4 : XuhuangSkill {
    bool lastHasXuHuangShield = false;
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
        sequenceName = "phyattack";
    }
    void action() override {
        // The first call is the one at the start: it arms him and changes the trigger, so that
        // from then on this skill answers blows.
        if (std::exchange(passiveTriggerType, Beattacked) == InitShow) return arm(*hero);
        // Noted true and now bare means broken. The exchange stores the new state, so the next
        // blow finds false and does not set him off again.
        bool broken = std::exchange(lastHasXuHuangShield, armoured()) && !armoured();
        qoHero* attacker = livingAttacker(*hero);
        if (!broken || !attacker) return;
        Point before = attacker->getBeattackPosition(*hero, 0);
        cast({attacker}, *this)
            ->charge(before)
            .start(0.4_s)
            .at(15_f)
            .then([this] {
                // Asked for once more, because by the time the charge lands the attacker may be
                // dead or another.
                if (qoHero* latest = livingAttacker(*hero)) strike(*latest);
            })
            .tail()
            .back();
    }
};

void XuhuangSkill::arm(qoHero& target) {
    // A tenth of the giver's max HP, whoever receives it: 200 from 2000.
    createXuhuangShield(target, hero->maxHp * 0.1);
    // The cast yields null for a friend whose slot 4 is another skill, and then there is nothing
    // to note.
    if (auto* watch = dynamic_cast<qoXuhuang_4*>(target.skill(4))) watch->lastHasXuHuangShield = true;
}

struct qoXuhuang_2 : XuhuangSkill {  // if he still has his own, a friend gets one too
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override {
        cast.start()
            .at(13_f)
            .then([this] {
                // Must come before he arms himself below, or the test would hold every time.
                if (armoured())
                    for (qoHero* other : selectTarget({Self, Random_1_EXCLUDESELF})) arm(*other);
                arm(*hero);
                addHp(*hero, hero->physicAttack + getDamageAbsBase());
            })
            .wait(0.1_s)
            .back();
    }
};

struct qoXuhuang_3 : NamedSkill {  // strengthens slot 0, and lets it lead to slot 2
    void initMy() override { ratio = 0.2; }
};

struct qoXuhuang_0 : HelpedSkill<qoXuhuang_3, XuhuangSkill> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 15_f;
        riseEffectDelayTime = 0.4_s;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        // A redo taunts, but gives no new shield and starts no chain.
        if (isQteRedo) return;
        if (isSucceedRate(200)) arm(*hero);
        // The roll comes last, so it is made only if both slot 3 and slot 2 are there.
        if (helper() && sibling<qoXuhuang_2>() && isSucceedRate(100)) {
            helper()->popupSkillBubble();
            chain<qoXuhuang_2>();
        }
    }
};

struct qoXuhuang_1 : XuhuangSkill {
    void initMy() override { aim = {Self, Random_5}; }
    void play(Cast& cast) override {
        // The cure is his alone and given once, while the shields go to all the targets.
        cast.screen().start().at(32_f).then([this] { calcCure(*hero); }).each([this](qoHero& target) { arm(target); }).tail().back().lift();
    }
};

static Unit<qoXuhuang_0, qoXuhuang_1, qoXuhuang_2, qoXuhuang_3, qoXuhuang_4> xuhuang{1009, {.stops = {50}}};
