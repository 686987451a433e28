// How the server learns a feature. A feature is one file, versus/arena.cpp, of objects that register themselves:
//
//   #include "server/host/Answer.h"
//
//   // What the client asks and gets: the answer's RetData.
//   static Answer reset(MSG_ID::WS_Arena_Reset_Req, [](Player& player, const Value& ask) -> Value {
//       Value arena = player.own("SelfArenaInfo"), today = player.today("Arena");
//       if (today["Resets"].num() >= 5) refuse(EErrorCode::NotEnoughCount);
//       player.pay({ECommonAwardType::Diamond, 0, 50});
//       today.set("Resets", today["Resets"].num() + 1);
//       arena.set("Rank", roll(1, 100));
//       return {{"Rank", arena["Rank"]}};
//   });
//
//   // His part of the snapshot at login, and what he starts with.
//   static Block arena("SelfArenaInfo", [](Player& player) -> Value { return player.own("SelfArenaInfo"); });
//   static Start first([](Player& player) { player.gain({ECommonAwardType::Arena, 0, 100}); });
//
// All else goes by itself:
// - What you change in player.data is kept. Money, items, equipment, fragments and heroes that differ from what his client
//   knows are told to it in the same answer (Wealth, DataChange), a new level by a notice.
// - Whatever else his client holds of the feature needs a Watch (Watch.h), and then stays true by itself.
// - refuse() sends the error and takes back all that this request has changed: of him, of other players and of shared records.
// - A request that nobody answers is refused. The same fight result, sent again, gets the same answer and pays nothing. Fights are
//   known by the names of their requests, ...FightStart_Req or ...StartFight_Req and ...FightResult_Req: keep to these.
// - Chance comes from one source: a test sets its seed. tests/support/server.h has a player to test with.
#pragma once
#include "World.h"
#include "base/Listed.h"
#include "rules/protocol/MSG_ID.h"
#include <limits>

namespace server {

struct Answer : Listed<Answer> {
    using Run = Value (*)(Player& player, const Value& ask);
    Answer(MSG_ID ask, Run run) : ask(ask), run(run) {}
    const MSG_ID ask;
    const Run run;
    static std::map<MSG_ID, Run>& all();  // by request; a test puts in its own
};

// A name with a point is a part of a block: "ActivityAct.DailySign". Without a function the block is what is kept under its name.
struct Block : Listed<Block> {
    Block(const char* name, Value (*show)(Player& player) = nullptr) : name(name), show(show) {}
    const char* const name;
    Value (*const show)(Player&);
};

struct Start : Listed<Start> {  // what a new player has
    explicit Start(void (*give)(Player& player)) : give(give) {}
    void (*const give)(Player&);
};

struct Gain : Listed<Gain> {  // how he gets an award that is more than a number; false: not this one
    Gain(ECommonAwardType type, bool (*give)(Player& player, const Award& award)) : type(type), give(give) {}
    const ECommonAwardType type;
    bool (*const give)(Player&, const Award&);
};

// What moves the world by itself: a contest ends, raiders come, a morning pays. Before each request of anybody, and before each look
// at a player (Watch.h), all that has fallen due is run, the earliest first, and serverTime() is its own moment meanwhile:
//
//   static Due payday([](Player&) { return startOfDay(glance("ArenaPaid")["Day"].num() + 1); }, [](Player&) { payForPlaces(); });
//
// It runs during fights too, so it leaves alone whatever somebody is fighting for.
struct Due : Listed<Due> {
    Due(double (*when)(Player& player), void (*run)(Player& player)) : when(when), run(run) {}
    // Its next moment, passed or to come; 0: at once. It is asked all the time, so it only reads, and shared records with glance().
    // Here serverTime() is the present, so what nobody has seen can be left out.
    double (*const when)(Player&);
    void (*const run)(Player&);  // afterwards another moment is the next
};
constexpr double Never = std::numeric_limits<double>::infinity();

// Of what returns after each period: the last time that has passed, or the first if that is still to come.
double lastOf(double first, double period);
bool isNow(double when);  // for a Due of many things: whether it is run for the one that names this moment

struct Morning : Listed<Morning> {  // what each of a player's days begins with; made when he first comes on it
    explicit Morning(void (*prepare)(Player& player)) : prepare(prepare) {}
    void (*const prepare)(Player&);
};

struct Settle : Listed<Settle> {  // runs after each request: for what follows from other things
    explicit Settle(void (*run)(Player& player)) : run(run) {}
    void (*const run)(Player&);
};

}
using namespace server;  // only the server's files include this
