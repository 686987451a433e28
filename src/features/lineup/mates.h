// Friends and members of the legion whom the player may take into a fight.
#pragma once
#include "engine/Layout.h"
#include <vector>

enum class Mates { Friends = 1, Legion };        // as their tabs are numbered
void askForMates(Mates which);                   // Event_TeamForce or Event_LegionMemberDetailAck tells that they have come
bool areKnown(Mates which);                      // or the server has yet to tell who they are
std::vector<Value> knownMates(Mates which);      // its entries, without his own
std::vector<Value> strongestMates(Mates which);  // the same, the strongest first
bool isMate(Uid player);                         // still
void dropWhoLeft(std::vector<Value>& mates);

// In a row of xkbi/tb_teamforceitem.xkbi. order: 2 or 3 once he is chosen, for the player himself is the first; else 0.
// full: nobody else can be, as hire then says.
void showMate(const Layout& row, const Value& info, bool resting, int order, bool full, Function<void()> hire);
