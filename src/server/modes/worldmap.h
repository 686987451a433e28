// The world map, for its own files and for the features that meet it.
#pragma once
#include "server/host/Answer.h"

namespace server {

Value realmOf(Player& player);            // his WorldInfo, made when first asked
int tombHole(Player& player, int layer);  // the one of five that leads down today, as clues tell it; layers count from 0
void explore(Player& player);             // as if he had played for long: lands, teams and finds

bool hasNode(const Value& list, int node);  // of a list of ids, or of entries with a NodeId
void dropNode(const Value& list, int node);

Value worldFight(Player& player, int node, const Value& foes, const Value& enemy);  // its BattleInfo
// its stars; refuses unless it was started at a node of that list
int worldFightResult(Player& player, const Value& result, const Value& where);

Value wildsOf(Player& player);             // the parts of his map that tell of special nodes
bool mayTurnUp(Player& player, int node);  // something new, at that blank point
void stirWilds(Player& player);            // what the time that has passed brings to blank points
bool hasMerchant(const Player& player);
void placeSpecial(Player& player, int node, EWorldSpecialNode kind);

}
