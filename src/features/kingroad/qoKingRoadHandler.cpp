/*
 * Keeps the king road records that the server sends and answers questions about season, tasks,
 * exchanges and red points from them. An update is checked, stored and then announced by an event,
 * upon which windows read the new state through the queries. The queries work the answers out anew
 * from the records and rule tables, so there are no totals to keep in step. The ranks come
 * separately and carry the time of their arrival, which a change of king level resets.
 */
#include "qoKingRoadHandler.h"
#include "base/Store.h"
#include "base/log.h"
#include "client/core/events.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <limits>

static double now() { return kTimeHandler->getServerTime(); }

// ---- What the server tells

static bool isValid(const Value& record, const char* name) {
    if (!record.isRecord()) echoInfo(std::string("warning: invalid ") + name);
    return record.isRecord();
}

// A record of the wrong form leaves the held one in place and sends no event. Storing comes before
// the event because its listeners read the held record.
static void keep(Value& held, const Value& record, const char* name, Event event) {
    if (!isValid(record, name)) return;
    held = record;
    sendEvent(event);
}

void qoKingRoadHandler::updateKingRoadAwardInfo(const Value& info) {
    // This has to come before keep, which overwrites the level compared here. Zero makes the ranks
    // look long out of date, so the window's next check asks for them again.
    if (info["KingLevel"].num() != getKingLevel()) lastRefreshTime = 0;  // the ranks are old now
    keep(KingRoadAwardInfo, info, "kingRoadAwardInfo", Event_UpdateKingRoadAwardInfo);
}
void qoKingRoadHandler::updateKingRoadWeekTaskInfo(const Value& info) {
    keep(KingRoadWeekTaskInfo, info, "kingRoadWeekTaskInfo", Event_UpdateKingRoadWeekTaskInfo);
}
void qoKingRoadHandler::updateKingRoadExchangeInfo(const Value& info) {
    keep(KingRoadExchangeInfo, info, "kingRoadExchangeInfo", Event_UpdateKingRoadExchangeInfo);
}

// The three parts are checked one by one, so a bad part is logged and skipped while the others are
// still taken.
void qoKingRoadHandler::updateKingRoadInfoData(const Value& data) {
    if (!isValid(data, "kingRoadInfo")) return;
    updateKingRoadAwardInfo(data["KingRoadAwardInfo"]);
    updateKingRoadWeekTaskInfo(data["KingRoadWeekTaskInfo"]);
    updateKingRoadExchangeInfo(data["KingRoadExchangeInfo"]);
}

void qoKingRoadHandler::updateKingRoadRankData(const Value& data) {
    if (!isValid(data, "kingRoadRankData")) return;
    KingRoadRankList = data["RankList"];
    lastRefreshTime = now();
    sendEvent(Event_UpdateKingRoadGetRankList);
}

// ---- The season

bool qoKingRoadHandler::isKingRoadOpen() {
    // The text is built again only when the clock has moved over a minute. The absolute value also
    // catches a clock that was set back.
    if (std::abs(now() - lastServerTime) > 60) {
        lastServerTime = now();
        stringTime = SprintfMMDD(int64_t(now())).substr(3) + " " + kTimeHandler->getTimeOfDay();
    }
    // Comparing as text works because the fields have fixed width and run from day to second. "25
    // 21:59:59" is inside, "25 22:00:00" is not.
    return stringTime > "01 05:00:00" && stringTime < "25 22:00:00";
}

bool qoKingRoadHandler::isSeasonOver() const { return !kingRoadSeasonIn(now(), kTimeHandler->getTimeZoneDelt()).runsAt(now()); }

KingRoadSeason qoKingRoadHandler::getKingRoadStartTmAndEndTm() const {
    int zone = kTimeHandler->getTimeZoneDelt();
    KingRoadSeason season = kingRoadSeasonIn(now(), zone);
    // The season ends on the 25th, so ten days later is in the next month even after 31 days, and
    // no month is skipped. Only start moves on; end stays.
    if (now() > season.end) season.start = kingRoadSeasonIn(now() + 10 * 86400, zone).start;
    return season;
}

