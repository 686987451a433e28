/*
 * Stuns, taunts and cripples on one side, a passive that feeds on the crippled on the other. Slot
 * 0 hooks slot 4 ahead of its own blow and, awake, cripples its target. Slot 3 looks for that
 * state in whoever strikes him: it cuts the damage in reduce and strikes back from action. Being
 * awake widens this from physical attackers to all.
 */
#include "AnsweringSkill.h"
#include "kinds.h"
#include <algorithm>
#include <utility>

// The king of the south stuns whole sides, shrugs off the crippled and hits back at them.

struct qoMenghuo_4 : QuietSkill {  // before his first normal attack
    // Nothing here sets it back, so the opening comes once for each skill object.
    bool triggered = false;
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        if (isSucceedRate(300)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    void actionEx(Cast& cast) {
        // Sets the mark and tests its old value in one go; later calls add no steps to the cast.
        if (std::exchange(triggered, true)) return;
        cast.start()
            .at(20_f)
            .aimAgain()
            .hitAll()
            .then([this] {
                // Only survivors of these hits count, and with none left there is nobody to stun.
                // This stun comes without a roll, on top of the ones rolled in onHit.
                if (qoHero* strongest = highest(living(hurtList), &qoHero::force); strongest && hero->isAwake())
                    createControlBuff(*strongest, BUFF_TYPE_CONTROL_HUNMI);
            })
            .tail();
    }
};

struct qoMenghuo_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        // Decided once, at set-up.
        aim = {Enemy, hero->isAwake() ? Condition_MaxMp : Random_1};
        hitFrame = 12_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (!isQteRedo) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        if (hero->isAwake()) createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
    }
    void play(Cast& cast) override {
        // Hooked before the base class queues the attack, so that slot 4 comes first. A redo
        // doesn't open again.
        if (!isQteRedo) cast.hook<qoMenghuo_4>();
        qoBaseSkill::play(cast);
    }
};

struct qoMenghuo_1 : ControlSkill<BUFF_TYPE_CONTROL_HUNMI, 200> {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
    }
    void play(Cast& cast) override {
        Point place = getCombatHeroPos(cast.first().forceType, 5);
        // Stops 180 short of the place, seen in his own direction. With a forward of 1 and a place
        // at x = 500 he halts at 320, with -1 at 680.
        place.x -= 180 * float(forward(hero->forceType));
        cast.screen()
            .charge(place)
            .start()
            .at(53_f)
            .hitAll()
            .then([this] {
                // The survivor with the most MP is stunned for certain, whatever the roll of the
                // base class gave.
                if (qoHero* keenest = highest(living(hurtList), &qoHero::curMp); keenest && hero->isAwake())
                    createControlBuff(*keenest, BUFF_TYPE_CONTROL_HUNMI);
            })
            .tail()
            .lift()
            .back();
    }
};

struct qoMenghuo_2 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        skillRecord.riseEffectId = 0;
    }
    void play(Cast& cast) override {
        cast.start().at(21_f).then([this] { heal(*hero, hero->maxHp * 0.2); }).tail().back();
    }
};

struct qoMenghuo_3 : AnsweringSkill<qoBaseSkill> {
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.2;
        passiveTriggerType = InitShow;
        reduceStep = DamageStep::Menghuo;
        skillRecord.hitEffectId = 1001;
    }
    // A missing attacker is simply not scorned, so callers may pass null.
    bool scorns(const qoHero* attacker) const {
        return attacker && attacker->is(Canfei) && (hero->isAwake() || attacker->attackType == EAttackType::Physic);
    }
    double reduce(double damage, const Hit& hit) override {
        if (!scorns(&hit.attacker)) return damage;
        bubble(hero->isAwake() ? JianMian : JianMianPhysic, *hero);
        // Awake, 1000 becomes 500 from any crippled attacker; otherwise it becomes 300, but from
        // physical ones only. The result never falls below 1.
        return std::max(damage * (hero->isAwake() ? 0.5 : 0.3), 1.0);
    }
    void action() override {
        // The first call shows the name and switches the trigger, so that from then on blows call
        // it. The isReply test keeps a reply from being answered in turn.
        if (std::exchange(passiveTriggerType, Beattacked) == InitShow) popupSkillBubble();
        else if (!isReply && scorns(hero->lastAttacker)) playFor(*this);
    }
    void play(Cast& cast) override {
        cast.start(13_f)
            .at(13_f)
            .then([this] {
                // Looked up anew, since the attacker may have died before this step runs.
                if (qoHero* attacker = livingAttacker(*hero)) strike(*attacker);
            })
            .tail()
            .back();
    }
};

static Unit<qoMenghuo_0, qoMenghuo_1, qoMenghuo_2, qoMenghuo_3, qoMenghuo_4> menghuo{2010, {.stops = {40}}};
