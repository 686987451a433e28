// The modes for one player.
#include "client/ui/named.h"
#include "features/arena/msg_Arena.h"
#include "features/arena/qoArenaHandler.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/campaign.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/expedition/expedition.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/kingroad/kingroad.h"
#include "features/maze/maze.h"
#include "features/maze/msg_Mazes.h"
#include "features/maze/qoMazeHandler.h"
#include "features/tower/qoPataHandler.h"
#include "features/tower/tower.h"
#include "features/trial/trial.h"
#include "features/worldmap/msg_World.h"
#include "features/worldmap/qoWorldHandler.h"
#include "features/worldmap/worldmap.h"
#include "rules/campaign/qoForceTables.h"
#include "samples.h"

// Puts up windows of the modes for one player, many of which need a server's answer first. The
// helpers ahead of the table see to that: they send a request, let awaitAnswers() take in the
// reply and only then show, while this one shows at once and passes the same function on for the
// reply. Other entries write made-up results into a handler instead. Where both happen, the
// made-up part must come after the waiting, or an answer could replace it.
template <void (*show)()> static void lookAtMaze() {  // at once, and again with the server's records
    show();
    WS_Maze_GetData_Req(show);
}

// Brings the maze into a running challenge, which several windows below need. Calling it again
// does no harm: once a challenge is running it stops after the first answer.
static void raidVillage() {
    // The callback is empty because only the data is wanted here, no window.
    WS_Maze_GetData_Req([] {});
    awaitAnswers();
    // Can be asked only now, after the answer has been taken in.
    if (kMazeHandler->isChallenging()) return;
    kMazeHandler->updateMazeChallengeInfo(Value::record());  // all there is without a server
    WS_Maze_ChallengeStart_Req(1);
    awaitAnswers();
    // The map may have been put up on the way; it is hidden so that the sample's own window stands
    // alone. Without it shownWindow gives null and nothing is done.
    if (auto* map = shownWindow("MazeForce")) map->hide(false);
}

// Function and node are template arguments, so each use is a plain function that fits into the
// table. lookAtSite<clearWait, 21> asks for the world, waits for it and then calls clearWait(21).
template <void (*show)(int), int node> static void lookAtSite() {
    WS_World_GetInfo_Req();
    awaitAnswers();
    show(node);
}

static void clearWait(int node) {
    // A RefreshTm that is set means the wait is already running. Only otherwise is a refresh asked
    // for, so that there is a wait to clear.
    bool waits = kWorldHandler->getWorldNodeResInfoById(EWorldNodeOccupyType::E_LOSE, node)["RefreshTm"].flag();
    if (!waits) WS_WorldRes_Refresh_Req(node);
    awaitAnswers();
    showCDClearWnd(node);
}

// The node goes unused; the parameter is there to fit lookAtSite.
static void leaveHarvest(int) {
    // Only SettleList is named as the part to replace. It runs after the world's answer, which
    // would otherwise bring its own list.
    kWorldHandler->replace({{"SettleList", sampleAwards()}}, {"SettleList"});
    showWorldLeftResWnd(sampleAwards());
}

