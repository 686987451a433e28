/*
 * Sends the campaign's requests and takes in the server's answers. Each static Ack ties a handler
 * to a message id; most handlers first merge the answer into the player's data and the chapter's
 * details, and then send an event or open a window, so that whoever reacts reads the new state.
 * Two statics carry what a request knew over to a later step: the hired team to the report of the
 * fight, and the sought award to the sweep window. A fight runs from FightStart_Req through
 * levelFight to FightResult_Ack.
 */
#include "msg_GameLevel.h"
#include "campaign.h"
#include "client/core/events.h"
#include "client/online/messages.h"
#include "client/online/msg_Sync.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/gods/qoGodHandler.h"
#include "qoWarPathHandler.h"

// Takes over the general changes of the player and then the one chapter that the answer names.
// Answers to fights, sweeps, resets and star chests all pass through here, so they need RetData
// with ForceId and ForceDetail.
static void merge(const Value& ack) {
    g_Self->kDataChange.update(ack);
    kWarPathHandler->updateForceDetail(ack["RetData"]["ForceId"].num(), ack["RetData"]["ForceDetail"]);
}

// ---- A fight

static Value team = Value::list();  // of the last fight: its result names them again

static void WS_GameLevel_FightResult_Req(const Value& ack, const qoCombat& battle) {
    // This goes out before the result is reported, so the two requests keep that order.
    if (ack["LevelId"].num() == 10001) WS_Common_ProcessTracking_Req(EProcessTracking::FirstForceLevelBeforeEnd);
    reportFight(MSG_ID::WS_GameLevel_FightResult_Req, battle,
                {{"ForceId", ack["ForceId"]}, {"LevelId", ack["LevelId"]}, {"LevelType", ack["LevelType"]}, {"TeamList", team}});
}
static CombatMode levelFight(COMBAT_TYPE_LEVEL, WS_GameLevel_FightResult_Req, [] { showBalance(); });

void WS_GameLevel_FightStart_Req(int force, int level, ELevelType mode, const Value& hired) {
    // Kept until the fight is over, since the report has to send the same TeamList that the fight
    // was started with.
    team = hired;
    send(MSG_ID::WS_GameLevel_FightStart_Req, {{"ForceId", force}, {"LevelId", level}, {"LevelType", mode}, {"TeamList", hired}});
}
static Ack started(MSG_ID::WS_GameLevel_FightStart_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    // If the battle doesn't start, the answer is dropped whole: no change is merged and no window
    // hears that the battle is ready.
    if (!levelFight.start(data)) return;
    g_Self->kDataChange.update(ack);
    sendEvent(Event_LevelBattleReady_Ack);
});

static Ack settled(MSG_ID::WS_GameLevel_FightResult_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    // Stars and fights left are up to date before the settlement and the event below, which may
    // lead to windows that show them.
    merge(ack);
    kGodHandler->updateGodInfo(data["GodInfo"], true);
    levelFight.settled(data, data["AwardList"], data["Result"].num());
    g_Self->updateBaseInfo(data["BaseInfo"]);
    // Stored before the event, so that a listener finds the new hired players.
    g_GameData.set("TeamHire", data["TeamHire"]);
    sendEvent(Event_LevelBattleResultSyn_Ack);
    kRedPointHandler->refreshGameLevel();
});

// ---- Sweeps and resets

static Award sought;

// wanted isn't part of the message. It waits in sought until the answer comes and is then handed
// to the sweep window, which goes on seeking with it.
void WS_GameLevel_SaoDang_Req(int force, int level, ELevelType mode, int count, const Award& wanted) {
    sought = wanted;
    send(MSG_ID::WS_GameLevel_SaoDang_Req, {{"ForceId", force}, {"LevelId", level}, {"LevelType", mode}, {"Count", count}}, AtACost);
}
static Ack swept(MSG_ID::WS_GameLevel_SaoDang_Ack, [](const Value& ack) {
    hideLevelDialog();
    // Has to come before showLevelSweep: that window asks kWarPathHandler for the fights left to
    // decide between another sweep and a reset.
    merge(ack);
    g_Self->updateBaseInfo(ack["RetData"]["BaseInfo"]);
    // Asks for the experience bonus anew; its answer is handled by bonus below, independently of
    // the sweep window.
    send(MSG_ID::WS_Common_FightExpAddition_Req);
    showLevelSweep(ack["RetData"], sought);
});
static Ack bonus(MSG_ID::WS_Common_FightExpAddition_Ack, [](const Value& ack) {
    // qoExpBonus reads this entry when it refreshes, so it is set before the event goes out.
    g_GameData.set("ExpAdditionInfo", ack["RetData"]["ExpAdditionInfo"]);
    sendEvent(Event_Update_ForceDetail);
});

void WS_GameLevel_Reset_Req(int force, int level, ELevelType mode) {
    send(MSG_ID::WS_GameLevel_Reset_Req, {{"ForceId", force}, {"LevelId", level}, {"LevelType", mode}});
}
static Ack reset(MSG_ID::WS_GameLevel_Reset_Ack, [](const Value& ack) {
    // The new count of fights arrives with ForceDetail, so a listener to the event already finds
    // the level open again.
    merge(ack);
    sendEvent(Event_ResetEliteLevel_Ack);
});

// ---- Chests, and all anew

void WS_GameLevel_StarAward_Req(int force, ELevelType mode, int stars) {
    send(MSG_ID::WS_GameLevel_StarAward_Req, {{"ForceId", force}, {"LevelType", mode}, {"StarCount", stars}});
}
static Ack opened(MSG_ID::WS_GameLevel_StarAward_Ack, [](const Value& ack) {
    merge(ack);
    g_Self->updateBaseInfo(ack["RetData"]["BaseInfo"]);
    sendEvent(Event_ForceStarAward_Ack);
    kRedPointHandler->refreshGameLevel();
});

static Ack reloaded(MSG_ID::WS_GameLevel_GetData_Ack, [](const Value& ack) {
    // Replaces the chapters as a whole, where merge updates a single one.
    g_GameData.set("ForceSection", ack["RetData"]["ForceSection"]);
});
