/*
 * Sends the requests of the mine war and takes in what the server answers. Beside a request stands
 * the Ack that runs when its answer comes; most of them move RetData into kMineCrossHandler, from
 * which the windows read. Fights have two modes, one for the own server and one for another: the
 * answer to a start request opens the battle, the mode reports its outcome, and settle passes on
 * the server's verdict. Handler data is updated before an event is sent, so listeners find it
 * ready.
 */
#include "msg_MineCross.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/battle/view/combatWindow.h"
#include "features/lineup/lineup.h"
#include "minewar.h"
#include "qoMineCrossHandler.h"
#include "rules/common/errors.h"
#include "rules/minewar/qoMineTables.h"

// ---- Maps and points

void WS_MineWar_GetData_Req() { send(MSG_ID::WS_MineWar_GetData_Req); }
static Ack got(MSG_ID::WS_MineWar_GetData_Ack, [](const Value& ack) { kMineCrossHandler->updateMineWarData(ack["RetData"]); });

void WS_MineWar_ServerList_Req() { send(MSG_ID::WS_MineWar_ServerList_Req); }
static Ack listed(MSG_ID::WS_MineWar_ServerList_Ack, [](const Value& ack) {
    kMineCrossHandler->updateMineWarServerListData(ack["RetData"]);
});

// The answer is matched to its server by this number and not by a field of its own, so it is set
// before the request goes out.
static int entering = 0;
void WS_MineWar_CrossServerData_Req(int server) {
    entering = server;
    send(MSG_ID::WS_MineWar_CrossServerData_Req, {{"ServerId", server}});
}
static Ack entered(MSG_ID::WS_MineWar_CrossServerData_Ack, [](const Value& ack) {
    // His own server is kept as OwnServer and not under its real number. The server list must have
    // been loaded by then, since that is where SelfServer is looked up.
    bool home = kMineCrossHandler->getMineWarServerInfoById(entering)["SelfServer"].num() == 1;
    kMineCrossHandler->curServerId = home ? qoMineCrossHandler::OwnServer : entering;
    // Emptied before the update and not after it, or the new map would be lost.
    kMineCrossHandler->mineWarCrossServerData = {};  // another server's
    kMineCrossHandler->updateMineWarServerData(ack["RetData"]["TargetServerMapInfo"]);
});

// Points of the own server and of others end up in the same field and send the same event, so a
// listener needn't know which request was made.
static void updatePoint(const Value& slots) {
    kMineCrossHandler->mineWarCurReqPointdata = slots;
    sendEvent(Event_MineCross_PointData_Ack);
}

void WS_MineWar_GetPointData_Req(int point, Asking how) { send(MSG_ID::WS_MineWar_GetPointData_Req, {{"PointId", point}}, how); }
static Ack seen(MSG_ID::WS_MineWar_GetPointData_Ack, [](const Value& ack) { updatePoint(ack["RetData"]["MineWarPointTipsInfo"]); });

void WS_MineWar_CrossServerPointData_Req(int server, int point, Asking how) {
    send(MSG_ID::WS_MineWar_CrossServerPointData_Req, {{"ServerId", server}, {"PointId", point}}, how);
}
static Ack spied(MSG_ID::WS_MineWar_CrossServerPointData_Ack, [](const Value& ack) {
    updatePoint(ack["RetData"]["TargetServerPointTipsInfo"]);
});

void WS_MineWar_GetLogData_Req() { send(MSG_ID::WS_MineWar_GetLogData_Req); }
static Ack logged(MSG_ID::WS_MineWar_GetLogData_Ack, [](const Value& ack) { kMineCrossHandler->updateMineWarLogData(ack["RetData"]); });

// ---- Without a fight

void WS_MineWar_OccupyEmptyPoint_Req(int point) { send(MSG_ID::WS_MineWar_OccupyEmptyPoint_Req, {{"PointId", point}}); }
static Ack occupied(MSG_ID::WS_MineWar_OccupyEmptyPoint_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    // Stored directly and not through updatePoint, so the event for point data isn't sent here.
    kMineCrossHandler->mineWarCurReqPointdata = ack["RetData"]["MineWarPointTipsInfo"];
    kMineCrossHandler->updateMineWarData(ack["RetData"]["MineWarData"]);
});

void WS_MineWar_CollectRes_Req(int point) { send(MSG_ID::WS_MineWar_CollectRes_Req, {{"PointId", point}}); }
static Ack collected(MSG_ID::WS_MineWar_CollectRes_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    kMineCrossHandler->updateMineWarData(ack["RetData"]["MineWarData"]);
});

