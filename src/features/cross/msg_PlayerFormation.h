// The line-up of a player of any server. The answer is kept by kMineCrossHandler and told by Event_MineCross_PLayerInfo_Ack.
#pragma once
#include "base/Value.h"

void WS_CrossServer_GetPlayerFormation_Req(Uid player, int server);
