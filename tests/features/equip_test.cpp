/*
 * Checks the rules for equipment on the client's side: the tables, the handlers that sort and
 * judge pieces, and the requests sent to the server. The table tests need no game. Those on Smithy
 * run on a small hand-written g_GameData, which the handlers read directly, so adding an item
 * there is enough to change their answer. One test uses Served instead, because it compares the
 * client's forecast with a piece that the server has really made.
 */
#include "features/equip/msg_Equip.h"
#include "features/equip/qoBagEquipHandler.h"
#include "features/equip/qoEquipFragHandler.h"
#include "rules/equip/qoEquipTables.h"
#include "support/game.h"
#include "support/server.h"

TEST(EquipTables, TemperingFillsLevelsUpToTheCap) {
    auto after = [](int level, int held, int added, int cap) {
        auto p = qoEquipCuilianUpgradeTable.getCanUpgradeLevel(level, held, added, 2, cap);
        return std::array{p.level, p.exp, p.need};
    };
    EXPECT_EQ(after(0, 0, 25, 110), (std::array{1, 0, 25}));
    EXPECT_EQ(after(0, 0, 30, 110), (std::array{1, 5, 25}));
    // Level 1 takes 25 of the 60 and is the cap here. Of the remaining 35 only 25 are kept, as the
    // store can't hold more than the next level would need.
    EXPECT_EQ(after(0, 0, 60, 1), (std::array{1, 25, 25}));
    // Close to the largest int, so a sum that isn't cut off in time would show. At the cap the
    // store again stops at the need, 790000.
    EXPECT_EQ(after(109, 0, 2000000000, 110), (std::array{110, 790000, 790000}));
    EXPECT_EQ(qoEquipCuilianUpgradeTable.getRecordbyQuality(30, 7), 4 * 245);
}

TEST(EquipTables, RowsStandUnderTheirKeys) {
    EXPECT_EQ(qoEquipUpgradeTable[26].costValue[7], 8000);
    EXPECT_EQ(qoEquipQualityUpgradeTable.at(0, 3).frag, 40);
    EXPECT_EQ(qoEquipQualityUpgradeTable.at(0, 3).attrPhase, 2);
    EXPECT_EQ(qoEquipQualityUpgradeTable.at(1001, 8).item[0].count, 120);
    // A pair of keys that isn't in the table gives a null pointer from find().
    EXPECT_EQ(qoEquipQualityUpgradeTable.find(999, 3), nullptr);
    EXPECT_EQ(qoEquipUpStarTable[7].rate, "18");
    EXPECT_EQ(qoEquipSuitTable[1403].abilityFour[1].value, 5000);
    EXPECT_EQ(qoFvAttrTable[4].value, 0.1);
    EXPECT_EQ(qoGemsComposeTable.getRecordBylevel(1).size(), 25u);
    EXPECT_EQ(qoGemsComposeTable.getRecordBylevel(2).front()->templateId, 5040311);
}

struct Smithy : Game {
    // A weapon of the third quality, a horse, a suit's armour, and one piece that a hero wears.
    Smithy() {
        // The whole of g_GameData is replaced for each test, so items added by one can't reach the
        // next. Piece 5 is worn and therefore missing from the bag. The bag of items begins empty,
        // which makes every "can be done" depend on what a test adds.
        g_GameData = Value::parse(R"({"BaseInfo":{"Level":110},"Wealth":{"Gold":1000000,"EquipSoul":100000},
            "BagEquipList":[{"EquipId":1,"TemplateId":1031037,"Quality":3,"Level":5},{"EquipId":2,"TemplateId":1032001,"Quality":4,"Level":1},
                            {"EquipId":3,"TemplateId":1402003,"Quality":4,"Level":9},{"EquipId":4,"TemplateId":1040301,"Quality":4,"Level":7}],
            "HeroList":[{"HeroBaseInfo":{"TemplateId":1001},"EquipList":[{"EEquipType":1,"Equip":{"EquipId":5,"TemplateId":1031038}}]}],
            "EquipFragList":[{"TemplateId":1020101,"Count":19},{"TemplateId":1031037,"Count":40}],"BagItemList":[]})");
    }
    // Keeps the order of the list, so that comparing ids checks the sorting as well as the choice.
    static std::vector<int> ids(const std::vector<Value>& list) {
        std::vector<int> ids;
        for (auto& equip : list) ids.push_back(equip["EquipId"].num());
        return ids;
    }
    // Adds a new entry each time and doesn't look for one of the same item.
    static void owns(int item, int count) { g_GameData["BagItemList"].add({{"TemplateId", item}, {"Count", count}}); }
};
using Ids = std::vector<int>;

