#include "msg_Sync.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "features/battle/battle.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/legion/qoLegionHandler.h"
#include "features/rank/qoRankHandler.h"
#include "features/rank/rank.h"
#include "features/task/qoDailyHandler.h"
#include "features/tavern/qoPubHandler.h"
#include "features/tower/qoPataHandler.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "messages.h"
#include <algorithm>
#include <map>

// ---- The server says what has changed

static constexpr MSG_ID synced[] = {
    MSG_ID::WS_SyncData_GameInfo_Req,
    MSG_ID::WS_SyncData_UpgradeInfo_Req,
    MSG_ID::WS_Arena_GetData_Req,
    MSG_ID::WS_Arena_RecordList_Req,
    MSG_ID::WS_SyncData_Formation_Req,
    MSG_ID::WS_SyncData_HeroList_Req,
    MSG_ID::WS_MainTask_GetData_Req,
    MSG_ID::WS_DailyTask_GetData_Req,
    MSG_ID::WS_Mail_GetList_Req,
    MSG_ID::WS_Friends_GetData_Req,
    MSG_ID::WS_Legion_GetSelfInfo_Req,
    MSG_ID::WS_Legion_GetApply_Req,
    MSG_ID::WS_Legion_GetData_Req,
    MSG_ID::WS_LegionGame_GetDinner_Req,
    MSG_ID::WS_WorldRes_GetInfo_Req,
    MSG_ID::WS_ActivityOs_GetData_Req,
    MSG_ID::WS_ActivityGm_GetData_Req,
    MSG_ID::WS_Vip_SuccessOrder_Req,
    MSG_ID::WS_LegionGame_GetBless_Req,
    MSG_ID::WS_LegionBoss_GetInfo_Req,
    MSG_ID::WS_WorldBoss_GetInfo_Req,
    MSG_ID::WS_Treasure_GetInfo_Req,
    MSG_ID::WS_World_GetInfo_Req,
    MSG_ID::WS_LegionGame_GetHongbao_Req,
    MSG_ID::WS_GameLevel_GetData_Req,
    MSG_ID::WS_Shop_GetShopItems_Req,
    MSG_ID::WS_Tech_GetData_Req,
    MSG_ID::WS_Pata_GetInfo_Req,
    MSG_ID::WS_LegionWar_GetDetail_Req,
    MSG_ID::WS_LegionWar_GetPointDetail_Req,
    MSG_ID::WS_LegionWar_GetBaseInfo_Req,
    MSG_ID::WS_LegionWar_ResultInfo_Req,
    MSG_ID::WS_LegionWar_MapInfo_Req,
    MSG_ID::WS_LegionWar_ApplyList_Req,
    MSG_ID::WS_ActivityAct_GetHeroSummonInfo_Req,
    MSG_ID::WS_CrossServer_GetData_Req,
    MSG_ID::WS_MineWar_GetData_Req,
    MSG_ID::WS_Maze_GetSelfBaseInfo_Req,
    MSG_ID::WS_Maze_GetSelfMapInfo_Req,
    MSG_ID::WS_Maze_GetChallengeInfo_Req,
    MSG_ID::WS_ActivityAct_GetData_Req,
    MSG_ID::WS_KingRoad_GetBaseInfo_Req,
};

void WS_SyncData_Ntf(const Value& notice) {
    auto* id = std::ranges::find(synced, notice["SyncId"].num(), [](MSG_ID known) { return int(known); });
    if (id == std::end(synced)) return;
    if (*id == MSG_ID::WS_LegionGame_GetDinner_Req) kLegionHandler->showLegionDinner = false;  // whatever a window asked for last
    send(*id, *id == MSG_ID::WS_LegionWar_GetBaseInfo_Req ? Value{{"test", 1}} : Value(), true);
}
static Ack told(MSG_ID::WS_SyncData_Ntf, WS_SyncData_Ntf);

void WS_SyncData_GameInfo_Req() { send(MSG_ID::WS_SyncData_GameInfo_Req, {}, true); }
static Ack gameInfo(MSG_ID::WS_SyncData_GameInfo_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    for (auto* block : {"SelfArenaInfo", "CDInfo", "DailyRefresh", "LegionInfo", "ActivityAct", "OfficeBaseInfo", "VipInfo"})
        if (data[block]) g_GameData.set(block, data[block]);
    kPataHandler->updatePataInfo(data["PataInfo"]);
    if (data["GameEnvInfo"].isRecord()) g_Self->updateGameEnvInfo(data["GameEnvInfo"]);
    kWealthHandler->updateWealth(data["Wealth"]);
    if (data["DailyTask"]) kDailyHandler->updateDailyTask(data["DailyTask"]);
    if (data["TrialInfo"]) kHeroTrialHandler->updateAllTrialInfo(data["TrialInfo"]);
    if (data["BarInfo"]) kPubHandler->updateBarInfoAwardList(data["BarInfo"]);
    kYuanzhengHandler->updateYuanzhengInfo(data["BgzInfo"]);
    kRedPointHandler->refreshAll();
});

