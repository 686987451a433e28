/*
 * Sends by letter what a player has earned and not taken, and gives back what he paid for attempts
 * he didn't use. During the day countWhatIsUsed() keeps such payments out of his spending; at its
 * end sendOwedOfDay() collects from all that is registered and hands it to sendOwed().
 */
#include "Owed.h"
#include "server/heroes/boxes.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cstddef>
#include <fmt/format.h>
#include <utility>

namespace server {

void sendOwed(Player& player, std::string_view title, std::string_view text, const std::vector<Award>& awards) {
    constexpr ptrdiff_t PerLetter = 5;  // no more can be seen on one
    auto owed = summed(awards);
    // Twelve awards make letters of 5, 5 and 2; with none, no letter goes out.
    for (auto next = owed.begin(); next != owed.end();) {
        auto first = std::exchange(next, next + std::min(PerLetter, owed.end() - next));
        sendMail(player, title, text, {first, next});
    }
}

int paidInVain(int bought, int left, const Function<int(int before)>& priceAfter) {
    int price = 0;
    // With 3 bought and 2 left this adds priceAfter(2) and priceAfter(1), the third and the second
    // purchase.
    for (; bought > 0 && left > 0; left--) price += priceAfter(--bought);
    return price;
}

static int priceOf(const Unused& unused, Player& player) {
    int price = 0;
    refusal([&] { price = unused.price(player); });
    return price;
}

void countWhatIsUsed(Player& player) {
    int price = 0, before = player.data["PaidAhead"].num();
    for (auto* unused = Unused::first; unused; unused = unused->next) price += priceOf(*unused, player);
    if (price == before) return;
    // If 50 were paid ahead, this takes 50 off his spending; once the attempt is used, price falls
    // to 0 and the 50 are added again.
    player.did("SpendDiamond", before - price);
    player.data.set("PaidAhead", price);
}

void tellItCameLate(Player& player, std::string_view occasion) {
    sendMail(player, occasion, "主公此战结束时，本期" + std::string(occasion) + "已经结算，战果不再计入。");
}

void sendOwedOfDay(Player& player) {
    std::vector<Award> all;
    std::vector<std::string_view> names;
    auto add = [&](std::string_view name, const std::vector<Award>& found) {
        auto awards = summed(found);
        if (awards.empty()) return;
        all.insert(all.end(), awards.begin(), awards.end());
        if (!std::ranges::count(names, name)) names.push_back(name);
    };
    for (auto* owed = Owed::first; owed; owed = owed->next)
        refusal([&] { add(owed->name, owed->find(player)); });  // what he may not have, he isn't owed
    for (auto* unused = Unused::first; unused; unused = unused->next)
        add(unused->name, {{ECommonAwardType::Diamond, 0, priceOf(*unused, player)}});
    // They are paid back now; if this stayed, the next count would book them as spent.
    player.data.remove("PaidAhead");
    int days = serverDay() - player.day();  // since the one that ends
    std::string when = days > 1 ? fmt::format("主公离开{}日，有奖励未及领取，在此奉上。", days) : "主公有奖励当日未及领取，在此奉上。";
    sendOwed(player, "未领取的奖励", fmt::format("{}\n来自：{}", when, fmt::join(names, "、")), all);
}

}
