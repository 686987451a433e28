// What talks and settlements, which stand over a battle, ask of the window on which it is played.
#pragma once
#include "base/Matrix.h"

struct qoHero;

void hideCombatUI();  // the field stays
void showCombatUI();
void hideCombatHeros();
Point seenAt(const qoHero& hero);  // he may still be on his way to where the battle has him
void leaveCombat();                // the battle is left, whatever its state, and its window goes
void skipCombat(double seconds);   // so much of the battle passes at once
