/*
 * Slot 0 either studies for a charge or, when the gauge is full, strikes everybody and empties it.
 * Slots 1 and 4 add charges too, while slots 2 and 3 grow with them but spend none. The order
 * within a cast matters: slot 4 is hooked first so that its charge counts, slot 3 reads the total,
 * and only then may the strike clear it.
 */
#include "areas.h"
#include "kinds.h"
#include <algorithm>

// He studies before he strikes: his normal attack gathers three charges, which harden and heal him, and spends them on all enemies.

struct qoLvmeng_3 : QuietSkill {
    void actionEx(Cast& cast) {
        cast.then([this] {
            // Read when the step runs, so charges gained earlier in the cast count: two give 0.4
            // and twice the flat bonus.
            int charges = hero->energy.count;
            popupSkillBubble();
            createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSICMAGIC, 0.2 * charges, getDamageAbsBase() * charges, 2);
        });
    }
};

struct qoLvmeng_4 : QuietSkill {  // a scholar of Wu beside him is worth a charge
    void initMy() override {
        sequenceName = "win";
        skillDurationTime = 40_f;
        skillRecord.riseEffectId = 0;
    }
    void actionEx(Cast& cast) {
        // Without such a friend there is neither the damage bonus nor the charge.
        if (std::ranges::none_of(friends(), [](qoHero* other) { return other->isCountryWu() && other->isIntelligenceHero(); })) return;
        cast.start()
            .at(12_f)
            .then([this] {
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 0.4, getDamageAbsBase(), 2);
                hero->energy.addCount();
            })
            .tail();
    }
};

struct qoLvmeng_0 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 1.5;
        damageSectionCount = 4;
        sequenceName = "skill1_1";
        maxTimeout = 8_s;
        hero->energy.visible = true;
    }
    void action() override {
        // With a full gauge he skips the study and strikes at once.
        if (hero->energy.isFull()) playFor(*this);
        else actionAddEnergy(*cast({hero}, *this));
    }
    void actionAddEnergy(Cast& cast) {
        // From one charge, slot 4 brings him to 2 and the study to 3; slot 3 hardens him by 0.6,
        // and the strike follows in the same action. From none he ends at 2 and waits. A redo
        // gains just the one charge.
        if (!isQteRedo) cast.hook<qoLvmeng_4>();
        cast.animate("skill1_1")
            .wait(38_f)
            .sound("audio/sound/rise_normal.mp3")
            .then([this] {
                hero->energy.addCount();
                createInstantEffect(*hero, 30050002);
                for (qoHero* target : selectUncharmed({Enemy, Random_1})) createControlBuff(*target, BUFF_TYPE_CONTROL_CHAOFENG);
            })
            .wait(0.1_s)
            .back();
        if (!isQteRedo) cast.hook<qoLvmeng_3>();
        cast.then([this] {
            // Comes after the hook of slot 3, because play() clears the gauge in its first step
            // and would leave nothing to harden him.
            if (hero->energy.isFull()) playFor(*this);
        });
    }
    void play(Cast& cast) override {
        cast.start().then([this] { hero->energy.clearCount(); }).sound("audio/sound/attact_daoshi_skill1.mp3");
        // Four hit times for the four sections set in initMy(); the two must be changed together.
        cast.at(47_f).then(sweep(*this, 80)).hitsAt({55_f, 64_f, 73_f, 83_f}).wait(18_f);
    }
};

struct qoLvmeng_1 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
        sequenceName = "skill1_3";
        skillDurationTime = 45_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(300)) createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, -0.5, 0, 2);
    }
    void play(Cast& cast) override {
        // The charge is added after the blow and doesn't set off the strike, even if it fills the
        // gauge; the next use of slot 0 finds it full.
        cast.screen().start().sound("audio/sound/vo_male.mp3").at(30_f).hitAll().tail().back().lift().then([this] {
            hero->energy.addCount();
        });
    }
};

struct qoLvmeng_2 : qoBaseSkill {
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override {
        cast.hook<qoLvmeng_4>().start().at(13_f).then([this] {
            // 15% of his maxHp and 5% for each charge: 25% with two, 30% with three. Slot 4 is
            // hooked before, so its charge is already in.
            addHp(*hero, hero->maxHp * (0.15 + 0.05 * hero->energy.count) + getDamageAbsBase());
        });
        cast.tail().back().hook<qoLvmeng_3>();
    }
};

static Unit<qoLvmeng_0, qoLvmeng_1, qoLvmeng_2, qoLvmeng_3, qoLvmeng_4> lvmeng{3005, {.charges = 3, .stops = {20}}};
