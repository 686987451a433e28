// What the server makes of heroes and equipment, asked as a client asks it.
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/common/enums.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/growth.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/hero/souls.h"
#include "server/heroes/smiths.h"
#include "server/people/battles.h"
#include "support/server.h"

// Sends requests about heroes, equipment, souls, the temple and comments, and checks the answers
// or what is then stored. Raising sets up a rich player with an empty bag for each test, and Anvil
// adds the slots that equipment requests need. Goods come in through player->gain, requests go out
// through ask or refused. Values from hero, info and bag are views of the stored data: a set on
// one changes what the server sees next, and one kept across a request shows the new state. Fields
// set this way bypass the work of a request, so derived values are read after one has followed.
struct Raising : Served {
    Raising() {  // a rich man with an empty bag
        player->data["BaseInfo"].set("Level", 50);
        player->data.set("Wealth", {{"Gold", 100000000}, {"Diamond", 100000}, {"Soul", 1000000}});
        for (auto* bag : {"BagItemList", "BagEquipList"}) player->data.set(bag, Value::list());
        // The login goes last, so the server handles it with the level, the wealth and the empty
        // lists already in place.
        ask(MSG_ID::WS_Login_Game_Req);
    }
    // Adds goods directly, without a request. Pieces of equipment are given as items too, and are
    // then found in BagEquipList and not in BagItemList.
    void give(int item, int count) { player->gain({ECommonAwardType::Item, item, count}); }
    int held(int item) { return player->count({ECommonAwardType::Item, item}); }
    // The tests use hero 4018 without gaining him first, so he is the default. Gaining him again
    // yields fragments and no second hero.
    Value hero(int id = 4018) { return player->hero(id); }
    // The result still belongs to the stored hero, which is why info().set("Level", 49) is enough
    // to lower his level for the next request.
    Value info(int id = 4018) { return hero(id)["HeroBaseInfo"]; }
};

TEST_F(Raising, TellsWhatHasChanged) {
    give(2020301, 10);
    Value answer = ask(MSG_ID::WS_Hero_Upgrade_Req, {{"HeroTid", 4018}, {"ItemTid", 2020301}, {"Count", 3}});
    EXPECT_GT(answer["UpLevel"].num(), 1);
    Value changes = answer["DataChange"];
    // The change carries the count that is left and not the difference: 10 given, 3 used, 7 told.
    // It stands under New, as the items were given after the login.
    EXPECT_EQ(changes["BagItem"]["New"][0]["Count"].num(), 7);
    Value told = changes["Hero"]["Update"][0]["HeroBaseInfo"];
    // UpLevel counts the levels gained, so a hero who began at level 1 must now be told at 1 +
    // UpLevel.
    EXPECT_EQ(told["Level"].num(), 1 + answer["UpLevel"].num());
    EXPECT_GT(told["FV"].num(), 100);
}

TEST_F(Raising, HeroesGrowForWhatTablesAsk) {
    give(2050301, 2000);
    // The upgrade items for quality are not in the bag yet; the many items given above are of
    // another kind and don't stand in for them.
    EXPECT_EQ(refused(MSG_ID::WS_Hero_UpgradeQuality_Req, {{"TemplateId", 4018}}), EErrorCode::NotEnoughItem);
    ask(MSG_ID::WS_Hero_FastUpgrade_Req, {{"HeroTid", 4018}});
    EXPECT_EQ(info()["Level"].num(), 50);
    EXPECT_GT(held(2050301), 0);  // no more than it took
    // The hero has reached the player's level of 50, so a further request is refused for the level
    // although items are still left.
    EXPECT_EQ(refused(MSG_ID::WS_Hero_FastUpgrade_Req, {{"HeroTid", 4018}}), EErrorCode::NotEnoughLevel);
    // One level below the limit, the request gets past the check of the level and must fail for
    // the count. Two billion still fits in an int, but twice that doesn't, so a product of count
    // and experience worked out in 32 bits would overflow before the refusal.
    info().set("Level", 49);
    EXPECT_EQ(refused(MSG_ID::WS_Hero_Upgrade_Req, {{"HeroTid", 4018}, {"ItemTid", 2050301}, {"Count", 2000000000}}),
              EErrorCode::NotEnoughItem);
    // Back to the limit, which the skill checks at the end need: level 50 has to be allowed there
    // and 51 refused.
    info().set("Level", 50);

    int before = info()["FV"].num();
    // Gains exactly what the steps from quality 1 to 2 and from 2 to 3 ask for, before either is
    // requested. The loop stops below 3 because each row is looked up by the quality that a step
    // starts from.
    for (int quality = 1; quality < 3; quality++) player->gain(qoHeroQualityUpgradeTable.at(1001, quality).item);
    for (int quality = 1; quality < 3; quality++) ask(MSG_ID::WS_Hero_UpgradeQuality_Req, {{"TemplateId", 4018}});
    EXPECT_EQ(info()["Quality"].num(), 3);
    EXPECT_EQ(hero()["SkillList"][2]["Level"].num(), 1);  // opened by it
    EXPECT_GT(info()["FV"].num(), before);

    int needed = int(qoHeroTable.getHeroStarUpNeedFrag(4018, 2));
    // One fragment too few, while souls are plentiful. The refusal thus comes from the second kind
    // of payment, and the count of souls shows whether the first was taken before it.
    player->gain({ECommonAwardType::HeroFrag, 4018, needed - 1});
    EXPECT_EQ(refused(MSG_ID::WS_Hero_UpgradeStar_Req, {{"TemplateId", 4018}}), EErrorCode::NotEnoughItem);
    EXPECT_EQ(player->count({ECommonAwardType::Soul}), 1000000);  // nothing is half paid
    // The single missing fragment completes the price, so the same request now passes with nothing
    // to spare.
    player->gain({ECommonAwardType::HeroFrag, 4018, 1});
    ask(MSG_ID::WS_Hero_UpgradeStar_Req, {{"TemplateId", 4018}});
    EXPECT_EQ(info()["Star"].num(), 2);

    int points = hero()["HeroSubInfo"]["SkillPoint"].num(), price = qoHeroSkillUpgradeTable.getHeroSkillNeedPoint(1001, 1, 50);
    // Adding 19 before dividing by 20 rounds up to whole books of 20 points. If 81 points are
    // lacking, 100 / 20 gives 5 books; if 80 are lacking, 99 / 20 gives 4.
    int books = (price - points + 19) / 20;
    give(2040201, books);
    // Index counts from 1, so this is SkillList[0] in the check below.
    ask(MSG_ID::WS_Hero_UpgradeSkill_Req, {{"TemplateId", 4018}, {"Index", 1}, {"ToLevel", 50}});
    EXPECT_EQ(hero()["SkillList"][0]["Level"].num(), 50);
    EXPECT_EQ(held(2040201), 0);
    // What the last book gives beyond the price isn't lost. With 81 points lacking, 5 books bring
    // 100 and 19 stay with the hero.
    EXPECT_EQ(hero()["HeroSubInfo"]["SkillPoint"].num(), points + books * 20 - price);
    // A skill may reach the hero's level of 50 but not pass it, and this limit is what the refusal
    // names, not the points.
    EXPECT_EQ(refused(MSG_ID::WS_Hero_UpgradeSkill_Req, {{"TemplateId", 4018}, {"Index", 1}, {"ToLevel", 51}}), EErrorCode::NotEnoughLevel);
}

