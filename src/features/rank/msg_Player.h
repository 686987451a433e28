// Looking up another player and his line-up.
#pragma once
#include "base/Value.h"
#include "client/core/events.h"

void WS_Player_BaseFormation_Req(Uid player, bool withWindow = true);  // shows him with his heroes, or tells Event_AreanWorshipFormationAck
void WS_Player_Formation_Req(Uid player, Event told);                  // his answer is in PlayerFormationInfo when that event comes
inline Value PlayerFormationInfo;
