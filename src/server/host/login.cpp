// Login and logout, the snapshot's plain blocks, and what keeps a client up to date.
#include "Arrival.h"
#include "rules/common/constants.h"

static Value clockNow() { return {{"ServTime", serverTime()}, {"TimeZone", serverZone() / 3600.0}}; }

static Answer login(MSG_ID::WS_Login_Game_Req, [](Player& player, const Value&) -> Value {
    player.data.set("KnownDay", serverDay());
    return player.snapshot(false);
});
static Answer complete(MSG_ID::WS_Login_GameComplete_Req, [](Player& player, const Value&) {
    for (auto* arrival = Arrival::first; arrival; arrival = arrival->next) arrival->greet(player);
    Value all = player.snapshot(true);
    for (auto* block : {"ActivityAct", "ActivityOs", "ActivityGm", "ActivityOp"})
        if (!all[block]) all.set(block, Value::record());
    return all;
});
static Answer leave(MSG_ID::WS_Login_Out_Req, [](Player&, const Value&) -> Value { return {}; });

static Block base("BaseInfo"), wealth("Wealth"), capacity("CapacityInfo"), created("CreateTime");
static Block items("BagItemList"), equips("BagEquipList"), heroFrags("HeroFragList"), equipFrags("EquipFragList"), heroes("HeroList");
static Block environment("GameEnvInfo", [](Player&) { return clockNow(); });

// ---- Keeping in touch

static Answer clockAnswer(MSG_ID::WS_Common_GetGameEnv_Req, [](Player&, const Value&) { return clockNow(); });

// Whoever plays on into the next day is told to fetch what the morning has renewed.
static void tellOfMorning(Player& player) {
    if (player.data["KnownDay"].num() == serverDay()) return;
    player.data.set("KnownDay", serverDay());
    for (MSG_ID renewed : {MSG_ID::WS_SyncData_GameInfo_Req, MSG_ID::WS_GameLevel_GetData_Req, MSG_ID::WS_ActivityOs_GetData_Req,
                           MSG_ID::WS_ActivityGm_GetData_Req, MSG_ID::WS_Shop_GetShopItems_Req})
        player.sync(renewed);
}

static Answer heartBeat(MSG_ID::WS_Common_HeartBeat_Req, [](Player& player, const Value&) -> Value {
    tellOfMorning(player);
    return {{"GameEnvInfo", clockNow()}, {"Wealth", player.data["Wealth"]}, {"CDInfo", player.show("CDInfo")}};
});

static Answer gameInfo(MSG_ID::WS_SyncData_GameInfo_Req, [](Player& player, const Value&) -> Value {
    Value all = Value::record();
    for (auto* name : {"PataInfo", "GameEnvInfo", "Wealth", "DailyTask", "TrialInfo", "BarInfo", "BgzInfo", "SelfArenaInfo", "CDInfo",
                       "DailyRefresh", "LegionInfo", "ActivityAct", "OfficeBaseInfo", "VipInfo"})
        if (Value block = player.show(name)) all.set(name, block);
    return all;
});

static Answer upgradeInfo(MSG_ID::WS_SyncData_UpgradeInfo_Req, [](Player& player, const Value&) -> Value {
    return {{"BaseInfo", player.data["BaseInfo"]}, {"Wealth", player.data["Wealth"]}, {"CapacityInfo", player.data["CapacityInfo"]}};
});
