// How far off a moment is that the server has named.
//
//   if (secondsUntil(info["StartTm"]) > 0) label->show(SprintfHHMMSS(secondsTo(info["StartTm"])));
#pragma once
#include "base/Value.h"
#include "qoTimeHandler.h"
#include <algorithm>
#include <cmath>

// below 0 once it has passed
inline double secondsUntil(const Value& time) { return std::clamp(time.real() - kTimeHandler->getServerTime(), -1e9, 1e9); }
inline double secondsTo(const Value& time) { return std::max(secondsUntil(time), 0.0); }
inline double secondsSince(const Value& time) { return std::max(-secondsUntil(time), 0.0); }
inline int wholeSecondsUntil(const Value& time) { return int(std::ceil(secondsUntil(time))); }
