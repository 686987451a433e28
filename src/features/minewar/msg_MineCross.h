// What the player can ask of the mine war.
#pragma once
#include "client/online/messages.h"

void WS_MineWar_GetData_Req();
void WS_MineWar_ServerList_Req();
void WS_MineWar_CrossServerData_Req(int server);  // with the answer its map is shown
void WS_MineWar_GetPointData_Req(int point, Asking how);
void WS_MineWar_CrossServerPointData_Req(int server, int point, Asking how);
void WS_MineWar_GetLogData_Req();

void WS_MineWar_OccupyEmptyPoint_Req(int point);
void WS_MineWar_CollectRes_Req(int point);
void WS_MineWar_BuyCount_Req();

void WS_MineWar_FightStart_Req(int point, int slot, Uid occupant);
void WS_MineWar_CrossServerFightStart_Req(int point);  // of the server whose map is shown
