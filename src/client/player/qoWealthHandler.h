// The player's currencies.
//
//   if (!kWealthHandler->hasEnoughMoney(ECommonAwardType::Gold, price)) return showBubble("金币不足");
#pragma once
#include "Handler.h"
#include "base/Value.h"
#include "rules/common/enums.h"

class qoWealthHandler {
public:
    void updateWealth(const Value& wealth);
    int getWealthMoneyByType(ECommonAwardType type) const;  // 0 for what is no currency
    bool hasEnoughMoney(ECommonAwardType type, int amount) const;
    void onFrameUpdate(double);
private:
    int lastTili = 0;
};
extern Handler<qoWealthHandler> kWealthHandler;
