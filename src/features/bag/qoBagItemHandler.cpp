/*
 * Answers what the player holds by pairing the entries of one shared roster with their table
 * records. Lists and counts by type go through select, which walks the whole roster, and the
 * callers then sort or add up; counts by id look up a single entry. Nothing is cached, so each
 * call sees the roster as it is at that moment. Smelting is the exception in its source: it reads
 * the equipment list in g_GameData.
 */
#include "qoBagItemHandler.h"
#include "client/player/Roster.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/player/qoSetHandler.h"
#include "client/player/qoTimeHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "rules/bag/qoItemTable.h"
#include "rules/bag/shelfLife.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/fashion.h"
#include <algorithm>
#include <tuple>

Handler<qoBagItemHandler> kBagItemHandler;
// Entries are looked up by TemplateId, the key that the lambda reads, so find takes an item's id
// and not a position.
static Roster items{
    "BagItem", "BagItemList", [](const Value& item) { return item["TemplateId"]; }, Event_Update_BagItem, ERedPointType::Bag};

// An entry whose record has id 0 is dropped before fits is asked, so the conditions need not deal
// with it. The result keeps the order of the roster.
template <class Fits> static std::vector<Value> select(Fits fits) {
    std::vector<Value> found;
    for (Value entry : items.list())
        if (auto& item = itemOf(entry); item.id && fits(item)) found.push_back(entry);
    return found;
}

static int countOf(const std::vector<Value>& entries) {
    int count = 0;
    for (auto& entry : entries) count += entry["Count"].num();
    return count;
}

int qoBagItemHandler::getItemCount(EItemType type, int subType) const {
    return countOf(select([&](auto& item) { return item.type == type && (!subType || item.subType == subType); }));
}

int qoBagItemHandler::getItemCountByTemplateId(int item) const { return items.find(item)["Count"].num(); }

// For 5 pieces whose time is over this gives 0, while getItemCountByTemplateId still gives 5.
int qoBagItemHandler::getFreshCount(int item) const {
    Value entry = items.find(item);
    return hasExpired(entry, kTimeHandler->getServerTime()) ? 0 : entry["Count"].num();
}

std::vector<Value> qoBagItemHandler::getItemListBySubType(EItemType type, int subType) const {
    return select([&](auto& item) { return item.type == type && item.subType == subType; });
}

// ---- The bag's tabs

bool qoBagItemHandler::isVisibleByBagItemType(EItemType type, EItemTab tab) {
    switch (tab) {
    case EItemTab::Consumables: return type == EItemType::Material;
    case EItemTab::Gemstone: return type == EItemType::Gem;
    case EItemTab::GiftBag: return type == EItemType::Box || type == EItemType::Key;
    case EItemTab::Fashion: return type == EItemType::Fashion;
    }
    // Reached by tabs without a case above: All takes every type, any other takes none.
    return tab == EItemTab::All;
}

std::vector<Value> qoBagItemHandler::getBagByType(EItemTab tab) const {
    auto entries = select([&](auto& item) { return isVisibleByBagItemType(item.type, tab); });
    if (tab == EItemTab::Gemstone)
        std::ranges::stable_sort(entries, {}, [](const Value& entry) {
            auto& gem = itemOf(entry);
            // Negated to put the highest first in an ascending sort: subType 5 becomes -5 and
            // precedes -3. Equal subTypes go by fv, also the highest first.
            return std::tuple(-gem.subType, -gem.fv);
        });
    else
        std::ranges::stable_sort(entries, {}, [](const Value& entry) {
            auto& item = itemOf(entry);
            // Types ascend, then subType and quality descend within a type, and the id settles
            // what is left.
            return std::tuple(item.type, -item.subType, -item.quality, item.id);
        });
    return entries;
}

// ---- What can be done with it

std::vector<Value> qoBagItemHandler::getExpiredItems() const {
    std::vector<Value> over;
    for (Value entry : items.list())
        if (hasExpired(entry, kTimeHandler->getServerTime())) over.push_back(entry);
    return over;
}

// One box that can be opened now is enough: it either needs no key or at least one of its keys is
// held.
bool qoBagItemHandler::hasBox() const {
    return !select([&](auto& item) {
                return item.type == EItemType::Box && (item.key <= 0 || getItemCountByTemplateId(item.key) > 0);
            }).empty();
}

bool qoBagItemHandler::hasFashion() const {
    auto wearable = [](auto& item) {
        // The type is tested first, so virtualValue is looked up as a fashion only for fashions.
        return item.type == EItemType::Fashion && kHeroHandler->hasHeroByTemplateId(qoFashionTable[item.virtualValue].heroTid);
    };
    return !select(wearable).empty();
}

bool qoBagItemHandler::getItemCanCompose(int item) const {
    auto& recipe = qoItemTable[item].itemCompose;
    // An empty recipe has to be refused by itself, because all_of is true for an empty list.
    return !recipe.empty() &&
           std::ranges::all_of(recipe, [&](auto& part) { return getItemCountByTemplateId(part.itemId) >= part.roundNum; });
}

// ---- Gems

std::vector<Value> qoBagItemHandler::getComposeGems() const {
    // A gem's subType serves as its level. Gems whose level has no record in the compose table are
    // left out.
    auto gems =
        select([](auto& item) { return item.type == EItemType::Gem && !qoGemsComposeTable.getRecordBylevel(item.subType).empty(); });
    std::ranges::stable_sort(gems, {}, [](const Value& gem) { return itemOf(gem).subType; });
    return gems;
}

std::vector<Value> qoBagItemHandler::getGemsAtType(EGemShape shape) const {
    auto gems = select([&](auto& item) { return item.type == EItemType::Gem && item.gemShape == shape; });
    // Levels descend and ids ascend within a level: (-5, 12), (-5, 20), (-4, 3).
    std::ranges::stable_sort(gems, {}, [](const Value& gem) { return std::pair(-itemOf(gem).subType, itemOf(gem).id); });
    return gems;
}

// Level 0 would count the gems of all levels, since getItemCount takes subType 0 as no
// restriction.
int qoBagItemHandler::getGemsCountByLevel(int level) const { return getItemCount(EItemType::Gem, level); }

// ---- Smelting

bool qoBagItemHandler::autoAddRule(const Value& equip) {
    // Below Green no setting is asked; from Green on the player's setting for that quality
    // decides.
    auto allowed = [](int quality) { return quality < EItemQuality::Green || kSetHandler->getDecomposeQuality(quality); };
    return allowed(itemOf(equip).quality) && allowed(equip["Quality"].num());  // it may have been advanced since it was made
}

// An exceptEquipId of 0 leaves nothing out. The lowest quality comes first, and equal ones keep
// their order in the list.
std::vector<Value> qoBagItemHandler::getEquipDecomposeList(Uid exceptEquipId) const {
    std::vector<Value> pieces;
    for (Value equip : g_GameData["BagEquipList"])
        if (autoAddRule(equip) && (!exceptEquipId || equip["EquipId"].whole() != exceptEquipId)) pieces.push_back(equip);
    std::ranges::stable_sort(pieces, {}, [](const Value& equip) { return equip["Quality"].num(); });
    return pieces;
}

// Defined below kBagItemHandler and items, so both are constructed before it.
static RedPoint thingsToOpen(ERedPointType::Bag, [] { return kBagItemHandler->hasBox() || kBagItemHandler->hasFashion(); });
