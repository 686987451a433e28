#include "qoMineCrossHandler.h"
#include "client/core/events.h"
#include "rules/common/enums.h"
#include "rules/minewar/qoMineTables.h"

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

void qoMineCrossHandler::updateMineWarBaseInfo(const Value& info) {
    if (info) mineWarData.set("MineWarBaseInfo", info);
    sendEvent(Event_MineCrossData_Ack);
}

double qoMineCrossHandler::stored() const {
    return qoMinenodeTable[getMyMineCrossNode()].grownIn(secondsSince(baseInfo()["ResCollectTm"]));
}

bool qoMineCrossHandler::isTooBarren(const Value& server) const {
    return server["MineState"].num() == EServerMineState::Idle && !baseInfo()["IsDestroy"].flag();
}
