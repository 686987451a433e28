// Equipment: how pieces come into the bag and onto heroes, and what smiths make of them.
#include "boxes.h"
#include "heroes.h"
#include "rules/equip/holes.h"
#include "rules/equip/qoEquipTables.h"
#include "server/host/locks.h"
#include "smiths.h"
#include <algorithm>
#include <map>

// ---- What a piece is worth

// A share of a tenth reads 10 among a piece's own attributes, and 0.1 among those of its gems.
constexpr int PerCent = 100, Fraction = 1;

// Each resonant pair adds a tenth, but the fifth jumps to the whole: three pairs give 0.3, four
// give 0.4, five give 1. In appraise this is added to 1, so five pairs alone double the main
// attributes.
static double resonanceOf(const Value& holes) {
    int pairs = resonantPairs(holes);
    return pairs == 5 ? 1 : pairs * 0.1;
}

// Works out AttrInfo and FV afresh from Level, Quality, Star, CLevel and GemList and stores both
// on the piece. addEquipment reads the stored AttrInfo, not those fields, so whoever changes one
// of them must call this afterwards, as forge does.
void server::appraise(Value equip) {
    auto& item = itemOf(equip);
    double resonance = resonanceOf(equip["GemList"]), phase = 1, fv = 0;
    // Without a record for this quality the phase stays at 1, so the piece is still appraised,
    // just without a factor for its quality.
    if (auto* step = qoEquipQualityUpgradeTable.find(item.qualityUpgradeId, equip["Quality"].num())) phase = step->attrPhase;
    double factor = phase * (1 + resonance + qoEquipUpStarTable[equip["Star"].num()].addAttrRate);
    Value main = Value::list(), sub = Value::list(), gems = Value::list();
    // Builds one [type, addition, value] triple. Only percent attributes are scaled by the unit;
    // fixed ones go in as they are.
    auto add = [&](Value& list, const ItemAttr& attr, double value, int unit) {
        list.add(Value::list({attr.type, attr.addition, attr.addition == EAttrAdditionType::Percent ? value * unit : value}));
        // Percent attributes add nothing to FV, since only fixed ones are weighed here. The sum
        // runs over main, sub and gem attributes alike, because all of them pass through this
        // lambda.
        if (attr.addition == EAttrAdditionType::Fixed) fv += qoFvAttrTable[attr.type].value * value;
    };
    // Level 1 gives the bare value, as growth counts from the second level. A value of 100 that
    // grows by 5 is 150 at level 11, and 195 with a factor of 1.3.
    for (auto& attr : item.mainAttrList) add(main, attr, (attr.value + attr.grow * (equip["Level"].num() - 1)) * factor, PerCent);
    // Sub attributes grow with CLevel, which starts at 0, so there is no minus one here. The
    // factor of quality, star and resonance doesn't touch them.
    for (auto& attr : item.subAttrList) add(sub, attr, attr.value + attr.grow * equip["CLevel"].num(), PerCent);
    for (Value hole : equip["GemList"]) {
        // A TemplateId of 0 marks an open hole without a gem. It has no attributes to list.
        if (!hole["TemplateId"].flag()) continue;
        Value attrs = Value::list();
        // The unit is 1, so a gem's tenth is stored as 0.1. addEquipment has to divide by the same
        // unit that was used here.
        for (auto& attr : qoItemTable[hole["TemplateId"].num()].mainAttrList) add(attrs, attr, attr.value, Fraction);
        gems.add({{"TemplateId", hole["TemplateId"]}, {"AttrList", attrs}});
    }
    equip.set("AttrInfo", {{"MAttr", main}, {"SAttr", sub}, {"Addition", resonance}, {"GemAttr", gems}});
    equip.set("FV", int(fv));
}

