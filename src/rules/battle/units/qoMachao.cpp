/*
 * His attacks taunt, lock or silence, and being struck can set off a counter charge. Slot 1 builds
 * its own target list in action, before the cast, and marks then deals that list out shot by shot.
 * Slot 3 answers the attacker, shows the name of slot 2 while doing so, and ends by hooking slot
 * 4, which shields and cures him.
 */
#include "kinds.h"
#include <utility>

// He taunts and locks, and now and then rides down whoever struck him.

struct qoMachao_0 : qoBaseSkill {
    void initMy() override {
        form = Melee;
        aim = {Enemy, RandomRow};
        hitFrame = 13_f;
        ratio = 0.5;
    }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        // A redo still taunts but takes no MP.
        if (!isQteRedo) giveMp(target, -10);
    }
};

struct qoMachao_1 : VolleySkill {  // three spears, round about at those who aren't locked yet
    Targets targetList;
    void initMy() override {
        aim = {Enemy, Random_1};
        shots = {25_f, 30_f, 35_f};
        ratio = 1.2;
    }
    // Goes round the list: with two targets the three spears fly at the first, the second and the
    // first again. The list must not be empty, or the modulo would divide by zero.
    Targets marks(size_t shot) override { return {targetList[shot % targetList.size()]}; }
    void onHit(qoHero& target, const Hit&) override {
        createControlBuff(target, BUFF_TYPE_CONTROL_CHAOFENG);
        createSuodingBuff(target);
    }
    void action() override {
        // Charmed, he aims at his own side.
        targetList = hero->is(Meihuo) ? friends() : enemies();
        std::erase_if(targetList, [this](qoHero* target) { return hasBuff(*target, BUFF_TYPE_MISC_SUODING); });
        // When everybody is locked, one random draw per spear fills the list, and the same target
        // may come up twice. The number of draws is fixed beforehand, as the list grows inside the
        // loop.
        for (size_t draws = targetList.empty() ? shots.size() : 0; draws > 0; draws--)
            for (qoHero* target : selectTarget()) targetList.push_back(target);
        if (Cast* steps = cast(targetList, *this)) play(*steps);
    }
};

struct qoMachao_2 : ControlSkill<BUFF_TYPE_CONTROL_CHENMO> {
    void initMy() override {
        form = Melee;
        aim = {Enemy, Condition_MaxMp};
        hitFrame = 14_f;
        ratio = 2;
    }
};

struct qoMachao_4 : QuietSkill {  // after the counter charge
    void initMy() override {
        ratio = 0.2;
        sequenceName = "show";
        skillRecord.riseEffectId = 0;
    }
    void actionEx(Cast& cast) {
        cast.start()
            .at(25_f)
            .then([this] {
                createBuff(*hero, BUFF_TYPE_SHIELD_ROUNDREDUCE, 0.5, getDamageAbsBase(), 2);
                cure(*hero);
            })
            .tail();
    }
};

struct qoMachao_3 : HelpedSkill<qoMachao_2, ControlSkill<BUFF_TYPE_CONTROL_CHENMO>> {  // one chance a round
    int lastRound = 0;
    void initMy() override {
        ratio = 0.2;
        passiveTriggerType = Beattacked;
        sequenceName = "skill2";
    }
    void action() override {
        int round = battle().round.getCurRound();
        qoHero* attacker = livingAttacker(*hero);
        // The exchange stands first on purpose of the rule: the first blow of a round uses up the
        // chance, even if no living attacker is found or the roll fails.
        if (std::exchange(lastRound, round) == round || !attacker || !isSucceedRate(300)) return;
        cast({attacker}, *this)
            ->charge()
            .start()
            .at(14_f)
            .then([this] {
                // Slot 2 only lends its name here, so the charge goes on without it.
                if (helper()) helper()->popupSkillBubble();
            })
            .hitAll()
            .tail()
            .back()
            .hook<qoMachao_4>();
    }
};

static Unit<qoMachao_0, qoMachao_1, qoMachao_2, qoMachao_3, qoMachao_4> machao{2007, {.stops = {20, 0, 20}}};
