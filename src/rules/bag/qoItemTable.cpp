/*
 * Loads the items and the contents of boxes, and answers questions about them. The lists of items
 * all come from select, which walks the whole table and collects pointers to its rows; materials
 * adds the sorting. The texts for attributes are made here too.
 */
#include "qoItemTable.h"
#include "attributes.h"
#include "base/Value.h"
#include "rules/common/Cells.h"
#include <algorithm>

// The order of the fields is that of the values in a cell, for the lists of attributes and parts
// in the item rows.
static void read(Cells& c, ItemAttr& a) { c >> a.type >> a.addition >> a.value >> a.grow; }
static void read(Cells& c, ItemPart& p) { c >> p.itemId >> p.roundNum; }

ItemTable qoItemTable("config/item", [](Cells& c, qoItemRecord& r) {
    c >> r.id >> r.name >> r.description >> r.icon >> r.quality >> r.type >> r.subType >> r.mainAttrList >> r.subAttrList >> r.gemShape >>
        r.box >> r.key >> r.qualityUpgradeId >> r.emboitementId >> r.itemCompose >> r.virtualValue >> r.fv >> r.sellPrice >> r.preShow >>
        r.gmShow >> r.heroTypeList >> r.canSell;
});

ItemBoxTable qoItemBoxTable("config/itemBox", [](Cells& c, qoItemBoxRecord& r) {
    c >> r.id >> r.awardType >> r.templateId >> r.count >> r.weight >> r.isNotify >> r.bPreview;
});

int ItemTable::getItemType(int id) const {
    // find tells an unknown id from a real row, so that -1 can be returned for it.
    auto* item = find(id);
    return item ? item->type : -1;
}
int ItemTable::getItemQuality(int id) const {
    auto* item = find(id);
    return item ? item->quality : -1;
}

bool ItemTable::IsConsumItem(int id) const {
    int type = getItemType(id);
    return type == EItemType::Material || type == EItemType::Box || type == EItemType::Key || type == EItemType::Gem;
}

// Keeps the order of the table. The pointers lead to the table's own rows, so callers must not
// free them.
template <class Fits> static ItemRecords select(Fits fits) {
    ItemRecords found;
    for (auto& item : qoItemTable)
        if (fits(item)) found.push_back(&item);
    return found;
}

ItemRecords ItemTable::getNeedShowEquipList(EEquipType slot, EHeroType wearer) const {
    auto found = select([&](auto& item) {
        // subType means a slot only for equipment, hence the check of the type. A piece with an
        // empty heroTypeList fits nobody.
        return item.preShow && item.type == EItemType::Equip && item.subType == slot && std::ranges::count(item.heroTypeList, int(wearer));
    });
    // Ascending, and stable so that pieces of equal quality keep the order of the table.
    std::ranges::stable_sort(found, {}, &qoItemRecord::quality);
    return found;
}

// Suit 0 would match every piece that belongs to none.
ItemRecords ItemTable::getSuitList(int suit) const {
    return select([&](auto& item) { return item.type == EItemType::Equip && item.emboitementId == suit; });
}

// order names the field to sort by, lowest first: quality for some kinds, virtualValue for those
// that are measured by what they give.
static ItemRecords materials(int kind, int qoItemRecord::*order) {
    auto found = select([&](auto& item) { return item.type == EItemType::Material && item.subType == kind; });
    std::ranges::stable_sort(found, {}, order);
    return found;
}
ItemRecords ItemTable::getEquipLevelUpItems() const { return materials(EMaterialType::EquipCuilian, &qoItemRecord::quality); }
ItemRecords ItemTable::getHeroLevelUpItems() const { return materials(EMaterialType::HeroExpPill, &qoItemRecord::virtualValue); }
ItemRecords ItemTable::getGodLevelUpItems() const { return materials(EMaterialType::GodLevel, &qoItemRecord::virtualValue); }
ItemRecords ItemTable::getGodStarUpItems() const { return materials(EMaterialType::GodStar, &qoItemRecord::virtualValue); }
ItemRecords ItemTable::getGodSkillUpItems() const { return materials(EMaterialType::GodSkill, &qoItemRecord::virtualValue); }

// As materials sorts upwards, this is the row of the lowest quality, or null if there is no such
// material.
static const qoItemRecord* firstOf(const ItemRecords& found) { return found.empty() ? nullptr : found[0]; }
const qoItemRecord* ItemTable::getHeroXilianItems() const { return firstOf(materials(EMaterialType::HeroXilian, &qoItemRecord::quality)); }
const qoItemRecord* ItemTable::getHeroTupoItems() const { return firstOf(materials(EMaterialType::HeroTupo, &qoItemRecord::quality)); }

const qoItemRecord& itemOf(const Value& entry) { return qoItemTable[entry["TemplateId"].num()]; }

// Returns the bag's entry, not the item's row, and stops at the first that fits.
Value ItemTable::getMagnifierInfo(const Value& bag) const {
    for (Value entry : bag) {
        auto& item = itemOf(entry);
        if (item.type == EItemType::Material && item.subType == EMaterialType::Magnifier) return entry;
    }
    return {};
}

// Rows of one set share an id, so the whole table is searched; an unknown set gives an empty list.
std::vector<const qoItemBoxRecord*> ItemBoxTable::getRecord(int boxSet) const {
    std::vector<const qoItemBoxRecord*> content;
    for (auto& row : *this)
        if (row.id == boxSet) content.push_back(&row);
    return content;
}

const char* getItemPropStr(int attrType) {
    // Indexed by attribute type, so the order must follow EAttrType. A new type needs its name
    // here before MaxNum grows, or the lookup would run past the end.
    static constexpr const char* names[] = {
        "无", "力量", "智力", "体力", "血量", "物攻", "物防", "法攻", "法防", "暴击", "韧性", "命中", "闪避", "增伤", "减伤"};
    return names[attrType < 1 || attrType > EAttrType::MaxNum ? 0 : attrType];
}

std::string calEquipSuit(const std::vector<Attr>& bonus) {
    std::string text;
    // The space comes before each attribute, so the text begins with one, and no bonus gives an
    // empty text. A percentage is stored as a fraction: 0.05 becomes 5%.
    for (auto& attr : bonus) text += " " + attrText(attr, "+");
    return text;
}