// Adds the stored attributes of every worn piece and then what its suits give. Percent values are
// divided by their unit, so 10 from a piece and 0.1 from a gem both reach the bonus as 0.1.
void server::addEquipment(const Value& equipList, Bonus& bonus) {
    auto add = [&](const Value& attrs, int unit) {
        for (Value attr : attrs) {
            bool share = attr[1].num() == EAttrAdditionType::Percent;
            bonus.add(Attr{attr[0].num(), attr[1].num(), share ? attr[2].real() / unit : attr[2].real()});
        }
    };
    std::map<int, int> suits;
    for (Value slot : equipList) {
        Value info = slot["Equip"]["AttrInfo"];
        add(info["MAttr"], PerCent);
        add(info["SAttr"], PerCent);
        for (Value gem : info["GemAttr"]) add(gem["AttrList"], Fraction);
        // Counts pieces by suit, whatever slot they are in. The thresholds can only be judged
        // after the loop, when the counts are complete.
        suits[itemOf(slot["Equip"]).emboitementId]++;
    }
    for (auto [id, pieces] : suits) {
        auto& suit = qoEquipSuitTable[id];
        // The thresholds add up: three pieces bring the bonuses for two and for three, and four
        // pieces bring all three sets.
        for (auto& [needed, bonuses] : {std::pair(2, &suit.abilityTwo), {3, &suit.abilityThr}, {4, &suit.abilityFour}})
            if (pieces >= needed)
                for (auto& attr : *bonuses) bonus.add(attr);
    }
}

static Strength worn([](Player&, const Value& hero, Bonus& bonus) { addEquipment(hero["EquipList"], bonus); });

// ---- Into the bag, onto heroes

static Gain gainEquip(ECommonAwardType::Item, [](Player& player, const Award& award) {
    // Returns false before anything is counted or added when the award is no equipment, and true
    // once every piece of it is in the bag.
    if (!qoItemTable.isEquip(award.id)) return false;
    Value counters = player.own("Counters");
    // An award of several makes separate records, not one with a higher Count. The counter grows
    // before each, so every piece has its own EquipId, by which takeOff and isInBag tell it from
    // others of the same template.
    for (int i = 0; i < award.count; i++) {
        grow(counters, "Equip");
        Value equip = {
            {"EquipId", counters["Equip"]},
            {"TemplateId", award.id},
            {"Level", 1},
            {"Quality", qoItemTable[award.id].quality},
            {"Star", 0},
            {"SLucky", 0},
            {"CLevel", 0},
            {"CExp", 0},
            {"Count", 1},
            {"GemList", Value::list()}};
        // A new piece needs its AttrInfo and FV from the start, since wearing it doesn't appraise
        // it again.
        appraise(equip);
        player.list("BagEquipList").add(equip);
    }
    return true;
});

// An empty slot yields an empty Value, which exchange, takeOff and putOn accept as "no piece".
static Value wornAt(const Value& hero, int type) { return hero["EquipList"].find("EEquipType", type)["Equip"]; }
static bool isInBag(Player& player, const Value& equip) { return bool(player.list("BagEquipList").find("EquipId", equip["EquipId"])); }
// No piece fits anybody, and any piece fits the bag. Otherwise the hero's type must be among those
// that the item lists.
static bool fits(const Value& equip, const Value& hero) {
    return !equip || !hero || std::ranges::count(itemOf(equip).heroTypeList, kindOf(hero).heroType);
}

// Compares by EquipId. The bag holds the pieces themselves, while a hero holds slots with the
// piece under "Equip", hence the two ways of reaching the id. Without a piece nothing is removed.
void server::takeOff(Player& player, const Value& hero, const Value& equip) {
    Value list = hero ? hero["EquipList"] : player.list("BagEquipList");
    for (int i = 0; i < list.size(); i++)
        if (equip && (hero ? list[i]["Equip"] : list[i])["EquipId"].num() == equip["EquipId"].num()) return list.remove(i);
}

// Adds without looking whether the slot is taken. The caller has to clear it first, or the hero
// would have two entries of one type and wornAt would see only one of them.
void server::putOn(Player& player, const Value& hero, const Value& equip) {
    if (!equip) return;
    if (hero) hero["EquipList"].add({{"EEquipType", itemOf(equip).subType}, {"Equip", equip}});
    else player.list("BagEquipList").add(equip);
}