void WS_MineWar_BuyCount_Req() { send(MSG_ID::WS_MineWar_BuyCount_Req); }
static Ack bought(MSG_ID::WS_MineWar_BuyCount_Ack, [](const Value& ack) {
    // The bubble belongs to the answer, not to the request, so it appears only once the server has
    // confirmed the purchase.
    showBubble("购买成功");
    g_Self->kDataChange.update(ack);
    kMineCrossHandler->updateMineWarBaseInfo(ack["RetData"]);
});

// ---- Fights

static void report(MSG_ID request, const Value& start, const qoCombat& battle, Value fields) {
    for (auto* field : {"PointId", "PlayerId"}) fields.set(field, start[field]);
    fields.set("ResultInfo", battle.result.resultInfo());
    reportFight(request, battle, fields);
}

// A fight at home names the slot of the point by Index. It shares its combat type with raidFight,
// so the mode chosen at the start decides which result request is sent.
static CombatMode homeFight(
    COMBAT_TYPE_MINEWAR,
    [](const Value& start, const qoCombat& battle) {
        report(MSG_ID::WS_MineWar_FightResult_Req, start, battle, {{"Index", start["Index"]}});
    },
    [] { showBalance(); }, showMineCrossScene);

// A raid names the other server instead of a slot. IsNtf is read from the handler when the result
// is reported, not when the fight starts.
static CombatMode raidFight(
    COMBAT_TYPE_MINEWAR,
    [](const Value& start, const qoCombat& battle) {
        report(MSG_ID::WS_MineWar_CrossServerFightResult_Req, start, battle,
               {{"ServerId", start["ServerId"]}, {"IsNtf", kMineCrossHandler->IsNtf}});
    },
    [] { showBalance(); }, showMineCrossScene);

static void start(CombatMode& mode, const Value& data) {
    // A fight under way must not be replaced, and an answer that is told a second time must not
    // open the same fight again.
    if (g_CombatSystem.isFighting() || isToldAgain(data)) return;
    // The scene is chosen before the mode starts. A point that the table doesn't know leaves the
    // scene as it was.
    if (auto* point = qoMinenodeTable.find(data["PointId"].num())) g_CombatSystem.combatSceneId = point->sceneId;
    // The event goes out only if the mode did start.
    if (mode.start(data)) sendEvent(Event_WorldResFight_Ack);
}

static void settle(CombatMode& mode, const Value& ack, Event told) {
    // Stored first, so that the result is in place for whatever the mode and the event's listeners
    // show next.
    g_GameData.set("balanceData", ack["RetData"]["ResultInfo"]);
    mode.settled(ack);
    sendEvent(told);
}

void WS_MineWar_FightStart_Req(int point, int slot, Uid occupant) {
    send(MSG_ID::WS_MineWar_FightStart_Req, {{"PointId", point}, {"Index", slot}, {"PlayerId", occupant}});
}
static Ack started(MSG_ID::WS_MineWar_FightStart_Ack, [](const Value& ack) { start(homeFight, ack["RetData"]); });
static Ack ended(MSG_ID::WS_MineWar_FightResult_Ack, [](const Value& ack) {
    // Point and map are brought up to date before settle, whose event may lead listeners to draw
    // them.
    kMineCrossHandler->mineWarCurReqPointdata = ack["RetData"]["MineWarPointTipsInfo"];
    kMineCrossHandler->updateMineWarData(ack["RetData"]["MineWarData"]);
    settle(homeFight, ack, Event_MineCross_FightResult_Ack);
});

void WS_MineWar_CrossServerFightStart_Req(int point) {
    // The target is the server that he is looking at, as the last answer to
    // WS_MineWar_CrossServerData_Req set it.
    send(MSG_ID::WS_MineWar_CrossServerFightStart_Req, {{"PointId", point}, {"ServerId", kMineCrossHandler->curServerId}});
}
static Ack raiding(MSG_ID::WS_MineWar_CrossServerFightStart_Ack, [](const Value& ack) { start(raidFight, ack["RetData"]); });
static Ack raided(MSG_ID::WS_MineWar_CrossServerFightResult_Ack, [](const Value& ack) {
    // A raid can change both sides, so his own data and the other server's map are taken from the
    // same answer.
    kMineCrossHandler->updateMineWarData(ack["RetData"]["MineWarData"]);
    kMineCrossHandler->updateMineWarServerData(ack["RetData"]["TargetServerMapInfo"]);
    settle(raidFight, ack, Event_ServerMineCross_FightResult_Ack);
});

// Somebody else was quicker: there is nothing left to fight for.
static Refused overtaken([](int code) {
    // All refusals pass through here, and any other code is left alone.
    if (code != EErrorCode::MineWarPointDataChanged) return;
    // The refusal can come before the battle opens or while it runs. A running one is left, and
    // the lineup window is closed in both cases.
    if (g_CombatSystem.isFighting()) leaveCombat();
    hideEmbattle();
});