TEST_F(Raising, RefiningFillsAStageAndBreaksThrough) {
    info().set("Level", 50);
    give(2040401, 1000);
    give(2040501, 10);
    // No attribute has been trained yet, so the stage isn't full and the breakthrough is refused,
    // though items for it are in the bag.
    EXPECT_EQ(refused(MSG_ID::WS_Hero_Tupo_Req, {{"TemplateId", 4018}}), EErrorCode::ConditionNotMet);
    // Type 1 is paid with item 2040401. The stage fills before 1000 of them are used, and the rest
    // must stay in the bag.
    ask(MSG_ID::WS_Hero_Xilian_Req, {{"TemplateId", 4018}, {"Type", 1}, {"Count", 10}});
    // The third number of each entry is the trained value. At the full first stage the main
    // attribute holds 66, twice the 33 of the other two.
    EXPECT_EQ(hero()["WashInfo"]["MAttr"].json(), "[[1,1,66],[2,1,33],[3,1,33]]");  // a hero of strength
    EXPECT_GT(held(2040401), 0);
    ask(MSG_ID::WS_Hero_Tupo_Req, {{"TemplateId", 4018}});
    EXPECT_EQ(hero()["WashInfo"]["Level"].num(), 2);
    // Type 2 is paid in diamonds. The breakthrough has raised the limits, so a single training can
    // now lift values that were full before.
    ask(MSG_ID::WS_Hero_Xilian_Req, {{"TemplateId", 4018}, {"Type", 2}, {"Count", 1}});
    // Here attr is the place in the list, counted from 0, while the entries themselves are
    // numbered from 1: place 0 is the entry [1,1,66]. Each of the three must have grown past its
    // old limit.
    for (auto [attr, before] : {std::pair(0, 66), {1, 33}, {2, 33}}) EXPECT_GT(hero()["WashInfo"]["MAttr"][attr][2].num(), before);
}

TEST_F(Raising, AHeroOwnedBecomesFragmentsAndFragmentsAHero) {
    player->gain({ECommonAwardType::Hero, 4018, 1});
    // The hero is already owned, so gaining him turns into as many fragments as the table gives
    // for the star he starts with.
    EXPECT_EQ(player->count({ECommonAwardType::HeroFrag, 4018}), qoHeroTable.getHeroStarRate(4018, qoHeroTable[4018].star));
    EXPECT_EQ(refused(MSG_ID::WS_HeroFrag_Compose_Req, {{"TemplateId", 1001}}), EErrorCode::NotEnoughItem);
    player->gain({ECommonAwardType::HeroFrag, 1001, 1000});
    Value answer = ask(MSG_ID::WS_HeroFrag_Compose_Req, {{"TemplateId", 1001}});
    EXPECT_EQ(answer["DataChange"]["Hero"]["New"].size(), 1);
    // Composing takes its price and not the whole stock. With fragments left over, the next
    // refusal can't be for want of them; it comes because hero 1001 is now owned.
    EXPECT_LT(player->count({ECommonAwardType::HeroFrag, 1001}), 1000);
    EXPECT_EQ(refused(MSG_ID::WS_HeroFrag_Compose_Req, {{"TemplateId", 1001}}), EErrorCode::InvalidId);
}

