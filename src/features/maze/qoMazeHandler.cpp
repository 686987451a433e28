/*
 * Keeps the server's records of the village and the raid, answers the windows' questions about
 * them, and stores the unfinished design on the device. Whole answers enter through updateAll and
 * single records through the other update methods. The questions are worked out from the records
 * at each call, so nothing derived has to be kept in step. What an event on a cell brought is
 * parked by holdEvent until takeEventChallenge or showEventGains applies it, and a challenge
 * record that arrives in the meantime cancels the parked one.
 */
#include "qoMazeHandler.h"
#include "base/files.h"
#include "base/lists.h"
#include "base/log.h"
#include "base/number.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "rules/maze/qoMazeTables.h"
#include <algorithm>
#include <utility>

// Without a usable file the map comes back empty, and the design then begins with the entry cell
// alone at the first step.
qoMazeHandler::qoMazeHandler() : localSelfMapInfo(getMazeSelfMap()) {
    if (!localSelfMapInfo.map.size()) {
        localSelfMapInfo.step = EMazeStep::PathDesign;
        localSelfMapInfo.map.put({mazeEntry, EMazeEventType::Entry});
    }
}

// ---- The server's records

static void keep(Value& record, const Value& info, const std::string& name) {
    if (info.isRecord()) record = info;
    else echoInfo("warning: invalid " + name);
}
void qoMazeHandler::updateMazeSelfBaseInfo(const Value& info) { keep(mazeSelfBaseInfo, info, "mazeSelfBaseInfo"); }
void qoMazeHandler::updateMazeSelfMapInfo(const Value& info) { keep(mazeSelfMapInfo, info, "mazeSelfMapInfo"); }

void qoMazeHandler::updateMazeChallengeInfo(const Value& info) {
    mazeChallengeInfo = info;
    challengeWaits = false;  // this one is newer
    // raidEnds is left standing when the raid is gone, because showMazeMainWnd still compares it
    // with the clock to tell him that the time ran out.
    if (isChallenging()) raidEnds = info["ChallengeEndTm"].real();
    else MazeResultInfo = {};
    if (info["MazeAwardList"]) {
        mazeResultBase.Score = info["RescueScore"].num();
        mazeResultBase.MazeAwardList = info["MazeAwardList"];
    }
}

void qoMazeHandler::updateAll(const Value& data) {
    updateMazeSelfBaseInfo(data["MazeSelfBaseInfo"]);
    updateMazeSelfMapInfo(data["MazeSelfMapInfo"]);
    mazeDefendInfo = data["MazeDefendInfo"];
    updateMazeChallengeInfo(data["MazeChallengeInfo"]);
    // Has to follow updateMazeChallengeInfo, which empties MazeResultInfo when no raid is on and
    // would wipe what came with this answer.
    MazeResultInfo = data["MazeResultInfo"];
}

// Builds two field names from one: "RandTool" reads RandToolLimit and RandToolNum, so 5 and 2
// leave 3. Subtracting in double can't overflow as two ints could.
int qoMazeHandler::left(const std::string& what) const { return toInt(double(base(what + "Limit")) - base(what + "Num")); }

bool qoMazeHandler::isGetForceAward(int starId) const { return holds(mazeSelfBaseInfo["StarGotList"], starId); }
bool qoMazeHandler::isBought(int goods) const { return holds(mazeSelfBaseInfo["AchievementShop"], goods); }

bool qoMazeHandler::getMazeRed() const {
    if (!mazeSelfBaseInfo) return false;
    // Counts table rows, so that awards beyond the first MazeStarChests, which have no chest in
    // the village, don't light the dot.
    int chest = 0;
    for (auto& award : qoMazeStarAwardTable)
        if (chest++ < MazeStarChests && base("StarNum") >= award.starId && !isGetForceAward(award.starId)) return true;
    return mazeSelfBaseInfo["BestScoreAward"]["State"].num() == 1 || base("GongPinState") != 1 || base("CombatNum") > 0;
}

double qoMazeHandler::challengeTimeLeft() const { return mazeChallengeInfo["ChallengeEndTm"].real() - kTimeHandler->getServerTime(); }

bool qoMazeHandler::canAimAt(int toolType, MazeSpot at) const {
    MazeGrid maze = challengeMap();
    auto* cell = maze.find(at);
    // These two aim at a spot inside the bounds that has no cell yet. The others need an existing
    // cell that is still invisible and isn't the exit.
    if (toolType == EMazeToolType::SWCT || toolType == EMazeToolType::FSKL) return !cell && at.inside();
    return cell && cell->type != EMazeEventType::Exit && cell->state == EMazeEventState::Invisible;
}

bool qoMazeHandler::hasUse(int toolType) const {
    MazeGrid maze = challengeMap();
    MazeSpot here = MazeSpot::of(mazeChallengeInfo["CurrentGrid"]);
    switch (toolType) {
    case EMazeToolType::JCTQ:
        return std::ranges::any_of(maze, [](auto& cell) { return cell.type == EMazeEventType::Debuff && cell.isActiveBuff(); });
    // Turned round from the other cases: it is of use only while no fight exit touches the party's
    // cell.
    case EMazeToolType::DZXY: return std::ranges::none_of(maze, [&](auto& cell) { return cell.isFightExit() && cell.at.touches(here); });
    case EMazeToolType::WZSY: {
        auto seen = [](auto& cell) {
            return cell.hasEvent() && cell.type != EMazeEventType::Debuff && cell.state == EMazeEventState::Visible;
        };
        // Events done and events in sight are both known, so something is hidden only if they fall
        // short of the total: 3 done and 2 seen of 6 leave one.
        return mazeChallengeInfo["EventComplete"].num() + std::ranges::count_if(maze, seen) < mazeChallengeInfo["EventCount"].num();
    }
    default: return std::ranges::any_of(mazeXY_Add, [&](MazeSpot step) { return canAimAt(toolType, here + step); });
    }
}

// ---- Events on cells

void qoMazeHandler::holdEvent(const Value& ack) {
    // An earlier answer may still be parked, and it has to be applied before the fields below are
    // overwritten.
    showEventGains();
    MazeEventAckData = ack;
    MazeMoveInfo = ack["RetData"]["MazeMoveInfo"];
    challengeWaits = true;
    eventGains = hold(ack);
}

void qoMazeHandler::takeEventChallenge() {
    // updateMazeChallengeInfo clears the flag, so a second call does nothing.
    if (challengeWaits) updateMazeChallengeInfo(MazeEventAckData["RetData"]["MazeChallengeInfo"]);
}

void qoMazeHandler::showEventGains() {
    takeEventChallenge();
    reveal(eventGains);
}

// ---- His design

static std::string designFile() { return writablePath() + std::to_string(g_GameData["BaseInfo"]["PlayerId"].whole()) + "_mazeselfmap.txt"; }

MazeDesign qoMazeHandler::getMazeSelfMap() {
    std::string text;
    if (!readFile(designFile(), text)) return {};
    // Only the first line is parsed; without a line break find gives npos and substr takes the
    // whole text.
    Value design = Value::parse(text.substr(0, text.find('\n')));
    int step = design["DesignStep"].num();
    // A step out of range discards the map as well, since the two are only of use together.
    if (step < EMazeStep::PathDesign || step > EMazeStep::TestMaze) return {};
    return {step, MazeGrid(design["SelfMazeMap"])};
}

void qoMazeHandler::saveMazeSelfMap(const MazeDesign& design) {
    writeFile(designFile(), Value{{"DesignStep", design.step}, {"SelfMazeMap", design.map.list()}}.json());
}
