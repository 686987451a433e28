/*
 * Checks limited-time activities from three sides, each with a fixture of its own. GmRecords
 * writes activity records straight into g_GameData, or hands the client an answer, and looks at
 * tabs, red points, pages and the frames sent. Occasional sends requests as the player without
 * opening a window, and moves the clock by days to reach, end and restart runs. Festival joins
 * both: server frames go to the client's message handler, so a tap on a page can be followed to
 * the player's diamonds and items. Clock, player, records and open windows carry over from step to
 * step within a test, so the order of its steps matters.
 */
#include "client/online/msg_Sync.h"
#include "client/online/qoChannelUtil.h"
#include "client/online/qoGlobalUtil.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/CountBox.h"
#include "client/ui/effects.h"
#include "client/ui/named.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/ui.h"
#include "features/bag/bag.h"
#include "features/battle/qoCombatSystem.h"
#include "features/chat/Broadcast.h"
#include "features/city/city.h"
#include "features/friends/qoFriendHandler.h"
#include "features/gmactivity/gmactivity.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/gmactivity/timeForce.h"
#include "features/hero/qoHeroHandler.h"
#include "features/shop/shop.h"
#include "features/tavern/tavern.h"
#include "rules/activity/tables.h"
#include "rules/bag/qoItemTable.h"
#include "rules/chat/chatRules.h"
#include "rules/common/constants.h"
#include "rules/gmactivity/qoCrossTurntableRankTable.h"
#include "rules/gmactivity/tiers.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/shop/qoShopTable.h"
#include "rules/shop/qoVipTable.h"
#include "server/host/calendar.h"
#include "server/host/cashier.h"
#include "server/legion/legions.h"
#include "server/people/people.h"
#include "server/social/friends.h"
#include "support/played.h"
#include <algorithm>
#include <fmt/core.h>
#include <set>

namespace {

using M = MSG_ID;
using Type = ECommonAwardType;
// In milliseconds, which is what moveClock takes: 24 * 3600 * 1000. The 64 bits matter, since 25
// such days already exceed what a 32-bit int holds.
constexpr int64_t Day = 86'400'000;
// Item template ids. Lamp is the token that the ItemExchange fair gathers and trades, one Ticket
// is spent for each scratched card, and FirstWord with the id after it makes up a trade of
// JiZiYouLi.
constexpr int Lamp = 2042601, Ticket = 2041101, FirstWord = 2032601;

// ---- What the client makes of the records

struct GmRecords : Game {
    // Replaces the whole ActivityGm record, so a kind named by an earlier call is gone unless the
    // new text names it again. Several tests use this to end an activity.
    void set(std::string_view json) { g_GameData.set("ActivityGm", Value::parse(json)); }
    Served::Clock clock;
};

// Traces the tabs at second 1000. The fund's show time ended at 999 and notice b begins at 1001,
// so both are left out, and CrossTurntable gets no tab although it has a record. A kind without
// show times is listed.
TEST_F(GmRecords, TabsAreThoseInTheirShowTimeInTheOrderOfTheKinds) {
    kTimeHandler->setServerTime(1000);
    // With VIP level 2 the RobTreasure limited to level 3 has a tab and the one limited to 4 has
    // none: an activity one level out of reach is still shown.
    g_GameData.set("BaseInfo", {{"VipLevel", 2}});
    set(R"({"ChatHornGift":[{"ActId":9}],"Fund":{"GmBaseInfo":{"ShowStartTm":1,"ShowEndTm":999}},"CrossTurntable":[{"ActId":1}],
            "Notice":[{"Title":"a"},{"Title":"b","ShowStartTm":1001,"ShowEndTm":2000},{"Title":"c","ShowStartTm":1000,"ShowEndTm":1000}],
            "RobTreasure":[{"ActId":1,"VipLimit":3},{"ActId":2,"VipLimit":4}]})");
    std::string listed;
    for (auto& tab : kGmActivityHandler->tabs())
        listed += fmt::format("{} {} {};", tab.kind, tab.act["ActId"].num(), tab.act["Title"].text());
    // Notice c starts and ends at 1000 and is listed at 1000, so both ends of the show time are
    // inclusive. The order follows the kinds, not the text above, where ChatHornGift comes first.
    EXPECT_EQ(listed, "Notice 0 a;Notice 0 c;RobTreasure 1 ;ChatHornGift 9 ;");
    kGmActivityHandler->hasGmActivityGift();
    // This tab number counts from 1: ChatHornGift is the last of the four tabs listed. It is read
    // after hasGmActivityGift has gone through the records.
    EXPECT_EQ(GMTAB_CHATHORNGIFT, 4);
}

// Each case gives one record and whether it should light, against level 20, 10 diamonds, 100
// activity points and 5 lamps at second 1000. The pairs differ in little, so that a case shows one
// limit: a fund level of 20 lights and 21 doesn't, a price of 10 diamonds lights and 11 doesn't.
TEST_F(GmRecords, RedPointsFollowTheRuleOfEachKind) {
    kTimeHandler->setServerTime(1000);
    g_GameData = Value::parse(
        R"({"BaseInfo":{"Level":20},"Wealth":{"Diamond":10},"DailyTask":{"ActiveCount":100},"BagItemList":[{"TemplateId":2042601,"Count":5}]})");
    // Some kinds differ where one might expect them to agree. Five lamps light an ItemExchange
    // that costs 4 but not one that costs 5, while a MutualExchange lights at exactly 5. A
    // LoginDailySum gift still calls after the activity's end, a DailyActive one doesn't. The boss
    // calls with no attacks left if his health is 0, as his chest then waits.
    struct {
        const char *kind, *act;
        bool lit;
    } cases[] = {
        {"Fund", R"({"BuyState":1,"IncomeList":[{"Level":20,"State":0}]})", true},
        {"Fund", R"({"BuyState":0,"IncomeList":[{"Level":20,"State":0}]})", false},
        {"Fund", R"({"BuyState":1,"IncomeList":[{"Level":10,"State":1},{"Level":21,"State":0}]})", false},
        {"DailyActive", R"({"State":0})", true},
        {"DailyActive", R"({"State":0,"GmBaseInfo":{"ActStartTm":1,"ActEndTm":2}})", false},
        {"LoginDailySum", R"({"DayList":[{"State":1}],"GmBaseInfo":{"ActStartTm":1,"ActEndTm":2}})", true},
        {"LoginDailySum", R"({"DayList":[{"State":2},{"State":0}]})", false},
        {"ItemExchange", R"({"TemplateId":2042601,"ExchangeList":[{"CostNum":4,"CostDiamond":10}]})", true},
        {"ItemExchange",
         R"({"TemplateId":2042601,"ExchangeList":[{"CostNum":5},{"CostNum":1,"CostDiamond":11},{"CostNum":1,"LimitNum":2,"ExchangeNum":2}]})",
         false},
        {"LimitTimeHero", R"({"FreeTm":1000})", true},
        {"LimitTimeHero", R"({"LeftScore":9,"ScoreList":[{"Score":10}]})", false},
        {"MutualExchange", R"({"MutualExchangeDetail":[{"TemplateList":[{"Type":21,"Id":2042601,"Count":5},{"Type":2,"Count":10}]}]})",
         true},
        {"MutualExchange", R"({"MutualExchangeDetail":[{"TemplateList":[{"Type":21,"Id":2042601,"Count":5},{"Type":2,"Count":11}]}]})",
         false},
        {"LimitTimeForce", R"({"LeftCount":0,"LeftHpPercent":0})", true},
        {"LimitTimeForce", R"({"LeftCount":0,"LeftHpPercent":0.5})", false},
        {"CipherBox", R"({"DayCount":3,"Count":3})", false},
    };
    for (auto& one : cases) EXPECT_EQ(kGmActivityHandler->hasGift({one.kind, Value::parse(one.act)}), one.lit) << one.kind << one.act;
    set(R"({"LimitTimeAnswer":[{"ActId":1}]})");
    EXPECT_TRUE(kGmActivityHandler->anyGift("LimitTimeAnswer"));
    // A running quiz counts as a gift for its own kind, yet it doesn't light the sign for the
    // activities as a whole.
    EXPECT_FALSE(kGmActivityHandler->hasGmActivityGift());
}

TEST_F(GmRecords, ANoticeIsNewUntilItIsOpenedAndOnlyIfItWasThereAtTheLogin) {
    set(R"({"Notice":[{"Title":"a"},{"Title":"b"}]})");
    // Opening the window shows the first tab, which by itself counts as reading notice a. Notice b
    // keeps its dot because its page hasn't been shown.
    showGmActivityWnd();
    EXPECT_FALSE(see<Dot>("tabs/0/dot").visible);
    EXPECT_TRUE(see<Dot>("tabs/1/dot").visible);
    set(R"({"Notice":[{"Title":"b"},{"Title":"c"}]})");  // as many as before, but others
    // The argument counts tabs from 1 while the paths below count from 0: 2 opens c, which is
    // tabs/1, and leaves the dot on b, which is tabs/0. The number of notices is still two, so a
    // count alone couldn't tell that c is another one.
    showGmActivityWnd(2);
    EXPECT_EQ(see<Label>("page/title").text, "c");
    EXPECT_TRUE(see<Dot>("tabs/0/dot").visible);
    answerNothing();
    tap("tabs/0/open");
    EXPECT_FALSE(kGmActivityHandler->hasGmActivityGift());
}

TEST_F(GmRecords, TheOpenTabIsInSightWhenHeComesAgain) {
    Value notices = Value::list();
    for (int i = 0; i < 20; i++) notices.add({{"Title", std::to_string(i)}});
    g_GameData.set("ActivityGm", {{"Notice", notices}});
    // The unary plus turns the lambda into a plain function pointer, so that both pairs have the
    // same type and can stand in one list. The lambda itself is needed because a default argument
    // is not part of a function pointer's type.
    for (auto [show, list] :
         {std::pair(
              +[] { showGmActivityWnd(); }, "tabs"),
          {showBeStrongWnd, "types"}}) {
        for (int visit = 0; visit < 2; visit++) {
            show();
            EXPECT_EQ(see<Rows>(list).offset().y, 0) << list;
            // Scrolls far down before hiding, so that the second visit would start there if the
            // window kept its old offset. The first tab is the open one, hence the offset of 0
            // expected above.
            see<Rows>(list).scrollTo({0, 1000});
            frontWindow()->hide(false);
        }
    }
}

TEST_F(GmRecords, ATabFurtherDownIsShownWithTheOneThatFollows) {
    Value notices = Value::list();
    for (int i = 0; i < 20; i++) notices.add({{"Title", std::to_string(i)}});
    g_GameData.set("ActivityGm", {{"Notice", notices}});
    // Tabs near the end, at the very end and near the start. Going from 20 back to 3 makes the
    // list scroll up as well as down.
    for (int tab : {12, 20, 3}) {  // as the city's shortcuts open it
        showGmActivityWnd(tab);
        Box list = onStage(see<Rows>("tabs"));
        // Rows count from 0, so tab 12 is row 11 and the one that follows is row 12. For tab 20
        // there is no row 20, and the minimum makes the loop look at row 19 twice.
        for (int shown : {tab - 1, std::min(tab, 19)}) {
            Box row = onStage(see<Button>(fmt::format("tabs/{}/open", shown)));
            // The whole row must lie within the list, with one unit of tolerance at either edge
            // for rounding.
            EXPECT_TRUE(list.y <= row.y + 1 && row.y + row.height <= list.y + list.height + 1) << tab << " " << shown;
        }
    }
}

// Twenty unread notices reach beyond the list. At the top only the pointer downwards can have
// something to point at; a tap on it scrolls the list, and then there are unread tabs above as
// well.
TEST_F(GmRecords, ATabThatCallsOutOfSightIsPointedAt) {
    Value notices = Value::list();
    for (int i = 0; i < 20; i++) notices.add({{"Title", std::to_string(i)}});
    g_GameData.set("ActivityGm", {{"Notice", notices}});
    showGmActivityWnd();
    answerNothing();
    EXPECT_FALSE(see<Node>("above").visible);
    tap("below");
    EXPECT_GT(see<Rows>("tabs").offset().y, 0);
    EXPECT_TRUE(see<Node>("above").visible);
}

