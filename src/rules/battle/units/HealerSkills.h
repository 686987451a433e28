// The skills of healers who fight from their place and turn what they do into HP for their weakest friend.
#pragma once
#include "kinds.h"

// After the normal attack.
struct MendingHook : QuietSkill {
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.2;
        sequenceName = "skill2";
    }
    void actionEx(Cast& cast) {
        cast.start().at(19_f).aimAgain().each([this](qoHero& target) { mend(target); }).tail();
    }
    virtual void mend(qoHero& target) { cure(target); }
};

struct MendingAttack : HookedSkill<MendingHook> {
    void initMy() override {
        form = Magic;
        hitFrame = 9_f;
        attackHitDelayTime = 7_f;
    }
};

// The big skill: what the enemy with most HP loses, the weakest friend gets.
struct TransfusingSkill : qoBaseSkill {
    void initMy() override {
        form = Magic;
        aim = {Enemy, Condition_MaxHp};
        hitFrame = 28_f;
        attackHitDelayTime = 20_f;
        ratio = 1.5;
    }
    void onHit(qoHero&, const Hit& hit) override {
        for (qoHero* weak : weakest(friends(), 1)) mend(*weak, hit.damage);
    }
    virtual void mend(qoHero& target, double amount) { heal(target, amount); }
};

// When a friend has fallen.
struct MourningSkill : qoBaseSkill {
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.2;
        passiveTriggerType = FriendDied;
        sequenceName = "show";
    }
    void play(Cast& cast) override { cast.aimAgain(true).start().at(15_f).cureAll().tail(); }  // it may have waited for the big skill
};
