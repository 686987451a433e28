#include "scoreAwards.h"
#include <algorithm>

bool ScoreAwards::waits() const {
    return std::ranges::any_of(table, [this](auto& row) { return isClaimable(row); });
}

int ScoreAwards::firstUnclaimed() const {
    auto open = std::ranges::find_if(table, [this](auto& row) { return !isClaimed(row); });
    return open == table.end() ? 0 : int(open - table.begin());
}

std::vector<Award> ScoreAwards::totalAward() const {
    std::vector<Award> sum;
    for (auto& row : table) {
        if (!isClaimed(row)) continue;
        for (auto& award : row.awardList) {
            auto same = std::ranges::find_if(sum, [&](auto& other) { return other.type == award.type && other.id == award.id; });
            if (same == sum.end()) sum.push_back(award);
            else same->count += award.count;
        }
    }
    return sum;
}
