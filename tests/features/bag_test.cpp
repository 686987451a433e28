#include "client/player/qoTimeHandler.h"
#include "client/ui/CountBox.h"
#include "client/ui/named.h"
#include "features/bag/bag.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "support/game.h"
#include "support/server.h"
#include <fmt/core.h>

// Each test starts from the same bag: eight stacks of items, one piece of equipment and two kinds
// of fragments, with room for 10. Many numbers expected below follow from this, such as 25 pills,
// 3 keys and 12 boxes.
struct Bag : Game {
    Bag() {
        g_GameData = Value::parse(R"({
            "BaseInfo":{"Level":60}, "GameEnvInfo":{"ServTime":1000,"TimeZone":0}, "CapacityInfo":{"Bag":10}, "Wealth":{"Gold":0,"Diamond":100},
            "BagItemList":[{"TemplateId":2040301,"Count":25},{"TemplateId":2030001,"Count":1},{"TemplateId":3062402,"Count":12},{"TemplateId":3023021,"Count":12},
                           {"TemplateId":4020001,"Count":3},{"TemplateId":3062311,"Count":2},{"TemplateId":6510021,"Count":1},{"TemplateId":77,"Count":1}],
            "BagEquipList":[{"EquipId":7,"TemplateId":1010101,"Quality":3,"Level":5,"Star":5,"GemList":[]}],
            "EquipFragList":[{"TemplateId":1020301,"Count":20},{"TemplateId":1030501,"Count":12}]})");
        // Made anew once the data is in place, so that no qoSelf from an earlier state is left.
        g_Self = std::make_unique<qoSelf>();
    }
    std::string asked() { return see<Label>("text").text; }
    // Builds the exact text that sent() is compared with, so the fields must be given in the order
    // in which the client writes them. Doubled braces are literal ones for fmt: the fields {} give
    // a Msg that is an empty record.
    static std::string message(MSG_ID id, const char* fields) {
        return fmt::format(R"({{"Header":{{"MsgID":{}}},"Msg":{}}})", int(id), fields);
    }
    void items(int filter) {
        showBagWnd();
        tap("tab2");
        tap("filter" + std::to_string(filter));
    }
};

TEST_F(Bag, ShowsWhatThePlayerHas) {
    showBagWnd();
    EXPECT_EQ(see<Label>("name").text, "锦衣");  // what can be composed comes first
    EXPECT_EQ(see<Button>("act").title->text, "合成");
    tap("items/1/cell");
    EXPECT_EQ(see<Label>("name").text, "木剑");
    EXPECT_TRUE(see<Node>("items/1/chosen").visible);
    EXPECT_FALSE(see<Node>("items/0/chosen").visible);
    // The fragments in this cell aren't enough to compose from, so the button leads to their
    // sources instead.
    tap("items/2/cell");
    EXPECT_EQ(see<Button>("act").title->text, "获取途径");
    EXPECT_EQ(see<Label>("room").text, "装备容量:1/10");
    tap("tab2");
    // Room is counted in stacks and not in pieces: the 25 pills take one place of the ten.
    EXPECT_EQ(see<Label>("room").text, "道具容量:8/10");
    tap("filter3");
    EXPECT_EQ(see<Rows>("items").count(), 2);
    tap("filter4");
    EXPECT_TRUE(see<Node>("nothing").visible);
}

// Composing takes 20 fragments here. From 45 the first time leaves 25, which is enough to stay on
// the same thing; the second leaves 5, and the choice must move on to the other one.
TEST_F(Bag, WhoHasComposedAllThatHeCouldIsLedToTheNext) {
    g_GameData.set("EquipFragList", Value::parse(R"([{"TemplateId":1020301,"Count":45},{"TemplateId":1030501,"Count":30}])"));
    showBagWnd();
    for (auto [left, chosen] : {std::pair(25, 1020301), {5, 1030501}}) {
        answer(MSG_ID::WS_Equip_Compose_Ack,
               {{"DataChange", {{"EquipFrag", {{"Update", Value::list({{{"TemplateId", 1020301}, {"Count", left}}})}}}}}});
        pass(1.1);
        EXPECT_EQ(see<Label>("name").text, qoItemTable[chosen].name);
        EXPECT_EQ(see<Button>("act").title->text, "合成");
    }
}

