#include "exchanges.h"
#include "rules/common/keyed.h"
#include <algorithm>

using Type = ECommonAwardType;

static constexpr Exchange all[] = {
    {EExchangeType::Gold, {Type::Gold}, "gold", "GoldCount", &qoVipRecord::exchangeGoldNum},
    {EExchangeType::Food, {Type::Food}, "food", "FoodCount", &qoVipRecord::exchangeFoodNum},
    {EExchangeType::Tili, {Type::Tili}, "tili", "TiliCount", &qoVipRecord::exchangeTiliNum},
    {EExchangeType::SkillBook, {Type::Item, 2040201}, "skillBook", "SkillBookCount", &qoVipRecord::exchangeSkillBookNum},
    {EExchangeType::GemOpenHole, {Type::Item, 2041501}, "gemOpenHole", "GemOpenHoleCount", &qoVipRecord::exchangeGemOpenHoleNum},
    {EExchangeType::DollsMoney, {Type::DollsMoney}, "dollsMoney", "DollsMoneyCount", &qoVipRecord::exchangeDollsMoneyNum},
    {EExchangeType::Sweep, {Type::Item, 2030001}, "sweep", "SweepCount", &qoVipRecord::exchangeSweepNum},
    {EExchangeType::BarMoney, {Type::BarMoney}, "barMoney"},
    {EExchangeType::WishTicket, {Type::WishTicket}, "wishTicket"},
    {EExchangeType::VoteTicket, {Type::VoteTicket}, "voteTicket"},
};

std::span<const Exchange> exchanges() { return all; }

const Exchange* exchangeOf(EExchangeType type) {
    auto found = std::ranges::find(all, type.number, &Exchange::type);
    return found == std::end(all) ? nullptr : found;
}

Value Exchange::setting() const { return keyed("config/gameCommon")["diamondExchange"][key]; }
