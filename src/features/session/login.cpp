// What the answers to a login do, and a refusal of any request.
#include "base/Store.h"
#include "base/log.h"
#include "client/core/events.h"
#include "client/core/qoGameStateMachine.h"
#include "client/online/Mishap.h"
#include "client/online/messages.h"
#include "client/online/msg_Login.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoLogin.h"
#include "client/online/qoWsMsgHandler.h"
#include "client/player/Gains.h"
#include "client/player/Roster.h"
#include "client/player/qoPushCenter.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/lineup/qoFormation.h"
#include "features/shop/msg_Vip.h"
#include "features/shop/shop.h"
#include "rules/common/errors.h"
#include "sync.h"
#include <algorithm>

// The player is in the game already: what the answer brings takes the place of what he had. That is everything after a lost
// connection, or single blocks that the server sends unasked.
static void comeBack(const Value& data) {
    auto lost = data["BaseInfo"] ? std::exchange(g_WsMsgHandler->lost, {}) : std::vector<qoWsMsgHandler::Awaited>();
    auto isLost = [&](MSG_ID request) { return std::ranges::count(lost, request, &qoWsMsgHandler::Awaited::request) > 0; };
    if (data["BaseInfo"]) noteMissed(data);
    g_Self->updateBaseInfo(data["BaseInfo"]);
    for (auto [name, block] : data.fields()) g_GameData.set(name, block);
    if (data["GameEnvInfo"].isRecord()) g_Self->updateGameEnvInfo(data["GameEnvInfo"]);
    if (data["Formation"]) kFormation->updateServerFormation(data["Formation"], g_GameData["GodInfo"]);
    kWarPathHandler->refresh();
    kRedPointHandler->refreshAll();
    for (auto [block, changed] : {std::pair("GodInfo", Event_Update_GodInfo), {"TeamHire", Event_TeamForce}})
        if (data[block]) sendEvent(changed);
    if (!data["BaseInfo"]) return;
    if (isLost(MSG_ID::WS_Login_Out_Req)) return WS_Login_Out_Req();  // he may not have been heard
    // What a fight has brought is told by its settlement: the client reports it again.
    auto brings = [](auto& asked) { return asked.how != Quietly && asked.request != MSG_ID::WS_Login_Game_Req; };
    if (isLost(MSG_ID::WS_Vip_SuccessOrder_Req)) tellRecharge();
    else if (std::ranges::any_of(lost, brings) && !g_CombatSystem.isFighting()) tellMissed();
    sendEvent(Event_Update_Wealth);
    Roster::tellAll();
    Mishap::tell(Mishap::NewLine);
    g_WsMsgHandler->catchUp();
    if (!g_GameData["ActivityAct"] && !shownWindow("Loading")) WS_Login_GameComplete_Req();  // the line was lost while the game loaded
}

static Ack entered(
    MSG_ID::WS_Login_Game_Ack,
    [](const Value& ack) {
        Value data = ack["RetData"];
        if (g_Self) return comeBack(data);
        if (!data.isRecord()) return showBubble("登录失败，请稍后重试");
        qoGameCore::setConfigValue("lastServerId", g_Login.selectServerId);
        g_GameData = data;
        g_GameStateMachine.setStateImmediate(GameState_Scene);
        qoChannelUtil_Report::submitRoleInfoByChannel(ESubRoleInfoType::E_ENTER_GAME);
    },
    AnyTime);

static Ack completed(MSG_ID::WS_Login_GameComplete_Ack, [](const Value& ack) {
    for (auto* block : {"ActivityAct", "ActivityOs", "ActivityGm", "ActivityOp"}) g_GameData.set(block, ack["RetData"][block]);
    kPushCenter->pushFixMessage();
    sendEvent(Event_Activity_Ack);
});

static Ack left(MSG_ID::WS_Login_Out_Ack, [](const Value&) { g_GameStateMachine.setStateImmediate(GameState_Login); });
static Ack clockSet(MSG_ID::WS_Common_GetGameEnv_Ack, [](const Value& ack) { g_Self->updateGameEnvInfo(ack["RetData"]); });

// ---- Refusals

static constexpr struct {
    int code;
    const char* question;
    void (*help)();
} shortages[] = {
    {EErrorCode::NotEnoughGold, "金币不足，跟着我去搞点金币吧。", [] { showGoldenTouch(EExchangeType::Gold); }},
    {EErrorCode::NotEnoughFood, "粮草不足，跟着我去搞点粮草吧。", [] { showGoldenTouch(EExchangeType::Food); }},
    {EErrorCode::NotEnoughTili, "体力不足，跟着我去搞点体力吧。", [] { showGoldenTouch(EExchangeType::Tili); }},
    {EErrorCode::NotEnoughDiamond, "钻石不足，跟着我去搞点钻石吧。", showVipBuyWnd},
};

static Ack refused(
    MSG_ID::ErrorCode_Ack,
    [](const Value& ack) {
        int code = ack["RetCode"].num();
        if (code == EErrorCode::MineWarPointDataChanged) {
            showBubble("矿点数据变动");
            Refused::tell(code);
            return;
        }
        std::string text = errorText(code) + "[" + std::to_string(code) + "]";
        showBubble(text);
        echoInfo(text);
        bool isOut = code == EErrorCode::NotLoginGame || code == EErrorCode::UserKicked;
        if (isOut || code == EErrorCode::TicketRefused)
            g_Login.ticket.clear();  // it opens nothing any more: the start button asks for a new one
        if (isOut) {
            g_Login.reqAreaList();
            g_GameStateMachine.setStateImmediate(GameState_Login);
        }
        if (!g_Self) return;  // the rest is for those who are in the game
        WS_SyncData_Ntf(ack);
        for (auto& shortage : shortages)
            if (shortage.code == code) g_MessageBox.showYesNo(shortage.question, shortage.help);
        Refused::tell(code);
    },
    AnyTime);
