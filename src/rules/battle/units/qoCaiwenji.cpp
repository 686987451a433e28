/*
 * Five skills work through two shared things, the Qinyin state on friends and the hero's energy
 * count. Slot 0 raises the count and lays the buff, and slots 1 and 2 heal its bearers more. Slots
 * 0 and 2 end by hooking slot 3, which spends both the count and the buffs when it revives
 * somebody. Slot 4 stands apart and acts on her last attacker when she dies.
 */
#include "kinds.h"

// She plays the zither: whoever has heard it is healed when he is hit. After three melodies she raises a dead friend.

struct qoCaiwenji_3 : QuietSkill {
    void initMy() override {
        aim = {Self, Random_1_Died};
        ratio = 0.5;
        sequenceName = "show";
        skillRecord.riseEffectId = 0;
    }
    // Adds no steps below three counts or without a dead friend, and the count is then kept for a
    // later hook. Targets are selected again at the tenth frame, so the choice made for this check
    // isn't the one that is raised.
    void actionEx(Cast& cast) {
        if (hero->energy.count < 3 || selectTarget().empty()) return;
        cast.start()
            .at(10_f)
            .then([this] {
                for (qoHero* target : selectTarget()) raise(*target);
            })
            .tail();
    }
    void raise(qoHero& target) {
        popupSkillBubble();
        calcCure(target);
        createInstantEffect(target, skillRecord.targetEffectId);
        // Counted before the buffs are removed below, as the bonus depends on it: three bearers
        // and 2000 greatest HP give 2000 * 3 * 0.05 = 300 on top of the cure.
        int heard = count(friends(), Qinyin);
        if (heard > 0) addHp(target, target.maxHp * heard * 0.05);
        for (qoHero* friendly : friends()) removeBuff(*friendly, BUFF_TYPE_MISC_QINYIN);
        hero->energy.clearCount();
    }
};

struct qoCaiwenji_0 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_3};
        creditsQinyin = true;
        hero->energy.visible = true;
    }
    void action() override {
        // Counted before the steps are built, so the third melody already meets the threshold in
        // its own hook.
        hero->energy.addCount();
        qoBaseSkill::action();
    }
    void play(Cast& cast) override {
        cast.start()
            .at(10_f)
            .targetEffects()
            .each([this](qoHero& target) {
                // The buff's amount is fixed here from her attack: 400 magic attack and a base of
                // 50 give 250.
                createBuff(target, BUFF_TYPE_MISC_QINYIN, hero->magicAttack * 0.5 + getDamageAbsBase(), 0, 30);
            })
            .tail();
        if (!isQteRedo) cast.hook<qoCaiwenji_3>();
    }
};

struct MelodySkill : qoBaseSkill {  // slots 1 and 2
    // Qinyin adds to the ratio but multiplies the absolute part: in slot 1 the ratio goes from 0.5
    // to 0.7, and a base of 100 becomes 120.
    double getDamageRatio(const qoHero& target) const override { return ratio + (target.is(Qinyin) ? 0.2 : 0); }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * (target.is(Qinyin) ? 1.2 : 1); }
    void soothe(qoHero& target) {
        createInstantEffect(target, skillRecord.targetEffectId);
        calcCure(target);
    }
};
struct qoCaiwenji_1 : MelodySkill {
    void initMy() override {
        aim = {Self, Random_5};
        ratio = 0.5;
    }
    void play(Cast& cast) override {
        cast.screen().start().at(10_f).each([this](qoHero& target) { soothe(target); }).tail().lift();
    }
};
struct qoCaiwenji_2 : MelodySkill {
    void initMy() override { aim = {Self, Condition_MinHpPercent}; }
    void play(Cast& cast) override {
        cast.start().at(10_f).each([this](qoHero& target) { soothe(target); }).tail().hook<qoCaiwenji_3>();
    }
};

struct qoCaiwenji_4 : qoBaseSkill {  // her killer won't forget it
    void initMy() override {
        form = Death;
        passiveTriggerType = DeathAttack;
    }
    // play() dereferences lastAttacker while it builds the steps, so a death without one must stop
    // here.
    void action() override {
        if (hero->lastAttacker) qoBaseSkill::action();
    }
    void play(Cast& cast) override {
        cast.start()
            .at(hitFrame)
            .then([this, &killer = *hero->lastAttacker] {
                createControlBuff(killer, BUFF_TYPE_CONTROL_FENGYIN);
                createBuff(killer, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, -0.2, -getDamageAbsBase(), 3);
                createInstantEffect(killer, skillRecord.targetEffectId);
            })
            .tail();
    }
};

static Unit<qoCaiwenji_0, qoCaiwenji_1, qoCaiwenji_2, qoCaiwenji_3, qoCaiwenji_4> caiwenji{4008, {.charges = 3}};
