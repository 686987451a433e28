// What the player can ask in the activities that the server runs. Nearly every answer replaces the records of its kind and
// sends Event_GmActivity_Ack.
#pragma once
#include "base/Value.h"
#include "client/online/messages.h"
#include "rules/gmactivity/tiers.h"

void WS_ActivityGm_GetData_Req();
void claimTier(const TierKind& kind, Uid actId, const Value& tier);
void WS_ActivityGm_FundBuy_Req();
void WS_ActivityGm_FundAward_Req(int level);
void WS_ActivityGm_DailyActive_Req(Uid actId);
void WS_ActivityGm_GetChatHornGift_Req(Uid actId, int claimed);

void WS_ActivityGm_ItemExchange_Req(Uid actId, int index, int count);
void WS_ActivityGm_GetThemeBox_Req(Uid actId, int box);
void WS_ActivityGm_JiZiGet_Req(Uid actId, int index, int count);
void WS_ActivityGm_MutualExchange_Req(Uid actId, int index, int count);
void WS_ActivityGm_LimitTimeShop_Req(Uid actId, int index, int count);
void WS_ActivityGm_LimitTimeHero_Req(Uid actId);  // a draw, free or paid
void WS_ActivityGm_LimitTimeScore_Req(Uid actId, int index);

void WS_ActivityGm_CipherBox_Req(Uid actId, const Value& cipher);
void WS_ActivityGm_ScratchCard_Req(Uid actId, int card);
void WS_ActivityGm_ScratchGetAward_Req(Uid actId, int index);
void WS_ActivityGm_ScratchReset_Req(Uid actId);
void WS_ActivityGm_LimitTimeAnswer_Req();  // quietly; Event_LimitTimeAnswer_Ack
void WS_ActivityGm_LimitTimeAnswerSubmit_Req(Uid actId, Uid question, int answer);

void WS_ActivityGm_ForceFightStart_Req(Uid actId, const Value& teamList);
void WS_ActivityGm_ForceBuyFight_Req(Uid actId);
void WS_ActivityGm_ForceGetAward_Req(Uid actId);

void WS_ActivityGm_CrossTurntable_Req(Uid actId, ECrossTurntableType type);  // these three have events of their own
void WS_ActivityGm_GetCrossTurntableBox_Req(Uid actId, int box);
void WS_ActivityGm_CrossTurntableRank_Req(Asking how = Openly);
