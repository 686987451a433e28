// What the player can ask of the server about rankings.
#pragma once

void WS_Rank_Arena_Req(bool refreshOnly = false);    // the answer opens the window, unless it only shall refresh
void WS_ActivityOpenSer_GetData_Req(bool refreshOnly = false);       // the contest of a new server
