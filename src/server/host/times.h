// Lengths of time, in the server's seconds.
#pragma once

namespace server {

constexpr int Hour = 3600, Day = 24 * Hour;
constexpr int LongestFight = 15 * 60;  // so long a result is waited for

}
