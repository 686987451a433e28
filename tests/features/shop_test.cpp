/*
 * Checks what money does: goods, recharges, VIP gifts, cards and exchanges, each for its price,
 * its limit and the text that promises it. The Shopping fixture joins client and server in one
 * process: taps become requests, the server's frames go straight back to the client, and most
 * checks compare the player's stored goods before and after. A recharge takes two steps, an order
 * that is caught as text and its later payment by pay(). Changes made directly to the player reach
 * the client through login(), so that has to follow them. A few plain tests compare rule tables
 * without any player.
 */
#include "app/cashier.h"
#include "base/digest.h"
#include "client/online/qoGlobalUtil.h"
#include "client/ui/named.h"
#include "features/activity/activity.h"
#include "features/activity/qoGiftHandler.h"
#include "features/campaign/campaign.h"
#include "features/city/city.h"
#include "features/city/qoLinkHelper.h"
#include "features/hero/qoHeroHandler.h"
#include "features/legionwar/qoLegionDisputeHandler.h"
#include "features/shop/msg_Shop.h"
#include "features/shop/msg_Vip.h"
#include "features/shop/qoShopHandler.h"
#include "features/shop/shop.h"
#include "rules/chat/chatRules.h"
#include "rules/shop/qoShopTable.h"
#include "rules/shop/qoVipTable.h"
#include "server/host/cashier.h"
#include "server/modes/campaign.h"
#include "support/played.h"
#include <algorithm>
#include <fmt/core.h>

using Type = ECommonAwardType;

struct Shopping : Played {
    // Together with what he starts with, the gifts make 950000 gold and 5000 diamonds, the sums
    // that later checks begin from. The payment hook just stores the order, so a test decides when
    // and how often it is paid. login() comes last because the client learns level and wealth from
    // it.
    Shopping() {
        player->data["BaseInfo"].set("Level", 30);
        player->gain({{Type::Gold, 0, 900000}, {Type::Diamond, 0, 4500}});
        player->line = [](const std::string& frame) { g_WsMsgHandler->receive(frame); };
        g_Login.channel = EChannelType::qo;
        qoGlobalUtil::pay = [this](std::string_view text) { order = text; };
        login();
        g_Self->updateGameEnvInfo(g_GameData["GameEnvInfo"]);
    }
    // The hook holds a pointer to this fixture and must not outlive it.
    ~Shopping() override { qoGlobalUtil::pay = {}; }
    int diamonds() { return player->count({Type::Diamond}); }
    bool seen(std::string_view path) { return see<Node>(path).shown(); }
    // Pays the latest order, which stays in place, so a second call pays the same one again. A
    // payment can raise the VIP level, and the window that celebrates it would cover the page
    // under test.
    void pay() {
        payOrder(order);
        pass(0.2);
        for (auto* window : g_Scene->shown())
            if (window->name == "ShowVipLevelUp") window->hide(false);
    }
    std::string order;
};

TEST_F(Shopping, GoodsAreSoldOnceAtTheirPrice) {
    showShopWnd();
    pass(0.2);
    Value goods = kShopHandler->getShopListByType(EShopType::Normal)[0];
    Award money{goods["MoneyType"].num()}, ware{goods["ItemType"].num(), goods["TemplateId"].num()};
    // Goods change with the shop's stock, so money and ware are taken from the offer itself and
    // counted before the purchase.
    int purse = player->count(money), held = player->count(ware);
    tap("goods/0/buy");
    EXPECT_EQ(see<Digits>("cost").strip, "font/rank_num_yellow.png");
    tap("btnBuy");
    ASSERT_TRUE(until("Shop"));
    EXPECT_EQ(player->count(money), purse - goods["DiscountPrice"].num());
    EXPECT_EQ(kShopHandler->gethaveShopItem(ware.type, ware.id), held + goods["Count"].num());
    EXPECT_EQ(see<Label>("said").text, "欢迎下次再来。");
    tap("goods/0/buy");
    EXPECT_EQ(said(), "该商品已售罄");
    // Goes past the window, which has refused already, and asks the server directly. The counter
    // still at 1 shows that the server refuses too.
    WS_Shop_Buy_Req(EShopType::Normal, 1);
    pass(0.2);
    EXPECT_EQ(player->done("ShopBuy"), 1);

    tap("tab3");
    tap("goods/0/buy");
    EXPECT_EQ(see<Digits>("cost").strip, "font/rank_num_red.png");  // which he can't pay
    tap("btnBuy");
    EXPECT_EQ(said(), "竞技币数量不足");
}

