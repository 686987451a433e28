/*
 * Asks the server for another player's line-up in two ways and routes the answers. The first goes
 * to a tip window or to the ranking handler, by a flag set when asking; the second is stored in a
 * global before the waiting event is sent.
 */
#include "msg_Player.h"
#include "client/online/messages.h"
#include "client/player/Handler.h"
#include "qoRankHandler.h"
#include "rank.h"
#include <map>

static bool shownInWindow = true;
static Handler<std::map<Uid, Event>> askedFor;  // players, and who waits for them

void WS_Player_BaseFormation_Req(Uid player, bool withWindow) {
    shownInWindow = withWindow;
    send(MSG_ID::WS_Player_BaseFormation_Req, {{"PlayerId", player}});
}
static Ack baseFormation(MSG_ID::WS_Player_BaseFormation_Ack, [](const Value& ack) {
    if (shownInWindow) showRankTipWnd(ack["RetData"]);
    else kRankHandler->updateArenaFormationData(ack["RetData"]);
});

void WS_Player_Formation_Req(Uid player, Event told) {
    // A second request for the same player replaces the event of the first.
    askedFor->insert_or_assign(player, told);
    send(MSG_ID::WS_Player_Formation_Req, {{"PlayerId", player}});
}
static Ack playerFormation(MSG_ID::WS_Player_Formation_Ack, [](const Value& ack) {
    PlayerFormationInfo = ack["RetData"];
    Value player = PlayerFormationInfo["PlayerTipsInfo"];
    if (!player["LegionName"].isText()) player.remove("LegionName");  // anything else stands for none
    // Taking the entry out makes each request fire its event once; an answer nobody waits for is
    // stored silently.
    auto asked = askedFor->extract(player["PlayerId"].whole());
    if (asked) sendEvent(asked.mapped());
});