// No hero: the bag.
static bool exchange(Player& player, const Value& hero, const Value& equip, const Value& otherHero, const Value& other) {
    // Equal ids mean the same hero twice or the bag twice. All conditions are tested before the
    // first change, so false means that nothing has moved.
    if (kindOf(hero).id == kindOf(otherHero).id || !fits(equip, otherHero) || !fits(other, hero)) return false;
    // Both pieces come off before either goes on, so that no slot ever holds two. An empty piece
    // on one side turns the swap into a plain move.
    takeOff(player, hero, equip);
    takeOff(player, otherHero, other);
    putOn(player, otherHero, equip);
    putOn(player, hero, other);
    return true;
}

// A slot of a hero is known by the other piece's kind; it may be empty.
static Answer wear(MSG_ID::WS_Hero_WearEquip_Req, [](Player& player, const Value& ask) -> Value {
    // A side that isn't a hero becomes an empty Value, which stands for the bag from here on.
    auto heroOf = [&](const char* slot) {
        return ask[slot]["SlotType"].num() == EEquipSlotType::Hero ? player.hero(ask[slot]["HeroTid"].num()) : Value();
    };
    auto pieceOf = [&](const char* slot) { return ask[slot]["EquipId"].flag() ? player.equip(ask[slot]["EquipId"]) : Value(); };
    Value from = heroOf("SrcSlot"), to = heroOf("DstSlot"), piece = pieceOf("SrcSlot"), other = pieceOf("DstSlot");
    if (!piece && !other) refuse(EErrorCode::InvalidId);
    if (piece && other && itemOf(piece).subType != itemOf(other).subType) refuse(EErrorCode::ConditionNotMet);
    // One piece is enough to tell the slot: taking a piece off to the bag, or putting it into an
    // empty slot, names only one.
    int type = itemOf(piece ? piece : other).subType;
    // On a hero's side, what he really wears at this type replaces the piece that was named. If
    // the slot is empty, the piece becomes empty too.
    if (from) piece = wornAt(from, type);
    if (to) other = wornAt(to, type);
    // Picks the piece on the bag's side, if there is one. It must lie in the bag: otherwise a
    // piece worn by a third hero would be put on a second one and stay on the first.
    if (Value fromBag = !from ? piece : !to ? other : Value(); fromBag && !isInBag(player, fromBag)) refuse(EErrorCode::InvalidId);
    if (!exchange(player, from, piece, to, other)) refuse(EErrorCode::ConditionNotMet);
    return {};
});

// Each type is exchanged by itself. A pair that doesn't fit stays where it is and doesn't stop the
// others; the request is refused only when no type could be swapped.
static Answer swapAll(MSG_ID::WS_Hero_SwapEquip_Req, [](Player& player, const Value& ask) -> Value {
    constexpr EErrorCode NothingToSwap = 3037;
    Value from = player.hero(ask["SrcHero"].num()), to = player.hero(ask["DstHero"].num());
    bool swapped = false;
    // Counts through the types by number, so the values from Weapon to Magic must follow each
    // other without gaps.
    for (int type = EEquipType::Weapon; type <= EEquipType::Magic; type++) {
        Value own = wornAt(from, type), other = wornAt(to, type);
        // The right side of |= is evaluated on every turn. Written with ||, the first success
        // would keep the later types from being exchanged.
        swapped |= (own || other) && exchange(player, from, own, to, other);
    }
    if (!swapped) refuse(NothingToSwap);
    return {};
});

// ---- The forge

static Value pieceOf(Player& player, const Value& ask) { return player.equip(ask["SrcSlot"]["EquipId"]); }

// A change of a piece: all it is worth follows.
template <class Change> static Value forge(Player& player, const Value& ask, Change change) {
    Value equip = pieceOf(player, ask);
    change(equip);
    // Comes after the change, so that AttrInfo and FV follow the new fields. The changes passed in
    // needn't appraise by themselves.
    appraise(equip);
    return {};
}

