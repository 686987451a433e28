/*
 * Slot 0 is the hub: it drains MP, lets slot 4 tempt whom it hits, and remembers whether somebody
 * charmed was among them. If so, slot 3 follows once she is back, heals her and charms another.
 * Slots 1 and 2 charm on their own, and being awake gives them a surer victim. Slot 4 has a second
 * life as a passive that hands MP to a friend when she dies.
 */
#include "kinds.h"

// Who fights by force falls for her. A blow at somebody charmed heals her, and charms one more.

struct qoDiaochan_3 : QuietSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.1;
        sequenceName = "show";
    }
    // Called by slot 0, not by a trigger. The cast is made in the name of the calling skill, while
    // the heal and the choice of targets use this skill's own ratio and aim.
    void dance(qoBaseSkill& source) {
        cast({hero}, source)
            ->start()
            .at(19_f)
            .then([this] {
                cure(*hero);
                // Only the first target that is not charmed yet gets the charm, for the return
                // ends the loop. If all of them are charmed, she just heals.
                for (qoHero* target : selectTarget())
                    if (!target->is(Meihuo)) return createControlBuff(*target, BUFF_TYPE_CONTROL_MEIHUO);
            })
            .tail();
    }
};

struct qoDiaochan_4 : qoBaseSkill {  // awake, she leaves her MP to the strongest
    void initMy() override {
        form = Death;
        aim = {Self, Condition_MaxForce};
        ratio = 0.2;
        passiveTriggerType = InitShow;
    }
    void tempt(qoHero& target) {
        if (isSucceedRate(200)) createControlBuff(target, BUFF_TYPE_CONTROL_MEIHUO);
    }
    void action() override {
        if (!hero->isAwake()) return;
        // The first awake call announces the skill and turns the trigger to DeathAttack; later
        // calls hand out the MP. The test for being awake stands before it, so a call while she is
        // not leaves InitShow in place.
        if (std::exchange(passiveTriggerType, DeathAttack) == InitShow) popupSkillBubble();
        else qoBaseSkill::action();
    }
    void play(Cast& cast) override {
        cast.start().at(hitFrame).each([this](qoHero& target) { giveMp(target, 50); }).tail();
    }
};

struct qoDiaochan_0 : HelpedSkill<qoDiaochan_4> {
    bool hitMeihuoTarget = false;
    void initMy() override { ratio = 0.7; }
    // Raises both the ratio and the fixed part by half, on top of whatever HelpedSkill returns,
    // but only for an awake heroine against Force or Tili heroes.
    double factor(const qoHero& target) const { return hero->isAwake() && (target.isForceHero() || target.isTiliHero()) ? 1.5 : 1; }
    double getDamageRatio(const qoHero& target) const override { return HelpedSkill::getDamageRatio(target) * factor(target); }
    double getDamageAbs(const qoHero& target) const override { return HelpedSkill::getDamageAbs(target) * factor(target); }
    void onHit(qoHero& target, const Hit&) override {
        if (isQteRedo) return;
        giveMp(target, -10);
        if (helper()) helper()->tempt(target);
        // Keeps a hit found earlier in the same cast, so one charmed target among several is
        // enough. It is asked after tempt, so a charm laid by this very blow can count too.
        hitMeihuoTarget = hitMeihuoTarget || target.is(Meihuo);
    }
    void play(Cast& cast) override {
        // Cleared for every cast, redo included. As onHit leaves early on a redo, a redo never
        // leads to slot 3.
        hitMeihuoTarget = false;
        cast.charge().start(5_f).at(8_f).hitAll().tail().back().then([this] {
            if (auto* next = sibling<qoDiaochan_3>(); next && hitMeihuoTarget) next->dance(*this);
        });
    }
};

struct qoDiaochan_1 : qoBaseSkill {
    qoHero* simplest = nullptr;  // of those whom she hit
    void initMy() override { aim = {Enemy, Random_5}; }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(150)) createControlBuff(target, BUFF_TYPE_CONTROL_MEIHUO);
        // Among survivors the lowest intelligence wins, and on a tie the one hit first stays. With
        // 70, 40 and 40 it is the second.
        if (!target.isDie() && (!simplest || target.intelligence < simplest->intelligence)) simplest = &target;
    }
    void play(Cast& cast) override {
        // Forgets the choice of the last cast, which may point to a hero who is not hit this time.
        simplest = nullptr;
        cast.screen()
            .start()
            .at(32_f)
            .sound("audio/sound/rise_normal.mp3")
            .targetEffects()
            .wait(31_f)
            .lift()
            .hitAll()
            .then([this] {
                // Must follow hitAll, since onHit fills simplest. It stays null when nobody
                // survived, and then nobody is charmed.
                if (hero->isAwake() && simplest) createControlBuff(*simplest, BUFF_TYPE_CONTROL_MEIHUO);
            })
            .tail()
            .back()
            .idle()
            .wait(0.34_s);
    }
};

struct qoDiaochan_2 : qoBaseSkill {
    void initMy() override {
        // The aim is settled once, during set-up, whereas onHit asks anew whether she is awake.
        aim = {Enemy, hero->isAwake() ? Condition_MinIntelligence : Random_1};
        ratio = 1.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        // Awake she needs neither the right kind of target nor luck.
        if (hero->isAwake() || ((target.isForceHero() || target.isTiliHero()) && isSucceedRate(500)))
            createControlBuff(target, BUFF_TYPE_CONTROL_MEIHUO);
    }
    void play(Cast& cast) override { cast.start().at(25_f).targetEffects().wait(2_f).hitAll().tail(); }
};

static Unit<qoDiaochan_0, qoDiaochan_1, qoDiaochan_2, qoDiaochan_3, qoDiaochan_4> diaochan{4009};
