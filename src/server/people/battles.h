// Battles as the server orders them: who stands against whom, in waves, and its signature under it.
//
//   Value order = battle(player, {lineup(player)}, {wave({{.templateId = 26, .level = 2, .cell = 2, .boss = true}})});
//   return {{"Rank", rank}, {"BattleInfo", order}};
#pragma once
#include "Presence.h"
#include "rules/common/enums.h"
#include "rules/hero/attributes.h"
#include "server/heroes/heroes.h"

namespace server {

// strength: his share of what his level is worth
struct Foe {
    int templateId = 0, level = 1, cell = 1;
    double strength = 1;
    bool boss = false;
    Bonus bonus;  // of what he wears
    int initiative = 0;
};

// Of a foe whom nobody trains, to be a match for so many times the power that his level is worth: he has neither temple nor god
// weapon, so beyond that level he needs more.
double strengthFor(double power);
HeroAttributes powerOf(const Foe& foe);
int worthOf(const Foe& foe);  // as the hero of a player would be weighed
Value wave(const std::vector<Foe>& foes);
void scale(Value hero, int fromAttr, int toAttr, double factor);     // one of a wave: those of his attributes, by their EAttrType
Value lineup(Player& player, Presence presence = Presence::AtHome);  // his own; refuses when nobody stands in it
std::vector<Value> reserves(Player& player, int waves);              // the best of his other heroes, as many waves of them as there are
int supportersOf(Player& player);                                    // who stand behind his line-up

enum class BonusKind { Shape = 1, Partners, Blessing, Altars };
// Names what has been added to the attributes of a wave, for the screen.
void describeBonus(Value wave, BonusKind kind, EAttrAdditionType addition, const HeroAttributes& bonus);
void describeLineup(Player& player, Value wave, Presence presence);  // the level of its shape and what lifts it, for the screen
// enemy: the BaseInfo of a player
Value battle(Player& player, const std::vector<Value>& own, const std::vector<Value>& foes, const Value& enemy = {});

}
