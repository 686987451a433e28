// A client without a screen: it sends requests, fights the battles that it is given, and knows of its player only what the
// answers have told it.
//
//   if (Value started = line.ask(MSG_ID::WS_Pata_FightStart_Req, {{"Layer", 1}}))
//       line.fight(started, {.type = COMBAT_TYPE_PATA}, MSG_ID::WS_Pata_FightResult_Req);
#pragma once
#include "rules/battle/qoCombat.h"
#include "server/host/Player.h"
#include <algorithm>
#include <map>
#include <string>

namespace life {

using Type = ECommonAwardType;

struct Tally {
    int won = 0, lost = 0;
    double longest = 0, seconds = 0;  // at single speed
    void count(bool win, double lasted = 0) {
        (win ? won : lost)++;
        seconds += lasted;
        longest = std::max(longest, lasted);
    }
};

struct Flow {
    double gained = 0, spent = 0;
};
using Purse = std::map<int, Flow>;  // by currency

class Line {
public:
    explicit Line(Ref<server::Player> player) : player(std::move(player)) {}

    // The answer's RetData; none when it is refused. What it brings is booked under the source, or else the request's own name.
    Value ask(MSG_ID request, const Value& fields = Value::record(), std::string_view source = {});
    void login();
    void wait(double seconds);
    void payFor(int goods);  // with money, at the cashier

    // Plays the battle of a start's answer and reports it. Whether it was won; a boss is won when he falls.
    bool fight(const Value& started, CombatStart how, MSG_ID report, Value fields = Value::record());

    int id() const { return known["BaseInfo"]["PlayerId"].num(); }
    int level() const { return known["BaseInfo"]["Level"].num(); }
    int vip() const { return known["BaseInfo"]["VipLevel"].num(); }
    int count(const Award& what) const;
    Value hero(int templateId) const;  // none for one that he hasn't got

    Value known;                         // the snapshot of the last login, with what he owns kept up to date
    Value settlement;                    // the answer to the last report
    int lineups = 0;                     // of his side that fought in the last battle
    std::map<MSG_ID, Tally> battles;     // by their reports
    std::map<std::string, Purse> books;  // what he has gained and spent, by source

private:
    void learn(const Value& told);
    void book(const Value& before, std::string_view source);
    Ref<server::Player> player;
};

inline Value baseOf(const Value& hero) { return hero["HeroBaseInfo"]; }

}
