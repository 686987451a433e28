/*
 * Plays the client's side of a player's life: gains, level, time, stamina, choices, reminders,
 * locks, red points, bag and links. A test puts state into g_GameData or feeds a message in
 * through answer(), then asks the handlers or reads the text shown and the messages sent. Data
 * written straight into g_GameData is seen at the next question, while gains, events and the bag's
 * red point come out of the path that answers take. Clock and server time are set by hand, so
 * limits can be tried to the second.
 */
#include "base/Store.h"
#include "base/clock.h"
#include "client/online/qoLogin.h"
#include "client/player/qoPushCenter.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSetHandler.h"
#include "client/player/qoTimeHandler.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/qoIconHelper.h"
#include "features/bag/bag.h"
#include "features/bag/msg_Bag.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/constants.h"
#include "rules/common/texts.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include "support/game.h"
#include <filesystem>
#include <fmt/core.h>

// Builds qoSelf and starts the time handler after the data stand, so a test begins near server
// noon in zone 0. Tili starts at 151, one above its capacity.
struct Player : Game {
    Player() {
        holdClock(1'700'000'000'000);
        g_GameData = {{"GameEnvInfo", {{"ServTime", GetTimeByDate("2024-5-6 12:00:00", 0)}, {"TimeZone", 0}}},
                      {"BaseInfo", {{"Level", 9}, {"VipLevel", 1}}},
                      {"Wealth", {{"Gold", 100}, {"Tili", 151}, {"Diamond", 7}}},
                      {"CapacityInfo", {{"Tili", 150}}}};
        g_Self = std::make_unique<qoSelf>();
        kTimeHandler.begin();
    }
    void setTime(const char* time) { kTimeHandler->setServerTime(double(GetTimeByDate(time, 0))); }  // where the server stands
    // Joins the ids in the order given, so one comparison checks both content and order.
    static std::string listed(const std::vector<Value>& entries) {
        std::string text;
        for (auto& entry : entries) text += (text.empty() ? "" : " ") + entry["TemplateId"].text();
        return text;
    }
};

// ---- The player himself

TEST_F(Player, IsToldOfHisGains) {
    g_GameData.set("BagItemList", Value::parse(R"([{"TemplateId":2020301,"Count":5}])"));
    // Answers carry new totals, and the gain is the difference: Gold from 100 to 150 gives 50,
    // item 2020301 from 5 to 8 gives 3. The fall of Diamond is left out, and two equal pieces of
    // equipment are joined as x2.
    answer(MSG_ID::WS_Equip_ConfirmResolve_Ack, Value::parse(R"({"Wealth":{"Gold":150,"Tili":152,"Diamond":1},"DataChange":{
        "BagItem":{"Update":[{"TemplateId":2020301,"Count":8}],"New":[{"TemplateId":2041601,"Count":1}]},
        "BagEquip":{"New":[{"EquipId":1,"TemplateId":1010101,"Count":1,"Quality":3},{"EquipId":2,"TemplateId":1010101,"Count":1,"Quality":3}]}}})"));
    std::string gains;
    for (auto& award : g_Self->kDataChange.awardList) gains += fmt::format("{}:{}x{} ", award.type, award.id, award.count);
    EXPECT_EQ(gains, "1:-1x50 21:2020301x3 21:2041601x1 21:1010101x2 ");  // a point of stamina grows by itself
    EXPECT_EQ(kWealthHandler->getWealthMoneyByType(ECommonAwardType::Gold), 150);
    EXPECT_EQ(kBagItemHandler->getItemCountByTemplateId(2020301), 8);

    // The list still holds the 50 of the answer before: this one does not touch it.
    answer(MSG_ID::WS_Bag_OpenBox_Ack, {{"Wealth", {{"Gold", 999}}}});  // shows its content by itself
    EXPECT_EQ(g_Self->kDataChange.awardList[0].count, 50);
    g_WsMsgHandler->lastRecvMsgId = MSG_ID::WS_Common_DiamondExchange_Ack;  // so does this, but for tickets
    g_Self->kDataChange.update({{"RetData", {{"Wealth", {{"Gold", 1000}}}}}});
    EXPECT_EQ(g_Self->kDataChange.awardList[0].count, 50);
    g_Self->kDataChange.update({{"RetData", {{"Wealth", {{"Gold", 1001}, {"WishTicket", 1}}}}}});
    EXPECT_EQ(g_Self->kDataChange.awardList.size(), 2u);
}