TEST_F(Raising, PartnersServeOneMasterWhoGoesByTheirPower) {
    player->gain({{ECommonAwardType::Hero, 1001, 1}, {ECommonAwardType::Hero, 1002, 1}});
    // Level 80 opens the first two places for partners but not the third. It is set directly, as
    // the player's own level of 50 would stop a hero from growing so far by requests.
    for (int id : {4018, 1001}) info(id).set("Level", 80);
    auto place = [](int hero, int index, int partner) -> Value {
        return {{"Index", index}, {"HeroTemplateId", hero}, {"PartnerTemplateId", partner}};
    };
    constexpr auto put = MSG_ID::WS_Hero_PutOnPartner_Req;
    EXPECT_EQ(refused(put, place(1001, 3, 1002)), EErrorCode::NotEnoughLevel);
    ask(put, place(1001, 1, 1002));
    // The first attribute given to the master is 8 percent of the partner's fight value, in whole
    // numbers. Multiplying first matters: 130 * 8 / 100 is 10, while 130 / 100 * 8 would be 8.
    EXPECT_EQ(info(1002)["FV"].num() * 8 / 100, hero(1001)["PartnerInfo"]["PartnerAttr"][0][2].num());
    ask(put, place(4018, 2, 1002));  // changes his master
    // A partner has one master at a time, so his place with hero 1001 must be emptied when 4018
    // takes him.
    EXPECT_EQ(hero(1001)["PartnerInfo"]["PartnerList"].json(), "[0,0,0]");
    EXPECT_EQ(hero(4018)["PartnerInfo"]["PartnerList"].json(), "[0,1002,0]");
    // Hero 1002 is still at his first level, so not even the first place is open to him as a
    // master.
    EXPECT_EQ(refused(put, place(1002, 1, 1001)), EErrorCode::NotEnoughLevel);
    EXPECT_EQ(refused(put, place(1001, 1, 4018)), EErrorCode::ConditionNotMet);  // he fights
    // Puts hero 1001 alone into the formation, so that 4018 no longer fights and may become a
    // partner.
    player->own("Formation").set("Layout", Value::list({0, 1001, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}));
    ask(put, place(1001, 1, 4018));  // his own partner goes
    EXPECT_EQ(hero(4018)["PartnerInfo"]["PartnerList"].json(), "[0,0,0]");
    // A partner can't keep partners of his own. When 4018 enters the service of 1001, his partner
    // 1002 is left without a master, which is stored as 0.
    EXPECT_EQ(hero(1002)["PartnerInfo"]["MasterTid"].num(), 0);
    ask(MSG_ID::WS_Hero_PutDownPartner_Req, {{"Index", 1}, {"HeroTemplateId", 1001}});
    EXPECT_EQ(hero(4018)["PartnerInfo"]["MasterTid"].num(), 0);
}

// ---- Equipment

struct Anvil : Raising {
    // Reads the list anew at each call, so positions shift as pieces are worn or melted. Keep the
    // EquipId or the piece itself rather than an index.
    Value bag() { return player->data["BagEquipList"]; }
    // Describes a place for a piece: hero 0 means the bag, another number that hero. An empty
    // Value for the equip becomes id 0, which names a free place, as in spot({}, 4018).
    static Value spot(const Value& equip, int hero = 0) {
        return {{"SlotType", hero ? EEquipSlotType::Hero : EEquipSlotType::Bag}, {"HeroTid", hero}, {"EquipId", equip ? equip : Value(0)}};
    }
    // Completes a request about one piece by adding where it lies. The place is taken to be the
    // bag, so this doesn't suit a piece that a hero wears.
    static Value with(const Value& equip, Value more = Value::record()) {
        more.set("SrcSlot", spot(equip["EquipId"]));
        return more;
    }
};

