// Friends: finding and losing them, gifts and interactions, fights against them and against their bosses.
#pragma once
#include "base/Value.h"
#include <string_view>

void WS_Friends_GetData_Req();  // Event_TeamForce tells that they have come
void WS_Friends_Apply_Req(Uid player);
void WS_Friends_ApplyPass_Req(Uid player);
void WS_Friends_ApplyRefuse_Req(Uid player);
void WS_Friends_ApplyRefuseAll_Req();
void WS_Friends_Delete_Req(Uid player);
void WS_Friends_Search_Req(std::string_view name);
void WS_Friends_Recommend_Req();

void WS_Friends_Action_Req(Uid player, int actionType);
void WS_Friends_GiveTili_Req(Uid player);
void WS_Friends_GiveTiliAll_Req();
void WS_Friends_GetTili_Req(Uid player);
void WS_Friends_GetTiliAll_Req();

void WS_Friends_FightStart_Req(Uid player);  // against a member of the legion too
void WS_FriendsBoss_FightStart_Req(Uid finder, int degree);
