/*
 * Moves her between hidden and visible, and arms a counterattack on the way. Slot 1 only applies
 * the hiding buff. AmbushSkill, the base of slots 0 and 2, checks for the dark state, puts an
 * extra blow before the normal attack and ends the hiding through emerge. It also sets canTrigger
 * on qoZhangchunhua_3, which a later counterattack clears again. qoZhangchunhua_4 rewards her when
 * a friend dies and tells slot 3 when to count double.
 */
#include "kinds.h"

// Her big skill hides her in the dark, where nothing hurts her, and her next attack opens with a blow out of it. After each attack
// she is ready to strike back.

struct qoZhangchunhua_1 : qoBaseSkill {
    void initMy() override { ratio = 2; }  // of the blow out of the dark
    void action() override {
        cast({hero}, *this)
            ->screen()
            .start("skill1_1", 1_s)
            .then([this] { createBuff(*hero, BUFF_TYPE_MISC_ZHANGCHUNHUA, 0, 0, 30); })
            .tail()
            .back()
            .lift();
    }
};

struct qoZhangchunhua_4 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.2;
        passiveTriggerType = NonMyDied;
    }
    void action() override {
        popupSkillBubble();
        giveMp(*hero, 20);
        cure(*hero);
    }
    // Read afresh at each call, so the doubling starts as soon as she is awake and friends() is
    // down to one.
    bool isDouble() const { return hero->isAwake() && friends().size() == 1; }
};

struct qoZhangchunhua_3 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI> {
    bool canTrigger = false;
    void initMy() override {
        sequenceName = "phyattack";
        passiveTriggerType = Beattacked;
    }
    double factor() const { return sibling<qoZhangchunhua_4>() && sibling<qoZhangchunhua_4>()->isDouble() ? 2 : 1; }
    double getDamageRatio(const qoHero&) const override { return factor(); }
    double getDamageAbs(const qoHero&) const override { return getDamageAbsBase() * factor(); }
    void action() override {
        qoHero* attacker = livingAttacker(*hero);
        // Awake and outnumbered the rate is 1000, otherwise 200. A failed roll leaves canTrigger
        // set, so the next blow she takes may still be answered.
        if (!canTrigger || !attacker || !isSucceedRate(hero->isAwake() && friends().size() < enemies().size() ? 1000 : 200)) return;
        auto answer = [this] {
            // Asked again when the blow lands, because the attacker may have died or changed since
            // the cast was aimed.
            if (qoHero* latest = livingAttacker(*hero)) strike(*latest);
        };
        cast({attacker}, *this)->charge().then([this] { canTrigger = false; }).start().at(7_f).then(answer).tail().back();
    }
};

struct AmbushSkill : qoBaseSkill {  // slots 0 and 2
    bool isAddDamageStep = false;
    double getDamageRatio(const qoHero&) const override { return isAddDamageStep ? hero->bigSkill->ratio : ratio; }
    double getDamageAbs(const qoHero&) const override { return isAddDamageStep ? hero->bigSkill->getDamageAbsBase() : getDamageAbsBase(); }
    void emerge(qoHero& target) {
        // Several targets or a second hit may call this; once the buff's state is gone, later
        // calls do nothing.
        if (!hero->is(ZhangchunhuaDark)) return;
        createJiaoxieBuff(target);
        removeBuff(*hero, BUFF_TYPE_MISC_ZHANGCHUNHUA);
    }
    void play(Cast& cast) override {
        isAddDamageStep = hero->is(ZhangchunhuaDark);
        if (isAddDamageStep) {
            cast.charge().start("phyattack").at(8_f).hitAll([this](qoHero& target, const Hit&) { emerge(target); }).tail().back();
            // Lowered by a step between the two attacks: the ambush takes ratio and base from the
            // big skill, and the normal attack queued next must use its own.
            cast.then([this] { isAddDamageStep = false; });
        }
        qoBaseSkill::play(cast);
        if (auto* guard = sibling<qoZhangchunhua_3>(); guard && !isQteRedo) guard->canTrigger = true;
    }
};

struct qoZhangchunhua_0 : AmbushSkill {
    void initMy() override {
        form = Melee;
        hitFrame = 8_f;
    }
};

struct qoZhangchunhua_2 : AmbushSkill {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MaxMp};
        hitFrame = 6_f;
        ratio = 1.5;
    }
    void onHit(qoHero& target, const Hit&) override { emerge(target); }  // she may have hidden while it flew
};

static Unit<qoZhangchunhua_0, qoZhangchunhua_1, qoZhangchunhua_2, qoZhangchunhua_3, qoZhangchunhua_4> zhangchunhua{1015};
