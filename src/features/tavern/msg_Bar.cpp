/*
 * Sends a draw after leaving its kind and callback in kPubHandler, then on the answer passes the
 * gains to the player's data and the awards to that handler.
 */
#include "msg_Bar.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "qoPubHandler.h"
#include "tavern.h"

void WS_Bar_Draw_Req(EBarDrawType kind, const Call& heroSeen) {
    kPubHandler->barDrawType = kind;
    kPubHandler->callBack = heroSeen;
    send(MSG_ID::WS_Bar_Draw_Req, {{"DrawType", kind.number}});
}

static Ack drawn(MSG_ID::WS_Bar_Draw_Ack, [](const Value& ack) {
    Value awards = ack["RetData"]["AwardList"];
    // Must come before the update below, or heroes who join through this very draw would count as
    // owned.
    markOwnedHeroes(awards);
    g_Self->kDataChange.update(ack);
    kPubHandler->updateBarInfoAwardList(ack["RetData"]["BarInfo"], awards);
});