TEST_F(Player, OwnsWhatAnyAnswerBrings) {
    answer(MSG_ID::WS_Mail_GetList_Ack, Value::parse(R"({"MailList":[],"Wealth":{"Gold":150},
        "DataChange":{"BagItem":{"New":[{"TemplateId":2041601,"Count":1}]}}})"));
    EXPECT_EQ(kWealthHandler->getWealthMoneyByType(ECommonAwardType::Gold), 150);
    EXPECT_EQ(kBagItemHandler->getItemCountByTemplateId(2041601), 1);
    EXPECT_TRUE(g_Self->kDataChange.awardList.empty());  // the handler of such an answer knows no gains to show
}

TEST_F(Player, Rises) {
    bool heard = false;
    // Reads the level at the moment of the event, so the data must be in place before the event
    // goes out.
    Ear ear{Event_Update_BaseInfo, [&] { heard = g_Self->getLevel() == 11; }};
    answer(MSG_ID::WS_Common_SetHeadId_Ack, {{"BaseInfo", {{"Level", 11}, {"VipLevel", 1}}}});
    EXPECT_TRUE(heard);
    answer(MSG_ID::WS_Common_SetHeadId_Ack, {{"Other", 1}});  // no BaseInfo: nothing is lost
    EXPECT_EQ(g_Self->getLevel(), 11);
    EXPECT_EQ(qoPlayerUpgradeTable.getExpNeed(110), 800000);
    // One past 110 the table gives 0 instead of failing.
    EXPECT_EQ(qoPlayerUpgradeTable.getExpNeed(111), 0);
    EXPECT_EQ(qoPlayerUpgradeTable.maxLevel(), MAX_ROLE_LEVEL);
}

TEST_F(Player, KnowsTheServersTime) {
    EXPECT_EQ(kTimeHandler->getTimeOfDay(), "11:59:58");  // less what loading takes
    // 58 s plus 3.5 s is 1.5 s past noon, cut down to 12:00:01.
    moveClock(3500);
    EXPECT_EQ(kTimeHandler->getTimeOfDay(), "12:00:01");
    // operator[] hands out the shared block, so set() on it changes g_GameData. The zone shifts
    // the time shown by eight hours, and returns to 0 because setTime() counts in zone 0.
    g_GameData["GameEnvInfo"].set("TimeZone", 8);
    EXPECT_EQ(kTimeHandler->getTimeOfDay(), "20:00:01");
    g_GameData["GameEnvInfo"].set("TimeZone", 0);
    // Both ends belong to the night: 19:00:00 and 06:00:00 count.
    for (auto [time, night] : {std::pair("18:59:59", false), {"19:00:00", true}, {"06:00:00", true}, {"06:00:01", false}}) {
        setTime(("2024-5-6 " + std::string(time)).c_str());
        EXPECT_EQ(kTimeHandler->isNight(), night) << time;
    }
    setTime("2024-5-6 06:30:00");
    // 05:00 lies 90 minutes back and is not moved on to tomorrow: -90 * 60 = -5400.
    EXPECT_EQ(getNextRefreshTime("05:00:00"), -5400);
    // Closed from 5:00 on 1 October up to, but not including, 10:00 on the 21st.
    for (auto [time, closed] :
         {std::pair("10-1 04:59:59", false),
          {"10-1 05:00:00", true},
          {"10-21 09:59:59", true},
          {"10-21 10:00:00", false},
          {"5-6 12:00:00", false}}) {
        setTime(("2024-" + std::string(time)).c_str());
        EXPECT_EQ(TimeClose(), closed) << time;
    }
}

TEST_F(Player, AsksForStaminaWhenItBeginsToGrow) {
    auto frame = [&](int tili) {
        g_GameData["Wealth"].set("Tili", tili);
        size_t before = wire->sent.size();
        g_Self->update(0.03);
        return wire->sent.size() - before;
    };
    EXPECT_EQ(frame(151), 0u);
    // The first fall below 150 asks once. Neither the next point down nor a second fall from 150
    // to 149 asks again here.
    EXPECT_EQ(frame(149), 1u);
    EXPECT_EQ(frame(148), 0u);
    EXPECT_EQ(frame(150), 0u);
    EXPECT_EQ(frame(149), 0u);
    EXPECT_TRUE(kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, 7));
    EXPECT_FALSE(kWealthHandler->hasEnoughMoney(ECommonAwardType::Diamond, 8));
    // Item is no kind of money, so even a need of 0 is not met.
    EXPECT_FALSE(kWealthHandler->hasEnoughMoney(ECommonAwardType::Item, 0));
}

