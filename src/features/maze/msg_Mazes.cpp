/*
 * Sends the maze's requests and handles the answers: the records go into kMazeHandler first, then
 * an event or a window lets the player see them. A move or a tool is one request that several
 * different messages can answer. Two pieces of state bridge the wait for an answer: showWithData,
 * which says what to open with the village's data, and kMazeHandler->leaving, which says that the
 * player is on his way out of a raid. The latter lets the server's unasked news of the raid finish
 * a departure whose own answer was lost.
 */
#include "msg_Mazes.h"
#include "client/core/events.h"
#include "client/online/Mishap.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/bubble.h"
#include "client/ui/named.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/report.h"
#include "features/city/qoLinkHelper.h"
#include "features/cross/cross.h"
#include "features/tips/tips.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include "rules/protocol/signature.h"
#include <fmt/core.h>
#include <utility>

// These three each store one part of an answer. Handlers combine them according to what their
// message carries.
static void base(const Value& ack) { kMazeHandler->updateMazeSelfBaseInfo(ack["RetData"]["MazeSelfBaseInfo"]); }
static void challenge(const Value& ack) { kMazeHandler->updateMazeChallengeInfo(ack["RetData"]["MazeChallengeInfo"]); }
static void merge(const Value& ack) { g_Self->kDataChange.update(ack); }

// ---- The village

static void (*showWithData)() = showMazeMainWnd;

void askMaze() { WS_Maze_GetData_Req(); }
void WS_Maze_GetData_Req(void (*show)()) {
    // Kept until the data arrives, since the window is to open with the new records and not before
    // them.
    showWithData = show;
    send(MSG_ID::WS_Maze_GetData_Req);
}
static Ack got(MSG_ID::WS_Maze_GetData_Ack, [](const Value& ack) {
    kMazeHandler->updateAll(ack["RetData"]);
    sendEvent(Event_Update_Wealth);
    // The default is put back before the window opens. If opening it asks for data again with
    // another function, that choice isn't overwritten.
    std::exchange(showWithData, showMazeMainWnd)();
});

static Link way(
    "maze",
    [] {
        seenToday(ECSType::Maze);
        askMaze();
    },
    EFuncType::Maze);

// No notice tells the take of a raid.
static void fetchTake() {
    // An empty function, so the answer updates the records without opening a window over the raid.
    showWithData = [] {};
    send(MSG_ID::WS_Maze_GetData_Req, {}, Quietly);
}

// What he has drawn, bought or found when the answer was lost.
static void tellMissedTools(const Value& before, const Value& now) {
    // Another end time means another raid, and its bag can't be compared with the old one.
    if (before["ChallengeEndTm"].whole() != now["ChallengeEndTm"].whole()) return;
    // One window for each tool whose total has grown: a rise from 1 to 3 shows it once.
    for (Value tool : now["MazeBagList"])
        if (tool["TotalCount"].num() > before["MazeBagList"].find("ID", tool["ID"].num())["TotalCount"].num())
            showShowNewMazeToolWnd(tool["ID"].num());
}

// The server tells of the raid unasked after a lost line, and when its time is up.
static void hearOfRaid(const Value& ack) {
    // Runs before the old record is read, so the comparison below starts from the state it leaves.
    kMazeHandler->takeEventChallenge();
    Value before = kMazeHandler->mazeChallengeInfo;
    bool wasChallenging = kMazeHandler->isChallenging();
    kMazeHandler->updateMazeChallengeInfo(ack["RetData"]);
    // Over means that a raid was running before this update and none is now, so both sides have to
    // be asked around the update.
    bool isOver = wasChallenging && !kMazeHandler->isChallenging();
    // Read and cleared together, so that later news of a raid isn't taken for this departure.
    auto leaving = std::exchange(kMazeHandler->leaving, qoMazeHandler::Stays);
    // The same result that the evacuation's own answer sets, which may have been lost.
    if (isOver && leaving == qoMazeHandler::Evacuates) kMazeHandler->mazeResultBase.result = 0;
    // He was leaving anyway, so he goes to the main window and isn't told through closeMazeRaid
    // that his time is up.
    if (leaving != qoMazeHandler::Stays) {
        hideMazeDoubleWnd();
        return showMazeMainWnd();
    }
    if (isOver) return closeMazeRaid();
    if (!kMazeHandler->isChallenging()) return;
    // The raid began without this client hearing of it. There is no older state to compare with,
    // so only an open main window is shown again.
    if (!wasChallenging) {
        if (shownWindow("MazeMain")) showMazeMainWnd();  // which leads on to the raid that has begun
        return;
    }
    tellMissedTools(before, ack["RetData"]);
    // A take is already known here, so it may have changed too, and this message doesn't bring it.
    if (kMazeHandler->MazeResultInfo.isRecord()) fetchTake();
    redrawMazeRaid();
}

