/*
 * Writes prices and needs in a colour that tells whether the player can meet them, and answers
 * whether he has enough of a currency. Money is checked against his wealth and shown as an amount;
 * items and fragments are counted and shown as held/needed.
 */
#include "needs.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/bubble.h"
#include "features/bag/price.h"
#include "rules/common/enums.h"
#include <algorithm>
#include <fmt/core.h>

bool isMoney(const Award& part) {
    return part.type != ECommonAwardType::Item && part.type != ECommonAwardType::HeroFrag && part.type != ECommonAwardType::EquipFrag;
}

static void write(Digits& digits, const std::string& text, bool enough) {
    constexpr float Usual = 0.55f, Rim = 12;
    digits.strip = enough ? "font/rank_num_green.png" : "font/rank_num_red.png";
    digits.show(text);
    // The text is set before this, as its width is needed. On a slip of 150 with a neighbour of
    // 40, 98 remain: digits 200 wide shrink to 0.49, digits 100 wide keep the usual 0.55.
    float room = digits.parent()->width - Rim;
    for (auto& beside : digits.parent()->children())
        if (beside.get() != &digits) room -= beside->width;
    digits.scale = std::min(Usual, room / digits.width);
}

void showNeed(Digits& digits, int held, int needed) { write(digits, fmt::format("{}/{}", held, needed), held >= needed); }

void showNeed(Digits& digits, const Award& need) {
    if (isMoney(need)) write(digits, std::to_string(need.count), canPay({need}));
    else showNeed(digits, ownedOf(need.type, need.id), need.count);
}

void showMoney(Digits& digits, const Award& price, const char* usual) {
    digits.strip = fmt::format("font/rank_num_{}.png", canPay({price}) ? usual : "red");
    digits.show(price.count);
}

static bool has(ECommonAwardType money, int price, const char* lack) {
    bool enough = kWealthHandler->hasEnoughMoney(money, price);
    if (!enough) showBubble(lack);
    return enough;
}
bool hasDiamonds(int price) { return has(ECommonAwardType::Diamond, price, "钻石不足"); }
bool hasFood(int price) { return has(ECommonAwardType::Food, price, "粮草不足"); }