// Any item of the kind will do, and the count is gathered from them in table order. For 5, with 3
// of the first and 10 of the second, it takes 3 and then 2. What is still owed after the whole
// table means that he has too few.
void server::payMaterial(Player& player, EMaterialType kind, int count) {
    for (auto& item : qoItemTable) {
        if (item.type != EItemType::Material || item.subType != kind) continue;
        int part = std::min(count, player.count({ECommonAwardType::Item, item.id}));
        player.pay({ECommonAwardType::Item, item.id, part});
        count -= part;
    }
    if (count) refuse(EErrorCode::NotEnoughItem);
}

static Answer upgrade(MSG_ID::WS_Equip_Upgrade_Req, [](Player& player, const Value& ask) {
    return forge(player, ask, [&](Value& equip) {
        int wanted = ask["ToLevel"].num();
        if (wanted > player.level()) refuse(EErrorCode::NotEnoughLevel);
        if (wanted <= equip["Level"].num()) refuse(EErrorCode::MaxLevel);
        // The price covers all steps from the present level to the wanted one. It and the count
        // reported below both need the old level, so Level is set last.
        player.pay({ECommonAwardType::Gold, 0, equipUpgradeCost(itemOf(equip).id, equip["Level"].num(), wanted)});
        player.did("EquipUpgrade", wanted - equip["Level"].num());
        equip.set("Level", wanted);
    });
});

static Award nextLevelOf(const Value& equip) {
    int level = equip["Level"].num();
    return {ECommonAwardType::Gold, 0, equipUpgradeCost(itemOf(equip).id, level, level + 1)};
}

// All that he wears, the weakest piece first, as far as the gold goes. What has become too dear for it leaves the rest to the others.
static Answer fastUpgrade(MSG_ID::WS_Hero_FastUpgradeEquip_Req, [](Player& player, const Value& ask) -> Value {
    // The Values in this list refer to the worn pieces themselves, so growing one of them below
    // changes what the hero wears.
    std::vector<Value> below;
    for (Value slot : player.hero(ask["TemplateId"].num())["EquipList"]) below.push_back(slot["Equip"]);
    for (int steps = 0;; steps++) {
        std::erase_if(below, [&](auto& equip) { return equip["Level"].num() >= player.level(); });
        // Only the first round refuses. Later, an empty list simply means that every piece has
        // reached his level.
        if (below.empty() && !steps) refuse(EErrorCode::MaxLevel);
        auto isTooDear = [&](const Value& equip) { return player.count({ECommonAwardType::Gold}) < nextLevelOf(equip).count; };
        // all_of is true for an empty list as well, so this also ends the loop when nothing is
        // left to raise, before min would be asked for the least of nothing. The first round skips
        // it and leaves a lack of gold to pay.
        if (steps && std::ranges::all_of(below, isTooDear)) return {};
        // false sorts before true, so pieces he can afford come first, and among them the lowest
        // level. With 100 gold, a level 5 piece costing 90 goes before a level 3 piece costing
        // 150.
        Value next = std::ranges::min(below, {}, [&](auto& equip) { return std::pair(isTooDear(equip), equip["Level"].num()); });
        // The price is that of the present level, so it is paid before the level grows. Prices and
        // gold are looked at again in every round.
        player.pay(nextLevelOf(next));
        grow(next, "Level");
        appraise(next);
        player.did("EquipUpgrade");
    }
});

