// What points of more and of less damage are worth, for the battle and for those who hand them out.
#pragma once

// The lead in them that would double a blow against a hero of that level.
constexpr double pointsOfWholeDamage(double level) { return 100 + 10 * level; }
