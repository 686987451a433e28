// The claw machine: a coin a grab. A doll that doesn't slip from the claw gives fragments of its hero, and others take their places.
#include "server/heroes/heroes.h"
#include "server/host/weights.h"

using Type = ECommonAwardType;
static constexpr int dolls = 9, fragments = 5, holdsPerMille = 600;
static constexpr int heroes[] = {1005, 1006, 1007, 1009, 1011, 2003, 2005, 2007, 2011, 2012, 3002, 3004, 3007, 3014, 4004, 4008};

static Value drawDolls() {
    Value list = Value::list();
    // Heroes are taken out as they are drawn, so none hangs there twice. There must be at least
    // eight, one for each place but the empty one.
    std::vector<int> left(std::begin(heroes), std::end(heroes));
    // One place of the nine holds no doll. It gets index 0 and hero 0, and a grab at it costs a
    // coin and never wins.
    int bomb = roll(1, dolls);
    for (int place = 1; place <= dolls; place++) {
        int hero = place == bomb ? 0 : takeAny(left);
        list.add({{"Index", hero ? place : 0}, {"Item", {{"Type", Type::HeroFrag}, {"Id", hero}, {"Count", hero ? fragments : 0}}}});
    }
    return list;
}

static Value machine(Player& player) {
    // Filled at the first look and then kept, with coins and dolls, from one day to the next.
    if (!player.data["Dolls"]) player.data.set("Dolls", {{"DollsCount", 0}, {"ItemList", drawDolls()}});
    return player.data["Dolls"];
}

static Answer info(MSG_ID::WS_Dolls_GetInfo_Req, [](Player& player, const Value&) -> Value { return {{"DollsInfo", machine(player)}}; });

static Answer putCoin(MSG_ID::WS_Dolls_PutCoin_Req, [](Player& player, const Value& ask) -> Value {
    int coins = ask["Count"].num();
    if (coins < 1) refuse(EErrorCode::ConditionNotMet);
    player.pay({Type::DollsMoney, 0, coins});
    grow(machine(player), "DollsCount", coins);
    return {{"DollsInfo", machine(player)}};
});

static Answer grab(MSG_ID::WS_Dolls_Grab_Req, [](Player& player, const Value& ask) -> Value {
    Value own = machine(player), doll = own["ItemList"].find("Index", ask["Index"].num());
    if (!doll) refuse(EErrorCode::InvalidId);
    if (own["DollsCount"].num() < 1) refuse(EErrorCode::NotEnoughCount);
    // The coin is gone whether the doll holds or not.
    grow(own, "DollsCount", -1);
    player.did("Dolls");
    // A doll holds 600 times in a thousand.
    bool won = doll["Index"].num() > 0 && luck(holdsPerMille);
    if (won) {
        player.gain({Type::HeroFrag, doll["Item"]["Id"].num(), fragments});
        // Only a win changes the dolls; after a slip the same ones hang there for the next try.
        own.set("ItemList", drawDolls());
    }
    return {{"DollsInfo", own}, {"Result", int(won)}};
});
