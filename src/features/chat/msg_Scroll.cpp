// A push that nobody asks for: nothing else refers to this file.
#include "client/online/messages.h"
#include "Broadcast.h"

static Ack scrolled(MSG_ID::WS_Scroll_Ntf, [](const Value& ack) { g_Broadcast.refresh(ack["RetData"]); });
