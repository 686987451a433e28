/*
 * The slots hand the turn to each other with chain, and srcSkill tells every link which skill
 * began it. Kills are noted in that first skill, so a later link can see them and go to slot 4.
 * Slot 3 gathers energy, and when it is full starts slot 2, which may lead to slot 1. The tests on
 * srcSkill at the ends of the links keep a turn from running into slot 3 a second time where it
 * began there.
 */
#include "kinds.h"
#include <algorithm>

// A spoilt child with a dark side. Every blow that she gives or takes ends in slot 3, whose fifth time sets off slot 2; this
// blackens her, and when she was black already it goes on into the big skill. A kill brings in slot 4 before.

struct DongbaiSkill : qoBaseSkill {
    bool killTargeted = false;  // in the turn that began with it
    // Set in the constructor so that a slot's initMy can still replace it, as slots 3 and 4 do.
    DongbaiSkill() { maxTimeout = 14_s; }
    // The cast is unchecked, so each skill that can begin a chain here must derive from
    // DongbaiSkill.
    DongbaiSkill& source() const { return static_cast<DongbaiSkill&>(*srcSkill); }
    // Written to the skill that began the turn, not to the one that strikes. Once true it stays so
    // for the turn, even if later hits kill nobody.
    void onHit(qoHero&, const Hit& hit) override { source().killTargeted = source().killTargeted || hit.killed; }
    void action() override {  // a chain that comes back to it goes on with what it has killed
        killTargeted = false;
        qoBaseSkill::action();
    }
};

struct qoDongbai_2 : DongbaiSkill {
    bool wasBlack = false;
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override;
};

struct qoDongbai_3 : DongbaiSkill {
    void initMy() override {
        aim = {Self, Self};
        passiveTriggerType = Beattacked;
        alsoWhenDead = true;
        maxTimeout = 13_s;
        skillDurationTime = 2.5_s;
    }
    // Alive she takes the usual way. Dead she skips pose and energy and goes straight to slot 2,
    // unless DongbaiHeihuaTriggered is set already; then nothing happens.
    void action() override {
        if (!hero->isDie()) DongbaiSkill::action();
        else if (!hero->is(DongbaiHeihuaTriggered)) cast({hero}, *this)->back().then([this] { chain<qoDongbai_2>(); });
    }
    void play(Cast& cast) override {
        cast.start()
            .at(2_s)
            .sound("audio/sound/rise_normal.mp3")
            .then([this] {
                // The charge is counted before the test, so the blow that fills the energy also
                // brings the buff.
                hero->energy.addCount();
                if (hero->energy.isFull()) createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.2, getDamageAbsBase(), 2);
            })
            .tail()
            .then([this] {
                // The energy is emptied only here, after the buff step has seen it full, and
                // before the chain, so that slot 2 starts from zero. Without slot 2 it is not
                // emptied at all.
                if (hero->energy.isFull() && sibling<qoDongbai_2>()) {
                    hero->energy.clearCount();
                    chain<qoDongbai_2>();
                }
            });
    }
};

struct qoDongbai_4 : DongbaiSkill {  // raises or heals the strongest of her people
    void initMy() override {
        aim = {Self, Self};
        maxTimeout = 5_s;
    }
    // No turn or trigger of its own: it plays only when slot 0 or slot 1 chains to it after a
    // kill.
    void action() override {}
    qoHero* getTarget() const {
        qoHero* best = nullptr;
        for (qoHero* other : battle().getHeros(hero->forceType)) {
            if (!other->isCountryQun()) continue;
            // The dead go before the living, and among equals the greater force wins; on a tie the
            // earlier one stays. Of a living hero with force 90 and two dead with 40 and 60 it
            // picks the dead one with 60.
            if (!best || other->isDie() > best->isDie() || (other->isDie() == best->isDie() && other->force > best->force)) best = other;
        }
        return best;
    }
    void play(Cast& cast) override {
        // These two come on top of the one that slot 3 adds, so a kill is worth three charges:
        // from 2 she goes to 4 here and to the full 5 in slot 3.
        hero->energy.addCount(2);
        cast.start()
            .at(1.5_s)
            .then([this] {
                qoHero* target = getTarget();
                // Null when her side has no Qun hero at all; the turn still goes on to slot 3.
                if (!target) return;
                addHp(*target, hero->physicAttack + getDamageAbsBase());
                if (target != hero) createInstantEffect(*target, 41010013);
                giveMp(*target, 30);
            })
            .tail()
            .back()
            .then([this] {
                // If slot 3 began the turn it has had its part, and going back would count the
                // same blow twice.
                if (srcSkill->slot != 3) chain<qoDongbai_3>();
            });
    }
};

