// A legion's blessings. One that has run out begins again at its first level.
#include "legionHall.h"
#include "server/host/weights.h"
#include "server/people/duels.h"
#include <algorithm>
#include <cmath>

using Type = ECommonAwardType;
using Tech = ELegionTechType;

// A blessing counts only while its end lies ahead. One that has run out keeps its stored level but
// reads as 0 here, so nobody has to clear it, and the next purchase starts again at level 1.
static int blessLevel(const Legion& legion, int attribute) {
    Value blessing = legion.data["Blessings"].find("AttrType", attribute);
    return blessing["EndTm"].real() > serverTime() ? blessing["Level"].num() : 0;
}
// Rounds because the product can land just under a whole number: in doubles, 0.29 * 100 is
// 28.999..., which a plain cast would turn into 28.
static int perCentOf(int level) { return int(std::lround(qoLegionBlessTable[level].addition * 100)); }

Value server::blessingListOf(const Legion& legion) {
    Value list = Value::list();
    int highest = int(qoLegionBlessTable.end() - qoLegionBlessTable.begin());
    for (int attribute = EAttrType::HP; attribute <= EAttrType::MagicDefend; attribute++) {
        int level = blessLevel(legion, attribute);
        // At the top there is no further row, so the cost and VIP level shown are those of the top
        // level itself.
        auto& next = qoLegionBlessTable[std::min(level + 1, highest)];
        list.add({{"AttrType", attribute},
                  {"Level", level},
                  {"MaxLevel", highest},
                  {"Addition", perCentOf(level)},
                  {"Cost", next.cost},
                  {"VipLevel", next.vipLvl},
                  {"EndTm", legion.data["Blessings"].find("AttrType", attribute)["EndTm"].real()}});
    }
    return list;
}

// Takes no payment and checks no VIP level: that is up to the caller. The member serves only as
// the name in the log.
void server::bless(const Legion& legion, int member, int attribute) {
    // Chosen before anything is written, since the level depends on the old end: with a new end
    // set first, a lapsed blessing would count at its old level again.
    auto& next = qoLegionBlessTable[blessLevel(legion, attribute) + 1];
    if (!next.level) return;  // it stands at the top
    Value all = legion.data["Blessings"];
    if (!all.find("AttrType", attribute)) all.add({{"AttrType", attribute}});
    Value blessing = all.find("AttrType", attribute);
    blessing.set("Level", next.level);
    // Time left is kept: with 5 hours to go, a level that lasts 24 ends 29 hours from now; after a
    // lapse it ends 24 hours from now.
    blessing.set("EndTm", std::max(blessing["EndTm"].real(), serverTime()) + next.expire * Hour);
    keepNewest(legion.data, "BlessLog",
               {{"AttrType", attribute}, {"RoleName", memberName(member)}, {"Cost", next.cost}, {"Addition", perCentOf(next.level)}},
               LogLength);
}

// Raises one random attribute by at most one level, in the name of a random person whose VIP level
// would allow the purchase. If nobody qualifies, nothing happens.
void server::pray(const Legion& legion) {
    if (!hasOpened(legion, Tech::Bless)) return;
    int attribute = roll(EAttrType::HP, EAttrType::MagicDefend), rank = qoLegionBlessTable[blessLevel(legion, attribute) + 1].vipLvl;
    std::vector<int> devout = peopleOf(legion);
    std::erase_if(devout, [rank](int person) { return summaryOf(person)["VipLevel"].num() < rank; });
    if (!devout.empty()) bless(legion, anyOf(devout), attribute);
}

// Gives the raw additions, indexed by attribute, not the rounded per cents that the list shows.
HeroAttributes server::blessingsOf(int member) {
    HeroAttributes shares{};
    Legion legion = legionOf(member);
    for (Value blessing : legion.data["Blessings"]) {
        int attribute = blessing["AttrType"].num();
        shares.at(attribute) = qoLegionBlessTable[blessLevel(legion, attribute)].addition;
    }
    return shares;
}

static Strength blessed(
    [](Player& player, const Value&, Bonus& bonus) {
        HeroAttributes shares = blessingsOf(player.id());
        // Adds to what the bonus already holds instead of replacing it.
        for (size_t type = 0; type < shares.size(); type++) bonus.shares[type] += shares[type];
    },
    Presence::AtHome);

static Answer seeBless(MSG_ID::WS_LegionGame_GetBless_Req, [](Player& player, const Value&) -> Value {
    return {{"LegionBless", blessingListOf(homeOf(player))}};
});
static Answer blessLog(MSG_ID::WS_LegionGame_GetBlessLog_Req, [](Player& player, const Value&) -> Value {
    return {{"LogList", homeOf(player).data["BlessLog"]}};
});

static Answer buyBless(MSG_ID::WS_LegionGame_BuyBless_Req, [](Player& player, const Value& ask) -> Value {
    Legion legion = homeOf(player, Tech::Bless);
    int attribute = ask["AttrType"].num();
    // The number comes from the player's request, and bless would add an entry for whatever
    // attribute it is given.
    if (attribute < EAttrType::HP || attribute > EAttrType::MagicDefend) refuse(EErrorCode::InvalidId);
    // Here a missing row gives null, so the top level is refused before payment.
    auto* next = qoLegionBlessTable.find(blessLevel(legion, attribute) + 1);
    if (!next) refuse(EErrorCode::MaxLevel);
    if (player.vip() < next->vipLvl) refuse(EErrorCode::NotEnoughVipLevel);
    player.pay({Type::Diamond, 0, next->cost});
    player.did("LegionBless");
    bless(legion, player.id(), attribute);
    tellMembers(legion, MSG_ID::WS_LegionGame_GetBless_Req, player.id());
    return {{"LegionBless", blessingListOf(legion)}};
});
