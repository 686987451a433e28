// A price, a prize or a button that has just come under a finger: whoever taps on in one go hasn't read it yet.
//
//   glance.begin();                  // it stands there now
//   if (glance.lasts()) return;      // he meant what stood there before
#pragma once
#include "base/clock.h"

class Glance {
public:
    static constexpr int64_t Length = 400;  // milliseconds
    void begin() { since = millisecondNow(); }
    void end() { since = 0; }
    bool lasts() const { return millisecondNow() - since < Length; }
    bool isHasty() {  // the same, but it lasts until the finger has paused
        bool hasty = lasts();
        if (hasty) begin();
        return hasty;
    }
private:
    int64_t since = 0;
};