// Both notices have the title a and differ only in their content. Opening the first must not mark
// the second as read, so the title alone can't be what a read notice is remembered by.
TEST_F(GmRecords, NoticesOfOneTitleAreNewEachForItself) {
    set(R"({"Notice":[{"Title":"a","Content":"one"},{"Title":"a","Content":"two"}]})");
    showGmActivityWnd();
    EXPECT_TRUE(see<Dot>("tabs/1/dot").visible);
}

TEST_F(GmRecords, AnAnswerSetsItsOwnKindAndNoOther) {
    set(R"({"ConsumSum":[{"ActId":1}],"DailyActive":[{"ActId":2}]})");
    // The answer to a ConsumSum request names no ConsumSum, which empties that kind. Its empty
    // DailyActive list is ignored, because this message doesn't stand for that kind.
    answer(M::WS_ActivityGm_ConsumSum_Ack, Value::parse(R"({"DailyActive":[]})"));
    EXPECT_EQ(gmRecords("ConsumSum").size(), 0);
    EXPECT_EQ(gmRecords("DailyActive").size(), 1);
    // Buying the fund is the case where one answer brings two kinds, as the purchase also changes
    // the number of buyers that FundWelfare counts.
    answer(M::WS_ActivityGm_FundBuy_Ack, Value::parse(R"({"Fund":{"NeedVip":1},"FundWelfare":{"Count":7}})"));
    EXPECT_EQ(g_GameData["ActivityGm"]["FundWelfare"]["Count"].num(), 7);
}

// An answer that merely refreshes the records may arrive while the question about an amount is
// open, and must leave it there. The answer to the exchange itself closes it.
TEST_F(GmRecords, OnlyAnExchangeClosesItsQuestion) {
    showItemBatchConfirmWnd(EBatchType::E_JIZI, {{"Index", 1}}, 1, 1, {});
    answer(M::WS_ActivityGm_GetData_Ack, Value::record());
    EXPECT_TRUE(frontWindow());
    answer(M::WS_ActivityGm_JiZiGet_Ack, Value::record());
    EXPECT_FALSE(frontWindow());
}

// The question id of 5000000007 is larger than 32 bits can hold, so the request shows whether it
// passes through the client unchanged. The question stays open until 1020, which leaves time for
// both tries.
TEST_F(GmRecords, APickStaysWhileItsAnswerIsNotTaken) {
    kTimeHandler->setServerTime(1000);
    set(R"({"LimitTimeAnswer":[{"ActId":1,"GmBaseInfo":{"ActStartTm":1,"ActEndTm":2000},"Subject":{"QuestionId":5000000007,"AnswerTm":1020}}]})");
    showGmActivityWnd();
    answer(M::WS_ActivityGm_GetData_Ack, g_GameData["ActivityGm"]);
    tap("answer2");
    for (int tries = 0; tries < 2; tries++) {
        // Without this the second round would find the request of the first one and pass even if
        // nothing was sent again.
        wire->sent.clear();
        tap("sure");
        // The search text holds both fields side by side, so it relies on AnswerIndex being
        // written directly before QuestionId.
        EXPECT_NE(sent(M::WS_ActivityGm_LimitTimeAnswerSubmit_Req).find(R"("AnswerIndex":2,"QuestionId":5000000007)"), std::string::npos);
        // The refusal must not clear the pick: the next round taps only the button to submit and
        // expects the same answer index once more.
        g_WsMsgHandler->receive(frame(M::ErrorCode_Ack, {{"RetCode", EErrorCode::ConditionNotMet}}));
    }
}

TEST_F(GmRecords, HisAnswerStaysInSightWhenTheTimeIsUp) {
    kTimeHandler->setServerTime(1000);
    set(R"({"LimitTimeAnswer":[{"ActId":1,"GmBaseInfo":{"ActStartTm":1,"ActEndTm":2000},"Progress":{"AnswerIndex":2},
            "Subject":{"QuestionId":7,"AnswerTm":1004,"CorrectIndex":2}}]})");
    showGmActivityWnd();
    // A button counts as lit if it is both selected and enabled. His own pick stays that way after
    // the time is up, while the other answers are disabled.
    auto isLit = [this](const char* answer) { return see<Button>(answer).selected && see<Button>(answer).enabled; };
    EXPECT_TRUE(isLit("answer2"));
    EXPECT_FALSE(see<Button>("answer1").enabled);
    // Changes the stored record in place, which is then handed back as the answer. With the pick
    // gone from the progress, the highlight must go too, although CorrectIndex still names the
    // same answer.
    gmRecords("LimitTimeAnswer")[0]["Progress"].set("AnswerIndex", 0);
    answer(M::WS_ActivityGm_GetData_Ack, g_GameData["ActivityGm"]);
    pass(1.1);
    EXPECT_FALSE(isLit("answer2"));
}

TEST_F(GmRecords, ALongTextScrollsInItsBanner) {
    // The two kinds lay out their banners on different pages, so each is tried. The backslashes
    // reach the JSON parser as they stand and become line breaks there; six lines are more than
    // the banner shows, so the furthest scroll offset is above 0.
    for (const char* kind : {"ConsumSum", "LimitTimeForce"}) {
        set(fmt::format(R"({{"{}":[{{"ActId":1,"GmBaseInfo":{{"Content":"1\n2\n3\n4\n5\n6"}}}}]}})", kind));
        showGmActivityWnd(kGmActivityHandler->firstTabOf(kind));
        EXPECT_GT(see<Scroll>("words").most().y, 0) << kind;
    }
}

// Each case misses one condition, often by one: 99 diamonds against 100, 299 points against 300,
// VIP level 2 against 3. The second fund case meets the VIP level, so that the lack of diamonds is
// what is told.
TEST_F(GmRecords, PagesRefuseWithoutAsking) {
    kTimeHandler->setServerTime(1000);
    g_GameData = Value::parse(R"({"BaseInfo":{"VipLevel":2},"Wealth":{"Diamond":99},"DailyTask":{"ActiveCount":99}})");
    struct {
        const char *records, *button, *said;
    } cases[] = {
        {R"({"Fund":{"NeedVip":3,"DiamondCost":100}})", "buy", "VIP3及以上可以购买！"},
        {R"({"Fund":{"NeedVip":2,"DiamondCost":100}})", "buy", "钻石不足"},
        {R"({"DailyActive":[{"ActId":1}]})", "act", "活跃度不足呦～"},
        {R"({"DailyActive":[{"ActId":1,"State":1}]})", "act", "奖励已领取～"},
        {R"({"DiscountBar":[{"ActId":1,"GmBaseInfo":{"ActStartTm":5000,"ActEndTm":6000}}]})", "act", "活动不在有效时间内!"},
        {R"({"RobTreasure":[{"ActId":1,"VipLimit":3}]})", "act", "VIP3限时夺宝"},
        {R"({"ItemExchange":[{"ActId":1,"ExchangeList":[{"CostDiamond":100}]}]})", "trades/0/exchange", "道具数量不足！"},
        {R"({"LimitTimeHero":[{"ActId":1,"SingleCost":100}]})", "draw", "钻石不足"},
        {R"({"LimitTimeHero":[{"ActId":1,"LeftScore":299,"ScoreList":[{"Score":300}]}]})", "offers/0/exchange", "积分不足呦～"},
        {R"({"LimitTimeShop":[{"ActId":1,"GoodsList":[{"LimitNum":3,"ExchangeNum":3}]}]})", "goods/0/buy", "该商品已售罄"},
        {R"({"LimitTimeShop":[{"ActId":1,"GmBaseInfo":{"ActStartTm":1,"ActEndTm":999},"GoodsList":[{"SalePrice":1}]}]})", "goods/0/buy",
         "活动不在有效时间内!"},
        {R"({"ScratchCard":[{"ActId":1}]})", "card5", "没有足够的券"},
    };
    for (auto& one : cases) {
        set(one.records);
        showGmActivityWnd(1);
        // Counted after the window has opened, since opening it may send a request of its own.
        // What follows must add no frame.
        size_t before = wire->sent.size();
        answer(M::WS_ActivityGm_GetData_Ack, Value::parse(one.records));
        pass(0.5);  // he has read the price
        ASSERT_TRUE(tap(one.button)) << one.records;
        EXPECT_EQ(said(), one.said);
        // A button refused for the VIP level is grey as well, yet still takes the tap and gives
        // the reason.
        if (said().starts_with("VIP")) EXPECT_EQ(see<Node>(one.button).grey, Node::Yes) << one.records;
        EXPECT_EQ(wire->sent.size(), before) << one.records;
    }
}

// The demand is written into one of two labels, lack or note, and the other must be empty, or both
// texts would lie over each other. Having exactly level 2 and 100 diamonds is enough; one less of
// either turns it red.
TEST_F(GmRecords, WhatTheFundAsksForIsRedAsLongAsHisVipLevelOrHisDiamondsFallShort) {
    struct {
        int vip, diamonds;
        bool red;
    } cases[] = {{2, 100, false}, {1, 100, true}, {2, 99, true}};
    for (auto [vip, diamonds, red] : cases) {
        g_GameData = {{"BaseInfo", {{"VipLevel", vip}}}, {"Wealth", {{"Diamond", diamonds}}}};
        set(R"({"Fund":{"NeedVip":2,"DiamondCost":100}})");
        showGmActivityWnd(1);
        EXPECT_EQ(see<Label>(red ? "lack" : "note").text, "VIP2及以上  100钻石") << vip << " " << diamonds;
        EXPECT_EQ(see<Label>(red ? "note" : "lack").text, "") << vip << " " << diamonds;
    }
}

TEST_F(GmRecords, SomeTapsThatCloseAnExchangeDoNotBuyTheFundBehindIt) {
    constexpr const char* fund = R"({"Fund":{"NeedVip":2,"DiamondCost":100}})";
    g_GameData = {{"BaseInfo", {{"VipLevel", 2}}}, {"Wealth", {{"Diamond", 100}}}};
    set(fund);
    showGmActivityWnd(1);
    answer(M::WS_ActivityGm_GetData_Ack, Value::parse(fund));
    pass(1);
    // Both places are measured while their window stands in front, because the test needs a spot
    // where the close button of the exchange lies over the buy button of the fund. Without an
    // overlap it would prove nothing, hence the check that they meet.
    Box buy = onStage(see<Node>("buy"));
    showGoldenTouch(EExchangeType::Gold);
    pass(1);
    Box close = onStage(see<Node>("close"));
    ASSERT_TRUE(buy.meets(close));
    // The middle of the overlap: on each axis the larger of the two starts and the smaller of the
    // two ends, halved.
    Point at{(std::max(buy.x, close.x) + std::min(buy.x + buy.width, close.x + close.width)) / 2,
             (std::max(buy.y, close.y) + std::min(buy.y + buy.height, close.y + close.height)) / 2};
    // The first tap closes the exchange and the next two, 0.3 seconds apart, land on the buy
    // button behind it. Taps in such quick succession must not buy.
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(frontWindow()->name, "GmActivity");
    EXPECT_EQ(sent(M::WS_ActivityGm_FundBuy_Req), "");
    // Together with the last pause of the loop this makes 0.6 seconds without a tap. A tap after
    // such a rest is meant for the fund and has to buy it, or the button would be dead.
    pass(0.3);
    stage.tap(at);
    EXPECT_NE(sent(M::WS_ActivityGm_FundBuy_Req), "");
}

// With 100 diamonds a price of 110 is red and one of exactly 100 is white, so the comparison has
// to be strict.
TEST_F(GmRecords, APriceBeyondHisMoneyIsRedInTheTimedShopToo) {
    g_GameData.set("Wealth", {{"Diamond", 100}});
    set(R"({"LimitTimeShop":[{"ActId":1,"GoodsList":[{"Index":1,"SalePrice":110},{"Index":2,"SalePrice":100}]}]})");
    showGmActivityWnd();
    EXPECT_EQ(see<Digits>("page/goods/0/price").strip, "font/rank_num_red.png");
    EXPECT_EQ(see<Digits>("page/goods/1/price").strip, "font/rank_num_white.png");
}

