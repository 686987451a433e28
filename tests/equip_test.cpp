/*
 * Checks the equipment tables by sample rows: one test carries tempering experience through the
 * levels, the other looks rows up by their keys, including a key that has no row.
 */
#include "equip/qoEquipTables.h"
#include <gtest/gtest.h>

TEST(EquipTables, TemperingFillsLevelsUpToTheCap) {
    auto after = [](int level, int held, int added, int cap) {
        auto p = qoEquipCuilianUpgradeTable.getCanUpgradeLevel(level, held, added, 2, cap);
        return std::array{p.level, p.exp, p.need};
    };
    EXPECT_EQ(after(0, 0, 25, 110), (std::array{1, 0, 25}));
    EXPECT_EQ(after(0, 0, 30, 110), (std::array{1, 5, 25}));
    // Level 1 costs 25 and the next one 25 again, so 60 would reach level 2. The cap holds it at 1
    // and cuts the remaining 35 down to the need of 25.
    EXPECT_EQ(after(0, 0, 60, 1), (std::array{1, 25, 25}));
    EXPECT_EQ(after(109, 0, 2000000000, 110), (std::array{110, 790000, 790000}));
    EXPECT_EQ(qoEquipCuilianUpgradeTable.getRecordbyQuality(30, 7), 4 * 245);
}

TEST(EquipTables, RowsStandUnderTheirKeys) {
    EXPECT_EQ(qoEquipUpgradeTable[26].costValue[7], 8000);
    EXPECT_EQ(qoEquipQualityUpgradeTable.at(0, 3).frag, 40);
    EXPECT_EQ(qoEquipQualityUpgradeTable.at(0, 3).attrPhase, 2);
    EXPECT_EQ(qoEquipQualityUpgradeTable.at(1001, 8).item[0].count, 120);
    EXPECT_EQ(qoEquipQualityUpgradeTable.find(999, 3), nullptr);
    EXPECT_EQ(qoEquipUpStarTable[7].rate, "18");
    EXPECT_EQ(qoEquipSuitTable[1403].abilityFour[1].value, 5000);
    EXPECT_EQ(qoFvAttrTable[4].value, 0.1);
    EXPECT_EQ(qoGemsComposeTable.getRecordBylevel(1).size(), 25u);
    EXPECT_EQ(qoGemsComposeTable.getRecordBylevel(2).front()->templateId, 5040311);
}