// A single thing needs just the question, while a stack of 25 first asks for a number and then the
// same question.
TEST_F(Bag, SellsOneAtOnceAndManyByNumber) {
    items(3);
    tap("items/1/cell");
    EXPECT_EQ(see<Label>("name").text, "扫荡卷");
    tap("sellOne");
    EXPECT_EQ(asked(), "确定出售扫荡卷吗？");
    tap("right");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Bag_SaleItem_Req, R"({"ItemList":[[2030001,1]]})"));
    // The answer takes the sold thing out of the bag, so the next sellOne meets the pills.
    answer(MSG_ID::WS_Bag_SaleItem_Ack, Value::parse(R"({"DataChange":{"BagItem":{"Del":[2030001]}}})"));

    tap("sellOne");
    tap("greatest");
    tap("less");
    // The greatest number is 25, less makes it 24, and at 1000 apiece that is 24000.
    EXPECT_EQ(see<Digits>("total").text, "24000");
    tap("edit");
    stage.key(KeyPress::Back);
    stage.key(KeyPress::Back);  // it says 1 now, which gives way
    stage.type("9");
    stage.type("9");
    // The two nines typed would make 99, which is held down to the 25 that he owns.
    EXPECT_EQ(see<CountBox>("count").count(), 25);
    tap("confirm");
    tap("right");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Bag_SaleItem_Req, R"({"ItemList":[[2040301,25]]})"));
    answer(MSG_ID::WS_Bag_SaleItem_Ack, Value::parse(R"({"DataChange":{"BagItem":{"Del":[2040301]}}})"));
    pass(0.5);
    EXPECT_EQ(frontWindow()->name, "Bag");  // the question about the number has gone by itself

    tap("filter2");
    tap("sellOne");
    EXPECT_EQ(said(), "此商品不可出售");
}

// After a tap on the edit box the first digit replaces the number and further ones are added: 2,
// then 20. The tap on less changes the number in between, and a fresh tap on the box lets 3
// replace it whole.
TEST_F(Bag, ATypedNumberTakesThePlaceOfTheOneThatStands) {
    showItemCountSelcetWnd(g_GameData["BagItemList"][0], EBagItemOption::E_SALE);
    tap("edit");
    stage.type("2");
    EXPECT_EQ(see<Digits>("total").text, "2000");
    stage.type("0");
    EXPECT_EQ(see<CountBox>("count").count(), 20);
    tap("less");
    tap("edit");
    stage.type("3");
    EXPECT_EQ(see<CountBox>("count").count(), 3);
}

TEST_F(Bag, ATypedNumberIsSeenWhole) {
    showItemCountSelcetWnd({{"TemplateId", 2040301}, {"Count", 500}}, EBagItemOption::E_SALE);
    tap("edit");
    stage.type("20");
    auto& edit = see<EditBox>("edit");
    float digit = TextLines("2", edit.style).size.x;
    // The text is centred, so 20 reaches one digit's width to either side of the middle. A point
    // 0.8 digits to the left is nearer to the front edge of the 2 than to its back, so the cursor
    // goes before it and typing 1 gives 120.
    stage.tap(edit.toWorld({edit.width / 2 - digit * 0.8f, edit.height / 2}));  // in front of the 2
    stage.type("1");
    EXPECT_EQ(see<CountBox>("count").count(), 120);
}

// A change to something else must leave the open question alone. A change to the very thing raises
// the limit from 25 to 30 but keeps the number already chosen.
TEST_F(Bag, AsksOnWhateverElseComesIntoTheBag) {
    showItemCountSelcetWnd(g_GameData["BagItemList"][0], EBagItemOption::E_SALE);
    tap("greatest");
    answer(MSG_ID::WS_Equip_GemRemove_Ack, Value::parse(R"({"DataChange":{"BagItem":{"Update":[{"TemplateId":2030001,"Count":9}]}}})"));
    pass(0.3);
    ASSERT_EQ(frontWindow()->name, "ItemCountSelect");
    answer(MSG_ID::WS_Equip_GemRemove_Ack, Value::parse(R"({"DataChange":{"BagItem":{"Update":[{"TemplateId":2040301,"Count":30}]}}})"));
    pass(0.3);
    EXPECT_EQ(see<CountBox>("count").count(), 25);
    EXPECT_EQ(see<CountBox>("count").most(), 30);
    EXPECT_EQ(see<Digits>("owned").text, "30");
}

