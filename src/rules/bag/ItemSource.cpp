/*
 * Builds the index from items to their sources: each ItemSource in the linked list adds its
 * entries, and of looks them up.
 */
#include "ItemSource.h"
#include "rules/campaign/qoForceTables.h"
#include <algorithm>

// The first entry of a kind wins; a later one with another level is dropped.
static void addOnce(std::vector<ItemWay>& known, const ItemWay& way) {
    if (!std::ranges::count(known, way.wayType, &ItemWay::wayType)) known.push_back(way);
}

void ItemWays::add(EItemGetWayType way, int item, int awardType, int level) { addOnce(ways[item], {way, 0, 0, level, awardType}); }

void ItemWays::addGoods(EItemGetWayType shop, int item, int awardType, int fromLevel, int fromVip) {
    addOnce(ways[item], {shop, 0, 0, 0, awardType, fromLevel, fromVip});
}

void ItemWays::addLevel(ELevelType mode, int force, int level, int item, int awardType) {
    bool drops = mode != ELevelType::Normal || isGeneralLevel(level);
    // Not through addOnce, since an item should show every campaign level that drops it.
    if (drops) ways[item].push_back({EItemGetWayType::GetWay_ForceAward, mode, force, level, awardType});
}

std::vector<ItemWay> ItemWays::of(int item) const {
    auto found = ways.find(item);
    return found == ways.end() ? std::vector<ItemWay>() : found->second;
}

const ItemWays& allItemWays() {
    // Built on the first call and kept, so the sources have to be registered and their tables
    // readable by then.
    static const ItemWays all = [] {
        ItemWays ways;
        for (auto* source = ItemSource::first; source; source = source->next) source->list(ways);
        return ways;
    }();
    return all;
}
