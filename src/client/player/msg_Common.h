// What the player changes about himself. Every answer brings his new BaseInfo, of which Event_Update_BaseInfo tells.
#pragma once
#include <string_view>

void WS_Common_SetFirst_Req(int avatar, std::string_view name);  // a new player
void WS_Common_SetRoleName_Req(std::string_view name);
void WS_Common_SetHeadId_Req(int head);
void WS_Common_SetHeadBorderId_Req(int border);
void WS_Common_ActHeadBorderId_Req(int border);  // unlocks it
void WS_Common_SetSex_Req();                     // the other one
void WS_Common_SetSignature_Req(std::string_view text);
