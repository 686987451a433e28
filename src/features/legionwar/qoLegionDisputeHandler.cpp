#include "qoLegionDisputeHandler.h"
#include "client/core/events.h"
#include "client/player/qoSelf.h"
#include "client/player/serverTimes.h"
#include "features/legion/qoLegionHandler.h"

Handler<qoLegionDisputeHandler> kLegionDisputeHandler;

Value disputeBaseInfo() { return g_GameData["LegionDisputeBaseInfo"]; }
Value forKingBaseInfo() { return g_GameData["CrossServerForKingBaseInfo"]; }
bool isForKingOpen() { return secondsUntil(forKingBaseInfo()["FightStartTm"]) < 0 && secondsUntil(forKingBaseInfo()["FightEndTm"]) > 0; }

bool qoLegionDisputeHandler::canCrossServerForKing() const {
    for (Value legion : joinLegionList)
        if (legion == legionInfo()["LegionId"]) return true;
    return false;
}

static void take(const Value& part, Value& into, Event told) {
    if (!part.isRecord() && !part.isList()) return;
    into = part;
    sendEvent(told);
}

static void takeBlock(const Value& detail, const char* block, Event told) {
    if (!detail[block].isRecord()) return;
    g_GameData.set(block, detail[block]);
    sendEvent(told);
}

void qoLegionDisputeHandler::updateLegionDisputeDetail(const Value& detail) {
    takeBlock(detail, "LegionDisputeBaseInfo", Event_Update_LegionDisputeBaseInfo);
    take(detail["SelfLegionInfo"], selfLegionInfo, Event_Update_SelfLegionInfo);
}

void qoLegionDisputeHandler::updateForKingDetail(const Value& detail) {
    takeBlock(detail, "CrossServerForKingBaseInfo", Event_Update_ForKingBaseInfo);
    take(detail["JoinLegionList"], joinLegionList, Event_Update_ForKingMapInfo);
    take(detail["CrossServerForKingMapInfo"], forKingMapInfo, Event_Update_ForKingMapInfo);
}
