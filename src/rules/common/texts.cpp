/*
 * Formats durations, dates, numbers and lists for players, and reads back the dates that tables
 * write. The clock formats round to the nearest second, while the worded ones go through Parts,
 * which cuts down to whole hours and minutes. Dates are made by localDate, which adds the zone
 * before it picks the day. Written dates are taken apart by numbersIn, whose slots the callers
 * read by position.
 */
#include "texts.h"
#include "base/Random.h"
#include "base/number.h"
#include <algorithm>
#include <chrono>
#include <cmath>
#include <fmt/core.h>

using fmt::format;

// ---- Durations

static int64_t whole(double seconds) { return std::llround(seconds); }

// The hours wrap at a day: 90000 seconds read 01:00:00.
std::string SprintfHHMMSS(double seconds) {
    int64_t s = whole(seconds);
    return format("{:02}:{:02}:{:02}", s / 3600 % 24, s / 60 % 60, s % 60);
}

std::string SprintfHHMMSSNo24(double seconds) {
    int64_t s = whole(seconds);
    return format("{:02}:{:02}:{:02}", s / 3600, s / 60 % 60, s % 60);
}

// Cuts the seconds off after the rounding, so 59.6 gives 00:01, and 119 gives 00:01 too.
std::string SprintfHHMM(double seconds) { return SprintfHHMMSS(seconds).substr(0, 5); }

std::string SprintfMMSS(double seconds) {
    int64_t s = whole(seconds);
    return format("{:02}:{:02}", s / 60 % 60, s % 60);
}

// Rounds before it compares, so 3599.5 already reads 60:00.
std::string SprintfMMSSHave60(double seconds) { return whole(seconds) >= 3600 ? "60:00" : SprintfMMSS(seconds); }

namespace {
// The clamp keeps the conversion to int64_t within range. Fields are initialised in the order of
// their declaration, so all must stay before s, and s before hours and minutes.
struct Parts {
    explicit Parts(double seconds, int64_t mostHours = INT64_MAX)
        : all(std::clamp(seconds, -1e11, 1e11)), s(int64_t(std::floor(all))), hours(std::min(s / 3600, mostHours)), minutes(s / 60 % 60) {}
    // Rounds up, unlike s, so that 0.2 seconds still read as 1秒 and not as 0.
    std::string seconds() const { return format("{}秒", int64_t(std::ceil(all))); }
    double all;
    int64_t s, hours, minutes;
};
}

std::string getPassTime(double seconds) {
    // The cap of 72 hours makes anything older read 3天前.
    Parts t(seconds, 72);
    if (t.hours >= 48) return format("{}天前", t.hours / 24);
    if (t.hours >= 24) return format("1天{}小时前", t.hours - 24);
    if (t.hours > 0) return format("{}小时{}分钟前", t.hours, t.minutes);
    return t.minutes > 0 ? format("{}分钟前", t.minutes) : "一分钟内";
}

std::string getPassTimeShort(double seconds) {
    Parts t(seconds, 72);
    if (t.hours >= 24) return format("{}天前", t.hours / 24);
    if (t.hours > 0) return format("{}小时前", t.hours);
    return t.minutes > 0 ? format("{}分钟前", t.minutes) : "一分钟内";
}

std::string getPassTime2(double seconds) {
    Parts t(seconds);
    if (t.hours >= 24) return format("{}天{}时{}分", t.hours / 24, t.hours % 24, t.minutes);
    if (t.hours > 0) return format("{}小时{}分钟", t.hours, t.minutes);
    return t.minutes > 0 ? format("{}分钟", t.minutes) : t.seconds();
}

// Adds the seconds to what getPassTime2 says: 93907 gives 1天2时5分7秒. Under a minute that text is in
// seconds already, so nothing may be added.
std::string getPassTime3(double seconds) {
    Parts t(seconds);
    return t.hours > 0 || t.minutes > 0 ? getPassTime2(seconds) + format("{}秒", t.s % 60) : t.seconds();
}

// The choice is made before the rounding, so 86399.6 reads 24:00:00.
std::string spanText(double seconds) { return seconds < 86400 ? SprintfHHMMSSNo24(seconds) : getPassTime2(seconds); }

// Names just the largest unit and drops the rest: 47 hours read 1天.
std::string getExpireTime(double seconds) {
    Parts t(seconds);
    if (t.hours >= 24) return format("{}天", t.hours / 24);
    if (t.hours > 0) return format("{}小时", t.hours);
    return t.minutes > 0 ? format("{}分钟", t.minutes) : t.seconds();
}

std::string TimeMainBtn(double seconds) {
    // Exactly 3600 still reads 60:00; from there on it is 1小时. Below one second the text is empty.
    if (seconds > 3600) return getExpireTime(seconds);
    return seconds >= 1 ? SprintfMMSSHave60(seconds) : "";
}

