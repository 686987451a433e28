// The world's own time. It goes by the clock of the device, in the zone where the world began, and never runs backwards, however that
// clock is set:
//
// - A clock that is behind only tells how much time passes. The world goes on from the last moment that it has seen.
// - A clock that was ahead has taken the world along. When it is right again, the world is a whole number of days ahead of it, so that
//   its mornings are the player's own, until the clock has caught up.
#pragma once
#include "base/Value.h"
#include <cstdint>

namespace server {

class WorldTime {
public:
    // As keepIn() left it. A world that has none begins now, or on the last day that it has known.
    explicit WorldTime(const Value& kept, int lastDay = 0);
    int64_t now();                  // seconds since 1970
    int dayOf(int64_t time) const;  // counts the mornings at five
    double startOfDay(int day) const;
    void keepIn(Value record) const;  // at least once a minute, or when the clock was set

    const int zone;  // seconds that its local time is ahead
private:
    int64_t at(int64_t device);
    int64_t began;        // the first that the clock has shown: when it shows less, it is wrong
    int64_t clock, seen;  // what the clock and the world showed last
};

}
