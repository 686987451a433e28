/*
 * Turns the device's clock into a time that never falls. now() asks at() only when the device
 * shows something new, and at() compares it with the last pair of clock and seen to tell passing
 * time from a changed setting. keepIn() writes that state for the constructor to take up at the
 * next start.
 */
#include "WorldTime.h"
#include "base/clock.h"
#include "rules/common/constants.h"
#include "times.h"
#include <algorithm>
#include <cstdlib>

namespace server {

// The zone has to be set first, since dayOf() uses it to work out seen.
WorldTime::WorldTime(const Value& kept, int lastDay)
    : zone(kept["Zone"] ? kept["Zone"].num() : deviceZone()), began(kept["Began"] ? kept["Began"].whole() : deviceTime()),
      clock(kept["Clock"] ? kept["Clock"].whole() : began),
      seen(kept["Seen"] ? kept["Seen"].whole() : began + int64_t(std::max(lastDay - dayOf(began), 0)) * Day) {}

int WorldTime::dayOf(int64_t time) const { return int((time + zone - DAILY_REFRESH_TIME * Hour) / Day); }
double WorldTime::startOfDay(int day) const { return double(day) * Day + DAILY_REFRESH_TIME * Hour - zone; }

int64_t WorldTime::now() {
    if (int64_t device = deviceTime(); device != clock) {
        seen = at(device);
        clock = device;
    }
    return seen;
}

int64_t WorldTime::at(int64_t device) {
    constexpr int64_t Slight = Day / 2;  // the clock makes up for that while nobody plays
    bool wasSetBack = seen - clock >= Slight, leaps = device - clock >= 2 * Day;
    if (wasSetBack && leaps && device >= seen - Day) return std::max(device, seen);  // it is where it was, and the world with it

    bool wrong = device < began, wasWrong = clock < began;
    if (wrong && wasWrong && dayOf(device) > dayOf(clock)) {  // it keeps to that date: the first one was wrong
        began = clock;
        wrong = wasWrong = false;
    }
    // Time has passed only between two readings of the same kind. A step from a wrong clock to a
    // right one, or back, says nothing about it and counts as 0.
    int64_t passed = wrong == wasWrong ? std::max<int64_t>(device - clock, 0) : 0, goesOn = seen + passed;
    if (wrong) return goesOn;

    // If the world is at noon of day 13 and the device goes back to 12:01 of day 10, this is 3,
    // and the world shows 12:01 of day 13.
    int64_t daysAhead = goesOn - device < Slight ? 0 : dayOf(goesOn) - dayOf(device);
    if (daysAhead > 0 && device >= seen) daysAhead = dayOf(device) == dayOf(seen);  // it has caught up, but he is to miss no morning
    int64_t inStep = device + daysAhead * Day;
    // goesOn is never below seen, so it serves where the whole days would lead backwards.
    return inStep >= seen ? inStep : goesOn;
}

void WorldTime::keepIn(Value record) const {
    constexpr int64_t Precision = 60;
    // Less than a minute's difference leaves the record as it is, so most quick requests don't
    // change it. All four fields are written together, as at() needs a matching pair.
    auto isOld = [&](const char* name, int64_t now) { return !record[name] || std::abs(record[name].whole() - now) >= Precision; };
    if (!isOld("Clock", clock) && !isOld("Seen", seen)) return;
    record.set("Zone", zone);
    record.set("Began", double(began));
    record.set("Clock", double(clock));
    record.set("Seen", double(seen));
}

}