// In these messages RetData is itself the record, while base and challenge look for it one level
// deeper.
static Ack synced[] = {
    {MSG_ID::WS_Maze_GetSelfBaseInfo_Ack, [](const Value& ack) { kMazeHandler->updateMazeSelfBaseInfo(ack["RetData"]); }},
    {MSG_ID::WS_Maze_GetSelfMapInfo_Ack, [](const Value& ack) { kMazeHandler->updateMazeSelfMapInfo(ack["RetData"]); }},
    {MSG_ID::WS_Maze_GetChallengeInfo_Ack, hearOfRaid},
};

void WS_Maze_BuyCombatNum_Req() { send(MSG_ID::WS_Maze_BuyCombatNum_Req); }
void WS_Maze_GetStarAward_Req(int star) { send(MSG_ID::WS_Maze_GetStarAward_Req, {{"Star", star}}); }
void WS_Maze_GetGongPinAward_Req() { send(MSG_ID::WS_Maze_GetGongPinAward_Req); }
void WS_Maze_BuyAchievementItem_Req(int index) { send(MSG_ID::WS_Maze_BuyAchievementItem_Req, {{"Index", index}}); }
void WS_Maze_BestScoreAward_Req() { send(MSG_ID::WS_Maze_BestScoreAward_Req); }

// Shared by all the village's purchases and rewards. Each of them ends in the same event, whatever
// its name says.
static void dealt(const Value& ack) {
    base(ack);
    merge(ack);
    sendEvent(Event_GetStarAward_Ack);
}
static Ack deals[] = {
    {MSG_ID::WS_Maze_BuyCombatNum_Ack, dealt},    {MSG_ID::WS_Maze_GetStarAward_Ack, dealt},
    {MSG_ID::WS_Maze_GetGongPinAward_Ack, dealt}, {MSG_ID::WS_Maze_BuyAchievementItem_Ack, dealt},
    {MSG_ID::WS_Maze_BestScoreAward_Ack, dealt},
};

static void tellSteps(int64_t before) {
    // Only a gain is told: from 40 to 55 he reads of 15, while an equal or smaller number stays
    // silent.
    if (int64_t more = kMazeHandler->base("StepNum") - before; more > 0) showBubble(fmt::format("获得了{}辎重", more));
}

void WS_Maze_BuyStepNum_Req(int count) { send(MSG_ID::WS_Maze_BuyStepNum_Req, {{"Count", count}}); }
static Ack stepsBought(MSG_ID::WS_Maze_BuyStepNum_Ack, [](const Value& ack) {
    // Read before dealt stores the new number, or the difference would be 0.
    int before = kMazeHandler->base("StepNum");
    dealt(ack);
    tellSteps(before);
    releaseMazeMove();
});

void WS_Maze_GetDefendAward_Req() { send(MSG_ID::WS_Maze_GetDefendAward_Req); }
static Ack defended(MSG_ID::WS_Maze_GetDefendAward_Ack, [](const Value& ack) {
    int before = kMazeHandler->base("StepNum");
    // This answer renews all the records and not just the base info, so the old number is again
    // read first.
    kMazeHandler->updateAll(ack["RetData"]);
    tellSteps(before);
    sendEvent(Event_Update_Wealth);
});

void WS_Maze_GetLogData_Req() { send(MSG_ID::WS_Maze_GetLogData_Req); }
static Ack logged(MSG_ID::WS_Maze_GetLogData_Ack, [](const Value& ack) { showCSLogWnd(ack["RetData"]["LogList"]); });

void WS_Maze_GetRankList_Req() { send(MSG_ID::WS_Maze_GetRankList_Req); }
static Ack ranked(MSG_ID::WS_Maze_GetRankList_Ack, [](const Value& ack) { showMazeRankWnd(ack["RetData"]["RankList"]); });

// ---- Its design

void WS_Maze_RandMaze_Req() { send(MSG_ID::WS_Maze_RandMaze_Req); }
// The drawn layout goes to the design window and isn't stored as the player's own maze. That
// happens with the answer to a submitted design.
static Ack drawn(MSG_ID::WS_Maze_RandMaze_Ack, [](const Value& ack) { takeRandomMazeDesign(MazeGrid(ack["RetData"]["MazeMap"])); });

