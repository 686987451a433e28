// What a player has reached and not taken when the occasion for it ends comes by letter, once. A feature registers what a day leaves:
//
//   static Owed chests("限时夺宝", [](Player& player) { return chestsWaiting(player); });
//
// It is asked when his day ends: player.today() and player.day() still answer as on that day, whose records are forgotten afterwards.
// Activities name theirs in their Showing (calendar.h), and what ends otherwise, a week or a season, calls sendOwed().
//
// What he has paid for attempts of the day and not used comes back too, so it counts as spent only once he uses them:
//
//   static Unused resets("竞技场重置", [](Player& player) { return paidInVain(bought, left, priceAfter); });
#pragma once
#include "Answer.h"

namespace server {

struct Owed : Listed<Owed> {
    using Find = std::vector<Award> (*)(Player& player);
    Owed(const char* name, Find find) : name(name), find(find) {}
    const char* const name;  // as players know the feature
    const Find find;
};

struct Unused : Listed<Unused> {
    using Price = int (*)(Player& player);  // in diamonds
    Unused(const char* name, Price price) : name(name), price(price) {}
    const char* const name;
    const Price price;
};
void countWhatIsUsed(Player& player);

void sendOwed(Player& player, std::string_view title, std::string_view text, const std::vector<Award>& awards);
void sendOwedOfDay(Player& player);

// The diamonds for the last ones that he has bought, since what the day gives is used first. One reset is left if he hasn't used it.
int paidInVain(int bought, int left, const Function<int(int before)>& priceAfter);

// When a fight has ended after what it would have changed was settled and paid.
void tellItCameLate(Player& player, std::string_view occasion);

}