// He has 12 boxes but 3 keys, so the greatest number is 3.
TEST_F(Bag, OpensAsManyBoxesAsThereAreKeys) {
    auto open = [&] { showItemCountSelcetWnd({{"TemplateId", 3023021}, {"Count", 12}}, EBagItemOption::E_OPEN); };
    open();
    tap("greatest");
    tap("confirm");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Bag_OpenBox_Req, R"({"Count":3,"TemplateId":3023021})"));
    answerNothing();
    // The keys are gone now. Confirming must say so and send nothing, which the count of sent
    // messages proves.
    g_GameData.set("BagItemList", Value::parse(R"([{"TemplateId":3023021,"Count":12}])"));
    size_t before = wire->sent.size();
    open();
    tap("confirm");
    EXPECT_EQ(said(), "没有足够钥匙");
    EXPECT_EQ(wire->sent.size(), before);
}

TEST_F(Bag, BoxesWithoutTheirKeySaySo) {
    // One box would be opened directly and twelve would first ask for a number. Without a key both
    // must stop before that, with the reason told.
    for (int boxes : {1, 12}) {
        g_GameData.set("BagItemList", Value::list({{{"TemplateId", 3023021}, {"Count", boxes}}}));
        items(2);
        EXPECT_EQ(see<Node>("act").grey, Node::Yes);
        tap("act");
        EXPECT_EQ(said(), "没有足够钥匙");
        EXPECT_EQ(sent(), "");
        EXPECT_FALSE(shownWindow("ItemCountSelect")) << boxes;
    }
}

// The expected words are read from the window and not written out here: the message must begin
// with the name of the room, as it stands before the colon, and mention the button that makes
// room.
TEST_F(Bag, WhoHasNoRoomForEquipmentIsToldHowToMakeIt) {
    showBagWnd();
    std::string room = see<Label>("room").text, way = see<Button>("decompose").title->text;
    items(2);  // of which there is room enough
    // The error comes in as a frame from the server while the items are open, where the room shown
    // isn't the one that is full.
    g_WsMsgHandler->receive(server::frame(MSG_ID::ErrorCode_Ack, {{"RetCode", EErrorCode::BagFull}}));
    EXPECT_TRUE(said().starts_with(room.substr(0, room.find(':')))) << said();
    EXPECT_NE(said().find(way), std::string::npos) << said();
}

TEST_F(Bag, LetsThePlayerChooseFromABox) {
    items(2);
    EXPECT_EQ(see<Label>("name").text, "神将自选箱·魏");
    tap("act");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Bag_SelectableBoxPreView_Req, R"({"TemplateId":3062311})"));
    answer(MSG_ID::WS_Bag_SelectableBoxPreView_Ack,
           Value::parse(R"({"AwardList":[{"Item":{"Type":1,"Id":0,"Count":5}},{"Item":{"Type":24,"Id":1001,"Count":50}}]})"));
    // Confirming without a choice sends nothing; it asks for one.
    tap("confirm");
    EXPECT_EQ(said(), "请选择物品");
    tap("awards/0/cell");
    // There is one choice at a time, so the second tap takes the tick from the first.
    tap("awards/1/cell");
    EXPECT_FALSE(see<Node>("awards/0/tick").visible);
    tap("confirm");
    EXPECT_EQ(asked(), "确定要选择 \"曹操\" 吗？");
    tap("right");
    // The server counts the choices from 1, so the cell at awards/1 goes out as Index 2.
    EXPECT_EQ(sent(), message(MSG_ID::WS_Bag_SelectableBoxOpen_Req, R"({"Count":1,"Index":2,"TemplateId":3062311})"));
}

// The same answer comes twice. It brings the hero in its own DataChange, so whether he is new has
// to be judged by who was there before it: he is the first time, and not the second.
TEST_F(Bag, AHeroOutOfABoxIsNewOnlyToWhomHeIs) {
    for (bool known : {false, true}) {
        answer(
            MSG_ID::WS_Bag_SelectableBoxOpen_Ack,
            Value::parse(
                R"({"AwardList":[{"Type":23,"Id":1001,"Count":1}],"DataChange":{"Hero":{"New":[{"HeroBaseInfo":{"TemplateId":1001}}]}}})"));
        pass(3);
        tap("btnTouch");
        ASSERT_EQ(frontWindow()->name, "PubGetNewHero");
        EXPECT_EQ(see<Node>("fresh").visible, !known);
        frontWindow()->hide(false);
    }
}

TEST_F(Bag, ActivatesFashionsOfHeroesWhoAreThere) {
    items(5);
    EXPECT_EQ(see<Node>("act").grey, Node::Yes);
    tap("act");
    EXPECT_EQ(said(), "没有武将不能激活皮肤噢～");
    // Gives him a hero behind the window's back. Within about a second the button must lose its
    // grey.
    g_GameData.set("HeroList", Value::parse(R"([{"HeroBaseInfo":{"TemplateId":1002}}])"));
    pass(1.1);
    EXPECT_EQ(see<Node>("act").grey, Node::AsAbove);
    tap("act");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Bag_FashionActivate_Req, R"({"TemplateId":6510021})"));
}

