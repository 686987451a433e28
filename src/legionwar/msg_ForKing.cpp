/*
 * Asks who won the throne; the answer is stored before the event, so listeners find the new
 * winner.
 */
#include "qoLegionDisputeHandler.h"
#include "core/events.h"
#include "online/messages.h"

void WS_ForKing_WinResult_Req() { send(MSG_ID::WS_ForKing_WinResult_Req); }
static Ack won{MSG_ID::WS_ForKing_WinResult_Ack, [](const Value& ack) {
    kLegionDisputeHandler->forKingLegionDistanceDetail = ack["RetData"];
    sendEvent(Event_Update_ForKingBaseInfo);
}};
