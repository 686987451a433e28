// What belongs to no single feature: keeping the snapshot true, and exchanges for diamonds.
#pragma once
#include "rules/common/enums.h"

void WS_SyncData_GameInfo_Req();
void WS_SyncData_UpgradeInfo_Req();
void WS_Common_HeartBeat_Req();  // brings the clock, the wealth and the cool-downs

void WS_Common_DiamondExchange_Req(EExchangeType what, int times);
void WS_Common_ProcessTracking_Req(EProcessTracking step);  // how far a new player has come