// A total of exactly 100 million is allowed and anything beyond it is refused. The fourth kind of
// thing brings a warning into the question.
TEST_F(Bag, SellsManyThingsAtOnce) {
    g_GameData.set(
        "BagItemList",
        Value::parse(
            R"([{"TemplateId":2041301,"Count":4999},{"TemplateId":2040301,"Count":20},{"TemplateId":2030001,"Count":1},{"TemplateId":2050301,"Count":1},{"TemplateId":3062402,"Count":1}])"));
    showBagBatchWnd();
    EXPECT_EQ(see<Rows>("items").count(), 4);  // boxes can't be sold
    tap("sell");
    EXPECT_EQ(said(), "请选择物品");
    // Searches the rows by name, as the window decides on their order itself.
    auto tapItem = [&](const char* name) {
        for (int i = 0; i < see<Rows>("items").count(); i++)
            if (see<qoItem>("items/" + std::to_string(i) + "/cell").name->text == name) tap("items/" + std::to_string(i) + "/cell");
    };
    tapItem("玉璧");
    tapItem("大经验丹");  // 100 million to a coin
    // 4999 jades at 20000 are 99980000, and 20 pills at 1000 add the missing 20000.
    EXPECT_EQ(see<Digits>("total").text, "100000000");
    // Refused, and so not chosen either: it has to be tapped again once the jades are out. Then
    // the total is 20000 for the pills and 500 for this one.
    tapItem("扫荡卷");
    EXPECT_EQ(said(), "出售总价不得超过1亿");
    tapItem("玉璧");
    tapItem("扫荡卷");
    EXPECT_EQ(see<Digits>("total").text, "20500");
    tap("sell");
    EXPECT_EQ(asked(), "一键出售会出售所选物品,是否出售？");
    // Declining keeps the choice, so the next question is about the same things and one more.
    tap("left");
    tapItem("极品经验丹");
    tap("sell");
    EXPECT_EQ(asked(), "一键出售会出售所选物品，是否出售？警告：包含高品质物品，请慎重考虑。");
    tap("right");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Bag_SaleItem_Req, R"({"ItemList":[[2040301,20],[2030001,1],[2050301,1]]})"));
}

TEST_F(Bag, AsksToSellWhatIsOverWhenItOpens) {
    // Time 5 lies long before the server time of 1000, so this thing has expired. The bag then
    // opens a window over itself, which offers 500 for it.
    g_GameData["BagItemList"][1].set("TimeLimit", 5);
    showBagWnd();
    pass(0.3);
    EXPECT_EQ(frontWindow()->name, "BagTimeLimit");
    EXPECT_EQ(see<Digits>("total").text, "500");
    tap("sell");
    // The request names no things: which ones have expired is left to the server.
    EXPECT_EQ(sent(), message(MSG_ID::WS_Bag_SaleLimit_Req, "{}"));
    pass(0.3);
    EXPECT_EQ(frontWindow()->name, "Bag");
}

// ---- Where things come from, and what they are made of

TEST_F(Bag, FollowsARecipeAndComesBack) {
    g_GameData.set("BagItemList", Value::parse(R"([{"TemplateId":2030601,"Count":3}])"));
    // Opens the recipe of the red tally. Each tap on part1 goes one step down to what it's made
    // of, and the trail grows from one entry to three.
    kGetWayHandler->openGetWay(2060601);
    EXPECT_EQ(see<Label>("name").text, "虎符·红");
    tap("compose");
    EXPECT_EQ(said(), "材料不足");
    tap("part1");
    tap("part1");
    EXPECT_EQ(see<Label>("name").text, "虎符·紫");
    EXPECT_EQ(see<Rows>("trail").count(), 3);
    EXPECT_EQ(see<Label>("count1").text, "3/3");
    EXPECT_FALSE(see<Label>("count2").visible);
    tap("compose");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Bag_ItemCompose_Req, R"({"Count":1,"TemplateId":2040601})"));
    answer(MSG_ID::WS_Bag_ItemCompose_Ack, Value::parse(R"({"DataChange":{"BagItem":{"Del":[2030601]}}})"));
    pass(4);  // the success is shown first
    // The three parts were used up, so the count is renewed from the bag, without leaving the
    // recipe.
    EXPECT_EQ(see<Label>("count1").text, "0/3");
    tap("trail/0/cell");
    EXPECT_EQ(see<Label>("name").text, "虎符·红");
    // Going back to the first entry cuts off what came after it.
    EXPECT_EQ(see<Rows>("trail").count(), 1);
    showComposeWnd(2020601, 3);  // made of nothing: it tells where that comes from
    EXPECT_EQ(frontWindow()->name, "GetWay");
}

