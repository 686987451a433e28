/*
 * Chooses a foe from the people by the best line-up value the player has saved.
 */
#include "foes.h"
#include "people.h"
#include <algorithm>

// The floor of 1 keeps personOfPower from dividing by zero.
double server::provenPower(const Player& player) { return std::max(player.data["Formation"]["BestFV"].real(), 1.0); }

int server::neighbourOf(const Player& player) { return personOfPower(provenPower(player), roll(1, people)); }
