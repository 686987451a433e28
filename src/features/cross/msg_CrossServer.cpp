/*
 * Sends the requests of the cross-server war and turns the answers into handler state, events and
 * windows. A fight runs through a start request, a CombatMode that fights it and reports the
 * result, and a result answer that settles the same mode; matches and the dan race pause in
 * between until startFoundFight() is called. The modes differ in how they report and where they
 * lead back to. What the windows read lies in kCrossServerHandler and g_GameData, so the order in
 * which these are written and events are sent matters.
 */
#include "msg_CrossServer.h"
#include "base/number.h"
#include "client/core/events.h"
#include "client/online/Mishap.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "cross.h"
#include "entries.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "qoCrossServerHandler.h"
#include <utility>

// Both blocks are taken over whole and with no test for absence, so this is only for answers that
// carry the two.
static void updateOffice(const Value& data) {
    for (auto* block : {"OfficeBaseInfo", "CrossServerBaseInfo"}) g_GameData.set(block, data[block]);
    sendEvent(Event_Office_Ack);
}

// ---- Where things stand

void WS_CrossServer_GetData_Req() { send(MSG_ID::WS_CrossServer_GetData_Req); }
static Ack got(MSG_ID::WS_CrossServer_GetData_Ack, [](const Value& ack) {
    kCrossServerHandler->updateCrossServer(ack["RetData"]);
    updateOffice(ack["RetData"]);
    sendEvent(Event_Update_CrossServerDetail);
});

void WS_CrossServer_GetSelfDetail_Req() { send(MSG_ID::WS_CrossServer_GetSelfDetail_Req); }
// The new detail is stored before the choice of window. The war hall opens outside the ladder race
// or a running season; otherwise the ladder opens at once, without waiting for the data just asked
// for.
static Ack detailed(MSG_ID::WS_CrossServer_GetSelfDetail_Ack, [](const Value& ack) {
    kCrossServerHandler->updateSelfDetail(ack["RetData"]);
    if (kCrossServerHandler->phase() != ECrossServerFightType::LadderRace || !isSeasonOpen()) return showCSWarHallWnd();
    WS_CrossServer_GetData_Req();
    showCSLadderWnd();
});

static Ack ladder(MSG_ID::WS_CrossServer_GetLadderList_Ack, [](const Value& ack) {
    kCrossServerHandler->updateCrossServerLadderList(ack["RetData"]);
});

void WS_CrossServer_GetRankInfo_Req() { send(MSG_ID::WS_CrossServer_GetRankInfo_Req); }
static Ack ranked(MSG_ID::WS_CrossServer_GetRankInfo_Ack, [](const Value& ack) {
    kCrossServerHandler->updateCrossServerRankInfo(ack["RetData"]);
});

// The season last asked for. Its id is written into the answer, so that the handler gets the
// ranking together with the season it belongs to.
static Value pastAsked;
void WS_CrossServer_HistoryRankInfo_Req(const Value& historyId) {
    pastAsked = historyId;
    send(MSG_ID::WS_CrossServer_HistoryRankInfo_Req, {{"HistoryId", historyId}});
}
static Ack past(MSG_ID::WS_CrossServer_HistoryRankInfo_Ack, [](const Value& ack) {
    Value season = ack["RetData"];
    // An answer without a record has nothing to write the id into and is passed on as it is.
    if (season.isRecord()) season.set("HistoryId", pastAsked);
    kCrossServerHandler->updateCrossServerHistoryRankInfo(season);
});

void WS_CrossServer_GetLogData_Req(ECrossServerLogType type) { send(MSG_ID::WS_CrossServer_GetLogData_Req, {{"LogType", type}}); }
static Ack logged(MSG_ID::WS_CrossServer_GetLogData_Ack, [](const Value& ack) { showCSLogWnd(ack["RetData"]["LogList"]); });

// ---- What all fights share

// ids repeat across servers
static Value named(const Value& player) { return {{"PlayerId", player["PlayerId"]}, {"ServerId", player["ServerId"]}}; }