void WS_Maze_MapDesignSubmit_Req(const MazeGrid& design) {
    Value cells = Value::list();
    // The order within a cell is fixed: x, y, type, id. A cell at (2, 3) of type 1 with id 7 is
    // sent as [2, 3, 1, 7].
    for (auto& cell : design) cells.add(Value::list({cell.at.x, cell.at.y, cell.type, cell.id}));
    send(MSG_ID::WS_Maze_MapDesignSubmit_Req, {{"GridList", cells}});
}
static Ack submitted(MSG_ID::WS_Maze_MapDesignSubmit_Ack, [](const Value& ack) {
    // Stored before the player's own maze is shown, so that the window finds the new design.
    kMazeHandler->updateMazeSelfMapInfo(ack["RetData"]);
    hideMazeDesignWnd();
    showMazeSelfWnd();
    showBubble("提交成功");
});

// ---- A raid

void WS_Maze_ChallengeStart_Req(int index) { send(MSG_ID::WS_Maze_ChallengeStart_Req, {{"Index", index}}); }
static Ack started(MSG_ID::WS_Maze_ChallengeStart_Ack, [](const Value& ack) {
    // The last raid's take has to go, because hearOfRaid sees a record here as a reason to fetch
    // the take.
    kMazeHandler->MazeResultInfo = {};
    base(ack);
    challenge(ack);
    hideMazeMainWnd();
    showMazeForceWnd(EMazeForceType::ForceChallenge);
});

void WS_Maze_ChallengeCancle_Req() {
    // Set before sending. If the answer is lost, hearOfRaid sees from this that the end of the
    // raid was the player's wish.
    kMazeHandler->leaving = qoMazeHandler::Evacuates;
    send(MSG_ID::WS_Maze_ChallengeCancle_Req);
}
static Ack evacuated(MSG_ID::WS_Maze_ChallengeCancle_Ack, [](const Value& ack) {
    // The answer has come, so the next news of a raid must not be treated as the end of this one.
    kMazeHandler->leaving = qoMazeHandler::Stays;
    base(ack);
    challenge(ack);
    kMazeHandler->mazeResultBase.result = 0;
    showMazeMainWnd();
});

static bool isSigned(const Value& battle) {
    // The signature is worked out again from the battle's data and compared with the one sent
    // along. If they differ, the player is told and the callers start no fight.
    if (fightReqAckSign(battle) == battle["Sign"].text()) return true;
    showBubble("战斗数据校验失败");
    return false;
}

void WS_Maze_MapMove_Req(MazeSpot to) {
    // Comes before the request, because the answer may hand holdEvent another event.
    kMazeHandler->showEventGains();
    send(MSG_ID::WS_Maze_MapMove_Req, {{"UUID", to.key()}}, AtACost);
}
static Value seedIn(const Value& ack) { return ack["RetData"]["BattleInfo"]["RandomSeed"]; }

// What lies on the square decides which message answers, so each entry also names the request it
// belongs to. Only the empty square stores its raid record at once. The others give the whole
// answer to holdEvent.
static Ack moves[] = {
    {MSG_ID::WS_Maze_EmptyEvent_Ack, MSG_ID::WS_Maze_MapMove_Req,
     [](const Value& ack) {
         base(ack);
         challenge(ack);
         kMazeHandler->MazeMoveInfo = ack["RetData"]["MazeMoveInfo"];
         merge(ack);
         sendEvent(Event_EmptyEvent_Ack);
     }},
    {MSG_ID::WS_Maze_BoxEvent_Ack, MSG_ID::WS_Maze_MapMove_Req,
     [](const Value& ack) {
         base(ack);
         kMazeHandler->holdEvent(ack);
         sendEvent(Event_BoxEvent_Ack);
     }},
    {MSG_ID::WS_Maze_BuffEvent_Ack, MSG_ID::WS_Maze_MapMove_Req,
     [](const Value& ack) {
         base(ack);
         kMazeHandler->holdEvent(ack);
         sendEvent(Event_BuffEvent_Ack);
     }},
    {MSG_ID::WS_Maze_ToolEvent_Ack, MSG_ID::WS_Maze_MapMove_Req,
     [](const Value& ack) {
         kMazeHandler->holdEvent(ack);
         sendEvent(Event_ToolEvent_Ack);
         // Also the event sent when a tool is bought or drawn, so whoever listens for that hears
         // of a found tool too.
         sendEvent(Event_BuyTool_Ack);
     }},
    {MSG_ID::WS_Maze_NpcFightEvent_Ack, MSG_ID::WS_Maze_MapMove_Req,
     [](const Value& ack) {
         // The same seed means the same fight. The first test keeps two missing seeds from
         // counting as equal, and the comparison must come before holdEvent gets the new answer.
         if (seedIn(ack) && seedIn(ack) == seedIn(kMazeHandler->MazeEventAckData)) return;  // told again after a lost line
         base(ack);
         kMazeHandler->holdEvent(ack);
         // The event is kept, but no second fight starts on top of a running one.
         if (g_CombatSystem.isFighting()) return;
         if (isSigned(ack["RetData"]["BattleInfo"])) sendEvent(Event_NpcFightEvent_Ack);
         else releaseMazeMove();
     }},
};
// After any mishap the move is released, as its answer may not come. Only a refusal proves that
// the server didn't let him leave. In other cases it may have done so, and hearOfRaid still needs
// to know of his wish.
static Mishap stopped([](Mishap::Kind kind) {
    releaseMazeMove();
    if (kind == Mishap::Refusal) kMazeHandler->leaving = qoMazeHandler::Stays;
});