// The Award window is there from the beginning, but its banner stays transparent until the effect
// is over. So the banner's alpha is checked and not just the window.
TEST_F(Bag, TellsWhatWasMadeAfterTheSuccess) {
    answer(MSG_ID::WS_Bag_ItemCompose_Ack, Value::parse(R"({"DataChange":{"BagItem":{"New":[{"TemplateId":2040601,"Count":1}]}}})"));
    auto isTold = [] { return findNode(shownWindow("Award"), "banner")->alpha > 0; };
    pass(1);
    ASSERT_TRUE(shownWindow("EffectUIPlay"));
    EXPECT_FALSE(isTold());
    pass(1.5);
    EXPECT_TRUE(isTold());
}

// A static object, so its entries hold for the whole test program and not just for the next test.
// They give thing 2041001 known sources, whatever the tables say.
static ItemSource source([](ItemWays& ways) {
    for (auto way : {EItemGetWayType::GetWay_ShopWorld, EItemGetWayType::GetWay_Pub, EItemGetWayType::GetWay_MazeShop})
        ways.add(way, 2041001, 21);
    ways.addLevel(ELevelType::Nightmare, 1, 10001, 2041001, 21);
});

TEST_F(Bag, LeadsToWhereThingsComeFrom) {
    showGetWayWnd(2041001);
    // Gives the path of the row with this name. If there is none it returns a path that leads
    // nowhere, so that the test fails at its next step.
    auto row = [&](const std::string& name) {
        for (int i = 0; i < see<Rows>("ways").count(); i++)
            if (see<Label>("ways/" + std::to_string(i) + "/name").text == name) return "ways/" + std::to_string(i);
        return std::string("none");
    };
    EXPECT_FALSE(see<Button>(row("世界商店(有几率产出)") + "/go").visible);
    EXPECT_EQ(see<Label>(row("世界商店(有几率产出)") + "/level").text, "在世界地图上寻访商人");
    std::string level = row(qoForceTable.getRecordName(1));
    // The 5 cuts off "ways/" and leaves the row's number. The row may lie outside the visible part
    // of the list and must be scrolled in before it can be tapped.
    see<Rows>("ways").showRow(std::stoi(level.substr(5)));
    tap(level + "/go");
    EXPECT_EQ(said(), "关卡未开放");
    EXPECT_EQ(frontWindow()->name, "GetWay");
    see<Rows>("ways").showRow(0);
    tap(row("古村商店(有几率产出)") + "/go");  // locked: it closes, and the lock says why
    // There may be no front window left at all, which counts as closed too.
    EXPECT_NE(frontWindow() ? frontWindow()->name : "", "GetWay");
    showGetWayWnd(2042036);
    EXPECT_EQ(see<Label>("ways/0/name").text, "关注最新活动动态");
}

TEST_F(Bag, ASourceTellsWhereInItTheThingIs) {
    constexpr int Pendant = 1701006, Scroll = 2042301, Pill = 2020301;
    using Way = EItemGetWayType;
    for (auto [item, source, place] :
         {std::tuple(Pendant, int(Way::GetWay_PataDiaoluo), "第153层翻牌可得"),
          {Scroll, Way::GetWay_VipGift, "VIP6可购买"},
          {Pill, Way::GetWay_WorldNode, "杜康酒坊等处"}}) {
        showGetWayWnd(item);
        auto ways = kGetWayHandler->getWays(item);
        // The window shows the ways in the order of getWays, so the position found here is also
        // the number of the row.
        auto row = std::ranges::find(ways, source, &ItemWay::wayType) - ways.begin();
        EXPECT_EQ(see<Label>(fmt::format("ways/{}/level", row)).text, place);
    }
}

TEST_F(Bag, TheVillagesShopNamesTheLevelOfTheVillageFromTheBeginning) {
    // The note must name the same level on both sides of the shops' opening, since it tells when
    // this one sells and not when shops open in general.
    for (int level : {12, 31}) {  // the shops open in between
        g_GameData["BaseInfo"].set("Level", level);
        showGetWayWnd(2041001);
        auto ways = kGetWayHandler->getWays(2041001);
        auto row = std::ranges::find(ways, int(EItemGetWayType::GetWay_MazeShop), &ItemWay::wayType) - ways.begin();
        EXPECT_EQ(see<Label>(fmt::format("ways/{}/level", row)).text, "玩家达到45级");
    }
}

