/*
 * Drains and taunts enemies, and turns his own charm after death into something his side can use.
 * qoYujin_3 revives him charmed, and its makeAmends is called by slots 0 and 1 to repay friends he
 * hits in that state. qoYujin_4 is hooked behind slots 0 and 2 and cleanses one friend. Slot 1
 * runs in two stages: play throws, and hited decides whether follow adds a melee blow.
 */
#include "kinds.h"

// He taunts and takes MP. Killed, he surrenders: he stands up again, but charmed.

struct qoYujin_3 : DyingSkill {  // awake, a charm halves what he suffers, and friends whom he hits gain by it
    void initMy() override { reduceStep = DamageStep::AfterShields; }
    // Both conditions must hold: awake and charmed, 200 damage becomes 100; otherwise it passes
    // unchanged.
    double reduce(double damage, const Hit&) override { return hero->isAwake() && hero->is(Meihuo) ? damage * 0.5 : damage; }
    void play(Cast& cast) override {
        cast.start()
            .at(hitFrame)
            .then([this] {
                heal(*hero, hero->maxHp * 0.5 + getDamageAbsBase());
                createControlBuff(*hero, BUFF_TYPE_CONTROL_MEIHUO);
            })
            .tail();
    }
    void makeAmends(qoHero& target) {
        // Equal force types mean that he struck his own side, so ordinary hits on enemies give
        // nothing.
        if (hero->isAwake() && target.forceType == hero->forceType) giveMp(target, 20);
    }
};

struct qoYujin_4 : QuietSkill {  // frees a friend of his debuffs, and spurs him on
    qoHero* afflicted() const {
        for (qoHero* other : friends())
            if (battle().buffs.heroHasDebuffThisRound(*other)) return other;
        return nullptr;
    }
    void cleanse(qoHero& target) {
        battle().buffs.removeHeroAllDebuff(target);
        createInstantEffect(*hero, skillRecord.targetEffectId);
        createBuff(target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, 0.2, getDamageAbsBase(), 2);
    }
    void actionEx(Cast& cast) {
        // Without a debuffed friend no steps are queued, and the turn loses no time.
        if (!afflicted()) return;
        cast.start()
            .at(20_f)
            .then([this] {
                // Looked up again, since 20 frames have passed and the friend found before may be
                // dead or already free. It may be another one now, or none.
                if (qoHero* target = afflicted()) cleanse(*target);
            })
            .tail();
    }
};

struct qoYujin_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Random_1};
        hitFrame = 7_f;
        riseEffectDelayTime = 0.2_s;
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isQteRedo) return;
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        giveMp(target, hero->isAwake() && target.is(Zuzhou) ? -20 : -10);
    }
    void play(Cast& cast) override {
        qoBaseSkill::play(cast);
        // A redo ends here, so it neither cleanses nor repays.
        if (isQteRedo) return;
        cast.hook<qoYujin_4>().then([this] {
            if (auto* surrender = sibling<qoYujin_3>())
                for (qoHero* hurt : hurtList) surrender->makeAmends(*hurt);
        });
    }
};

struct qoYujin_1 : qoBaseSkill {  // a throw, and a blow if that didn't kill
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        if (target.curMp > 0) giveMp(target, -10);
    }
    void play(Cast& cast) override {
        // Set at each throw and not in initMy, because follow() lowers the same field to 0.7 and
        // the next throw would otherwise keep that.
        ratio = 2;
        cast.screen()
            .start()
            .then([this, &target = cast.first()] {
                if (hero->isAwake() && target.getHpPercent() > 50) createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.5, 0, 2);
            })
            .at(28_f)
            .shootAll()
            .tail()
            .lift()
            .back();
    }
    void hited(const Hit& hit) override {
        endUse();
        // A hit without damage brings no MP, no healing and no second blow, and neither does one
        // that lands after his own death. endUse has run by then in both cases.
        if (hit.damage <= 0 || hero->isDie()) return;
        if (auto* surrender = sibling<qoYujin_3>()) surrender->makeAmends(hit.target);
        if (hit.killed) addHp(*hero, hero->maxHp * 0.2);
        else if (Cast* blow = cast()) follow(*blow);
    }
    void follow(Cast& cast) {
        ratio = 0.7;
        cast.charge(cast.first().getBeattackPosition(*hero, 0)).animate("phyattack").then([this] {
            createInstantEffect(*hero, skillRecord.riseAttackEffectId);
        });
        // The blow lands 7 frames into the animation, and the second wait covers the rest of it,
        // so he doesn't turn back in mid-swing.
        cast.wait(7_f).hitAll().wait(hero->getAnimDuration("phyattack") - 7_f).back();
    }
};

struct qoYujin_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        sequenceName = "show";
        skillRecord.riseEffectId = 0;
    }
    void play(Cast& cast) override {
        cast.start()
            .at(23_f)
            .then([this] {
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSIC, 0.5, getDamageAbsBase(), 3);
                hero->setNextRoundViolent();
            })
            .tail()
            .back()
            .hook<qoYujin_4>();
        if (hero->isAwake()) cast.then([this] { giveMp(*hero, 30); });
    }
};

static Unit<qoYujin_0, qoYujin_1, qoYujin_2, qoYujin_3, qoYujin_4> yujin{1014, {.stops = {90}}};
