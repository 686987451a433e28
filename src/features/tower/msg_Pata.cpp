/*
 * Sends the tower's requests and takes in the answers. Except for the start of a fight, each
 * answer first goes through merge, which updates the player's data and the tower's handler; an
 * event sent after that finds the new state in place. A fight runs through towerFight: the answer
 * to the start opens it, its result is reported to the server, and the answer to the report
 * settles it.
 */
#include "msg_Pata.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/gods/qoGodHandler.h"
#include "qoPataHandler.h"

// The layer as the handler knows it at the moment of sending; it goes with the start and the
// result of a fight and with the step to the next layer.
static Value here() { return {{"Layer", kPataHandler->getLayer()}}; }

static void merge(const Value& ack) {  // an answer brings all of PataInfo, or the parts that have changed
    g_Self->kDataChange.update(ack);
    kPataHandler->updatePataInfo(ack["RetData"]["PataInfo"]);
    kPataHandler->updateParts(ack["RetData"]);
}

// For answers after which the windows need only draw the new state; the purchases, the cards and
// all steps of a sweep share it.
static void refreshed(const Value& ack) {
    merge(ack);
    sendEvent(Event_PataRefreshAck);
}

static Ack got(MSG_ID::WS_Pata_GetInfo_Ack, merge);

// ---- A fight

static void WS_Pata_FightResult_Req(const Value&, const qoCombat& battle) { reportFight(MSG_ID::WS_Pata_FightResult_Req, battle, here()); }
static CombatMode towerFight(COMBAT_TYPE_PATA, WS_Pata_FightResult_Req, doShowPataBalance);

void WS_Pata_FightStart_Req() { send(MSG_ID::WS_Pata_FightStart_Req, here()); }
static Ack started(MSG_ID::WS_Pata_FightStart_Ack, [](const Value& ack) {
    // The event is sent only if the fight really starts, so nobody reacts to one that did not.
    if (towerFight.start(ack["RetData"])) sendEvent(Event_PataFight_Ack);
});

static Ack settled(MSG_ID::WS_Pata_FightResult_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    // Before the fight is settled, so that whatever settling shows already finds the new layer and
    // score.
    merge(ack);
    kGodHandler->updateGodInfo(data["GodInfo"]);
    towerFight.settled(data, data["AwardList"], data["Result"].num());
    sendEvent(Event_Pata_FightResult_Ack);
});

// ---- The other layers, and the score

void WS_Pata_BuyBuff_Req(int buff) { send(MSG_ID::WS_Pata_BuyBuff_Req, {{"BuffId", buff}}); }
void WS_Pata_GetAward_Req(int card) { send(MSG_ID::WS_Pata_GetAward_Req, {{"BrandIndex", card}}); }
void WS_Pata_GetScoreAward_Req(int score) { send(MSG_ID::WS_Pata_GetScoreAward_Req, {{"AwardScore", score}}); }
static Ack taken[] = {
    {MSG_ID::WS_Pata_BuyBuff_Ack, refreshed}, {MSG_ID::WS_Pata_GetAward_Ack, refreshed}, {MSG_ID::WS_Pata_GetScoreAward_Ack, refreshed}};

void WS_Pata_NextLayer_Req() { send(MSG_ID::WS_Pata_NextLayer_Req, here()); }
// Has an event of its own, so listeners can tell a climb from a mere refresh.
static Ack climbed(MSG_ID::WS_Pata_NextLayer_Ack, [](const Value& ack) {
    merge(ack);
    sendEvent(Event_Pata_NextLayerAck);
});

// ---- A sweep

void WS_Pata_StartSaoDang_Req() { send(MSG_ID::WS_Pata_StartSaoDang_Req); }
// The steps of a sweep do not send the layer; only turning a card names one, together with the
// card's index.
void WS_Pata_SaoDangNext_Req() { send(MSG_ID::WS_Pata_SaoDangNext_Req); }
void WS_Pata_SaoDangBuyBuff_Req(int buff) { send(MSG_ID::WS_Pata_SaoDangBuyBuff_Req, {{"BuffId", buff}}); }
void WS_Pata_SaoDangBuyBuffNext_Req() { send(MSG_ID::WS_Pata_SaoDangBuyBuffNext_Req); }
void WS_Pata_SaoDangTurnBrand_Req(int layer, int card) { send(MSG_ID::WS_Pata_SaoDangTurnBrand_Req, {{"Layer", layer}, {"Index", card}}); }
void WS_Pata_SaoDangTurnBrandNext_Req() { send(MSG_ID::WS_Pata_SaoDangTurnBrandNext_Req); }
static Ack swept[] = {
    {MSG_ID::WS_Pata_StartSaoDang_Ack, refreshed},     {MSG_ID::WS_Pata_SaoDangNext_Ack, refreshed},
    {MSG_ID::WS_Pata_SaoDangBuyBuff_Ack, refreshed},   {MSG_ID::WS_Pata_SaoDangBuyBuffNext_Ack, refreshed},
    {MSG_ID::WS_Pata_SaoDangTurnBrand_Ack, refreshed}, {MSG_ID::WS_Pata_SaoDangTurnBrandNext_Ack, refreshed},
};