TEST_F(Bag, AShopTellsFromWhenItSellsAThing) {
    constexpr int GoldenManual = 2051801, Caocao = 1001;
    auto noteOn = [&](int thing) {
        auto ways = kGetWayHandler->getWays(thing);
        // Looks for a source that has a condition, be it a level above 1 or a VIP level.
        auto shop = std::ranges::find_if(ways, [](auto& way) { return way.fromLevel > 1 || way.fromVip; }) - ways.begin();
        if (thing == Caocao) showHeroGetWay(thing);
        else showGetWayWnd(thing);
        return see<Label>(fmt::format("ways/{}/level", shop)).text;
    };
    g_GameData["BaseInfo"].set("Level", 59);
    g_GameData["BaseInfo"].set("VipLevel", 9);
    EXPECT_EQ(noteOn(GoldenManual), "玩家达到60级后出售");
    EXPECT_EQ(noteOn(Caocao), "VIP10起出售");
    // The conditions are met from exactly the level named, so at 60 and VIP 10 the notes must be
    // gone.
    g_GameData["BaseInfo"].set("Level", 60);
    g_GameData["BaseInfo"].set("VipLevel", 10);
    for (int thing : {GoldenManual, Caocao}) EXPECT_EQ(noteOn(thing), "");
}

// The number offered has three bounds: what was asked for, what the window allows at once and what
// his diamonds pay. The three parts of the test go through a plain purchase, a discount and too
// few diamonds.
TEST_F(Bag, BuysTicketsThatThePlayerCanPay) {
    g_GameData["Wealth"].set("Diamond", 10000);
    showItemBatchWnd(EBatchType::E_BARMONEY, 25);
    EXPECT_EQ(see<Label>("partText").text, "20/20");
    EXPECT_EQ(see<Label>("lack").text, "");
    tap("least");
    // Ten tickets at 240 each.
    EXPECT_EQ(see<Digits>("full").text, "2400");
    tap("confirm");
    EXPECT_EQ(asked(), "是否消耗2400钻石，购买10征将令?");
    tap("right");
    EXPECT_EQ(sent(), message(MSG_ID::WS_Common_DiamondExchange_Req, R"({"CountTime":10,"ExchangeType":8})"));
    answerNothing();

    g_GameData.set("ActivityGm", Value::parse(R"({"DiscountBar":[{"GmBaseInfo":{"ActStartTm":0,"ActEndTm":0}}]})"));
    showItemBatchWnd(EBatchType::E_BARMONEY, 3);
    // Half the price: three tickets cost 360 instead of 720.
    EXPECT_EQ(see<Digits>("full").text, "360");
    EXPECT_EQ(see<Label>("old").text, "原价720");
    tap("confirm");
    EXPECT_EQ(asked(), "是否消耗360钻石，购买3征将令?");
    g_GameData.remove("ActivityGm");  // the question goes with its price
    pass(1.1);
    EXPECT_NE(frontWindow() ? frontWindow()->name : "", "MessageNewBox");
    g_GameData["Wealth"].set("Diamond", 2300);
    showItemBatchWnd(EBatchType::E_BARMONEY, 10);  // for ten draws at once, which he can't have yet
    // 2300 diamonds pay for nine tickets at 240, which is 2160, but not for the ten wanted.
    EXPECT_EQ(see<Label>("partText").text, "9/9");
    EXPECT_EQ(see<Label>("lack").text, "还差10个，钻石只够买9个");
    g_GameData["Wealth"].set("Diamond", 100);
    showItemBatchWnd(EBatchType::E_BARMONEY, 3);
    EXPECT_EQ(see<Node>("confirm").grey, Node::Yes);
    EXPECT_EQ(see<Label>("priceFor").text, "单价");
    // Not even one can be paid, so the price of a single one is shown, in red digits.
    EXPECT_EQ(see<Digits>("full").text, "240");
    EXPECT_EQ(see<Digits>("full").strip, "font/rank_num_red.png");
    tap("confirm");
    EXPECT_EQ(said(), "钻石不足");
}

