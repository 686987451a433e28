// Equipment on the server, for what concerns more than one piece.
#pragma once
#include "heroes.h"
#include "rules/bag/qoItemTable.h"
#include "server/host/Answer.h"

namespace server {

void appraise(Value equip);                                           // after any change: its attributes and fight value
void addEquipment(const Value& equipList, Bonus& bonus);              // what the pieces and their suits give
void payMaterial(Player& player, EMaterialType kind, int count);      // in any items of that kind
void takeOff(Player& player, const Value& hero, const Value& equip);  // no hero: the bag
void putOn(Player& player, const Value& hero, const Value& equip);

}
