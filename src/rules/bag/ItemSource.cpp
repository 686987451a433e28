#include "ItemSource.h"
#include "rules/campaign/qoForceTables.h"
#include <algorithm>

void ItemWays::add(EItemGetWayType way, int item, int awardType, int level) {
    auto& known = ways[item];
    if (std::ranges::none_of(known, [&](auto& other) { return other.wayType == way; })) known.push_back({way, 0, 0, level, awardType});
}

void ItemWays::addLevel(ELevelType mode, int force, int level, int item, int awardType) {
    bool drops = mode != ELevelType::Normal || isGeneralLevel(level);
    if (drops) ways[item].push_back({EItemGetWayType::GetWay_ForceAward, mode, force, level, awardType});
}

std::vector<ItemWay> ItemWays::of(int item) const {
    auto found = ways.find(item);
    return found == ways.end() ? std::vector<ItemWay>() : found->second;
}

const ItemWays& allItemWays() {
    static const ItemWays all = [] {
        ItemWays ways;
        for (auto* source = ItemSource::first; source; source = source->next) source->list(ways);
        return ways;
    }();
    return all;
}
