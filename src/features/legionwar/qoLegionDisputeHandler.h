// The legions' disputes and the contest for the throne, as the server has told them. Their periods and the player's counts stand in the snapshot.
#pragma once
#include "base/Value.h"
#include "client/player/Handler.h"

class qoLegionDisputeHandler {
public:
    bool canCrossServerForKing() const;  // his legion is among those that take part

    // Each takes its part of an answer, if that is there.
    void updateLegionDisputeDetail(const Value& detail);
    void updateForKingDetail(const Value& detail);

    Value selfLegionInfo, enemyLegionInfo, legionDispute_FightStartData;
    Value joinLegionList, forKingMapInfo;
    Value forKingLegionDistanceDetail;  // the last winner: {ServerId, LegionId, LegionName}; empty while there is none
};
extern Handler<qoLegionDisputeHandler> kLegionDisputeHandler;

Value disputeBaseInfo();
Value forKingBaseInfo();
bool isForKingOpen();
constexpr int SettlementSeconds = 60;  // after a contest for the throne, until its winner is known
bool isThroneBeingSettled();           // nobody is received by its winner yet
Value reign();                         // reads otherwise after either: the reason to ask who has won