TEST_F(GmRecords, APageWhoseActivityIsGoneStaysAndAsksNothing) {
    set(R"({"ConsumSum":[{"ActId":7,"Count":500,"ConsumList":[{"Diamond":500,"State":1}]}],
            "DiscountBar":[{"ActId":8,"GmBaseInfo":{"Title":"折扣"}}]})");
    showGmActivityWnd();
    // An empty record ends both activities while their window is open. The page and the tabs stay,
    // so he can still read them, but a tap on a claim is refused by the client itself and sends
    // nothing.
    answer(M::WS_ActivityGm_GetData_Ack, Value::record());
    size_t before = wire->sent.size();
    tap("tiers/0/claim");
    EXPECT_EQ(see<Label>("tiers/0/text").text, "累计消耗500钻");
    EXPECT_EQ(wire->sent.size(), before);
    EXPECT_EQ(said(), "活动已结束");
    EXPECT_EQ(see<Node>("page").children().at(0)->grey, Node::Yes);
    tap("tabs/1/open");  // it has ended too, before he has seen it
    EXPECT_EQ(see<Label>("page/title").text, "折扣");
}

TEST_F(GmRecords, WhatHasEndedDoesNotCallHimForAnotherOfItsKind) {
    // Each call replaces a boss and a quiz with new ids: 1 and 2 at first, 3 and 4 the second
    // time. The boss also changes his title, while the quiz keeps the same one.
    auto run = [this](int id, const char* boss) {
        set(fmt::format(R"({{"LimitTimeForce":[{{"ActId":{},"LeftCount":3,"GmBaseInfo":{{"Title":"{}"}}}}],
                             "LimitTimeAnswer":[{{"ActId":{},"GmBaseInfo":{{"Title":"限时答题"}}}}]}})",
                        id, boss, id + 1));
    };
    run(1, "征讨颜良");
    showGmActivityWnd();
    answerNothing();
    pass(1.2);
    EXPECT_TRUE(see<Node>("tabs/0/dot").visible);
    run(3, "征讨吕布");
    pass(1.2);
    // The open window still shows the tab of the first boss. The second has three attacks left and
    // would light a dot, but it belongs to another activity than the one this tab tells of.
    EXPECT_FALSE(see<Node>("tabs/0/dot").visible);
    EXPECT_TRUE(see<Node>("tabs/1/dot").visible);  // the same anew
}

TEST_F(GmRecords, NewActivitiesGetTheirTabsWhileAnotherIsLookedAt) {
    // Written without its outer braces so that it can be put into two records, alone and behind a
    // DailyActive. Format arguments are not parsed again, so the single braces inside it need no
    // doubling.
    constexpr const char* spent = R"("ConsumSum":[{"ActId":7,"Count":500,"ConsumList":[{"Diamond":500,"State":1}]}])";
    set(fmt::format("{{{}}}", spent));
    showGmActivityWnd();
    answerNothing();
    set(fmt::format(R"({{"DailyActive":[{{"ActId":8}}],{}}})", spent));
    pass(1.2);
    // DailyActive comes before ConsumSum in the order of the tabs and pushes it from place 0 to
    // place 1. The selection has to follow the activity rather than stay at its old place, or the
    // page would change under his eyes.
    EXPECT_TRUE(see<Button>("tabs/1/open").selected);
    EXPECT_EQ(see<Label>("tiers/0/text").text, "累计消耗500钻");
}

// The window is opened while there are no records, so it has no page at first. The answer has to
// fill it without another opening or a tap.
TEST_F(GmRecords, ActivitiesThatComeAfterHimFillTheirWindow) {
    showGmActivityWnd();
    answer(M::WS_ActivityGm_GetData_Ack, Value::parse(R"({"DiscountBar":[{"ActId":8,"GmBaseInfo":{"Title":"折扣"}}]})"));
    pass(0.1);
    EXPECT_EQ(see<Label>("page/title").text, "折扣");
}

TEST_F(GmRecords, AHeroOfALimitedTimeStaysInSightWhileOthersGo) {
    constexpr const char* second = R"({"ActId":2,"TemplateId":2002})";
    set(fmt::format(R"({{"LimitTimeHero":[{{"ActId":1,"TemplateId":1001}},{},{{"ActId":3,"TemplateId":3001}}]}})", second));
    // Opens on hero 2002, the second of three. When the first hero goes, he moves to the front of
    // the list, so a window that remembered its place in the list would switch to 3001.
    showGmTimeHeroWnd(2);
    ASSERT_EQ(see<Label>("name").text, qoHeroTable[2002].name);
    set(fmt::format(R"({{"LimitTimeHero":[{},{{"ActId":3,"TemplateId":3001}}]}})", second));
    pass(1.1);
    EXPECT_EQ(see<Label>("name").text, qoHeroTable[2002].name);
    set(R"({"LimitTimeHero":[{"ActId":3,"TemplateId":3001}]})");
    pass(1.1);
    EXPECT_FALSE(shownWindow("GmTimeHero"));  // another hero under his finger would be paid for by mistake
}

TEST_F(GmRecords, TheTurntableGoesWithItsActivity) {
    set(R"({"CrossTurntable":[{"ActId":1,"OnceCost":100}]})");
    showGmCrossTurntableWnd();
    // An empty ranking and one that hasn't arrived are different things. The words that nobody is
    // ranked may appear once an empty RankList has been received, not before.
    EXPECT_FALSE(see<Node>("nobody").visible);  // before the ranking has come
    answer(M::WS_ActivityGm_CrossTurntableRank_Ack, {{"RankList", Value::list()}});
    pass(1.1);
    ASSERT_TRUE(shownWindow("GmCrossTurntable"));
    EXPECT_TRUE(see<Node>("nobody").visible);
    set("{}");
    pass(2);
    EXPECT_FALSE(shownWindow("GmCrossTurntable"));
}

// The last TurntableRankTime seconds of the activity are for the settlement, so with this end
// turning stops at 1005. The clock starts at 1000 and moving it by 6000 milliseconds crosses that
// moment, whereupon the window asks for the ranking by itself.
TEST_F(GmRecords, WhoeverAwaitsTheTurntablesSettlementSeesTheFinalRanking) {
    kTimeHandler->setServerTime(1000);
    set(fmt::format(R"({{"CrossTurntable":[{{"ActId":1,"GmBaseInfo":{{"ActEndTm":{}}}}}]}})", 1005 + TurntableRankTime));
    showGmCrossTurntableWnd();
    answer(M::WS_ActivityGm_CrossTurntableRank_Ack, {{"RankList", Value::list()}});
    pass(1.1);
    // Opening the window may have asked for the ranking already. With the old frames gone, the
    // request found below can only be a later one.
    wire->sent.clear();
    moveClock(6000);
    pass(1.1);
    EXPECT_NE(sent(M::WS_ActivityGm_CrossTurntableRank_Req), "");
}

TEST_F(GmRecords, EachHeroOfOneDrawIsIntroduced) {
    set(R"({"CrossTurntable":[{"ActId":1}],"RobTreasure":[{"ActId":1,"GmBaseInfo":{"ActEnd":"2030-01-01 00:00:00"}}]})");
    Value drawn = Value::parse(
        R"({"ItemList":[{"Index":1,"Item":{"Type":23,"Id":2102,"Count":1}},{"Index":2,"Item":{"Type":23,"Id":3008,"Count":1}}]})");
    const std::pair<void (*)(), M> draws[] = {
        {showGmCrossTurntableWnd, M::WS_ActivityGm_CrossTurntable_Ack}, {showRobberWnd, M::WS_ActivityGm_RobTreasure_Ack}};
    for (auto [open, brings] : draws) {
        // The answer carries both kinds along with the prizes. An answer that lacks its own kind
        // would empty it, and the activity would end in the middle of the draw.
        for (auto* kind : {"CrossTurntable", "RobTreasure"}) drawn.set(kind, gmRecords(kind));
        open();
        answerNothing();
        answer(brings, drawn);
        // Long enough for the drawing to come to rest, after which the heroes are introduced in
        // the order of the ItemList. Each has two windows, one after the other, so four of them
        // are tapped away.
        pass(8);
        for (int hero : {2102, 3008})
            for (auto* window : {"PubGetHero", "PubGetNewHero"}) {
                ASSERT_EQ(frontWindow()->name, window);
                EXPECT_EQ(see<Label>("name").text, qoHeroTable[hero].name);
                tap("btnTouch");
                pass(3);
            }
        EXPECT_NE(frontWindow()->name, "PubGetHero");
    }
}

// A hero who joins makes others stronger, so it would tell of him.
TEST_F(GmRecords, ARiseInPowerWaitsUntilThePointerStands) {
    set(R"({"CrossTurntable":[{"ActId":1}]})");
    showGmCrossTurntableWnd();
    answerNothing();
    // Starts a turn whose prize is already known to the client while the pointer is still moving.
    // The rise in power is announced during this time.
    answer(M::WS_ActivityGm_CrossTurntable_Ack,
           {{"CrossTurntable", gmRecords("CrossTurntable")}, {"ItemList", Value::parse(R"([{"Index":1,"Item":{"Type":1,"Count":5}}])")}});
    g_GameData.set("Formation", {{"FV", 100}});
    showFightPowerUpWnd();
    Ref<Node> power = findNode(shownWindow("FightPowerUp"), "power");
    pass(2);
    // Coordinates grow downwards, so a height at or beyond Stage::Height is still below the
    // screen. After 2 seconds the number waits there; after 6 it has come into view.
    EXPECT_GE(power->toWorld({}).y, Stage::Height);
    pass(4);
    EXPECT_LT(power->toWorld({}).y, Stage::Height);
}

TEST_F(GmRecords, TheRankAwardsOfTheTurntableTellFragmentsFromHeroes) {
    set(R"({"CrossTurntable":[{"ActId":1}]})");
    showGmCrossTurntableWnd();
    // The fragments must be named as such, since forty of them are far less than forty heroes. The
    // table alone can't tell: with plain names from qoIconHelper the same line reads as the hero
    // himself.
    EXPECT_EQ(see<Label>("line7").text, "第20-50名：【刘禅碎片X40】、【玉魂X10000】");
}

// Nothing here is lacking in number: 60 lamps against 4 and 6 words against one. What fails is the
// time, and a limit of exactly 1000 has already passed at second 1000.
TEST_F(GmRecords, WhatHasExpiredPaysForNothing) {
    kTimeHandler->setServerTime(1000);
    g_GameData = Value::parse(
        R"({"BagItemList":[{"TemplateId":2042601,"Count":60,"TimeLimit":1000},{"TemplateId":2032601,"Count":6,"TimeLimit":999}]})");
    set(R"({"ItemExchange":[{"ActId":1,"TemplateId":2042601,"ExchangeList":[{"CostNum":4}]}],
            "JiZiYouLi":[{"ActId":2,"ExchangeList":[{"TemplateList":[2032601]}]}],
            "MutualExchange":[{"ActId":3,"MutualExchangeDetail":[{"TemplateList":[{"Type":21,"Id":2042601,"Count":1}]}]}]})");
    Value records = g_GameData["ActivityGm"];
    for (int tab = 1; tab <= 3; tab++) {
        showGmActivityWnd(tab);
        answer(M::WS_ActivityGm_GetData_Ack, records);
        tap("trades/0/exchange");
        EXPECT_EQ(said(), "道具数量不足！") << tab;
        // Takes away the bubble, so that the next round can't read the refusal of this one.
        hideWindow("Bubble");
    }
    for (auto* kind : {"ItemExchange", "JiZiYouLi", "MutualExchange"}) EXPECT_FALSE(kGmActivityHandler->anyGift(kind)) << kind;
}

// State 2 is what a claimed tier has; any other unknown number, such as 3 here, must be drawn with
// the stamp too rather than offer a claim.
TEST_F(GmRecords, AnyStateButTheFirstTwoIsAClaimedTier) {
    set(R"({"ConsumSum":[{"ActId":1,"ConsumList":[{"State":3}]}]})");
    showGmActivityWnd();
    EXPECT_TRUE(see<Node>("tiers/0/stamp").visible);
    EXPECT_EQ(see<Image>("tiers/0/stamp").path, "image/activity/activity_ylq.png");
}

