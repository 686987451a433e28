/*
 * Builds unit 903 from five skills. Slots 0 and 2 choose one of two forms as the use begins, and
 * rush then plays the matching motion and effect. Slot 0 draws its form by chance and takes its
 * stronger figures from slot 3. Slot 2 goes by the target's HP: it tears some off and strikes, or
 * takes everything.
 */
#include "PandaSkills.h"
#include <algorithm>

// The panda who is a mountain of flesh. He bites an enemy down to three tenths of his HP, and swallows one who has no more.

struct RoushanSkill : qoBaseSkill {  // slots 0 and 2: each has two forms
    RoushanSkill() { skillDurationTime = 40_f; }
    void rush(Cast& cast, const char* motion, int effectId) {
        cast.charge().animate(motion).then([this, effectId] {
            popupSkillBubble();
            createInstantEffect(*hero, effectId);
        });
    }
};

struct qoXiongmao_roushan_3 : QuietSkill {  // strengthens the second form of slot 0
    // 0.5 with no late rounds, 1.5 with two.
    double getDamageRatio(const qoHero&) const override { return 0.5 * (1 + lateRounds(battle())); }
};

struct qoXiongmao_roushan_0 : HelpedSkill<qoXiongmao_roushan_3, RoushanSkill> {
    bool crushes = false;  // the second form
    // The figures from slot 3 apply to the second form alone, and the first keeps to this skill's
    // own.
    double getDamageRatio(const qoHero& target) const override { return crushes ? HelpedSkill::getDamageRatio(target) : ratio; }
    double getDamageAbs(const qoHero& target) const override { return crushes ? HelpedSkill::getDamageAbs(target) : getDamageAbsBase(); }
    bool canClearImmuneShield(const qoHero&) override { return true; }
    void onHit(qoHero& target, const Hit&) override {
        battle().buffs.clearHeroShield(target);
        // The weakening lasts two rounds, and one more for each that lateRounds counts.
        if (crushes) createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, -0.5, 0, 2 + lateRounds(battle()));
    }
    void action() override {
        // Without a helper nothing is rolled and the second form is certain. The choice must stand
        // before playFor, because play, the damage figures and onHit all read it.
        crushes = !helper() || !isSucceedRate(500);
        playFor(*this);
    }
    void play(Cast& cast) override {
        // Set at each use, since the two motions land at different frames and the steps below read
        // it.
        hitFrame = crushes ? 19_f : 12_f;
        if (crushes) rush(cast, "skill10", skillRecord.riseAttackEffectId);
        else rush(cast, "phyattack", skillRecord.riseEffectId);
        cast.wait(hitFrame).hitAll().tail(hitFrame).back();
    }
};

struct qoXiongmao_roushan_1 : PandaRoar {};

struct qoXiongmao_roushan_2 : RoushanSkill {
    void initMy() override {
        hitFrame = 19_f;
        numberDelay = 20_f;  // after that of what he has torn off
        ratio = 2;
    }
    // HP above three tenths of the maximum: 800 of 1000 leaves 500 to tear off, while 300 of 1000
    // leaves 0 and means swallowing.
    static double spare(const qoHero& target) { return target.curHp - target.maxHp * 0.3; }
    void tear(qoHero& target, double hp) {
        addHp(target, -hp);
        target.playBehitAnimation(skillRecord.hitEffectId, this);
        addHitedTarget(target);
    }
    void bite(qoHero& target) {
        // The form was chosen earlier, and the target may have lost HP since. Without the floor at
        // zero a negative amount would heal it.
        tear(target, std::max(spare(target), 0.0));
        strike(target);
    }
    void swallow(qoHero& target) {
        // The HP is taken straight through addHp and not by a strike, so the attacker is noted
        // here by hand.
        target.lastAttacker = hero;
        tear(target, target.maxHp);
    }
    void play(Cast& cast) override {
        // Decided once and captured below, so that the motion shown and the deed done agree even
        // if the target's HP changes in between.
        bool bites = spare(cast.first()) > 0;
        if (bites) rush(cast, "skill8", skillRecord.riseEffectId);
        else rush(cast, "skill9", skillRecord.riseAttackEffectId);
        cast.wait(hitFrame)
            .each([this, bites](qoHero& target) {
                if (bites) bite(target);
                else swallow(target);
            })
            .tail(hitFrame)
            .back();
    }
};

struct qoXiongmao_roushan_4 : PandaHide {
    // Drawn at each call, so two calls may give different buffs.
    int buffId() override { return isSucceedRate(500) ? BUFF_TYPE_MISC_XIONGMAO_BIN : BUFF_TYPE_MISC_XIONGMAO_HUO; }
};

static Unit<qoXiongmao_roushan_0, qoXiongmao_roushan_1, qoXiongmao_roushan_2, qoXiongmao_roushan_3, qoXiongmao_roushan_4> roushan{903};
