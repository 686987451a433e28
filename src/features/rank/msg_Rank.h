// What the player can ask of the server about rankings. An answer doesn't say which it is: it belongs to the last request of its kind.
#pragma once
#include "rules/common/enums.h"

void WS_Rank_Arena_Req(bool refreshOnly = false);  // the answer opens the window, unless it only shall refresh
void WS_Rank_Comm_Req(ERankType type);             // those of the soul hall and the mine war open their windows
void WS_Rank_Legion_Req();
void WS_Rank_Hero_Req();

void WS_ActivityOpenSer_GetData_Req();  // the contest of a new server
void WS_ActivityOpenSer_GetRank_Req(ERankType type);
