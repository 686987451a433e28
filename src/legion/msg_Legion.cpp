/*
 * Asks for the legion's members; the answer replaces the old detail before the event goes out, so
 * listeners read the new list.
 */
#include "msg_Legion.h"
#include "qoLegionHandler.h"
#include "core/events.h"
#include "online/messages.h"

void WS_Legion_GetMembers_Req() { send(MSG_ID::WS_Legion_GetMembers_Req); }
static Ack members{MSG_ID::WS_Legion_GetMembers_Ack, [](const Value& ack) {
    kLegionHandler->legionMemberDetail = ack["RetData"];
    sendEvent(Event_LegionMemberDetailAck);
}};
