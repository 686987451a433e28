// Battles of any units, from a number: for trials, measurements and tests. The same number gives the same battle.
#pragma once
#include "qoCombat.h"

std::vector<int> unitsWithSkills();  // all templates whose units can fight
Value randomFormation(Random& chance, int heroes, int level);
CombatStart randomBattle(int seed);  // five heroes a side
CombatStart wildBattle(int seed);    // any kind: several waves, bosses, odd formations, every mode and speed
CombatStart oddBattle(int seed);     // sides that nobody would line up: five of one unit, taunters and charmers, players of go