TEST_F(Smithy, SortsPiecesIntoTabsAndSlots) {
    // Quality comes first and level second: pieces 3, 4 and 2 share quality 4 at levels 9, 7 and
    // 1, while piece 1 has quality 3 and stands last despite its level 5.
    EXPECT_EQ(ids(kBagEquipHandler->getEquipFromHeroBagBySubType(EEquipTab::All)), (Ids{3, 4, 2, 1}));
    EXPECT_EQ(ids(kBagEquipHandler->getEquipFromHeroBagBySubType(EEquipTab::Mapi)), Ids{2});
    EXPECT_EQ(ids(kBagEquipHandler->getEquipFromHeroBagBySubType(EEquipTab::Taozhuang)), (Ids{3, 4}));
    EXPECT_EQ(ids(kBagEquipHandler->getBagEquipByPos(EEquipType::Mount, EHeroType::Force)), Ids{4});  // the suit is for others
    // Piece 5 is on a hero and not in the bag, yet it is found by its id.
    EXPECT_EQ(kBagEquipHandler->getItemFromHeroBagByItemId(5)["TemplateId"].num(), 1031038);
    auto cells = kBagEquipHandler->getEquipList(EEquipTab::All);
    // Four pieces and two kinds of fragments. The 40 fragments suffice for a piece and lead the
    // list, the 19 don't and end it.
    ASSERT_EQ(cells.size(), 6u);
    EXPECT_TRUE(cells[0].isFrag && cells[5].isFrag && !cells[1].isFrag);  // what can be composed comes first
    EXPECT_EQ(kEquipFragHandler->getEquipFragCanComposeId(), 1031037);
    EXPECT_FALSE(kEquipFragHandler->hasFragNotify(EEquipTab::Wuqi));
}

TEST_F(Smithy, CountsNeighboursOfOneShape) {
    auto count = [](std::vector<int> shapes) {
        Value holes = Value::list();
        for (int shape : shapes) holes.add({{"GemShape", shape}});
        return kBagEquipHandler->isAddition(holes);
    };
    // Counts neighbours of the same shape. Five holes form a ring: 1, 1, 2, 2, 1 has two equal
    // pairs inside and a third from the last to the first. Four holes aren't closed, so four equal
    // shapes give 3.
    for (auto& [shapes, same] : std::vector<std::pair<std::vector<int>, int>>{
             {{1, 1, 1, 1, 1}, 5}, {{1, 1, 2, 2, 1}, 3}, {{1, 2, 3, 4, 1}, 1}, {{1, 1, 1, 1}, 3}, {{1}, 0}, {{}, 0}})
        EXPECT_EQ(count(shapes), same);
    // Two results in one number, such as 4 * 10 + 5.
    EXPECT_EQ(kBagEquipHandler->exChangeGem(8) * 10 + kBagEquipHandler->exChangeGem(9), 45);
}

