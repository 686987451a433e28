/*
 * Turns the stars in the server's chapter records into progress for each mode: which chapters are
 * reached, and which level comes next. updateForceDetail stores a changed record, recomputes
 * levelModes and only then announces it, so that listeners read the new state. Questions about
 * stars, chests and remaining fights go straight to the records, while isVisibleForce combines
 * both with the player's level. At the end the same answers are offered to the red points.
 */
#include "qoWarPathHandler.h"
#include "base/lists.h"
#include "client/core/events.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/task/qoTargetTaskTable.h"
#include <algorithm>

Handler<qoWarPathHandler> kWarPathHandler;

static constexpr ELevelType modes[] = {ELevelType::Normal, ELevelType::Elite, ELevelType::Nightmare};

// ---- What the server says

Value qoWarPathHandler::getForceDetail(ELevelType mode, int force) const {
    // Records are nested: by chapter first, then by mode, and getLevelInfo goes one step further
    // to the level.
    return g_GameData["ForceSection"].find("ForceId", force)["ForceList"].find("LevelType", mode);
}
Value qoWarPathHandler::getLevelInfo(ELevelType mode, int force, int level) const {
    return getForceDetail(mode, force)["LevelList"].find("LevelId", level);
}
int qoWarPathHandler::getLevelStar(ELevelType mode, int force, int level) const {
    return std::clamp(getLevelInfo(mode, force, level)["StarCount"].num(), 0, 3);
}

int qoWarPathHandler::getLastLevelId(int force) const { return qoForceSetTable.getLastLevelId(force); }
bool qoWarPathHandler::isBossLevelPass(ELevelType mode, int force) const { return getLevelStar(mode, force, getLastLevelId(force)) > 0; }

void qoWarPathHandler::updateForceDetail(int force, const Value& detail) {
    if (!detail.isRecord()) return;
    if (!g_GameData["ForceSection"].isList()) g_GameData.set("ForceSection", Value::list());
    Value section = g_GameData["ForceSection"];
    if (!section.find("ForceId", force)) section.add({{"ForceId", force}, {"ForceList", Value::list()}});
    Value list = section.find("ForceId", force)["ForceList"];
    // Runs backwards because remove shifts the later entries down. Every older record of this mode
    // goes, so that find can't return a stale one once the new one is added.
    for (int i = list.size() - 1; i >= 0; i--)
        if (list[i]["LevelType"] == detail["LevelType"]) list.remove(i);
    list.add(detail);
    refresh();
    sendEvent(Event_Update_ForceDetail);
}

// ---- What follows from it

void qoWarPathHandler::refresh() {
    for (ELevelType mode : modes) refresh(mode);
}

// The level whose first star proves that a chapter was reached: for chapter 3 it is 30001 in
// Normal, 30003 in Elite and the chapter's last level in Nightmare.
static int firstLevel(ELevelType mode, int force) {
    return mode == ELevelType::Normal ? force * 10000 + 1
           : mode == ELevelType::Elite
               ? force * 10000 + 3
               : qoForceSetTable.getLastLevelId(force);
}

void qoWarPathHandler::refresh(ELevelType type) {
    // Built from scratch, with chapter 1 reached even without any record.
    Mode mode{.visibleForces = {1}};
    for (auto& force : qoForceTable)
        if (blevelPassed(force.id, firstLevel(type, force.id), type)) {
            mode.visibleForces.insert(force.id);
            mode.curForceId = std::max(mode.curForceId, force.id);
        }
    // Beating the boss of the furthest chapter opens the next before any of its levels is won:
    // with chapter 3's boss beaten and 40001 not, curForceId becomes 4. The check against the
    // highest id keeps it from running past the last chapter.
    if (mode.curForceId < qoForceTable.getMaxForceId() && isBossLevelPass(type, mode.curForceId))
        mode.visibleForces.insert(++mode.curForceId);

    // The last level is the starting value and remains the answer when everything is beaten, as
    // well as in Nightmare. Otherwise the lowest unbeaten id wins whatever the list's order: with
    // 40001 and 40002 beaten in Normal, 40003 is next.
    mode.curLevelId = getLastLevelId(mode.curForceId);
    if (type != ELevelType::Nightmare)
        for (auto* level : qoForceSetTable.getForceLevelRecordList(mode.curForceId))
            if (level->levelType >= type && !blevelPassed(mode.curForceId, level->id, type))
                mode.curLevelId = std::min(mode.curLevelId, level->id);
    levelModes[type] = mode;
}

