// Technology: studied with food, level by level, as far as the player's own level allows.
#include "heroes.h"
#include "rules/tech/qoTechTable.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"

// A shape that stands at 0 puts out the red point of all shapes, and a supporter's place stays locked, though its lock names only the
// player's level.
static int firstLevel(const qoTechRecord& tech) { return tech.type == ETechType::Formation || tech.type == ETechType::Parter ? 1 : 0; }

// All that he may study: his client looks for red points among these alone.
static Value techsOf(Player& player) {
    Value list = player.list("TechList");
    if (!hasOpened(player, EFuncType::Tech)) return list;
    for (auto& tech : qoTechTable) {
        if (player.level() < tech.needLevel(0)) continue;
        if (Value entry = list.find("TechId", tech.id); !entry) list.add({{"TechId", tech.id}, {"Level", firstLevel(tech)}});
        else if (entry["Level"].num() < firstLevel(tech)) entry.set("Level", firstLevel(tech));  // of older worlds
    }
    return list;
}

static Value show(Player& player) { return {{"TechList", techsOf(player)}}; }

static Block block("TechList", techsOf);
static Answer told(MSG_ID::WS_Tech_GetData_Req, [](Player& player, const Value&) { return show(player); });
static Watch watched({.fetch = MSG_ID::WS_Tech_GetData_Req, .block = "TechList", .toldBy = {"WS_Tech_"}, .pace = Watch::Promptly});

static Value study(Player& player, const Value& ask, bool fast) {
    requireOpen(player, EFuncType::Tech);
    auto* tech = qoTechTable.find(ask["TechId"].num());
    if (!tech) refuse(EErrorCode::InvalidId);
    Value entry = techsOf(player).find("TechId", tech->id);
    int level = entry["Level"].num();
    if (level >= tech->maxLvl) refuse(EErrorCode::MaxLevel);
    if (player.level() < tech->needLevel(level)) refuse(EErrorCode::NotEnoughLevel);
    qoTechRecord::Leap leap{tech->getTechUpgradeCost(level), level + 1};
    if (int food = player.count({ECommonAwardType::Food}); fast && food >= leap.cost)
        leap = tech->getTechMaxUpgradeCost(level, player.level(), food);
    player.pay({ECommonAwardType::Food, 0, leap.cost});
    entry.set("Level", leap.level);
    player.did("TechUpgrade", leap.level - level);
    return show(player);
}

static Answer once(MSG_ID::WS_Tech_Upgrade_Req, [](Player& player, const Value& ask) { return study(player, ask, false); });
static Answer asFarAsItGoes(MSG_ID::WS_Tech_FastUpgrade_Req, [](Player& player, const Value& ask) { return study(player, ask, true); });

static Strength learned{[](Player& player, const Value&, Bonus& bonus) {
    for (Value entry : player.data["TechList"])
        if (auto& tech = qoTechTable[entry["TechId"].num()]; tech.type == ETechType::Hero)
            bonus.add(tech.attr1.type, tech.attr1.at(entry["Level"].num()));
}};
