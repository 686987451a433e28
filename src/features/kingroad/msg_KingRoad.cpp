/*
 * Sends the king road's requests and hands the answers to kKingRoadHandler. A request returns
 * nothing to its caller: the answer comes later to the static Ack with the matching id, so windows
 * must wait for the handler's records to change. Answers passed through applied update the
 * player's own data first.
 */
#include "msg_KingRoad.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "qoKingRoadHandler.h"

static Value applied(const Value& ack) {  // before the records, so that whoever hears of them sees the new wealth
    g_Self->kDataChange.update(ack);
    return ack["RetData"];
}

void WS_KingRoad_GetBaseInfo_Req() { send(MSG_ID::WS_KingRoad_GetBaseInfo_Req); }
static Ack got(MSG_ID::WS_KingRoad_GetBaseInfo_Ack, [](const Value& ack) { kKingRoadHandler->updateKingRoadInfoData(ack["RetData"]); });

void WS_KingRoad_GetLevelAward_Req(int level) { send(MSG_ID::WS_KingRoad_GetLevelAward_Req, {{"Level", level}}); }
static Ack claimed(MSG_ID::WS_KingRoad_GetLevelAward_Ack, [](const Value& ack) {
    // The argument is worked out before the call, so the wealth has changed by the time the
    // handler gets the award info. Only that part of the answer is passed on.
    kKingRoadHandler->updateKingRoadAwardInfo(applied(ack)["KingRoadAwardInfo"]);
});

void WS_KingRoad_BuyLevel_Req(int tier, int count) { send(MSG_ID::WS_KingRoad_BuyLevel_Req, {{"Index", tier}, {"Count", count}}); }
static Ack bought(MSG_ID::WS_KingRoad_BuyLevel_Ack, [](const Value& ack) {
    // Here the whole answer goes to the handler, in the same form as the base info.
    kKingRoadHandler->updateKingRoadInfoData(applied(ack));
    showBubble("购买成功");
});

void WS_KingRoad_GetTaskAward_Req(int slot) { send(MSG_ID::WS_KingRoad_GetTaskAward_Req, {{"Index", slot}}); }
static Ack done(MSG_ID::WS_KingRoad_GetTaskAward_Ack, [](const Value& ack) {
    kKingRoadHandler->updateKingRoadInfoData(ack["RetData"]);
    showBubble("领取成功");
});

// The answer brings the weekly tasks alone, so the rest of the king road's records is not passed
// on.
void WS_KingRoad_RefreshTask_Req(int slot) { send(MSG_ID::WS_KingRoad_RefreshTask_Req, {{"Index", slot}}); }
static Ack redrawn(MSG_ID::WS_KingRoad_RefreshTask_Ack, [](const Value& ack) {
    kKingRoadHandler->updateKingRoadWeekTaskInfo(applied(ack)["KingRoadWeekTaskInfo"]);
});

void WS_KingRoad_Exchange_Req(int grid, int count) { send(MSG_ID::WS_KingRoad_Exchange_Req, {{"Index", grid}, {"Count", count}}); }
static Ack exchanged(MSG_ID::WS_KingRoad_Exchange_Ack, [](const Value& ack) {
    kKingRoadHandler->updateKingRoadExchangeInfo(applied(ack)["KingRoadExchangeInfo"]);
});

void WS_KingRoad_GetRankList_Req() { send(MSG_ID::WS_KingRoad_GetRankList_Req); }
static Ack ranked(MSG_ID::WS_KingRoad_GetRankList_Ack, [](const Value& ack) { kKingRoadHandler->updateKingRoadRankData(ack["RetData"]); });
