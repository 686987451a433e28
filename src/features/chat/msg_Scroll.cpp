// A push that nobody asks for: nothing else refers to this file.
#include "Broadcast.h"
#include "client/online/messages.h"

static Ack scrolled(MSG_ID::WS_Scroll_Ntf, [](const Value& ack) { g_Broadcast.refresh(ack["RetData"]); });
