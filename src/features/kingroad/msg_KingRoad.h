// What the player can ask of the server on the king road. Tiers, slots and grids count from 1.
#pragma once

void WS_KingRoad_GetBaseInfo_Req();
void WS_KingRoad_GetLevelAward_Req(int level);
void WS_KingRoad_BuyLevel_Req(int tier, int count);
void WS_KingRoad_GetTaskAward_Req(int slot);
void WS_KingRoad_RefreshTask_Req(int slot);
void WS_KingRoad_Exchange_Req(int grid, int count);
void WS_KingRoad_GetRankList_Req();