TEST_F(Player, KeepsHisChoices) {
    EXPECT_TRUE(kSetHandler->getDecomposeQuality(EItemQuality::Blue));
    EXPECT_FALSE(kSetHandler->getDecomposeQuality(EItemQuality::Purple));
    EXPECT_TRUE(kSetHandler->getChoukaNotifyState());
    kSetHandler->setChoukaNotifyState(false);
    EXPECT_FALSE(kSetHandler->getChoukaNotifyState());

    // A first mark shows until it is turned off for its own type and number; LimitTimeGift has
    // none from the start.
    EXPECT_TRUE(kSetHandler->getGmFirstRedType(EGmActivityType::RechargeSum, 5));
    kSetHandler->setGmFirstRedType(EGmActivityType::RechargeSum, 5);
    EXPECT_FALSE(kSetHandler->getGmFirstRedType(EGmActivityType::RechargeSum, 5));
    EXPECT_TRUE(kSetHandler->getGmFirstRedType(EGmActivityType::RechargeSum, 6));
    EXPECT_FALSE(kSetHandler->getGmFirstRedType(EGmActivityType::LimitTimeGift, 6));

    // Turned off per type and for a day at most: after 24 hours the mark is back.
    kSetHandler->setCSFirstRedType(ECSType::Maze);
    EXPECT_FALSE(kSetHandler->getCSFirstRedType(ECSType::Maze));
    EXPECT_TRUE(kSetHandler->getCSFirstRedType(ECSType::Minecross));
    moveClock(24 * 3600 * 1000);
    EXPECT_TRUE(kSetHandler->getCSFirstRedType(ECSType::Maze));
}

TEST_F(Player, IsReminded) {
    using qoGameCore::getConfigValue;
    static int slots;
    initPushType = [](int count) { slots = count; };
    double noon = kTimeHandler->getServerTime();
    g_Login.sPushList = Value::list({{{"Id", 5}, {"State", 1}, {"PushTm", noon + 23 * 3600}, {"Content", "a"}},
                                     {{"Id", 6}, {"State", 1}, {"PushTm", noon + 24 * 3600}, {"Content", "b"}}});
    kPushCenter->initServerPush();
    g_Login.sPushList = {};
    initPushType = nullptr;
    EXPECT_EQ(slots, 6);
    // The states of 5 and 6 joined: 23 hours ahead is set, 24 hours is not.
    EXPECT_EQ(getConfigValue("pushmsg_state_5") + getConfigValue("pushmsg_state_6"), "10");  // a day ahead is too early

    g_GameData.set("ActivityAct", Value::parse(R"({"Tili":[{"StartHour":9},{"StartHour":12},{"StartHour":18},{"StartHour":21}]})"));
    // The number in the key follows the place in the list: 1 is 9:00 and 3 is 18:00.
    kPushCenter->pushFixMessage();
    EXPECT_EQ(getConfigValue("pushmsg_time_1") + " " + getConfigValue("pushmsg_time_3") + " " + getConfigValue("pushmsg_repeatpush_3"),
              "9:00 18:00 1");
    setTime("2024-5-6 22:00:00");
    kPushCenter->pushOnceMessage(EPushType::E_PUB_FREE, "07:12:00", "c");
    EXPECT_EQ(getConfigValue("pushmsg_time_4"), "");
}

// ---- Locks and red points

TEST_F(Player, FindsFeaturesOpenInTime) {
    // True means locked. The player has level 9; 999, which names no feature, counts as open.
    EXPECT_FALSE(qoFunHelper::isLockNoTip(EFuncType::Friends));  // from level 7
    EXPECT_TRUE(qoFunHelper::isLockNoTip(EFuncType::Legion));
    EXPECT_TRUE(qoFunHelper::isBuildingLockNoTip(EBuildingType::Trial));  // from chapter 6
    EXPECT_FALSE(qoFunHelper::isBuildingLockNoTip(EBuildingType::Pub));
    EXPECT_FALSE(qoFunHelper::isLockNoTip(999));
    EXPECT_EQ(OPEN_LEGION_LEVEL, 18);

    // Only HeroList changes between the two checks, so the hero with 8 stars is what opens it.
    EXPECT_TRUE(qoFunHelper::isLockNoTip(EFuncType::Temple));
    g_GameData.set("HeroList", Value::parse(R"([{"HeroBaseInfo":{"TemplateId":1001,"Star":8}}])"));
    EXPECT_FALSE(qoFunHelper::isLockNoTip(EFuncType::Temple));
}