std::string qoKingRoadHandler::getKingRoadOpenTime() const {
    // These bounds are written out again in isKingRoadOpen and have to agree with it.
    return fmt::format("{0}月1日05时 - {0}月25日22时", SprintfMMDD(int64_t(now())).substr(0, 2));
}

// ---- Tasks and exchanges

bool qoKingRoadHandler::isWeekDone() const {
    return KingRoadWeekTaskInfo["TaskCompleteCount"].num() >= KingRoadWeekTaskInfo["TaskTotalCount"].num();
}

// With a limit of 5, 2 made leave 3, and 7 made still give 0. No limit gives the largest int,
// which passes each test for some being left.
int qoKingRoadHandler::getExchangesLeft(int grid) const {
    int limit = qoKingRoadWeekScoreTable[grid].numLimit,
        made = KingRoadExchangeInfo["ExchangeList"].find("Index", grid)["ExchangeCount"].num();
    return limit ? limit - std::clamp(made, 0, limit) : std::numeric_limits<int>::max();
}

int qoKingRoadHandler::getExchangesNow(int grid) const {
    int price = qoKingRoadWeekScoreTable[grid].score;
    // Guards the division below, and offers nothing for an exchange that the server hasn't listed.
    if (price <= 0 || !KingRoadExchangeInfo["ExchangeList"].find("Index", grid)) return 0;
    // With 100 score, a price of 30 and 2 left, 3 could be paid for but 2 is the answer.
    return std::clamp(KingRoadExchangeInfo["LeftScore"].num() / price, 0, getExchangesLeft(grid));
}

// The month is part of the key, so a choice lasts for that month. Only a stored "0" turns the
// reminder off.
static std::string reminderKey(int grid) { return fmt::format("{}_KingRoadScore_{}", SprintfYYYYMM(int64_t(now())), grid); }
bool qoKingRoadHandler::isReminded(int grid) const { return qoGameCore::getConfigValue(reminderKey(grid)) != "0"; }
void qoKingRoadHandler::setReminded(int grid, bool on) const { qoGameCore::setConfigValue(reminderKey(grid), on ? "1" : "0"); }

// ---- Red points

bool qoKingRoadHandler::hasKingRoadGift() {
    // Season and player level come first, or the point for not having looked yet would show to
    // players who can't enter.
    if (!isKingRoadOpen() || g_Self->getLevel() < levelLimit) return false;
    return !firstKingRoad || hasKingRoadLevelGift() || hasKingRoadExchangeGift() || hasKingRoadTaskGift();
}

// Counts levels, not awards. At king level 12 with the pass, NormalAwardLv 10 and KingAwardLv 8,
// levels 9 to 12 make 4, though 11 and 12 are owed on both tracks. Without the pass, levels with
// no low award are left out.
int qoKingRoadHandler::levelsWaiting() const {
    return int(std::ranges::count_if(qoKingRoadLevelTable, [this](auto& row) {
        auto isOwed = [&](const char* track) { return row.level <= getKingLevel() && row.level > KingRoadAwardInfo[track].num(); };
        return (isOwed("NormalAwardLv") && !row.awardLow.empty()) || (hasPass() && isOwed("KingAwardLv"));
    }));
}

bool qoKingRoadHandler::hasKingRoadTaskGift() const {
    if (isWeekDone()) return false;
    for (Value slot : KingRoadWeekTaskInfo["WeekTaskList"])
        if (auto* task = qoKingRoadWeekTaskTable.find(slot["TaskId"].num()); task && task->targetNum <= slot["CompleteCount"].num())
            return true;
    return false;
}

bool qoKingRoadHandler::hasKingRoadExchangeGiftByIndex(int grid) const {
    // Until the award record has come the king level isn't known, and this test is passed over.
    if (KingRoadAwardInfo && getKingLevel() < qoKingRoadWeekScoreTable[grid].unlockLv) return false;
    return getExchangesNow(grid) > 0 && isReminded(grid);
}

bool qoKingRoadHandler::hasKingRoadExchangeGift() const {
    return std::ranges::any_of(qoKingRoadWeekScoreTable, [this](auto& row) { return hasKingRoadExchangeGiftByIndex(row.grid); });
}
