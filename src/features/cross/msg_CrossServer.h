// What the player can ask of the war of all servers. An opponent is an entry of one of its lists.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"

void WS_CrossServer_GetData_Req();
void WS_CrossServer_GetSelfDetail_Req();  // the answer shows the war hall or the ladder
void WS_CrossServer_GetRankInfo_Req();
void WS_CrossServer_HistoryRankInfo_Req(const Value& historyId);
void WS_CrossServer_GetLogData_Req(ECrossServerLogType type);

// These two find an opponent; the fight against him waits for startFoundFight.
void WS_CrossServer_MatchFightStart_Req();
void WS_CrossServer_DanRaceFightStart_Req(int seqId);
void startFoundFight(ECSFightType type);

void WS_CrossServer_CombatPlayerList_Req();
void WS_CrossServer_CombatFightStart_Req(const Value& opponent);
void WS_CrossServer_LadderFightStart_Req(const Value& opponent);
void WS_CrossServer_CommonFightStart_Req(const Value& opponent, bool fromWorship);  // for nothing but honour

void WS_CrossServer_DanRaceConfirm_Req();
void WS_CrossServer_CombatBuy_Req();
void WS_CrossServer_LadderNumReset_Req();
void WS_CrossServer_Worship_Req(const Value& leader);
