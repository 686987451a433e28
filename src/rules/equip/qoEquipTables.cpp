/*
 * Loads the tables for growing equipment and works out what upgrading costs, how far tempering exp
 * reaches and what melting gives back. Prices and exp are arrays indexed by quality, whose unread
 * entries stay 0. Melting builds on the upgrade cost, so a change to that changes the refund too.
 */
#include "qoEquipTables.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/Cells.h"
#include <algorithm>

Table<qoEquipUpgradeRecord> qoEquipUpgradeTable("config/equipUpgrade", [](Cells& c, qoEquipUpgradeRecord& r) {
    c >> r.lvl;
    for (int quality = 1; quality <= 8; quality++) c >> r.costValue[quality];
});

// Weapons and armor pay the Black column whatever their own quality; other pieces pay by theirs.
int getEquipUpgradeQuality(const qoItemRecord& item) {
    return item.subType == EEquipType::Weapon || item.subType == EEquipType::Armor ? EItemQuality::Black : item.quality;
}

int equipUpgradeCost(int item, int fromLevel, int toLevel) {
    // Nothing is read into column 0, so a quality of 0 or less costs nothing.
    int column = std::clamp<int>(getEquipUpgradeQuality(qoItemTable[item]), 0, EItemQuality::MaxNum), gold = 0;
    // A row holds the price of leaving its level, so going from 1 to 4 adds up rows 1, 2 and 3.
    for (auto& step : qoEquipUpgradeTable)
        if (step.lvl >= fromLevel && step.lvl < toLevel) gold += step.costValue[column];
    return gold;
}

EquipCuilianUpgradeTable qoEquipCuilianUpgradeTable("config/equipCuilianUpgrade", [](Cells& c, qoEquipCuilianUpgradeRecord& r) {
    c >> r.lvl;
    for (int quality = 2; quality <= 8; quality++) c >> r.exp[quality];
});

// The check also keeps the index within the array; qualities without a column need 0.
int EquipCuilianUpgradeTable::getRecordbyQuality(int level, int quality) const {
    return quality < 2 || quality > 8 ? 0 : (*this)[level].exp[quality];
}

EquipCuilianUpgradeTable::Progress
EquipCuilianUpgradeTable::getCanUpgradeLevel(int level, int held, int added, int quality, int cap) const {
    auto need = [&](int level) { return getRecordbyQuality(level, quality); };
    // Summed as long long, as two large ints could overflow. Each level reached then takes its
    // need off: with needs of 100 and 200, level 1 holding 50 and given 100 ends at level 2 with
    // 50 of 200. The climb stops at the last row of the table.
    long long exp = (long long)held + added;
    while (find(level + 1) && exp >= need(level)) exp -= need(level++);
    if (level > cap) return {cap, need(cap + 1), need(cap + 1)};
    // On the last level the bar is shown full, and exp left over is not reported.
    if (!find(level + 1)) return {level, need(level), need(level)};
    return {level, int(exp), need(level)};
}

LevelTable<qoEquipQualityUpgradeRecord>
    qoEquipQualityUpgradeTable("config/equipQualityUpgrade", [](Cells& c, qoEquipQualityUpgradeRecord& r) {
        c >> r.id >> r.quality >> r.item >> r.frag >> r.attrPhase >> r.desc;
    });
Table<qoEquipUpStarRecord> qoEquipUpStarTable("config/equipUpStar", [](Cells& c, qoEquipUpStarRecord& r) {
    c >> r.lvl >> r.rate >> r.luckyValue >> r.upStarStone >> r.gold >> r.addAttrRate;
});

Award qoEquipUpStarRecord::stones() const {
    constexpr int StarStone = 2041701;
    return {ECommonAwardType::Item, StarStone, upStarStone};
}
// Gold is told by its type alone, so the id is 0.
Award qoEquipUpStarRecord::fee() const { return {ECommonAwardType::Gold, 0, gold}; }

Table<qoEquipQualityRecord> qoEquipQualityTable("config/equipQuality", [](Cells& c, qoEquipQualityRecord& r) {
    c >> r.quality >> r.composeFragNum >> r.composeGold >> r.decomposeEquip >> r.decomposeEquipFrag >> r.exchangeExp >> r.exchangeFragExp;
});

// Gives the sell price and all the gold for upgrades since level 1, so a piece still at level 1
// adds nothing. Souls go by the quality that this piece has now.
Melted meltPiece(const Value& equip) {
    auto& item = itemOf(equip);
    return {item.sellPrice + equipUpgradeCost(item.id, 1, equip["Level"].num()),
            qoEquipQualityTable[equip["Quality"].num()].decomposeEquip};
}

// Fragments have no quality of their own, so that of their item counts.
Melted meltFragments(int item, int count) { return {0, count * qoEquipQualityTable[qoItemTable[item].quality].decomposeEquipFrag}; }
Table<qoEquipHoleRecord> qoEquipHoleTable("config/equipHole", [](Cells& c, qoEquipHoleRecord& r) { c >> r.index >> r.lvl >> r.cost; });
Table<qoEquipSuitRecord> qoEquipSuitTable("config/equipSuit", [](Cells& c, qoEquipSuitRecord& r) {
    c >> r.id >> r.name >> r.abilityTwo >> r.abilityThr >> r.abilityFour;
});
Table<qoFvAttrRecord> qoFvAttrTable("config/fvAttr", [](Cells& c, qoFvAttrRecord& r) { c >> r.attr >> r.value; });
GemsComposeTable qoGemsComposeTable("config/gemCompose", [](Cells& c, qoGemsComposeRecord& r) {
    c >> r.level >> r.templateId >> r.weight >> r.desc;
});

// Returns pointers to the table's own rows, in table order, and an empty list for a level without
// gems.
std::vector<const qoGemsComposeRecord*> GemsComposeTable::getRecordBylevel(int level) const {
    std::vector<const qoGemsComposeRecord*> gems;
    for (auto& gem : *this)
        if (gem.level == level) gems.push_back(&gem);
    return gems;
}
