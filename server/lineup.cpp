// The line-up: who stands where.
#include "heroes.h"
#include <algorithm>

static Value formation(Player& player) {
    Value own = player.own("Formation");
    // Stored in the player's own data when it is missing, so whoever gets the line-up from here
    // can index all twelve cells.
    if (!own["Layout"]) own.set("Layout", Value::list({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    return own;
}

static Start first{[](Player& player) { player.own("Formation").set("Layout", Value::list({0, firstHero, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0})); }};

void server::weighFormation(Player& player) {
    // Only adds up the FV already in the heroes, so theirs must be worked out before this is
    // called.
    Value own = formation(player);
    int fv = 0;
    // The last three cells aren't weighed, and a 0 stands for nobody.
    for (int cell = 0; cell < 9; cell++)
        for (Value hero : player.data["HeroList"])
            if (infoOf(hero)["TemplateId"].num() == own["Layout"][cell].num()) fv += infoOf(hero)["FV"].num();
    own.set("FV", fv);
    own.set("BestFV", std::max(fv, own["BestFV"].num()));
}

static Block block{"Formation", formation};
static Answer told{MSG_ID::WS_SyncData_Formation_Req, [](Player& player, const Value&) -> Value { return {{"Formation", formation(player)}, {"GodInfo", player.show("GodInfo")}}; }};