TEST_F(Smithy, KnowsWhatCanBeDone) {
    Value weapon = kBagEquipHandler->getItemFromHeroBagByItemId(1);
    EXPECT_FALSE(kBagEquipHandler->getEquipCanJueXing(weapon));
    for (auto& cost : qoEquipQualityUpgradeTable.at(1001, 3).item)
        if (cost.type == 21) owns(cost.id, cost.count);
    EXPECT_TRUE(kBagEquipHandler->getEquipCanJueXing(weapon));
    EXPECT_FALSE(kBagEquipHandler->getEquipCanJueXing(kBagEquipHandler->getItemFromHeroBagByItemId(3)));  // suits don't rise

    EXPECT_FALSE(kBagEquipHandler->getEquipCanEnchant(weapon));
    owns(2041501, 10);  // opens the first hole
    EXPECT_TRUE(kBagEquipHandler->getEquipCanEnchant(weapon));
    Value pierced = Value::parse(R"({"Quality":2,"GemList":[{"TemplateId":5020111,"GemShape":1}]})");
    // The items for opening a hole are still in the bag, but they don't help here, where the hole
    // already holds a gem. Only the gem added next changes the answer.
    EXPECT_FALSE(kBagEquipHandler->getEquipCanEnchant(pierced));
    owns(5030212, 1);
    EXPECT_TRUE(kBagEquipHandler->getEquipCanEnchant(pierced));

    Value suit = kBagEquipHandler->getItemFromHeroBagByItemId(3);
    EXPECT_FALSE(kBagEquipHandler->getEquipCanCuilian(suit));
    owns(2021201, 1);
    EXPECT_TRUE(kBagEquipHandler->getEquipCanCuilian(suit));
}

TEST_F(Served, APieceIsWorthWhatItsTipHasPromised) {
    for (int id : {1010100, 1031063, 1402006, 1802003}) {
        player->gain({ECommonAwardType::Item, id, 1});
        Value pieces = player->data["BagEquipList"];
        // A gained piece is appended, so the last one in the list is the one just made.
        EXPECT_EQ(kBagEquipHandler->getFvBagEquip(id), pieces[pieces.size() - 1]["FV"].num()) << id;
    }
}

TEST_F(Smithy, TellsAttributes) {
    EXPECT_EQ(kBagEquipHandler->getFvBagEquip(5030211), 60);
    Value equip =
        Value::parse(R"({"TemplateId":1032001,"Level":11,"Star":2,"AttrInfo":{"Addition":0.1,"MAttr":[[4,1,99.2]],"SAttr":[[9,2,5]]}})");
    // 99.2 is shown as 100, so fractions are rounded up. The addition of 0.1 becomes 10%, and the
    // second number of an entry decides between a plain value and a percentage.
    EXPECT_EQ(kBagEquipHandler->getBagEquipMainList(equip), (std::vector<std::string>{"血量: 100(宝石共鸣+基础属性10%)", "暴击: 5%"}));
    EXPECT_TRUE(kBagEquipHandler->getBagEquipMain(equip).starts_with(" 血量:1100+105"));
}

TEST_F(Smithy, NamesPiecesToTheServer) {
    WS_Equip_GemSet_Req(equipSlot(0, 2), 3, 5020111);
    // Compared as text, which works because the fields are written in alphabetical order: GemTid,
    // Index, SrcSlot.
    EXPECT_EQ(sent(), R"({"Header":{"MsgID":)" + std::to_string(int(MSG_ID::WS_Equip_GemSet_Req)) +
                          R"(},"Msg":{"GemTid":5020111,"Index":3,"SrcSlot":{"EquipId":2,"HeroTid":0,"SlotType":2}}})");
    // A whole piece is named by its EquipId alone, fragments by TemplateId and number. One call
    // has to part the mixed list into the two.
    WS_Equip_Decompose_Req({{{{"EquipId", 1}}}, {{{"TemplateId", 1010100}}, DecomposeEntry::Fragment, 3}});
    EXPECT_TRUE(sent().ends_with(R"("Msg":{"EquipList":[1],"FragList":[[1010100,3]]}})"));
}
