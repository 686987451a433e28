/*
 * Asks the login and area servers and spreads their answers. Requests take the account's fields
 * from g_Login and leave through ask, except the login itself, whose address the caller builds.
 * Answers arrive in processAreaMsg, which finds the handler by id in one table. A good login sets
 * the order for the rest: it stores the new account in g_Login and then asks for servers, notices
 * and pushes in its name. Real-name answers fill g_RealNameHelper, whose rules decide whether the
 * way into the game goes on.
 */
#include "msg_Area.h"
#include "base/Store.h"
#include "base/log.h"
#include "base/number.h"
#include "client/core/events.h"
#include "client/core/qoGameStateMachine.h"
#include "client/login/qoRealNameHelper.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "online.h"
#include "qoChannelUtil.h"
#include "qoHttpMsgHandler.h"
#include "qoLogin.h"
#include "rules/common/errors.h"
#include "rules/protocol/addresses.h"

// g_HttpMsgHandler has to exist before the first request.
static void ask(MSG_ID id, const Value& fields) { g_HttpMsgHandler->packMsg(fields, id, g_areaReq_url); }

void LS_LoginReq(std::string_view url) { g_HttpMsgHandler->sendMsg(url); }

void AS_AreaListEncrypt_Req() {
    ask(MSG_ID::AS_AreaListEncrypt_Req,
        {{"Account", g_Login.account},
         {"AccountId", g_Login.accountId},
         {"Platform", g_Login.platform},
         {"Channel", g_Login.kx_channel},
         {"Version", g_Login.resVersion}});
}

void AS_RoleInfo_Req() {
    ask(MSG_ID::AS_RoleInfo_Req, {{"Channel", g_Login.kx_channel}, {"AccountId", g_Login.accountId}, {"Platform", g_Login.platform}});
}

void AS_NoticeList_Req(int serverId) {
    ask(MSG_ID::AS_NoticeList_Req, {{"Channel", g_Login.kx_channel}, {"Platform", g_Login.platform}, {"ServerId", serverId}});
}

void AS_ClientMessagePushRegister_Req() {
    ask(MSG_ID::AS_ClientMessagePushRegister_Req,
        {{"Channel", g_Login.kx_channel},
         {"AccountId", g_Login.accountId},
         {"StartId", EPushType::E_MAX + 1},
         {"Platform", g_Login.platform}});
}

// The real-name requests go by g_Login.channel and g_playformType, where the others send
// kx_channel and g_Login.platform.
void AS_AccountRealName_Req(std::string_view idCode, std::string_view name) {
    ask(MSG_ID::AS_AccountRealName_Req,
        {{"Platform", g_playformType},
         {"Channel", g_Login.channel},
         {"AccountId", g_Login.accountId},
         {"IdCode", idCode},
         {"RealName", name}});
}

void AS_AccountRealNameState_Req() {
    ask(MSG_ID::AS_AccountRealNameState_Req,
        {{"Platform", g_playformType}, {"Channel", g_Login.channel}, {"AccountId", g_Login.accountId}});
}

// ---- Answers

static void refused(const Value& msg) { showBubble("登录服务器返回错误:" + errorText(msg["RetCode"].num())); }

// Accounts that share a device play on servers of their own. The first one keeps what was chosen before its login.
static void findLastServer(const std::string& account) {
    // When account B follows A, A's server is put away under lastServerId_A, and the one under
    // lastServerId_B becomes lastServerId; g_Login takes it over at once for the requests that
    // follow.
    const std::string last = "lastServerId", owner = "lastServerOf";
    std::string before = qoGameCore::getConfigValue(owner);
    if (before.empty()) before = g_Login.accountId.text();  // earlier versions didn't note him
    // Noted before the early return, so that the next login finds an owner even when nothing is
    // exchanged.
    qoGameCore::setConfigValue(owner, account);
    if (before.empty() || before == account) return;
    qoGameCore::setConfigValue(last + "_" + before, qoGameCore::getConfigValue(last));
    qoGameCore::setConfigValue(last, qoGameCore::getConfigValue(last + "_" + account));
    g_Login.lastServerId = g_Login.selectServerId = toInt(numberOf(qoGameCore::getConfigValue(last)));
}

static void loggedIn(const Value& msg) {
    g_HttpMsgHandler->forgetAccount();
    if (msg["AccountId"].text() != g_Login.accountId.text()) {  // nothing that was told of another account holds for this one
        g_RealNameHelper = {};
        g_Login.curserver = g_Login.areaInfo = g_Login.sPushList = {};
    }
    // Has to come before accountId is replaced, since the old one may stand in for a missing
    // owner.
    findLastServer(msg["AccountId"].text());
    g_Login.accountId = msg["AccountId"];
    g_Login.account = msg["Account"].text();
    g_Login.ticket = msg["Ticket"].text();
    // Needs the new accountId, which it shows in the greeting.
    qoChannelUtil_Login::initSdkLoginState();
    g_Login.reqAreaList();
    // findLastServer may just have changed selectServerId, so this asks for the notices of the new
    // account's server.
    AS_NoticeList_Req(g_Login.selectServerId);
    AS_ClientMessagePushRegister_Req();
}

static void areaList(const Value& msg) {
    g_Login.areaInfo = msg;
    // areaInfo is stored first, because the list window reads it from g_Login when the event
    // comes.
    g_Login.onSelectServer();
    sendEvent(Event_Refresh_ServerList);
}

static void realName(const Value& msg) {
    // The values follow the order of the helper's fields; a State other than 1 counts as not
    // registered.
    g_RealNameHelper = {msg["State"].num() == 1, msg["Age"].num(), msg["OnlineTm"].num(), msg["Recharge"].num(), msg["ServTime"].real()};
}

static constexpr struct {
    MSG_ID id;
    void (*run)(const Value& msg);
} answers[] = {
    {MSG_ID::LS_ErrorCode_Ack,
     [](const Value& msg) {
         refused(msg);
         if (msg["RetCode"].num() == EErrorCode::EErrorCode_LS_TokenError) qoChannelUtil_Login::onLoginTokenValidByChanelType();
     }},
    {MSG_ID::LS_Login_Ack, loggedIn},
    {MSG_ID::AS_ErrorCode_Ack, refused},
    {MSG_ID::AS_AreaList_Ack, areaList},
    {MSG_ID::AS_AreaListEncrypt_Ack, areaList},
    {MSG_ID::AS_RoleInfo_Ack, [](const Value& msg) { g_Login.areaRoleInfo = msg; }},
    {MSG_ID::AS_NoticeList_Ack,
     [](const Value& msg) {
         // Kept even when the window isn't opened, for a later showServerNotice.
         g_Login.noticeData = msg;
         // While the game loads, nobody would have the time to read them.
         if (g_GameStateMachine.getCurrStateId() != GameState_Logo && !shownWindow("Loading")) showServerNotice();
     }},
    {MSG_ID::AS_ClientMessagePushRegister_Ack, [](const Value& msg) { g_Login.sPushList = msg["RetData"]; }},
    {MSG_ID::AS_AccountRealName_Ack,
     [](const Value& msg) {
         realName(msg);
         if (g_RealNameHelper.bRealName) showBubble("实名认证成功");
     }},
    {MSG_ID::AS_AccountRealNameState_Ack,
     [](const Value& msg) {
         // The helper is filled first, because realNameStateOption judges by it.
         realName(msg);
         g_RealNameHelper.realNameStateOption();
     }},
};

void processAreaMsg(MSG_ID id, const Value& msg) {
    for (auto& answer : answers)
        if (answer.id == id) answer.run(msg);
}
