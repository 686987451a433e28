/*
 * Reads the device's clocks, unless a time is held: then that one number of milliseconds stands in
 * for both the steady clock and the day.
 */
#include "clock.h"
#include <chrono>
#include <ctime>
#include <optional>

static std::optional<int64_t> held;

template <class Clock> static int64_t millisecondsOf() {
    return std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now().time_since_epoch()).count();
}

// A device that sleeps stops its steady clock, but not the servers' day.
static int64_t sinceBoot() {
#ifdef CLOCK_BOOTTIME
    timespec now{};
    if (clock_gettime(CLOCK_BOOTTIME, &now) == 0) return int64_t(now.tv_sec) * 1000 + now.tv_nsec / 1'000'000;
#endif
    return millisecondsOf<std::chrono::steady_clock>();
}

int64_t millisecondNow() { return held ? *held : sinceBoot(); }
int64_t deviceTime() { return (held ? *held : millisecondsOf<std::chrono::system_clock>()) / 1000; }

int deviceZone() {
    time_t now = deviceTime();
    tm local{};
    localtime_r(&now, &local);
    return int(local.tm_gmtoff);
}

void holdClock(int64_t milliseconds) { held = milliseconds; }
// Without a held time it starts from the day, not from the steady clock. Held at 5000 and moved by
// 1500, millisecondNow gives 6500 and deviceTime 6.
void moveClock(int64_t milliseconds) { holdClock((held ? *held : millisecondsOf<std::chrono::system_clock>()) + milliseconds); }
void releaseClock() { held.reset(); }
