/*
 * Asks for one player's line-up and keeps the answer in a single slot, emptied at each request so
 * that the previous player's line-up is not read meanwhile.
 */
#include "msg_PlayerFormation.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "features/minewar/qoMineCrossHandler.h"

void WS_CrossServer_GetPlayerFormation_Req(Uid player, int server) {
    kMineCrossHandler->mineCrossPlayerFormationInfo = {};
    send(MSG_ID::WS_CrossServer_GetPlayerFormation_Req, {{"PlayerId", player}, {"ServerId", server}});
}
static Ack got(MSG_ID::WS_CrossServer_GetPlayerFormation_Ack, [](const Value& ack) {
    kMineCrossHandler->mineCrossPlayerFormationInfo = ack["RetData"];
    sendEvent(Event_MineCross_PLayerInfo_Ack);
});
