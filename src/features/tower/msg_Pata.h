// What the player can ask of the server in the tower. Cards are numbered from 1.
#pragma once

void WS_Pata_FightStart_Req();  // on the layer where he stands
void WS_Pata_BuyBuff_Req(int buff);
void WS_Pata_GetAward_Req(int card);
void WS_Pata_NextLayer_Req();
void WS_Pata_GetScoreAward_Req(int score);

void WS_Pata_StartSaoDang_Req();
void WS_Pata_SaoDangNext_Req();  // the sweep's next step: its awards, its buffs, its cards, its end
void WS_Pata_SaoDangBuyBuff_Req(int buff);
void WS_Pata_SaoDangBuyBuffNext_Req();  // the next layer of the same step
void WS_Pata_SaoDangTurnBrand_Req(int layer, int card);
void WS_Pata_SaoDangTurnBrandNext_Req();
