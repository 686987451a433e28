/*
 * Sends the line-up to be saved and passes the server's formation and god, after a save or a
 * synchronization, to kFormation before the fight power window is shown.
 */
#include "msg_Formation.h"
#include "client/online/messages.h"
#include "client/ui/ui.h"
#include "qoFormation.h"

void WS_Formation_Save_Req(int tech, int god, const Value& layout) {
    send(MSG_ID::WS_Formation_Save_Req, {{"TechId", tech}, {"GodId", god}, {"Layout", layout}});
}
static Ack saved(MSG_ID::WS_Formation_Save_Ack, [](const Value& ack) {
    kFormation->onSaved(ack["RetData"]["Formation"], ack["RetData"]["GodInfo"]);
    showFightPowerUpWnd();
});
static Ack synchronized(MSG_ID::WS_SyncData_Formation_Ack, [](const Value& ack) {
    kFormation->updateServerFormation(ack["RetData"]["Formation"], ack["RetData"]["GodInfo"]);
    showFightPowerUpWnd();
});
