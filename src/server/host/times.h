// Lengths of time, in the server's seconds.
#pragma once

namespace server {

constexpr int Hour = 3600, Day = 24 * Hour;

}
