/*
 * Hits leave a Dianran buff, and fan() lets slot 4 turn it into Zhuoshao on a later hit, against
 * which slot 4 also adds damage. Slot 0 repeats itself, slot 1 counts both buffs for one closing
 * blow, and slot 2 spreads the fire. Slot 3 brings him back once a round if his last attacker
 * carries Zhuoshao.
 */
#include "kinds.h"
#include <algorithm>
#include <utility>

// He sets fire. With slot 4 his blows turn it into a scorch, which he hits harder; a scorched enemy can't kill him for good.

struct qoLuxun_4 : QuietSkill {
    double getDamageRatio(const qoHero& target) const override { return target.is(Zhuoshao) ? 0.5 : 0; }
    double getDamageAbs(const qoHero& target) const override { return target.is(Zhuoshao) ? getDamageAbsBase() : 0; }
    void actionTarget(qoHero& target) {
        // One hit makes one step at most: a target that has just been turned can be stunned only
        // by a later hit.
        if (target.is(Dianran)) {
            popupSkillBubble();
            createZhuoshaoBuff(target);
        } else if (target.is(Zhuoshao) && isSucceedRate(500)) {
            popupSkillBubble();
            createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        }
    }
};

struct LuxunSkill : HelpedSkill<qoLuxun_4> {  // slots 0, 1 and 2
    LuxunSkill() { maxTimeout = 7_s; }
    void fan(qoHero& target) {
        if (helper()) helper()->actionTarget(target);
    }
};

struct qoLuxun_0 : LuxunSkill {  // twice more, while he hits somebody less clever
    int triggerCount = 0;
    void initMy() override {
        form = Missile;
        aim = {Enemy, Random_1};
        hitFrame = 12_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isQteRedo) return;
        // Before the new fire is laid, or slot 4 would turn it at once and every first hit would
        // end in a scorch.
        fan(target);
        createDianranBuff(target);
        // The count goes 0, 1, 2 and back to 0, so three hits are the most. A cleverer target, or
        // another skill in use, ends the row and clears the count as well.
        bool again = target.intelligence < hero->intelligence && triggerCount < 2 && hero->curSkill == this;
        triggerCount = again ? triggerCount + 1 : 0;
        if (again) playFor(*this);
    }
};

struct qoLuxun_1 : LuxunSkill {  // three waves that steal MP, then a blow at the strongest for all who burn
    int dianranCount = 0;        // of that last blow
    void initMy() override {
        aim = {Enemy, Random_5};
        skillRecord.riseEffectId = 30060010;
    }
    double getDamageAbs(const qoHero& target) const override {
        if (dianranCount == 0) return LuxunSkill::getDamageAbs(target);
        // With three buffs counted the closing blow has 3 * 0.6 = 1.8 of his magicAttack, plus
        // what slot 4 adds against this target.
        return dianranCount * hero->magicAttack * 0.6 + (helper() ? helper()->getDamageAbs(target) : 0);
    }
    void onHit(qoHero& target, const Hit&) override { fan(target); }
    void play(Cast& cast) override {
        // action2() leaves a ratio of 0, one section and another effect behind, so all of it is
        // set again before the waves. A count of 0 tells getDamageAbs() that these are the waves.
        dianranCount = 0;
        ratio = 0.7;
        damageSectionCount = 3;
        skillRecord.hitEffectId = 30060002;
        cast.screen().charge(getFormationRowFrontPos(hero->forceType, 2)).start().sound(flare);
        cast.at(37_f).hitAll().at(42_f).sound(flare).at(49_f).hitAll().at(54_f).sound(flare).at(60_f).hitAll().lift().wait(8_f).back();
        // The targets are kept as they were for the waves, so that action2() can count among those
        // who have fallen since.
        cast.then([this, targets = cast.targets()] {
            if (!hurtList.empty()) giveMp(*hero, 10 * double(hurtList.size()));
            action2(targets);
        });
    }
    void action2(Targets targets) {
        // Must come before living(): a fallen target that still carries a buff adds to the blow,
        // but can't be hit by it. A target with both buffs counts twice.
        dianranCount = count(targets, Dianran) + count(targets, Zhuoshao);
        targets = living(std::move(targets));
        if (dianranCount == 0 || targets.empty()) return;
        // Leaves the damage of the closing blow to getDamageAbs() and to slot 4.
        ratio = 0;
        damageSectionCount = 1;
        skillRecord.hitEffectId = 30060031;
        // What remains of the animation after the 24 frames before the hit, and never less than
        // 0.1 s.
        Time rest = std::max(hero->getAnimDuration("skill3") - 24_f, 0.1_s);
        cast({highest(targets, &qoHero::force)}, *this)->animate("skill3").sound(flare).wait(24_f).hitAll().wait(rest);
    }
    static constexpr const char* flare = "audio/sound/rise_normal.mp3";
};

struct qoLuxun_2 : LuxunSkill {  // a fire spreads to the whole side
    void initMy() override {
        form = Magic;
        hitFrame = 31_f;
        ratio = 2;
    }
    void onHit(qoHero& target, const Hit&) override {
        // Asked before fan(), which may turn this fire into a scorch; then nothing would spread. A
        // target that doesn't burn yet is only set on fire further down.
        if (target.is(Dianran))
            for (qoHero* other : othersOf(target)) createDianranBuff(*other);
        fan(target);
        if (!target.is(Dianran)) createDianranBuff(target);
    }
};

struct qoLuxun_3 : qoBaseSkill {
    int lastRound = 0;
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = DeathAttack;
        skillRecord.riseEffectId = 0;
    }
    void action() override {
        int round = battle().round.getCurRound();
        // The round is stored only if the attacker carries Zhuoshao, so a death by another hand
        // doesn't use up the chance.
        if (hero->lastAttacker && hero->lastAttacker->is(Zhuoshao) && std::exchange(lastRound, round) != round) playFor(*this);
    }
    void play(Cast& cast) override {
        cast.start().at(24_f).sound("audio/sound/rise_normal.mp3").then([this] { heal(*hero, hero->maxHp * 0.05); });
        cast.at(30_f).then([this] { giveMp(*hero, 100); }).tail().back().then([this] {
            // Adds up: each return in a later round gives another 0.1.
            hero->addExtraMagicDamageRatio(0.1);
            hero->addExtraMagicDamageAbs(getDamageAbsBase());
            bubble(MagicDamageUp, *hero);
        });
    }
};

static Unit<qoLuxun_0, qoLuxun_1, qoLuxun_2, qoLuxun_3, qoLuxun_4> luxun{3006};