// The harder modes open with the second chapter of the one before, and each chapter with itself.
bool qoWarPathHandler::isVisibleForce(ELevelType mode, int force) const {
    // Must come first, since mode is used below as an index and to reach the mode before it.
    if (mode < ELevelType::Normal || mode > ELevelType::Nightmare) return false;
    if (force > 1 && qoForceTable[force].loginLevel > g_Self->getLevel()) return false;
    // Elite chapter 5, for example, needs the Normal bosses of chapters 2 and 5; the last line
    // then still asks for progress within Elite itself.
    if (mode != ELevelType::Normal && (!isBossLevelPass(mode - 1, 2) || !isBossLevelPass(mode - 1, force))) return false;
    return levelModes[mode].visibleForces.count(force);
}

// ---- Stars and chests

int qoWarPathHandler::getForceStarMax(ELevelType mode, int force) const { return 3 * int(qoForceSetTable.getGenerals(mode, force).size()); }
int qoWarPathHandler::getForceStarCount(ELevelType mode, int force) const {
    int stars = 0;
    for (int level : qoForceSetTable.getGenerals(mode, force)) stars += getLevelStar(mode, force, level);
    return stars;
}

bool qoWarPathHandler::isGetForceAward(ELevelType mode, int force, int stars) const {
    // The list holds the star counts whose chests were taken, so a chest is known by the stars it
    // needs.
    return holds(getForceDetail(mode, force)["StarAwardList"], stars);
}

bool qoWarPathHandler::hasAvailableForceAward(ELevelType mode, int force) const {
    int stars = getForceStarCount(mode, force);
    // Needs of zero or less are not chests. With 9 stars and needs of 6 and 12, only the 6 can
    // wait, and only until it is taken.
    auto waits = [&](int need) { return need > 0 && stars >= need && !isGetForceAward(mode, force, need); };
    return std::ranges::any_of(qoForceSetTable.getNeedStarCount(mode, force), waits);
}

// Goes through the reached chapters without asking isVisibleForce, so the player's level plays no
// part here.
bool qoWarPathHandler::hasAvailableAward() const {
    for (ELevelType mode : modes)
        for (int force : levelModes[mode].visibleForces)
            if (hasAvailableForceAward(mode, force) || kRedPointHandler->hasTargetTaskRed(int(mode), 0, force)) return true;
    return false;
}

// ---- Entries

int qoWarPathHandler::fightsLeft(ELevelType mode, int force, int level) const {
    return qoForceTable[force].entries(mode) - getLevelInfo(mode, force, level)["FightCount"].num();
}

// Given as a function, so the handler is asked when the point is evaluated and not while statics
// are being set up.
static RedPoint awardsWait(ERedPointType::GameLevel, [] { return kWarPathHandler->hasAvailableAward(); });

static bool firstClearWaits(const TargetQuery& of) {
    // The first task with this type and both parameters decides; later matches aren't looked at.
    for (auto& task : qoTargetTaskTable)
        if (task.type == of.type && task.param1 == of.p1 && task.param2 == of.p2)
            return !of.isClaimed(task.id) && kWarPathHandler->getForceDetail(int(of.type), of.p2)["Passed"].num() != 0;
    return false;
}
static TargetRedPoint firstClears[] = {
    {ETargetTaskType::GameLevelNormal, firstClearWaits},
    {ETargetTaskType::GameLevelElite, firstClearWaits},
    {ETargetTaskType::GameLevelHard, firstClearWaits}};