static Answer temper(MSG_ID::WS_Equip_Cuilian_Req, [](Player& player, const Value& ask) {
    requireOpen(player, EFuncType::Cuilian);
    return forge(player, ask, [&](Value& equip) {
        auto& stone = qoItemTable[ask["ItemTid"].num()];
        if (stone.type != EItemType::Material || stone.subType != EMaterialType::EquipCuilian) refuse(EErrorCode::InvalidId);
        if (equip["Quality"].num() < EItemQuality::Purple) refuse(EErrorCode::ConditionNotMet);
        if (player.count({ECommonAwardType::Item, stone.id}) < ask["Count"].num()) refuse(EErrorCode::NotEnoughItem);
        // The piece's own Level is the limit for its CLevel, so a piece at its limit must be
        // upgraded before it can be tempered further.
        int cap = equip["Level"].num(), quality = getEquipUpgradeQuality(itemOf(equip)), used = 0;
        if (equip["CLevel"].num() >= cap) refuse(EErrorCode::MaxLevel);
        // Stones are used one at a time, and the loop stops at the limit. If 10 are offered and
        // the limit is reached with the fourth, used is 4 and only 4 are paid for below.
        for (; used < ask["Count"].num() && equip["CLevel"].num() < cap; used++) {
            auto reached =
                qoEquipCuilianUpgradeTable.getCanUpgradeLevel(equip["CLevel"].num(), equip["CExp"].num(), stone.virtualValue, quality, cap);
            equip.set("CLevel", reached.level);
            // The experience kept always stays at least one below the record for the level
            // reached. If that record says 100, a result of 130 is stored as 99.
            equip.set("CExp", std::min(reached.exp, qoEquipCuilianUpgradeTable.getRecordbyQuality(reached.level, quality) - 1));
        }
        // Gets here with nothing used when the count asked for is zero or negative.
        if (!used) refuse(EErrorCode::InvalidId);
        player.pay({ECommonAwardType::Item, stone.id, used});
        player.did("EquipCuilian", used);
    });
});

// Who fails often enough succeeds at last.
static Answer upStar(MSG_ID::WS_Equip_UpStar_Req, [](Player& player, const Value& ask) -> Value {
    constexpr int luckOfAFailure = 10;
    requireOpen(player, EFuncType::EquipUpStar);
    // Lives outside the change because forge answers with an empty Value, and the result must
    // still be told.
    bool success = false;
    forge(player, ask, [&](Value& equip) {
        int star = equip["Star"].num();
        if (equip["Quality"].num() < EItemQuality::Purple) refuse(EErrorCode::ConditionNotMet);
        // The table itself sets the highest star: there must be a record for the next one, while
        // price and chance come from the record of the present one.
        if (!qoEquipUpStarTable.find(star + 1)) refuse(EErrorCode::MaxLevel);
        auto& step = qoEquipUpStarTable[star];
        player.pay(std::vector{step.stones(), step.fee()});
        // Enough luck decides without a roll. With a luckyValue of 50, five failures bring SLucky
        // to 50 and the sixth try is certain.
        success = equip["SLucky"].num() >= step.luckyValue || luck(Value(step.rate).num() * 10);
        if (success) grow(equip, "Star");
        player.did("EquipUpStar");
        equip.set("SLucky", success ? 0 : equip["SLucky"].num() + luckOfAFailure);
    });
    return {{"Result", success ? 1 : 0}};
});

static Answer advance(MSG_ID::WS_Equip_QualityUpgrade_Req, [](Player& player, const Value& ask) {
    return forge(player, ask, [&](Value& equip) {
        auto& item = itemOf(equip);
        auto* step = qoEquipQualityUpgradeTable.find(item.qualityUpgradeId, equip["Quality"].num());
        // The missing step must be ruled out here, since the lines below read its price through
        // the pointer.
        if (!item.qualityUpgradeId || !step || equip["Quality"].num() >= EItemQuality::MaxNum) refuse(EErrorCode::MaxLevel);
        player.pay(step->item);
        player.pay({ECommonAwardType::EquipFrag, item.id, step->frag});
        grow(equip, "Quality");
        player.did("EquipQualityUpgrade");
    });
});

