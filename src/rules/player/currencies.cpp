/*
 * Lists the kinds of money with their field names and finds the field for an award type.
 * wealthFieldOf() walks the same list that currencies() hands out, so a new currency needs just
 * one row.
 */
#include "currencies.h"

std::span<const Currency> currencies() {
    // Static, because the span that is returned only points at the array. Moving a row changes the
    // order in which gains are shown.
    static constexpr Currency all[] = {
        {ECommonAwardType::Gold, "Gold"},
        {ECommonAwardType::Diamond, "Diamond"},
        {ECommonAwardType::Food, "Food"},
        {ECommonAwardType::Tili, "Tili"},
        {ECommonAwardType::BarCard, "BarCard"},
        {ECommonAwardType::BarMoney, "BarMoney"},
        {ECommonAwardType::Soul, "Soul"},
        {ECommonAwardType::EquipSoul, "EquipSoul"},
        {ECommonAwardType::Arena, "Arena"},
        {ECommonAwardType::Bgz, "Bgz"},
        {ECommonAwardType::Legion, "Legion"},
        {ECommonAwardType::Horn, "Horn"},
        {ECommonAwardType::DollsMoney, "DollsMoney"},
        {ECommonAwardType::Buckle, "Buckle"},
        {ECommonAwardType::VoteTicket, "VoteTicket"},
        {ECommonAwardType::MazeMoney, "MazeMoney"},
        {ECommonAwardType::PurpleDiamond, "PurpleDiamond"},
        {ECommonAwardType::WishTicket, "WishTicket"},
    };
    return all;
}

const char* wealthFieldOf(int type) {
    // A type without a row gives null, which callers must test before they use the name.
    for (auto& currency : currencies())
        if (currency.type == type) return currency.field;
    return nullptr;
}
