/*
 * Builds unit 21 from four skills. Two attacks taunt, and slot 2 raises both defences by a fifth.
 * Slot 3 reacts to being hit: its action may cast at the attacker, and its hited then strips the
 * shield of whoever took damage.
 */
#include "kinds.h"

// Mountain troops in light armour, who provoke whom they hit, and shoot back through any shield.

struct qoWudangfeijun_0 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 17_f;
    }
};
struct qoWudangfeijun_1 : ControlSkill<BUFF_TYPE_CONTROL_CHAOFENG> {
    void initMy() override { aim = {Enemy, Random_5}; }
    void play(Cast& cast) override { cast.screen().start().bomb().at(38_f).lift().hitAll().tail().back(); }
};
struct qoWudangfeijun_2 : NamedSkill {
    void action() override {
        popupSkillBubble();
        hero->addExtraPhysicDamageDefendRatio(0.2);
        hero->addExtraMagicDamageDefendRatio(0.2);
        bubble(PhysicMagicDefendUp, *hero);
    }
};
struct qoWudangfeijun_3 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 17_f;
        sequenceName = "phyattack";
        passiveTriggerType = Beattacked;
    }
    bool canClearImmuneShield(const qoHero&) override { return true; }
    void hited(const Hit& hit) override {
        // A hit that did no damage leaves the shield alone.
        if (hit.damage > 0) battle().buffs.clearHeroShield(hit.target);
        // Runs for a harmless hit too, so that the use is ended either way.
        endUse();
    }
    void action() override {
        qoHero* attacker = livingAttacker(*hero);
        // The attacker is tested first, so nothing is rolled or cast when there is none alive.
        if (attacker && isSucceedRate(200)) play(*cast({attacker}, *this));
    }
};

static Unit<qoWudangfeijun_0, qoWudangfeijun_1, qoWudangfeijun_2, qoWudangfeijun_3> wudangfeijun{21};