void WS_Maze_EventCompleteAward_Req() { send(MSG_ID::WS_Maze_EventCompleteAward_Req); }
static Ack explored(MSG_ID::WS_Maze_EventCompleteAward_Ack, [](const Value& ack) {
    challenge(ack);
    // The whole answer is kept, not just its RetData, and before the event goes out.
    kMazeHandler->MazeEventCompleteAwardAckData = ack;
    sendEvent(Event_EventCompleteAward_Ack);
});

// ---- Tools

void WS_Maze_UseTool_Req(int tool, std::string_view target) {
    send(MSG_ID::WS_Maze_UseTool_Req, {{"ToolId", tool}, {"TargetUUID", target}});
}

// The event is a template argument, so each tool gets a plain function that fits the table below.
template <Event event> static void used(const Value& ack) {
    kMazeHandler->MazeUseToolAckData = ack["RetData"];
    challenge(ack);
    sendEvent(event);
}
static Ack uses[] = {
    {MSG_ID::WS_Maze_TanluTool_Ack, MSG_ID::WS_Maze_UseTool_Req, used<Event_TanluTool_Ack>},
    {MSG_ID::WS_Maze_OpenGridTool_Ack, MSG_ID::WS_Maze_UseTool_Req, used<Event_OpenGridTool_Ack>},
    {MSG_ID::WS_Maze_ClearDebuffTool_Ack, MSG_ID::WS_Maze_UseTool_Req, used<Event_ClearDebuffTool_Ack>},
    {MSG_ID::WS_Maze_ClearObstacleTool_Ack, MSG_ID::WS_Maze_UseTool_Req, used<Event_ClearObstacleTool_Ack>},
    {MSG_ID::WS_Maze_FlashMoveTool_Ack, MSG_ID::WS_Maze_UseTool_Req, used<Event_FlashMoveTool_Ack>},
};

static void gotTool(const Value& ack) {
    challenge(ack);
    merge(ack);
    // EventId serves as the tool's id here, for a bought tool as well as a drawn one.
    showShowNewMazeToolWnd(ack["RetData"]["EventId"].num());
    sendEvent(Event_BuyTool_Ack);
}
void WS_Maze_BuyTool_Req(int tool, int count) { send(MSG_ID::WS_Maze_BuyTool_Req, {{"ID", tool}, {"Count", count}}); }
static Ack toolBought(MSG_ID::WS_Maze_BuyTool_Ack, gotTool);

void WS_Maze_RandTool_Req() { send(MSG_ID::WS_Maze_RandTool_Req); }
static Ack toolDrawn(MSG_ID::WS_Maze_RandTool_Ack, [](const Value& ack) {
    // Drawing also changes the base info, which has to be stored before gotTool sends its event.
    base(ack);
    gotTool(ack);
});

// ---- Fights

static void WS_Maze_NpcFightResult_Req(const Value& data, const qoCombat& battle) {
    reportFight(MSG_ID::WS_Maze_NpcFightResult_Req, battle, {{"UUID", data["MazeMoveInfo"]["TargetUUID"]}});
}
static CombatMode npcFight(
    COMBAT_TYPE_MAZENPC, WS_Maze_NpcFightResult_Req, [] { showBalance(); }, showMazeMainWnd);
bool startMazeNpcBattle(const Value& data) { return npcFight.start(data); }

static Ack npcSettled(MSG_ID::WS_Maze_NpcFightResult_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    // The raid's record and the gains are stored before the fight is settled, and the event comes
    // last.
    challenge(ack);
    merge(ack);
    npcFight.settled(data, data["AwardList"], data["Result"].num());
    sendEvent(Event_ArenaFightResultSyn_Ack);
});

