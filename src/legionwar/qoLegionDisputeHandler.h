// The legions' disputes and the contest for the throne. So far it only answers what other features ask.
#pragma once
#include "engine/Value.h"
#include "player/Handler.h"

struct qoLegionDisputeHandler {
    Value forKingLegionDistanceDetail;                                  // who has won the emperor: {ServerId, LegionId, LegionName}
};
inline Handler<qoLegionDisputeHandler> kLegionDisputeHandler;
