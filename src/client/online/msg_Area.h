// What the login and area servers are asked. Their answers are kept in g_Login; Event_Refresh_ServerList tells of a new list.
#pragma once
#include "base/Value.h"
#include "rules/protocol/MSG_ID.h"

void LS_LoginReq(std::string_view url);
void AS_AreaListEncrypt_Req();
void AS_RoleInfo_Req();  // the account's roles on all servers
void AS_NoticeList_Req(int serverId);
void AS_ClientMessagePushRegister_Req();
void AS_AccountRealName_Req(std::string_view idCode, std::string_view name);
void AS_AccountRealNameState_Req();

void processAreaMsg(MSG_ID id, const Value& msg);  // an answer; one that nobody knows is ignored