// Has to run before the answer that brings the new standing, since updateSelfDetail() replaces the
// office and rank read here.
static void rememberStanding() {
    kCrossServerHandler->oldOfficeId = kCrossServerHandler->standing()["OfficeId"].num();
    kCrossServerHandler->oldLadderRank = kCrossServerHandler->standing()["LadderRank"].num();
}

// The caller's own fields are extended: the dan race hands in SeqId, and PlayerId, ServerId and
// ResultInfo join it. The opponent's ids come from PlayerBaseInfo in the start data.
static void report(MSG_ID request, const Value& start, const qoCombat& battle, Value fields = Value::record()) {
    for (auto [name, value] : named(start["PlayerBaseInfo"]).fields()) fields.set(name, value);
    fields.set("ResultInfo", battle.result.resultInfo());
    reportFight(request, battle, fields);
}

// The event is sent only if the mode has really started; the ladder window hides on it.
static void start(CombatMode& mode, const Value& data) {
    if (mode.startInTheOpen(data)) sendEvent(Event_CSFightStart_Ack);
}

static void settle(CombatMode& mode, const Value& ack) {
    mode.settled(ack);
    sendEvent(Event_ArenaFightResultSyn_Ack);
}

// The new standing and balanceData are in place before settle() hands the answer to the mode and
// sends its event, so whoever reacts to either finds them. The office blocks and their event
// follow after that.
static void settleStanding(CombatMode& mode, const Value& ack) {
    kCrossServerHandler->updateSelfDetail(ack["RetData"]["CrossServerSelfDetail"]);
    g_GameData.set("balanceData", ack["RetData"]["ResultInfo"]);
    settle(mode, ack);
    updateOffice(ack["RetData"]);
}

// A Score of 12 is told as a gain of 12 and one of -5 as a loss of 5, with the sign turned; 0 has
// a text of its own.
static void settleScore(CombatMode& mode, const Value& ack) {
    settleStanding(mode, ack);
    double score = ack["RetData"]["Score"].real();
    showBubble(score > 0   ? "挑战成功，积分提高了" + textOf(score)
               : score < 0 ? "挑战失败，积分降低了" + textOf(-score)
                           : "积分没有变化",
               1.5);
}

static void showSettlement() { showBalance(); }

// ---- Matches and the dan race

static CombatMode matchFight(
    COMBAT_TYPE_CSMATCH,
    [](const Value& start, const qoCombat& battle) { report(MSG_ID::WS_CrossServer_MatchFightResult_Req, start, battle); }, showSettlement,
    showCSWarHallWnd);

static CombatMode danRaceFight(
    COMBAT_TYPE_CSDANRACE,
    [](const Value& start, const qoCombat& battle) {
        // The SeqId that came with the start goes back with the result, beside the ids of the
        // opponent.
        report(MSG_ID::WS_CrossServer_DanRaceFightResult_Req, start, battle, {{"SeqId", start["SeqId"]}});
    },
    showSettlement, showCSWarHallWnd);

// The opponent is stored in any case. During another fight only the event is held back.
static void found(const Value& ack, Event told) {
    kCrossServerHandler->matchFightData = ack;
    if (!g_CombatSystem.isFighting()) sendEvent(told);
}

// Matches and the dan race share matchFightData, so the type must be that of the request which
// filled it last: it decides which mode reports the fight.
void startFoundFight(ECSFightType type) {
    start(type == ECSFightType::DanRace ? danRaceFight : matchFight, kCrossServerHandler->matchFightData["RetData"]);
}

void WS_CrossServer_MatchFightStart_Req() { send(MSG_ID::WS_CrossServer_MatchFightStart_Req); }
static Ack matched(MSG_ID::WS_CrossServer_MatchFightStart_Ack, [](const Value& ack) { found(ack, Event_CSMatchStart_Ack); });
static Ack matchOver(MSG_ID::WS_CrossServer_MatchFightResult_Ack, [](const Value& ack) { settleScore(matchFight, ack); });

