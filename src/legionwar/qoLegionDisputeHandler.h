// The contest for the throne. So far it only knows who has won it.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoLegionDisputeHandler {
    Value forKingLegionDistanceDetail;                                  // {ServerId, LegionId, LegionName}; empty while nobody has
};
inline Handler<qoLegionDisputeHandler> kLegionDisputeHandler;

void WS_ForKing_WinResult_Req();
