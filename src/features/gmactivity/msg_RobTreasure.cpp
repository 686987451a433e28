/*
 * Sends the treasure raid's draw and box requests and takes their answers; the RobTreasure record
 * of an answer goes into g_GameData before the event is sent, so listeners read the new state.
 */
#include "msg_RobTreasure.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "features/tavern/tavern.h"
#include "qoGmActivityHandler.h"

static void keep(const Value& ack) {
    // Until ActivityGm is a record there is nothing to write into, and the answer's record is left
    // out of the snapshot.
    if (Value all = g_GameData["ActivityGm"]; all.isRecord()) all.set("RobTreasure", ack["RetData"]["RobTreasure"]);
}

void WS_ActivityGm_RobTreasure_Req(Uid activity, ERobTreasureType type) {
    kGmActivityHandler->robTreasureType = type;
    send(MSG_ID::WS_ActivityGm_RobTreasure_Req, {{"ActId", activity}, {"Type", type}});
}
static Ack drawn(MSG_ID::WS_ActivityGm_RobTreasure_Ack, [](const Value& ack) {
    markOwnedHeroes(ack["RetData"]["ItemList"]);
    kGmActivityHandler->raided = hold(ack);
    keep(ack);
    kGmActivityHandler->robTreasureAckData = ack["RetData"];
    sendEvent(Event_RobTreasure_Ack);
});

void WS_ActivityGm_GetRobTreasureBox_Req(Uid activity, int box) {
    send(MSG_ID::WS_ActivityGm_GetRobTreasureBox_Req, {{"ActId", activity}, {"Index", box}});
}
static Ack opened(MSG_ID::WS_ActivityGm_GetRobTreasureBox_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    keep(ack);
    sendEvent(Event_RobTreasureBox_Ack);
});
