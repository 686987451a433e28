// The modes that he plays alone, once a day: the trials, the tower, the tomb and the maze.
#include "Life.h"
#include "base/lists.h"
#include "rules/expedition/qoBgzTables.h"
#include "rules/maze/grid.h"
#include "rules/maze/qoMazeTables.h"
#include "rules/task/qoTargetTaskTable.h"
#include "rules/tower/qoPataTables.h"
#include "rules/trial/qoHeroTrialTables.h"
#include <algorithm>
#include <fmt/format.h>

namespace life {

// ---- Trials: the hardest that he has mastered, after a try at the next

static bool attempt(Line& line, int trial, int level) {
    // The answer to the start goes straight into the fight as its opening data, and what comes
    // back is whether he won. passTrials lives on that answer alone.
    Value started = line.ask(MSG_ID::WS_Trial_FightStart_Req, {{"TrialType", trial}, {"Level", level}});
    return line.fight(started, {.type = COMBAT_TYPE_TRIAL, .trial = trial}, MSG_ID::WS_Trial_FightResult_Req);
}

// For each trial he first climbs, without fighting, to the level after the last one he holds with
// three stars, then fights there. A victory uses up one of the day's tries, a defeat lowers the
// level instead. With a limit of 3 and 1 already fought, a defeat at level 4 leads to level 3,
// where two victories end the trial.
static void passTrials(Life& life) {
    Line& line = life.line;
    for (Value trial : line.ask(MSG_ID::WS_Trial_GetInfo_Req)["AllTrialInfo"]["TrialList"]) {
        int type = trial["TrialType"].num(), level = ETrialLevel::Easy;
        // The bound is tested first, so the table is never asked for a level beyond MaxCount. The
        // walk stops at the first level without three stars, or when his own level is too low for
        // the next one.
        while (level < ETrialLevel::MaxCount && trial["LevelList"].find("TrailLevel", level)["MaxStar"].num() == 3 &&
               line.level() >= qoHeroTrialDegreeTable.at(type, level + 1).openLevel)
            level++;
        // Each turn lowers either the tries or the level, so the loop must end, at the latest when
        // he has also lost on Easy.
        for (int left = trial["LimitCount"].num() - trial["FightCount"].num(); left > 0 && level >= ETrialLevel::Easy;) {
            // A level without an entry in the list counts as new. That is read before the fight in
            // the same declaration, and only tries at new levels go into the monthly record.
            bool isNew = !trial["LevelList"].find("TrailLevel", level), won = attempt(line, type, level);
            if (isNew) life.months.tried("trials", won);
            if (won) left--;
            else level--;
        }
    }
}

// ---- The tower

static void sweepTower(Line& line) {
    // If the sweep may not start there are no steps to fetch, and the climb simply follows.
    if (!line.ask(MSG_ID::WS_Pata_StartSaoDang_Req)) return;
    Value info = line.ask(MSG_ID::WS_Pata_SaoDangNext_Req);
    // Each answer carries one step of the sweep; the first answer without one ends the loop.
    while (Value step = info["PataInfo"]["SaoDangInfo"]["SaoDangInfo"]) {
        // Emptied so that the test below can tell whether turning a card has already brought the
        // next step. If the old answer stayed, the loop would read the same step for ever.
        info = Value();
        if (Value cards = step["TurnBrandInfo"]) {
            line.ask(MSG_ID::WS_Pata_SaoDangTurnBrand_Req, {{"Layer", cards["Layer"]}, {"Index", 1}});
            info = line.ask(MSG_ID::WS_Pata_SaoDangTurnBrandNext_Req);
        }
        // Reached by steps without cards, and also when the answer after the card came back empty.
        if (!info) info = line.ask(MSG_ID::WS_Pata_SaoDangNext_Req);
    }
}

// Tells whether he may go on to the next layer. Award layers depend on the answer to the request,
// buff layers always let him pass, and the rest must be won.
static bool passLayer(Line& line, const Value& tower) {
    constexpr int Attempts = 3;
    Value here = {{"Layer", tower["BaseInfo"]["Layer"]}};
    switch (qoPataLayerBaseTable[here["Layer"].num()].layerType) {
    case EPataLayerType::Award: return bool(line.ask(MSG_ID::WS_Pata_GetAward_Req, {{"BrandIndex", 1}}));
    case EPataLayerType::Buff:
        // He takes the first buff on offer. Whether the purchase succeeds doesn't matter, since a
        // refusal must not end the climb.
        line.ask(MSG_ID::WS_Pata_BuyBuff_Req, {{"BuffId", tower["BuffLayerInfo"]["BuffBuyList"][0]["BuffId"]}});
        return true;
    }
    // Each try asks for a new start, because every fight needs its own opening answer. Three
    // defeats in a row end the day's climb.
    for (int tries = 0; tries < Attempts; tries++)
        if (line.fight(line.ask(MSG_ID::WS_Pata_FightStart_Req, here), {.type = COMBAT_TYPE_PATA}, MSG_ID::WS_Pata_FightResult_Req))
            return true;
    return false;
}

// Sweeps first, then climbs layer by layer until one holds him or the next is refused, and finally
// collects what the new height and score have earned.
static void climbTower(Life& life) {
    Line& line = life.line;
    sweepTower(line);
    // Asked for only after the sweep, so that the climb begins at the layer where the sweep has
    // left him.
    Value tower = line.ask(MSG_ID::WS_Pata_GetInfo_Req)["PataInfo"];
    while (passLayer(line, tower)) {
        Value next = line.ask(MSG_ID::WS_Pata_NextLayer_Req, {{"Layer", tower["BaseInfo"]["Layer"]}});
        // The last good state stays in tower, since the awards below still read the best layer and
        // the score from it.
        if (!next) break;
        tower = next["PataInfo"];
    }
    int best = tower["BaseInfo"]["BestLayer"].num();
    // Only tasks between the height remembered from last time and the new best are asked for. From
    // 40 to 55 that means those with param2 from 40 to 55; if the best is still 40, none.
    for (auto& target : qoTargetTaskTable)
        if (target.type == ETargetTaskType::Pata && target.param2 >= life.towerLayer && target.param2 <= best && best > life.towerLayer)
            line.ask(MSG_ID::WS_TargetTask_Award_Req, {{"TaskId", target.id}});
    for (auto& row : qoPataScoreAwardTable)
        if (row.score <= tower["BaseInfo"]["TotalScore"].num() && !tower["ScoreAwardInfo"]["IndexList"].find("Score", row.score))
            line.ask(MSG_ID::WS_Pata_GetScoreAward_Req, {{"AwardScore", row.score}});
    // Stored after the loop over the tasks, which needs the old height as its lower bound.
    life.towerLayer = best;
    // A best of 120 gives notes for 50 and 100. The count starts from 50 on every run, not from
    // the layer reached last time.
    for (int layer = 50; layer <= best; layer += 50) life.note(fmt::format("tower layer {}", layer));
}

// ---- The tomb: where the clues of the world say, else hole after hole

static void raidTomb(Life& life) {
    // Fights one hole after another until the last layer is behind him or a start is refused. The
    // state of the tomb is taken anew from each settlement, and the loop depends on that to move
    // forward.
    Line& line = life.line;
    Value tomb = line.ask(MSG_ID::WS_Bgz_GetInfo_Req)["BgzInfo"], clues = line.ask(MSG_ID::WS_WorldSpe_GetInfo_Req)["BgzInfo"]["BgzClue"];
    int deepest = 0;
    bool won = false;  // his first fight in that layer: there the day's raid is decided
    while (tomb["CurLevel"].num() <= BgzLayers) {
        // Layers and holes count from 1, the lists from 0. A clue of 0 becomes hole 1, and holes
        // whose State is set are passed over: with 1 and 2 set he goes to 3.
        int hole = std::max(clues[tomb["CurLevel"].num() - 1].num(), 1);
        while (tomb["LayerList"][hole - 1]["State"].flag()) hole++;
        Value started = line.ask(MSG_ID::WS_Bgz_FightStart_Req, {{"Index", hole}});
        if (!started) break;
        // Kept before the fight, because the settlement replaces tomb and may already show the
        // next layer.
        int layer = tomb["CurLevel"].num();
        bool fell = line.fight(started, {.type = COMBAT_TYPE_YUANZHENG}, MSG_ID::WS_Bgz_FightResult_Req);
        // exchange hands back the layer of the previous fight, so won changes only with the first
        // fight in a layer. If he loses first in layer 3 and then wins there, won stays false
        // until he fights in layer 4.
        if (std::exchange(deepest, layer) != layer) won = fell;
        if (layer == BgzLayers) life.months.asked("tomb: a guard of the last layer falls", fell);
        tomb = line.settlement["BgzInfo"];
        if (tomb["State"].flag()) line.ask(MSG_ID::WS_Bgz_GetAward_Req);
    }
    // With deepest still 0 no fight has begun, and the day doesn't count as a try.
    if (deepest) life.months.tried("tomb", won);
    if (tomb["CurLevel"].num() > BgzLayers) life.note("the tomb's last layer");
    for (auto& row : qoBgzScoreAwardTable)
        if (row.score <= tomb["TotalScore"].num() && !tomb["ScoreAwardList"].find("Score", row.score))
            line.ask(MSG_ID::WS_Bgz_GetScoreAward_Req, {{"Score", row.score}});
    // The sweep is asked for only when a reset is left and has been granted.
    if (tomb["TotalResetCount"].flag() && line.ask(MSG_ID::WS_Bgz_Reset_Req)) line.ask(MSG_ID::WS_Bgz_SaoDang_Req);
}

// ---- The maze: one raid on foot by the shortest way, and sweeps for the rest

static int boxesAt(int population) {
    // The sum of both bounds, not their mean; the callers halve it as a double. Bounds of 3 and 6
    // give 9 and so 4.5, where whole numbers would lose the half.
    auto& box = qoMazeMapEventTable.getRecord(population).box;
    return box.least + box.most;
}

// Where his village stands, and how the one that he raids compares with it.
static void compareVillages(Life& life, const Value& raid) {
    Value ranking = life.line.ask(MSG_ID::WS_Maze_GetRankList_Req)["RankList"];
    int own = 0, other = 0;
    for (Value entry : ranking) {
        Value id = entry["PlayerBaseInfo"]["PlayerId"];
        // His rank is recorded as soon as he is found, even if the other village isn't in the list
        // and the comparison below is dropped.
        if (id == life.line.id()) {
            own = entry["Score"].num();
            life.months.stands("maze: rank of his village", entry["Rank"].num());
        }
        if (id == raid["ChallengePlayerId"]) other = entry["Score"].num();
    }
    if (!own || !other) return;  // only the first are listed
    life.months.counted("maze: boxes in the villages that he raids", boxesAt(other) / 2.0);
    life.months.counted("maze: boxes that his own size promises", boxesAt(own) / 2.0);
}

// Walks back from the exit to the entry and puts each spot in front, so the result runs in walking
// order without entry or exit. With distances entry 0, a 1, b 2, exit 3 it yields a, b. The maze
// must have a fight exit that distances() reaches.
static std::vector<MazeSpot> wayToExit(const MazeGrid& maze) {
    auto steps = maze.distances();
    auto exit = std::ranges::find_if(maze, &MazeGridInfo::isFightExit);
    std::vector<MazeSpot> way;
    for (MazeSpot at = exit->at; at != mazeEntry;) {
        for (MazeSpot step : mazeXY_Add)
            if (auto nearer = steps.find(at + step); nearer != steps.end() && nearer->second < steps[at]) {
                // The first neighbour with a smaller distance will do, for the distance falls with
                // every step. The search must stop here: the remaining offsets would otherwise be
                // added to the new spot, and the old one would miss its place in the way.
                at = nearer->first;
                break;
            }
        if (at != mazeEntry) way.insert(way.begin(), at);
    }
    return way;
}

// Openly against guards who aren't stronger than he, else from behind.
static int chooseAttack(Life& life, const Value& village) {
    // These numbers travel as Level in the exit fight. Equal strength still counts as open: with a
    // power of 500 he attacks openly against 500 and from behind against 501.
    constexpr int FromBehind = 2, Openly = 3;
    Value guards = life.line.ask(MSG_ID::WS_CrossServer_GetPlayerFormation_Req, {{"PlayerId", village}})["PlayerFormationInfo"];
    return guards["PlayerBaseInfo"]["FV"].real() <= life.power() ? Openly : FromBehind;
}

// True only when the fight at the exit is won, which keepVillage takes as leave to sweep. Only
// raids that get as far as that fight are recorded as tries.
static bool raidVillage(Life& life, int difficulty) {
    Line& line = life.line;
    Value raid = line.ask(MSG_ID::WS_Maze_ChallengeStart_Req, {{"Index", difficulty}});
    if (!raid) return false;
    compareVillages(life, raid["MazeChallengeInfo"]);
    // Every spot is entered in order, and a fight follows only where the answer to the move brings
    // BattleInfo. Its outcome isn't looked at; he walks on either way.
    for (MazeSpot at : wayToExit(MazeGrid(raid["MazeChallengeInfo"]["ChallengeMazeMap"])))
        if (Value met = line.ask(MSG_ID::WS_Maze_MapMove_Req, {{"UUID", at.key()}}); met["BattleInfo"])
            line.fight(met, {.type = COMBAT_TYPE_MAZENPC}, MSG_ID::WS_Maze_NpcFightResult_Req, {{"UUID", at.key()}});
    int way = chooseAttack(life, raid["MazeChallengeInfo"]["ChallengePlayerId"]);
    Value started = line.ask(MSG_ID::WS_Maze_ExitFightStart_Req, {{"Level", way}});
    // The raid has been open since ChallengeStart, so it is called off when the exit fight can't
    // begin.
    if (!started) line.ask(MSG_ID::WS_Maze_ChallengeCancle_Req);
    if (!started) return false;
    bool won = line.fight(started, {.type = COMBAT_TYPE_MAZEPLAY}, MSG_ID::WS_Maze_ExitFightResult_Req, {{"Level", way}});
    life.months.tried("maze", won);
    return won;
}

// Takes a random maze from the server and hands it in as his own design, each cell as a list of x,
// y and type in that order.
static void designVillage(Line& line) {
    Value cells = Value::list();
    for (auto& cell : MazeGrid(line.ask(MSG_ID::WS_Maze_RandMaze_Req)["MazeMap"]))
        cells.add(Value::list({cell.at.x, cell.at.y, cell.type}));
    line.ask(MSG_ID::WS_Maze_MapDesignSubmit_Req, {{"GridList", cells}});
}

static void keepVillage(Life& life) {
    Line& line = life.line;
    constexpr int Supplies = 150, Hardest = 3;
    Value village = line.ask(MSG_ID::WS_Maze_GetData_Req), base = village["MazeSelfBaseInfo"];
    if (!village["MazeSelfMapInfo"]["SelfMazeMap"].size()) designVillage(line);
    if (village["MazeDefendInfo"]) line.ask(MSG_ID::WS_Maze_GetDefendAward_Req);
    line.ask(MSG_ID::WS_Maze_GetGongPinAward_Req);
    if (base["BestScoreAward"]["State"].flag()) line.ask(MSG_ID::WS_Maze_BestScoreAward_Req);
    // Fills up to 150, as far as the food goes. With 90 steps, 100,000 food and a price of 2,000
    // that is the smaller of 60 and 50. The divisor is at least 1, so a price of 0 can't divide by
    // zero, and more than 150 steps give a negative number that the next line drops.
    int bundles = std::min(Supplies - base["StepNum"].num(), line.count({Type::Food}) / std::max(base["BuyStepCost"].num(), 1));
    if (bundles > 0) line.ask(MSG_ID::WS_Maze_BuyStepNum_Req, {{"Count", bundles}});
    // Sweeps follow only a victory on foot, and they go on until one is refused.
    if (raidVillage(life, Hardest))
        while (line.ask(MSG_ID::WS_Maze_Sweep_Req)) {}
    // The answer replaces base, so the stars and the best score below are those after the raid and
    // the sweeps.
    base = line.ask(MSG_ID::WS_Maze_ChallengeReset_Req)["MazeSelfBaseInfo"];
    for (auto& award : qoMazeStarAwardTable)
        if (award.starId <= base["StarNum"].num()) line.ask(MSG_ID::WS_Maze_GetStarAward_Req, {{"Star", award.starId}});
    // The purchase stands last in the condition: it is asked for only when the offer is unlocked,
    // not yet held and wished for, and only a granted one is counted.
    for (auto& offer : qoMazeAchievementShopTable)
        if (offer.isUnlocked(base["BestScore"].num()) && !holds(base["AchievementShop"], offer.index) && life.wishes(offer.goods) &&
            line.ask(MSG_ID::WS_Maze_BuyAchievementItem_Req, {{"Index", offer.index}}))
            life.months.counted("maze: goods for achievements bought");
}

// The entry for all four modes. They don't depend on one another, and a mode that isn't open yet
// is left out.
void playModes(Life& life) {
    if (life.isOpen(EFuncType::Trial)) passTrials(life);
    if (life.isOpen(EFuncType::Pata)) climbTower(life);
    if (life.isOpen(EFuncType::Bgz)) raidTomb(life);
    if (life.isOpen(EFuncType::Maze)) keepVillage(life);
}

}
