// What a feature does about the orders that players pay with money: it may refuse one, and hears of each that is credited. It is asked when
// one is opened and again when it is paid: what was ordered in time is delivered, unless another order has used up its limit since.
#pragma once
#include "Answer.h"
#include "rules/shop/qoVipTable.h"

namespace server {

struct Sale : Listed<Sale> {
    using Check = void (*)(Player& player, const jxVipShopRecord& goods, double ordered);  // when; 0: he is about to
    using Hear = void (*)(Player& player, const jxVipShopRecord& goods);
    Sale(Check check, Hear paid) : check(check), paid(paid) {}
    const Check check;
    const Hear paid;
};

}