void WS_SyncData_UpgradeInfo_Req() { send(MSG_ID::WS_SyncData_UpgradeInfo_Req, {}, true); }
static Ack upgradeInfo(MSG_ID::WS_SyncData_UpgradeInfo_Ack, [](const Value& ack) {
    kWealthHandler->updateWealth(ack["RetData"]["Wealth"]);
    g_Self->updateBaseInfo(ack["RetData"]["BaseInfo"]);
    g_Self->updateCapacityInfo(ack["RetData"]["CapacityInfo"]);
});

void WS_Common_HeartBeat_Req() { send(MSG_ID::WS_Common_HeartBeat_Req, {}, true); }
static Ack heartBeat(MSG_ID::WS_Common_HeartBeat_Ack, [](const Value& ack) {
    constexpr double OnTheWay = 2;  // seconds
    Value data = ack["RetData"], cooldowns = g_GameData["CDInfo"];
    if (!cooldowns) g_GameData.set("CDInfo", data["CDInfo"]);
    for (auto [name, until] : data["CDInfo"].fields()) cooldowns.set(name, until);
    kWealthHandler->updateWealth(data["Wealth"]);
    if (data["GameEnvInfo"].isRecord()) kTimeHandler->setServerTime(data["GameEnvInfo"]["ServTime"].real() - OnTheWay);
});

// ---- Other players

static bool shownInWindow = true;
static std::map<int, Event> askedFor;  // players, and who waits for them

void WS_Player_BaseFormation_Req(int player, bool withWindow) {
    shownInWindow = withWindow;
    send(MSG_ID::WS_Player_BaseFormation_Req, {{"PlayerId", player}});
}
static Ack baseFormation(MSG_ID::WS_Player_BaseFormation_Ack, [](const Value& ack) {
    if (shownInWindow) showRankTipWnd(ack["RetData"]);
    else kRankHandler->updateArenaFormationData(ack["RetData"]);
});

void WS_Player_Formation_Req(int player, Event told) {
    askedFor.insert_or_assign(player, told);
    send(MSG_ID::WS_Player_Formation_Req, {{"PlayerId", player}});
}
static Ack playerFormation(MSG_ID::WS_Player_Formation_Ack, [](const Value& ack) {
    PlayerFormationInfo = ack["RetData"];
    auto asked = askedFor.extract(PlayerFormationInfo["PlayerTipsInfo"]["PlayerId"].num());
    if (asked) sendEvent(asked.mapped());
});

// ---- The rest

void WS_Common_DiamondExchange_Req(EExchangeType what, int times) {
    send(MSG_ID::WS_Common_DiamondExchange_Req, {{"ExchangeType", what.number}, {"CountTime", times}});
}
static Ack exchanged(MSG_ID::WS_Common_DiamondExchange_Ack, [](const Value& ack) {
    g_GameData.set("ExchangeInfo", ack["RetData"]["ExchangeInfo"]);
    g_GameData.set("GoldTouchViolent", ack["RetData"]);
    g_Self->kDataChange.update(ack);
    kRedPointHandler->refreshWawaji();
    sendEvent(Event_GoldTouch_Ack);
});

void WS_Common_ProcessTracking_Req(EProcessTracking step) { send(MSG_ID::WS_Common_ProcessTracking_Req, {{"ProcessId", step.number}}); }
static Ack tracked(MSG_ID::WS_Common_ProcessTracking_Ack, [](const Value&) {}),
    playerInfo(MSG_ID::WS_Player_GameInfo_Ack, [](const Value&) {});

void WS_Common_RecordList_Req() { send(MSG_ID::WS_Common_RecordList_Req); }
static Ack records(MSG_ID::WS_Common_RecordList_Ack, [](const Value& ack) {
    g_GameData.set("canGetBattleRecord", false);
    g_GameData.set("battleRecordList", ack["RetData"]["RecordList"]);
    showBattleRecord(ack["RetData"]["RecordList"]);
});

static int battleOfRecord = 0;
void WS_Common_RecordInfo_Req(std::string_view uuid, EBattleType battle) {
    battleOfRecord = battle;
    send(MSG_ID::WS_Common_RecordInfo_Req, {{"UUID", uuid}});
}
static Ack record(MSG_ID::WS_Common_RecordInfo_Ack, [](const Value& ack) { showRecordData(ack["RetData"]["ResultInfo"], battleOfRecord); });