void WS_CrossServer_DanRaceFightStart_Req(int seqId) { send(MSG_ID::WS_CrossServer_DanRaceFightStart_Req, {{"SeqId", seqId}}); }
static Ack raced(MSG_ID::WS_CrossServer_DanRaceFightStart_Ack, [](const Value& ack) { found(ack, Event_CSDanRaceStart_Ack); });
// Unlike a match, the dan race settles the standing without a bubble about the score.
static Ack raceOver(MSG_ID::WS_CrossServer_DanRaceFightResult_Ack, [](const Value& ack) { settleStanding(danRaceFight, ack); });

// The exchange sets the flag and tells whether it was set already, so a second call while the
// first is unanswered sends nothing. The old standing is noted before sending, as the answer
// overwrites it.
void WS_CrossServer_DanRaceConfirm_Req() {
    if (std::exchange(kCrossServerHandler->confirming, true)) return;
    rememberStanding();
    send(MSG_ID::WS_CrossServer_DanRaceConfirm_Req);
}
static Mishap unconfirmed([](Mishap::Kind kind) {  // after a refusal he may ask again when he comes back: else it would go on for ever
    if (kind == Mishap::NewLine) kCrossServerHandler->confirming = false;
});
// The pending result is put down before updateOffice() sends its event, so that a listener already
// finds it there.
static Ack confirmed(MSG_ID::WS_CrossServer_DanRaceConfirm_Ack, [](const Value& ack) {
    kCrossServerHandler->confirming = false;
    kCrossServerHandler->showResult = qoCrossServerHandler::DanRace;
    kCrossServerHandler->resultData = ack["RetData"];
    kCrossServerHandler->updateSelfDetail(ack["RetData"]["CrossServerSelfDetail"]);
    g_Self->kDataChange.update(ack);
    updateOffice(ack["RetData"]);
});

// ---- Appointed challenges

static CombatMode combatFight(
    COMBAT_TYPE_CSCOMBAT,
    [](const Value& start, const qoCombat& battle) { report(MSG_ID::WS_CrossServer_CombatFightResult_Req, start, battle); }, showSettlement,
    showCSWarHallWnd);

void WS_CrossServer_CombatPlayerList_Req() { send(MSG_ID::WS_CrossServer_CombatPlayerList_Req); }
static Ack offered(MSG_ID::WS_CrossServer_CombatPlayerList_Ack, [](const Value& ack) {
    kCrossServerHandler->updateCrossServerCombatStart(ack["RetData"]);
    sendEvent(Event_CSCombatStart_Ack);
});

void WS_CrossServer_CombatFightStart_Req(const Value& opponent) {
    send(MSG_ID::WS_CrossServer_CombatFightStart_Req, named(opponent["PlayerBaseInfo"]));
}
static Ack appointed(MSG_ID::WS_CrossServer_CombatFightStart_Ack, [](const Value& ack) {
    // Here the fight starts straight from the answer, with no stop at startFoundFight(); one that
    // isToldAgain() recognises must not start it a second time.
    if (!isToldAgain(ack["RetData"])) start(combatFight, ack["RetData"]);
});
static Ack combatOver(MSG_ID::WS_CrossServer_CombatFightResult_Ack, [](const Value& ack) { settleScore(combatFight, ack); });

// ---- The ladder

static void backToLadder() {
    // The data are asked for but not awaited, so the window opens with what the handler already
    // holds.
    WS_CrossServer_GetData_Req();
    showCSLadderWnd();
}

static CombatMode ladderFight(
    COMBAT_TYPE_CSLADDER,
    [](const Value& start, const qoCombat& battle) {
        // The report leads to an answer with a new rank, so this is the moment to keep the old
        // office and rank for comparison.
        rememberStanding();
        report(MSG_ID::WS_CrossServer_LadderFightResult_Req, start, battle, {{"PlayerRank", start["PlayerAchieveInfo"]["LadderRank"]}});
    },
    showSettlement, backToLadder);