TEST_F(Shopping, SomeTapsAtGoodsDoNotBuyThemUnread) {
    showShopWnd();
    tap("goods/0/buy");
    auto& button = see<Node>("btnBuy");
    Point at = button.toWorld({button.width / 2, button.height / 2});  // over other goods
    tap("close");
    // The first tap meets the goods beneath and opens the offer, whose button then lies under the
    // finger. The taps 0.3, 0.6 and 0.9 seconds later must not buy; the one after about 1.5
    // seconds does.
    for (int i = 0; i < 4; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(frontWindow()->name, "ShopBuyConfirm");
    EXPECT_EQ(player->done("ShopBuy"), 0);
    pass(0.3);
    stage.tap(at);
    pass(0.3);
    EXPECT_EQ(player->done("ShopBuy"), 1);
}

TEST_F(Shopping, SomeTapsOnTheWayToAVipGiftDoNotBuyItUnread) {
    player->data["BaseInfo"].set("VipLevel", 1);
    login();
    showVipTequanOf(1);
    auto& button = see<Node>("btnBuy");
    Point at = button.toWorld({button.width / 2, button.height / 2});  // over a way to this page
    int before = diamonds();
    tap("close");
    stage.tap(at);
    showVipTequanOf(1);
    // Three taps up to 0.9 seconds after the page has opened must not pay. After 0.6 seconds more
    // the same place buys the gift.
    for (int i = 0; i < 3; i++) {
        pass(0.3);
        stage.tap(at);
    }
    EXPECT_EQ(diamonds(), before);
    pass(0.6);
    stage.tap(at);
    pass(0.3);
    EXPECT_LT(diamonds(), before);
}

// Advice, tasks and the days of low prices all mean the ordinary goods, whatever he has looked at last.
TEST_F(Shopping, TheWayToTheShopLeadsToItsOrdinaryGoods) {
    showShopWnd(EShopTab::Purple);
    tap("close");
    execLink("shop");
    ASSERT_TRUE(until("Shop"));
    EXPECT_TRUE(see<Button>("tab1").selected);
}

TEST_F(Shopping, EveryShopIsFullAndTheMazeIsLocked) {
    player->gain({Type::PurpleDiamond, 0, 1});
    login();
    showShopWnd();
    pass(0.2);
    for (int shop = 1; shop <= EShopType::Max; shop++) EXPECT_EQ(kShopHandler->getShopListByType(shop).size(), 12) << shop;
    // One purple diamond is enough to call him to that shop, until he has looked at it.
    EXPECT_TRUE(kShopHandler->hasPurpleShopGift());
    tap("tab5");
    EXPECT_FALSE(kShopHandler->hasPurpleShopGift());
    tap("tab4");
    EXPECT_EQ(frontWindow()->name, "LockTip");
}

TEST_F(Shopping, HornsAreOfferedToThoseWhoMayBlowThem) {
    auto horn = std::ranges::find(qoShopTable, int(Type::Horn), &qoShopRecord::awardType);
    ASSERT_NE(horn, qoShopTable.end());
    // Offered at a lower level, a horn would be bought by someone who can't blow it; at a higher
    // one, someone who may blow it couldn't buy it.
    EXPECT_EQ(horn->viplvl, HORN_VIP_LEVEL);
}

TEST_F(Shopping, RefreshesCostMoreAndRunOut) {
    showShopWnd(EShopTab::Arena);
    // Four refreshes cost 20 + 50 + 100 + 100 = 270 and leave 6 of 10. Of the seven requests
    // below, six are granted at 100 each and the seventh is refused, which makes 870 in all.
    for (int cost : {20, 50, 100, 100}) {
        int before = diamonds();
        tap("btnRefresh");
        tap("right");
        EXPECT_EQ(before - diamonds(), cost);
    }
    EXPECT_EQ(see<Label>("refreshCount").text, "6/10");
    for (int i = 0; i < 7; i++) WS_Shop_Refresh_Req(EShopType::Honor);
    pass(0.2);
    EXPECT_EQ(diamonds(), 5000 - 870);
    EXPECT_EQ(see<Button>("btnRefresh").grey, Node::Yes);
    tap("btnRefresh");
    EXPECT_EQ(said(), "今日刷新次数已用完");
}

TEST_F(Shopping, EvenTheHighestPriceStandsBesideItsCoin) {
    WS_Shop_GetShopItems_Req();
    pass(0.2);
    // Parsing the text again gives a copy of its own, which can be changed before it is handed
    // back to the client as an update.
    Value shop = Value::parse(kShopHandler->getShopData(EShopType::Normal).json());
    auto highest = std::ranges::max_element(qoShopTable, {}, &qoShopRecord::price);
    shop["ItemList"][0].set("DiscountPrice", highest->price);
    kShopHandler->updateShopDetail(shop);
    showShopWnd();
    pass(0.2);
    auto &coin = see<Node>("goods/0/coin"), &cost = see<Node>("goods/0/cost");
    EXPECT_GE(cost.toWorld({0, 0}).x, coin.toWorld({coin.width, 0}).x);
}

TEST(ShopHours, AreFoundAcrossMidnight) {
    // Local midnight of a day in a zone eight hours ahead, written in UTC seconds. The cases count
    // hours from it: at 22 the next renewal is 33, 9 in the morning of the next day, and at 3 the
    // last one is -3, 21 in the evening before. Exactly at 12 the renewal has already happened.
    constexpr int Hour = 3600, Zone = 8 * Hour, Midnight = 100 * 24 * Hour - Zone;
    struct {
        double now, last, next;
    } cases[] = {{11.999, 9, 12}, {12, 12, 18}, {22, 21, 33}, {3, -3, 9}};
    for (auto [now, last, next] : cases) {
        auto around = shopRenewals(EShopType::Normal, Midnight + now * Hour, Zone);
        EXPECT_EQ(around.last, Midnight + last * Hour) << now;
        EXPECT_EQ(around.next, Midnight + next * Hour) << now;
    }
}

TEST_F(Shopping, YesterdaysGoodsAreFetchedAgainAndNotSold) {
    WS_Shop_GetShopItems_Req();
    pass(0.2);
    EXPECT_FALSE(kShopHandler->needRefreshShop(EShopType::Normal));
    // A day less a minute. Comparing just the time of day would take the goods for fresh, although
    // several renewals have passed.
    moveClock(86'400'000 - 60'000);  // a little earlier on the clock's face
    EXPECT_TRUE(kShopHandler->needRefreshShop(EShopType::Normal));
    WS_Shop_Buy_Req(EShopType::Normal, 1);
    pass(0.2);
    EXPECT_EQ(player->done("ShopBuy"), 0);
}

TEST_F(Shopping, WhatIsOnlyForSaleIsOfferedAtTheDoor) {
    player->gain({Type::Item, 2031301, 4});
    login();
    showShopWnd();
    ASSERT_TRUE(until("ShopAutoSell"));
    // The sum shown in the window is kept before the sale and must be what the server then pays.
    int gold = player->count({Type::Gold}), promised = std::stoi(see<Digits>("total").text);
    tap("btnSell");
    EXPECT_EQ(player->count({Type::Gold}), gold + promised);
    EXPECT_EQ(player->count({Type::Item, 2031301}), 0);
}

TEST_F(Shopping, TheEmperorGrantsTwoCardsAndSellsMore) {
    kLegionDisputeHandler->forKingLegionDistanceDetail = {{"ServerId", 10023}, {"LegionId", 0}};
    WS_ShopKing_GetDetail_Req();
    ASSERT_TRUE(until("ShopKing"));
    EXPECT_TRUE(see<Label>("title").text.starts_with("S23服 成功抢夺天子！你所在的服抢到天子哦"));
    // Two cards are free and the third tap is refused, so the third card stays covered. Two more
    // turns can be bought, for 200 and then 300 diamonds.
    for (auto* card : {"cards/1/card", "cards/6/card", "cards/2/card"}) tap(card);
    EXPECT_EQ(said(), "次数不足");
    EXPECT_TRUE(seen("cards/6/award"));
    EXPECT_FALSE(seen("cards/2/award"));
    int before = diamonds();
    for (int i = 0; i < 2; i++) {
        tap("btnBuyCount");
        tap("right");
    }
    EXPECT_EQ(before - diamonds(), 200 + 300);
    EXPECT_EQ(see<Digits>("count").text, "2/2");
}

TEST_F(Shopping, WhoLeavesWhileACardTurnsIsToldWhatItBrought) {
    WS_ShopKing_GetDetail_Req();
    ASSERT_TRUE(until("ShopKing"));
    tap("cards/1/card");
    // Closes the window before the card has finished turning. What it brought is his already, so
    // the award must still be shown.
    tap("close");
    EXPECT_TRUE(until([] { return bool(shownWindow("Award")); }));
}

// ---- Recharge

TEST_F(Shopping, AnOrderIsCreditedOnceWhenItIsPaid) {
    showVipBuyWnd();
    tap("goods/6/buy");
    EXPECT_TRUE(order.starts_with("3000;300钻石;")) << order;
    EXPECT_EQ(diamonds(), 5000);
    // Paid twice, credited once. The first purchase of these goods counts double, 5000 + 600; from
    // then on the row offers 30 extra, so the second order brings 330 and makes 5930.
    pay();
    pay();
    EXPECT_EQ(said(), "充值成功");
    EXPECT_EQ(diamonds(), 5600);
    EXPECT_EQ(g_GameData["Wealth"]["PurpleDiamond"].num(), 30);
    EXPECT_EQ(g_GameData["BaseInfo"]["HeadBorderInfo"].json(), "[4]");
    EXPECT_EQ(see<Digits>("level").text, "3");
    EXPECT_EQ(see<Label>("growth").text, "300/500");
    EXPECT_EQ(see<Label>("goods/6/bonus").text, "额外赠送30钻");
    tap("goods/6/buy");
    pay();
    EXPECT_EQ(diamonds(), 5930);
}

TEST_F(Shopping, ALimitHoldsHoweverManyOrdersAreOpen) {
    constexpr int Tries = 4;
    player->own("Activities");
    // Goods with the number of payments that may count for them; the last has no limit within the
    // four tries.
    for (auto [goods, most] : {std::pair(25001, 1), {40001, 1}, {52601, 1}, {52603, 2}, {10060, Tries}}) {
        std::string orders[Tries];
        // All orders are opened before any is paid, when none of them has reached the limit yet.
        // The limit therefore has to hold at the payment too. Emptying order each time keeps an
        // old one from being taken for a new one.
        for (auto& open : orders) {
            buyOffer(goods);
            pass(0.2);
            open = std::exchange(order, "");
        }
        int paid = 0, before = player->done("Recharge");
        for (auto& open : orders) paid += payOrder(open);
        EXPECT_EQ(paid, most) << goods;
        pass(0.2);
        // The payments that were turned away must not add to his recharge total either.
        EXPECT_EQ(player->done("Recharge") - before, most * qoVipShopTable[goods].exp) << goods;
    }
}

TEST_F(Shopping, TheCashierNamesWhatIsPaidFor) {
    openCashier("");
    showVipBuyWnd();
    tap("goods/6/buy");
    ASSERT_TRUE(until("MessageBox"));
    EXPECT_EQ(see<Label>("text").text, "【模拟支付】支付30元购买300钻石？\n不会产生真实费用。");
    closeCashier();
}

TEST_F(Shopping, WithoutACashierTheTapSaysSo) {
    qoGlobalUtil::pay = {};
    showVipBuyWnd();
    tap("goods/6/buy");
    EXPECT_EQ(said(), "当前版本暂不支持充值");
}

TEST_F(Shopping, ForgedOrdersAreDropped) {
    // The signature covers the player, the order, the goods and a price of 1, while the order
    // names 6. The client drops it and calls no payment. With the price set to 1 the same
    // signature fits, which shows that the price was the reason.
    Value forged{{"GameOrderId", 77},
                 {"GoodsId", 10060},
                 {"Price", 6},
                 {"CCY", 1},
                 {"Sign", getMd5(std::to_string(player->id()) + ":77:10060:1:1")}};
    answer(MSG_ID::WS_Vip_CreateOrder_Ack, forged);
    EXPECT_EQ(said(), "签名错误");
    EXPECT_EQ(order, "");
    forged.set("Price", 1);
    answer(MSG_ID::WS_Vip_CreateOrder_Ack, forged);
    EXPECT_NE(order, "");
    // Sent without the fields that the client adds, both requests must be refused by the server.
    for (MSG_ID ask : {MSG_ID::WS_Vip_CreateOrder_Req, MSG_ID::WS_Vip_SuccessOrder_Req})
        EXPECT_EQ(Value::parse(player->hear(ask, {{"GoodsId", 10060}}).at(0))["Msg"]["RetCode"].num(), EErrorCode::ConditionNotMet);
}

TEST_F(Shopping, AGiftsHeroShowsHimself) {
    player->gain({Type::VipExp, 0, 10000});
    login();
    showVipTequan();
    tap("left");
    EXPECT_EQ(see<Label>("need").text, "（VIP16可购买）");
    EXPECT_FALSE(see<Button>("btnBuy").enabled);
    for (int i = 0; i < 6; i++) tap("left");
    tap("btnBuy");
    ASSERT_TRUE(until("PubGetHero"));
    pass(1.8);
    tap("btnTouch");
    pass(1);
    tap("btnTouch");
    EXPECT_TRUE(kHeroHandler->hasHeroByTemplateId(4001));
    // The gift costs 1680 and leaves 3320 diamonds, so the one for 3888 further on has its price
    // in red.
    EXPECT_EQ(diamonds(), 5000 - 1680);
    EXPECT_TRUE(seen("bought"));
    for (int i = 0; i < 6; i++) tap("right");
    EXPECT_EQ(see<Digits>("discountPrice").strip, "font/rank_num_red.png");  // 3888
}

TEST_F(Shopping, AHeroWhoIsBoughtIsRevealed) {
    player->gain({Type::PurpleDiamond, 0, 9000});
    login();
    showShopWnd(EShopTab::Purple);
    pass(0.3);
    Value shelves = kShopHandler->getShopListByType(EShopType::Purple);
    // The stock changes, so the shelves are searched for a hero he doesn't have yet. His row is
    // scrolled into view before the tap, and the first one found ends the test. A stock without
    // such a hero fails it instead of passing unnoticed.
    for (int i = 0; i < shelves.size(); i++) {
        int hero = shelves[i]["TemplateId"].num();
        if (shelves[i]["ItemType"].num() != Type::Hero || kHeroHandler->hasHeroByTemplateId(hero)) continue;
        see<Rows>("goods").showRow(i);
        tap("goods/" + std::to_string(i) + "/buy");
        tap("btnBuy");
        EXPECT_TRUE(until("PubGetHero"));
        EXPECT_TRUE(kHeroHandler->hasHeroByTemplateId(hero));
        return;
    }
    FAIL() << "the shop has no hero today";
}

TEST_F(Shopping, AnOfferCountsMoneyAndHeroesAsOneDoes) {
    struct {
        Award goods;
        const char *owned, *bought;
    } cases[] = {{{Type::Gold, 0, 100000}, "拥有950000", "购买100000"},
                 {{Type::Hero, 2009, 1}, "拥有0名", "购买1名"},
                 {{Type::BarMoney, 0, 10}, "拥有0件", "购买10件"},
                 {{Type::Item, 2030001, 20}, "拥有20件", "购买20件"}};
    for (auto& [goods, owned, bought] : cases) {
        showBuyConfirm(goods, goods.count, {Type::Diamond, 0, 250}, {}, {});
        EXPECT_EQ(see<Label>("owned").text, owned);
        EXPECT_EQ(see<Label>("count").text, bought);
    }
}

TEST_F(Shopping, AnOfferTellsWhatHisHeroHasAlready) {
    constexpr int Hero = 1005, Skin = 6510051, Horse = 1032004;
    player->gain({{Type::Hero, Hero, 1}, {Type::Item, Skin, 1}, {Type::Item, Horse, 2}});
    player->hear(MSG_ID::WS_Bag_FashionActivate_Req, {{"TemplateId", Skin}});
    // Puts one of the two horses on the hero, so it leaves the bag. The offer must still say that
    // he owns two, just as it counts the fashion that has been activated.
    player->hear(MSG_ID::WS_Hero_WearEquip_Req, {{"SrcSlot", {{"EquipId", player->data["BagEquipList"][0]["EquipId"]}}},
                                                 {"DstSlot", {{"SlotType", EEquipSlotType::Hero}, {"HeroTid", Hero}}}});
    // At this star he can use no more fragments, and an offer of them says so instead of naming
    // what is still needed.
    player->hero(Hero)["HeroBaseInfo"].set("Star", 8);
    login();
    const Award price{Type::Diamond, 0, 2880};
    showBuyConfirm({Type::Item, Skin, 1}, 1, price, {}, {});
    EXPECT_EQ(see<Label>("owned").text, "拥有1件");
    showBuyConfirm({Type::Item, Horse, 1}, 1, price, {}, {});
    EXPECT_EQ(see<Label>("owned").text, "拥有2件");
    showBuyConfirm({Type::HeroFrag, Hero, 2}, 2, price, {}, {});
    EXPECT_EQ(see<Label>("need").text, "已满星");
    showBuyConfirm({Type::Hero, Hero, 1}, 1, price, {}, {});
    // The promise is read first; then the hero is really given a second time, and the fragments
    // that arrive must be the number promised.
    std::string promised = see<Label>("need").text;
    int before = player->count({Type::HeroFrag, Hero});
    player->gain({Type::Hero, Hero, 1});
    EXPECT_EQ(promised, fmt::format("再次获得将转化为{}个碎片", player->count({Type::HeroFrag, Hero}) - before));
    showBuyConfirm({Type::Hero, 2009, 1}, 1, price, {}, {});
    EXPECT_FALSE(see<Label>("need").visible);  // he would be new
}

TEST_F(Shopping, AFashionTellsWhomItNeedsAndWhatASecondOneIsWorth) {
    constexpr int Hero = 1005, Skin = 6510051;
    // A hidden label may still hold text from an earlier offer, so a label that isn't shown counts
    // as no promise.
    auto promise = [this] {
        showBuyConfirm({Type::Item, Skin, 1}, 1, {Type::Diamond, 0, 2880}, {}, {});
        return see<Label>("need").visible ? see<Label>("need").text : std::string();
    };
    // Gives the fashion and activates it. The first time the hero gets it, the second time it
    // turns into fragments, which are counted against the promise.
    auto wear = [this] {
        player->gain({Type::Item, Skin, 1});
        player->hear(MSG_ID::WS_Bag_FashionActivate_Req, {{"TemplateId", Skin}});
        login();
    };
    EXPECT_EQ(promise(), "激活需要武将:夏侯惇");
    player->gain({Type::Hero, Hero, 1});
    login();
    EXPECT_EQ(promise(), "");
    wear();
    std::string second = promise();
    int before = player->count({Type::HeroFrag, Hero});
    wear();
    EXPECT_EQ(second, fmt::format("再次获得将转化为{}个碎片", player->count({Type::HeroFrag, Hero}) - before));
}

TEST(Vip, EachLevelTellsWhatItGrants) {
    using V = qoVipRecord;
    // Each right is a column of the VIP table with the words that a level's description must use
    // for it. A multiplier is worth telling from 2 on, since one times is what everybody has.
    struct {
        const char* name;
        int V::*limit;
        const char* unit;
        int least = 1;  // from which it is one
    } rights[] = {
        {"购买体力", &V::exchangeTiliNum, "次"},
        {"兑换金币", &V::exchangeGoldNum, "次"},
        {"兑换粮草", &V::exchangeFoodNum, "次"},
        {"兑换技能书", &V::exchangeSkillBookNum, "次"},
        {"金刚钻", &V::exchangeGemOpenHoleNum, "次"},
        {"充军令", &V::exchangeDollsMoneyNum, "次"},
        {"扫荡卷", &V::exchangeSweepNum, "次"},
        {"精英关卡", &V::eliteLevelResetNum, "次"},
        {"噩梦关卡", &V::nightmareLevelResetNum, "次"},
        {"竞技场", &V::arenaResetNum, "次"},
        {"背包容量", &V::bagSlotNum, "格"},
        {"好友上限", &V::friendsNum, "人"},
        {"世界首领", &V::worldBoss, "次"},
        {"武将试炼每日次数", &V::maxheroTrialTimes, "倍", 2},
        {"摸金校尉", &V::bgzReset, "次"},
        {"古墓线索", &V::bgzBribery, "次"},
        {"指定挑战", &V::csCombatBuyNum, "次"},
        {"天梯", &V::csLadderResetNum, "次"},
    };
    for (auto& level : qoVipTable)
        for (auto& right : rights) {
            int limit = level.*right.limit;
            if (level.vipLevel == 0 || limit < right.least) continue;
            // The number must fill the space between two markup tags, so 1 isn't found inside 11.
            // The right's name has to stand in the same line, or a number belonging to another
            // right would do.
            std::string granted = "]" + std::to_string(limit) + right.unit + "[";
            auto tells = [&](const std::string& line) { return line.find(right.name) != line.npos && line.find(granted) != line.npos; };
            EXPECT_TRUE(std::ranges::any_of(qoVipTequanTable[level.vipLevel].vipDescList, tells)) << level.vipLevel << " " << right.name;
        }
}

TEST(Vip, EachLevelTellsWhatItOpens) {
    static constexpr struct {
        const char* name;
        int level;
    } rights[] = {
        {"世界频道", WORLD_CHAT_VIP_LEVEL},
        {"私聊陌生人", STRANGER_CHAT_VIP_LEVEL},
        {"一键寻宝", TREASURE_FAST_VIP_LIMIT},
        {"神速", 4},
        {"军团祈福", 4},
        {"喇叭", HORN_VIP_LEVEL},
        {"武将评论", HERO_COMMENT_VIP_LEVEL},
        {"一键收获", 6},
        {"自动扫荡", 7},
        {"一键合成", 7},
        {"多次寻宝", TREASURE_TEN_VIP_LIMIT},
    };
    for (int level = 1; level <= MAX_VIPLEVEL; level++)
        for (auto& right : rights) {
            auto& lines = qoVipTequanTable[level].vipDescList;
            auto line = std::ranges::find_if(lines, [&](auto& text) { return text.find(right.name) != text.npos; });
            // A right must be described from its level on and at no level below. The sign for new
            // belongs to the very level that opens it and must be gone at the next.
            EXPECT_EQ(line != lines.end(), level >= right.level) << level << " " << right.name;
            if (line != lines.end()) EXPECT_EQ(line->find("新") != line->npos, level == right.level) << level << " " << right.name;
        }
}

TEST_F(Shopping, CardsBringTheirGifts) {
    showDbCardGiftWnd();
    EXPECT_FALSE(see<Button>("gifts/2/btnGet").enabled);
    // Without a card the button leads to the page where one is sold. After the payment the same
    // button gives the gift.
    tap("gifts/0/btnGet");
    ASSERT_TRUE(until("Vip"));
    std::string offered = see<Label>("goods/0/name").text;
    tap("goods/0/buy");
    pay();
    showDbCardGiftWnd();
    tap("gifts/0/btnGet");
    EXPECT_EQ(player->count({Type::BarMoney}), 5);
    EXPECT_EQ(see<Button>("gifts/0/btnGet").title->text, "已领取");
    // The offer's name, read before the purchase, must tell the days that the card really has.
    EXPECT_EQ(offered, "月卡 " + g_GameData["VipInfo"]["MonthCard"]["LeftDay"].text() + "天");
    int before = diamonds();
    // Asked for twice on one day, the card's diamonds come once.
    for (int i = 0; i < 2; i++) player->hear(MSG_ID::WS_ActivityAct_VipCardAward_Req, {{"GoodsType", EVipGoodsType::Month}});
    EXPECT_EQ(diamonds(), before + 100);

    showFirstRechargeWnd();
    tap("btnGetAward");
    EXPECT_TRUE(until("PubGetHero"));
    EXPECT_EQ(g_GameData["VipInfo"]["FirstBuy"]["State"].num(), 2);
}

TEST_F(Shopping, TheGiftForAFirstRechargePromisesWhatItBringsToWhoeverHasItsHero) {
    constexpr int HuangZhong = 2011;
    player->gain({Type::Hero, HuangZhong, 1});
    login();
    showFirstRechargeWnd();
    // He owns the hero already, so the gift turns into fragments. He has none at the start, and
    // the full count after the claim must equal the number promised before the recharge.
    std::string promised = see<Label>("promise").text;
    WS_Vip_CreateOrder_Req(10060, "");
    pass(0.2);
    pay();
    player->hear(MSG_ID::WS_ActivityAct_FirstRecharge_Req, {});
    EXPECT_EQ(promised, fmt::format("充值任意金额，即得黄忠碎片{}个", player->count({Type::HeroFrag, HuangZhong})));
}

TEST_F(Shopping, WhatARechargeHasEarnedIsCalledForAlsoWhereHeHasLookedBefore) {
    showMain();
    for (auto [shortcut, goods] : {std::pair("btnFirstCharge", 10060), {"btnDbCardGift", 20001}}) {
        std::string dot = shortcut + std::string("/notify"), button = shortcut + std::string("/button");
        pass(1.5);  // the row of shortcuts closes up
        // Looking at the window before any recharge puts its dot out. The payment must light it
        // again, although he has seen the window, because now there is something to collect.
        tap(button);
        tap("close");
        ASSERT_TRUE(until("Main"));
        pass(1.5);
        EXPECT_FALSE(seen(dot)) << shortcut;
        WS_Vip_CreateOrder_Req(goods, "");
        pass(0.2);
        pay();
        ASSERT_TRUE(until("Main"));
        EXPECT_TRUE(until([&] { return seen(dot); })) << shortcut;
        // Collects the first recharge's reward on the server and logs in again, so that it doesn't
        // stand open in the next round.
        player->hear(MSG_ID::WS_ActivityAct_FirstRecharge_Req, {});
        login();
    }
}

TEST_F(Shopping, AFirstCardsGiftIsAlsoCalledForAmongTheWelfare) {
    showActivityWnd(EActivityType::Card);
    tap("page/btnDbCardGift");
    tap("close");
    ASSERT_TRUE(until("Activity"));
    EXPECT_TRUE(!seen("page/giftDot") && !kGiftHandler->hasCardGift());
    WS_Vip_CreateOrder_Req(20001, "");
    pass(0.2);
    pay();
    ASSERT_TRUE(until("Activity"));
    // Takes the card's daily diamonds first, so that the dot seen next can only call for the first
    // card's gift. Taking that puts out both signs.
    tap("page/cards/0/btnGet");  // its diamonds of the day
    EXPECT_TRUE(seen("page/giftDot") && kGiftHandler->hasCardGift());
    WS_Vip_FirstCardAward_Req(FirstCard_Month);
    pass(0.2);
    EXPECT_TRUE(!seen("page/giftDot") && !kGiftHandler->hasCardGift());
}

TEST_F(Shopping, ASmallGiftPaysOnThreeDays) {
    showSmallGiftWnd();
    tap("gifts/0/btnGift");
    pay();
    // One payment gives one item on each of three days. The label counts the days left and is
    // empty after the last, and on the fourth day the gift can be bought again.
    for (auto* left : {"剩余可领:2次", "剩余可领:1次", ""}) {
        tap("gifts/0/btnGet");
        EXPECT_EQ(see<Label>("gifts/0/left").text, left);
        EXPECT_TRUE(seen("gifts/0/taken"));
        moveClock(86'400'000);
        login();
        showSmallGiftWnd();
    }
    EXPECT_EQ(player->count({Type::BarMoney}), 3);
    EXPECT_TRUE(seen("gifts/0/btnGift"));
}

TEST_F(Shopping, TheGoldenTouchClimbsItsLadderUpToTheLimit) {
    // Three exchanges at once cost 40 together and leave 1 of 4. Another three would go beyond the
    // limit, so the tap takes nothing. One at a time, the last can still be had.
    showGoldenTouch(EExchangeType::Food, 3);
    pass(0.3);
    EXPECT_EQ(see<Label>("price").text, "40");
    tap("btnUse");
    EXPECT_EQ(diamonds(), 4960);
    EXPECT_EQ(see<Label>("count").text, "(今日可用1/4)");
    tap("btnUse");  // three more are beyond the limit
    EXPECT_EQ(diamonds(), 4960);
    showGoldenTouch(EExchangeType::Food);
    pass(0.3);
    tap("btnUse");
    EXPECT_EQ(see<Button>("btnUse").grey, Node::Yes);
    tap("btnUse");
    EXPECT_EQ(said(), "今日兑换次数已用完");
    EXPECT_EQ(player->done("ExchangeFood"), 4);
}

TEST_F(Shopping, ADoubleTapDoesNotPayAPriceThatNobodyHasRead) {
    showGoldenTouch(EExchangeType::Food);
    std::string first = see<Label>("price").text;
    while (see<Label>("price").text == first) tap("btnUse");
    // The loop above taps until the price has just risen. The next tap uses the global tap without
    // the fixture's pause, so it falls before he can have read the new price. It costs nothing and
    // tells him the price, and a later tap pays.
    int left = diamonds();
    ::tap("btnUse");  // at once
    pass(0.1);
    EXPECT_EQ(diamonds(), left);
    EXPECT_EQ(said(), "价格已变为" + see<Label>("price").text + "钻石");
    tap("btnUse");
    EXPECT_LT(diamonds(), left);
}

TEST_F(Shopping, SomeTapsAtASweepDoNotBuyStaminaUnread) {
    conquer(*player, 20009, ELevelType::Normal);
    player->data["BaseInfo"].set("VipLevel", 1);
    // Without stamina the sweep can't start and offers to sell some. That window opens under the
    // finger, and its button must ignore the taps of the first 0.9 seconds.
    player->pay({Type::Tili, 0, player->count({Type::Tili})});
    login();
    showLevelDialog(ELevelType::Normal, 1, 10003);
    pass(0.5);
    auto& button = see<Node>("btnBatchSweep");
    Point at = button.toWorld({button.width / 2, button.height / 2});
    int before = diamonds();
    for (int i = 0; i < 4; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(frontWindow()->name, "GoldenTouch");
    EXPECT_EQ(diamonds(), before);
    pass(0.3);
    stage.tap(at);
    pass(0.3);
    EXPECT_LT(diamonds(), before);
}

// ---- A morning that finds him in a window

struct ShoppingAtDawn : Shopping {
    // A new day without a new login. The client hears of it only through the notices that the
    // server has for him, and the window that is open must renew itself from them.
    void dawn() {
        moveClock(24 * 3600 * 1000);
        for (auto& notice : player->keepInStep()) g_WsMsgHandler->receive(notice);
        pass(1.5);
    }
};

TEST_F(ShoppingAtDawn, TheGoldenTouchShowsTheNewDaysPrice) {
    showGoldenTouch(EExchangeType::Food);
    std::string first = see<Label>("price").text;
    // Three uses climb the ladder, so the price differs from the first before the day changes.
    // Morning must bring back both the full count and the lowest step.
    for (int i = 0; i < 3; i++) tap("btnUse");
    ASSERT_NE(see<Label>("price").text, first);
    dawn();
    EXPECT_EQ(see<Label>("count").text, "(今日可用4/4)");
    EXPECT_EQ(see<Label>("price").text, first);
}

TEST_F(ShoppingAtDawn, NobodyPaysToReplaceGoodsThatHeHasNotSeen) {
    showShopWnd();
    tap("btnRefresh");
    ASSERT_TRUE(until("MessageBox"));
    // The question was about goods that morning has replaced. It has to close by itself, or his
    // yes would pay to replace goods he never saw.
    dawn();
    EXPECT_EQ(frontWindow()->name, "Shop");
}

TEST_F(ShoppingAtDawn, TheEmperorDealsAnew) {
    WS_ShopKing_GetDetail_Req();
    ASSERT_TRUE(until("ShopKing"));
    tap("cards/1/card");
    // Leaves the card time to finish turning, so that it lies open when the day changes.
    // Afterwards it must be covered again and can be turned anew.
    pass(4);
    ASSERT_TRUE(seen("cards/1/award"));
    dawn();
    EXPECT_FALSE(seen("cards/1/award"));
    tap("cards/1/card");
    pass(1);
    EXPECT_TRUE(seen("cards/1/award"));
}
