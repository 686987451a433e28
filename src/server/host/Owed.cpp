#include "Owed.h"
#include "server/heroes/boxes.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cstddef>
#include <fmt/core.h>
#include <utility>

namespace server {

void sendOwed(Player& player, std::string_view title, std::string_view text, const std::vector<Award>& awards) {
    constexpr ptrdiff_t PerLetter = 5;  // no more can be seen on one
    auto owed = summed(awards);
    for (auto next = owed.begin(); next != owed.end();) {
        auto first = std::exchange(next, next + std::min(PerLetter, owed.end() - next));
        sendMail(player, title, text, {first, next});
    }
}

Award paidInVain(int bought, int left, const Function<int(int before)>& priceAfter) {
    Award price{ECommonAwardType::Diamond};
    for (; bought > 0 && left > 0; left--) price.count += priceAfter(--bought);
    return price;
}

void tellItCameLate(Player& player, std::string_view occasion) {
    sendMail(player, occasion, "主公此战结束时，本期" + std::string(occasion) + "已经结算，战果不再计入。");
}

void sendOwedOfDay(Player& player) {
    std::vector<Award> all;
    std::string names;
    for (auto* owed = Owed::first; owed; owed = owed->next)
        refusal([&] {  // what he may not have, he isn't owed
            auto awards = summed(owed->find(player));
            if (awards.empty()) return;
            all.insert(all.end(), awards.begin(), awards.end());
            names += (names.empty() ? "" : "、") + std::string(owed->name);
        });
    int days = serverDay() - player.day();  // since the one that ends
    std::string when = days > 1 ? fmt::format("主公离开{}日，有奖励未及领取，在此奉上。", days) : "主公有奖励当日未及领取，在此奉上。";
    sendOwed(player, "未领取的奖励", when + "\n来自：" + names, all);
}

}
