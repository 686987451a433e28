// How hard a boss is: the per cent of his health that five heroes of a level take in one fight. Good gear about doubles their strength.
#pragma once
#include "features/battle/qoCombatSystem.h"
#include "server/people/battles.h"

inline double woundBy(int level, double strength, CombatStart start) {
    std::vector<Foe> five;
    for (int hero : {2014, 2002, 2009, 2001, 1002}) five.push_back({hero, level, 2 * int(five.size()) + 1, strength});
    start.record.set("SelfFormation", Value::list({wave(five)}));
    start.autoCombat = true;
    qoCombat battle(start, nullptr);
    while (!battle.isOver()) battle.step();
    return battle.getCombatPlayer(ForceType::Right).getBigBossCurrHpPercent();
}