static Answer compose(MSG_ID::WS_Equip_Compose_Req, [](Player& player, const Value& ask) -> Value {
    int id = ask["TemplateId"].num();
    if (!qoItemTable.isEquip(id)) refuse(EErrorCode::InvalidId);
    // The price follows the quality that the item has in its table, which is also the one a new
    // piece starts with.
    auto& cost = qoEquipQualityTable[qoItemTable[id].quality];
    player.pay({{ECommonAwardType::EquipFrag, id, cost.composeFragNum}, {ECommonAwardType::Gold, 0, cost.composeGold}});
    stow(player, {{ECommonAwardType::Item, id, 1}});
    return {};
});

// ---- Holes and gems

static int anyShape() { return roll(EGemShape::Gold, EGemShape::Soli); }

static Answer openHole(MSG_ID::WS_Equip_OpenHole_Req, [](Player& player, const Value& ask) {
    requireOpen(player, EFuncType::GemSet);
    return forge(player, ask, [&](Value& equip) {
        // Holes are opened in order, and the table counts them from 1: a piece with two looks up
        // the third. No such record means that it has all it can have.
        auto* hole = qoEquipHoleTable.find(equip["GemList"].size() + 1);
        if (!hole) refuse(EErrorCode::MaxLevel);
        if (equip["Quality"].num() < EItemQuality::Blue) refuse(EErrorCode::ConditionNotMet);
        if (equip["Level"].num() < hole->lvl) refuse(EErrorCode::NotEnoughLevel);
        payMaterial(player, EMaterialType::GemOpenHole, hole->cost);
        player.did("GemHole");
        equip["GemList"].add({{"TemplateId", 0}, {"GemShape", anyShape()}});
    });
});

static void freeHole(Player& player, Value hole) {
    // The flag serves as the count, 1 for a hole with a gem and 0 for an empty one, so callers
    // needn't check first.
    player.gain({ECommonAwardType::Item, hole["TemplateId"].num(), hole["TemplateId"].flag()});
    hole.set("TemplateId", 0);
}

// He never pays for the shapes that he had. Gems that don't fit any more go back to the bag.
static Answer refreshHoles(MSG_ID::WS_Equip_RefreshHole_Req, [](Player& player, const Value& ask) {
    requireOpen(player, EFuncType::GemSet);
    return forge(player, ask, [&](Value& equip) {
        // Without this check the loop below would never end, as no hole could ever differ.
        if (!equip["GemList"].size()) refuse(EErrorCode::ConditionNotMet);
        payMaterial(player, EMaterialType::GemOpenHole, XilianCost);
        // Rolls the whole list again until at least one shape has changed. The material was paid
        // once, before the loop, however many rounds it takes.
        for (bool differs = false; !differs;)
            for (Value hole : equip["GemList"]) {
                int shape = anyShape();
                // A hole that rolls its own shape keeps its gem, since that still fits.
                if (shape == hole["GemShape"].num()) continue;
                differs = true;
                hole.set("GemShape", shape);
                freeHole(player, hole);
            }
    });
});

static Answer setGem(MSG_ID::WS_Equip_GemSet_Req, [](Player& player, const Value& ask) {
    requireOpen(player, EFuncType::GemSet);
    return forge(player, ask, [&](Value& equip) {
        // Index counts from 1. A hole that doesn't exist comes out empty and is refused below.
        Value hole = equip["GemList"][ask["Index"].num() - 1];
        auto& gem = qoItemTable[ask["GemTid"].num()];
        if (!hole || gem.type != EItemType::Gem || gem.gemShape != hole["GemShape"].num()) refuse(EErrorCode::InvalidId);
        player.pay({ECommonAwardType::Item, gem.id, 1});
        // The old gem goes back to the bag before the new id overwrites it; the other way round,
        // the new gem would be handed back and the old one lost.
        freeHole(player, hole);
        hole.set("TemplateId", gem.id);
        player.did("GemSet");
    });
});

static Answer removeGem(MSG_ID::WS_Equip_GemRemove_Req, [](Player& player, const Value& ask) {
    return forge(player, ask, [&](Value& equip) {
        Value hole = equip["GemList"][ask["Index"].num() - 1];
        if (!hole["TemplateId"].flag()) refuse(EErrorCode::InvalidId);
        freeHole(player, hole);
    });
});
