// The area, login, account and report servers. The first two are asked with messages, the others with signed forms.
//
//   g_HttpMsgHandler->packMsg({{"AccountId", id}}, MSG_ID::AS_RoleInfo_Req, g_areaReq_url);
//   g_HttpMsgHandler->sendPostMsg(registerPost_url, {{"account", name}, {"password", typed}}, E_QO_MSG_REG);
//
// What an account post brings is kept in g_Login; then its event is sent: Event_Account_Login, Event_Account_Register ...
//
// What the account and login servers are asked belongs to the player's attempt (qoLogin.h), and each of these requests begins one.
#pragma once
#include "base/Http.h"
#include "base/Value.h"
#include "qoNetTipConnecting.h"
#include "rules/common/constants.h"
#include "rules/protocol/MSG_ID.h"

class qoHttpMsgHandler {
public:
    void packMsg(const Value& fields, MSG_ID id, std::string_view url);             // to the area server
    void sendMsg(std::string_view url);                                             // whole, to the login server
    void sendPostMsg(std::string_view url, const Value& fields, AccountPost type);  // signed for the account server
    void sendForm(std::string_view url, const std::string& form, AccountPost type);
    void endAttempt();                       // its answer comes too late
    void forgetAccount() { http.forget(); }  // what the area server tells of it comes too late
    void update() { circle.update(); }       // each frame

    void handlerMsg(bool arrived, std::string_view answer);
    void handlerPostMsg(AccountPost type, bool arrived, std::string_view answer);
private:
    void get(Http& asker, std::string_view url);

    Http http, attempt;
    qoNetTipConnecting circle;
};
extern std::unique_ptr<qoHttpMsgHandler> g_HttpMsgHandler;
