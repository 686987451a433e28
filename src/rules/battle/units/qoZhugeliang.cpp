/*
 * Attacks on the enemy side that lay and use the Dianran state, with the weather of slot 3 hooked
 * before slots 0 and 2. Slot 0 draws fire or frost, slot 1 lights enemies or scorches those
 * already burning, and slot 2 looks for a burning enemy and carries the fire to the others. Slot 4
 * steps in when he is dying, and cures and shields him.
 */
#include "areas.h"
#include "kinds.h"

// The sleeping dragon strikes the whole enemy side with fire or frost, calls the weather before it, and lengthens his life once.

struct qoZhugeliang_3 : QuietSkill {  // hail; lightning while he is outnumbered
    bool lightning = false;
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.2;
    }
    void onHit(qoHero& target, const Hit&) override {
        // Rolled first for both kinds of weather, so one hit in ten brings a control or a Jiaoxie
        // buff.
        if (!isSucceedRate(100)) return;
        if (lightning) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        else createJiaoxieBuff(target);
    }
    void actionEx(Cast& cast) {
        // Decided once per cast and kept, so that the effects and the later hits agree; equal
        // numbers bring hail.
        lightning = friends().size() < enemies().size();
        setEffects(lightning ? 20090040 : 20090030, 0, skillRecord.hitEffectId, 20090031);
        if (lightning) cast.start().at(16_f);
        else cast.start("skill2").at(34_f).bomb(getCombatHeroPos(getFlipForceType(strikingSide(*hero)), 5)).wait(7_f);
        cast.aimAgain().hitAll().tail();
    }
};

struct qoZhugeliang_0 : qoBaseSkill {
    bool fire = true;  // or frost
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.35;
        sequenceName = "skill1";
    }
    void action() override {
        // Drawn before the cast is played, because the effects set here and the consequences in
        // onHit must belong to the same element.
        fire = isSucceedRate(500);
        if (fire) setEffects(20090010, 0, 1001, 20090011);
        else setEffects(20090012, 0, 1002, 20090013);
        playFor(*this);
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isQteRedo) return;
        // Frost takes its 10 Mp before the roll below, so that loss does not depend on luck as the
        // control does.
        if (!fire) giveMp(target, -10);
        if (!isSucceedRate(500)) return;
        if (fire) {
            createDianranBuff(target);
            createSuodingBuff(target);
        } else createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoZhugeliang_3>();
        cast.start().at(35_f).bomb().sound("audio/sound/bomb_2.mp3").wait(10_f).hitAll().tail();
    }
};

struct qoZhugeliang_1 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
        setEffects(20090010, 0, 1001, 20090011);
    }
    void onHit(qoHero& target, const Hit&) override {
        // Either one or the other: a hit that lights an enemy does not scorch him as well.
        if (target.is(Dianran)) createZhuoshaoBuff(target);
        else createDianranBuff(target);
    }
    void play(Cast& cast) override {
        cast.screen().start().at(35_f).bomb().sound("audio/sound/bomb_2.mp3").wait(10_f);
        cast.then([this, side = cast.first().forceType] { createBombEffect(side, getCombatHeroPos(side, 5), 20090014); });
        cast.sound("audio/sound/bomb_2.mp3").hitAll().tail().lift();
    }
};

struct qoZhugeliang_2 : qoBaseSkill {  // at one who burns, whatever steers him; the wind spreads the fire
    void initMy() override {
        form = Missile;
        hitFrame = 12_f;
        ratio = 2;
        sequenceName = "phyattack";
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
        // Looks at the target when the hit lands, so a fire that has gone out since the aiming no
        // longer spreads.
        if (target.is(Dianran))
            for (qoHero* other : othersOf(target)) createDianranBuff(*other);
    }
    void action() override {
        Targets all = enemies();
        auto burning = std::ranges::find_if(all, [](qoHero* enemy) { return enemy->is(Dianran); });
        // The first burning enemy goes straight into the cast, without selectTarget, which serves
        // only when nobody burns. The weather is hooked here, so play receives a cast that already
        // holds it. If no cast comes about, nothing is played.
        if (Cast* steps = cast(burning == all.end() ? selectTarget() : Targets{*burning}, *this)) play(steps->hook<qoZhugeliang_3>());
    }
};

struct qoZhugeliang_4 : DyingSkill {
    void initMy() override { ratio = 0.5; }
    void play(Cast& cast) override {
        cast.start()
            .at(hitFrame)
            .then([this] {
                // He loses the Mp he had, before the cure and the shield are applied.
                hero->curMp = 0;
                // There may be no last attacker, in which case the control is left out and the
                // cure still follows.
                if (hero->lastAttacker) createControlBuff(*hero->lastAttacker, BUFF_TYPE_CONTROL_HUNMI);
                cure(*hero);
                createWudiImmuneShield(*hero, 1);
            })
            .tail();
    }
};

static Unit<qoZhugeliang_0, qoZhugeliang_1, qoZhugeliang_2, qoZhugeliang_3, qoZhugeliang_4> zhugeliang{2009};
