// The kinds of money, and where each stands in a player's Wealth.
#pragma once
#include <span>

struct Currency {
    int type;  // an ECommonAwardType
    const char* field;
};
std::span<const Currency> currencies();  // in the order in which gains are shown
