/*
 * Keeps the latest answer of each ranking and the server time of its arrival, so that windows can
 * draw at once and ask again only when it is stale. One table ties the tabs to their data and
 * request types, and storing, reading and asking all go by it. Malformed answers are logged and
 * dropped before anything is changed. The contest has its own handler, with answers filed by type.
 */
#include "qoRankHandler.h"
#include "base/log.h"
#include "client/core/events.h"
#include "client/player/qoSelf.h"
#include "client/player/qoTimeHandler.h"
#include "features/hero/hero.h"
#include "features/minewar/minewar.h"

void RankTimes::stamp(int key) { times[key] = kTimeHandler->getServerTime(); }

// A key never stamped isn't fresh, and testing that first keeps at() from throwing. Stamped at
// 100, a ranking is fresh up to and including 110.
bool RankTimes::isFresh(int key) const {
    constexpr double lasts = 10;  // seconds
    return times.contains(key) && kTimeHandler->getServerTime() - times.at(key) <= lasts;
}

// ---- The lists of all times

static constexpr struct {
    int tab;
    // A pointer to the member, so that keep can write and getRankData read through the same row.
    Value qoRankHandler::*data;
    int type = 0;  // the ERankType that it is asked for by; 0: it has a request of its own
} tabs[] = {
    {ERankTab::FV, &qoRankHandler::FVRankData, ERankType::FV},
    {ERankTab::HeroBestFV, &qoRankHandler::HeroRankData},
    {ERankTab::Level, &qoRankHandler::LevelRankData, ERankType::Level},
    {ERankTab::GameLevel, &qoRankHandler::GameLevelRankData, ERankType::GameLevel},
    {ERankTab::Bgz, &qoRankHandler::BgzRankData, ERankType::Bgz},
    {ERankTab::Pata, &qoRankHandler::PataRankData, ERankType::PataLevel},
    {ERankTab::Legion, &qoRankHandler::LegionRankData}};

// A rejected answer isn't stamped either, so the ranking doesn't pass for fresh.
static void keep(qoRankHandler& handler, ERankTab tab, const Value& data) {
    if (!data.isRecord()) return echo("warning: invalid rankData");
    for (auto& known : tabs)
        if (known.tab == tab) handler.*known.data = data;
    handler.lastRefreshTime.stamp(tab);
}

ERankType rankTypeOf(ERankTab tab) {
    for (auto& known : tabs)
        if (known.tab == tab) return known.type;
    return 0;
}

// The arena has no row in the table. Its bare list is wrapped in a record here, so callers can
// read RankList from every tab alike.
Value qoRankHandler::getRankData(ERankTab tab) const {
    for (auto& known : tabs)
        if (known.tab == tab) return this->*known.data;
    return {{"RankList", ArenaRankList}};
}

void qoRankHandler::updateArenaRankData(const Value& rankList) {
    if (!rankList.isList()) return echo("warning: invalid rankList");
    ArenaRankList = rankList;
    lastRefreshTime.stamp(ERankTab::Arena);
}

void qoRankHandler::updateArenaFormationData(const Value& formation) {
    if (!formation.isRecord()) return echo("warning: invalid formationInfo");
    ArenaFormationInfo = formation;
    sendEvent(Event_AreanWorshipFormationAck);
}

void qoRankHandler::updateLegionRankData(const Value& data) { keep(*this, ERankTab::Legion, data); }
void qoRankHandler::updateHeroRankData(const Value& data) { keep(*this, ERankTab::HeroBestFV, data); }

void qoRankHandler::updateCommRankData(const Value& data, ERankType type) {
    if (!data.isRecord()) return echo("warning: invalid commRankData");
    // The test for a nonzero type keeps a 0 from matching the hero or legion row, which have none.
    for (auto& known : tabs)
        if (known.type && known.type == type) return keep(*this, known.tab, data);
    // These types have no tab. The hero soul data is stored before its window opens, the mine
    // war's list goes straight to its window, and other types are ignored.
    switch (type) {
    case ERankType::HeroSoul: HeroSoulRankData = data; return showHeroSoulRank();
    case ERankType::MineWarScore: return showMineCrossRankWnd(data["RankList"]);
    }
}

// ---- The contest

void qoOsRankHandler::updateOsRankData(const Value& data, ERankType type) {
    if (!data.isRecord()) return echo("warning: invalid osRankData");
    answers[type] = data;
    lastOsRefreshTm.stamp(type);
}

// Before the first answer this is an empty Value, which the window tells apart from an answer with
// an empty list.
Value qoOsRankHandler::getOsRankData(ERankType type) const { return answers.contains(type) ? answers.at(type) : Value(); }

// True from six days before the end onwards, and still after it: with EndTm at 1000000 it starts
// at 481600.
bool qoOsRankHandler::canShowArenaInfo() const {
    constexpr double sixDays = 6 * 86400;
    return g_GameData["ActivityOp"]["EndTm"].real() - sixDays <= kTimeHandler->getServerTime();
}
