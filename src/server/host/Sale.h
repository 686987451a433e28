// What a feature does about the orders that players pay with money: it may refuse one, and hears of each that is credited.
#pragma once
#include "Answer.h"
#include "rules/shop/qoVipTable.h"

namespace server {

struct Sale : Listed<Sale> {
    using Hear = void (*)(Player& player, const jxVipShopRecord& goods);
    Sale(Hear check, Hear paid) : check(check), paid(paid) {}
    const Hear check, paid;
};

}
