// When the world boss comes and what he costs and leaves, for client and server alike.
//
//   BossSchedule hours(bossSettings(), kTimeHandler->getTimeZoneDelt());
//   if (hours.phase(now, boss) == BossPhase::Open) left->start(hours.end - hours.timeOfDay(now));
#pragma once
#include "base/Value.h"
#include "rules/common/records.h"

const Value& bossSettings();
std::vector<Award> bossAward(std::string_view kind);  // "killBossAward" or "partakeAward"
std::vector<Award> getRankAward(int rank);            // nothing without a rank, or beyond the last band
int bossFightPrice(int bought);                       // diamonds for one more today

enum class BossPhase { Closed, Announced, Open, Ended, Killed };

struct BossSchedule {
    BossSchedule(const Value& settings, int zone);
    bool isBossDay(double time) const;    // weekdays change at midnight UTC
    double timeOfDay(double time) const;  // seconds since midnight where the server stands
    BossPhase phase(double time, const Value& bossInfo) const;
    std::string text() const;  // "每周一二三四五12:00:00-20:00:00开启"

    Value settings;
    int zone, showStart, start, end, showEnd;  // all but the first are times of the day
};
