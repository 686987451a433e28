/*
 * Hits of slots 0, 1 and 2 fill his energy gauge through gather. Each of them ends by chaining
 * slot 3, directly or by way of slot 2, and slot 3 does nothing until the gauge is full. Then it
 * gives him the shield, empties the gauge and brings in slot 4 for HP and MP. A shield already up
 * when slot 1 begins sends it on to slot 2, whose damage heals him if the shield holds to the end.
 */
#include "kinds.h"

// Ten hits give him the dragon's gall, a shield under which his big skill goes on with the seven charges, and those heal him.

struct qoZhaoyun_4 : QuietSkill {
    void initMy() override {
        ratio = 0.3;
        sequenceName = "show";
    }
    void actionEx(Cast& cast) {
        cast.start()
            .at(16_f)
            .then([this] {
                calcCure(*hero);
                createInstantEffect(*hero, 2003);
                giveMp(*hero, 30);
            })
            .tail();
    }
};

struct qoZhaoyun_3 : QuietSkill {  // goes on with any skill that has filled his gauge
    void initMy() override { hero->energy.visible = true; }
    // The test sits here so that the other slots can chain this one blindly: short of a full gauge
    // it returns false and nothing is played.
    bool playFor(qoBaseSkill& source) override { return hero->energy.isFull() && qoBaseSkill::playFor(source); }
    void play(Cast& cast) override {
        cast.start()
            .at(27_f)
            .then([this] {
                createZhaoyunShield(*hero, getDamageAbsBase());
                hero->energy.clearCount();
            })
            .tail()
            .hook<qoZhaoyun_4>();
    }
};

struct ZhaoyunSkill : qoBaseSkill {        // slots 0, 1 and 2
    ZhaoyunSkill() { maxTimeout = 11_s; }  // for whole chains
    void gather() {
        // Without slot 3 nothing could empty the gauge, so it isn't filled either.
        if (sibling<qoZhaoyun_3>()) hero->energy.addCount();
    }
};

struct qoZhaoyun_0 : ZhaoyunSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Default, Column};
        hitFrame = 8_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(200)) createSuodingBuff(target);
        gather();
    }
    void play(Cast& cast) override {
        qoBaseSkill::play(cast);
        // Half of the normal attacks strike twice, and the second blow fills the gauge too. In a
        // scripted battle the roll isn't even made.
        if (!battle().start.script && isSucceedRate(500)) qoBaseSkill::play(cast);
        // Chained from a step because the gauge fills only as the blows land; asked while
        // building, it would miss them.
        if (!isQteRedo) cast.then([this] { chain<qoZhaoyun_3>(); });
    }
};

struct qoZhaoyun_2 : ZhaoyunSkill {  // the sixth charge stuns for sure
    // Sum over all charges of one use, reset in play; it becomes the heal at the end.
    double damageValue = 0;
    void initMy() override {
        aim = {Enemy, Random_1};
        ratio = 0.3;
    }
    void onHit(qoHero&, const Hit& hit) override {
        damageValue += hit.damage;
        gather();
    }
    Cast& rush(Cast& cast) {
        // Each rush chooses its target anew, so the charges may spread over several enemies, and
        // jumps there in no time.
        return cast.aimAgain()
            .each([this](qoHero& target) { hero->moveTo(target.getBeattackPosition(*hero, slot), 0); })
            .animate("skill2", 7_f, 1.5);
    }
    void play(Cast& cast) override {
        damageValue = 0;
        // An opening rush without a hit; the seven that strike follow in the loop.
        rush(cast.then([this] { popupSkillBubble(); })).wait(5_f);
        // The waits are cut to two thirds to match the animation speed of 1.5 in rush: 5 + 13 = 18
        // frames become 12 for each charge.
        for (int charge = 1; charge <= 7; charge++) {
            rush(cast)
                .riseEffect()
                .wait(5_f * 2 / 3)
                .targetEffects()
                .hitAll([this, charge](qoHero& target, const Hit& hit) {
                    // A charge that did no damage can't stun, not even the sixth.
                    if (hit.damage > 0 && isSucceedRate(charge == 6 ? 1000 : 300)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
                })
                .wait(13_f * 2 / 3);
        }
        cast.back().then([this] {
            // The shield is looked at after the last charge: seven hits of 100 give back 700 HP if
            // it still holds, and nothing if it broke on the way.
            if (damageValue > 0 && hero->is(ZhaoyunShield)) {
                addHp(*hero, damageValue);
                createInstantEffect(*hero, 2003);
            }
            chain<qoZhaoyun_3>();
        });
    }
};

struct qoZhaoyun_1 : ZhaoyunSkill {  // a spear into each of the nine cells
    void initMy() override { aim = {Enemy, Random_5}; }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(300)) createControlBuff(target, BUFF_TYPE_CONTROL_CHENMO);
        gather();
    }
    void play(Cast& cast) override {
        int thrown = 0;
        cast.screen().start().at(27_f);
        for (int cell : battle().luck.order(9)) {
            // Each spear follows the last after 0.065 to 0.16 seconds, so all nine take between
            // about 0.6 and 1.4 seconds.
            cast.wait(0.065_s + Time(battle().chance.randomRange(0, 0.095_s))).bomb(getCombatHeroPos(cast.first().forceType, cell));
            cast.hitCell(cell);
            if (++thrown % 3 == 0) cast.sound("audio/sound/attack_lxh_rx.mp3");
        }
        // The shield is noted while the cast is built, so one that breaks during the throws still
        // earns the charges. Slot 3 is left out in that case because slot 2 chains it at its own
        // end.
        cast.lift().back().then([this, hasShield = hero->is(ZhaoyunShield)] {
            if (hasShield && sibling<qoZhaoyun_2>()) chain<qoZhaoyun_2>();
            else chain<qoZhaoyun_3>();
        });
    }
};

static Unit<qoZhaoyun_0, qoZhaoyun_1, qoZhaoyun_2, qoZhaoyun_3, qoZhaoyun_4> zhaoyun{2014, {.charges = 10}};