TEST_F(Anvil, PiecesMoveBetweenBagAndHeroes) {
    player->gain({{ECommonAwardType::Hero, 1001, 1}, {ECommonAwardType::Item, 1010101, 2}, {ECommonAwardType::Item, 1010201, 1}});
    // The ids are taken before anything moves: the two swords come first and the horse last, and
    // wearing one would shift the others.
    Value a = bag()[0]["EquipId"], b = bag()[1]["EquipId"], horse = bag()[2]["EquipId"];
    auto wear = [&](const Value& from, const Value& to) {
        return ask(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", from}, {"DstSlot", to}});
    };
    auto worn = [&](int id) { return hero(id)["EquipList"].size(); };
    int bare = info()["FV"].num();
    wear(spot(a), spot({}, 4018));
    wear(spot(horse), spot({}, 4018));
    EXPECT_EQ(worn(4018), 2);
    EXPECT_GT(info()["FV"].num(), bare + 100);
    // The destination names the piece already worn, so the two change places: b goes to the hero
    // and a returns to the bag.
    wear(spot(b), spot(a, 4018));  // in its place
    EXPECT_EQ(bag()[0]["EquipId"].num(), a.num());
    ask(MSG_ID::WS_Hero_SwapEquip_Req, {{"SrcHero", 4018}, {"DstHero", 1001}});
    // One number checks both heroes. After the exchange 4018 wears nothing and 1001 both pieces,
    // so 0 * 10 + 2 is 2; had nothing moved, it would be 20.
    EXPECT_EQ(worn(4018) * 10 + worn(1001), 2);
    wear(spot(b, 1001), {{"SlotType", EEquipSlotType::Bag}, {"HeroTid", 0}});
    EXPECT_EQ(worn(1001), 1);
    EXPECT_EQ(bag().size(), 2);
    // The destination lies in the bag but names the sword, so moving the horse there would put the
    // sword in the horse's place on the hero.
    EXPECT_EQ(refused(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", spot(horse, 1001)}, {"DstSlot", spot(a)}}),
              EErrorCode::ConditionNotMet);  // a sword is no horse
}

TEST_F(Anvil, SmithsRaiseWhatTheyArePaidFor) {
    constexpr int sword = 1031001;
    give(sword, 1);
    // The piece is held across all the requests below, and each check reads from it what the last
    // request has made of it.
    Value equip = bag()[0];
    int worth = equip["FV"].num();
    ask(MSG_ID::WS_Equip_Upgrade_Req, with(equip, {{"ToLevel", 40}}));
    EXPECT_GT(equip["FV"].num(), worth);

    // The row for Blue describes the step from Blue to Purple. Item and fragments are given
    // exactly as it asks, so a count of 0 afterwards proves that the full price was taken.
    auto& step = qoEquipQualityUpgradeTable.at(qoItemTable[sword].qualityUpgradeId, EItemQuality::Blue);
    player->gain(step.item);
    player->gain({ECommonAwardType::EquipFrag, sword, step.frag});
    ask(MSG_ID::WS_Equip_QualityUpgrade_Req, with(equip));
    EXPECT_EQ(equip["Quality"].num(), EItemQuality::Purple);
    EXPECT_EQ(player->count({ECommonAwardType::EquipFrag, sword}), 0);

    give(2041201, 5000);
    // Far more stones are offered than can be used. The piece is at level 40, so CLevel stops
    // there and the remaining stones stay in the bag.
    ask(MSG_ID::WS_Equip_Cuilian_Req, with(equip, {{"ItemTid", 2041201}, {"Count", 5000}}));
    EXPECT_EQ(equip["CLevel"].num(), 40);  // no higher than the piece, for no more stones than it took
    EXPECT_GT(held(2041201), 0);

    give(2041701, 1000);
    // The loop asks until the fifth star, but no more than 100 times. If the star never comes, the
    // check after it fails instead of the test running on for ever.
    int tries = 0;
    while (equip["Star"].num() < 5 && tries++ < 100) ask(MSG_ID::WS_Equip_UpStar_Req, with(equip));
    EXPECT_EQ(equip["Star"].num(), 5);
    // The player is at level 50, and a piece can't be raised past him.
    EXPECT_EQ(refused(MSG_ID::WS_Equip_Upgrade_Req, with(equip, {{"ToLevel", 51}})), EErrorCode::NotEnoughLevel);
}

TEST_F(Anvil, HolesOfOneShapeDoubleAPieceWhateverTheyHold) {
    give(1010100, 1);
    Value equip = bag()[0];
    // Quality and level are set directly to give the piece room for five holes without paying for
    // the way there.
    equip.set("Quality", EItemQuality::Purple);
    equip.set("Level", 40);
    give(2041501, 10000);
    for (int i = 0; i < 5; i++) ask(MSG_ID::WS_Equip_OpenHole_Req, with(equip));
    ASSERT_EQ(equip["GemList"].size(), 5);
    EXPECT_EQ(held(2041501), 10000 - 150);
    // Stays 0 until the first fire gem of the table is found, and keeps that one for the rest of
    // the loop.
    int gem = 0;
    for (auto& item : qoItemTable)
        if (item.type == EItemType::Gem && item.gemShape == EGemShape::Fire && !gem) gem = item.id;
    give(gem, 5);
    // Opening a hole gives it some shape, so all five are set to fire here to make the case
    // certain.
    for (Value hole : equip["GemList"]) hole.set("GemShape", EGemShape::Fire);
    // The shapes were changed behind the server's back. This upgrade makes it work out AttrInfo
    // again, so that the addition can be read while the holes are still empty.
    ask(MSG_ID::WS_Equip_Upgrade_Req, with(equip, {{"ToLevel", 41}}));
    // An addition of 1 means one hundred percent more, which is the doubling. It must be there
    // before any gem is set and be no larger afterwards.
    EXPECT_EQ(equip["AttrInfo"]["Addition"].real(), 1);
    for (int hole = 1; hole <= 5; hole++) ask(MSG_ID::WS_Equip_GemSet_Req, with(equip, {{"Index", hole}, {"GemTid", gem}}));
    EXPECT_EQ(equip["AttrInfo"]["Addition"].real(), 1);
    EXPECT_EQ(equip["AttrInfo"]["GemAttr"].size(), 5);
    ask(MSG_ID::WS_Equip_RefreshHole_Req, with(equip));
    // Counts the holes that still hold a gem after the shapes have changed. If 2 of the 5 keep
    // theirs, 3 gems must be back in the bag, whatever shapes came up.
    int set = 0;
    for (Value hole : equip["GemList"]) set += hole["TemplateId"].flag();
    EXPECT_EQ(held(gem), 5 - set);  // what fits no more is in the bag again
}

TEST_F(Anvil, NewShapesAreNeverTheOldOnes) {
    give(1010100, 1);
    Value equip = bag()[0];
    equip.set("Quality", EItemQuality::Purple);
    equip.set("Level", 40);
    give(2041501, 10000);
    ask(MSG_ID::WS_Equip_OpenHole_Req, with(equip));
    // A new shape that differed only by luck could pass once, so the request is repeated thirty
    // times and each answer compared with the shape just before it.
    for (int i = 0; i < 30; i++) {
        int before = equip["GemList"][0]["GemShape"].num();
        ask(MSG_ID::WS_Equip_RefreshHole_Req, with(equip));
        ASSERT_NE(equip["GemList"][0]["GemShape"].num(), before);
    }
}

TEST_F(Anvil, MeltingGivesBackWhatWasPutIn) {
    give(1010101, 1);
    int gold = player->count({ECommonAwardType::Gold});
    Value equip = bag()[0];
    ask(MSG_ID::WS_Equip_Upgrade_Req, with(equip, {{"ToLevel", 30}}));
    EXPECT_LT(player->count({ECommonAwardType::Gold}), gold);
    ask(MSG_ID::WS_Equip_Decompose_Req, {{"EquipList", Value::list({equip["EquipId"]})}, {"FragList", Value::list()}});
    // All gold spent on thirty levels returns, and the sale price of the piece comes on top, so
    // the player ends with more than before the upgrade.
    EXPECT_EQ(player->count({ECommonAwardType::Gold}), gold + qoItemTable[1010101].sellPrice);
    EXPECT_EQ(bag().size(), 0);
}

TEST_F(Anvil, FiveGemsMakeABetterOneOfTheirShapes) {
    std::vector<int> fire, water;
    // Keeps the gems of the first level, which is subType 1, and separates those of the fire shape
    // from all others.
    for (auto& item : qoItemTable)
        if (item.type == EItemType::Gem && item.subType == 1) (item.gemShape == EGemShape::Fire ? fire : water).push_back(item.id);
    // Looking up the first gem with at ends the test if the table has none, before the plain
    // indexes below could read past the end.
    give(fire.at(0), 10);
    Value five = Value::list({fire[0], fire[0], fire[0], fire[0], fire[0]});
    ask(MSG_ID::WS_Bag_GemCompose_Req, {{"ItemList", five}});
    EXPECT_EQ(held(fire[0]), 5);
    // Five of the ten gems are left in the first stack, so the gem just made is the second entry
    // of the bag.
    Value made = player->data["BagItemList"][1];
    EXPECT_EQ(qoItemTable[made["TemplateId"].num()].gemShape, EGemShape::Fire);
    EXPECT_EQ(qoItemTable[made["TemplateId"].num()].subType, 2);
    EXPECT_EQ(refused(MSG_ID::WS_Bag_FastGemCompose_Req, {{"ToLevel", 1}}), EErrorCode::NotEnoughVipLevel);
    player->data["BaseInfo"].set("VipLevel", 7);
    // Takes the five first-level gems that are left, without a list of them; only the VIP level
    // stood in the way.
    ask(MSG_ID::WS_Bag_FastGemCompose_Req, {{"ToLevel", 1}});
    EXPECT_EQ(held(fire[0]), 0);
}

TEST_F(Anvil, AHeroWhoStartsAgainCostsNothing) {
    give(2050301, 100);
    give(2040401, 1000);
    give(2040701, 1);
    give(1010101, 1);
    ask(MSG_ID::WS_Hero_Upgrade_Req, {{"HeroTid", 4018}, {"ItemTid", 2050301}, {"Count", 100}});
    ask(MSG_ID::WS_Hero_Xilian_Req, {{"TemplateId", 4018}, {"Type", 1}, {"Count", 10}});
    ask(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", spot(bag()[0]["EquipId"])}, {"DstSlot", spot({}, 4018)}});
    // Asks only what a reset would return. The counts after the confirmation are exactly those
    // given at the start, so nothing may be paid out here as well.
    EXPECT_EQ(ask(MSG_ID::WS_Hero_CalcReset_Req, {{"TemplateId", 4018}})["AwardList"].size(), 3);
    ask(MSG_ID::WS_Hero_ConfirmReset_Req, {{"TemplateId", 4018}});
    EXPECT_EQ(held(2050301), 100);
    EXPECT_EQ(held(2040401), 1000);
    EXPECT_EQ(bag().size(), 1);
    EXPECT_EQ(info()["Level"].num(), 1);
}

TEST_F(Anvil, PointsForSkillsComeBackAsBooksWhereverTheyCameFrom) {
    constexpr int Book = 2040201, PointsOfABook = 20, Trained = 8000;
    info().set("Level", 50);
    give(2040701, 1);
    give(Book, 100);
    // A hero of level 50 has 5 + 49 * 2 = 103 points by his level alone. The 8000 on top stand for
    // points from books, which are the part that must come back.
    hero()["HeroSubInfo"].set("SkillPoint", 5 + 49 * 2 + Trained);
    ask(MSG_ID::WS_Hero_UpgradeSkill_Req, {{"TemplateId", 4018}, {"Index", 1}, {"ToLevel", 50}});
    // The points at hand cover the skill, so no book is used and the later gain comes from the
    // reset alone.
    EXPECT_EQ(held(Book), 100);
    ask(MSG_ID::WS_Hero_ConfirmReset_Req, {{"TemplateId", 4018}});
    // 8000 / 20 makes 400 books, 500 with those in the bag. The 103 points of his level return
    // nothing.
    EXPECT_EQ(held(Book), 100 + Trained / PointsOfABook);
    give(2040701, 1);
    info().set("Level", 10);  // by what he has won in fights, with its points
    // At level 10 the points by level are 5 + 9 * 2 = 23. He holds just these, so the second reset
    // adds no book and the count stays at 500.
    hero()["HeroSubInfo"].set("SkillPoint", 5 + 9 * 2);
    ask(MSG_ID::WS_Hero_ConfirmReset_Req, {{"TemplateId", 4018}});
    EXPECT_EQ(held(Book), 100 + Trained / PointsOfABook);
}

TEST_F(Anvil, DiamondsOfTrainingComeBackAsPills) {
    info().set("Level", 50);
    give(2040701, 1);
    ask(MSG_ID::WS_Hero_Xilian_Req, {{"TemplateId", 4018}, {"Type", 2}, {"Count", 10}});
    // Taken after the training, so equality means that the reset returns no diamonds. Pills were
    // never given in this test, so those found afterwards come from the reset.
    int left = player->count({ECommonAwardType::Diamond});
    ask(MSG_ID::WS_Hero_ConfirmReset_Req, {{"TemplateId", 4018}});
    EXPECT_EQ(player->count({ECommonAwardType::Diamond}), left);
    EXPECT_GT(held(2040401), 0);
}

TEST_F(Anvil, AnExchangeKeepsEachHeroWithinHisLimits) {
    player->gain({{ECommonAwardType::Hero, 1001, 1}, {ECommonAwardType::Hero, 1003, 1}, {ECommonAwardType::Hero, 4009, 1}});
    Value both = {{"SrcHero", 1001}, {"DstHero", 1003}};
    // The third place for a partner isn't open at level 80; at 100 it is.
    info(1001).set("Level", 100);
    ask(MSG_ID::WS_Hero_PutOnPartner_Req, {{"HeroTemplateId", 1001}, {"PartnerTemplateId", 4009}, {"Index", 3}});
    // One stage more than hero 1003 can ever reach. The exchange would hand it to him, so it has
    // to be refused as a whole.
    hero(1001)["WashInfo"].set("Level", qoHeroTable[1003].tupo + 1);
    EXPECT_EQ(refused(MSG_ID::WS_Hero_Chuangong_Req, both), EErrorCode::ConditionNotMet);
    hero(1001)["WashInfo"].set("Level", 1);
    ask(MSG_ID::WS_Hero_Chuangong_Req, both);
    // Through the exchange hero 1001 takes over the low level of 1003, at which the third place is
    // closed, so the partner there must be set free.
    EXPECT_EQ(hero(4009)["PartnerInfo"]["MasterTid"].num(), 0);
}

TEST_F(Anvil, TrainingThatChangesHandsFillsTheOthersOwnAttribute) {
    // Remains 0 if no hero fits, and the assertion below then stops the test; if several fit, the
    // last one is used.
    int clever = 0;  // of the aptitude of 1001, but another type
    for (auto& kind : qoHeroTable)
        if (kind.preShow && kind.rarity == qoHeroTable[1001].rarity && kind.heroType != qoHeroTable[1001].heroType) clever = kind.id;
    ASSERT_TRUE(clever);
    player->gain({{ECommonAwardType::Hero, 1001, 1}, {ECommonAwardType::Hero, clever, 1}});
    give(2040401, 5000);
    for (int id : {1001, clever}) {
        info(id).set("Level", 50);
        ask(MSG_ID::WS_Hero_Xilian_Req, {{"TemplateId", id}, {"Type", 1}, {"Count", 10}});
    }
    std::string full[] = {hero(1001)["WashInfo"].json(), hero(clever)["WashInfo"].json()};
    // Both have filled the same stage, but each has his larger share in another attribute. Were
    // the two alike, the checks after the exchange would prove nothing.
    ASSERT_NE(full[0], full[1]);
    ask(MSG_ID::WS_Hero_Chuangong_Req, {{"SrcHero", 1001}, {"DstHero", clever}});
    // The trained values follow the type of the hero who receives them, so two full stages look
    // the same after the exchange as before it.
    EXPECT_EQ(hero(1001)["WashInfo"].json(), full[0]);
    EXPECT_EQ(hero(clever)["WashInfo"].json(), full[1]);
}

TEST(Weapons, OfTheirHerosAreWorthMoreThanPlainOnesOfTheSameQuality) {
    // Appraises a piece made on the spot from three fields, with no player and no request
    // involved.
    auto worth = [](int item, int quality, int level) {
        Value piece = {{"TemplateId", item}, {"Quality", quality}, {"Level", level}};
        appraise(piece);
        return piece["FV"].num();
    };
    constexpr int Sword = 1040101;
    for (auto& own : qoItemTable) {
        // Leaves the weapons that have a row for raising their quality. The plain sword must not
        // be among them, as it can't be worth more than itself.
        if (!qoItemTable.isEquip(own.id) || own.subType != EEquipType::Weapon || !own.qualityUpgradeId) continue;
        for (int quality : {EItemQuality::Purple, EItemQuality::Golden, EItemQuality::Red})
            for (int level : {1, 60, MAX_ROLE_LEVEL}) EXPECT_GT(worth(own.id, quality, level), worth(Sword, quality, level)) << own.name;
    }
}

TEST_F(Anvil, AStoneThatPassesThePiecesLevelLeavesLessThanThatLevelNeeds) {
    const qoItemRecord* best = qoItemTable.getEquipLevelUpItems().back();
    // The last of the level-up items serves as the largest, so that one stone brings more than the
    // first level needs.
    give(best->id, 1);
    give(1031063, 1);
    bag()[0].set("Quality", EItemQuality::Purple);
    ask(MSG_ID::WS_Equip_Cuilian_Req, with(bag()[0], {{"ItemTid", best->id}, {"Count", 1}}));
    // The piece itself is at level 1, so refining can't go past 1 however much the stone holds.
    // The surplus is cut below what that level needs.
    ASSERT_EQ(bag()[0]["CLevel"].num(), 1);
    EXPECT_LT(bag()[0]["CExp"].num(), qoEquipCuilianUpgradeTable.getRecordbyQuality(1, getEquipUpgradeQuality(qoItemTable[1031063])));
}

TEST_F(Raising, AFashionThatHeOwnsIsWorthWhatItsRowSays) {
    player->gain({ECommonAwardType::Hero, 1002, 1});
    give(6510021, 2);
    // The same fashion is activated twice, so the second request meets one he already owns.
    // Together they leave 20 fragments.
    for (int i = 0; i < 2; i++) ask(MSG_ID::WS_Bag_FashionActivate_Req, {{"TemplateId", 6510021}});
    EXPECT_EQ(player->count({ECommonAwardType::HeroFrag, 1002}), 20);
}

TEST_F(Anvil, HeroesOfOneAptitudeExchangeWhatTheyHaveLearnt) {
    player->gain({{ECommonAwardType::Hero, 1001, 1}, {ECommonAwardType::Hero, 1003, 1}, {ECommonAwardType::Item, 2050301, 100}});
    ask(MSG_ID::WS_Hero_Upgrade_Req, {{"HeroTid", 1001}, {"ItemTid", 2050301}, {"Count", 100}});
    int level = info(1001)["Level"].num();
    // Hero 4018 is of another aptitude, so the exchange is refused and 1001 keeps his level for
    // the next request.
    EXPECT_EQ(refused(MSG_ID::WS_Hero_Chuangong_Req, {{"SrcHero", 1001}, {"DstHero", 4018}}), EErrorCode::ConditionNotMet);
    ask(MSG_ID::WS_Hero_Chuangong_Req, {{"SrcHero", 1001}, {"DstHero", 1003}});
    EXPECT_EQ(info(1003)["Level"].num(), level);
    EXPECT_EQ(info(1001)["Level"].num(), 1);
    // What was spent moves along with the level: a reset of 1003 would return the books that 1001
    // used, which are the 100 given less those left.
    EXPECT_EQ(ask(MSG_ID::WS_Hero_CalcReset_Req, {{"TemplateId", 1003}})["AwardList"][0]["Count"].num(), 100 - held(2050301));
}

TEST_F(Anvil, WhoGivesAwayHisQualityKeepsTheSkillsThatHeBeganWith) {
    constexpr int sunshangxiang = 3014;  // her third skill asks for no quality, as those of others do
    player->gain({ECommonAwardType::Hero, sunshangxiang, 1});
    ask(MSG_ID::WS_Hero_Chuangong_Req, {{"SrcHero", sunshangxiang}, {"DstHero", 4018}});
    EXPECT_EQ(hero(sunshangxiang)["SkillList"][2]["Level"].num(), 1);
}

// ---- Halls and comments

TEST_F(Raising, SoulsRankByWhatTheyAddToTheFightValue) {
    auto& hall = *qoHeroSoulHallTable.begin();
    constexpr int OfHealth = 5, Soul = 11;
    player->data["BaseInfo"].set("RoleName", "玄德");
    // Positions count from 1 and heroId from 0, so position 5 belongs to the hero at index 4.
    player->gain({ECommonAwardType::Hero, hall.heroId[OfHealth - 1], 1});
    ask(MSG_ID::WS_HeroSoul_Buy_Req, {{"HallId", hall.id}, {"Position", OfHealth}, {"HeroSoulId", Soul}});
    Value rank = ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::HeroSoul}})["SelfRankInfo"];
    // The player has one soul, so his value in the ranking is the health it adds times the worth
    // of one point of health.
    EXPECT_EQ(rank["RankValue"].num(), qoHeroSoulTable[Soul].addBlood * qoFvAttrTable[EAttrType::HP].value);
}

