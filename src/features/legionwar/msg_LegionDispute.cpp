/*
 * Exchanges the messages of the legion disputes and of the throne race with the server, stores the
 * answers in the shared handler and runs the fights that belong to them. A dispute fight takes two
 * steps: the start answer is held and announced by an event, and a later call opens the battle
 * from it. A throne fight opens straight from its answer. After a battle the CombatMode sends the
 * result, and the answer to that brings the handler up to date before it goes on to the mode.
 */
#include "msg_LegionDispute.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "legionwar.h"
#include "qoLegionDisputeHandler.h"
#include "warDisplay.h"

static auto& dispute = kLegionDisputeHandler;

// A start without BattleInfo opens nothing and gives false, so a caller knows whether a battle has
// really begun.
static bool begin(CombatMode& mode, const Value& start) { return start["BattleInfo"] && mode.startInTheOpen(start); }

// ---- The disputes

void WS_LegionDispute_GetDetail_Req() { send(MSG_ID::WS_LegionDispute_GetDetail_Req); }
static Ack detailed(MSG_ID::WS_LegionDispute_GetDetail_Ack, [](const Value& ack) { dispute->updateLegionDisputeDetail(ack["RetData"]); });

void WS_LegionDispute_FightStart_Req() { send(MSG_ID::WS_LegionDispute_FightStart_Req); }
static Ack matched(MSG_ID::WS_LegionDispute_FightStart_Ack, [](const Value& ack) {
    // Dropped whole during a fight, so that the start held for the running battle is not replaced
    // under it.
    if (g_CombatSystem.isFighting() || isToldAgain(ack["RetData"])) return;
    Value data = dispute->legionDispute_FightStartData = ack["RetData"];
    dispute->updateLegionDisputeDetail(data["LegionDisputeDetail"]);
    // Without a record in the answer, the enemies told of before stay.
    if (data["EnemyLegionInfo"].isRecord()) dispute->enemyLegionInfo = data["EnemyLegionInfo"];
    sendEvent(Event_LegionDispute_Match_Ack);
});

static void WS_LegionDispute_FightResult_Req(const Value& start, const qoCombat& battle) {
    sendSigned(MSG_ID::WS_LegionDispute_FightResult_Req,
               {{"RandomSeed", start["BattleInfo"]["RandomSeed"]}, {"Result", battle.result.result}});
}
static CombatMode disputeFight(
    COMBAT_TYPE_LEGIONDISPUTE, WS_LegionDispute_FightResult_Req, [] { showBalance(); }, showLegionDisputeWnd);

bool startLegionDisputeCombatBattle() { return begin(disputeFight, dispute->legionDispute_FightStartData); }

static Ack disputed(MSG_ID::WS_LegionDispute_FightResult_Ack, [](const Value& ack) {
    // Stored before settled runs, so that whatever the mode shows next can read the new state.
    dispute->updateLegionDisputeDetail(ack["RetData"]["LegionDisputeDetail"]);
    showBubble("本次参战为军团贡献" + ack["RetData"]["Prestige"].text() + "点声望");
    disputeFight.settled(ack);
});

// ---- The throne

void askForKing() {
    // Neither request waits for the other, and their answers fill separate fields, so they may
    // come in either order.
    WS_ForKing_WinResult_Req();
    WS_ForKing_GetDetail_Req();
}
void refreshForKing() { WS_ForKing_GetDetail_Req(); }

void WS_ForKing_GetDetail_Req() { send(MSG_ID::WS_ForKing_GetDetail_Req); }
static Ack race(MSG_ID::WS_ForKing_GetDetail_Ack, [](const Value& ack) { dispute->updateForKingDetail(ack["RetData"]); });

void WS_ForKing_WinResult_Req() { send(MSG_ID::WS_ForKing_WinResult_Req); }
// Stored unchecked, unlike the parts of the race: an empty answer wipes the last winner, and the
// throne window reads a size of 0 as nobody having won yet.
static Ack won(MSG_ID::WS_ForKing_WinResult_Ack, [](const Value& ack) { dispute->forKingLegionDistanceDetail = ack["RetData"]; });

static void WS_ForKing_FightResult_Req(const Value& start, const qoCombat& battle) {
    // The opponent may be of another server, so both ids go into the report.
    Value opponent = start["PlayerBaseInfo"];
    reportFight(MSG_ID::WS_ForKing_FightResult_Req, battle,
                {{"PlayerId", opponent["PlayerId"]}, {"ServerId", opponent["ServerId"]}, {"ResultInfo", battle.result.resultInfo()}});
}
static CombatMode pursuit(
    COMBAT_TYPE_FOFKING, WS_ForKing_FightResult_Req, [] { showBalance(); },
    [] {
        askForKing();  // the race may have ended meanwhile
        showForKingWnd();
    });

void WS_ForKing_FightStart_Req() { send(MSG_ID::WS_ForKing_FightStart_Req); }
static Ack pursued(MSG_ID::WS_ForKing_FightStart_Ack, [](const Value& ack) {
    // The event goes out only once the battle has begun. The throne window hides itself on it, and
    // so stays open when the start is refused.
    if (!isToldAgain(ack["RetData"]) && begin(pursuit, ack["RetData"])) sendEvent(Event_ForKingFightStart_Ack);
});

static Ack advanced(MSG_ID::WS_ForKing_FightResult_Ack, [](const Value& ack) {
    dispute->updateForKingDetail(ack["RetData"]["CrossServerForKingDetail"]);
    showBubble("本次参战带领本服前进" + ack["RetData"]["Distance"].text() + "里");
    pursuit.settled(ack);
});

void WS_ForKing_BuyCombatNum_Req() { send(MSG_ID::WS_ForKing_BuyCombatNum_Req); }
static Ack bought(MSG_ID::WS_ForKing_BuyCombatNum_Ack, [](const Value& ack) {
    dispute->updateForKingDetail(ack["RetData"]["CrossServerForKingDetail"]);
    g_Self->kDataChange.update(ack);
});

// ---- Their rankings

using Ranking = ELegionDisputeType;

void askDisputeRanks(Ranking type) {
    static constexpr MSG_ID requests[] = {
        MSG_ID::WS_LegionDispute_RankList_Req, MSG_ID::WS_ForKing_ServerRankList_Req, MSG_ID::WS_ForKing_LegionRankList_Req,
        MSG_ID::WS_ForKing_PlayerRankList_Req, MSG_ID::WS_ForKing_SelfLegionRankList_Req};
    // The distance from Prestige is the index, so the table must keep the order of the enum:
    // Prestige itself takes entry 0, the disputes' own list. A type added to the enum needs its
    // request at the same place here.
    send(requests[type - Ranking::Prestige]);
}

// The handler is given nothing but the answer, so the type is fixed at compile time, with one
// function for each list. An answer that is no record opens no window.
template <int type> static void showRanks(const Value& ack) {
    if (ack["RetData"].isRecord()) showLegionDisputeRankWnd(type, ack["RetData"]["RankList"]);
}
static Ack ranks[] = {
    {MSG_ID::WS_LegionDispute_RankList_Ack, showRanks<Ranking::Prestige>},
    {MSG_ID::WS_ForKing_ServerRankList_Ack, showRanks<Ranking::Distance>},
    {MSG_ID::WS_ForKing_LegionRankList_Ack, showRanks<Ranking::LegionRank>},
    {MSG_ID::WS_ForKing_PlayerRankList_Ack, showRanks<Ranking::PlayerRank>},
    {MSG_ID::WS_ForKing_SelfLegionRankList_Ack, showRanks<Ranking::LegionPlayerRank>}};
