/*
 * Asks the server about the regular activities and keeps its answers under ActivityAct in
 * g_GameData, where qoGiftHandler reads them.
 */
#include "msg_Activity.h"
#include "core/events.h"
#include "online/messages.h"
#include "player/qoSelf.h"

void WS_ActivityAct_OnlineAward_Req() { send(MSG_ID::WS_ActivityAct_OnlineAward_Req); }
void WS_ActivityAct_GetCreateDayAward_Req() { send(MSG_ID::WS_ActivityAct_GetCreateDayAward_Req); }

static void store(const char* name, const Value& block) {
    if (!g_GameData["ActivityAct"]) g_GameData.set("ActivityAct", Value::record());
    g_GameData["ActivityAct"].set(name, block);
    // Comes after the block is in place, so whoever listens already reads the new data.
    sendEvent(Event_Activity_Ack);
}

static Ack online{MSG_ID::WS_ActivityAct_OnlineAward_Ack, [](const Value& ack) {
    // What the award changed for the player is taken over first, before the event goes out.
    g_Self->kDataChange.update(ack);
    store("OnlineAward", ack["RetData"]["OnlineAward"]);
}};
static Ack createDay{MSG_ID::WS_ActivityAct_GetCreateDayAward_Ack, [](const Value& ack) { store("CreateDayAward", ack["RetData"]); }};
