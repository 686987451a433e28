/*
 * Joins the channel SDK's login with the game's own. onSdkLogin starts an attempt,
 * onLoginReqByChanelType turns the SDK's token into a request to the login server, and
 * initSdkLoginState notes after a good answer which SDK user it was for. onLoginGameSdkReq
 * compares that user with the present one before it enters the game, and checkSdkLoginStateChange
 * leads back to the login when he has logged out or changed.
 */
#include "qoChannelUtil.h"
#include "base/Store.h"
#include "base/digest.h"
#include "base/platform.h"
#include "client/core/qoGameStateMachine.h"
#include "client/ui/bubble.h"
#include "msg_Area.h"
#include "msg_Login.h"
#include "online.h"
#include "qoGlobalUtil.h"
#include "qoLogin.h"
#include "rules/common/settings.h"
#include "rules/protocol/addresses.h"

using namespace qoGlobalUtil;

int qoChannelUtil::halvorn() { return settings()["channels"]["halvorn"].num(); }

void qoChannelUtil::onSetChannelTypeByChanelType(std::string_view name) {
    // A name that is neither built in nor in the settings leaves the channel as it was.
    if (name == "qo") g_Login.channel = EChannelType::qo;
    else if (name == "appstore") g_Login.channel = EChannelType::appstore;
    else if (int code = settings()["channels"][name].num()) g_Login.channel = code;
}

void qoChannelUtil_Login::onSdkLogin() {
    g_Login.endAttempt();
    g_Login.bSendLoginServer = false;
    if (!qoChannelUtil::isQOChannel(g_Login.channel)) loginGame();
    else if (!g_Login.isLocalLogin()) showAccount();
}

void qoChannelUtil_Login::onLoginReqByChanelType() {
    std::string token = getUserToken();
    if (qoChannelUtil::isQOChannel(g_Login.channel)) {
        g_Login.kx_channel = g_Login.channel;
    } else if (g_Login.channel == qoChannelUtil::halvorn()) {
        // This channel's token is base64 around a record, whose channel_id is sent in place of the
        // channel's own number.
        g_Login.kx_channel = Value::parse(fromBase64(token))["channel_id"].num();
    } else {
        return LS_LoginReq("");  // no address for it: told as a failure
    }
    LS_LoginReq(g_loginServer_url + "ChannelId=" + std::to_string(g_Login.kx_channel) + "&Token=" + getUserId() + ";" + token);
}

void qoChannelUtil_Login::initSdkLoginState() {
    // Remembers whose SDK login the ticket came from; later checks compare getUserId with it.
    g_Login.channelUser = getLoginState() ? getUserId() : "";
    // The stored mark lets this report go out at the first login only.
    if (qoGameCore::getConfigValue("first_login_ack").empty()) {
        qoGameCore::setConfigValue("first_login_ack", "false");
        qoChannelUtil_Report::reportGameData(3);
    }
    if (qoChannelUtil::isQOChannel(g_Login.channel)) showBuoyWelcome(g_Login.accountId.text());
}

void qoChannelUtil_Login::onLoginGameSdkReq() {
    if (!getLoginState()) {
        if (qoChannelUtil::isQOChannel(g_Login.channel)) showAccount();
        else loginGame();
        return;
    }
    Value server = g_Login.getCurServer();
    if (server && server["ServerStatus"].num() == 0) {
        g_Login.reqAreaList();  // the next tap is to know when it has ended
        return showBubble("服务器维护中");
    }
    // The ticket at hand serves the user it was given for; when the SDK names another one, the
    // login server is asked first.
    if (g_Login.channelUser.empty() || g_Login.channelUser == getUserId()) g_Login.loginGame();
    else onLoginReqByChanelType();
}

void qoChannelUtil_Login::checkSdkLoginStateChange() {
    if (g_Login.ticket.empty()) return;  // tools may enter the game without a login
    bool changed = !g_Login.channelUser.empty() && getUserId() != g_Login.channelUser;
    if (getLoginState() && !changed) return;
    // The server is told only from outside the login, and before the state changes.
    if (g_GameStateMachine.getCurrStateId() != GameState_Login) WS_Login_Out_Req();
    if (changed) g_Login.channelUser = "";
    g_GameStateMachine.setStateImmediate(GameState_Login);
}

void qoChannelUtil_Login::onLoginTokenValidByChanelType() {
    if (getTargetPlatform() == "android" && !getChannelType().empty()) onSdkLogin();
}
