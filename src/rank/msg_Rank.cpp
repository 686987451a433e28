/*
 * Asks for the arena ranking and the new server's contest, and stores the answers. Each request
 * notes whether it is only a refresh, and the handler of its answer reads that note to decide
 * whether to open a window.
 */
#include "msg_Rank.h"
#include "core/events.h"
#include "engine/log.h"
#include "online/messages.h"
#include "player/qoSelf.h"
#include "player/qoTimeHandler.h"
#include "qoRankHandler.h"
#include "rank.h"

static bool quietly = false;

void WS_Rank_Arena_Req(bool refreshOnly) {
    quietly = refreshOnly;
    send(MSG_ID::WS_Rank_Arena_Req);
}

static Ack arena{MSG_ID::WS_Rank_Arena_Ack, [](const Value& ack) {
    Value list = ack["RetData"]["RankList"];
    // A malformed list leaves the old ranking in place, and the event or window still follows.
    if (list.isList()) kRankHandler->ArenaRankList = list;
    else echo("warning: invalid rankList");
    if (quietly) sendEvent(Event_UpdateArenaRankAck);
    else showRankListWnd(ERankTab::Arena);
}};

static bool contestQuietly = false;

void WS_ActivityOpenSer_GetData_Req(bool refreshOnly) {
    contestQuietly = refreshOnly;
    send(MSG_ID::WS_ActivityOpenSer_GetData_Req, {}, refreshOnly);
}

static Ack contest{MSG_ID::WS_ActivityOpenSer_GetData_Ack, [](const Value& ack) {
    Value contest = ack["RetData"]["ActivityOp"];
    g_GameData.set("ActivityOp", contest);
    // A contest that is over is stored but opens nothing.
    if (!contestQuietly && contest["EndTm"].real() > kTimeHandler->getServerTime()) showOsRankWnd();
}};
