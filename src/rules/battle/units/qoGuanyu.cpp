/*
 * The energy count drives him: slots 1 and 2 earn points, and slot 3, hooked by slots 0, 1 and 2,
 * spends them to make him Wusheng. In that state the awe method, called from each attack's onHit,
 * lays Canfei and a lock. Those marks feed back into the attacks: slot 0 turns into slot 2 against
 * a Canfei target if he has slot 4, and slot 2 is sure to be violent against a locked one.
 */
#include "kinds.h"

// He strikes who is worst armoured. With three points he becomes the god of war for a round: what he hits is crippled and locked.

struct qoGuanyu_3 : QuietSkill {  // before each of his attacks
    void initMy() override { aim = {Self, Random_5}; }
    void actionEx(Cast& cast) {
        cast.start()
            .at(5_f)
            .then([this] {
                for (qoHero* target : selectTarget()) createBuff(*target, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 0.2, getDamageAbsBase(), 2);
                // As this runs before the attack, points earned by that attack wait for his next
                // one. The count drops to zero, so the next change needs three new points.
                if (hero->energy.count >= 3) {
                    hero->energy.clearCount();
                    createWushengBuff(*hero);
                }
            })
            .tail();
    }
};

struct qoGuanyu_4 : NamedSkill {  // strengthens slot 2, and lets slot 0 turn into it
    void initMy() override { ratio = 0.2; }
    void action() override {
        popupSkillBubble();
        createInstantEffect(*hero, skillRecord.riseEffectId);
    }
};

struct GuanyuSkill : qoBaseSkill {
    void awe(qoHero& target) {
        if (hero->is(Wusheng)) {
            createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
            createSuodingBuff(target);
        }
    }
};

struct qoGuanyu_2 : HelpedSkill<qoGuanyu_4, GuanyuSkill> {
    // Allows one lock and one bonus point per cast; play resets it.
    bool locked = false;
    void initMy() override {
        aim = {Enemy, Condition_MinPhyDefend};
        ratio = 2;
    }
    bool isMustViolent(const qoHero& target) override { return mustViolent || hasBuff(target, BUFF_TYPE_MISC_SUODING); }
    void onHit(qoHero& target, const Hit& hit) override {
        heal(*hero, 0.2 * hit.damage);
        awe(target);
    }
    void hitOne(qoHero& target) {
        Hit hit = strike(target);
        // Measured against max HP, not what was left: with 1000 max HP, 499 damage earns a point
        // and 500 does not.
        if (hit.damage < 0.5 * target.maxHp) hero->energy.addCount();
        // The bonus needs slot 4 and is withheld when the blow both killed and was violent.
        // Together with the point above, one target can thus yield two points.
        if (locked || !helper() || (hit.killed && hit.violent)) return;
        locked = true;
        hero->energy.addCount();
        createSuodingBuff(target);
    }
    void play(Cast& cast) override {
        locked = false;
        cast.hook<qoGuanyu_3>().charge().start().at(16_f).each([this](qoHero& target) { hitOne(target); }).tail().back();
    }
};

struct qoGuanyu_0 : GuanyuSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Condition_MinPhyDefend};
        hitFrame = 6_f;
        hero->energy.visible = true;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (isSucceedRate(300)) createControlBuff(target, BUFF_TYPE_CONTROL_CANFEI);
        awe(target);
    }
    void action() override {  // a cripple gets slot 2
        Targets found = selectTarget();
        // The empty test must come first, as found[0] needs an element.
        bool easy = !found.empty() && found[0]->is(Canfei) && sibling<qoGuanyu_4>();
        // If the chain to slot 2 does not come about, he falls back on his ordinary attack instead
        // of losing the action.
        if (!easy || !chain<qoGuanyu_2>()) GuanyuSkill::action();
    }
    void play(Cast& cast) override {
        // A redo skips slot 3, so it neither renews the friends' buff nor spends points.
        if (!isQteRedo) cast.hook<qoGuanyu_3>();
        qoBaseSkill::play(cast);
    }
};

struct qoGuanyu_1 : GuanyuSkill {
    void initMy() override {
        aim = {Enemy, Condition_MinPhyDefend};
        ratio = 3;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        heal(*hero, 0.2 * hit.damage);
        awe(target);
    }
    void hited(const Hit& hit) override {
        qoBaseSkill::hited(hit);
        // Each target that outlives its hit gives a point, so only a kill earns none.
        if (!hit.killed) hero->energy.addCount();
    }
    void play(Cast& cast) override { cast.screen().hook<qoGuanyu_3>().start().at(38_f).shootAll().lift().tail().back(); }
};

static Unit<qoGuanyu_0, qoGuanyu_1, qoGuanyu_2, qoGuanyu_3, qoGuanyu_4> guanyu{2002, {.charges = 3, .stops = {60, 0, 60}}};
