/*
 * Builds unit 1006 from five skills. Slots 0 to 2 wrap different bases in XiahouyuanSkill, which
 * asks at each use whether slot 3 is there and, if so, adds the critical hits and the stripping of
 * shields. Slot 3 itself raises his physical damage. Slot 4 runs at his death, once, and drains
 * and weakens the enemies.
 */
#include "kinds.h"
#include <utility>

// An archer who, with slot 3, shoots through shields and immunity and never fails to finish the wounded. His death unmans the enemy.

struct qoXiahouyuan_3 : NamedSkill {
    void action() override {
        popupSkillBubble();
        hero->addExtraPhysicDamageRatio(0.2);
        hero->addExtraPhysicDamageAbs(getDamageAbsBase());
        bubble(PhysicDamageUp, *hero);
    }
};

template <class Base> struct XiahouyuanSkill : Base {  // slots 0, 1 and 2
    // Base depends on the template parameter, so sibling must be reached through this and marked
    // as a template.
    bool keen() const { return this->template sibling<qoXiahouyuan_3>(); }
    // Exactly 30 percent still counts as wounded.
    bool isViolent(const qoHero& target) override { return keen() && target.getHpPercent() <= 30; }
    bool canClearImmuneShield(const qoHero&) override { return keen(); }
    void onHit(qoHero& target, const Hit& hit) override {
        // The base goes first, so its own effect, such as the control of slot 1, is applied while
        // the shield is still up. A redo strips nothing.
        Base::onHit(target, hit);
        if (keen() && !this->isQteRedo) this->battle().buffs.clearHeroShield(target);
    }
};

struct qoXiahouyuan_0 : XiahouyuanSkill<VolleySkill> {
    void initMy() override {
        shots = {14_f, 19_f, 24_f};
        ratio = 0.4;
        missilePathType = Bezier;
    }
    Targets marks(size_t shot) override {  // the last arrow's aim stays: his next use begins with a draw
        // The first arrow goes to the default target and each later one draws afresh, so the three
        // may hit different enemies.
        aim.target = shot == 0 ? Default : Random_1;
        return selectTarget();
    }
};

struct qoXiahouyuan_1 : XiahouyuanSkill<ControlSkill<BUFF_TYPE_CONTROL_HUNMI>> {  // at all who have less force, or else the weakest
    void initMy() override {
        form = Magic;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 25_f;
        attackHitDelayTime = 7_f;
        ratio = 1.5;
    }
    void action() override {
        Targets lesser = enemies();
        // Equal force is not less: with 90 of his own, an enemy of 89 stays in the list and one of
        // 90 drops out.
        std::erase_if(lesser, [this](qoHero* enemy) { return enemy->force >= hero->force; });
        // The cast may yield no steps, and then nothing is played.
        if (Cast* steps = cast(lesser.empty() ? selectTarget() : lesser, *this)) play(*steps);
    }
};

struct qoXiahouyuan_2 : XiahouyuanSkill<qoBaseSkill> {
    void initMy() override {
        form = Missile;
        aim = {Enemy, Condition_MinHpPercent};
        hitFrame = 22_f;
        ratio = 2;
        missilePathType = Bezier;
    }
};

struct qoXiahouyuan_4 : qoBaseSkill {
    bool triggered = false;
    void initMy() override {
        form = Death;
        aim = {Self, Self};
        passiveTriggerType = DeathAttack;
    }
    void action() override { actionDead(); }
    // Both ways in, action and actionDead, share this flag, so the second to come does nothing.
    // The result tells the caller whether a cast was begun.
    bool actionDead() override { return !std::exchange(triggered, true) && !enemies().empty() && playFor(*this); }
    void play(Cast& cast) override {
        cast.start()
            .at(hitFrame)
            .then([this] {
                // Taking away as much as the maximum empties the bar, however full it was.
                for (qoHero* enemy : enemies()) giveMp(*enemy, -enemy->maxMp);
            })
            .wait(0.5_s)
            .then([this] {
                // The enemies are asked for again after the wait rather than kept from the step
                // before, as the field may have changed.
                for (qoHero* enemy : enemies()) createBuff(*enemy, BUFF_TYPE_PROPERTY_DAMAMGE_PHYSICMAGIC, -0.25, -getDamageAbsBase(), 2);
            });
    }
};

static Unit<qoXiahouyuan_0, qoXiahouyuan_1, qoXiahouyuan_2, qoXiahouyuan_3, qoXiahouyuan_4> xiahouyuan{1006};
