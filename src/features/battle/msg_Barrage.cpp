#include "msg_Barrage.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"

void WS_Barrage_Send_Req(const Value& line) {
    g_GameData.set("lastBarrage", line);
    send(MSG_ID::WS_Barrage_Send_Req, line);
}
static Ack sent(MSG_ID::WS_Barrage_Send_Ack, [](const Value&) { sendEvent(Event_Barrage_Send_Ack); });

void WS_Barrage_Pull_Req(const Value& fight) { send(MSG_ID::WS_Barrage_Pull_Req, fight, Quietly); }
static Ack pulled(MSG_ID::WS_Barrage_Pull_Ack, [](const Value& ack) {
    g_GameData.set("BarrageList", ack["RetData"]["BarrageList"]);
    sendEvent(Event_Barrage_Pull_Ack);
});