TEST_F(Bag, NoMoreIsChosenThanIsLeftMeanwhile) {
    int left = 5;
    // The limit is given as a function and asked again while the window is open, so a change to
    // left is noticed without any message.
    auto most = [&] { return left; };
    showItemBatchWnd(EBatchType::E_JIZI, {{"Index", 1}}, most);
    tap("greatest");
    EXPECT_EQ(see<Label>("partText").text, "5/5");
    left = 4;
    pass(1.1);
    EXPECT_EQ(see<Label>("partText").text, "4/4");
    tap("confirm");
    EXPECT_TRUE(shownWindow("ItemBatchConfirm"));
    left = 3;
    // The question was about four, and three are left. It must close instead of sending a number
    // that can no longer be had.
    pass(1.5);
    EXPECT_FALSE(shownWindow("ItemBatchConfirm"));
    showItemBatchWnd(EBatchType::E_BUY, {{"Index", 1}}, most);
    left = 0;  // or its activity has ended
    pass(1.5);
    EXPECT_FALSE(shownWindow("ItemBatch"));
}

// The request has gone out and its answer never arrives. When the limit falls from 5 to 4, the
// exchange has been made after all, so the question may not stay open for a second one.
TEST_F(Bag, AnExchangeWhoseAnswerWasLostIsNotOfferedAgain) {
    int left = 5;
    showItemBatchWnd(EBatchType::E_JIZI, {{"Index", 1}}, [&] { return left; });
    tap("confirm");
    tap("exchange");
    answerNothing();
    left = 4;  // as the new line tells
    pass(1.5);
    EXPECT_FALSE(shownWindow("ItemBatchConfirm"));
}

TEST_F(Bag, AHeroWithAllStarsNeedsNoFragments) {
    g_GameData.set("HeroFragList", Value::parse(R"([{"TemplateId":4001,"Count":50}])"));
    // With 7 stars there is still one to reach, so the 500 needed are shown. With 8 there is no
    // goal and just the number owned remains.
    for (auto [star, text] : {std::pair(7, "碎片:50/500"), {8, "碎片:50"}}) {
        g_GameData.set("HeroList", Value::list({{{"HeroBaseInfo", {{"TemplateId", 4001}, {"Star", star}}}}}));
        showHeroGetWay(4001);
        EXPECT_EQ(see<Label>("frags").text, text);
    }
}

// A finger held on the button first does nothing: after 0.2 seconds the number is still 995. After
// half a second more it has reached 1000, and lifting the finger adds nothing to that.
TEST_F(Bag, CountsOnWhileAFingerRests) {
    int picked = 0;
    // The window gets a plain pointer to this node along with the callback, so the node has to
    // stay alive until the number is picked.
    Ref<Node> owner = make<Node>();
    showCountSelcetWnd(995, {owner.get(), [&](int count) { picked = count; }});
    pass(0.4);
    auto& more = see<Button>("more");
    stage.press(0, more.toWorld({30, 30}));
    pass(0.2);
    EXPECT_EQ(see<CountBox>("count").count(), 995);
    pass(0.5);
    stage.lift(0, more.toWorld({30, 30}));
    EXPECT_EQ(see<CountBox>("count").count(), 1000);
    tap("confirm");
    EXPECT_EQ(picked, 1000);
}

// ---- The stand-in server

using Type = ECommonAwardType;

