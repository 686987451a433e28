// What talks and settlements, which stand over a battle, ask of the window on which it is played.
#pragma once

void hideCombatUI();  // the field stays
void showCombatUI();
void hideCombatHeros();
void leaveCombat();               // the battle is left, whatever its state, and its window goes
void skipCombat(double seconds);  // so much of the battle passes at once
