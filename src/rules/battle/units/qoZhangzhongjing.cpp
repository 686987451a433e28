/*
 * Healing runs through every slot: slot 0 cures the weakest friend and may pass a smaller cure to
 * a second one through slot 4. Slot 1 cures a dead hero or, if there is none, the weakest. Slot 2
 * attacks and hands the damage on as HP, and slot 3 sometimes cures him when he is hit.
 */
#include "kinds.h"

// The sage of medicine. Even his normal attack heals, and his big skill raises the dead.

struct qoZhangzhongjing_4 : QuietSkill {  // now and then a second patient
    void initMy() override { ratio = 0.5; }
    // Gets the patient of the normal attack, to leave him out and cure the weakest of the other
    // friends. If there are no others, no steps are added.
    void actionEx(Cast& cast, qoHero& first) {
        if (!isSucceedRate(200)) return;
        Targets others = friends();
        std::erase(others, &first);
        if (others.empty()) return;
        cast.as(*this, weakest(others, 1))
            .start()
            .at(5_f)
            .each([this](qoHero& target) { battle().calcCure(*hero, target, *this, 20_f); })
            .targetEffects()
            .tail();
    }
};

struct qoZhangzhongjing_0 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Condition_MinHpPercent};
        ratio = 0.5;
    }
    void play(Cast& cast) override {
        cast.start().at(22_f).each([this](qoHero& target) { calcCure(target); }).targetEffects().tail();
        // Hooked after the first cure, so the second follows it. A redo cures one patient only.
        if (!isQteRedo) cast.hook<qoZhangzhongjing_4>(cast.first());
    }
};

struct qoZhangzhongjing_1 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Random_1_Died};
        ratio = 1.5;
    }
    void action() override {  // it chooses when it heals
        // Cast on himself, so that it starts whether or not somebody is dead.
        cast({hero}, *this)
            ->screen()
            .start()
            .at(25_f)
            .then([this] {
                // The first call only asks whether there is a dead hero, the second picks one.
                // Both run at the moment of healing, so a friend who fell during the first 25
                // frames can still be raised.
                for (qoHero* target : selectTarget().empty() ? selectTarget({Self, Condition_MinHpPercent}) : selectTarget()) {
                    calcCure(*target);
                    createInstantEffect(*target, skillRecord.targetEffectId);
                }
            })
            .tail()
            .lift();
    }
};

struct qoZhangzhongjing_2 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 16_f;
        ratio = 2;
    }
    void onHit(qoHero&, const Hit& hit) override {
        // Looked up afresh at each hit, so the HP goes to whoever is weakest at that moment, in
        // the full amount of the damage.
        for (qoHero* weak : selectTarget({Self, Condition_MinHpPercent})) {
            addHp(*weak, hit.damage);
            createInstantEffect(*weak, skillRecord.targetEffectId);
        }
    }
};

struct qoZhangzhongjing_3 : qoBaseSkill {
    void initMy() override {
        aim = {Self, Self};
        ratio = 0.1;
        sequenceName = "show";
        passiveTriggerType = Beattacked;
    }
    void action() override {
        // One hit in five, and not while he is playing another animation, which this one would
        // disturb.
        if (isSucceedRate(200) && !hero->isPlaying()) playFor(*this);
    }
    void play(Cast& cast) override {
        cast.start().at(22_f).then([this] { calcCure(*hero); }).tail().idle().release();
    }
};

static Unit<qoZhangzhongjing_0, qoZhangzhongjing_1, qoZhangzhongjing_2, qoZhangzhongjing_3, qoZhangzhongjing_4> zhangzhongjing{4006};
