/*
 * Runs the server's clock on the device: setServerTime notes a time together with the local
 * millisecond clock, and getServerTime adds what has passed locally since then. Timestamps stay
 * free of the time zone. The offset is added for the time of day and gameDay, and the date
 * functions hand it to their namesakes with two arguments.
 */
#include "qoTimeHandler.h"
#include "base/clock.h"
#include "base/number.h"
#include "qoSelf.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <cmath>

Handler<qoTimeHandler> kTimeHandler;

qoTimeHandler::qoTimeHandler() { setServerTime(g_GameData["GameEnvInfo"]["ServTime"].real() - 2); }

void qoTimeHandler::setServerTime(double seconds) {
    constexpr double longest = 1e11;  // no calendar goes further
    // The bounds keep the callers' casts to int64_t valid. A ServTime of 0 reaches this from the
    // constructor as -2 and becomes 0.
    qwServerTime = std::clamp(seconds, 0.0, longest);
    since = millisecondNow();
}
double qoTimeHandler::getServerTime() const { return qwServerTime + double(millisecondNow() - since) / 1000; }
// The zone is given in hours and may have a fraction: 5.5 gives 19800 seconds.
int qoTimeHandler::getTimeZoneDelt() const { return toInt(g_GameData["GameEnvInfo"]["TimeZone"].real() * 3600); }
std::string qoTimeHandler::getTimeOfDay() const { return SprintfHHMMSS(double(int64_t(getServerTime()) + getTimeZoneDelt())); }

bool qoTimeHandler::isNight() const {
    std::string now = getTimeOfDay();
    // Texts of fixed width with leading zeros sort like the times they name. The night spans
    // midnight, hence "or"; "06:00:00" still belongs to it, "06:00:01" doesn't.
    return now >= "19:00:00" || now <= "06:00:00";
}

static int zone() { return kTimeHandler->getTimeZoneDelt(); }
std::string SprintfYYYYMMDD(int64_t timestamp) { return SprintfYYYYMMDD(timestamp, zone()); }
std::string SprintfMMDD(int64_t timestamp) { return SprintfMMDD(timestamp, zone()); }
std::string SprintfYYYYMM(int64_t timestamp) { return SprintfYYYYMM(timestamp, zone()); }
std::string getDateBySecond(int64_t timestamp) { return getDateBySecond(timestamp, zone()); }
int64_t GetTimeByDate(std::string_view date) { return GetTimeByDate(date, zone()); }

int getNextRefreshTime(std::string_view timeOfDay) { return GetTimeByStr(timeOfDay) - GetTimeByStr(kTimeHandler->getTimeOfDay()); }

int gameDay() {
    double sinceFirstMorning = kTimeHandler->getServerTime() + kTimeHandler->getTimeZoneDelt() - DAILY_REFRESH_TIME * 3600;
    // The refresh hour has been taken off, so the time before it still counts to the day before.
    // Rounding down, not towards zero, keeps the steps even below 0.
    return int(std::floor(sinceFirstMorning / 86400));
}

bool TimeClose() {
    std::string date = SprintfMMDD(int64_t(kTimeHandler->getServerTime()));
    std::string now = date + " " + kTimeHandler->getTimeOfDay();
    // The first moment is included, the last is not. No year is compared, so it holds every year.
    return now >= "10-01 05:00:00" && now < "10-21 10:00:00";
}
