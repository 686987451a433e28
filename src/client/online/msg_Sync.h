// What belongs to no single feature: keeping the snapshot true, other players, exchanges for diamonds, records of battles.
#pragma once
#include "base/Value.h"
#include "client/core/events.h"
#include "rules/common/enums.h"

void WS_SyncData_Ntf(const Value& notice);  // the server names a request; it is sent again, quietly
void WS_SyncData_GameInfo_Req();
void WS_SyncData_UpgradeInfo_Req();
void WS_Common_HeartBeat_Req();  // brings the clock, the wealth and the cool-downs

void WS_Player_BaseFormation_Req(int player, bool withWindow = true);  // shows him with his heroes, or tells Event_AreanWorshipFormationAck
void WS_Player_Formation_Req(int player, Event told);                  // his answer is in PlayerFormationInfo when that event comes
inline Value PlayerFormationInfo;

void WS_Common_DiamondExchange_Req(EExchangeType what, int times);
void WS_Common_ProcessTracking_Req(EProcessTracking step);  // how far a new player has come
void WS_Common_RecordList_Req();                            // shows the battle records
void WS_Common_RecordInfo_Req(std::string_view uuid, EBattleType battle);