TEST_F(Player, SeesWhatWaitsForHim) {
    struct {
        int best, claimed;
        bool red;
    } tower[] = {{10, 8, true}, {10, 9, false}, {150, 149, false}, {200, 199, true}, {200, 200, false}};
    // In these rows, layers 10 and 150 have one award fewer than their number, so 9 and 149
    // claimed leave nothing waiting. Layer 200 has all 200, so 199 claimed still shows red.
    for (auto& c : tower) {
        Value got = Value::list();
        for (int i = 1; i <= c.claimed; i++) got.add(400000 + i);
        g_GameData.set("TargetTask", Value::list({{{"TaskType", ETargetTaskType::Pata}, {"GetList", got}}}));
        g_GameData.set("PataInfo", {{"BaseInfo", {{"BestLayer", c.best}}}});
        EXPECT_EQ(kRedPointHandler->hasTargetTaskRed(ETargetTaskType::Pata), c.red) << c.best << " " << c.claimed;
    }
    EXPECT_FALSE(kRedPointHandler->hasRedPoint(ERedPointType::Bag));
    bool red = false;
    Ear ear{Event_Update_BagItem, [&] { red = kRedPointHandler->hasRedPoint(ERedPointType::Bag); }};
    answer(MSG_ID::WS_Bag_SaleItem_Ack, Value::parse(R"({"DataChange":{"BagItem":{"New":[{"TemplateId":3030201,"Count":1}]}}})"));
    EXPECT_TRUE(red);  // whoever hears of the box sees its mark already
    g_Self->onAfterEnterGame();
    EXPECT_TRUE(kRedPointHandler->hasRedPoint(ERedPointType::Bag));
    answer(MSG_ID::WS_Mail_GetAward_Ack, {{"Wealth", {{"DollsMoney", 5}}}});  // coins for a machine that knows nothing of letters
    g_Self->update(1);
    EXPECT_TRUE(kRedPointHandler->hasRedPoint(ERedPointType::Wawaji));
}

// ---- The bag

TEST_F(Player, LooksThroughHisBag) {
    g_GameData.set(
        "BagItemList", Value::parse(R"([{"TemplateId":5030211,"Count":2},{"TemplateId":5040311,"Count":1},{"TemplateId":2041601,"Count":3},
        {"TemplateId":2020301,"Count":5},{"TemplateId":2030301,"Count":1},{"TemplateId":77,"Count":1}])"));
    // 3 + 5 + 1 = 9 materials, of which the pills 2020301 and 2030301 make 6. Id 77 is neither
    // counted nor listed.
    EXPECT_EQ(kBagItemHandler->getItemCount(EItemType::Material), 9);
    EXPECT_EQ(kBagItemHandler->getItemCount(EItemType::Material, EMaterialType::HeroExpPill), 6);
    EXPECT_EQ(listed(kBagItemHandler->getBagByType(EItemTab::All)), "2041601 2030301 2020301 5040311 5030211");
    EXPECT_EQ(listed(kBagItemHandler->getComposeGems()), "5030211 5040311");
    EXPECT_EQ(qoItemTable.getMagnifierInfo(g_GameData["BagItemList"])["Count"].num(), 3);
    EXPECT_FALSE(kBagItemHandler->getItemCanCompose(2020301));  // there is no recipe

    g_GameData.set(
        "BagEquipList",
        Value::parse(
            R"([{"EquipId":1,"TemplateId":1030101,"Quality":3},{"EquipId":2,"TemplateId":1040101,"Quality":4},{"EquipId":3,"TemplateId":1010101,"Quality":1},
                {"EquipId":4,"TemplateId":1031063,"Quality":7}])"));  // that one was blue when it was made
    // Purple is off by default, so quality 4 stays out.
    EXPECT_EQ(listed(kBagItemHandler->getEquipDecomposeList()), "1010101 1030101");
    kSetHandler->setDecomposeQuality(EItemQuality::Purple, true);
    // Purple is now on, which lets 1040101 in, and the 1 passed keeps out the piece whose EquipId
    // is 1, 1030101.
    EXPECT_EQ(listed(kBagItemHandler->getEquipDecomposeList(1)), "1010101 1040101");

    // A Percent value is a fraction and is shown times 100; a Fixed one is shown as it stands.
    EXPECT_EQ(calEquipSuit({{EAttrType::HP, EAttrAdditionType::Percent, 0.05}, {EAttrType::Block, EAttrAdditionType::Fixed, 5}}),
              " 血量+5% 减伤+5");
}

