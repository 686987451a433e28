/*
 * Slot 2 only marks what he has learnt: with it, slot 0 taunts those it hits and then heals him by
 * a part of the damage. The damage travels from onHit to the end of play in damageValue. Slot 1
 * guards him against physical damage and strikes nobody.
 */
#include "kinds.h"

// A wall of a man: he taunts whom he hits, lives on it, and hardly feels a blade.

struct qoChenwu_2 : QuietSkill {};  // lets slot 0 taunt and heal

struct qoChenwu_0 : qoBaseSkill {
    double damageValue = 0;
    // A true result means that slot 2 is there, and the closing step of play relies on this when
    // it uses the sibling unchecked.
    bool strong() const { return !isQteRedo && sibling<qoChenwu_2>(); }
    void initMy() override {
        form = Melee;
        hitFrame = 8_f;
    }
    void onHit(qoHero& target, const Hit& hit) override {
        if (strong()) createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        damageValue = hit.damage;
    }
    void play(Cast& cast) override {
        // The skill object outlives the cast, so without this a cast that hits nothing would heal
        // by the damage of an earlier one.
        damageValue = 0;
        qoBaseSkill::play(cast);
        cast.idle().then([this] {
            if (!strong() || damageValue <= 0) return;
            auto* rest = sibling<qoChenwu_2>();
            rest->popupSkillBubble();
            // After a hit for 500 and with a base of 30 in slot 2 he gets 100 + 30 = 130.
            addHp(*hero, damageValue * 0.2 + rest->getDamageAbsBase());
            createCureEffect(*hero);
        });
    }
};

struct qoChenwu_1 : qoBaseSkill {
    void initMy() override { aim = {Self, Self}; }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .at(1_s)
            .then([this] { createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_DEFEND_PHYSIC, 0.75, 0, 2); })
            .tail()
            .lift()
            .back();
    }
};

static Unit<qoChenwu_0, qoChenwu_1, qoChenwu_2> chenwu{3019};
