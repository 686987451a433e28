// What diamonds can be exchanged for: at which prices, and how often a day.
#pragma once
#include "base/Value.h"
#include "qoVipTable.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <span>

struct Exchange {
    int type;                           // an EExchangeType
    Award gives;                        // without a count
    const char* key;                    // of its prices
    const char* counter = nullptr;      // in ExchangeInfo, where the price rises through the day,
    int qoVipRecord::*limit = nullptr;  // up to what the VIP level allows

    Value setting() const;  // {diamond: prices, exchange: how much each gives, violent: the chances of more}
};
std::span<const Exchange> exchanges();
const Exchange* exchangeOf(EExchangeType type);  // none for an unknown one
