// Polls the network until something has happened; false when it doesn't even on a busy machine.
#pragma once
#include "base/network.h"
#include <chrono>

inline bool until(const Function<bool()>& done, double seconds = 30) {
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!done()) {
        if (std::chrono::steady_clock::now() > end) return false;
        pollNetwork(0.01);
    }
    return true;
}
inline void wait(double seconds) {
    until([] { return false; }, seconds);
}