TEST_F(Raising, AnAttackThatHeNeverUsesIsCastNoMore) {  // an older world offered it
    auto slot = [](int index, int attr, int level) -> Value {
        return {{"Index", index}, {"Level", level}, {"AttrInfo", attrEntry(attr, 0)}};
    };
    // Three cases in one list: the physical attack that he uses, a magic one still at level 1, and
    // a magic one raised to level 5. Only the second has to go.
    hero().set("CastList",
               Value::list({slot(1, EAttrType::PhysicAttack, 1), slot(2, EAttrType::MagicAttack, 1), slot(3, EAttrType::MagicAttack, 5)}));
    // A day in milliseconds. The list is put in order at the login after it.
    moveClock(86'400'000);
    ask(MSG_ID::WS_Login_Game_Req);
    EXPECT_FALSE(hero()["CastList"].find("Index", 2));
    EXPECT_EQ(hero()["CastList"].size(), 2);  // what he has paid for stays
}

TEST_F(Raising, SoulsAndTheTempleStrengthenHeroes) {
    player->gain({ECommonAwardType::Hero, 1001, 1});
    // Finds the hall and the place of hero 1001 in the table. The place counts from 1, as requests
    // want it, hence i + 1.
    int hall = 0, place = 0;
    for (auto& row : qoHeroSoulHallTable)
        for (int i = 0; i < 5; i++)
            if (row.heroId[i] == 1001) {
                hall = row.id;
                place = i + 1;
            }
    ASSERT_TRUE(hall);
    ask(MSG_ID::WS_HeroSoul_GetInfo_Req);
    // Both heroes are measured first: a soul strengthens only the hero of its place, while the
    // temple strengthens 4018 as well.
    int before = info(1001)["FV"].num(), other = info()["FV"].num();
    auto soul = [&](int id) -> Value { return {{"HallId", hall}, {"Position", place}, {"HeroSoulId", id}}; };
    EXPECT_EQ(refused(MSG_ID::WS_HeroSoul_Buy_Req, soul(21)), EErrorCode::NotEnoughLevel);
    EXPECT_EQ(ask(MSG_ID::WS_HeroSoul_Buy_Req, soul(11))["HeroSoulHallInfo"]["HeroSoulHallList"][0]["HeroAddAttrList"].size(), 1);
    EXPECT_EQ(refused(MSG_ID::WS_HeroSoul_Buy_Req, soul(11)), EErrorCode::AwardAlreadyGain);
    EXPECT_GE(info(1001)["FV"].num(), before + 100);
    EXPECT_EQ(info()["FV"].num(), other);

    player->gain({ECommonAwardType::HeroFrag, 1001, 4});
    Value offer = {{"RoomType", ETempleRoomType::Force}, {"FragList", Value::list({Value::list({1001, 4})})}};
    EXPECT_EQ(refused(MSG_ID::WS_Temple_Upgrade_Req, offer), EErrorCode::ConditionNotMet);
    // The same offer passes once hero 1001 has 8 stars, so it was his star and not the fragments
    // that stood in the way.
    info(1001).set("Star", 8);
    Value room = ask(MSG_ID::WS_Temple_Upgrade_Req, offer)["TempleInfo"][0];
    EXPECT_EQ(room["Level"].num(), 4);
    EXPECT_GT(info()["FV"].num(), other + 1000);  // of strength too

    EXPECT_EQ(lineup(*player)["BuffList"].size(), 0);
    // At level 4 the room adds attributes but nothing to the battle. Level 10 is set directly to
    // reach the first effect, whose SkillId must then appear in the lineup.
    player->data["TempleInfo"][0].set("Level", 10);  // its first effect goes into battle
    EXPECT_EQ(lineup(*player)["BuffList"][0].num(), player->show("TempleInfo")[0]["SkillId"].num());
    EXPECT_EQ(lineup(*player)["BuffList"].size(), 1);
}

