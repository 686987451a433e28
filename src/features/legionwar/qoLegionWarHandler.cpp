/*
 * Keeps the server's answers about the war and derives from them what the windows ask. The
 * player's detail, the result and the achievements are each stamped with the FightStartTm of the
 * base info held at that moment. Reading compares that stamp with the present one, so data of an
 * earlier war counts as absent without being cleared. The base info of a new war therefore has to
 * be stored before its detail, or the detail gets the old stamp.
 */
#include "qoLegionWarHandler.h"
#include "base/log.h"
#include "client/core/events.h"
#include "client/player/qoSelf.h"
#include "rules/legionwar/qoWarTables.h"

Handler<qoLegionWarHandler> kLegionWarHandler;

using State = ELegionWarState;

Value warBaseInfo() { return g_GameData["LegionWarBaseInfo"]; }
State warState() { return warBaseInfo()["State"].num(); }
bool isWarOver() { return warState() == State::Normal || warState() == State::EndWar; }
double warTimeLeft() { return kLegionWarHandler->getTimeLeftByState(warState()); }

double qoLegionWarHandler::getTimeLeftByState(State state) const {
    // The state itself is the index here, so the entries have to follow the order of the enum. The
    // check below turns away states outside Unopen to EndWar before the lookup.
    static constexpr const char* ends[] = {"ApplyStartTm", "ApplyStartTm", "ApplyEndTm", "FightStartTm", "FightEndTm", "FightEndTm"};
    if (state < State::Unopen || state > State::EndWar || !warBaseInfo()) return 0;
    return secondsTo(warBaseInfo()[ends[state]]);
}

bool qoLegionWarHandler::hasAchieveGift() const { return bool(achievements().find("State", EWarAchieveState::Reached)); }

bool qoLegionWarHandler::hasResGainNotify() const {
    // Outside the fighting there is nothing to gather; while no base info is held, the player's
    // own figures decide alone.
    if (warBaseInfo() && warState() != State::Fighting) return false;
    return selfInfo()["ResGainNum"].num() > 0 && secondsUntil(selfInfo()["ResGainNextTm"]) <= 0;
}

double qoLegionWarHandler::getBuffLeftTimeById(int buff) const {
    // An expired entry is passed over, so if a buff is listed twice, once run out and once with 40
    // seconds left, the answer is 40.
    for (Value entry : ownPart()["BuffList"])
        if (double left = secondsUntil(entry["ExpireTm"]); entry["BuffId"].num() == buff && left > 0) return left;
    return 0;
}

// Both follow from the clock: a march or a rest ends when its time passes, without a new answer
// from the server.
bool qoLegionWarHandler::isMarching() const { return secondsUntil(selfInfo()["ArriveTm"]) > 0; }
bool qoLegionWarHandler::isResting() const { return secondsUntil(selfInfo()["BackCityTm"]) > 0; }

static Value currentWar() { return warBaseInfo()["FightStartTm"]; }
Value qoLegionWarHandler::ownPart() const { return detailedIn == currentWar() ? LegionWarDetail : Value(); }
bool qoLegionWarHandler::knowsResult() const { return resultIn == currentWar(); }
Value qoLegionWarHandler::achievements() const { return achievedIn == currentWar() ? achieved : Value(); }
// Both the detail and the result bring this list; whichever comes later replaces the other's.
void qoLegionWarHandler::keepAchievements(const Value& list) {
    achieved = list;
    achievedIn = currentWar();
}

void qoLegionWarHandler::updateLegionWarBaseInfo(const Value& info) {
    // A changed FightStartTm makes ownPart and achievements read as empty from here on, until
    // answers for the new war arrive.
    if (info.isRecord()) g_GameData.set("LegionWarBaseInfo", info);
}

void qoLegionWarHandler::updateLegionWarDetail(const Value& detail) {
    if (!detail.isRecord()) return;
    LegionWarDetail = detail;
    detailedIn = currentWar();
    keepAchievements(detail["AchieveList"]);
}

void qoLegionWarHandler::updateLegionWarPointDetail(const Value& detail) {
    if (detail.isRecord()) LegionWarPointDetail = detail;
}

void qoLegionWarHandler::updateResultInfoData(const Value& info) {
    resultIn = currentWar();
    if (!info.isRecord()) return;
    ResultInfo = info;
    keepAchievements(info["AchieveList"]);
}

void qoLegionWarHandler::updateLegionRankData(const Value& data) {
    if (!data.isRecord()) return;
    rankLists[EWarRankTab::Legion] = data["LegionRankList"];
    sendEvent(Event_Update_LegionWarRank);
}

void qoLegionWarHandler::updateSelfRankData(const Value& data) {
    if (!data.isRecord()) return echo("warning: invalid selfRankData");
    // The type becomes a key in the map that also holds the legions' list, so a number outside DKP
    // to Defend is not stored.
    if (int type = data["RankType"].num(); type >= ELegionWarRankType::DKP && type <= ELegionWarRankType::Defend)
        rankLists[type] = data["RankList"];
    sendEvent(Event_Update_LegionWarRank);
}

void qoLegionWarHandler::updateWarLogData(const Value& data) {
    if (!data.isRecord()) return echo("warning: invalid warLogData");
    // The player's own log is stored without an event; the buff log below is stored and announced.
    if (data["LogType"].num() == ELegionWarLogType::Self) SelfLog = data["LogList"];
    if (data["LogType"].num() != ELegionWarLogType::Buff) return;
    BuffLog = data["LogList"];
    sendEvent(Event_Update_LegionWarBuffLog);
}
