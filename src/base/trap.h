// Every entry from outside (frame, touch, message) runs under the trap: a fault is reported and the program goes on.
//
//   trap("message", [&] { ack->run(message); });
#pragma once
#include <string_view>
#include <utility>

void caught(std::string_view what);                                                 // tells of the exception that is being handled
inline void (*onFault)(std::string_view what, std::string_view message) = nullptr;  // the game's own report, beside the log line

template <class F> bool trap(std::string_view what, F&& run) {
    try {
        std::forward<F>(run)();
        return true;
    } catch (...) {
        caught(what);
        return false;
    }
}
