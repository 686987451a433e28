// The ladder of all servers. So far it only answers what other features ask.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoCrossServerHandler {
    Value crossServerSelfDetail;                                        // none until asked for
    Value getPlayerInfoByRank(int) const { return {}; }
};
inline Handler<qoCrossServerHandler> kCrossServerHandler;
