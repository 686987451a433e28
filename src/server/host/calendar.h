// The activities that the server runs, as res/config/activity/gmCalendar.json plans them. Each has its days of the month, from one
// morning to another, and a Record, to which its kind adds what is true of the player:
//
//   static Showing box{"CipherBox", [](Player&, const Activity& act, Value record) { record.set("DayCount", act.today["Opened"].num()); }};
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
    using Leave = std::vector<Award> (*)(Player& player, const Activity& over);
    using Close = void (*)(Player& player, const Activity& over);
    Showing(std::string_view kind, Add add, Leave leaves = nullptr, Close close = nullptr)
        : kind(kind), add(add), leaves(leaves), close(close) {}
    const std::string_view kind;
    const Add add;
    const Leave leaves;  // what he has reached and not taken comes by letter: after the run, or after each day if the plan is "Daily"
    const Close close;   // once for each run that he has seen, when it is over
};

std::vector<Award> planned(const Value& awards);   // [[type, id, count], ...]
std::vector<Award> waitingIn(const Value& steps);  // the awards of those that can be taken, by their ETierState
int drawFrom(const Value& pool);                   // a place among [[type, id, count, weight], ...]

// What other features ask
bool runs(Player& player, std::string_view kind);
void doubleDrop(Player& player, EActDoubleDropType mode, std::vector<Award>& spoils);  // of a fight won, while that runs
void addDrops(Player& player, std::vector<Award>& spoils);                             // of a campaign level: tokens, words, tickets
double dropsUntil(Player& player, int item);                                           // the end of the run that asks for it; 0: none does
int signiaDaysLeft(Player& player);                                                    // of the card that one of them sells, with today
void celebrate(Player& player);  // as for tools: all of them run for him, and he has begun with some

}