TEST_F(Served, SellsAndRefusesWhatCannotBeSold) {
    int gold = player->count({Type::Gold});
    player->gain({{Type::Item, 2040301, 5}, {Type::Item, 3062402, 1}});
    ask(MSG_ID::WS_Bag_SaleItem_Req, Value::parse(R"({"ItemList":[[2040301,4]]})"));
    EXPECT_EQ(player->count({Type::Gold}), gold + 4000);
    // Four lists to refuse: more than he has, a negative number, a thing that can't be sold, and a
    // good entry next to a bad one. The last must be refused as a whole, so the count below is
    // still 1.
    for (auto* list : {R"({"ItemList":[[2040301,2]]})", R"({"ItemList":[[2040301,-1]]})", R"({"ItemList":[[3062402,1]]})",
                       R"({"ItemList":[[2040301,1],[3062402,1]]})"})
        EXPECT_NE(refused(MSG_ID::WS_Bag_SaleItem_Req, Value::parse(list)), 0) << list;
    EXPECT_EQ(player->count({Type::Item, 2040301}), 1);

    // Ten seconds before its time the thing stays. When the clock reaches the limit exactly, it's
    // sold.
    player->data["BagItemList"].find("TemplateId", 2040301).set("TimeLimit", serverTime() + 10);
    ask(MSG_ID::WS_Bag_SaleLimit_Req);
    EXPECT_EQ(player->count({Type::Item, 2040301}), 1);
    moveClock(10'000);
    ask(MSG_ID::WS_Bag_SaleLimit_Req);
    EXPECT_EQ(player->count({Type::Item, 2040301}), 0);

    player->gain({Type::Item, 2040301, 10021});  // a whole stack, however large
    ask(MSG_ID::WS_Bag_SaleItem_Req, Value::parse(R"({"ItemList":[[2040301,10021]]})"));
}

TEST_F(Served, OpensBoxesWithTheirKeys) {
    player->gain({{Type::Item, 3023021, 3}, {Type::Item, 4020001, 2}});
    Value awards = ask(MSG_ID::WS_Bag_OpenBox_Req, {{"TemplateId", 3023021}, {"Count", 2}})["AwardList"];
    EXPECT_GT(awards.size(), 0);
    // Compares with at least, since he may have had some of the same things before.
    for (Value award : awards) EXPECT_GE(player->count({award["Type"].num(), award["Id"].num()}), award["Count"].num());
    EXPECT_EQ(player->count({Type::Item, 4020001}), 0);
    // Two keys opened two of the three boxes. The refusal must leave the third one in his bag.
    EXPECT_EQ(refused(MSG_ID::WS_Bag_OpenBox_Req, {{"TemplateId", 3023021}, {"Count", 1}}), EErrorCode::NotEnoughItem);
    EXPECT_EQ(player->count({Type::Item, 3023021}), 1);

    player->gain({Type::Item, 3062311, 1});
    Value choices = ask(MSG_ID::WS_Bag_SelectableBoxPreView_Req, {{"TemplateId", 3062311}})["AwardList"];
    // Choices count from 1, so one more than their number is the first that doesn't exist. Index 2
    // below accordingly gives choices[1].
    EXPECT_EQ(refused(MSG_ID::WS_Bag_SelectableBoxOpen_Req, {{"TemplateId", 3062311}, {"Count", 1}, {"Index", choices.size() + 1}}),
              EErrorCode::InvalidId);
    Value taken = ask(MSG_ID::WS_Bag_SelectableBoxOpen_Req, {{"TemplateId", 3062311}, {"Count", 1}, {"Index", 2}})["AwardList"][0];
    EXPECT_EQ(taken.json(), choices[1]["Item"].json());
}

// The recipe takes two different things, and the first making uses them up. The second attempt
// must fail instead of making something from nothing.
TEST_F(Served, MakesThingsOfOthers) {
    player->gain({{Type::Item, 2040601, 3}, {Type::Item, 2040602, 1}});
    ask(MSG_ID::WS_Bag_ItemCompose_Req, {{"TemplateId", 2050601}, {"Count", 1}});
    EXPECT_EQ(player->count({Type::Item, 2050601}), 1);
    EXPECT_EQ(player->count({Type::Item, 2040602}), 0);
    EXPECT_EQ(refused(MSG_ID::WS_Bag_ItemCompose_Req, {{"TemplateId", 2050601}, {"Count", 1}}), EErrorCode::NotEnoughItem);
}

TEST_F(Served, SellsForDiamondsAtRisingPrices) {
    player->gain({{Type::Diamond, 0, 10000}, {Type::VipExp, 0, 10}});  // the first VIP level allows six a day
    int before = player->count({Type::Diamond}), gold = player->count({Type::Gold});
    Value bought = ask(MSG_ID::WS_Common_DiamondExchange_Req, {{"ExchangeType", EExchangeType::Gold}, {"CountTime", 6}});
    EXPECT_EQ(bought["ExchangeInfo"]["GoldCount"].num(), 6);
    // Six purchases of gold cost 70 together, as the price rises with the number bought that day,
    // and each brings at least 20000.
    EXPECT_EQ(player->count({Type::Diamond}), before - 70);
    EXPECT_GE(player->count({Type::Gold}), gold + 120000);
    ask(MSG_ID::WS_Common_DiamondExchange_Req, {{"ExchangeType", EExchangeType::BarMoney}, {"CountTime", 3}});
    // The tickets cost 240 each as in the client's window, so three add 720 to the 70 already
    // spent.
    EXPECT_EQ(player->count({Type::Diamond}), before - 70 - 720);
    // None at all, a negative number and far too many are refused alike as invalid.
    for (int times : {0, -5, 1000})
        EXPECT_EQ(refused(MSG_ID::WS_Common_DiamondExchange_Req, {{"ExchangeType", EExchangeType::Gold}, {"CountTime", times}}),
                  EErrorCode::InvalidId);
}
