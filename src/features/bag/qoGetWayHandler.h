// Which of the sources of a thing (rules/bag/ItemSource.h) the player can use, and the window that shows them:
//
//   kGetWayHandler->openGetWay(item, {ECommonAwardType::Item, item, 20});
#pragma once
#include "client/player/Handler.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/records.h"
#include <vector>

class qoGetWayHandler {
public:
    std::vector<ItemWay> getWays(int item) const;  // those that can be used now first
    bool getPassedValue(const ItemWay& way) const;
    void openGetWay(int item, const Award& wanted = {}) const;  // or the window that composes it
};
extern Handler<qoGetWayHandler> kGetWayHandler;
