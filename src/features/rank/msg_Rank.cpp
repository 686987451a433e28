/*
 * Sends the ranking requests and files their answers with the two ranking handlers. What an answer
 * doesn't carry, such as its type, is remembered in static variables when the request goes out.
 * Each answer is stored first and only then announced by an event or a window, since those who
 * react read it from the handlers or the snapshot.
 */
#include "msg_Rank.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "qoRankHandler.h"
#include "rank.h"

static bool quietly = false;
static ERankType kind = -1;

void WS_Rank_Arena_Req(bool refreshOnly) {
    quietly = refreshOnly;
    send(MSG_ID::WS_Rank_Arena_Req);
}
static Ack arena(MSG_ID::WS_Rank_Arena_Ack, [](const Value& ack) {
    kRankHandler->updateArenaRankData(ack["RetData"]["RankList"]);
    // A list that is already open is only refreshed, so an answer can't pull the player from
    // another tab to the arena's.
    if (quietly || isRankListShown()) sendEvent(Event_UpdateArenaRankAck);
    else showRankListWnd(ERankTab::Arena);
});

void WS_Rank_Comm_Req(ERankType type) {
    kind = type;
    send(MSG_ID::WS_Rank_Comm_Req, {{"RankType", type}});
}
static Ack common(MSG_ID::WS_Rank_Comm_Ack, [](const Value& ack) {
    kRankHandler->updateCommRankData(ack["RetData"], kind);
    sendEvent(Event_UpdateCommonRankAck);
});

void WS_Rank_Legion_Req() { send(MSG_ID::WS_Rank_Legion_Req); }
static Ack legions(MSG_ID::WS_Rank_Legion_Ack, [](const Value& ack) {
    kRankHandler->updateLegionRankData(ack["RetData"]);
    sendEvent(Event_UpdateLegionRankAck);
});

void WS_Rank_Hero_Req() { send(MSG_ID::WS_Rank_Hero_Req); }
static Ack heroes(MSG_ID::WS_Rank_Hero_Ack, [](const Value& ack) {
    kRankHandler->updateHeroRankData(ack["RetData"]);
    sendEvent(Event_UpdateHeroRankAck);
});

// ---- The contest

static ERankType category = -1;

void WS_ActivityOpenSer_GetData_Req() { send(MSG_ID::WS_ActivityOpenSer_GetData_Req); }
static Ack contest(MSG_ID::WS_ActivityOpenSer_GetData_Ack, [](const Value& ack) {
    Value contest = ack["RetData"]["ActivityOp"];
    // This must precede showOsRankWnd, because that window builds its tabs from the snapshot.
    g_GameData.set("ActivityOp", contest);
    // The very second of EndTm already counts as over.
    if (contest["EndTm"].real() <= kTimeHandler->getServerTime()) hideOsRankWnd();
    else showOsRankWnd();
});

void WS_ActivityOpenSer_GetRank_Req(ERankType type) {
    category = type;
    send(MSG_ID::WS_ActivityOpenSer_GetRank_Req, {{"RankType", type}});
}
// Shared by both answers below: players and legions are asked for with the same request, and
// category tells under which type the list is kept.
static void contestRanked(const Value& ack) {
    kOsRankHandler->updateOsRankData(ack["RetData"], category);
    sendEvent(Event_UpdateOsRankAck);
}
static Ack contestPlayers(MSG_ID::WS_ActivityOpenSer_GetRank_Ack, contestRanked),
    contestLegions(MSG_ID::WS_ActivityOpenSer_GetLegionRank_Ack, MSG_ID::WS_ActivityOpenSer_GetRank_Req, contestRanked);
