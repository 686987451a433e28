// What there is to own: a row for every item and every piece of equipment, by template id; and what boxes may hold.
//
//   name->show(qoItemTable[id].name);
#pragma once
#include "base/Value.h"
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <string>

struct ItemAttr : Attr {  // by level of the piece
    double grow = 0;
};
struct ItemPart {  // of a box: a set and the draws from it; of a recipe: an item and how many
    int itemId = 0, roundNum = 0;
};

struct qoItemRecord {
    int id = 0;
    std::string name, description, icon;
    int quality = 0, type = 0, subType = 0;  // subType: an EMaterialType, EGemType, EEquipType or EBoxType
    std::vector<ItemAttr> mainAttrList, subAttrList;
    int gemShape = 0;
    std::vector<ItemPart> box;
    int key = 0;                                  // the item that opens the box, 0: none
    int qualityUpgradeId = 0, emboitementId = 0;  // rows of the equipment's tables; emboitementId: its suit
    std::vector<ItemPart> itemCompose;
    int virtualValue = 0;  // the experience or the skill points that it gives; the fashion that it is
    int fv = 0, sellPrice = 0;
    bool preShow = false;  // shown before the player has it
    bool gmShow = false;
    std::vector<int> heroTypeList;  // who may wear it
    bool canSell = false;           // beware: set for what may not be sold
};

using ItemRecords = std::vector<const qoItemRecord*>;

struct ItemTable : Table<qoItemRecord> {
    using Table::Table;
    int getItemType(int id) const;  // -1 for an unknown item
    int getItemQuality(int id) const;
    bool isEquip(int id) const { return getItemType(id) == EItemType::Equip; }
    bool IsConsumItem(int id) const;  // a material, box, key or gem
    bool isItemCanSell(int id) const { return !(*this)[id].canSell; }

    ItemRecords getNeedShowEquipList(EEquipType slot, EHeroType wearer) const;  // the best last
    ItemRecords getSuitList(int suit) const;
    ItemRecords getEquipLevelUpItems() const;  // materials, the weakest first
    ItemRecords getHeroLevelUpItems() const;
    ItemRecords getGodLevelUpItems() const;
    ItemRecords getGodStarUpItems() const;
    ItemRecords getGodSkillUpItems() const;
    const qoItemRecord* getHeroXilianItems() const;
    const qoItemRecord* getHeroTupoItems() const;
    Value getMagnifierInfo(const Value& bag) const;  // the treasure map among its entries, or none
};
extern ItemTable qoItemTable;
const qoItemRecord& itemOf(const Value& entry);  // of anything with a TemplateId; an empty one for none

struct qoItemBoxRecord {
    int id = 0, awardType = 0, templateId = 0, count = 0, weight = 0;
    bool isNotify = false, bPreview = false;
};
struct ItemBoxTable : ListTable<qoItemBoxRecord> {
    using ListTable::ListTable;
    std::vector<const qoItemBoxRecord*> getRecord(int boxSet) const;
};
extern ItemBoxTable qoItemBoxTable;

const char* getItemPropStr(int attrType);                  // "物攻"; "无" for none
std::string calEquipSuit(const std::vector<Attr>& bonus);  // " 物攻+300 血量+5%"
