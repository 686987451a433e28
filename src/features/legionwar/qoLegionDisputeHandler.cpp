/*
 * Keeps what the server last told of the disputes and the throne race, and answers from it who may
 * run and when. The base infos go into g_GameData, the rest stays in the handler. An update
 * replaces only the parts an answer really brings, so a partial answer leaves the others as they
 * were.
 */
#include "qoLegionDisputeHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/serverTimes.h"
#include "features/legion/qoLegionHandler.h"

Handler<qoLegionDisputeHandler> kLegionDisputeHandler;

Value disputeBaseInfo() { return g_GameData["LegionDisputeBaseInfo"]; }
Value forKingBaseInfo() { return g_GameData["CrossServerForKingBaseInfo"]; }
bool isForKingOpen() { return secondsUntil(forKingBaseInfo()["FightStartTm"]) < 0 && secondsUntil(forKingBaseInfo()["FightEndTm"]) > 0; }
bool isThroneBeingSettled() {
    constexpr int Saturday = 2;  // days after a Thursday, as the first of 1970 was
    // The zone's shift is added before the division, so that the day changes at local midnight.
    // Days 2 and 9 both leave 2, a Saturday.
    int64_t days = (int64_t(kTimeHandler->getServerTime()) + kTimeHandler->getTimeZoneDelt()) / 86400;
    std::string time = kTimeHandler->getTimeOfDay();
    // Comparing text works because hours, minutes and seconds have a fixed width.
    return days % 7 == Saturday && time >= "22:00:00" && time <= "22:10:00";
}
Value reign() {
    Value end = forKingBaseInfo()["FightEndTm"];
    // Meant for comparison: the list changes with a new end time, when the settlement runs out and
    // at both ends of the Saturday span.
    return Value::list({end, secondsUntil(end) > -SettlementSeconds, isThroneBeingSettled()});
}

bool qoLegionDisputeHandler::canCrossServerForKing() const {
    for (Value legion : joinLegionList)
        if (legion == legionInfo()["LegionId"]) return true;
    return false;
}

static void take(const Value& part, Value& into) {
    if (part.isRecord() || part.isList()) into = part;
}

static void takeBlock(const Value& detail, const char* block) {
    if (detail[block].isRecord()) g_GameData.set(block, detail[block]);
}

void qoLegionDisputeHandler::updateLegionDisputeDetail(const Value& detail) {
    takeBlock(detail, "LegionDisputeBaseInfo");
    take(detail["SelfLegionInfo"], selfLegionInfo);
}

void qoLegionDisputeHandler::updateForKingDetail(const Value& detail) {
    takeBlock(detail, "CrossServerForKingBaseInfo");
    take(detail["JoinLegionList"], joinLegionList);
    take(detail["CrossServerForKingMapInfo"], forKingMapInfo);
}
