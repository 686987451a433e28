// From the start of the client to the game: who plays, on which server, and how he gets there. It lives for the whole run, so a
// player who comes back from the game finds his account and his server. The windows of the login show it and call it:
//
//   g_Login.doShow();                                // the login window is shown: an automatic login, or the account window
//   g_Login.account = name;
//   g_Login.pwd = password;
//   g_Login.login();
//   Value server = g_Login.curserver;                // to show
//   g_Login.onLoginGame();                           // the start button
//
// There is one attempt at a time: a login, a registration, a check on a page of the account window, or the way into a game.
// Whoever begins another, or turns to another account, server or page, be it by a letter that he types or a list that he opens, ends it
// with its line, and late answers of it find nobody. Until then even a slow answer counts.
#pragma once
#include "base/Value.h"
#include "rules/common/constants.h"
#include "rules/common/enums.h"
#include <string>

class qoLogin {
public:
    void init();  // at the start of the client
    void setresVersion();
    void doShow();
    void onFrameUpdate();  // each frame of the login
    void endAttempt();     // the player wants something else

    // The account
    void login();                                        // with account and pwd
    bool isLocalLogin();                                 // begins an automatic login with the token of the last one
    bool isLoggingIn() const { return refreshAt > 0; }   // "...,正在登录中...", for three seconds
    void onChangeAc();                                   // the player wants another account instead
    void accepted(AccountPost post, const Value& data);  // by the account server
    void refused(AccountPost post);
    Value withDevice(Value fields) const;  // a post's fields, and those that describe the device
    Value getLocalAccount() const;         // remembered ones: [{account, token}], the last first
    void delLocalAccount(std::string_view account);

    // The server
    void reqAreaList();
    void reqAreaRoleInfo();
    Value getServerById(int id) const;
    Value getCurServer() const { return getServerById(selectServerId); }
    void chooseServer(int id);  // the player's choice
    void onSelectServer();      // curserver by what is known now
    void onLoginGame();
    void loginGame();  // connects; its snapshot opens the game

    std::string account, pwd, username, ticket;  // pwd is never kept or logged
    Value accountId;                             // a number or a text, as the login server has it
    std::string bind_name, bind_email, bind_phone;
    bool knowsBindings = false;  // the account server has told them
    int lastServerId = 0, selectServerId = 0;
    Value curserver;                                      // none while there is nothing to choose from
    Value areaInfo, areaRoleInfo, noticeData, sPushList;  // none until the answer comes

    // What the roads of the account windows remember
    E_AccountCheckType accountCheckType = E_AccountCheckType::E_NONE;
    E_AccountUpPhone accountUp_type = E_AccountUpPhone::E_NAME;
    E_AccountType account_type = E_AccountType::E_USER_NAME;
    std::string phoneregAc, check_code, userId, proposedName;  // the last two are a visitor's
    bool visitor_use = false;                                  // his name still waits to be taken

    std::string resVersion = "1.1", appid, sms_appkey, device, device_uuid, os, os_vers;
    std::string channelUser;  // the channel's user for whom the login server last answered
    int platform = 1, channel = EChannelType::qo, kx_channel = EChannelType::qo;
    bool bSendLoginServer = false;
    int tokenRefresh_ret = 0;
    double expire = 0;
private:
    void setBindInfo(const Value& data);
    void saveAccountInfo();
    void saveLocalAccount(const Value& account);
    void refreshToken();
    double refreshAt = 0;
};
inline qoLogin g_Login;