TEST_F(Player, SellsAndWears) {
    WS_Bag_SaleItem_Req({{2020301, 5}, {2030301, 1}});
    // fmt reads {{ and }} as single braces; only {} takes the message id. Each item goes out as a
    // pair of id and count.
    EXPECT_EQ(sent(), fmt::format(R"({{"Header":{{"MsgID":{}}},"Msg":{{"ItemList":[[2020301,5],[2030301,1]]}}}})",
                                  int(MSG_ID::WS_Bag_SaleItem_Req)));
    WS_Bag_FashionActivate_Req(6510021);
    answer(MSG_ID::WS_Bag_FashionActivate_Ack, {{"IsHave", 1}});
    EXPECT_EQ(said(), "已拥有此皮肤，折合武将碎片");
}

// Registered at program start. -7 keeps these ways apart from the template ids of the bag. The
// doubled Pub entry and the two Normal levels are there to be reduced.
static ItemSource source([](ItemWays& ways) {
    ways.add(EItemGetWayType::GetWay_Pub, -7, 21);
    ways.add(EItemGetWayType::GetWay_Pub, -7, 21);
    ways.add(EItemGetWayType::GetWay_ShopNormal, -7, 21);
    ways.addLevel(ELevelType::Normal, 1, 10002, -7, 21);
    ways.addLevel(ELevelType::Normal, 1, 10003, -7, 21);
    ways.addLevel(ELevelType::Elite, 1, 10002, -7, 21);
});

TEST_F(Player, LearnsWhereThingsComeFrom) {
    auto ways = [] {
        std::string text;
        for (auto& way : kGetWayHandler->getWays(-7))
            text += fmt::format(
                "{}{}{} ", way.wayType, way.levelId ? fmt::format("/{}/{}", way.levelType, way.levelId) : "", way.passedValue ? "+" : "");
        return text;
    };
    // Pub comes once, marked as open. Of the Normal levels only 10003 is left, and the Elite level
    // stands before it. The shop has no + until the player's level is raised to 15.
    EXPECT_EQ(ways(), "1+ 2 5/2/10002 5/1/10003 ");
    g_GameData["BaseInfo"].set("Level", 15);  // shops open
    EXPECT_EQ(ways(), "1+ 2+ 5/2/10002 5/1/10003 ");
    EXPECT_TRUE(kGetWayHandler->getWays(-2).empty());
}

// ---- Names of pictures and of features

TEST_F(Player, ShowsWhatHeHas) {
    EXPECT_EQ(qoIconHelper::getAwardIconPath(ECommonAwardType::PurpleDiamond).icon, "image/icon/item/purplediamond.png");
    EXPECT_EQ(qoIconHelper::getAwardIconPath(ECommonAwardType::Item, 2041601).name, "藏宝图");
    EXPECT_EQ(qoIconHelper::getAwardIconPath(ECommonAwardType::Item, 1).icon, "image/icon/invalid/invald.png");
    EXPECT_EQ(qoIconHelper::getMoneyPanelIconPath(25).icon, "image/common/invalid.png");
    // For 77 the second number decides: both calls give the picture of 1001.
    EXPECT_EQ(qoIconHelper::getHeroIconPath(1001), qoIconHelper::getHeroIconPath(77, 1001));
    EXPECT_EQ(qoIconHelper::getHeroCountryBgAndText(ECountryType::Qun).background2, "image/background/bg_qunxiong2.jpg");
}

TEST_F(Player, FollowsLinks) {
    // Each link is refused with its own reason: the hour, the missing legion, or level 9 where 50
    // is needed.
    for (auto [link, answer] :
         {std::pair("timehero", "不在玩法开启时间内"), {"legion_battle", "未加入军团"}, {"office", "玩家50级开启【官职】"}}) {
        execLink(link);
        EXPECT_EQ(said(), answer) << link;
    }
    g_GameData.set("VipInfo", Value::parse(R"({"FirstBuy":{"State":2}})"));
    execLink("vip_first");
    EXPECT_EQ(said(), "首充大礼包已领取");
    // Says nothing, so the text of the link before still stands.
    execLink("farm");
    EXPECT_EQ(said(), "首充大礼包已领取");
}
