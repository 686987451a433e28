// The kinds of money, and where each stands in a player's Wealth.
#pragma once
#include "rules/common/enums.h"
#include <span>

struct Currency {
    int type;  // an ECommonAwardType
    const char* field;
};
std::span<const Currency> currencies();  // in the order in which gains are shown
const char* wealthFieldOf(int type);     // none for what is no currency

// The money panel also shows things that are no currency; the currencies have the same number there as among awards.
constexpr EMoneyPanelResType panelTypeOf(ECommonAwardType currency) { return currency.number; }
constexpr ECommonAwardType awardTypeOf(EMoneyPanelResType currency) { return currency.number; }
