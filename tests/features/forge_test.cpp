// The smithy as a player uses it: wearing, the forge's five pages, and the two furnaces.
#include "base/Store.h"
#include "client/player/qoSetHandler.h"
#include "client/ui/qoTabWnd.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/city/qoLinkHelper.h"
#include "features/equip/equip.h"
#include "features/equip/msg_Equip.h"
#include "features/equip/qoBagEquipHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "rules/equip/qoEquipTables.h"
#include "server/heroes/smiths.h"
#include "support/played.h"
#include "support/tables.h"
#include <algorithm>

using Type = ECommonAwardType;
// Pieces by quality and slot. The tests lean on what sets them apart: the glaive is a fate weapon
// of GuanYu and the crossbow is not, the glaive can be advanced and the purple armour can't.
constexpr int GuanYu = 2002, Glaive = 1031063, Crossbow = 1031009, Bow = 1031102, PurpleArmour = 1402003, GreenArmour = 1020301,
              WhiteArmour = 1010301, BlueHorse = 1030201;
constexpr int Drill = 2041501, StarStone = 2041701, SmallStone = 2021201;
// BetterRoundGem is one level above RoundGem, and five gems of a level make one of the next.
// OtherRoundGem has the level of RoundGem but is another kind, and DropGem has another shape, so
// it doesn't fit a round hole.
constexpr int RoundGem = 5020111, OtherRoundGem = 5020112, DropGem = 5020121, BetterRoundGem = 5030211;

// Plays the smithy's windows by taps on a player with a known purse and empty bags. piece puts
// equipment into the server's bag, login brings it to the client, and open shows it in the forge
// and remembers its id. From then on now fetches the client's present copy by that id, because the
// piece may have changed or moved to a hero. Checks compare the window with now, with the requests
// sent and with the server's own data.
struct Forge : Played {
    Forge() {
        player->data["BaseInfo"].set("Level", 60);
        for (auto* list : {"BagEquipList", "BagItemList"}) player->data.set(list, Value::list());
        // Ids of equipment are numbered from this counter, so the pieces of a test become 1, 2, 3
        // in the order they are made, and requests can be compared word for word.
        player->own("Counters").set("Equip", 0);
        player->gain({{Type::Gold, 0, 1000000}, {Type::Hero, GuanYu, 1}});
        // The client's settings outlive a test, so the questions and the chosen gem level are put
        // back to a known state before each one.
        kSetHandler->setXilianNotifyState(true);
        kSetHandler->setDecomposeNotifyState(true);
        kSetHandler->setGemLevel(0);
    }
    // Speaks to the server directly, past the windows and their own checks, and returns the code
    // of the first answer. 0 means accepted.
    int refusalOf(MSG_ID request, const Value& ask) { return Value::parse(player->hear(request, ask).at(0))["Msg"]["RetCode"].num(); }
    // A piece in the bag, as the server keeps it.
    Value piece(int item, const char* fields = "{}") {
        player->gain({Type::Item, item, 1});
        // What is gained stands last in the bag. The Value refers to that very entry, so the
        // fields set here reach the server's data without being written back.
        Value bag = player->list("BagEquipList"), equip = bag[bag.size() - 1];
        for (auto [name, value] : Value::parse(fields).fields()) equip.set(name, value);
        // Comes after the fields, because it reckons the piece's worth from them; before them it
        // would keep the figures of a plain piece.
        appraise(equip);
        return equip;
    }
    // Hero 0 means that the piece lies in the bag. A tab that is closed for it isn't an error: the
    // window falls back to the upgrade page.
    void open(const Value& equip, EEquipForgeTab tab = EEquipForgeTab::Upgrade, int hero = 0) {
        login();
        id = equip["EquipId"];
        showEquipDetailWnd(now(), hero, tab);
        pass(0.3);
    }
    Value now() const { return kBagEquipHandler->getItemFromHeroBagByItemId(id); }
    int owned(int item) const { return player->count({Type::Item, item}); }
    // The cast isn't checked, so call this only while a window with tabs is in front.
    int tab() const { return static_cast<qoTabWnd*>(frontWindow())->currTab; }
    bool shows(std::string_view path) { return see<Node>(path).shown(); }
    // Searches the node and everything beneath it for a visible label with exactly this text,
    // blanks included.
    static bool says(Node& node, const std::string& text) {
        auto* label = dynamic_cast<Label*>(&node);
        return (label && label->shown() && label->text == text) ||
               std::ranges::any_of(node.children(), [&](auto& child) { return says(*child, text); });
    }
    // Leaves the finger down. The test must lift it itself, and may look around before it does.
    void hold(std::string_view path, double seconds) {
        stage.press(0, see<Node>(path).toWorld({20, 20}));
        pass(seconds);
    }
    Value id;
};

// Five open, empty holes of one shape: the best result a roll can have, and therefore one that the
// forge and the furnace warn of losing.
static const char* fiveAlike =
    R"({"Level":40,"GemList":[{"TemplateId":0,"GemShape":3},{"TemplateId":0,"GemShape":3},{"TemplateId":0,"GemShape":3},
                                                         {"TemplateId":0,"GemShape":3},{"TemplateId":0,"GemShape":3}]})";

TEST_F(Forge, UpgradesAtTheShownPriceToTheShownValue) {
    open(piece(Glaive, R"({"Level":48,"Star":3})"));
    int gold = player->count({Type::Gold});
    std::string price = see<Digits>("price").text, promised = see<Digits>("nextValue").text;
    tap("upgrade");
    EXPECT_EQ(std::to_string(gold - player->count({Type::Gold})), price);
    EXPECT_EQ(see<Digits>("value").text, promised);

    // Pays away all but the price of the great upgrade, so it must come out at exactly zero.
    player->pay({Type::Gold, 0, player->count({Type::Gold}) - std::stoi(see<Digits>("priceSuper").text)});
    login();
    tap("upgradeSuper");
    // One upgrade has led from 48 to 49, and the great one adds ten.
    EXPECT_EQ(now()["Level"].num(), 59);
    EXPECT_EQ(player->count({Type::Gold}), 0);
    tap("upgrade");
    EXPECT_EQ(said(), "金币不足");
    player->gain({Type::Gold, 0, 1000000});
    login();
    tap("upgradeSuper");
    // Ten more would be 69, but a piece can't pass the player's level of 60, so the great upgrade
    // stops there.
    EXPECT_EQ(now()["Level"].num(), 60);
    tap("upgrade");
    EXPECT_EQ(said(), "不能超过玩家的等级");
}

