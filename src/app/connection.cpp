/*
 * Settles where the servers are, makes the HTTP and WebSocket handlers that talk to them, and
 * takes it all down again. goOnline picks one of three: the address it is handed, the servers the
 * settings name, or a server started in this process and held in standIn. saveSetback and visit
 * depend on that last one: without it the first returns null and the second only warns.
 */
#include "connection.h"
#include "base/files.h"
#include "base/log.h"
#include "cashier.h"
#include "client/core/qoGameStateMachine.h"
#include "client/online/msg_Login.h"
#include "client/online/online.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoGlobalUtil.h"
#include "client/online/qoHttpMsgHandler.h"
#include "client/online/qoLogin.h"
#include "client/online/qoWsMsgHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/Scene.h"
#include "rules/common/settings.h"
#include "rules/protocol/addresses.h"
#include "server/host/Guest.h"
#include "server/host/Server.h"
#include "server/host/accounts.h"
#include "textMessage.h"

static std::unique_ptr<server::Server> standIn;

static void findStandIn(const std::string& address) {
    findServers(address);
    openCashier(address);
}

static void findOwnServers() {
    findServers();
    if (std::string cashier = settings()["hosts"]["cashier"].text(); !cashier.empty()) openCashier(cashier);  // only the stand-in has one
}

static void bringServer() {
    standIn = std::make_unique<server::Server>(writablePath() + "world.db");
    findStandIn("http://127.0.0.1:" + std::to_string(standIn->port()));
    // The code is read straight from the server in this process, so this hook is set on this
    // branch alone.
    qoGlobalUtil::sendSmsCode = [](std::string_view phone) { showTextMessage("【短信】验证码 " + server::smsCode(std::string(phone))); };
}

const server::SaveTrouble* saveSetback() { return standIn ? standIn->world.setback() : nullptr; }

void goOnline(const std::string& servers) {
    if (!servers.empty()) findStandIn(servers);
    else if (settings()["standIn"].text() == "false") findOwnServers();
    else bringServer();
    g_HttpMsgHandler = std::make_unique<qoHttpMsgHandler>();
    g_WsMsgHandler = std::make_unique<qoWsMsgHandler>();
    g_Login.init();
    qoGlobalUtil::onStorePurchase = qoChannelUtil_Pay::storePurchased;
    // Coming back during the logo or the login shows nothing, connected or not.
    onForeground = [] {
        if (g_GameStateMachine.getCurrStateId() == GameState_Scene && !g_WsMsgHandler->isConnected()) showWsConnectWaitWnd();
    };
}

// As a player would, but for the typing.
void visit() {
    // Gives up after 500 polls, so that a condition which never comes true can't hang the caller.
    // What was waited for may still be absent afterwards.
    auto wait = [](const Function<bool()>& done) {
        for (int i = 0; i < 500 && !done(); i++) pollNetwork(0.01);
    };
    if (!standIn) return echoError("warning: real servers take no guests");
    auto [account, ticket] = server::guest();
    g_Login.accountId = account;
    g_Login.ticket = ticket;
    g_Login.selectServerId = 1;
    qoGlobalUtil::setLoginUserData("", std::to_string(account));
    qoGlobalUtil::setLoginState(true);
    // HTTP and WebSockets share the server's one port.
    g_WsMsgHandler->wsUrl = "ws://127.0.0.1:" + std::to_string(standIn->port());
    g_Login.loginGame();
    wait([] { return bool(g_Self); });
    if (!g_Self) return echoError("warning: no way into the game");
    hideLoadingWnd();
    WS_Login_GameComplete_Req();
    wait([] { return bool(g_GameData["ActivityAct"]); });
    g_Self->onAfterEnterGame();
}

void goOffline() {
    g_WsMsgHandler = nullptr;
    g_HttpMsgHandler = nullptr;
    qoGlobalUtil::setLoginState(false);
    closeCashier();
    // The own server goes last, once the handlers and the cashier are done with it.
    standIn = nullptr;
}
