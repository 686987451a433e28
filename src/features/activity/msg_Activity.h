// What the player can ask of the server in the regular activities.
#pragma once
#include "rules/common/enums.h"
#include <string_view>

// None of these calls returns a result. The answer comes later to its handler in msg_Activity.cpp,
// which updates g_GameData and sends an event; a page should redraw on that and not right after
// the call.
void WS_ActivityAct_DailySign_Req();
void WS_ActivityAct_Tili_Req();                // the meal whose time it is
void WS_ActivityAct_TiliAdded_Req(int index);  // one that he has missed, from 1
void WS_ActivityAct_CrazyUpgrade_Req(int level);
void WS_ActivityAct_OnlineAward_Req();
void WS_ActivityAct_RebateAward_Req();
void WS_ActivityAct_RedeemCode_Req(std::string_view code);
// Fetches the record of the days; the next one claims the award of a single day.
void WS_ActivityAct_GetCreateDayAward_Req();
void WS_ActivityAct_CreateDayAward_Req(int day);

void WS_ActivityAct_LoginVip_Req();
void WS_ActivityAct_GetVipDailyAward_Req(int vip);
void WS_ActivityAct_VipCardAward_Req(EVipGoodsType card);
void WS_ActivityAct_TwoCardAward_Req();
void WS_ActivityAct_GetSigniaCard_Req();
void WS_ActivityAct_SigniaCard_Req();

// Turns and tickets aren't checked here: the caller does that first.
void WS_ActivityAct_WishTabRun_Req();
void WS_ActivityAct_WishTabRefresh_Req();
void WS_ActivityAct_LuckyDiamond_Req();
void WS_ActivityAct_LuckyDiamondLog_Req();

void WS_ActivityAct_CrazyAnswerCommit_Req(int subjectIndex, int uniqueIndex, int answer);
void WS_ActivityAct_CrazyAnswerGetAward_Req();

void WS_ActivityAct_GetHeroSummonInfo_Req();
void WS_ActivityAct_HeroSummonVote_Req(int hero, HeroSummonVoteType times);
void WS_ActivityAct_HeroSummonDraw_Req(int hero, HeroSummonDrawType times);
