// Chat. So far it only answers what other features ask.
#pragma once
#include "player/Handler.h"

struct qoChatHandler {
    bool notifyChat = false;                                            // something of the legion or of a friend is unread
};
inline Handler<qoChatHandler> kChatHandler;
