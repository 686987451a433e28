/*
 * Puts arriving answers into the shared mine war values and then tells of them by an event, so
 * that windows draw from here and not from the answer itself. What depends on time is worked out
 * anew at each call.
 */
#include "qoMineCrossHandler.h"
#include "client/core/events.h"
#include "client/player/qoTimeHandler.h"
#include "rules/common/texts.h"

// Empty data leaves the old value in place, yet the event is sent all the same, for whoever waits
// on it.
static void store(Value& field, const Value& data, Event told) {
    if (data) field = data;
    sendEvent(told);
}

void qoMineCrossHandler::updateMineWarData(const Value& data) { store(mineWarData, data, Event_MineCrossData_Ack); }
void qoMineCrossHandler::updateMineWarServerListData(const Value& data) {
    store(mineWarServerListData, data, Event_MineCrossServerList_Ack);
}
void qoMineCrossHandler::updateMineWarServerData(const Value& map) { store(mineWarCrossServerData, map, Event_MineWarServerData_Ack); }
void qoMineCrossHandler::updateMineWarLogData(const Value& data) { store(mineWarLogList, data, Event_MineWarLogData_Ack); }

// Swaps just the player's own record inside mineWarData; the map beside it stays as it was.
void qoMineCrossHandler::updateMineWarBaseInfo(const Value& info) {
    if (info) mineWarData.set("MineWarBaseInfo", info);
    sendEvent(Event_MineCrossData_Ack);
}

double qoMineCrossHandler::stored() const {
    return qoMinenodeTable[getMyMineCrossNode()].grownIn(secondsSince(baseInfo()["ResCollectTm"]));
}

// His point and IsDestroy come from his own record, even while a foreign map is shown.
RaidBar qoMineCrossHandler::barFrom(const Value& server) const {
    return raidBar(kTimeHandler->getTimeOfDay(), server["MineState"].num(), getMyMineCrossNode(), baseInfo()["IsDestroy"].flag());
}

std::string qoMineCrossHandler::ruinText(int point) const {
    double repair = secondsTo(pointOnMap(point)["BreakRepairTm"]);
    return repair > 0 ? "该处已被摧毁," + getPassTime2(repair) + "后修复" : "";
}

const char* qoMineCrossHandler::textOf(RaidBar bar) {
    switch (bar) {
    case RaidBar::Hours: return "不在挑战时间内";
    case RaidBar::Barren: return "该服务器过于贫瘠,无法进入";
    case RaidBar::Protected: return "该服务器保护中,无法进入";
    case RaidBar::Homeless: return "占领地块后才能进入其他服务器";
    default: return nullptr;
    }
}
