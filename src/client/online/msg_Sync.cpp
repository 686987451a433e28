/*
 * Keeps the player's data in step with the game server. Requests go out by send, and static Ack
 * objects, registered at the program's start, take the answers into g_Self, g_GameData and the
 * clock. After an exchange the red points and the listeners of its event follow.
 */
#include "msg_Sync.h"
#include "client/core/events.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "messages.h"

void WS_SyncData_GameInfo_Req() { send(MSG_ID::WS_SyncData_GameInfo_Req); }

void WS_SyncData_UpgradeInfo_Req() { send(MSG_ID::WS_SyncData_UpgradeInfo_Req); }
static Ack upgradeInfo(MSG_ID::WS_SyncData_UpgradeInfo_Ack, [](const Value& ack) {
    g_Self->updateBaseInfo(ack["RetData"]["BaseInfo"]);
    g_Self->updateCapacityInfo(ack["RetData"]["CapacityInfo"]);
});

void WS_Common_HeartBeat_Req() { send(MSG_ID::WS_Common_HeartBeat_Req, {}, Quietly); }
static Ack heartBeat(MSG_ID::WS_Common_HeartBeat_Ack, [](const Value& ack) {
    constexpr double OnTheWay = 2;  // seconds
    Value data = ack["RetData"], cooldowns = g_GameData["CDInfo"];
    if (!cooldowns) g_GameData.set("CDInfo", data["CDInfo"]);
    // Merged by name, so a cool-down that this answer leaves out isn't touched.
    for (auto [name, until] : data["CDInfo"].fields()) cooldowns.set(name, until);
    // A ServTime of 1000 sets the clock to 998, as OnTheWay is taken off.
    if (data["GameEnvInfo"].isRecord()) kTimeHandler->setServerTime(data["GameEnvInfo"]["ServTime"].real() - OnTheWay);
});

void WS_Common_DiamondExchange_Req(EExchangeType what, int times) {
    send(MSG_ID::WS_Common_DiamondExchange_Req, {{"ExchangeType", what.number}, {"CountTime", times}});
}
static Ack exchanged(MSG_ID::WS_Common_DiamondExchange_Ack, [](const Value& ack) {
    g_GameData.set("ExchangeInfo", ack["RetData"]["ExchangeInfo"]);
    g_GameData.set("GoldTouchViolent", ack["RetData"]);
    g_Self->kDataChange.update(ack);
    kRedPointHandler->refreshWawaji();
    // Sent last, when g_GameData and g_Self have already been given the result.
    sendEvent(Event_GoldTouch_Ack);
});

void WS_Common_ProcessTracking_Req(EProcessTracking step) {
    send(MSG_ID::WS_Common_ProcessTracking_Req, {{"ProcessId", step.number}}, Quietly);
}
// Nothing in these two answers is used; they have handlers that do nothing.
static Ack tracked(MSG_ID::WS_Common_ProcessTracking_Ack, [](const Value&) {}),
    playerInfo(MSG_ID::WS_Player_GameInfo_Ack, [](const Value&) {});
