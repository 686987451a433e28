// What the player can ask of the server in the tomb. Holes count from 1.
#pragma once

void WS_Bgz_GetBossInfo_Req(int hole);
void WS_Bgz_FightStart_Req(int hole);
void WS_Bgz_GetAward_Req();  // the box of the layer passed last
void WS_Bgz_GetScoreAward_Req(int score);
void WS_Bgz_Reset_Req();
void WS_Bgz_SaoDang_Req();
