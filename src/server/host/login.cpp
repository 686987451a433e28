// Login and logout, the snapshot's plain blocks, and what keeps a client up to date.
#include "Arrival.h"
#include "base/digest.h"
#include "rules/common/constants.h"

// The zone is told in hours, and dividing by 3600.0 keeps halves: 19800 seconds are 5.5.
static Value clockNow() { return {{"ServTime", serverTime()}, {"TimeZone", serverZone() / 3600.0}}; }

// A client that has lost its line logs in with the same ticket again, and doesn't load anew.
static std::string sessionOf(Player& player) { return getMd5(player.ticket); }

static Answer login(MSG_ID::WS_Login_Game_Req, [](Player& player, const Value&) -> Value {
    // The session is stored only when loading has been completed, so a client that broke off
    // before that is treated as new. A match resumes the notices and greets the player as one
    // coming back. Otherwise the old session goes, and stays away until GameComplete.
    if (player.data["Session"].text() == sessionOf(player)) {
        player.notices.comeBack();
        for (auto* comeback = Comeback::first; comeback; comeback = comeback->next) comeback->greet(player);
    } else {
        player.data.remove("Session");
        player.notices.forget();
    }
    return player.snapshot(false);
});
static Answer complete(MSG_ID::WS_Login_GameComplete_Req, [](Player& player, const Value&) {
    player.data.set("Session", sessionOf(player));
    player.notices.arrive();
    // The greetings come before the snapshot, so that whatever they change for the player is
    // already in it.
    for (auto* arrival = Arrival::first; arrival; arrival = arrival->next) arrival->greet(player);
    Value all = player.snapshot(true);
    // These blocks are sent as empty records when there is nothing to show, so the answer always
    // holds them.
    for (auto* block : {"ActivityAct", "ActivityOs", "ActivityGm", "ActivityOp"})
        if (!all[block]) all.set(block, Value::record());
    return all;
});
static Answer leave(MSG_ID::WS_Login_Out_Req, [](Player& player, const Value&) -> Value {
    // Without this, logging in again with the same ticket would count as a line that was lost, and
    // not as a new start.
    player.data.remove("Session");
    return {};
});

static Block base("BaseInfo"), wealth("Wealth"), capacity("CapacityInfo"), created("CreateTime");
static Block items("BagItemList"), equips("BagEquipList"), heroFrags("HeroFragList"), equipFrags("EquipFragList"), heroes("HeroList");
static Block environment("GameEnvInfo", [](Player&) { return clockNow(); });

// ---- Keeping in touch

static Answer clockAnswer(MSG_ID::WS_Common_GetGameEnv_Req, [](Player&, const Value&) { return clockNow(); });

static Answer heartBeat(MSG_ID::WS_Common_HeartBeat_Req, [](Player& player, const Value&) -> Value {
    return {{"GameEnvInfo", clockNow()}, {"Wealth", player.data["Wealth"]}, {"CDInfo", player.show("CDInfo")}};
});

static Answer gameInfo(MSG_ID::WS_SyncData_GameInfo_Req, [](Player& player, const Value&) -> Value {
    Value all = Value::record();
    // A block that has nothing to show for this player is left out of the answer.
    for (auto* name : {"PataInfo", "GameEnvInfo", "Wealth", "DailyTask", "TrialInfo", "BarInfo", "BgzInfo", "SelfArenaInfo", "CDInfo",
                       "DailyRefresh", "LegionInfo", "ActivityAct", "OfficeBaseInfo", "VipInfo"})
        if (Value block = player.show(name)) all.set(name, block);
    return all;
});

static Answer upgradeInfo(MSG_ID::WS_SyncData_UpgradeInfo_Req, [](Player& player, const Value&) -> Value {
    return {{"BaseInfo", player.data["BaseInfo"]}, {"Wealth", player.data["Wealth"]}, {"CapacityInfo", player.data["CapacityInfo"]}};
});
