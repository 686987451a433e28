/*
 * Finds how much the player owns of a thing and compares it with a price. Items and fragments are
 * looked up by id; all other types count as money, where the id plays no part.
 */
#include "price.h"
#include "client/player/qoWealthHandler.h"
#include "features/equip/qoEquipFragHandler.h"
#include "features/hero/qoHeroFragHandler.h"
#include "qoBagItemHandler.h"
#include <algorithm>

int ownedOf(int type, int id) {
    switch (type) {
    case ECommonAwardType::Item: return kBagItemHandler->getItemCountByTemplateId(id);
    case ECommonAwardType::HeroFrag: return kHeroFragHandler->getHeroFragCount(id);
    case ECommonAwardType::EquipFrag: return kEquipFragHandler->getEquipFragCount(id);
    default: return kWealthHandler->getWealthMoneyByType(type);
    }
}

bool canPay(const std::vector<Award>& price) {
    // An empty price can always be paid.
    return std::ranges::all_of(price, [](auto& part) { return ownedOf(part.type, part.id) >= part.count; });
}
