// The activities that the server runs, as res/config/activity/gmCalendar.json plans them. Each has its days of the month, from one
// morning to another, and a Record, to which its kind adds what is true of the player:
//
//   static Showing chest{"CipherBox", [](Player&, const Activity& act, Value record) { record.set("DayCount", act.today["Tries"].num()); }};
//   static Answer open(MSG_ID::..., [](Player& player, const Value& ask) -> Value {
//       Activity act = asked(player, "CipherBox", ask);
//       ...
//       return told(player, "CipherBox");
//   });
//
// For a player they begin when his client first asks for them.
#pragma once
#include "Answer.h"

namespace server {

struct Activity {  // one run of a plan, for one player
    Value plan;
    int id;             // another for each run
    double start, end;  // 0 and 0: for ever
    Value kept, today;  // what he has done in this run, and in it today
    Value record() const { return plan["Record"]; }
};

std::vector<Activity> running(Player& player, std::string_view kind = {});  // without one: of all kinds
Activity asked(Player& player, std::string_view kind, const Value& ask);    // by its ActId; refuses one that doesn't run
Value recordOf(Player& player, const Activity& act);
Value told(Player& player, std::string_view kind);  // an answer that holds the records of that kind
Value planSelling(int goods);                       // for money, whether it runs or not; none for other goods
Value baseInfoOf(const Value& plan, double start, double end);

struct Showing : Listed<Showing> {
    using Add = void (*)(Player& player, const Activity& act, Value record);
    using Close = void (*)(Player& player, const Activity& over);
    Showing(std::string_view kind, Add add, Close close = nullptr) : kind(kind), add(add), close(close) {}
    const std::string_view kind;
    const Add add;
    const Close close;  // once for each run that he has seen, when it is over
};

std::vector<Award> planned(const Value& awards);  // [[type, id, count], ...]
int drawFrom(const Value& pool);                  // a place among [[type, id, count, weight], ...]

// What other features ask
bool runs(Player& player, std::string_view kind);
void doubleDrop(Player& player, EActDoubleDropType mode, std::vector<Award>& spoils);  // of a fight won, while that runs
void addDrops(Player& player, std::vector<Award>& spoils);                             // of a campaign level: tokens, words, tickets
int signiaDaysLeft(Player& player);                                                    // of the card that one of them sells, with today
void celebrate(Player& player);  // as for tools: all of them run for him, and he has begun with some

}
