/*
 * Takes in the arena data the server sends and answers what depends on it. Updates go through
 * take, which replaces a field only with a record or a list, so a malformed part leaves the
 * earlier data standing. The base and combat parts are also written to the snapshot's
 * SelfArenaInfo. GetArenaCanSweepCount reads that snapshot and not the handler's field, and both
 * canChanllenge and the red point rest on its count.
 */
#include "qoArenaHandler.h"
#include "base/log.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/city/qoFunHelper.h"
#include "features/lineup/qoFormation.h"
#include "rules/common/keyed.h"
#include <algorithm>

static bool take(Value& held, const Value& sent, const std::string& what) {
    bool valid = sent.isRecord() || sent.isList();
    if (valid) held = sent;
    else echo("warning: invalid " + what);
    return valid;
}

static void tellSnapshot(const char* part, const Value& info) {
    // Where the snapshot has no SelfArenaInfo record, nothing is written and none is created.
    if (Value own = g_GameData["SelfArenaInfo"]; own.isRecord()) own.set(part, info);
}

void qoArenaHandler::updateArenaInfoData(const Value& info) {
    if (!info.isRecord()) return echo("warning: invalid arenaInfo");
    updateArenaBaseInfoData(info["ArenaBaseInfo"]);
    updateArenaCombatInfoData(info["ArenaCombatInfo"]);
    updatePlayerListData(info["PlayerList"]);
}

void qoArenaHandler::updateArenaBaseInfoData(const Value& info) {
    if (take(ArenaBaseInfo, info, "arenaBaseInfo")) tellSnapshot("ArenaBaseInfo", info);
}

void qoArenaHandler::updateArenaCombatInfoData(const Value& info) {
    if (!take(ArenaCombatInfo, info, "arenaCombatInfo")) return;
    tellSnapshot("ArenaCombatInfo", info);
    // The red point's condition counts from the snapshot, so this has to follow tellSnapshot.
    kRedPointHandler->refreshArena();
}

void qoArenaHandler::updatePlayerListData(const Value& list) { take(PlayerList, list, "playerList"); }
void qoArenaHandler::updateAwardListData(const Value& list) { take(AwardList, list, "awardList"); }
void qoArenaHandler::updateRecordListData(const Value& list) { take(RecordList, list, "recordList"); }

int qoArenaHandler::GetArenaCanSweepCount() const {
    Value combat = g_GameData["SelfArenaInfo"]["ArenaCombatInfo"];
    // A maximum of 5 with 2 fought leaves 3. Negative inputs count as 0, but the difference itself
    // may fall below 0, so callers test for more than 0.
    return std::max(combat["MaxCombatCount"].num(), 0) - std::max(combat["CombatCount"].num(), 0);
}

bool qoArenaHandler::canChanllenge() const {
    // The line-up is checked first, so a player with neither a line-up nor a challenge hears about
    // the line-up.
    const char* why = kFormation->isEmpty() ? "请先设置阵容" : !hasArenaCanFight() ? "挑战次数已用完" : nullptr;
    if (why) showBubble(why);
    return !why;
}

static RedPoint challenges(ERedPointType::Arena, [] {
    return kArenaHandler->hasArenaCanFight() && !qoFunHelper::isBuildingLockNoTip(EBuildingType::Arena);
});
