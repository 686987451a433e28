/*
 * Keeps the latest records the server has sent about the war and tells the windows of changes by
 * event. The windows read the fields directly when they draw.
 */
#include "qoCrossServerHandler.h"
#include "client/core/events.h"

// A missing part leaves the old record in place and sends no event, so an answer may carry just
// some of the parts. The field is replaced before the event, because listeners read it at once.
static void store(Value& field, const Value& record, Event told) {
    if (!record.isRecord()) return;
    field = record;
    sendEvent(told);
}

void qoCrossServerHandler::updateCrossServer(const Value& data) {
    updateSelfDetail(data["CrossServerSelfDetail"]);
    updateCrossServerRankInfo(data["CrossServerRankInfo"]);
    updateCrossServerLadderList(data["CrossServerLadderList"]);
}

// No event is sent here. The match window reads playerList on Event_CSCombatStart_Ack, so the list
// must be stored before that.
void qoCrossServerHandler::updateCrossServerCombatStart(const Value& data) {
    if (data.isRecord()) playerList = data["PlayerList"];
}

void qoCrossServerHandler::updateSelfDetail(const Value& detail) { store(crossServerSelfDetail, detail, Event_Update_CrossServerDetail); }
void qoCrossServerHandler::updateCrossServerLadderList(const Value& record) {
    store(crossServerLadderList, record, Event_CrossServerLadderList);
}
void qoCrossServerHandler::updateCrossServerRankInfo(const Value& record) { store(crossServerRankInfo, record, Event_CrossServerRankInfo); }
void qoCrossServerHandler::updateCrossServerHistoryRankInfo(const Value& record) {
    store(historyRankInfo, record, Event_CSHistoryRankInfo_Ack);
}