struct qoDongbai_0 : DongbaiSkill {
    // Asks the aim that action chose and not the hero, so hits and movement agree through the
    // whole cast even if her state changes on the way.
    bool black() const { return aim.target == Random_5; }
    void initMy() override { hero->energy.visible = true; }
    void onHit(qoHero& target, const Hit& hit) override {
        DongbaiSkill::onHit(target, hit);
        if (black()) createSuodingBuff(target);
    }
    void action() override {
        // Must be settled before the base action, which picks the targets by it.
        aim = {Enemy, hero->is(DongbaiHeihua) ? Random_5 : Default};
        DongbaiSkill::action();
    }
    void play(Cast& cast) override {
        if (black()) {
            cast.charge(getFormationRowFrontPos(hero->forceType, 2)).start().at(1.5_s).sound("audio/sound/vo_female.mp3");
            cast.then([this] { createInstantEffect(*hero, 41010000); });
            // The three columns are struck a tenth of a second apart, in place of the one blow for
            // all.
            cast.at(1.6_s).hitColumn(1).at(1.7_s).hitColumn(2).at(1.8_s).hitColumn(3);
        } else cast.charge().start().at(1.6_s).sound("audio/sound/vo_female.mp3").hitAll();
        cast.tail().back().then([this] {
            // Slot 4 is tried only after a kill outside a redo, and it leads on to slot 3 itself.
            // Slot 3 is called from here in all other cases, also when chain reports that slot 4
            // could not be started.
            if (isQteRedo || !killTargeted || !chain<qoDongbai_4>()) chain<qoDongbai_3>();
        });
    }
};

struct qoDongbai_1 : DongbaiSkill {
    qoHero* weakest = nullptr;  // in the present blow
    double damageValue = 0;
    int hits = 0;
    void initMy() override { aim = {Enemy, Random_5}; }
    void onHit(qoHero& target, const Hit& hit) override {
        DongbaiSkill::onHit(target, hit);
        damageValue += hit.damage;
    }
    void hitAll(const Targets& targets) {
        // Chosen anew in each blow, so strikeAgain finds the one from the fourth.
        weakest = nullptr;
        for (qoHero* target : targets) {
            if (!weakest || target->getHpPercent() < weakest->getHpPercent()) weakest = target;
            target->resume();
            strike(*target);
        }
        // The count stands first so that it goes up with each blow, even one that leaves nobody
        // alive. On the fourth, one survivor drawn by luck gets the control; the test for an empty
        // list also keeps the remainder from dividing by zero.
        if (Targets left = living(targets); ++hits == 4 && !left.empty())
            createControlBuff(*left[battle().luck.range() % left.size()], BUFF_TYPE_CONTROL_HUNMI);
    }
    void play(Cast& cast) override {
        // Set on every cast and not in initMy, because strikeAgain leaves it at 1.
        damageSectionCount = 4;
        hits = 0;
        damageValue = 0;
        weakest = nullptr;
        cast.screen()
            .start()
            .at(47_f)
            .sound("audio/sound/voice_female_attack01.mp3")
            .then([this, side = cast.first().forceType] {
                for (int effect : {41010010, 41010011}) createBombEffect(side, getCombatHeroPos(side, 5), effect);
            })
            .lift();
        // Each blow holds its own copy of the targets chosen for the cast, so all four go to the
        // same heroes.
        for (Time when : {62_f, 73_f, 86_f, 90_f}) cast.at(when).then([this, targets = cast.targets()] { hitAll(targets); });
        // Decided while the cast is being put together, not when the frame comes.
        if (hero->is(DongbaiHeihua)) strikeAgain(cast);
        cast.tail(hero->is(DongbaiHeihua) ? 95_f : 90_f).back().then([this] {
            // A kill leads to slot 4 whoever began the turn. Slot 3 follows from here only when
            // the big skill began it; otherwise the chain has been through slot 3 or started
            // there.
            if ((!source().killTargeted || !chain<qoDongbai_4>()) && srcSkill == this) chain<qoDongbai_3>();
        });
    }
    void strikeAgain(Cast& cast) {  // black, she gives the weakest half of it all once more
        cast.at(137_f)
            .sound("audio/sound/vo_female.mp3")
            .then([this] {
                if (weakest && damageValue > 0)
                    createBombEffect(weakest->forceType, getCombatHeroPos(weakest->forceType, weakest->cell), 41010012);
            })
            .at(142_f)
            .then([this] {
                // The extra strike is a single blow and must not count as one of four. If the four
                // blows did 800 in total over all targets, the weakest takes 400.
                damageSectionCount = 1;
                if (weakest && damageValue > 0) strike(*weakest, damageValue / 2);
            });
    }
};

// Stands outside the class because it chains to slots 1 and 3, which are declared after it.
void qoDongbai_2::play(Cast& cast) {
    cast.start()
        .at(29_f)
        .sound("audio/sound/rise_normal.mp3")
        .then([this] {
            hero->rise(hero->physicAttack + getDamageAbsBase());
            createInstantEffect(*hero, 2004);
        })
        .at(59_f)
        .sound("audio/sound/voice_female_attack01.mp3")
        .then([this] {
            // Must be read before the buff below, or she would seem to have been black each time
            // and go on to the big skill at once.
            wasBlack = hero->is(DongbaiHeihua);
            createBuff(*hero, BUFF_TYPE_MISC_HEIHUA, 0, 0, 2);
        })
        .tail()
        .back()
        .then([this] {
            // Slot 1 is tried only if she was black before this cast. If it does not start, slot 3
            // ends the turn, but only when slot 2 began it.
            if ((!wasBlack || !chain<qoDongbai_1>()) && srcSkill == this) chain<qoDongbai_3>();
        });
}

static Unit<qoDongbai_0, qoDongbai_1, qoDongbai_2, qoDongbai_3, qoDongbai_4> dongbai{4101, {.charges = 5, .stops = {75}}};