// Besides the two ids goes the rank at which he stood in the list. The result later names his rank
// too, but takes it from the achievements in the start data.
void WS_CrossServer_LadderFightStart_Req(const Value& opponent) {
    Value fields = named(opponent["PlayerBaseInfo"]);
    fields.set("PlayerRank", opponent["Rank"]);
    send(MSG_ID::WS_CrossServer_LadderFightStart_Req, fields);
}
static Ack climbing(MSG_ID::WS_CrossServer_LadderFightStart_Ack, [](const Value& ack) {
    if (!isToldAgain(ack["RetData"])) start(ladderFight, ack["RetData"]);
});
// As with the dan race, the result is put down first, because settleStanding() sends events.
static Ack climbed(MSG_ID::WS_CrossServer_LadderFightResult_Ack, [](const Value& ack) {
    kCrossServerHandler->showResult = qoCrossServerHandler::Ladder;
    kCrossServerHandler->resultData = ack["RetData"];
    settleStanding(ladderFight, ack);
});

// ---- Friendly fights, which differ in where they return to

static void WS_CrossServer_CommonFightResult_Req(const Value& start, const qoCombat& battle) {
    // The ids are read from the top of the start data, not from PlayerBaseInfo as in report().
    reportFight(MSG_ID::WS_CrossServer_CommonFightResult_Req, battle, named(start));
}
static CombatMode ladderSpar(COMBAT_TYPE_CSCOMMON, WS_CrossServer_CommonFightResult_Req, showSettlement, backToLadder);
static CombatMode worshipSpar(COMBAT_TYPE_CSCOMMONWOR, WS_CrossServer_CommonFightResult_Req, showSettlement, showCSWorshipWnd);
// Set by the request and read by both the start and the result answer, so it has to stay the same
// until the fight is settled.
static CombatMode* spar = &ladderSpar;

void WS_CrossServer_CommonFightStart_Req(const Value& opponent, bool fromWorship) {
    spar = fromWorship ? &worshipSpar : &ladderSpar;
    send(MSG_ID::WS_CrossServer_CommonFightStart_Req, named(opponent["PlayerBaseInfo"]));
}
static Ack sparring(MSG_ID::WS_CrossServer_CommonFightStart_Ack, [](const Value& ack) { start(*spar, ack["RetData"]); });
static Ack sparred(MSG_ID::WS_CrossServer_CommonFightResult_Ack, [](const Value& ack) { settle(*spar, ack); });

// ---- Without a fight

static void updateCounts(const Value& ack, const char* said) {
    g_Self->kDataChange.update(ack);
    showBubble(said);
    // Only SelfBaseInfo is replaced, and only if a detail is already held. The event goes out
    // either way, after the new counts are in.
    if (Value detail = kCrossServerHandler->crossServerSelfDetail) detail.set("SelfBaseInfo", ack["RetData"]["SelfBaseInfo"]);
    sendEvent(Event_Update_CrossServerDetail);
}

void WS_CrossServer_CombatBuy_Req() { send(MSG_ID::WS_CrossServer_CombatBuy_Req); }
static Ack bought(MSG_ID::WS_CrossServer_CombatBuy_Ack, [](const Value& ack) { updateCounts(ack, "购买成功"); });

void WS_CrossServer_LadderNumReset_Req() { send(MSG_ID::WS_CrossServer_LadderNumReset_Req); }
static Ack reset(MSG_ID::WS_CrossServer_LadderNumReset_Ack, [](const Value& ack) { updateCounts(ack, "重置成功"); });

// The leader is named by PlayerId alone, without the ServerId that goes with the opponents of a
// fight.
void WS_CrossServer_Worship_Req(const Value& leader) {
    send(MSG_ID::WS_CrossServer_Worship_Req, {{"PlayerId", leader["PlayerBaseInfo"]["PlayerId"]}});
}
// Only one of the two blocks of updateOffice() is replaced here, and Event_Office_Ack is not sent.
static Ack worshipped(MSG_ID::WS_CrossServer_Worship_Ack, [](const Value& ack) {
    g_Self->kDataChange.update(ack);
    g_GameData.set("CrossServerBaseInfo", ack["RetData"]["CrossServerBaseInfo"]);
});