TEST_F(GmRecords, ALongTitleKeepsToItsTab) {
    set(R"({"ConsumSum":[{"ActId":1,"GmBaseInfo":{"Title":"一二三四五六七八九十一"}}]})");
    showGmActivityWnd();
    auto& title = *see<Button>("tabs/0/open").title;
    // The width counts after scaling, so a title of eleven characters may be shrunk to fit instead
    // of being cut.
    EXPECT_LE(title.width * title.scale, 181);
}

TEST_F(GmRecords, ChestsWhoseNeedsLieCloseStandSideBySide) {
    constexpr float Width = 64;
    // Placed strictly by their share of 1000, needs of 1 and 2 would lie almost on one spot at the
    // left end and 900 and 950 would crowd the right one. A chest pushed aside must keep its full
    // width of distance without moving the first one off the bar.
    for (auto [first, second] : {std::pair(100, 150), {900, 950}, {1, 2}}) {
        set(fmt::format(R"({{"ItemExchange":[{{"ActId":1,"ThemeInfo":{{"BoxList":[{{"Count":{}}},{{"Count":{}}},{{"Count":1000}}]}}}}]}})",
                        first, second));
        showGmActivityWnd();
        EXPECT_GE(see<Node>("box2").x, see<Node>("box1").x + Width) << first;
        EXPECT_GE(see<Node>("box3").x, see<Node>("box2").x + Width) << first;
        EXPECT_GE(see<Node>("box1").x, see<Bar>("part").bounds().x);
    }
}

// Five turns are half of the way to the first chest and fill 0.1 of the bar. If the two chests
// received here shared the whole bar by turns, it would be 5 of 20, or 0.25.
TEST_F(GmRecords, ChestsThatTheServerDoesNotSendFillNoBar) {
    set(R"({"CrossTurntable":[{"ActId":1,"TotalTimes":5,"BoxsState":[{"Index":1,"NeedTm":10},{"Index":2,"NeedTm":20}]}]})");
    showGmCrossTurntableWnd();
    EXPECT_FLOAT_EQ(see<Bar>("part").filled, 0.1f);
}

TEST(GmTable, RanksOfTheTurntableFallIntoBrackets) {
    // The last award of a bracket is the amount compared. Ranks from the middle or end of a
    // bracket are used as well, and 77 shows that the table still pays beyond rank 50. Rank 0
    // means unranked and gets nothing.
    for (auto [rank, souls] : {std::pair(1, 100000), {3, 60000}, {6, 40000}, {7, 30000}, {19, 20000}, {77, 10000}})
        EXPECT_EQ(qoCrossTurntableRankTable.getAwardByRank(rank).back().count, souls) << rank;
    EXPECT_TRUE(qoCrossTurntableRankTable.getAwardByRank(0).empty());
    EXPECT_TRUE(qoCrossTurntableRankTable.getAwardStringByRank(4, qoIconHelper::nameOf).starts_with("第4-6名：【"));
    // Here the number counts brackets, not ranks: 7 gives the line for ranks 20 to 50, whereas
    // rank 7 itself was paid 30000 above. The windows use it this way to fill line after line.
    EXPECT_TRUE(qoCrossTurntableRankTable.getAwardStringByRank(7, qoIconHelper::nameOf).starts_with("第20-50名：【刘禅X40】、【"));
}

// ---- The calendar

void expectKnown(const Value& part) {
    // Walks through a record and whatever it contains, and checks that each item, hero and sold
    // article it names exists in the tables. A type that is none of these passes, as its id names
    // nothing to look up; the same goes for a part that has no type.
    int type = part["Type"].num(), id = part["Id"].num();
    EXPECT_TRUE(type == Type::Item ? bool(qoItemTable.find(id))
                : type == Type::Hero || type == Type::HeroFrag
                    ? bool(qoHeroTable.find(id))
                    : true)
        << part.json();
    EXPECT_TRUE(!part["GoodsId"] || qoVipShopTable.find(part["GoodsId"].num())) << part.json();
    if (part.isList())
        for (Value item : part) expectKnown(item);
    for (auto [name, value] : part.fields()) expectKnown(value);
}

// A player of VIP level 5 with plenty of diamonds who is already logged in. Requests go through
// ask, which gives the answer, or refused, which gives the error code and 0 if the request was
// accepted.
struct Occasional : Served {
    Occasional() {
        player->data["BaseInfo"].set("VipLevel", 5);
        player->gain({Type::Diamond, 0, 50000});
        ask(M::WS_Login_Game_Req);
    }
    Value records() { return ask(M::WS_ActivityGm_GetData_Req); }
    Value waitFor(const char* kind) {
        // Stops at the first day on which the kind runs and leaves the clock there, so later steps
        // take place within that run. If it runs already, the clock doesn't move. The limit of 32
        // days keeps a kind that never comes from looping forever.
        for (int day = 0; day < 32 && !records()[kind]; day++) moveClock(Day);
        return records()[kind][0];
    }
    void spend(int diamonds) {
        player->pay({Type::Diamond, 0, diamonds});
        records();
    }
};

TEST_F(Occasional, SeveralRunEachDayAndEveryKindWithinAMonth) {
    std::set<std::string> seen, all;
    for (int day = 0; day < 31; day++, moveClock(Day)) {
        Value today = records();
        EXPECT_GE(today.size(), 12) << day;
        // The contents of a kind are checked against the tables on the first day it is met, not
        // again on the days that follow.
        for (auto [kind, acts] : today.fields())
            if (seen.emplace(kind).second) expectKnown(acts);
    }
    // Afterwards the player's records hold the full set of kinds, which serves as the measure: a
    // kind that the month's calendar left out would be missing from seen.
    celebrate(*player);
    for (auto [kind, acts] : player->show("ActivityGm").fields()) all.emplace(kind);
    EXPECT_EQ(seen, all);
}

TEST_F(Occasional, OnlyWhatIsSpentDuringARunCountsAndEachRunBeginsAnew) {
    // Paid before the run is looked for. If this counted, the first claim of 500 would succeed
    // with 499 spent during the run.
    player->pay({Type::Diamond, 0, 900});
    Value act = waitFor("ConsumSum"), claim = {{"ActId", act["ActId"]}, {"Diamond", 500}};
    spend(499);
    EXPECT_EQ(refused(M::WS_ActivityGm_ConsumSum_Req, claim), EErrorCode::ActAwardConditionNotMet);
    // The one diamond that was lacking. The tier then goes to state 2 in the answer, and the same
    // claim is refused as already taken.
    spend(1);
    EXPECT_EQ(ask(M::WS_ActivityGm_ConsumSum_Req, claim)["ConsumSum"][0]["ConsumList"][0]["State"].num(), 2);
    EXPECT_EQ(refused(M::WS_ActivityGm_ConsumSum_Req, claim), EErrorCode::ActAwardAlreadyGain);
    // Eight days are past the end of the run. The old ActId stays refused, and the next run has
    // another id, so its count and its tiers begin at 0.
    moveClock(8 * Day);
    EXPECT_EQ(refused(M::WS_ActivityGm_ConsumSum_Req, claim), EErrorCode::ActOpenTimeInvalid);
    Value next = waitFor("ConsumSum");
    EXPECT_NE(next["ActId"].num(), act["ActId"].num());
    EXPECT_EQ(next["Count"].num(), 0);
    EXPECT_EQ(next["ConsumList"][0]["State"].num(), 0);
}

// A hundred diamonds bring the first tier to state 1, which can be claimed. One day later, with
// nothing claimed, the count is 0 again within the same activity.
TEST_F(Occasional, DailyTiersBeginAnewEachMorning) {
    waitFor("ConsumDailySum");
    spend(100);
    EXPECT_EQ(records()["ConsumDailySum"][0]["ConsumList"][0]["State"].num(), 1);
    moveClock(Day);
    EXPECT_EQ(records()["ConsumDailySum"][0]["Count"].num(), 0);
}