// The promise and the result must be rounded alike, or the value after the tap would fall a point
// short of what was shown.
TEST_F(Forge, AnUpgradePromisesNoPointTooMany) {
    open(piece(BlueHorse, R"({"Level":21,"GemList":[{"TemplateId":0,"GemShape":1},{"TemplateId":0,"GemShape":1}]})"));
    EXPECT_EQ(see<Digits>("nextValue").text, "3410");
    tap("upgrade");
    EXPECT_EQ(see<Digits>("value").text, "3410");
}

TEST_F(Forge, TabsSayWhyTheyAreClosed) {
    open(piece(GreenArmour), EEquipForgeTab::Emchant);
    // The forge was asked for a page that this green piece doesn't have: it gives the reason and
    // opens on the upgrade page.
    EXPECT_EQ(said(), "蓝色以上品质可以装备镶嵌");
    for (auto [name, reason] :
         {std::pair("tab3", "紫色以上品质可以装备淬炼"), {"tab4", "紫色以上品质可以装备升星"}, {"tab5", "指定装备不能进行装备进阶"}}) {
        tap(name);
        EXPECT_EQ(said(), reason);
        EXPECT_EQ(tab(), EEquipForgeTab::Upgrade);
    }
    // A piece from the bag has no neighbours to leaf to.
    EXPECT_FALSE(shows("left"));

    // Forgets that this player has seen the page, so that its mark for something new shows once
    // more. The tap on the tab puts it out again.
    qoGameCore::setConfigValue("EquipGuide" + std::to_string(player->id()) + "_4", "");
    open(piece(PurpleArmour));
    EXPECT_TRUE(shows("new4"));
    tap("tab4");
    EXPECT_FALSE(shows("new4"));
    player->data["BaseInfo"].set("Level", 20);
    open(piece(PurpleArmour), EEquipForgeTab::StarUp);
    // Here the player's own level is too low, not the quality of the piece, and that is told by a
    // window instead of a message.
    EXPECT_EQ(frontWindow()->name, "LockTip");
}

TEST_F(Forge, TheServerKeepsClosedTabsClosed) {
    Value equip = piece(PurpleArmour, R"({"Level":10,"GemList":[{"TemplateId":0,"GemShape":1}]})");
    // Materials for all five requests, so that at level 20 nothing but the level can be the reason
    // for a refusal.
    player->gain({{Type::Item, Drill, 99}, {Type::Item, StarStone, 9}, {Type::Item, SmallStone, 9}, {Type::Item, RoundGem, 1}});
    login();
    // One message with the fields of all the requests together; each reads those it needs.
    Value ask = {{"SrcSlot", equipSlot(0, equip["EquipId"])}, {"Index", 1}, {"GemTid", RoundGem}, {"ItemTid", SmallStone}, {"Count", 1}};
    using M = MSG_ID;
    for (M request :
         {M::WS_Equip_GemSet_Req, M::WS_Equip_OpenHole_Req, M::WS_Equip_RefreshHole_Req, M::WS_Equip_Cuilian_Req, M::WS_Equip_UpStar_Req})
        for (int level : {20, 60}) {
            // The low level comes first: its refusal changes nothing, while the accepted request
            // afterwards spends materials and alters the piece for the next.
            player->data["BaseInfo"].set("Level", level);
            EXPECT_EQ(refusalOf(request, ask), level == 20 ? EErrorCode::NotEnoughLevel : 0) << int(request);
        }
}