// ---- Points in time

namespace {
struct Date {
    int year, month, day;
};
}

// The clamp keeps the year within what the calendar types can hold. floor, unlike a plain cast,
// also puts times before 1970 on the right day: -1 belongs to 1969-12-31.
static Date localDate(int64_t timestamp, int zone) {
    using namespace std::chrono;
    constexpr int64_t Furthest = 100'000'000'000;  // a calendar goes no further
    year_month_day date(floor<days>(sys_seconds(seconds(std::clamp(timestamp, -Furthest, Furthest) + zone))));
    return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day()))};
}

std::string SprintfYYYYMMDD(int64_t timestamp, int zone) {
    Date d = localDate(timestamp, zone);
    return format("{:04}-{:02}-{:02}", d.year, d.month, d.day);
}

std::string SprintfMMDD(int64_t timestamp, int zone) { return SprintfYYYYMMDD(timestamp, zone).substr(5); }

std::string SprintfYYYYMM(int64_t timestamp, int zone) {
    Date d = localDate(timestamp, zone);
    return format("{:04}{:02}", d.year, d.month);
}

std::string getDateBySecond(int64_t timestamp, int zone) {
    Date d = localDate(timestamp, zone);
    return format("{:04}/{:02}/{:02}", d.year, d.month, d.day);
}

// Slots go by position, not by meaning: "9:05:00" fills the first three, a full date all six.
// Those that the text doesn't reach stay 0, and what follows the sixth is ignored.
static std::vector<int> numbersIn(std::string_view text) {  // "2024-1-31 9:05:00": 2024, 1, 31, 9, 5, 0
    std::vector<int> numbers(6);
    size_t at = 0;
    for (auto& number : numbers) {
        size_t end = text.find_first_of("-: ", at);
        number = toInt(numberOf(text.substr(at, end - at)));
        if (end == text.npos) break;
        at = end + 1;
    }
    return numbers;
}

// Needs the year in front, since month and day are taken from the second and third slots.
std::string SprintfMMDDCh(std::string_view date) {
    auto n = numbersIn(date);
    return format("{:02}月{:02}日", n[1], n[2]);
}

std::string SprintfHHCh(std::string_view date) { return format("{:02}时", numbersIn(date)[3]); }

int64_t GetTimeByDate(std::string_view date, int zone) {
    using namespace std::chrono;
    auto n = numbersIn(date);
    // Counts days from 1970 in the calendar, then takes the zone off to get from local time to a
    // timestamp: "1970-1-2 8:00:00" with a zone of 28800 gives 86400.
    sys_days day = year(n[0]) / month(n[1]) / n[2];
    return day.time_since_epoch().count() * 86400LL + n[3] * 3600 + n[4] * 60 + n[5] - zone;
}

// Takes a bare time, whose hour is in the first slot: "9:05:00" gives 32700.
int GetTimeByStr(std::string_view time) {
    auto n = numbersIn(time);
    return n[0] * 3600 + n[1] * 60 + n[2];
}

// ---- Numbers, lists

static constexpr const char* digits[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};

std::string getNumberBig(int number) {
    if (number < 1 || number > 99) return std::to_string(number);
    // The teens have no 一 in front, and the empty digit 0 leaves round tens bare: 11 is 十一, 20 is
    // 二十, 21 is 二十一.
    std::string tens = number < 10 ? "" : number < 20 ? "十" : digits[number / 10] + std::string("十");
    return tens + digits[number % 10];
}

std::string getWeekBig(int day) { return day < 1 || day > 7 ? "0" : day == 7 ? "日" : digits[day]; }

// Keeps empty pieces, so "a,,b" split at "," gives three, and an empty text gives one. The
// separator must not be empty, or the search would never move on.
std::vector<std::string> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    size_t at = 0;
    for (size_t end; (end = text.find(separator, at)) != text.npos; at = end + separator.size())
        pieces.emplace_back(text.substr(at, end - at));
    pieces.emplace_back(text.substr(at));
    return pieces;
}

std::string getRichColorString(std::string_view text, std::string_view color) {
    return text.empty() || color.empty() ? "" : format("[color={}]{}[/color]", color, text);
}

// Each number drawn leaves the pool, so none comes twice; a count above n gives all n of them.
std::vector<int> getRandomIndex(int n, int count) {
    std::vector<int> left(n), drawn;
    for (int i = 0; i < n; i++) left[i] = i + 1;
    while (int(drawn.size()) < count && !left.empty()) {
        auto at = left.begin() + randomInt(0, int(left.size()) - 1);
        drawn.push_back(*at);
        left.erase(at);
    }
    return drawn;
}
