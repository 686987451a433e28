// The two clocks of the device. Tests set them; everything else only reads.
#pragma once
#include <cstdint>

int64_t millisecondNow();  // steady: only differences mean anything
int64_t deviceTime();      // seconds since 1970
int deviceZone();          // seconds that local time is ahead of UTC

void holdClock(int64_t milliseconds);  // both stand still until told otherwise,
void moveClock(int64_t milliseconds);  // go on by this much,
void releaseClock();                   // or run again