TEST_F(Forge, WearingNeverDoublesAPiece) {
    Value id = piece(Glaive)["EquipId"];
    login();
    // From and to are heroes, with 0 for the bag. The target slot names no piece, so the request
    // doesn't ask for an exchange.
    auto wear = [&](int from, int to) {
        return refusalOf(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", equipSlot(from, id)}, {"DstSlot", equipSlot(to, 0)}});
    };
    EXPECT_EQ(wear(0, GuanYu), 0);
    EXPECT_NE(wear(0, GuanYu), 0);  // it has left the bag
    EXPECT_NE(wear(0, 0), 0);
    EXPECT_NE(wear(GuanYu, GuanYu), 0);
    // A swap with himself may be answered either way; what matters is that he has one piece
    // afterwards and the bag none.
    refusalOf(MSG_ID::WS_Hero_SwapEquip_Req, {{"SrcHero", GuanYu}, {"DstHero", GuanYu}});
    EXPECT_EQ(player->hero(GuanYu)["EquipList"].size(), 1);
    EXPECT_EQ(player->list("BagEquipList").size(), 0);
    Value armour = piece(WhiteArmour)["EquipId"], second = piece(Glaive)["EquipId"];
    // The armour lies in the bag but is claimed to be on the hero, which must not be believed.
    EXPECT_NE(refusalOf(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", equipSlot(GuanYu, armour)}, {"DstSlot", equipSlot(0, second)}}), 0);
}

TEST_F(Forge, LeafsThroughWhatAHeroWears) {
    Value armour = piece(1040301), glaive = piece(Glaive);
    for (auto& equip : {armour, glaive}) {
        // Out of the bag first, then onto the hero, so that the piece isn't in two places.
        takeOff(*player, {}, equip);
        putOn(*player, player->hero(GuanYu), equip);
    }
    open(armour, EEquipForgeTab::StarUp, GuanYu);
    EXPECT_EQ(see<Label>("wearer").text, "关羽");
    tap("right");  // around the end, to a piece that is too poor for stars
    EXPECT_EQ(see<Label>("name").text, "青龙偃月刀");
    EXPECT_EQ(tab(), EEquipForgeTab::Upgrade);
    // Leafing to a piece without this page changes the tab quietly, unlike a tap on the closed tab
    // itself.
    EXPECT_EQ(said(), "");
    tap("upgrade");
    // The request must name the hero and the slot of the piece now shown, not those of the one he
    // started from.
    EXPECT_TRUE(sent(MSG_ID::WS_Equip_Upgrade_Req).ends_with(R"("HeroTid":2002,"SlotType":1},"ToLevel":2}})"));
    tap("left");
    EXPECT_EQ(see<Label>("name").text, qoItemTable[1040301].name);
}

TEST_F(Forge, APieceThatAHeroPutsOnMeanwhileIsForgedAsHis) {
    open(piece(Glaive));
    EXPECT_EQ(see<Label>("wearer").text, "无");
    // He puts it on behind the window's back. The open window has to find that out by itself
    // within a moment and address the piece by the hero's slot, since it no longer lies in the
    // bag.
    player->hear(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", equipSlot(0, id)}, {"DstSlot", equipSlot(GuanYu, 0)}});
    login();
    pass(1.2);
    EXPECT_EQ(see<Label>("wearer").text, "关羽");
    tap("upgrade");
    EXPECT_NE(sent(MSG_ID::WS_Equip_Upgrade_Req).find(R"("HeroTid":2002,"SlotType":1)"), std::string::npos);
}

TEST_F(Forge, StarsCostStonesAndEndAtTheTop) {
    player->gain({Type::Item, StarStone, 10});
    open(piece(PurpleArmour, R"({"Star":19,"SLucky":1000})"), EEquipForgeTab::StarUp);
    // The luck is full and the next attempt is certain, but the bar stops at 0.99 as long as the
    // star hasn't been won.
    EXPECT_FLOAT_EQ(see<Bar>("luckBar").filled, 0.99f);
    tap("starUp");
    EXPECT_EQ(said(), "升星成功");
    EXPECT_EQ(see<Label>("page4/bonus").text, "+64%");
    // Star 20 is the last, and the button goes with it. The ten stones are spent too, so the next
    // piece leads to where more can be found.
    EXPECT_FALSE(shows("starUp"));

    open(piece(PurpleArmour), EEquipForgeTab::StarUp);
    tap("starUp");
    EXPECT_EQ(frontWindow()->name, "GetWay");
}

TEST_F(Forge, AnAttemptAtAStarSaysHowItEnded) {
    constexpr int Attempts = 40;
    player->gain({Type::Item, StarStone, 10 * Attempts});
    player->gain({Type::Gold, 0, 1'000'000});
    open(piece(PurpleArmour, R"({"Star":10})"), EEquipForgeTab::StarUp);
    int failures = 0;
    // Chance decides, so it tries until it has seen two failures, with stones for forty attempts.
    for (int attempt = 0; attempt < Attempts && failures < 2; attempt++) {
        std::string before = see<Digits>("luck").text;
        tap("starUp");
        // A failure raises the luck and a success sets it back to 0. The message must agree with
        // what the figure has done.
        bool failed = see<Digits>("luck").text != before && !see<Digits>("luck").text.starts_with("0/");
        EXPECT_EQ(said(), failed ? "升星失败，幸运值已提升" : "升星成功");
        failures += failed;
    }
    // Had nothing failed, the message for a failure would have gone untested.
    EXPECT_EQ(failures, 2);
}

TEST_F(Forge, AdvancingOpensMoreTabs) {
    auto& step = qoEquipQualityUpgradeTable.at(qoItemTable[Glaive].qualityUpgradeId, EItemQuality::Blue);
    // Exactly what one step from blue costs, so the second try must find the materials wanting.
    player->gain(step.item);
    player->gain({Type::EquipFrag, Glaive, step.frag});
    open(piece(Glaive), EEquipForgeTab::Compose);
    EXPECT_TRUE(shows("dot5"));
    EXPECT_EQ(see<Node>("tab3").grey, Node::Yes);
    tap("compose");
    EXPECT_EQ(now()["Quality"].num(), EItemQuality::Purple);
    // The tab was grey for the blue piece; purple opens it without the window being opened anew.
    EXPECT_NE(see<Node>("tab3").grey, Node::Yes);
    tap("compose");
    EXPECT_EQ(said(), "材料不足");
}

TEST_F(Forge, TemperingCountsStonesWhileAFingerRests) {
    player->gain({Type::Item, SmallStone, 4});
    open(piece(PurpleArmour, R"({"Level":30})"), EEquipForgeTab::Cuilian);
    double before = now()["AttrInfo"]["SAttr"][0][2].real();
    tap("stone1");
    EXPECT_EQ(owned(SmallStone), 3);
    // While the finger rests, the client counts the stones by itself and foretells the level. The
    // server still has three until the finger is lifted.
    hold("stone1", 1);
    EXPECT_EQ(said(), "材料已用完");
    EXPECT_EQ(owned(SmallStone), 3);
    std::string level = see<Label>("page3/nextLevel").text, exp = see<Digits>("exp").text;
    // Lifting beside the cell must send the stones just the same. The level and the experience in
    // the answer must then be those foretold.
    stage.lift(0, {700, 700});  // beside the cell
    pass(0.3);
    EXPECT_EQ(owned(SmallStone), 0);
    EXPECT_EQ(see<Label>("nowLevel").text, level);
    EXPECT_EQ(see<Digits>("exp").text, exp);
    EXPECT_GT(now()["AttrInfo"]["SAttr"][0][2].real(), before);
}

TEST_F(Forge, TemperingStopsAtThePiecesLevel) {
    player->gain({Type::Item, SmallStone, 50});
    open(piece(PurpleArmour, R"({"Level":2})"), EEquipForgeTab::Cuilian);
    hold("stone1", 1);
    EXPECT_EQ(said(), "淬炼等级不能超过装备等级");
    stage.lift(0, stage.touched);
    pass(0.3);
    // Two stones bring the piece to its limit, so two are sent although the finger rested longer
    // and fifty were there. The tap after that must send nothing.
    EXPECT_TRUE(sent().find(R"("Count":2,)") != std::string::npos);
    size_t asked = wire->sent.size();
    tap("stone1");
    EXPECT_EQ(wire->sent.size(), asked);
}

TEST_F(Forge, HolesOpenInOrder) {
    player->gain({Type::Item, Drill, 29});
    open(piece(Glaive, R"({"Level":25})"), EEquipForgeTab::Emchant);
    EXPECT_FALSE(shows("btnXilian"));
    EXPECT_EQ(see<Label>("hole4/unlock").text, "(30级解锁)");
    tap("hole4/frame");
    EXPECT_EQ(said(), "装备等级不足");
    tap("hole2/frame");
    EXPECT_EQ(said(), "先解印低等级槽");
    tap("hole1/frame");
    // Opening the first hole leaves fewer than the 20 drills that the second asks for, so the same
    // question ends in a refusal there.
    tap("yes");
    EXPECT_EQ(now()["GemList"].size(), 1);
    tap("hole2/frame");
    EXPECT_EQ(see<Label>("question").text, "灵槽开孔需要花费20个金刚钻，是否进行开孔？");
    tap("yes");
    EXPECT_EQ(said(), "金刚钻不足");
    EXPECT_EQ(frontWindow()->name, "EquipXilian");
}

TEST_F(Forge, SomeTapsAtAHoleDoNotOpenItUnread) {
    player->gain({Type::Item, Drill, 29});
    open(piece(Glaive, R"({"Level":25})"), EEquipForgeTab::Emchant);
    tap("hole1/frame");
    auto& yes = see<Node>("yes");
    Point at = yes.toWorld({yes.width / 2, yes.height / 2});  // over another hole
    // These taps come in a row straight after the question has appeared and must not count as a
    // yes. After a short rest the same point does.
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(now()["GemList"].size(), 0);
    pass(0.3);
    stage.tap(at);
    pass(0.3);
    EXPECT_EQ(now()["GemList"].size(), 1);
}

TEST_F(Forge, GemsAreSetReplacedAndTakenOut) {
    for (int gem : {RoundGem, BetterRoundGem, DropGem}) player->gain({Type::Item, gem, 1});
    open(piece(Glaive, R"({"Level":10,"GemList":[{"TemplateId":5020111,"GemShape":1},{"TemplateId":0,"GemShape":1}]})"),
         EEquipForgeTab::Emchant);
    EXPECT_FALSE(shows("link1"));
    tap("hole2/frame");
    tap("tab2");
    // A drop gem for a round hole: nothing is set, and the list stays open for a better choice.
    tap("gems/0/cell");  // of another shape
    tap("tab1");
    // The better gem stands first, so this is the plain one. Both holes then hold a gem and the
    // link between them lights up.
    tap("gems/1/cell");
    EXPECT_EQ(now()["GemList"][1]["TemplateId"].num(), RoundGem);
    EXPECT_TRUE(shows("link1"));
    EXPECT_EQ(see<Label>("page2/bonus").text, "主属性+10%");

    // The dot tells that the bag holds a better gem than the one in the hole; it goes out once
    // that one is set.
    EXPECT_TRUE(shows("hole1/dot"));
    tap("hole1/frame");
    tap("btnTi");
    tap("gems/0/cell");
    EXPECT_FALSE(shows("hole1/dot"));
    tap("hole1/frame");
    tap("btnXie");
    // The plain gem from the bag sits in hole 2 and the one from hole 1 has come back, the better
    // one was set and taken out, and the drop gem was refused: one of each.
    EXPECT_EQ((std::array{owned(RoundGem), owned(BetterRoundGem), owned(DropGem)}), (std::array{1, 1, 1}));
    EXPECT_FALSE(shows("link1"));
}

namespace {
// Built by hand inside a callback and not by TEST_F, so GoogleTest runs neither SetUp nor TearDown
// for it; the constructors must do the whole preparation. The empty TestBody is there because the
// base class demands one.
struct Shares : Forge {
    void TestBody() override {}
    void play() {
        open(piece(Glaive, R"({"GemList":[{"TemplateId":5020111,"GemShape":1}]})"));
        // The blank before the words belongs to the text, since says compares it whole.
        EXPECT_TRUE(says(see<Node>("sheet"), " 物攻+5%"));
        Bonus bonus;
        addEquipment(Value::list({{{"EEquipType", 1}, {"Equip", now()}}}), bonus);
        EXPECT_DOUBLE_EQ(bonus.shares[EAttrType::PhysicAttack], 0.05);
    }
};
}

TEST(ForgeTables, AGemMayGiveAShare) {
    // The first function may alter each table before play reads it; the second builds the fixture
    // afterwards, so that it meets the altered tables.
    playWith(
        [](const std::string& table, const std::string&) {
            std::string changed = table, fixed = "[[5,1,30,0]]";
            // Turns the gem's fixed 30 points into a share of 0.05, which the sheet must show as
            // 5% and the bonus must carry as a share. Tables without this entry pass unchanged.
            if (size_t at = table.find(fixed); at != table.npos) changed.replace(at, fixed.size(), "[[5,2,0.05,0]]");
            return changed;
        },
        [] { Shares().play(); });
}

TEST_F(Forge, RollingAsksUntilItIsToldNotTo) {
    player->gain({Type::Item, Drill, 15});
    open(piece(Glaive, R"({"GemList":[{"TemplateId":0,"GemShape":1}]})"), EEquipForgeTab::Emchant);
    tap("btnXilian");
    tap("notice");
    tap("yes");
    tap("btnXilian");
    // Two rolls at 5 drills each leave 5 of 15. The second went through without a question,
    // because notice was ticked in the first.
    EXPECT_EQ(owned(Drill), 5);

    open(piece(Glaive, fiveAlike), EEquipForgeTab::Emchant);
    EXPECT_EQ(see<Label>("fullSet").text, "(全镶嵌+100%)");
    tap("btnXilian");
    // Ticking notice doesn't cover a set of five alike: nothing is spent until this warning has
    // been answered as well.
    EXPECT_EQ(owned(Drill), 5);  // this one is always warned of
    tap("right");
    EXPECT_EQ(owned(Drill), 0);
}

TEST_F(Forge, APerfectRollHoldsTheButtonBack) {
    player->gain({Type::Item, Drill, 5});
    kSetHandler->setXilianNotifyState(false);
    open(piece(Glaive, R"({"Level":40,"GemList":[{"TemplateId":0,"GemShape":1}]})"), EEquipForgeTab::Emchant);
    ::tap("btnXilian");
    // A Value shares what it refers to, so the piece is copied by way of its text. Otherwise
    // setting the holes would change the client's piece before the answer arrives.
    Value rolled = Value::parse(now().json());
    rolled.set("GemList", Value::parse(fiveAlike)["GemList"]);
    answer(MSG_ID::WS_Equip_RefreshHole_Ack, {{"DataChange", {{"BagEquip", {{"Update", Value::list({rolled})}}}}}});
    EXPECT_FALSE(see<Button>("btnXilian").enabled);
    pass(4);  // the success is shown
    // The button stays shut even after the success has been shown, so that a finger still tapping
    // doesn't roll the perfect set away. Leaving the page and coming back opens it.
    EXPECT_FALSE(see<Button>("btnXilian").enabled);
    tap("tab1");
    tap("tab2");
    EXPECT_TRUE(see<Button>("btnXilian").enabled);
}

TEST_F(Forge, WhatIsReadStaysWhereItIsWhileNothingChanges) {
    open(piece(PurpleArmour, R"({"Level":20,"Star":3})"));
    auto& sheet = see<Scroll>("sheetView");
    // The sheet must be longer than its view by more than 40, or the scrolling below would prove
    // nothing.
    ASSERT_GT(sheet.most().y, 40);
    sheet.scrollTo({0, 40});
    // Long enough for the window to look at its data again. Finding nothing new, it must not jump
    // to the top; after an upgrade it does.
    pass(1.2);
    EXPECT_EQ(sheet.offset().y, 40);
    tap("upgrade");
    EXPECT_EQ(sheet.offset().y, 0);
}

TEST_F(Forge, AHeroWearsWhatIsChosenOrComposed) {
    piece(WhiteArmour);
    player->gain({Type::EquipFrag, GreenArmour, 40});
    login();
    auto worn = [] { return kHeroHandler->getHeroEquipByPos(GuanYu, EEquipType::Mount)["Equip"]["TemplateId"].num(); };
    showEquipSelectWnd(GuanYu, EEquipType::Mount);
    tap("btnWear");
    EXPECT_EQ(worn(), WhiteArmour);

    showEquipSelectWnd(GuanYu, EEquipType::Mount);  // the bag is empty: the row of the separator comes first
    // Cards 0 to 3 are the row of the separator, so 4 and 5 are the first kinds below it. Of this
    // one he has no fragments, so its button just tells where to find it.
    tap("cards/5/cell");
    EXPECT_EQ(see<Button>("btnGetWay").title->text, "获取途径");
    tap("cards/4/cell");
    EXPECT_EQ(see<Label>("needed").text, "合成需要碎片：20");
    tap("btnGetWay");
    tap("compose");
    // 40 fragments less the 20 for the first piece leave just enough for the second, after which
    // the window closes by itself.
    EXPECT_EQ(see<Digits>("count").text, "20/20");
    tap("compose");
    ASSERT_TRUE(until("EquipSelect"));
    tap("btnWear");
    EXPECT_EQ(worn(), GreenArmour);
    // Two green pieces were made and one of them is worn; the other lies in the bag with the white
    // one he took off.
    EXPECT_EQ(player->list("BagEquipList").size(), 2);
}

// Both weapons are new and of one quality, so the fate decides the order, among his own pieces as
// well as among the kinds below. The crossbow is made first, so the order of the bag alone would
// put it in front.
TEST_F(Forge, OfEqualPiecesHeFindsTheOneThatHisFateAsksFor) {
    piece(Crossbow);
    piece(Glaive);
    login();
    showEquipSelectWnd(GuanYu, EEquipType::Weapon);
    EXPECT_EQ(see<Label>("name").text, "青龙偃月刀");
    auto& cards = see<Rows>("cards");
    // One row of his own pieces and one for the separator are passed over, then the search runs to
    // whichever of the two names comes first.
    int kind = 2 * cards.columns;  // below the separator
    while (cards[kind].label("name")->text != "青龙偃月刀" && cards[kind].label("name")->text != "伏弩") kind++;
    EXPECT_EQ(cards[kind].label("name")->text, "青龙偃月刀");
}

TEST_F(Forge, TheChosenPieceStaysChosenWhileOthersComeAndGo) {
    piece(WhiteArmour);
    Value green = piece(GreenArmour);
    login();
    showEquipSelectWnd(GuanYu, EEquipType::Mount);
    auto chosen = [this] {
        auto& cards = see<Rows>("cards");
        for (int i = 0; i < cards.count(); i++)
            if (cards[i].node("chosen")->visible) return cards[i].label("name")->text;
        return std::string();
    };
    std::string first = chosen(), second = see<Label>("cards/1/name").text;
    ASSERT_NE(first, second);
    tap("cards/1/cell");
    piece(GreenArmour, R"({"Quality":7})");  // the best stand first
    login();
    pass(1.1);
    // The new piece has pushed the others along. The choice must follow the piece and not the
    // place of its card.
    EXPECT_NE(see<Label>("cards/1/name").text, second);
    EXPECT_EQ(chosen(), second);
    player->data.set("BagEquipList", Value::list({green}));
    login();
    pass(1.1);
    // The chosen white piece is gone, so the choice falls on the one that is left.
    EXPECT_EQ(chosen(), qoItemTable[GreenArmour].name);
}

TEST_F(Forge, APieceMadeOfFragmentsIsSeenInItsList) {
    player->gain({Type::EquipFrag, Bow, 60});
    login();
    showEquipSelectWnd(GuanYu, EEquipType::Weapon);
    auto& cards = see<Rows>("cards");
    int fragments = 0;
    while (cards[fragments].label("name")->text != qoItemTable[Bow].name) fragments++;
    cards.showRow(fragments);
    // The list must really be scrolled down by more than a card, or the first card would be in
    // sight without any doing.
    ASSERT_GT(cards.offset().y, cards[0].root()->height);
    tap("cards/" + std::to_string(fragments) + "/cell");
    tap("btnGetWay");
    tap("compose");
    tap("close");
    Node& chosen = *cards[0].node("chosen");
    EXPECT_TRUE(chosen.shown());
    // The new piece becomes the first card and is chosen. Being shown isn't enough, as it could
    // still lie above the visible part, so its middle has to be inside the list.
    EXPECT_TRUE(onStage(cards).has(chosen.toWorld({chosen.width / 2, chosen.height / 2})));
}

TEST_F(Forge, OnlyALongListPointsBelow) {
    login();
    for (auto [slot, more] : {std::pair(EEquipType::Weapon, true), {EEquipType::Cloak, false}}) {
        showEquipSelectWnd(GuanYu, slot);
        pass(0.3);
        EXPECT_EQ(see<Node>("more").visible, more) << slot;
    }
}

TEST_F(Forge, ATipShowsStarsFromPurpleOn) {
    Value fine = piece(PurpleArmour, R"({"Star":7,"CLevel":3})"), poor = piece(GreenArmour);
    login();
    showEquipTipsWnd(fine, 0, EEquipType::Mount);
    EXPECT_EQ(see<Label>("name").text, "荆棘战铠+3");
    EXPECT_TRUE(shows("stars"));
    showEquipTipsWnd(poor, 0, EEquipType::Mount);
    EXPECT_FALSE(shows("stars"));
    // A tap that comes too soon after opening might be ignored, so the tap beside the tip waits a
    // moment.
    pass(0.5);
    stage.tap({60, 60});
    EXPECT_FALSE(frontWindow());
}

// The bar beside a list comes only where a tenth of it is out of sight.
TEST_F(Forge, ASheetThatHasNoBarIsSeenWhole) {
    auto isWhole = [this] {
        pass(0.3);
        auto& view = see<Scroll>("sheetView");
        // Either all of it fits, with a tenth of a point for rounding, or enough is hidden for the
        // bar to show. With a view of 100, a content of 120 is fine, since 100 is less than 108,
        // but 105 is not: five points would be missing and nothing would tell.
        return view.content->height <= view.height + 0.1f || view.height < 0.9f * view.content->height;
    };
    login();
    showEquipSelectWnd(GuanYu, EEquipType::Mount);
    for (int i = 0; i < see<Rows>("cards").count(); i++) {
        // The cards of the separator's row have nothing to tap.
        if (see<Rows>("cards")[i].node("card")->visible) tap("cards/" + std::to_string(i) + "/cell");
        EXPECT_TRUE(isWhole()) << see<Label>("name").text;
    }
    for (Value equip : {piece(PurpleArmour), piece(Glaive)})
        for (int gems = 0; gems <= 5; gems++) {
            if (gems) equip["GemList"].add({{"TemplateId", RoundGem}, {"GemShape", 1}});
            appraise(equip);
            showEquipTipsWnd(equip, 0, EEquipType::Mount);
            EXPECT_TRUE(isWhole()) << gems << " gems on a card";
            open(equip);
            EXPECT_TRUE(isWhole()) << gems << " gems in the forge";
        }
}

TEST_F(Forge, FragmentsMakeAHero) {
    player->gain({{Type::HeroFrag, 2004, 500}, {Type::Soul, 0, 100000}});
    login();
    showFragComposeWnd(g_GameData["HeroFragList"].find("TemplateId", 2004), ELinkType::Hero);
    EXPECT_FALSE(shows("money"));
    tap("compose");
    EXPECT_TRUE(kHeroHandler->hasHeroByTemplateId(2004));
    // With the hero made, the window has no further use and must have closed by itself, wherever
    // it stood among the others.
    for (auto* window : g_Scene->shown()) EXPECT_NE(window->name, "FragCompose");
}

// ---- The furnaces

TEST_F(Forge, TheSmithyLeadsOnOrSaysWhyNot) {
    // One level below the 25 that the message about passing on experience names.
    player->data["BaseInfo"].set("Level", 24);
    login();
    showDecomposeList();
    tap("reset");
    EXPECT_EQ(said(), "武将回炉活动暂未开放");
    tap("chuangong");
    EXPECT_EQ(said(), "武将传功25级开放");
    tap("equip");
    tap("autoAdd");
    EXPECT_EQ(said(), "目前没有可熔炼装备");
    tap("smelt");
    EXPECT_EQ(said(), "请选择熔炼材料");
}

TEST_F(Forge, TheSmithyAsksWhatIsOpenAtTheTap) {
    login();
    auto act = [](bool running) {
        // Start and end at 0 stand for an event that is running; an empty object stands for none.
        g_GameData.set("ActivityGm", Value::parse(running ? R"({"HeroReset":[{"GmBaseInfo":{"ActStartTm":0,"ActEndTm":0}}]})" : "{}"));
    };
    act(true);
    showDecomposeList();
    pass(0.3);
    EXPECT_EQ(see<Node>("reset").grey, Node::AsAbove);
    // The event ends while the window still shows the button as open. The tap must ask again
    // instead of going by the colour.
    act(false);
    ::tap("reset");
    EXPECT_EQ(said(), "武将回炉活动暂未开放");
    EXPECT_EQ(frontWindow()->name, "DecomposeList");
}

TEST_F(Forge, AdviceLeadsToAPieceThatItIsAbout) {
    constexpr int WoodenSword = 1010101;
    piece(WoodenSword);
    auto follow = [&] {
        login();
        execLink("equip_compose");
        pass(0.5);
        return see<Label>("name").text;
    };
    EXPECT_EQ(follow(), "木剑");
    // The sword is his only piece and can't be advanced, so the forge opens on it and says so.
    // With the glaive in the bag the same link must pass the sword over.
    EXPECT_EQ(said(), "指定装备不能进行装备进阶");
    piece(Glaive);
    EXPECT_EQ(follow(), "青龙偃月刀");
    EXPECT_EQ(tab(), EEquipForgeTab::Compose);
}

TEST_F(Forge, WhiteEquipmentPromisesNoSoul) {
    piece(WhiteArmour);
    login();
    showEquipDecompose();
    tap("autoAdd");
    tap("smelt");
    EXPECT_TRUE(says(see<Node>("gold"), std::to_string(meltPiece(g_GameData["BagEquipList"][0]).gold)));
    EXPECT_TRUE(says(see<Node>("soul"), "0"));
}

TEST_F(Forge, TheFurnaceTakesFirstWhatNobodyMisses) {
    // Allows blue pieces to be smelted; they are all blue here, so the choice among them depends
    // on their worth to him.
    kSetHandler->setDecomposeQuality(EItemQuality::Blue, true);
    // Made before the plain ones, so a furnace that simply followed the bag would take them first.
    Value awaited = piece(Glaive), tempered = piece(Crossbow, R"({"CLevel":1})");
    for (int i = 0; i < 5; i++) piece(Crossbow);
    login();
    showEquipDecompose();
    tap("autoAdd");
    tap("smelt");
    tap("btnUse");
    // Seven pieces and five places: the five plain crossbows burn, while the fate weapon and the
    // tempered one remain.
    ASSERT_EQ(player->list("BagEquipList").size(), 2);
    for (auto& kept : {awaited, tempered}) EXPECT_TRUE(player->list("BagEquipList").find("EquipId", kept["EquipId"]));
}

TEST_F(Forge, SmeltsWhatTheSettingsAllow) {
    kSetHandler->setDecomposeQuality(EItemQuality::Purple, false);
    for (int i = 0; i < 6; i++) piece(PurpleArmour);
    login();
    showEquipDecompose();
    tap("autoAdd");
    EXPECT_EQ(said(), "背包中的装备已被设置熔炼保护,请在熔炼设置中处理");
    tap("settings");
    // Lifts the protection of purple pieces, which the message above has pointed to.
    tap("rows/2/choose");
    tap("close");
    tap("autoAdd");
    // Protected again after the furnace has been filled: what lies in it already stays there, and
    // the setting doesn't outlive the test.
    kSetHandler->setDecomposeQuality(EItemQuality::Purple, false);
    pass(0.6);
    // A long press shows the tip and leaves the piece in its place; a short tap takes it out.
    hold("slot1", 0.5);  // only its tip
    stage.lift(0, stage.touched);
    tap("slot2");
    EXPECT_TRUE(shows("slot1") && !shows("slot2") && shows("slot3"));
    tap("smelt");
    EXPECT_EQ(see<Label>("lbEquipName").text, "炼化将返还:");
    tap("btnUse");
    // Five went in and one was taken out, so four burn for 120 souls each and two of the six
    // remain.
    EXPECT_EQ(player->list("BagEquipList").size(), 2);
    EXPECT_EQ(player->count({Type::EquipSoul}), 4 * 120);
    pass(1.5);
    EXPECT_EQ(see<Digits>("chosen").text, "0/5");
}

TEST_F(Forge, MaterialsArePickedByHand) {
    piece(Glaive, fiveAlike);
    for (int i = 0; i < 4; i++) piece(WhiteArmour);
    player->gain({Type::EquipFrag, Glaive, 12});
    login();
    showEquipDecompose();
    tap("notice");
    tap("add3");
    for (int i = 0; i < 5; i++) tap("cards/" + std::to_string(i) + "/cell");
    tap("tab1");
    tap("cards/0/cell");
    EXPECT_EQ(said(), "熔炼位已满");
    // Frees the last place, that of piece 5, for the fragments.
    tap("slot5");
    tap("cards/0/cell");
    // All 12 fragments, less one: 11, as the request must say.
    tap("greatest");
    tap("less");
    stage.tap({60, 60});  // beside the window of the count
    tap("confirm");
    tap("smelt");
    // Nothing has burnt yet. The warning comes although notice was tapped above, because the
    // glaive has five holes of one shape.
    EXPECT_EQ(player->list("BagEquipList").size(), 5);  // five holes of a shape are warned of
    tap("right");
    EXPECT_TRUE(sent(MSG_ID::WS_Equip_Decompose_Req).ends_with(R"("EquipList":[1,2,3,4],"FragList":[[1031063,11]]}})"))
        << sent(MSG_ID::WS_Equip_Decompose_Req);
}

TEST_F(Forge, WhatTheFireKeepsIsTold) {
    piece(Glaive, R"({"Level":40,"CLevel":6,"Star":2})");
    login();
    showEquipDecompose();
    tap("add1");
    tap("cards/0/cell");
    tap("confirm");
    tap("smelt");
    // The letter of the loss names what this piece has: it is a fate weapon, and its tempering and
    // stars aren't paid back.
    EXPECT_EQ(see<Label>("lost").text, "青龙偃月刀是关羽的缘分装备。\n淬炼、升星所用的材料不会返还。");
}

// The answer was lost with the line, or a rival's notice came first.
TEST_F(Forge, WhatHasBeenSpentLeavesTheFurnace) {
    piece(Glaive);
    piece(WhiteArmour);
    player->gain({Type::EquipFrag, Glaive, 12});
    login();
    showEquipDecompose();
    tap("add1");
    tap("cards/1/cell");
    tap("cards/0/cell");
    tap("tab1");
    tap("cards/0/cell");
    tap("least");
    stage.tap({60, 60});
    tap("confirm");
    EXPECT_EQ(see<Digits>("chosen").text, "3/5");
    // Burns piece 1 and one fragment on the server without the furnace's knowledge, though both
    // kinds lie in it.
    player->hear(MSG_ID::WS_Equip_Decompose_Req, {{"EquipList", Value::list({1})}, {"FragList", Value::list({Value::list({Glaive, 1})})}});
    login();
    pass(1.2);
    // The piece has gone and so have the fragments, whose number no longer is what he chose from.
    // The white piece alone is left in the furnace.
    EXPECT_EQ(see<Digits>("chosen").text, "1/5");
    tap("smelt");
    tap("btnUse");
    EXPECT_EQ(player->list("BagEquipList").size(), 0);
    // 12 less the one spent above: the smelting afterwards took no fragment.
    EXPECT_EQ(player->count({Type::EquipFrag, Glaive}), 11);
}

TEST_F(Forge, FragmentsThatAreSpentElsewhereAreCountedAnew) {
    player->gain({Type::EquipFrag, WhiteArmour, 3});
    login();
    showFragComposeWnd(g_GameData["EquipFragList"].find("TemplateId", WhiteArmour), ELinkType::Equip);
    EXPECT_EQ(see<Digits>("count").text, "3/1");
    player->hear(MSG_ID::WS_Equip_Compose_Req, {{"TemplateId", WhiteArmour}});
    login();
    // The window stays open and has to count again by itself; one of three fragments has been
    // spent on a piece meanwhile.
    pass(1.2);
    EXPECT_EQ(see<Digits>("count").text, "2/1");
}

TEST_F(Forge, WhoWearsSuchAPieceReadsWhatElseItsFragmentsAreFor) {
    // Opens the window afresh each time, so its words follow what he owns and wears at that
    // moment.
    auto words = [this] {
        login();
        showFragComposeWnd(g_GameData["EquipFragList"].find("TemplateId", Glaive), ELinkType::Equip);
        return see<Label>("otherUse").text;
    };
    player->gain({Type::EquipFrag, Glaive, 30});
    EXPECT_EQ(words(), "");
    Value slot = equipSlot(0, piece(Glaive)["EquipId"]);
    player->hear(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", slot}, {"DstSlot", equipSlot(GuanYu, 0)}});
    // The hint comes once such a piece is worn: composing a second would use up fragments that the
    // first needs to advance.
    EXPECT_EQ(words(), "已有此装备，它进阶需要40个碎片。");
}

TEST_F(Forge, APieceOfTheBagIsTakenApart) {
    Value equip = piece(Glaive);
    login();
    showEquipResolveWnd(equip);
    EXPECT_EQ(see<Label>("lbEquipName").text, "拆解[青龙偃月刀]将返还:");
    tap("btnUse");
    // The client's own bag is looked at, so the answer must have reached it and not just the
    // server.
    EXPECT_EQ(g_GameData["BagEquipList"].size(), 0);
}

TEST_F(Forge, GemsAreFilledUpByKindThenByLevel) {
    struct Case {
        std::vector<std::pair<int, int>> bag;
        bool pickFirst;
        const char* expected;
    };
    // First, three plain gems are too few, so the better ones are taken though of higher level.
    // Second, the picked gem sets the kind, and six of it are enough. Third, the kind runs out
    // after three, and two of another kind of the same level fill the rest.
    const Case cases[] = {
        {{{RoundGem, 3}, {BetterRoundGem, 7}}, false, "[5030211,5030211,5030211,5030211,5030211]"},
        {{{RoundGem, 6}, {OtherRoundGem, 6}}, true, "[5020111,5020111,5020111,5020111,5020111]"},
        {{{RoundGem, 3}, {DropGem, 2}}, true, "[5020111,5020111,5020111,5020121,5020121]"},
    };
    for (auto& [bag, pickFirst, expected] : cases) {
        player->data.set("BagItemList", Value::list());
        for (auto [gem, count] : bag) player->gain({Type::Item, gem, count});
        login();
        showGemsDecompose();
        if (pickFirst) {
            tap("add1");
            tap("cards/0/cell");
        }
        tap("autoAdd");
        // A mixed furnace may yield more than one kind, and a second possible result is then
        // shown; this happens in the last case alone.
        EXPECT_EQ(shows("may2"), bag.back().first == DropGem);
        tap("compose");
        EXPECT_NE(sent().find(expected), std::string::npos) << sent();
        EXPECT_TRUE(until([&] { return shows("result"); }));
        tap("close");
    }
}

TEST_F(Forge, GemsOfOneLevelOnly) {
    player->gain({{Type::Item, RoundGem, 4}, {Type::Item, BetterRoundGem, 5}});
    login();
    showGemsDecompose();
    tap("add1");
    tap("cards/0/cell");
    tap("autoAdd");
    // The picked gem fixes the level, and four of that level can't fill five places. The five of
    // the next level must not be mixed in.
    EXPECT_EQ(said(), "没有宝石可自动添加");
    tap("compose");
    EXPECT_EQ(said(), "合成宝石数量不足");
    tap("add2");
    tap("cards/1/cell");
    // The gem of another level is refused and the list stays open for another choice.
    EXPECT_EQ(frontWindow()->name, "GemsDecomposeSelect");
    EXPECT_EQ(said(), "只能放入同级宝石");
}

TEST_F(Forge, ASecondTapIsNotToldThatTheFurnaceIsEmptyWhileItBurns) {
    player->gain({Type::Item, RoundGem, 10});
    login();
    showGemsDecompose();
    tap("autoAdd");
    tap("compose");
    tap("compose");
    // The first tap has already emptied the furnace, but its fire still burns. A message that gems
    // are lacking would be about a furnace he has just filled, so the tap passes in silence.
    EXPECT_EQ(said(), "");
    EXPECT_TRUE(until([&] { return shows("result"); }));
    tap("compose");
    EXPECT_EQ(said(), "合成宝石数量不足");
    // Five of ten are gone, so the second tap hasn't composed again.
    EXPECT_EQ(owned(RoundGem), 5);
}

TEST_F(Forge, NoblesComposeAllGemsAtOnce) {
    player->gain({{Type::Item, RoundGem, 11}, {Type::Item, BetterRoundGem, 3}});
    login();
    showGemsDecompose();
    // The button needs a VIP level, and 7 is enough for it.
    EXPECT_FALSE(see<Button>("fast").enabled);
    tap("close");
    player->data["BaseInfo"].set("VipLevel", 7);
    login();
    showGemsDecompose();
    tap("fast");
    // The constructor has set the gem level to 0, which means that none is chosen yet.
    EXPECT_EQ(said(), "先进行合成设置吧～");
    tap("rows/1/choose");
    tap("close");
    tap("fast");
    tap("right");
    auto count = [](int level) { return kBagItemHandler->getGemsCountByLevel(level); };
    // Eleven of the first level give two of the second and leave one; with the three he has those
    // make five, which give one of the third. What is made on the way counts for the next step.
    EXPECT_EQ((std::array{count(1), count(2), count(3)}), (std::array{1, 0, 1}));
}
