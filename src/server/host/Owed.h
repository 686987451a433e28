// What a player has reached and not taken when the occasion for it ends comes by letter, once. A feature registers what a day leaves:
//
//   static Owed chests("限时夺宝", [](Player& player) { return chestsWaiting(player); });
//
// It is asked when his day ends: player.today() and player.day() still answer as on that day, whose records are forgotten afterwards.
// Activities name theirs in their Showing (calendar.h), and what ends otherwise, a week or a season, calls sendOwed(). Attempts that he
// has bought for the day and not used are paid back: paidInVain().
#pragma once
#include "Answer.h"

namespace server {

struct Owed : Listed<Owed> {
    using Find = std::vector<Award> (*)(Player& player);
    Owed(const char* name, Find find) : name(name), find(find) {}
    const char* const name;  // as players know the feature
    const Find find;
};

void sendOwed(Player& player, std::string_view title, std::string_view text, const std::vector<Award>& awards);
void sendOwedOfDay(Player& player);

// The diamonds for the last ones that he has bought, since what the day gives is used first. One reset is left if he hasn't used it.
Award paidInVain(int bought, int left, const Function<int(int before)>& priceAfter);

// When a fight has ended after what it would have changed was settled and paid.
void tellItCameLate(Player& player, std::string_view occasion);

}
