/*
 * Slot 2 is the cure that the others build on: it can act by itself, or slot 0 chains to it after
 * a stun when he is awake. Slot 1 heals his side, and more for the badly wounded if he is awake.
 * Slots 3 and 4 strengthen him at InitShow. Slot 3 then changes its own trigger to DeathAttack, so
 * the same action() later serves as his return from death.
 */
#include "rules/battle/qoBaseSkill.h"

// The physician. He raises the dead, himself too when a single heavy blow felled him.

struct qoHuatuo_2 : qoBaseSkill {
    // Set in playFor before the sequence is built and read in its steps, so that they know whether
    // the targets were picked from the dead.
    bool raises = false;
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.8;
        sequenceName = "phyattack";
    }
    bool playFor(qoBaseSkill& source) override {  // a dead friend first
        Targets dead = selectTarget({Self, Random_1_Died});
        raises = !dead.empty();
        // With nobody dead the usual aim applies, the friend with the lowest HP share. A null cast
        // means that nothing was started, and the caller learns it from the result.
        Cast* steps = cast(raises ? dead : selectTarget(), source);
        if (steps) play(*steps);
        return steps;
    }
    void play(Cast& cast) override {
        cast.animate("phyattack")
            .riseEffect()
            .wait(13_f)
            .each([this](qoHero& target) {
                cure(target);
                // Only raising somebody while awake pays MP, 30 to the friend and 30 to himself;
                // curing the living gives none.
                if (raises && hero->isAwake()) {
                    giveMp(target, 30);
                    giveMp(*hero, 30);
                }
            })
            .tail(13_f)
            .back()
            .idle()
            .wait(0.4_s);
    }
};

struct qoHuatuo_0 : qoBaseSkill {
    bool triggerJijiu = false;  // awake he uses the stun to help somebody
    void initMy() override {
        ratio = 0.7;
        sequenceName = "skill2";
    }
    void onHit(qoHero& target, const Hit&) override {
        if (!isQteRedo && isSucceedRate(hero->isAwake() ? 200 : 100)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        // This comes after the roll so that a fresh stun is seen. One stunned target is enough,
        // since later ones can't clear the flag, and a target that was stunned already counts too.
        triggerJijiu = triggerJijiu || (hero->isAwake() && target.is(Hunmi));
    }
    void play(Cast& cast) override {
        // Cleared at each start, or a stun from an earlier play would set off slot 2 again. The
        // chain waits until he is back in his place.
        triggerJijiu = false;
        cast.charge().start().at(15_f).hitAll().tail().back().then([this] {
            if (triggerJijiu) chain<qoHuatuo_2>();
        });
    }
};

struct qoHuatuo_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Random_5}; }
    // Exactly 50 is not urgent. Awake, with getDamageAbsBase() at 100, a friend at 49% is healed
    // with ratio 1.5 and 200 flat, one at 50% with 0.75 and 100.
    bool urgent(const qoHero& target) const { return hero->isAwake() && target.getHpPercent() < 50; }
    double getDamageRatio(const qoHero& target) const override { return urgent(target) ? 1.5 : 0.75; }
    double getDamageAbs(const qoHero& target) const override { return getDamageAbsBase() * (urgent(target) ? 2 : 1); }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .targetEffects(1_s)
            .at(35_f)
            .lift()
            .each([this](qoHero& target) {
                calcCure(target);
                createInstantEffect(target, skillRecord.hitEffectId);
                // Asked after calcCure has run. Anything above 99% passes for full, so 99.5% earns
                // the 10 MP.
                if (target.getHpPercent() > 99) giveMp(target, 10);
            })
            .tail()
            .back();
    }
};

struct qoHuatuo_3 : qoBaseSkill {
    // Limits the return to a single time. It is exchanged last in the condition, so a death at
    // which huatuoAwakeYXOk is false doesn't use it up.
    bool triggered = false;
    void initMy() override {
        form = Death;
        aim = {Self, Self};
        passiveTriggerType = InitShow;
    }
    void action() override {
        if (passiveTriggerType == InitShow) {
            popupSkillBubble();
            hero->addExtraPhysicDamageDefendRatio(0.2);
            hero->addExtraMagicDamageDefendRatio(0.2);
            hero->addExtraPhysicDamageDefendAbs(getDamageAbsBase());
            hero->addExtraMagicDamageDefendAbs(getDamageAbsBase());
            bubble(PhysicMagicDefendUp, *hero);
            // Without this switch the second branch is never reached, so only an awake hero can
            // come back.
            if (hero->isAwake()) passiveTriggerType = DeathAttack;
        } else if (hero->huatuoAwakeYXOk && !std::exchange(triggered, true)) {
            cast({hero}, *this)
                ->start()
                .at(hitFrame)
                .then([this] {
                    heal(*hero, hero->maxHp * 0.1);
                    createBuff(*hero, BUFF_TYPE_SHIELD_ROUNDREDUCE, 0.5, 0, 2);
                })
                .tail();
        }
    }
};

struct qoHuatuo_4 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = InitShow;
    }
    void action() override {
        popupSkillBubble();
        // The flat amount is turned into a share of baseMaxHp: with 500 flat and a base of 10000
        // it adds 0.05, which makes 0.25 in all.
        hero->addBuffMaxHp(hero, 0.2 + getDamageAbsBase() / hero->baseMaxHp);
        bubble(MaxHpUp, *hero);
    }
};

static Unit<qoHuatuo_0, qoHuatuo_1, qoHuatuo_2, qoHuatuo_3, qoHuatuo_4> huatuo{4010};
