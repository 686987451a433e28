/*
 * Slots 0, 1 and 2 hook slot 4 into their casts before their own steps, so its heal is settled by
 * who burns at that moment. Slots 0 and 2 lay Dianran on those they hit, and slot 1 reads Dianran
 * and Zhuoshao to set its damage. Slot 3 stands apart: it raises his defences once when he enters,
 * and afterwards answers whoever struck him.
 */
#include "kinds.h"

// He plays with fire: his attacks ignite, his big skill feeds on who burns, and every burning enemy heals him before he acts.

struct qoChengong_4 : QuietSkill {
    void initMy() override {
        hitFrame = 10_f;
        sequenceName = "win";
    }
    void actionEx(Cast& cast) {
        int burning = count(enemies(), Dianran);
        // With nobody burning the cast stays untouched, without sound, pose or an empty heal.
        if (burning == 0) return;
        cast.start()
            .sound("audio/sound/rise_normal.mp3")
            .at(hitFrame)
            .then([this, burning] {
                addHp(*hero, (hero->magicAttack * 0.05 + getDamageAbsBase()) * burning);
                createInstantEffect(*hero, 2003);
            })
            .tail();
    }
};

struct qoChengong_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 11_f;
    }
    void hited(const Hit& hit) override {  // not after his big skill came between
        if (endUse() && hit.damage > 0) createDianranBuff(hit.target);
    }
    void play(Cast& cast) override {
        // A redo is part of an action that has had its heal already, so it must not hook slot 4
        // again.
        if (!isQteRedo) cast.hook<qoChengong_4>();
        qoBaseSkill::play(cast);
    }
};

struct qoChengong_1 : qoBaseSkill {
    void initMy() override { aim = {Enemy, Random_5}; }
    // Gives 0.8 as a rule, 1.3 against Dianran and 1.8 against Zhuoshao. Dianran is asked first,
    // so a target with both counts as Dianran here and in getDamageAbs.
    double getDamageRatio(const qoHero& target) const override { return 0.8 + (target.is(Dianran) ? 0.5 : target.is(Zhuoshao) ? 1 : 0); }
    double getDamageAbs(const qoHero& target) const override {
        return getDamageAbsBase() * (target.is(Dianran) ? 1.5 : target.is(Zhuoshao) ? 2 : 1);
    }
    void onHit(qoHero& target, const Hit&) override {
        if (target.is(Zhuoshao)) createJiaoxieBuff(target);
    }
    void play(Cast& cast) override {
        cast.screen()
            .hook<qoChengong_4>()
            .start()
            .at(25_f)
            .bomb()
            .wait(0.75_s)
            .sound("audio/sound/bomb_2.mp3")
            .wait(0.75_s)
            .hitAll()
            .tail()
            .lift()
            .back();
    }
};

struct qoChengong_2 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Default, Row};
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override { createDianranBuff(target); }
    void play(Cast& cast) override { cast.hook<qoChengong_4>().start().at(12_f).targetEffects().wait(5_f).hitAll().tail(12_f); }
};

struct qoChengong_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        hitFrame = 21_f;
        sequenceName = "show";
        passiveTriggerType = InitShow;
    }
    void action() override {
        // The exchange returns InitShow on the first call only and leaves Beattacked behind, so
        // defend runs once and its lasting bonuses do not pile up.
        bool enters = std::exchange(passiveTriggerType, Beattacked) == InitShow;  // from now on he answers blows
        if (!enters && !hero->lastAttacker) return;
        cast({hero}, *this)
            ->start()
            .sound("audio/sound/rise_normal.mp3")
            .at(hitFrame)
            .then([this, enters] {
                if (enters) defend();
                else answer();
            })
            .tail();
    }
    void defend() {
        hero->addExtraPhysicDamageDefendRatio(0.3);
        hero->addExtraPhysicDamageDefendAbs(getDamageAbsBase());
        hero->addExtraMagicDamageDefendRatio(0.3);
        hero->addExtraMagicDamageDefendAbs(getDamageAbsBase());
        bubble(PhysicMagicDefendUp, *hero);
    }
    // Reads lastAttacker afresh on the hit frame, as it may differ from the one that action saw.
    // An attacker who does not burn is set alight; one who burns already gets Zhanli instead and
    // brings him 20 MP.
    void answer() {
        qoHero* attacker = hero->lastAttacker;
        if (!attacker) return;
        if (!attacker->is(Dianran)) return createDianranBuff(*attacker);
        createZhanliBuff(*attacker);
        giveMp(*hero, 20);
    }
};

static Unit<qoChengong_0, qoChengong_1, qoChengong_2, qoChengong_3, qoChengong_4> chengong{4005};