TEST_F(Occasional, OffersRefuseCountsThatAreNoneOrBeyondTheirLimit) {
    Value shop = waitFor("LimitTimeShop");
    auto buy = [&](int index, int count) {
        return refused(M::WS_ActivityGm_LimitTimeShop_Req, {{"ActId", shop["ActId"]}, {"Index", index}, {"Count", count}});
    };
    EXPECT_EQ(buy(2, -1), EErrorCode::InvalidId);
    // Still fits an int, but not when multiplied by a price. The count has to be refused before
    // anything is calculated with it.
    EXPECT_EQ(buy(8, 2'000'000'000), EErrorCode::InvalidId);
    // The limit is 3: four at once are refused as a whole rather than cut down, three are sold,
    // and then not even one more.
    EXPECT_EQ(buy(2, 4), EErrorCode::NotEnoughCount);
    EXPECT_EQ(buy(2, 3), 0);
    EXPECT_EQ(buy(2, 1), EErrorCode::NotEnoughCount);

    constexpr int Pill = 2030301;  // as many at once as he has gathered
    player->gain({Type::Item, Pill, 60000});
    Value trades = waitFor("MutualExchange");
    // 12000 exchanges use up the 60000 pills, 5 for each, so a large count in one request is valid
    // as long as he can pay for it.
    EXPECT_EQ(refused(M::WS_ActivityGm_MutualExchange_Req, {{"ActId", trades["ActId"]}, {"Index", 4}, {"Count", 12000}}), 0);
    EXPECT_EQ(player->count({Type::Item, Pill}), 0);
}

TEST_F(Occasional, TheTimedShopSellsForHalfOfWhatOtherShopsAsk) {
    int known = 0;
    for (Value goods : waitFor("LimitTimeShop")["GoodsList"]) {
        Award award = awardsOf(goods["AwardList"]).at(0);
        for (auto& usual : qoShopTable) {
            if (usual.moneyType != Type::Diamond || usual.awardType != award.type || usual.templateId != award.id) continue;
            // Compares the prices of one piece without dividing: twice the price here per piece
            // may not exceed the usual price per piece. Multiplying crosswise keeps whole numbers,
            // so no fraction is rounded away.
            EXPECT_LE(2 * goods["SalePrice"].num() * usual.count, usual.price * award.count) << goods.json();
            known++;
        }
    }
    // If the two shops had no article in common, the loop would compare nothing and the test would
    // pass without meaning.
    EXPECT_GT(known, 0);
}

TEST_F(Occasional, WhatRunsChangesSpoilsAndPrices) {
    // The price is measured by really buying one and counting the diamonds before and after, so a
    // discount is seen where it takes effect.
    auto ticketPrice = [this] {
        int before = player->count({Type::Diamond});
        ask(M::WS_Common_DiamondExchange_Req, {{"ExchangeType", EExchangeType::BarMoney}, {"CountTime", 1}});
        return before - player->count({Type::Diamond});
    };
    int full = ticketPrice();
    waitFor("DiscountBar");
    EXPECT_EQ(ticketPrice(), full / 2);
    int doubled = records()["DoubleDrop"][0]["Type"].num();
    // Tries the mode that is doubled today and another one: the remainder leads from 1 to 2, from
    // 2 to 3 and from 3 back to 1. The three items become six in the first case and stay three in
    // the second.
    for (int mode : {doubled, doubled % 3 + 1}) {
        std::vector<Award> spoils{{Type::Item, 2040301, 3}};
        doubleDrop(*player, mode, spoils);
        EXPECT_EQ(spoils[0].count, mode == doubled ? 6 : 3);
    }
}

TEST_F(Occasional, TokensThatDropOpenTheChestsOfTheirActivity) {
    Value act = waitFor("ItemExchange"), chest = {{"ActId", act["ActId"]}, {"Index", 1}};
    EXPECT_EQ(refused(M::WS_ActivityGm_GetThemeBox_Req, chest), EErrorCode::ActAwardConditionNotMet);
    std::vector<Award> spoils;
    for (int fight = 0; fight < 60; fight++) addDrops(*player, spoils);
    // Each entry of lamps among the spoils is worth 5 towards the chests. The drops are random,
    // hence sixty fights before the first chest is opened, and the count is compared with what
    // really dropped.
    EXPECT_EQ(ask(M::WS_ActivityGm_GetThemeBox_Req, chest)["ItemExchange"][0]["ThemeInfo"]["Count"].num(),
              5 * std::ranges::count(spoils, Lamp, &Award::id));
    EXPECT_EQ(refused(M::WS_ActivityGm_GetThemeBox_Req, chest), EErrorCode::ActAwardAlreadyGain);
}

// The lamps are gained during one run and the clock is moved past its end. The next fair must
// count none of the 300 and have no chest waiting to be opened.
TEST_F(Occasional, TokensWhoseTimeIsOverOpenNoChestOfTheNextFair) {
    waitFor("ItemExchange");
    player->gain({Type::Item, Lamp, 300});
    moveClock(8 * Day);
    Value theme = waitFor("ItemExchange")["ThemeInfo"];
    EXPECT_EQ(theme["Count"].num(), 0);
    EXPECT_FALSE(theme["BoxList"].find("State", 0)) << theme.json();
}

TEST_F(Occasional, AQuestionIsAnsweredOnceAndNotAfterItsAnswerWasShown) {
    Value act = waitFor("LimitTimeAnswer");
    auto subject = [this] { return ask(M::WS_ActivityGm_LimitTimeAnswer_Req)["LimitTimeAnswer"][0]["Subject"]; };
    auto submit = [&](const Value& of, int given = 1) {
        return refused(M::WS_ActivityGm_LimitTimeAnswerSubmit_Req,
                       {{"ActId", act["ActId"]}, {"QuestionId", of["QuestionId"]}, {"AnswerIndex", given}});
    };
    Value first = subject();
    EXPECT_EQ(first["CorrectIndex"].num(), 0);
    // One second before the answer is shown, the last moment at which a pick has to be accepted.
    // AnswerTm is in seconds and moveClock takes milliseconds.
    moveClock(int64_t(first["AnswerTm"].real() - serverTime() - 1) * 1000);
    EXPECT_EQ(submit(first), 0);
    int correct = records()["LimitTimeAnswer"][0]["Progress"]["CorrectCount"].num();
    EXPECT_EQ(submit(first), 0);  // sent again, as its time ran out before the answer came
    EXPECT_EQ(records()["LimitTimeAnswer"][0]["Progress"]["CorrectCount"].num(), correct);
    // Sending the same pick again is accepted and not counted twice, but another pick for a
    // question already answered is refused.
    EXPECT_EQ(submit(first, 2), EErrorCode::ActCrazyAnswerSubjectRepeat);
    // Now the first question has been replaced, so its id is invalid. The second one has already
    // reached the time at which its answer is shown, which the CorrectIndex other than 0 proves,
    // and a pick that could be copied from it must be refused.
    moveClock(26'000);
    EXPECT_EQ(submit(first), EErrorCode::ActCrazyAnswerInvalidSubject);
    Value second = subject();
    EXPECT_NE(second["CorrectIndex"].num(), 0);
    EXPECT_EQ(submit(second), EErrorCode::ActCrazyAnswerSubjectRepeat);
}

TEST_F(Occasional, EachHornEarnsOneGiftUpToTheLimit) {
    Value act = waitFor("ChatHornGift");
    // The count sent is how many gifts he has claimed so far. The second claim(0) is therefore out
    // of date, and a request that is repeated can't earn a second gift although more horns have
    // been blown.
    auto claim = [&](int claimed) { return refused(M::WS_ActivityGm_GetChatHornGift_Req, {{"ActId", act["ActId"]}, {"Count", claimed}}); };
    EXPECT_EQ(claim(0), EErrorCode::ActAwardConditionNotMet);
    // Twenty-five horns are more than the limit, so the total is reported as 10.
    player->did("ChatHorn", 25);
    records();
    EXPECT_EQ(claim(0), 0);
    EXPECT_EQ(claim(0), EErrorCode::ActAwardAlreadyGain);
    EXPECT_EQ(records()["ChatHornGift"][0]["TotalCount"].num(), 10);
}

TEST_F(Occasional, TheEventForHornsTellsWhoMayBlowThem) {
    std::string vip = fmt::format("VIP{}", HORN_VIP_LEVEL), page = waitFor("ChatHornGift")["GmBaseInfo"]["Content"].text(),
                month = records()["Notice"][0]["Content"].text();
    EXPECT_NE(page.find(vip), page.npos) << page;
    EXPECT_NE(month.find("号角传情（" + vip + "）"), month.npos) << month;
}

TEST_F(Occasional, TheTurntableStandsInItsLastHoursAndPaysItsRanksByMailOnce) {
    Value act = waitFor("CrossTurntable"), turn = {{"ActId", act["ActId"]}, {"Type", ECrossTurntableType::Ten}};
    // 350 turns, enough to place him first in the ranking that is read below.
    for (int i = 0; i < 35; i++) ask(M::WS_ActivityGm_CrossTurntable_Req, turn);
    // An hour before the end turning is already refused with the same error as outside the
    // activity, while the ranking can still be read.
    moveClock(int64_t(act["GmBaseInfo"]["ActEndTm"].real() - serverTime() - 3600) * 1000);
    EXPECT_EQ(refused(M::WS_ActivityGm_CrossTurntable_Req, turn), EErrorCode::ActOpenTimeInvalid);
    EXPECT_EQ(ask(M::WS_ActivityGm_CrossTurntableRank_Req)["RankList"][0]["PlayerBaseInfo"]["PlayerId"].num(), player->id());
    moveClock(Day);
    // Reads the records twice after the end, since the ranks are settled as time passes and a
    // second look must not pay them again.
    records();
    records();
    std::string letters = ask(M::WS_Mail_GetList_Req).json();
    EXPECT_NE(letters.find("位列第1名"), letters.npos);
    // The first and the last place of the phrase are the same, so it occurs once. The line before
    // makes sure that it occurs at all, as two failed searches would be equal too.
    EXPECT_EQ(letters.find("位列第"), letters.rfind("位列第"));
}

TEST_F(Occasional, OnlyWhoMayTurnTheTurntableStandsInItsRanking) {
    Value act = waitFor("CrossTurntable");
    moveClock(2 * Day);
    Value ranks = ask(M::WS_ActivityGm_CrossTurntableRank_Req)["RankList"];
    EXPECT_GT(ranks.size(), 20);
    for (Value turner : ranks) EXPECT_GE(turner["PlayerBaseInfo"]["VipLevel"].num(), act["VipLimit"].num());
}

TEST_F(Occasional, ThePeopleOfTheTurntableAreOfTheServersThatTheWarKnowsThemBy) {
    waitFor("CrossTurntable");
    moveClock(2 * Day);
    // Maps player ids to servers as the war ranking gives them. People who stand in both rankings
    // must have the same server in each; those in one alone are skipped, and the count at the end
    // makes sure that somebody was compared.
    std::map<int, int> servers;
    for (Value leader : ask(M::WS_CrossServer_GetRankInfo_Req)["RankList"])
        servers[leader["PlayerBaseInfo"]["PlayerId"].num()] = leader["PlayerBaseInfo"]["ServerId"].num();
    int met = 0;
    for (Value turner : ask(M::WS_ActivityGm_CrossTurntableRank_Req)["RankList"]) {
        auto known = servers.find(turner["PlayerBaseInfo"]["PlayerId"].num());
        if (known == servers.end()) continue;
        // The two rankings spell the field differently and place it differently: Serverid beside
        // the player's record here, ServerId within it there.
        EXPECT_EQ(turner["Serverid"].num(), known->second);
        met++;
    }
    EXPECT_GT(met, 0);
}

// ---- Played

struct Festival : Played {
    // Level 25 and VIP level 3 decide which fund levels and offers are in reach, and the 5000
    // diamonds are the base of the sums in the tests below. Each frame that the server has for the
    // player goes straight to the client's handler.
    Festival() {
        player->data["BaseInfo"].set("Level", 25);
        player->data["BaseInfo"].set("VipLevel", 3);
        player->data.set("Celebrates", true);
        player->own("Wealth").set("Diamond", 5000);
        player->line = [](const std::string& frame) { g_WsMsgHandler->receive(frame); };
    }
    void enter() {
        login();
        // The client's clock is set to the server's and the records are put in place at once, so a
        // test can open a page without waiting for them. Calling it again is how changes made on
        // the server's side are brought to the client.
        kTimeHandler->setServerTime(serverTime());
        g_GameData.set("ActivityGm", player->show("ActivityGm"));
    }
    void open(std::string_view kind) {
        enter();
        showGmActivityWnd(kGmActivityHandler->firstTabOf(kind));
        pass(0.3);
    }
    void backTo(std::string_view window) {  // past awards and celebrations
        // Closes whatever lies above the named window, one at a time. The limit of five keeps a
        // window that never appears from looping forever; the caller's next check then fails
        // instead.
        for (int i = 0; i < 5 && frontWindow()->name != window; i++) {
            frontWindow()->hide(false);
            pass(0.1);
        }
    }
    void claim(std::string_view path) {
        // The name is taken before the tap, because awards or a new hero may cover the window
        // afterwards and have to be closed to return to it.
        std::string window = frontWindow()->name;
        ASSERT_TRUE(tap(path)) << path;
        backTo(window);
    }
    void chooseMost(std::string_view path) {
        tap(path);
        ASSERT_TRUE(until("ItemBatch"));
        auto& box = see<CountBox>("count");
        // Sets the amount to the highest the box allows, so the tests also learn how that limit
        // was worked out from stock, money and what remains for sale.
        box.start(box.most(), box.most());
    }
    void exchangeMost(std::string_view path, std::string_view confirm) {
        chooseMost(path);
        tap("confirm");
        tap(confirm);
        pass(3);  // the awards have risen and gone
    }
    void recharge(const Function<void()>& order) {
        std::string text;
        g_Login.channel = EChannelType::qo;
        // Catches the order text that would go to the payment service, then settles it through
        // payOrder as if he had paid. The hook refers to a local variable, so it has to be taken
        // off before this function returns.
        qoGlobalUtil::pay = [&](std::string_view given) { text = given; };
        order();
        pass(0.2);
        qoGlobalUtil::pay = {};
        payOrder(text);
        pass(0.3);
        backTo("GmActivity");
    }
    // Reads the client's copy of the records, as diamonds does for the money. In contrast, held
    // asks the server's player, so comparing the two kinds of value shows whether the news has
    // arrived.
    Value first(const char* kind) { return gmRecords(kind)[0]; }
    int diamonds() { return g_GameData["Wealth"]["Diamond"].num(); }
    int held(int item) { return player->count({Type::Item, item}); }
    bool seen(std::string_view path) { return see<Node>(path).shown(); }
};

TEST_F(Festival, EveryTabHasAPageWithItsTitle) {
    open("Fund");
    auto tabs = kGmActivityHandler->tabs();
    ASSERT_GE(tabs.size(), 31u);
    for (int i = 0; i < int(tabs.size()); i++) {
        showGmActivityWnd(i + 1);
        frame();
        EXPECT_EQ(see<Label>("page/title").text, see<Button>(fmt::format("tabs/{}/open", i)).title->text);
    }
    // The list was scrolled to its end by the last round. Tab 3 would be visible at several
    // offsets, but the list has to go back to the very top.
    showGmActivityWnd(3);  // by a link, after he was at the last one
    EXPECT_EQ(see<Rows>("tabs").offset().y, 0) << "the first two seem to be gone";
}

TEST_F(Festival, TheTavernNamesItsDrawsAsTheActivitiesThatCountThem) {
    open("BarDrawGift");
    std::string normal = see<Label>("page/total").text;
    // BarDrawGift has two activities in neighbouring tabs, the first for normal draws and the
    // second for high ones. Two of the tavern's draws count for the second, so its text has to
    // begin with the name of each.
    showGmActivityWnd(kGmActivityHandler->firstTabOf("BarDrawGift") + 1);
    pass(0.3);
    std::string high = see<Label>("page/total").text;
    showPubWnd();
    pass(0.3);
    EXPECT_TRUE(normal.starts_with(see<Label>("draws/0/name").text)) << normal;
    for (auto* stall : {"draws/1/name", "draws/2/name"}) EXPECT_TRUE(high.starts_with(see<Label>(stall).text)) << high;
}

TEST_F(Festival, TheFundPaysTheLevelsReachedOnceItIsBoughtAndCountsItsBuyer) {
    open("Fund");
    EXPECT_FALSE(seen("tiers/0/claim"));
    EXPECT_EQ(first("FundWelfare")["WelfareList"][2]["State"].num(), 0);
    claim("buy");
    claim("tiers/1/claim");
    // The fund costs 1000 and the claimed level pays 600. At level 25 one more tier can be
    // claimed, while the third is still out of reach and shows no button.
    EXPECT_EQ(diamonds(), 5000 - 1000 + 600);
    EXPECT_TRUE(seen("tiers/0/claim"));
    for (auto* gone : {"buy", "tiers/1/claim", "tiers/2/claim"}) EXPECT_FALSE(seen(gone)) << gone;
    tap("tabs/1/open");
    // His own purchase is the fiftieth, so the tier of the other tab that was at state 0 before
    // can now be claimed. It adds 100 to the 4600 he has.
    EXPECT_EQ(see<Label>("tiers/2/count").text, "50/50");
    claim("tiers/2/claim");
    EXPECT_EQ(diamonds(), 4700);
}

TEST_F(Festival, AGiftIsSoldUpToItsLimitAndCountsAsARecharge) {
    open("LimitTimeGift");
    for (int left = 3; left > 0; left--) {
        EXPECT_EQ(see<Label>("page/note").text, fmt::format("原价60元    限购 {}/3", left)) << "as in the shop beside it";
        recharge([this] { tap("act"); });
    }
    EXPECT_EQ(diamonds(), 5000 + 3 * 60);
    EXPECT_FALSE(see<Button>("act").enabled);
    // Orders a fourth one past the disabled button, as an order begun earlier might. The number
    // sold stays at 3 and the recharge total at 180, which is three times 60.
    recharge([this] { qoChannelUtil_Pay::onPay(first("LimitTimeGift")["GoodsId"].num()); });
    EXPECT_EQ(first("LimitTimeGift")["BuyNum"].num(), 3);
    EXPECT_EQ(first("RechargeSum")["Count"].num(), 180);
    // Counts days with a recharge rather than orders: three orders on one day make 1.
    EXPECT_EQ(first("RechargeDaily")["Count"].num(), 1);
    showGmActivityWnd(kGmActivityHandler->firstTabOf("RechargeSingle"));
    EXPECT_FALSE(seen("tiers/1/claim"));
    claim("tiers/0/claim");
    EXPECT_EQ(see<Image>("tiers/0/stamp").path, "image/activity/activity_ylq.png");
}

TEST_F(Festival, TheSigniaCardIsForSaleExactlyWhileHeHasNone) {
    open("SigniaCard");
    int card = first("SigniaCard")["GoodsId"].num();
    EXPECT_NE(see<Label>("page/about").text.find("30日"), std::string::npos) << "he isn't told for how long he pays";
    EXPECT_EQ(see<Label>("page/note").text, "售价98元");
    recharge([this] { tap("act"); });
    EXPECT_EQ(see<Label>("page/note").text, "已激活，可领取今日礼包") << "what stands above is his already";
    tap("act");
    ASSERT_TRUE(until("Activity"));
    claim("btnGet");
    showGmActivityWnd(kGmActivityHandler->firstTabOf("SigniaCard"));
    pass(0.3);
    EXPECT_EQ(see<Label>("page/note").text, "已激活，今日礼包已领取");
    first("SigniaCard").set("State", 2);  // which says nothing
    pass(1.1);
    EXPECT_EQ(see<Button>("page/act").title->text, "领取");
    // The card covers 30 days, so day 0 to day 29 show state 1 and day 30 shows 0. On day 29 an
    // order must not go through, as the card still holds, and the number of orders stays 1; on day
    // 30 it does and becomes 2.
    for (int day = 0; day <= 30; day++, moveClock(Day)) {  // past the end of the month
        EXPECT_EQ(player->show("ActivityGm")["SigniaCard"][0]["State"].num(), day < 30) << day;
        if (day < 29) continue;
        recharge([card] { qoChannelUtil_Pay::onPay(card); });
        EXPECT_EQ(player->done("Order"), day < 30 ? 1 : 2);
    }
}

TEST_F(Festival, AHeroAmongAwardsIsRevealedBeforeTheRest) {
    enter();
    // Written into what the server keeps for the activity, after the first login. Opening the page
    // logs in again and so brings the client these 7 days and 500 points.
    running(*player, "LoginDailySum").at(0).kept.set("Count", 7);
    running(*player, "LimitTimeHero").at(0).kept.set("Score", 500);
    struct {
        const char *kind, *claim;
        int hero;
    } awards[] = {{"LoginDailySum", "tiers/4/claim", 1016}, {"LimitTimeHero", "offers/2/exchange", 2007}};
    for (auto& [kind, claim, hero] : awards) {
        open(kind);
        tap(claim);
        EXPECT_TRUE(shownWindow("PubGetHero")) << kind;
        EXPECT_FALSE(shownWindow("Award")) << kind;
        EXPECT_TRUE(kHeroHandler->hasHeroByTemplateId(hero)) << kind;
        // The list of awards waits behind the hero's windows, so he goes back step by step until
        // it appears.
        EXPECT_TRUE(until([] {
            goBack();  // past his card
            return shownWindow("Award");
        })) << kind;
        pass(3);
    }
}

TEST_F(Festival, WhatIsLeftOfTheLastFairOpensTheChestsOfTheNext) {
    player->gain({Type::Item, Lamp, 250});
    open("ItemExchange");
    chooseMost("trades/1/exchange");
    tap("confirm");
    tap("exchange");
    pass(3);
    // What has been gathered and what is held are two numbers. The exchange spent lamps, yet the
    // progress stays at 250 and still opens the second chest.
    EXPECT_EQ(see<Digits>("gathered").text, "250");
    EXPECT_EQ(see<Label>("progress").text, "当前进度 250");
    int before = player->count({Type::Diamond});
    tap("theme/box2/open");
    EXPECT_EQ(player->count({Type::Diamond}), before + 100);
}

TEST_F(Festival, TokensWordsAndDiamondsAreExchangedAsOftenAsTheyReach) {
    player->gain({{Type::Item, Lamp, 100}, {Type::Item, FirstWord, 3}, {Type::Item, FirstWord + 1, 2}});
    open("ItemExchange");
    // One trade takes 30 lamps and 20 diamonds, so 100 lamps allow three: 60 diamonds in all, 10
    // lamps left and 7 of 10 trades remaining. The gathered number stays at 100.
    chooseMost("trades/2/exchange");
    EXPECT_EQ(see<Digits>("full").text, "60");
    tap("confirm");
    EXPECT_EQ(see<Label>("count").text, "兑换次数:3，花费60钻石");
    tap("exchange");
    pass(3);
    EXPECT_EQ(player->count({Type::BarMoney}), 3);
    EXPECT_EQ(see<Label>("trades/2/limit").text, "7/10");
    EXPECT_EQ(see<Digits>("held").text + " " + see<Digits>("gathered").text, "10 100");

    showGmActivityWnd(kGmActivityHandler->firstTabOf("JiZiYouLi"));
    see<Rows>("trades").showRow(3);
    EXPECT_TRUE(kGmActivityHandler->anyGift("JiZiYouLi"));
    // Switches the reminder of this trade off and then on again. Without it the kind has no red
    // point, although the trade could still be made.
    tap("trades/3/remind");
    EXPECT_FALSE(kGmActivityHandler->anyGift("JiZiYouLi"));
    tap("trades/3/remind");
    exchangeMost("trades/3/exchange", "exchange");
    // A trade needs one of each word. With three of the first and two of the second it can be made
    // twice, which leaves one of the first.
    EXPECT_EQ(held(FirstWord), 1);

    showGmActivityWnd(kGmActivityHandler->firstTabOf("LimitTimeShop"));
    chooseMost("goods/1/buy");
    tap("confirm");
    EXPECT_EQ(see<Label>("count").text, "购买3份");  // of ten fragments each
    tap("btnBuy");
    pass(3);
    EXPECT_EQ(diamonds(), 5000 - 3 * 20 - 3 * 150);
    EXPECT_EQ(player->count({Type::HeroFrag, 2011}), 30);
    EXPECT_TRUE(seen("goods/1/soldOut"));
}

TEST_F(Festival, AHeroIsDrawnFreeOnceAndThePointsBuyAwards) {
    enter();
    showTimeHeroListWnd();
    tap("hero1");
    // The first draw is free. The second tap comes 0.4 seconds later, when the next draw would
    // already cost 240, and has to be ignored.
    tap("draw");
    pass(0.4);
    claim("draw");  // as an impatient finger does: it doesn't pay
    EXPECT_EQ(diamonds(), 5000);
    pass(2);
    for (int i = 0; i < 2; i++) {
        ::tap("draw");
        claim("draw");  // a double tap
        // Two taps in a row per round, but one payment of 240. The rounds are far enough apart for
        // each to count.
        EXPECT_EQ(diamonds(), 5000 - (i + 1) * 240);
        pass(0.4);
    }
    EXPECT_TRUE(see<Label>("free").text.starts_with("距离免费抽取时间:23:59"));
    // Three draws, the free one included, gave 10 points each. The award costs 30 of them, so the
    // total stays at 30 and what is left is 0.
    claim("offers/0/exchange");
    EXPECT_EQ(see<Digits>("totalScore").text + " " + see<Digits>("leftScore").text, "30 0");
    tap("left");
    EXPECT_EQ(see<Label>("page/name").text, "庞统");
    // Each hero has a free draw of his own, so using it up for one doesn't take it from the next.
    EXPECT_EQ(see<Label>("free").text, "免费抽取");
}

TEST_F(Festival, WhoeverTapsOnAtAFreeDrawPaysForNoneHoweverLateItsAnswer) {
    for (bool lost : {false, true}) {
        enter();
        showTimeHeroListWnd();
        tap(lost ? "hero2" : "hero1");
        Node& draw = see<Node>("draw");
        Point finger = draw.toWorld({draw.width / 2, draw.height / 2});
        pass(0.5);
        EXPECT_EQ(see<Label>("free").text, "免费抽取");
        // Holds the server's answers back while he taps for two seconds. The label still promises
        // a free draw during this time, so a request per tap would make him pay for all but the
        // first.
        late = true;
        for (int i = 0; i < 8; i++, pass(0.25)) stage.tap(finger);
        if (lost) {
            // The answer is lost for good: the request is handed to the server by hand, so the
            // draw has happened there, but the client hears nothing of it. He then logs in again,
            // and the window must not offer the free draw once more or turn his tapping into a
            // paid one.
            Value asked = Value::parse(sent(MSG_ID::WS_ActivityGm_LimitTimeHero_Req));
            player->hear(MSG_ID::WS_ActivityGm_LimitTimeHero_Req, asked["Msg"]);
            answered = wire->sent.size();
            answerNothing();
            enter();
            noteNews();
        }
        late = false;
        ASSERT_TRUE(until([&] { return !stage.locked(); }));
        // Measured once the stage accepts taps again. By now the free draw is used, and five more
        // taps in quick succession may not cost a diamond.
        int before = player->count({Type::Diamond});
        for (int i = 0; i < 5; i++, pass(0.3)) stage.tap(finger);
        EXPECT_NE(see<Label>("free").text, "免费抽取");
        EXPECT_EQ(player->count({Type::Diamond}), before) << lost;
        while (frontWindow()) frontWindow()->hide(false);
    }
}

TEST_F(Festival, ADoubleTapExchangesPointsOnce) {
    enter();
    showTimeHeroListWnd();
    tap("hero1");
    // Six draws of 10 points give 60, enough for two of the awards at 30. Two taps 0.3 seconds
    // apart must leave 30, and a third tap after a second's rest buys the other one.
    for (int i = 0; i < 6; i++, pass(2)) claim("draw");
    ::tap("offers/0/exchange");
    pass(0.3);
    ::tap("offers/0/exchange");
    pass(1);
    EXPECT_EQ(see<Digits>("totalScore").text + " " + see<Digits>("leftScore").text, "60 30");
    ::tap("offers/0/exchange");
    pass(1);
    EXPECT_EQ(see<Digits>("leftScore").text, "0");
}

TEST_F(Festival, WhoeverClaimsHisGiftsOneAfterTheOtherStaysWhenNoneIsLeft) {
    open("ChatHornGift");
    player->did("ChatHorn", 2);
    showGmActivityWnd();  // it asks what is new
    pass(0.5);
    // Two gifts are waiting and he taps four times. Once they are claimed the same button leads to
    // another window, so the surplus taps must not carry him away.
    for (int i = 0; i < 4; i++, pass(0.3)) ::tap("act");
    ASSERT_EQ(frontWindow()->name, "GmActivity");
    EXPECT_TRUE(see<Label>("note").text.starts_with("已领取 2/2")) << see<Label>("note").text;
    // After a real pause the tap is meant as a new one, and now the button does lead away from the
    // page.
    pass(0.5);
    ::tap("act");
    EXPECT_NE(frontWindow()->name, "GmActivity");
}

TEST_F(Festival, SomeTapsAtAHeroDoNotDrawHimUnread) {
    enter();
    showTimeHeroListWnd();
    pass(0.3);
    Box hero = onStage(see<Node>("hero2"));
    tap("hero2");
    Box draw = onStage(see<Node>("draw"));
    // The hero in the list and the draw button of his window share a spot on the screen. The test
    // depends on it, because the taps that open the window then fall on the button.
    ASSERT_TRUE(draw.meets(hero));
    tap("close");
    showTimeHeroListWnd();
    pass(0.6);
    Point at{std::max(draw.x, hero.x) + 20, std::max(draw.y, hero.y) + 20};
    for (int i = 0; i < 4; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(see<Label>("free").text, "免费抽取");
    // The rest since the last tap is now 0.6 seconds, so the next tap counts as a decision and
    // uses the free draw.
    pass(0.3);
    stage.tap(at);
    pass(0.3);
    EXPECT_NE(see<Label>("free").text, "免费抽取");
}

TEST_F(Festival, WhoeverTapsThroughADrawnHeroDrawsNoOther) {
    player->own("Wealth").set("Diamond", 90000);
    enter();
    showTimeHeroListWnd();
    tap("hero1");
    Node& draw = see<Node>("draw");
    Point finger = draw.toWorld({draw.width / 2, draw.height / 2});
    auto tapOn = [&] {
        stage.tap(finger);
        pass(0.35);
        return frontWindow()->name;
    };
    // Draws until a hero comes up, which is left to chance. With the extra pause the taps are 0.55
    // seconds apart, slow enough to be taken as draws; the 90000 diamonds pay for 375 of them at
    // 240 each.
    for (int i = 0; i < 600 && tapOn() != "PubGetHero"; i++) pass(0.2);
    ASSERT_EQ(frontWindow()->name, "PubGetHero");
    int left = player->count({Type::Diamond, 0});
    // From here the taps follow every 0.35 seconds and close the hero's windows. Neither the tap
    // that ends at the draw window nor the one after it may pay.
    for (int i = 0; i < 30 && tapOn() != "GmTimeHero"; i++) continue;
    EXPECT_EQ(tapOn(), "GmTimeHero");
    EXPECT_EQ(player->count({Type::Diamond, 0}), left);
    pass(0.3);
    tapOn();
    EXPECT_EQ(player->count({Type::Diamond, 0}), left - 240);
}

TEST_F(Festival, TheCofferOpensToItsCipherOnly) {
    open("CipherBox");
    Value today = running(*player, "CipherBox").at(0).today;
    today.set("Cipher", Value::list({5, 2, 1, 1}));
    int gold = player->count({Type::Gold});
    // The wheels start at 1. Four misses try 1 to 4 on the first wheel, and each leaves it one
    // higher, so it stands at 5 afterwards. One step on the second wheel then completes 5, 2, 1,
    // 1.
    for (int miss = 0; miss < 4; miss++) {
        tap("check");
        EXPECT_TRUE(until([this] { return said().starts_with("好可惜啊"); }));
        EXPECT_EQ(see<Button>("check").title->text, "开启");
        tap("wheel1/up");
    }
    tap("wheel2/up");
    claim("check");
    EXPECT_EQ(player->count({Type::Gold}), gold + 100000);
    EXPECT_EQ(see<Button>("check").title->text, "已开启");
}

// The second tap would try the same numbers again and use up a try for nothing. Turning a wheel
// makes it a new guess, which may be sent without any pause.
TEST_F(Festival, TwoQuickTapsOnTheCofferAreOneTry) {
    open("CipherBox");
    running(*player, "CipherBox").at(0).today.set("Cipher", Value::list({5, 2, 1, 1}));
    auto tries = [this] {
        return std::ranges::count_if(wire->sent, [](const std::string& frame) {
            return Value::parse(frame)["Header"]["MsgID"].num() == int(M::WS_ActivityGm_CipherBox_Req);
        });
    };
    tap("check");
    tap("check");
    EXPECT_EQ(tries(), 1);
    tap("wheel1/up");
    tap("check");
    EXPECT_EQ(tries(), 2);
}

TEST_F(Festival, WhoeverFindsTheCipherRightAfterAMissIsntPitied) {
    open("CipherBox");
    running(*player, "CipherBox").at(0).today.set("Cipher", Value::list({2, 1, 1, 1}));
    tap("check");
    tap("wheel1/up");
    tap("check");
    EXPECT_EQ(see<Button>("check").title->text, "已开启");
    // The bubble of the miss would otherwise still be in sight beside the opened coffer.
    EXPECT_FALSE(shownWindow("Bubble"));
}

TEST_F(Festival, NineCardsWinAPrizeAndAreCoveredAgainForNothing) {
    player->gain({Type::Item, Ticket, 13});
    open("ScratchCard");
    for (int card = 1; card <= 9; card++) tap(fmt::format("card{}", card));
    tap("card9");
    // Nine of the 13 tickets are spent. Tapping an open card a second time costs none.
    EXPECT_EQ(held(Ticket), 4);
    Value won = first("ScratchCard")["ScratchPrize"].find("State", 1);  // of four faces one is there three times
    // The index of a prize counts from 1, the rows of the list from 0.
    claim(fmt::format("prizes/{}/claim", won["Index"].num() - 1));
    EXPECT_EQ(first("ScratchCard")["ScratchPrize"].find("Index", won["Index"])["State"].num(), 2);
    auto coverAgain = [this] {
        tap("reset");
        tap("right");
    };
    int before = diamonds();
    // With nine cards open and the prize claimed, covering them is free and uses none of the three
    // resets.
    for (int times = 0; times < 2; times++) coverAgain();  // the second time there is nothing to cover
    EXPECT_EQ(diamonds(), before);
    EXPECT_EQ(see<Label>("resets").text, "可重置次数:3/3");
    // With a single card open a reset is paid for: 20 diamonds each, 60 for the three. When none
    // is left the button turns grey.
    for (int left = 2; left >= 0; left--) {
        EXPECT_EQ(see<Node>("reset").grey, Node::AsAbove);
        tap("card1");
        coverAgain();
        EXPECT_EQ(see<Label>("resets").text, fmt::format("可重置次数:{}/3", left));
    }
    EXPECT_EQ(diamonds(), before - 60);
    EXPECT_EQ(see<Node>("reset").grey, Node::Yes);
}

TEST_F(Festival, AWonPrizeIsPaidWhenTheCardsAreCoveredAgain) {
    player->gain({Type::Item, Ticket, 9});
    open("ScratchCard");
    for (int card = 1; card <= 9; card++) tap(fmt::format("card{}", card));
    Award won = awardsOf(first("ScratchCard")["ScratchPrize"].find("State", 1)["AwardList"]).at(0);
    int before = player->count(won);
    // He covers the cards without having claimed the prize. It must be paid at this point, as the
    // cards that prove it are gone afterwards.
    tap("reset");
    tap("right");
    EXPECT_EQ(player->count(won), before + won.count);
}

TEST_F(Festival, TheQuizGoesOnByItselfAndSendsAPickAtTheLastMoment) {
    open("LimitTimeAnswer");
    Activity act = running(*player, "LimitTimeAnswer").at(0);
    // Seven right answers beforehand, so the one right pick of this test is the eighth and brings
    // up the sign of having won at the end.
    act.today.set("Correct", 7);
    auto subject = [this] { return first("LimitTimeAnswer")["Subject"]; };
    // Finds the right answer by the text of the current question, since CorrectIndex isn't given
    // while the question is open. The text must be in the table, as the result is used without a
    // check.
    auto rightOne = [&] {
        std::string asked = subject()["Question"].text();
        return std::ranges::find(qoActCrazyAnswerLibsTable, asked, &qoActCrazyAnswerLibsRecord::content)->answerIndex;
    };
    EXPECT_NE(see<Label>("ends").text.find("天"), std::string::npos) << see<Label>("ends").text;
    tap("sure");
    EXPECT_EQ(said(), "请选择");
    // Another answer than the right one, within 1 to 4: 1 becomes 2, and 4 becomes 1.
    int right = rightOne(), wrong = right % 4 + 1, asked = subject()["QuestionId"].num();
    tap(fmt::format("answer{}", wrong));
    tap("sure");
    EXPECT_EQ(see<Image>(fmt::format("answer{}/mark", wrong)).path, "image/gmactivity/answer/fail.png");
    EXPECT_TRUE(seen(fmt::format("answer{}/mark", right)));
    EXPECT_EQ(diamonds(), 5000);
    WS_Common_HeartBeat_Req();  // puts his clock two seconds back
    ASSERT_TRUE(until([&] { return subject()["QuestionId"].num() != asked; }, 26));
    // The second question passes without a pick, and its right answer is marked all the same. Two
    // seconds later it can still be read, and then the next question follows by itself.
    EXPECT_TRUE(until([&] { return seen(fmt::format("answer{}/mark", rightOne())); }, 24));  // he lets one pass
    pass(2);
    EXPECT_TRUE(subject()["CorrectIndex"].flag());  // there is time to read it
    ASSERT_TRUE(until([&] { return !subject()["CorrectIndex"].flag(); }, 4));
    tap(fmt::format("answer{}", rightOne()));
    // The pick was made without a tap on the button to submit. When the time is nearly up the
    // client sends it on its own, and the right answer pays 80 diamonds.
    ASSERT_TRUE(until([this] { return diamonds() == 5080; }, 17));
    backTo("GmActivity");
    EXPECT_TRUE(seen("won"));
}

TEST_F(Festival, ATurnIsToldWhenThePointerStandsOnItsPrizeOrHeHasLeft) {
    enter();
    showGmCrossTurntableWnd();
    tap("ten");
    tap("close");
    // Ten turns cost 900 and are paid at once, although the result isn't told yet. He closes the
    // window in between, and the result still has to come up.
    EXPECT_EQ(diamonds(), 4100);
    EXPECT_FALSE(shownWindow("GmCrossTurntableAward"));
    ASSERT_TRUE(until([] { return shownWindow("GmCrossTurntableAward"); }, 6));
    backTo("GmCrossTurntableAward");
    EXPECT_TRUE(seen("award10"));
    tap("confirm");
    // Eight fields of 45 degrees counted from 1: an angle of 90 gives 90 / 45 + 1 = 3. The pointer
    // stands on the first of the ten prizes.
    EXPECT_EQ(int(see<Node>("pointer").angle) / 45 + 1, kGmActivityHandler->crossTurntableAckData["ItemList"][0]["Index"].num());
    EXPECT_FLOAT_EQ(see<Bar>("part").filled, 0.2f);
    claim("box1/open");
    tap("box1/open");
    EXPECT_EQ(said(), "已领取");
    // The second chest isn't reached by ten turns. A tap on it brings up a window that offers to
    // turn, here once.
    tap("box2/open");
    EXPECT_EQ(see<Button>("buy").title->text, "转一次");
    frontWindow()->hide(false);
    ::tap("ten");
    frontWindow()->hide(false);
    // Leaving ends the wait for the pointer, so the result appears within a second rather than
    // after the whole movement.
    EXPECT_TRUE(until([] { return shownWindow("GmCrossTurntableAward"); }, 1));
}

TEST_F(Festival, AnImpatientFingerPaysForNoDrawWhoseResultComesUpUnderIt) {
    // Both windows show their result with a button to draw again under the finger that just
    // tapped. The prices are those of one draw, ten turns and five raids.
    struct {
        void (*show)();
        const char *draw, *again;
        int price;
    } cases[] = {{showGmCrossTurntableWnd, "ten", "buy", 900}, {showRobberWnd, "btnFive", "btnBuy", 270}};
    player->data["BaseInfo"].set("VipLevel", 6);
    player->own("Wealth").set("Diamond", 90000);
    enter();
    for (auto& [show, draw, again, price] : cases) {
        show();
        std::string window = frontWindow()->name;
        tap(draw);
        ASSERT_TRUE(until([&] { return frontWindow()->name != window; }, 15));
        backTo(window + "Award");
        Node& button = see<Node>(again);
        Point finger = button.toWorld({button.width / 2, button.height / 2});
        pass(0.5);
        // The tap that follows is meant and pays once, hence one price less. Whatever is tapped
        // after it, while the draw runs and when its result comes up, may not change this sum.
        int left = player->count({Type::Diamond, 0}) - price;
        auto tapOn = [&, finger] {
            stage.tap(finger);
            pass(0.3);
            return frontWindow()->name;
        };
        EXPECT_EQ(tapOn(), window);
        // Keeps tapping until another window comes to the front, at most sixty times.
        for (int i = 0; i < 60 && tapOn() == window;) i++;
        EXPECT_NE(tapOn(), window);
        EXPECT_EQ(player->count({Type::Diamond, 0}), left) << window;
        while (frontWindow()) frontWindow()->hide(false);
    }
}

TEST_F(Festival, TheBossEndsWhatHeSays) {
    open("LimitTimeForce");
    // The speech appears within 3.5 seconds, is still there 2.5 seconds later and is gone after
    // one more. The middle check waits in vain on purpose: until returns false when its time is
    // over.
    EXPECT_TRUE(until([&] { return seen("speech"); }, 3.5));
    EXPECT_FALSE(until([&] { return !seen("speech"); }, 2.5));
    EXPECT_TRUE(until([&] { return !seen("speech"); }, 1));
}

TEST_F(Festival, TheRaidShowsItsDrawsWhoeverHasToldOfThem) {
    enter();
    showRobberWnd();
    // Brings the client a fresh copy of the records without a draw made in this window, and gives
    // the window a little over a second to follow.
    auto expect = [&](const char* times, const char* luck, bool ready) {  // by a new line, or the morning
        g_GameData.set("ActivityGm", player->show("ActivityGm"));
        pass(1.1);
        EXPECT_EQ(see<Label>("times").text, times);
        EXPECT_EQ(see<Digits>("lucky").text, luck);
        EXPECT_EQ(see<Node>("glow1").visible, ready);
    };
    player->today("RobTreasure").set("Draws", 15);
    player->data.set("RobLuck", 10);
    expect("15次", "10", true);
    moveClock(Day);
    // The draws belong to the day and begin at 0 again in the morning, which also puts out the
    // glow. The luck is kept across days.
    expect("0次", "10", false);
}

TEST_F(Festival, TheBossKeepsHisWoundsFallsAndRisesWhenHisChestIsTaken) {
    befriend(*player, firstPerson + 1);
    open("LimitTimeForce");
    tap("act");
    ASSERT_TRUE(until("GmTimeForceFight"));
    // A failed ASSERT leaves only this lambda, so the calls are wrapped to end the test as well.
    // The fight runs at a raised speed and may take up to 400 seconds of game time.
    auto fight = [this] {
        ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }));
        g_CombatSystem.setSpeed(COMBAT_SPEED_20);
        ASSERT_TRUE(until("GmTimeForceBalance", 400));
        pass(1);
        tap("btnReturn");
        ASSERT_TRUE(until("GmTimeForceFight"));
    };
    tap("fight");
    tap("players/0/hire");
    tap("fight");
    EXPECT_FALSE(seen("close"));
    ASSERT_NO_FATAL_FAILURE(fight());
    // He and the hired friend both take part.
    EXPECT_EQ(g_CombatSystem.ack["BattleInfo"]["SelfFormation"].size(), 2);
    EXPECT_LT(first("LimitTimeForce")["LeftHpPercent"].real(), 100);
    EXPECT_EQ(see<Label>("attacks").text, "攻击次数:2/3");

    // Leaves 0.01 percent, so the next fight is sure to end the boss. The records on screen don't
    // know of it until the purchase of an attack brings new ones.
    running(*player, "LimitTimeForce").at(0).kept.set("Wounds", 99.99);
    tap("add");
    tap("right");
    EXPECT_EQ(see<Label>("health").text, "血量剩余:0.01%");
    tap("fight");
    // The friend has fought once today and rests, so he goes alone and confirms the question about
    // it.
    EXPECT_TRUE(seen("players/0/rest"));
    tap("fight");
    tap("right");
    ASSERT_NO_FATAL_FAILURE(fight());
    // With the boss beaten, fighting is refused until the chest is taken. That raises him again
    // with full health and pays 100; the bought attack had cost 20.
    EXPECT_EQ(see<Node>("fight").grey, Node::Yes);
    tap("fight");
    EXPECT_EQ(said(), "请领取奖励后，BOSS复活继续挑战");
    claim("box");
    EXPECT_EQ(diamonds(), 5000 - 20 + 100);
    EXPECT_EQ(see<Label>("health").text, "血量剩余:100%");
}

// All three attacks of the day are used, so the button is grey. Buying one raises the limit to 4
// with one left, and the open window has to light the button without being opened again.
TEST_F(Festival, ABoughtAttackLightsTheFightAgain) {
    enter();
    running(*player, "LimitTimeForce").at(0).today.set("Fights", 3);
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    showGmTimeForceFightWnd(first("LimitTimeForce"));
    pass(0.3);
    EXPECT_EQ(see<Node>("fight").grey, Node::Yes);
    tap("add");
    tap("right");
    EXPECT_EQ(see<Node>("fight").grey, Node::AsAbove);
    EXPECT_EQ(see<Label>("attacks").text, "攻击次数:1/4");
}

TEST_F(Festival, WhoIsNoFriendAnyMoreDoesNotGoAlong) {
    befriend(*player, firstPerson + 1);
    open("LimitTimeForce");
    tap("act");
    ASSERT_TRUE(until("GmTimeForceFight"));
    tap("fight");
    tap("players/0/hire");
    EXPECT_TRUE(seen("place2/taken"));
    // Takes the friend off the client's list while he already stands in the team. His place must
    // be cleared, as the server refuses a companion who is no friend.
    kFriendHandler->frienddata.set("FriendsList", Value::list());
    pass(1.1);
    EXPECT_FALSE(seen("place2/taken"));
    g_GameData.remove("ActivityGm");  // with the boss his windows go
    pass(1.5);
    EXPECT_FALSE(shownWindow("GmTimeForceTeam") || shownWindow("GmTimeForceFight"));
}

TEST_F(Festival, ALongNameLeavesRoomForWhatStandsBesideIt) {
    player->data["BaseInfo"].set("RoleName", "常山赵子龙在此也");
    enter();
    // So many turns put him at the top of the ranking, where his name is measured in row 0.
    running(*player, "CrossTurntable").at(0).kept.set("Turns", 900);
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    // The right edge of the name as drawn: its width counts after scaling. It has to end before
    // the column that stands next to it.
    auto end = [this](std::string_view path) {
        auto& name = see<Label>(path);
        return name.x + name.width * name.scale;
    };
    showGmCrossTurntableWnd();
    pass(0.5);
    EXPECT_LT(end("ranks/0/name"), 336);
    showGmTimeForceTeamWnd(first("LimitTimeForce"));
    pass(0.5);
    EXPECT_LT(end("place1/name"), 298);
}

TEST_F(Festival, NoNameInTheLobbyCoversAnother) {
    enter();
    showGmTimeForceFightWnd(first("LimitTimeForce"));
    pass(0.5);
    Value friends = Value::list();
    for (int id = 1; id <= 25; id++)
        friends.add({{"PlayerBaseInfo", {{"PlayerId", id}, {"HeadId", 2002}, {"Level", 110}, {"RoleName", "常山赵子龙在此"}}}});
    kFriendHandler->frienddata = {{"FriendsList", friends}};
    pass(1.1);
    // Looks four times, two seconds apart, since the people in the lobby may move or change
    // places.
    for (int look = 0; look < 4; look++, pass(2)) {
        auto& crowd = see<Node>("plates").children();
        for (auto& one : crowd)
            for (auto& other : crowd) {
                auto name = findNode(one.get(), "name");
                ASSERT_TRUE(name->shown());
                // Two names are clear of each other if they are a full name's width apart
                // sideways, with half a unit for rounding, or at least 40 apart in height. A plate
                // isn't compared with itself.
                EXPECT_TRUE(
                    one == other || std::abs(one->x - other->x) >= name->width * name->scale - 0.5f || std::abs(one->y - other->y) >= 40);
            }
    }
}

TEST_F(Festival, NewsLeavesTheHealthOfTheBossToBeRead) {
    player->data["BaseInfo"].set("RoleName", "赵子龙");
    enter();
    showGmTimeForceFightWnd(first("LimitTimeForce"));
    ASSERT_TRUE(until("GmTimeForceFight"));
    // The news strip lies above the other windows and would hide whatever is under it. Its box may
    // touch neither the bar of health nor its number nor the title.
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
    pass(0.5);
    Box strip = onStage(*findNode(shownWindow("Broadcast"), "strip"));
    for (auto* part : {"hp", "health", "title"}) EXPECT_FALSE(strip.meets(onStage(see<Node>(part)))) << part;
}

TEST_F(Occasional, OfTheLegionsPeopleOnlyHisOwnGoAlongAgainstTheBoss) {
    Value boss = waitFor("LimitTimeForce");
    leadBestLegion(*player);
    auto start = [&](int mate) {
        return refused(M::WS_ActivityGm_ForceFightStart_Req, {{"ActId", boss["ActId"]}, {"TeamList", Value::list({mate})}});
    };
    // The leader of another legion is refused, while a member of his own goes along without being
    // a friend.
    EXPECT_EQ(start(legions().back().leader()), EErrorCode::InvalidId);
    EXPECT_EQ(start(legionOf(player->id()).members().front()), 0);
}

TEST_F(Occasional, OnlyFriendsGoAlongAgainstTheBossAndEachOnceADay) {
    Value boss = waitFor("LimitTimeForce");
    auto start = [&](const Value& team) {
        return refused(M::WS_ActivityGm_ForceFightStart_Req, {{"ActId", boss["ActId"]}, {"TeamList", team}});
    };
    befriend(*player, firstPerson);
    EXPECT_EQ(start(Value::list({firstPerson + 1})), EErrorCode::InvalidId);
    // The same friend twice in one team is refused, and that refusal uses up nothing: the friend
    // can still go along right afterwards. After that fight he is refused for the day.
    EXPECT_EQ(start(Value::list({firstPerson, firstPerson})), EErrorCode::ConditionNotMet);
    EXPECT_EQ(start(Value::list({firstPerson})), 0);
    EXPECT_EQ(start(Value::list({firstPerson})), EErrorCode::ConditionNotMet);
    // One of the three fights is used, so two more without companions are accepted and the next
    // meets the limit. The refused attempts above haven't counted.
    for (int refusal : {0, 0, int(EErrorCode::ActForceFightCountLimit)}) EXPECT_EQ(start(Value::list()), refusal);
}

}
