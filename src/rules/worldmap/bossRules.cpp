/*
 * Works out what a fight with the world boss costs and awards, and which phase he is in. A
 * BossSchedule reads its four times of day when it is built; phase then holds the weekday, the
 * time of day and the boss's death against them. All times are in seconds.
 */
#include "bossRules.h"
#include "qoWorldBossRankAwardTable.h"
#include "rules/common/keyed.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <cmath>

constexpr double Day = 86400;

const Value& bossSettings() { return keyed("config/worldBoss/worldBossCommon"); }

std::vector<Award> bossAward(std::string_view kind) {
    std::vector<Award> awards;
    for (Value award : bossSettings()["awardList"][kind]["award"]) awards.push_back({award[0].num(), award[1].num(), award[2].num()});
    return awards;
}

std::vector<Award> getRankAward(int rank) {
    const qoWorldBossRankAwardRecord* band = nullptr;
    // Rows may come in any order: with bands ending at 1, 3 and 10, rank 2 gets the award of 3.
    for (auto& row : qoWorldBossRankAwardTable)
        if (rank > 0 && row.rank >= rank && (!band || row.rank < band->rank)) band = &row;
    return band ? band->award : std::vector<Award>();
}

int bossFightPrice(int bought) {
    Value prices = bossSettings()["buyFightCount"]["costDiamondList"];
    // Past the end of the list the last price stays.
    return prices[std::min(std::max(bought, 0), prices.size() - 1)].num();
}

static int timeIn(const Value& settings, std::string_view name) { return GetTimeByStr(settings[name]["time"].text()); }

BossSchedule::BossSchedule(const Value& settings, int zone)
    : settings(settings), zone(zone), showStart(timeIn(settings, "showStartTime")), start(timeIn(settings, "startTime")),
      end(timeIn(settings, "endTime")), showEnd(timeIn(settings, "showEndTime")) {}

bool BossSchedule::isBossDay(double time) const {
    // Day 0 of Unix time was a Thursday, hence the 4: day 3 gives 7 % 7 = 0.
    int today = int(std::fmod(std::floor(time / Day) + 4, 7));  // 0 is Sunday, which the list may write as 7
    for (Value day : settings["weekday"])
        if (day.num() % 7 == today) return true;
    return false;
}

double BossSchedule::timeOfDay(double time) const { return std::fmod(std::max(time + zone, 0.0), Day); }

BossPhase BossSchedule::phase(double time, const Value& bossInfo) const {
    double now = timeOfDay(time);
    double died = bossInfo["DeadTm"].real(), delay = bossInfo["AwardTm"].real();
    // Taking off the delay lets a late kill show as Killed past showEnd; with no death, the last
    // line still closes at showEnd.
    if (!isBossDay(time) || now < showStart || timeOfDay(time - delay) >= showEnd) return BossPhase::Closed;
    if (now < start) return BossPhase::Announced;
    if (died != 0) return time - died <= delay ? BossPhase::Killed : BossPhase::Closed;
    return now < end ? BossPhase::Open : now < showEnd ? BossPhase::Ended : BossPhase::Closed;
}

std::string BossSchedule::text() const {
    std::string days;
    for (Value day : settings["weekday"]) days += getWeekBig(day.num());
    return "每周" + days + SprintfHHMMSS(start) + "-" + SprintfHHMMSS(end) + "开启";
}
