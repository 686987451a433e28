// Another player as one sees and fights him, whether somebody plays him or he is one of the people. Each refuses an id that is nobody's.
#pragma once
#include "Presence.h"
#include "people.h"

namespace server {

inline bool isPerson(int id) { return id >= firstPerson && id < firstPerson + people; }
std::vector<int> allPlayers();                                // of this game server who are played, and have a name
std::string roleNameOf(int player);                           // of one who is played
Value summaryOf(int id);                                      // his PlayerBaseInfo
Value summaryAbroad(int id);                                  // the same, where he is met as one of another server
Value troopOf(int id, Presence presence = Presence::AtHome);  // his line-up, as a wave of a battle; who is off line is away

// Clients take the zone off the time that has passed since a login, an application or an interaction.
inline double stampOf(double time) { return time - serverZone(); }

}