static void WS_Maze_ExitFightResult_Req(const Value& data, const qoCombat& battle) {
    Value result = {{"Level", data["Level"]},
                    {"ServerId", data["ServerId"]},
                    {"PlayerId", data["PlayerId"]},
                    {"ResultInfo", battle.result.resultInfo()}};
    reportFight(MSG_ID::WS_Maze_ExitFightResult_Req, battle, result);
}
static CombatMode exitFight(
    COMBAT_TYPE_MAZEPLAY, WS_Maze_ExitFightResult_Req,
    [] {
        if (g_CombatSystem.result >= EBattleResult::Win1) showMazeBalanceWinWnd();
        else showBalanceLose();
    },
    showMazeMainWnd);
bool startMazePlayBattle(const Value& data) { return exitFight.start(data); }

void WS_Maze_ExitFightStart_Req(int way) { send(MSG_ID::WS_Maze_ExitFightStart_Req, {{"Level", way}}); }
static Ack exitStarted(MSG_ID::WS_Maze_ExitFightStart_Ack, [](const Value& ack) {
    // The running fight is tested first, so a repeated answer during it is dropped without a
    // message about the signature.
    if (g_CombatSystem.isFighting() || !isSigned(ack["RetData"]["BattleInfo"])) return;
    kMazeHandler->MazeExitFightAckData = ack;
    // Copied now, because the answer to the fight's result may replace the raid's record.
    kMazeHandler->exitDifficulty = kMazeHandler->mazeChallengeInfo["ChallengeIndex"].num();
    sendEvent(Event_ExitFight_Ack);
});

static Ack exitSettled(MSG_ID::WS_Maze_ExitFightResult_Ack, [](const Value& ack) {
    Value data = ack["RetData"];
    // Put in place before the fight is settled.
    g_GameData.set("balanceData", data["ResultInfo"]);
    base(ack);
    merge(ack);
    exitFight.settled(data, data["AwardList"], data["Result"].num());
    kMazeHandler->MazeResultInfo = data["MazeResultInfo"];
    bool won = data["Result"].num() >= EBattleResult::Win1;
    // After a victory the record is always taken over. After a defeat without one, the old record
    // stays as it is instead of being replaced by nothing.
    if (won || data["MazeChallengeInfo"]) challenge(ack);  // a defeat need not tell of the raid
    // Applies only if the defeat ended the raid while time was left, say five minutes before
    // raidEnds. A raid that goes on, or whose time has already passed, keeps its value.
    if (!won && !kMazeHandler->isChallenging() && kMazeHandler->raidEnds > kTimeHandler->getServerTime())
        kMazeHandler->raidEnds = 0;  // the defeat has ended it before its time
    sendEvent(Event_MazeExitFightResult_Ack);
});

// ---- The take

template <Event event> static void renewed(const Value& ack) {
    // The new take moves in and the old one becomes the last, so both are at hand when the event
    // is heard, for a sweep as for a doubling.
    kMazeHandler->lastMazeResultInfo = std::exchange(kMazeHandler->MazeResultInfo, ack["RetData"]["MazeResultInfo"]);
    base(ack);
    merge(ack);
    sendEvent(event);
}
void WS_Maze_Sweep_Req() { send(MSG_ID::WS_Maze_Sweep_Req); }
static Ack swept(MSG_ID::WS_Maze_Sweep_Ack, renewed<Event_EventMazeSweep_Ack>);

void WS_Maze_RandDouble_Req() { send(MSG_ID::WS_Maze_RandDouble_Req); }
static Ack doubled(MSG_ID::WS_Maze_RandDouble_Ack, renewed<Event_EventMazeDouble_Ack>);

void WS_Maze_ChallengeReset_Req() {
    // As with an evacuation, set before sending in case the answer is lost. hearOfRaid then also
    // leads to the main window, but leaves the result alone.
    kMazeHandler->leaving = qoMazeHandler::Returns;
    send(MSG_ID::WS_Maze_ChallengeReset_Req);
}
static Ack reset(MSG_ID::WS_Maze_ChallengeReset_Ack, [](const Value& ack) {
    kMazeHandler->leaving = qoMazeHandler::Stays;
    // All the records are renewed before the main window opens, since it is to show the state
    // after the raid.
    kMazeHandler->updateAll(ack["RetData"]);
    hideMazeDoubleWnd();
    showMazeMainWnd();
});
