// What the player asks of the server on the world map. The answers change kWorldHandler and tell the windows.
#pragma once
#include "rules/common/enums.h"
#include <string_view>
#include <vector>

void WS_World_GetInfo_Req();
void WS_World_Unlock_Req(int node);
void WS_World_GetLog_Req();

// Also notes the node in kWorldHandler, where the world window finds it after a win.
void WS_WorldRes_FightStart_Req(int node);
void WS_WorldRes_Gain_Req(int node);
void WS_WorldRes_GainAll_Req();
void WS_WorldRes_Refresh_Req(int node);  // another opponent
void WS_WorldRes_ClearCD_Req(int node);
void WS_WorldRes_Settle_Req();
void WS_WorldRes_Taunt_Req(int node, std::string_view content);

// steps is sent as "Count" and heroes as "HeroList", in the given order.
void WS_WorldTask_Start_Req(int node, int steps, const std::vector<int>& heroes);
void WS_WorldTask_Gain_Req(int node, int team);

void WS_WorldSpe_GetInfo_Req();
// The answer opens the window of the special itself, so the caller doesn't open one.
void WS_WorldSpe_Open_Req(int node);
void WS_WorldSpe_BgzBribe_Req(int node);
void WS_WorldSpe_FaceStart_Req(int node, EFaceResultType hand);
void WS_WorldSpe_FaceEnd_Req(int node);
void WS_WorldSpe_AwardBox_Req(int node);
void WS_WorldSpe_HCGiveUp_Req(int node);
// Just one node is remembered for the report of the result, so don't ask for another fight before
// this one is over.
void WS_WorldSpe_HCFightStart_Req(int node);

void WS_WorldBoss_GetInfo_Req();
void WS_WorldBoss_StartFight_Req();
void WS_WorldBoss_Inspire_Req();
void WS_WorldBoss_BuyFightTimes_Req();
void WS_WorldBoss_DamageRank_Req();
void WS_WorldBoss_GetAward_Req();
