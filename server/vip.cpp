// VIP levels: their gifts. Nobody can buy anything yet.
#include "Answer.h"
#include "shop/qoVipTable.h"

static Block vip{"VipInfo", [](Player& player) -> Value {
    Value gifts = Value::list();
    for (auto& row : qoVipTable)
        if (!row.vipGift.empty()) gifts.add({{"Level", row.vipLevel}, {"ShowDiamond", row.vipGiftInitDiamond}, {"SaleDiamond", row.vipGiftDiamond}, {"State", int(player.vip() >= row.vipLevel)}, {"AwardList", awardList(row.vipGift)}});
    return {{"VipGift", gifts}};
}};
