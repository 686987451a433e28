// What is melted comes back in another form: equipment, gems, fragments.
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/hero/souls.h"
#include "server/host/locks.h"
#include "server/host/weights.h"
#include "smiths.h"
#include <algorithm>

// ---- Equipment: soul, and all the gold and gems that were put into it

static void melt(Player& player, const Value& equipId) {
    Value equip = player.list("BagEquipList").find("EquipId", equipId);
    if (!equip) refuse(EErrorCode::InvalidId);
    // The worth is reckoned and the gems are read while the piece is still whole; takeOff comes
    // after both.
    Melted melted = meltPiece(equip);
    player.gain({{ECommonAwardType::Gold, 0, melted.gold}, {ECommonAwardType::EquipSoul, 0, melted.soul}});
    // The flag serves as the count: 1 for a hole with a gem, 0 for an empty one.
    for (Value hole : equip["GemList"]) player.gain({ECommonAwardType::Item, hole["TemplateId"].num(), hole["TemplateId"].flag()});
    takeOff(player, {}, equip);
    player.did("EquipDecompose");
}

static Answer smelt(MSG_ID::WS_Equip_Decompose_Req, [](Player& player, const Value& ask) -> Value {
    requireOpen(player, EFuncType::Smelt);
    for (Value id : ask["EquipList"]) melt(player, id);
    for (Value frag : ask["FragList"]) {
        int id = frag[0].num(), count = frag[1].num();
        // Counts come from the request. Below 1 there is nothing to melt, and a negative one would
        // turn the payment round.
        if (count < 1) refuse(EErrorCode::InvalidId);
        player.pay({ECommonAwardType::EquipFrag, id, count});
        player.gain({ECommonAwardType::EquipSoul, 0, meltFragments(id, count).soul});
        player.did("EquipDecompose");
    }
    return {};
});

static Answer resolve(MSG_ID::WS_Equip_ConfirmResolve_Req, [](Player& player, const Value& ask) -> Value {
    melt(player, ask["EquipId"]);
    return Value();
});

static Answer smeltHeroes(MSG_ID::WS_HeroFrag_Decompose_Req, [](Player& player, const Value& ask) -> Value {
    requireOpen(player, EFuncType::Smelt);
    for (Value frag : ask["FragList"]) {
        int id = frag[0].num(), count = frag[1].num();
        if (count < 1) refuse(EErrorCode::InvalidId);
        player.pay({ECommonAwardType::HeroFrag, id, count});
        // If the hero's rarity gives 10 soul for a fragment, 4 fragments bring 40.
        player.gain({ECommonAwardType::Soul, 0, count * qoHeroFragTable.getHunyunNum(qoHeroTable.getHeroRarity(id))});
    }
    return {};
});

// ---- Gems: five of a level are one of the next, in a shape that one of them had

static int levelOf(int gem) { return qoItemTable[gem].type == EItemType::Gem ? qoItemTable[gem].subType : 0; }

static void synthesize(Player& player, const std::vector<int>& gems) {
    auto possible = qoGemsComposeTable.getRecordBylevel(levelOf(gems.at(0)));
    // Keeps the results whose shape at least one of the gems has. Four gems of one shape and one
    // of another leave both possible, and the draw goes by the table's weights, not by four to
    // one.
    std::erase_if(possible, [&](auto* row) {
        return std::ranges::none_of(gems, [&](int gem) { return qoItemTable[gem].gemShape == qoItemTable[row->templateId].gemShape; });
    });
    if (possible.empty()) refuse(EErrorCode::MaxLevel);
    for (int gem : gems) {
        // The first gem sets the level for all. Paying one by one makes a gem that is named twice
        // cost two.
        if (levelOf(gem) != levelOf(gems[0])) refuse(EErrorCode::InvalidId);
        player.pay({ECommonAwardType::Item, gem, 1});
    }
    player.did("GemCompose");
    player.gain({ECommonAwardType::Item, drawByWeight(possible).templateId, 1});
}

static Answer composeGems(MSG_ID::WS_Bag_GemCompose_Req, [](Player& player, const Value& ask) -> Value {
    requireOpen(player, EFuncType::Smelt);
    std::vector<int> gems;
    for (Value gem : ask["ItemList"]) gems.push_back(gem.num());
    if (gems.size() != 5) refuse(EErrorCode::InvalidId);
    synthesize(player, gems);
    return {};
});

static Answer composeAllGems(MSG_ID::WS_Bag_FastGemCompose_Req, [](Player& player, const Value& ask) -> Value {
    requireOpen(player, EFuncType::Smelt);
    if (player.vip() < 7) refuse(EErrorCode::NotEnoughVipLevel);
    int made = 0;
    // ToLevel is the last level that is used up, so the results can be one level above it.
    for (int level = EGemType::Level1; level <= std::min<int>(ask["ToLevel"].num(), EGemType::Level4); level++) {
        std::vector<int> gems;
        // Gathered anew for each level, so gems just made are used as well: 25 of level 1 become 5
        // of level 2 and then 1 of level 3. The ids are copied first, as synthesize changes the
        // bag.
        for (Value held : player.data["BagItemList"])
            if (levelOf(held["TemplateId"].num()) == level) gems.insert(gems.end(), held["Count"].num(), held["TemplateId"].num());
        // Works in groups of five: of 7 gems 5 are used and 2 stay.
        for (size_t i = 0; i + 5 <= gems.size(); i += 5, made++) synthesize(player, {gems.begin() + i, gems.begin() + i + 5});
    }
    if (!made) refuse(EErrorCode::NotEnoughItem);
    return {};
});