static const Sample samples[] = {
    {"ForceAward",
     [] {
         // At least 1, as a curForceId of 0 would name no force. The star count below is the first
         // of that force's steps.
         int force = std::max(kWarPathHandler->levelModes[ELevelType::Normal].curForceId, 1);  // its chests are still there
         showForceAward(ELevelType::Normal, force, qoForceSetTable.getNeedStarCount(ELevelType::Normal, force)[0]);
     }},
    {"LevelSweep",
     [] {
         // One run brings two awards; the same list serves for the runs and for the extra award.
         Value run = Value::list({Value{{"Type", 21}, {"Id", 2020301}, {"Count", 1}}, Value{{"Type", 1}, {"Id", 0}, {"Count", 500}}}),
               all = Value::list();
         // Ten runs, of which the third is left empty to show a run that brought nothing.
         for (int i = 0; i < 10; i++) all.add(i == 2 ? Value::list() : run);
         showLevelSweep(
             {{"ForceId", 1},
              {"LevelId", 10003},
              {"LevelType", ELevelType::Normal},
              {"LevelAwardList", all},
              {"ExtraAwardList", run},
              {"RoleExp", 100}},
             {ECommonAwardType::Item, 2020301, 40});
     }},
    {"Level", [] { showLevelDialog(ELevelType::Normal, 1, 10003); }},
    {"Treasure", [] { showTreasureWnd(1, ELevelType::Normal); }},
    {"TreasureBoxView", [] { showTreaSureBoxView(awardList(qoTreaSureTable[1].box1Award)); }},
    {"TreasureTip", [] { showTreasureTipWnd(1, ELevelType::Normal); }},
    {"WarForce",
     [] {
         constexpr int Here = 12;  // also when he has come further
         // A player at force 5 sees 5, one at force 30 sees 12.
         showWarForce(ELevelType::Normal, std::min(kWarPathHandler->levelModes[ELevelType::Normal].curForceId, Here));
     }},
    {"YuanzhengPlayer",
     [] {
         WS_Arena_GetData_Req();  // the tomb has its opening hours, and a guard is told as any rival is
         awaitAnswers();
         // PlayerList is filled by the arena's answer, so its first entry can be read only after
         // the waiting.
         kYuanzhengHandler->updateFormationInfo(kArenaHandler->PlayerList[0]["PlayerFormationInfo"]);
         showYuanzhengPlayerWnd();
     }},
    {"KingRoadActive",
     [] {
         // The road itself is opened first, and the smaller window comes over it.
         showKingRoadWnd();
         showKingRoadActiveWnd();
     }},
    {"KingRoadLevelUp",
     [] {
         showKingRoadWnd();
         showKingRoadLevelUpWnd();
     }},
    {"MazeShowAward", [] { showMazeShowAwardWnd("您还有未探索到的区域，是否继续探索？", "提醒", {}, "继续探索", {}, "直接战斗"); }},
    {"MazeTalk", [] { showMazeTalkWnd(3013, {}); }},
    {"MazeDesign", lookAtMaze<showMazeDesignWnd>},
    {"MazeForceSmall",
     [] {
         // The window tells of a challenge, so one has to be under way.
         raidVillage();
         showMazeForceSmallWnd(EMazeForceType::ForceChallenge);
     }},
    {"MazeForce",
     [] {
         raidVillage();
         showMazeForceWnd(EMazeForceType::ForceChallenge);
     }},
    {"MazeMain", lookAtMaze<showMazeMainWnd>},
    {"MazeSelect", [] { showMazeSelectWnd(1, 0); }},
    {"MazeSelf", lookAtMaze<showMazeSelfWnd>},
    {"MazeBalance",
     [] {
         // The result is left in the handler beforehand because the window takes no arguments.
         kMazeHandler->mazeResultBase = {.result = 0, .Score = 60, .MazeAwardList = sampleAwards()};
         showMazeBalanceWnd();
     }},
    {"MazeBalanceWin",
     [] {
         raidVillage();
         endSample(EBattleResult::Win3);
         // Added after endSample, which sets balanceAckData as a whole and would drop the score.
         g_CombatSystem.balanceAckData.set("RescueScore", 40);
         showMazeBalanceWinWnd();
     }},
    {"MazeRandom", lookAtMaze<showMazeRandomWnd>},
    {"MazeDetail", lookAtMaze<showMazeDetailWnd>},
    {"MazeGongPin", lookAtMaze<showMazeGongPinWnd>},
    {"MazeRank",
     [] {
         // Opens with an empty list; the ranking is asked for afterwards and needn't be waited
         // for.
         showMazeRankWnd({});
         WS_Maze_GetRankList_Req();
     }},
    {"MazeShop", lookAtMaze<showMazeShopWnd>},
    {"PataBalanceWin",
     [] {
         endSample(3);
         showPataBalanceWin();
     }},
    {"PataSaoDangAward",
     [] {
         // Two floors with the same awards are enough to show the list.
         showPataSaoDangAwardWnd(Value::list({sampleAwards(), sampleAwards()}), true);
     }},
    {"PataSaoDangBuy",
     [] {
         // A floor with awards but no brands, put into TurnBrandInfo below.
         Value floor{{"Layer", 3}, {"BrandList", Value::list()}, {"AwardList", sampleAwards()}};
         // Layer and sweep state are given together: the base says SaoDang, and the Index beside
         // the floor says Brand.
         kPataHandler->updateParts(  // the server sweeps by day only
             {{"BaseInfo", {{"Layer", 1}, {"Mode", EPataStateType::SaoDang}, {"TodaySaoDangLayer", 17}}},
              {"SaoDangInfo", {{"SaoDangInfo", {{"Index", EPataSaoDangStateType::Brand}, {"TurnBrandInfo", floor}}}}}});
         showPataSaoDangBuyWnd();
     }},
    {"TrialSweep",
     [] {
         showHeroTrialSweepWnd({{"TrialType", ETrialType::GoldCopy}, {"Level", ETrialLevel::Easy}, {"AwardList", sampleAwards()}});
     }},
    {"WorldBossRank",
     [] {
         showWorldBossRank({});
         WS_WorldBoss_DamageRank_Req();
     }},
    {"WorldBossAward",
     [] {
         WS_WorldBoss_GetInfo_Req();
         awaitAnswers();
         // Set after the waiting, so that the server's own answer can't overwrite the rank and the
         // damage shown here.
         kWorldHandler->worldBossSelfInfo = {{"AwardState", EWorldBossAwardState::DeadAndPartInAward}, {"Rank", 12}, {"HurtHp", 1286400}};
         showWorldBossAward();
     }},
    {"WorldTaskSet", lookAtSite<[](int node) { showWorldTaskSetWnd(kWorldHandler->getWorldTaskInfoById(node)); }, 11>},
    {"WorldTask", [] { showWorldTaskWnd({}); }},
    {"CDClear", lookAtSite<clearWait, 21>},
    {"WorldFastGetRes", [] { showWorldFastGetResWnd(sampleAwards()); }},
    {"WorldLeftRes", lookAtSite<leaveHarvest, 22>},
    {"WorldRes", lookAtSite<showWorldResWnd, 22>},
    {"WorldResInfo", lookAtSite<showWorldResInfoWnd, 21>},
    {"WorldBox", lookAtSite<showWorldBoxWnd, 45>},
    {"WorldGame", lookAtSite<showWorldGameWnd, 46>},
    {"WorldRobInfo", lookAtSite<showWorldRobInfoWnd, 47>},
    {"MazeExitInfo",
     [] {
         raidVillage();
         showMazeExitInfoWnd();
     }},
    {"MazeDouble",
     [] {
         raidVillage();
         // The challenge must run before this is filled in, since the answers to raidVillage()
         // come first. The rate list holds one entry, with a rate of 2 for index 1.
         kMazeHandler->MazeResultInfo = {
             {"Score", 260},
             {"MazeAwardList", sampleAwards()},
             {"MazeAwardRateList", Value::list({{{"Index", 1}, {"IndexRate", 2}}})},
             {"SweepCost", 50},
             {"SweepCount", 0}};
         showMazeDoubleWnd();
     }},
    {"WorldBossBalance",
     [] {
         // The boss is fetched and waited for before the battle begins.
         WS_WorldBoss_GetInfo_Req();
         awaitAnswers();
         endSample(EBattleResult::Win1);
         // Written last, after the sample battle has run, so the figure shown is this one and not
         // what the battle left.
         kWorldHandler->worldbossHit = 1286400;
         showWorldBossBalance();
     }},
};
