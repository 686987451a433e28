// What the player can ask of the server in the regular activities.
#pragma once

void WS_ActivityAct_OnlineAward_Req();
void WS_ActivityAct_GetCreateDayAward_Req();
