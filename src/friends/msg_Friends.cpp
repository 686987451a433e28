/*
 * Asks the server for the friends and keeps its answer in kFriendHandler. An answer without
 * RetData leaves the old data, but Event_TeamForce is sent all the same.
 */
#include "msg_Friends.h"
#include "qoFriendHandler.h"
#include "core/events.h"
#include "online/messages.h"

void WS_Friends_GetData_Req() { send(MSG_ID::WS_Friends_GetData_Req); }
static Ack got{MSG_ID::WS_Friends_GetData_Ack, [](const Value& ack) {
    if (ack["RetData"]) kFriendHandler->frienddata = ack["RetData"];
    sendEvent(Event_TeamForce);
}};
