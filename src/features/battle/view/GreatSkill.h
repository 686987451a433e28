// The moment before a great skill: a stroke of ink crosses the field, the hero breaks out of it, and its name stands on it.
#pragma once
#include "engine/Node.h"

struct qoHero;
void showGreatSkill(Node& field, const qoHero& hero);
