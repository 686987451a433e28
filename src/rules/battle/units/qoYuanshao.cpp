/*
 * Builds up magic damage on his side, then lets him feed on his own health. qoYuanshao_3 gives
 * lasting bonuses at InitShow. qoYuanshao_4 is hooked ahead of slots 0 and 2 and buffs him before
 * they hit, while slot 1 hands out the large two-turn buff without that hook.
 */
#include "kinds.h"

// The head of the alliance doubles what his side deals, and is proud while he has half of his HP.

struct qoYuanshao_3 : qoBaseSkill {  // awake, the more for each of the wise
    void initMy() override {
        aim = {Self, Random_5};
        passiveTriggerType = InitShow;
    }
    void action() override {
        popupSkillBubble();
        Targets wise = selectTarget();
        // The others must be gone before the loop, because the awake bonus below is multiplied by
        // the size of this list.
        std::erase_if(wise, [](qoHero* other) { return !other->isIntelligenceHero(); });
        for (qoHero* other : wise) {
            // Asleep it is 0.05 for each. Awake with three wise heroes it is 0.05 * (1 + 3) = 0.2
            // for each of the three.
            other->addExtraMagicDamageRatio(0.05 * double(1 + (hero->isAwake() ? wise.size() : 0)));
            other->addExtraMagicDamageAbs(getDamageAbsBase());
            bubble(MagicDamageUp, *other);
        }
    }
};

struct qoYuanshao_4 : QuietSkill {
    void initMy() override { sequenceName = "skill3"; }
    void actionEx(Cast& cast) {
        // Exactly 50 percent still passes. Below that no step is queued, so the attack follows
        // without delay.
        if (hero->getHpPercent() < 50) return;
        cast.start()
            .at(20_f)
            .then([this] {
                createBuff(*hero, BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC, 0.2, getDamageAbsBase(), 1);
                if (hero->isAwake()) giveMp(*hero, 10);
            })
            .tail();
    }
};

struct qoYuanshao_0 : qoBaseSkill {
    void initMy() override {
        form = Missile;
        hitFrame = 6_f;
    }
    void onHit(qoHero& target, const Hit&) override {
        if (hero->isAwake() && isSucceedRate(500)) createControlBuff(target, BUFF_TYPE_CONTROL_HUNMI);
    }
    void play(Cast& cast) override {
        if (!isQteRedo) cast.hook<qoYuanshao_4>();
        qoBaseSkill::play(cast);
    }
};

struct qoYuanshao_1 : qoBaseSkill {  // one kind of damage for all; awake, his own kind for each of the two best
    void initMy() override { aim = {Self, Random_5}; }
    void inspire(qoHero& target, bool magic) {
        createInstantEffect(target, magic ? 40160011 : 40160012);
        createBuff(target, magic ? BUFF_TYPE_PROPERTY_DAMAMGE_MAGIC : BUFF_TYPE_PROPERTY_DAMAMGE_PHYSIC, 1, getDamageAbsBase(), 2);
    }
    void play(Cast& cast) override {
        cast.screen()
            .start()
            .at(30_f)
            .then([this, side = cast.targets()] {
                // Without awakening the kind is rolled once, outside the loop, so the whole side
                // gets the same one. Awake there is no roll, and each target's attack type
                // decides.
                bool awake = hero->isAwake(), magic = !awake && isSucceedRate(500);
                for (qoHero* target : awake ? strongestAndWisest(side) : side)
                    inspire(*target, awake ? target->attackType == EAttackType::Magic : magic);
            })
            .tail()
            .lift()
            .back();
    }
};

struct qoYuanshao_2 : qoBaseSkill {
    void initMy() override {
        aim = {Enemy, Random_5};
        ratio = 0.7;
    }
    void play(Cast& cast) override { cast.hook<qoYuanshao_4>().start().at(10_f).bomb().wait(7_f).hitAll().tail().back(); }
};

static Unit<qoYuanshao_0, qoYuanshao_1, qoYuanshao_2, qoYuanshao_3, qoYuanshao_4> yuanshao{4016};
