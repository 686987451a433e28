// Where things come from. A feature that gives things lists them; the index is made when somebody first asks:
//
//   static ItemSource drops([](ItemWays& ways) {
//       for (auto& row : qoBarRewardTable) ways.add(EItemGetWayType::GetWay_Pub, row.templateId, row.awardType);
//   });
#pragma once
#include "base/Listed.h"
#include "rules/common/enums.h"
#include <map>
#include <vector>

struct ItemWay {
    int wayType = 0;                              // an EItemGetWayType
    int levelType = 0, forceId = 0, levelId = 0;  // of a campaign level; others may keep a number of theirs in levelId
    int itemType = 0;
    int fromLevel = 0, fromVip = 0;  // to whom a shop offers it
    bool passedValue = false;        // the player can use it now
};

class ItemWays {
public:
    void add(EItemGetWayType way, int item, int awardType, int level = 0);                     // once for each kind of source
    void addGoods(EItemGetWayType shop, int item, int awardType, int fromLevel, int fromVip);  // a shop may keep it for later
    void addLevel(ELevelType mode, int force, int level, int item, int awardType);
    std::vector<ItemWay> of(int item) const;
private:
    std::map<int, std::vector<ItemWay>> ways;
};

struct ItemSource : Listed<ItemSource> {
    explicit ItemSource(void (*list)(ItemWays& ways)) : list(list) {}
    void (*const list)(ItemWays& ways);
};

const ItemWays& allItemWays();
