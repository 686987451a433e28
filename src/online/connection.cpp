/*
 * Takes the game online and offline again. goOnline chooses the servers, then makes the HTTP and
 * WebSocket handlers and prepares the login. visit needs goOnline to have started the local
 * server; it logs a guest in there and polls the network itself until the player's data has come.
 */
#include "connection.h"
#include "addresses.h"
#include "core/qoGameStateMachine.h"
#include "core/settings.h"
#include "engine/log.h"
#include "player/qoSelf.h"
#include "msg_Login.h"
#include "engine/files.h"
#include "online.h"
#include "qoChannelUtil.h"
#include "qoGlobalUtil.h"
#include "qoHttpMsgHandler.h"
#include "qoLogin.h"
#include "qoWsMsgHandler.h"
#include "server/Server.h"
#include "server/Guest.h"
#include "server/accounts.h"
#include "server/cashier.h"
#include "ui/MessageBox.h"
#include "ui/Scene.h"
#include "ui/bubble.h"

// Set only by bringServer; null means that the game talks to real servers.
static std::unique_ptr<server::Server> standIn;

static void bringServer() {
    standIn = std::make_unique<server::Server>(writablePath() + "world.json");
    // The port comes from the server object, which therefore has to exist first.
    findServers("http://127.0.0.1:" + std::to_string(standIn->port()));
    qoGlobalUtil::sendSmsCode = [](std::string_view phone) { showBubble("【短信】验证码 " + server::smsCode(std::string(phone)), 0, 5); };
    qoGlobalUtil::pay = [](std::string_view order) {
        // The answer comes after this call, when the view may be dangling, so the lambda owns a
        // copy of the order.
        g_MessageBox.showYesNo("【模拟支付】确认支付这笔订单？不会产生真实费用。", {&overlay(), [order = std::string(order)] { server::payOrder(order); }});
    };
}

void goOnline(const std::string& servers) {
    // A given address wins over the setting. Without one, only the exact text "false" leads to the
    // real servers; a missing setting starts the local one.
    if (!servers.empty()) findServers(servers);
    else if (settings()["standIn"].text() == "false") findServers();
    else bringServer();
    g_HttpMsgHandler = std::make_unique<qoHttpMsgHandler>();
    g_WsMsgHandler = std::make_unique<qoWsMsgHandler>();
    g_Login.init();
    qoGlobalUtil::onStorePurchase = qoChannelUtil_Pay::storePurchased;
    onForeground = [] {
        if (g_GameStateMachine.getCurrStateId() == GameState_Scene && !g_WsMsgHandler->isConnected()) showWsConnectWaitWnd();
    };
}

// As a player would, but for the typing.
void visit() {
    // Gives up after 500 polls without telling, so the caller has to test the result itself, as is
    // done for g_Self below.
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
    // Undoes goOnline in reverse: the handlers go while the local server they may be connected to
    // still exists.
    g_WsMsgHandler = nullptr;
    g_HttpMsgHandler = nullptr;
    qoGlobalUtil::setLoginState(false);
    standIn = nullptr;
}
