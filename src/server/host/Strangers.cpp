/*
 * Keeps for each asker just one time, at which his whole share is back; every deed moves it on by
 * a pause.
 */
#include "Strangers.h"
#include "World.h"
#include <algorithm>

namespace server {

bool Allowance::isSpent(const std::string& who) const {
    auto known = whole.find(who);
    // With 5 and 60, five deeds at once leave 300 seconds, more than 240: he waits until 240 are
    // left.
    return known != whole.end() && known->second - serverTime() > (most - 1) * pause;
}

void Allowance::spend(const std::string& who) {
    double now = serverTime();
    std::erase_if(whole, [now](auto& other) { return other.second <= now; });
    double& full = whole[who];
    full = std::max(full, now) + pause;
}

}
