// Equipment on the server, for what concerns more than one piece.
#pragma once
#include "rules/bag/qoItemTable.h"
#include "server/host/Answer.h"

namespace server {

void appraise(Value equip);                                           // after any change: its attributes and fight value
void payMaterial(Player& player, EMaterialType kind, int count);      // in any items of that kind
void takeOff(Player& player, const Value& hero, const Value& equip);  // no hero: the bag
void putOn(Player& player, const Value& hero, const Value& equip);

}