TEST_F(Raising, AllSeeWhatIsSaidAboutAHero) {
    auto say = [&](const char* text) { return ask(MSG_ID::WS_HeroComment_AddComment_Req, {{"HeroTemplateId", 1001}, {"Content", text}}); };
    EXPECT_EQ(refused(MSG_ID::WS_HeroComment_AddComment_Req, {{"HeroTemplateId", 1001}, {"Content", "好"}}), EErrorCode::NotEnoughVipLevel);
    player->data["BaseInfo"].set("VipLevel", 6);
    // An empty text isn't refused with an error but answered with Result 0.
    EXPECT_EQ(say("")["Result"].num(), 0);
    Value id = say("奸雄也")["Comment"]["UUID"];
    say("宁教我负天下人");
    auto other = world.enter(2, 1);
    other->hear(MSG_ID::WS_HeroComment_Thumb_Req, {{"HeroTemplateId", 1001}, {"UUID", id}});
    // The same player likes the same comment again, which must not count twice: ThumbCnt stays at
    // 1.
    other->hear(MSG_ID::WS_HeroComment_Thumb_Req, {{"HeroTemplateId", 1001}, {"UUID", id}});
    Value all = ask(MSG_ID::WS_HeroComment_PullComment_Req, {{"HeroTemplateId", 1001}})["CommentList"], liked = all.find("UUID", id);
    for (int i : {1, 2}) EXPECT_GE(all[i - 1]["ThumbCnt"].num(), all[i]["ThumbCnt"].num());
    EXPECT_EQ(liked["Content"].text(), "奸雄也");
    EXPECT_EQ(liked["ThumbCnt"].num(), 1);
    // The mark is kept for each reader. The other player has liked the comment, but the one who
    // asks here hasn't.
    EXPECT_EQ(liked["hasThumb"].num(), 0);
}

