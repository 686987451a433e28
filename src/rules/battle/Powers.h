// What buffs and lasting skills change in a hero. Nothing is ever undone: a hero's powers are his own with every live buff
// laid over them, worked out anew whenever either changes.
#pragma once
#include "enums.h"
#include <bitset>

struct qoHero;

struct TurnShield {  // takes its part off every hit
    bool enable = false;
    double ratio = 0, abs = 0;
};

struct Powers {
    double physicAttack = 0, physicDefend = 0, magicAttack = 0, magicDefend = 0;
    double hit = 0, dodge = 0, violent = 0, tough = 0, pierceDamage = 0, block = 0;
    double buffRoundHpAdd = 0, buffRoundMpAdd = 0;  // at each of his turns
    double extraPhysicDamageRatio = 0, extraPhysicDamageAbs = 0, extraMagicDamageRatio = 0, extraMagicDamageAbs = 0;
    double extraPhysicDamageDefendRatio = 1, extraPhysicDamageDefendAbs = 0;  // what is left of damage: less than 1 protects
    double extraMagicDamageDefendRatio = 1, extraMagicDamageDefendAbs = 0;
    double extraViolentPercent = 0, extraViolentAbs = 0;
    double pmReduceRate = 0, pmReduceRatio = 0, pmReduceAbs = 0;
    TurnShield roundReduce, dingfengRoundReduce, xushengRoundReduce;
    qoHero* chaofengSrc = nullptr;  // who taunts him
    std::bitset<size_t(State::Count)> states;
};