TEST_F(Raising, NewCommentsStayWhereAllEarlierOnesAreLiked) {
    constexpr int Kept = 100, New = 3;
    player->data["BaseInfo"].set("VipLevel", 6);
    std::vector<Value> ids;
    for (int i = 0; i < Kept + New; i++) {
        // A second passes between comments, so that each has a time of its own.
        moveClock(1000);
        ids.push_back(ask(MSG_ID::WS_HeroComment_AddComment_Req, {{"HeroTemplateId", 1001}, {"Content", "奸雄也"}})["Comment"]["UUID"]);
        // The first hundred are liked and the last three not. Ordered by likes alone, the new ones
        // would come last and be the first to be dropped.
        if (i < Kept) ask(MSG_ID::WS_HeroComment_Thumb_Req, {{"HeroTemplateId", 1001}, {"UUID", ids[i]}});
    }
    Value all = ask(MSG_ID::WS_HeroComment_PullComment_Req, {{"HeroTemplateId", 1001}})["CommentList"];
    for (int i = Kept; i < Kept + New; i++) EXPECT_TRUE(all.find("UUID", ids[i])) << i;
    // Of 103 comments 100 are stored. As the three new ones are among them, three of the liked
    // ones had to make room.
    EXPECT_EQ(sharedByAll("HeroComments/1001")["Lines"].size(), Kept);
}
