/*
 * Plays the tavern's draws by taps on its windows, and checks what stands on the screen as well as
 * what the player's records count. The tests on Tavern begin with the pub open; those that change
 * `player` beforehand call login() so that the client learns of it. Some skip the taps and hand an
 * answer, or a window's data, straight to the client, to reach a moment that play rarely brings.
 * The tests on Served ask the server without a window, and the last one reads a rule table alone.
 */
#include "client/player/qoSetHandler.h"
#include "client/ui/named.h"
#include "engine/Skeleton.h"
#include "features/chat/Broadcast.h"
#include "features/hero/qoHeroHandler.h"
#include "features/mail/mail.h"
#include "features/tavern/qoPubHandler.h"
#include "features/tavern/tavern.h"
#include "features/tips/tips.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/tavern/qoBarRewardTable.h"
#include "support/played.h"
#include <algorithm>

using Type = ECommonAwardType;

struct Tavern : Played {
    Tavern() {
        // One of the tests switches off the question before ten draws, and the setting lives in a
        // shared handler, so it is put back before the window opens.
        kSetHandler->setChoukaNotifyState(true);
        showPubWnd();
    }
    bool seen(std::string_view path) { return see<Node>(path).shown(); }
    void throughHero() {  // his card, up to his stage
        // A failed ASSERT leaves this helper only; the test that called it runs on from the next
        // line.
        ASSERT_TRUE(until("PubGetHero", 6));
        pass(1.8);
        tap("btnTouch");
        ASSERT_TRUE(until("PubGetNewHero"));
        pass(1);
    }
};

TEST_F(Tavern, TheFreeDrawBringsAHeroAndThenCountsDown) {
    EXPECT_EQ(see<Label>("draws/0/free").text, "免费次数:5/5");
    tap("draws/1/btnPub");
    frontWindow()->onBack();  // not while the jar breaks
    throughHero();
    EXPECT_TRUE(kHeroHandler->hasHeroByTemplateId(4009));
    EXPECT_TRUE(kHeroHandler->isNewHero.contains(4009));
    tap("btnAgain");  // he has no token
    EXPECT_TRUE(until("ItemBatch"));
    tap("close");
    tap("btnsure");
    ASSERT_TRUE(until("Pub"));
    EXPECT_TRUE(seen("draws/1/price"));
    EXPECT_FALSE(seen("draws/1/waits"));
    // The text begins with the time that is left, which changes from moment to moment, so just its
    // ending is compared.
    EXPECT_TRUE(see<Label>("draws/1/note").text.ends_with("后免费"));
}

TEST_F(Tavern, ASecondPressWaitsAndTenTokensOfferTenDraws) {
    // Five more join the five he begins with. The first draw is free, so the ten that "x10" asks
    // for are still there afterwards, and none is left at the end.
    player->gain({Type::BarCard, 0, 5});
    login();
    pass(0.3);
    ::tap("draws/0/btnPub");
    ::tap("draws/0/btnPub");
    ASSERT_TRUE(until("PubGetItem"));
    EXPECT_EQ(player->done("BarDraw"), 1);
    EXPECT_EQ(see<Label>("cost").text, "x10");
    pass(0.5);
    tap("btnAgain");
    // One single draw and then ten make 11; had the second press counted, it would be more.
    EXPECT_EQ(player->done("BarDraw"), 11);
    EXPECT_EQ(player->count({Type::BarCard}), 0);
}

TEST_F(Tavern, ATapTooManyAtTheEndOfAResultDrawsNothing) {
    // The first draw is free. This token could pay for another, so a surplus tap that did draw
    // would show in the count.
    player->gain({Type::BarMoney, 0, 1});
    login();
    // The point is worked out while the pub is in front; later it is tapped on the stage itself,
    // whatever window lies there by then.
    auto button = findNode(frontWindow(), "draws/1/btnPub");
    Point there = button->toWorld({5, 5});  // between the buttons of the result
    tap("draws/1/btnPub");
    throughHero();
    pass(0.5);
    // The first tap closes the result, the second falls on the pub 0.2 later and must be ignored.
    // After a further 0.5 the same tap draws again, which shows that the spot does lie on the
    // button.
    for (int i = 0; i < 2; i++) {
        stage.tap(there);
        pass(0.2);
    }
    EXPECT_EQ(frontWindow()->name, "Pub");
    EXPECT_EQ(player->done("BarDraw"), 1);
    pass(0.5);
    stage.tap(there);
    pass(0.2);
    EXPECT_EQ(player->done("BarDraw"), 2);
}

TEST_F(Tavern, AnImpatientFingerOnTheJarDrawsNothingMore) {
    player->gain({Type::BarCard, 0, 5});
    login();
    pass(0.3);
    ::tap("draws/0/btnPub");
    auto tapAgain = [this] {
        stage.tap({873, 100});  // where the result will offer another draw
        pass(0.1);
    };
    // Taps through the whole breaking of the jar and stops as soon as the result is in front; the
    // bound of 60 keeps a result that fails to come from hanging the test.
    for (int i = 0; i < 60 && frontWindow()->name == "Pub"; i++) tapAgain();
    EXPECT_EQ(frontWindow()->name, "PubGetItem");
    // These land on the result while it is still new. He could pay for another draw, so the count
    // of 1 shows that they were ignored.
    for (int i = 0; i < 3; i++) tapAgain();
    EXPECT_EQ(player->done("BarDraw"), 1);
}

// With bHave set he owns the hero already: the first press of the key turns to the fragments, the
// second leaves the window.
TEST_F(Tavern, TheBackKeyLeavesAHeroWhoBecameFragments) {
    showPubGetNewHeroWnd({{"Id", 4001}, {"bHave", 1}}, {}, false, false);
    pass(1.2);
    goBack();
    pass(0.5);
    EXPECT_TRUE(seen("frag"));
    goBack();
    EXPECT_TRUE(until("Pub"));
}

TEST_F(Tavern, NobodyIsInvitedToATapThatDoesNothing) {
    for (bool hero : {true, false}) {
        if (hero) showPubGetNewHeroWnd({{"Id", 4001}, {"bHave", 1}}, {}, false, false);
        else showNewRoleWnd(10002);
        pass(0.5);
        // The invitation must be absent at first, when a tap would do nothing yet; from the moment
        // it shows, the tap below has to work.
        EXPECT_FALSE(seen("notice")) << frontWindow()->name;
        ASSERT_TRUE(until([&] { return seen("notice"); }));
        stage.tap({740, 360});
        pass(0.3);
        if (hero) EXPECT_TRUE(seen("frag"));
        else EXPECT_FALSE(shownWindow("ShowNewRole"));
    }
}

TEST_F(Tavern, TenDrawsAskFirstUntilToldNotTo) {
    player->gain({Type::BarMoney, 0, 10});
    login();
    tap("draws/2/btnPub");
    ASSERT_TRUE(until("PubTenNotify"));
    tap("btnNoMore");
    // Closing the question declines the draw, although the wish not to be asked again is kept: 0
    // draws here, and 10 without a question further down.
    tap("close");
    EXPECT_EQ(player->done("BarDraw"), 0);
    pass(3);
    tap("draws/2/btnPub");
    EXPECT_EQ(player->done("BarDraw"), 10);
    kSetHandler->setChoukaNotifyState(true);
}

TEST_F(Tavern, TenCardsPauseForEachHero) {
    Value awards = Value::list();
    for (int i = 0; i < 12; i++) {
        // Hero 1021 comes at places 2 and 8 and hero 4018 at place 6, the rest is gold; so the
        // cards pause three times, and the last pause is for a hero who came in this same draw.
        int hero = i == 2 || i == 8 ? 1021 : i == 6 ? 4018 : 0;
        awards.add(hero ? Value{{"Type", Type::Hero}, {"Id", hero}} : Value{{"Type", Type::Gold}, {"Count", i}});
    }
    // The answer below comes without a request from this client, so the kind of draw is set by
    // hand.
    kPubHandler->barDrawType = EBarDrawType::DiamondTen;
    answer(MSG_ID::WS_Bar_Draw_Ack, {{"AwardList", awards}});
    answer(MSG_ID::WS_SyncData_GameInfo_Ack, {{"BarInfo", g_GameData["BarInfo"]}});  // the morning comes in between
    throughHero();
    EXPECT_FALSE(seen("bottom"));
    tap("btnTouch");
    ASSERT_EQ(frontWindow()->name, "PubGetTen");
    EXPECT_TRUE(seen("cards/2/award"));
    EXPECT_FALSE(seen("cards/5/award"));
    frontWindow()->onBack();  // not before the last card
    for (int i = 0; i < 2; i++) {
        throughHero();  // whom he has already, and who came a moment ago
        tap("btnTouch");
        ASSERT_EQ(frontWindow()->name, "PubGetNewHero");
        EXPECT_TRUE(seen("frag"));
        tap("btnsureTen");
    }
    ASSERT_TRUE(until([&] { return seen("btnSure"); }));
    // Twelve awards went in, yet ten cards are laid.
    EXPECT_EQ(see<Rows>("cards").count(), 10);
    tap("btnSure");
    EXPECT_TRUE(seen("draws"));
}

TEST_F(Tavern, CanBeLeftAfterAResultThatAnotherWindowHasTakenAlong) {
    kPubHandler->barDrawType = EBarDrawType::DiamondTen;
    answer(MSG_ID::WS_Bar_Draw_Ack, {{"AwardList", Value::list({{{"Type", Type::Hero}, {"Id", 1021}}})}});
    ASSERT_TRUE(until("PubGetTen", 6));
    showMailWnd();  // as a server's notice opens one
    ASSERT_TRUE(until("PubGetHero", 6));
    // The hero's window opened over the mail and goes with it, so he is not left by his own
    // button. The pub must find its way back to the draws all the same.
    closeWithAllOverIt(*shownWindow("Mail"));
    EXPECT_TRUE(until([&] { return frontWindow()->name == "Pub" && seen("draws"); }));
    EXPECT_FALSE(kPubHandler->backtendraw);  // the next hero doesn't lead to these cards
}

TEST_F(Tavern, ARiseInVipIsCelebratedOnceTheDrawHasBeenSeen) {
    tap("draws/0/btnPub");
    // A Value shares its contents when it is handed on, so the record is copied through its text;
    // otherwise the old level would change along with the new one.
    Value risen = Value::parse(g_GameData["BaseInfo"].json());
    risen.set("VipLevel", 1);
    g_Self->updateBaseInfo(risen);  // a payment is credited
    EXPECT_FALSE(shownWindow("ShowVipLevelUp"));
    ASSERT_TRUE(until("PubGetItem"));
    // The update is called by hand with the result in front, to give the celebration a chance to
    // come too early.
    g_Self->update(1 / 30.0);
    EXPECT_FALSE(shownWindow("ShowVipLevelUp"));
    pass(0.5);
    tap("btnSure");
    g_Self->update(1 / 30.0);
    EXPECT_TRUE(shownWindow("ShowVipLevelUp"));
}

TEST_F(Tavern, NothingFlashesUpBetweenAHerosCardAndHimself) {
    showPubGetHeroWnd({{"Id", 4009}});
    pass(2);
    ::tap("btnTouch");
    ASSERT_EQ(frontWindow()->name, "PubGetNewHero");
    // Goes frame by frame while the new window fades in: the card must stay beneath it until then,
    // or the pub would show through.
    for (; frontWindow()->isFading(); frame()) EXPECT_TRUE(shownWindow("PubGetHero"));
    pass(0.2);
    EXPECT_FALSE(shownWindow("PubGetHero"));
}

TEST_F(Tavern, TheJarThatHasBurstIsNotSeenWholeBeforeTheResultStands) {
    auto& jar = see<Skeleton>("jar");
    tap("draws/0/btnPub");
    ASSERT_TRUE(until([] { return frontWindow()->name == "PubGetItem"; }));
    // The jar may not go back to "animation" while the result is still see-through; it does so
    // once the pub is in front again.
    for (; frontWindow()->isFading(); frame()) EXPECT_NE(jar.playing(), "animation");
    tap("btnSure");
    ASSERT_TRUE(until("Pub"));
    EXPECT_EQ(jar.playing(), "animation");
}

TEST_F(Tavern, TheNoticeOfOneHeroLeavesTheRarityOfTheNextInSight) {
    player->data["BaseInfo"].set("RoleName", "赵子龙");
    login();
    Value hero = {{"Type", Type::Hero}, {"Id", 4009}, {"Count", 1}};
    showPubGetNewHeroWnd(hero, {}, false, true);
    showPubGetHeroWnd(hero);
    pass(1.5);
    auto strip = findNode(shownWindow("Broadcast"), "strip");
    // Without a visible strip the comparison of places below would prove nothing.
    ASSERT_TRUE(strip && strip->shown());
    EXPECT_FALSE(onStage(*strip).meets(onStage(see<Node>("rarity"))));
}

TEST_F(Tavern, TheNoticeOfAHeroLeavesTheTenCardsAndTheirButtonsInSight) {
    player->data["BaseInfo"].set("RoleName", "赵子龙");
    login();
    Value awards = Value::list();
    for (int i = 1; i <= 10; i++) awards.add({{"Type", Type::Gold}, {"Count", i}});
    showPubGetTenWnd(awards);
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "恭喜玩家在酒馆获得武将"}});
    auto strip = findNode(shownWindow("Broadcast"), "strip");
    // Looks 40 times, 0.1 apart, because the cards and buttons appear one after another; a control
    // is compared once it is shown. The last check makes sure that the button was there at all.
    for (int i = 0; i < 40; i++, pass(0.1)) {
        ASSERT_TRUE(strip->shown());
        for (const char* control : {"btnSure", "btnAgain", "cards/2/award", "cards/7/award"})
            if (seen(control)) EXPECT_FALSE(onStage(*strip).meets(onStage(see<Node>(control)))) << control << " " << i;
    }
    EXPECT_TRUE(seen("btnSure"));
}

TEST_F(Tavern, NewsLeaveAPaintedTitleToBeRead) {
    player->data["BaseInfo"].set("RoleName", "赵子龙");
    login();
    for (bool drawn : {true, false}) {
        if (drawn) showPubGetItemWnd({{"Type", Type::Item}, {"Id", 2020301}, {"Count", 1}});
        else showNewGodWnd(5);
        g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
        pass(1.5);
        auto strip = findNode(shownWindow("Broadcast"), "strip");
        ASSERT_TRUE(strip && strip->shown());
        Node& title = see<Node>("title");
        // Tests the middle of the title alone: for one 200 wide and 40 high that is the point
        // (100, 20).
        EXPECT_FALSE(onStage(*strip).has(title.toWorld({title.width / 2, title.height / 2}))) << frontWindow()->name;
        // Window and news are both cleared away, so that the second round doesn't measure what the
        // first one left.
        frontWindow()->hide(false);
        g_Broadcast.clear();
    }
}

TEST_F(Tavern, ASynchronisationDoesNotShowTheLastDrawAgain) {
    // Leaves an old result in the handler, as after a draw; the synchronisation that follows must
    // not take it for a new one.
    kPubHandler->AwardList = Value::list({{{"Type", Type::Gold}, {"Count", 1}}});
    answer(MSG_ID::WS_SyncData_GameInfo_Ack, {{"BarInfo", player->show("BarInfo")}});
    EXPECT_TRUE(seen("draws"));
}

TEST_F(Tavern, TheSheetShowsTheRatesByWhichTheServerDraws) {
    constexpr int Draws = 20000;
    auto draw = Answer::all().at(MSG_ID::WS_Bar_Draw_Req);
    player->gain({Type::BarMoney, 0, Draws});
    // Heroes are counted by their distance below S, so S itself falls on 0; fragments go to 3 and
    // everything else to 4, in the order of the sheet's rows.
    int counts[5]{};
    for (int i = 0; i < Draws / 10; i++)
        for (Award award : awardsOf(draw(*player, {{"DrawType", EBarDrawType::DiamondTen}})["AwardList"]))
            counts[award.type == Type::Hero ? ERarityType::S - qoHeroTable[award.id].rarity : award.type == Type::HeroFrag ? 3 : 4]++;
    showRulePubWnd();
    // atof stops at the first character that is no number, so "12.5%" is read as 12.5.
    auto rate = [&](int row, const char* column) { return std::atof(see<Label>("rates/" + std::to_string(row) + column).text.c_str()); };
    // Of ten draws nine follow the column "high" and one "highTen", hence 0.9 and 0.1. For 20000
    // independent draws at 50% the deviation is about 0.35 points, so 0.8 leaves room for chance.
    for (int row = 0; row < 5; row++)
        EXPECT_NEAR(100.0 * counts[row] / Draws, 0.9 * rate(row, "/high") + 0.1 * rate(row, "/highTen"), 0.8) << row;
}

TEST_F(Served, FreeDrawsComeBackWithTimeAndOthersAreCharged) {
    const Value single{{"DrawType", EBarDrawType::NormalSingle}};
    EXPECT_EQ(ask(MSG_ID::WS_Bar_Draw_Req, single)["AwardList"][0]["Id"].num(), 1020301);
    EXPECT_EQ(ask(MSG_ID::WS_Bar_Draw_Req, single)["AwardList"][0]["Type"].num(), Type::Hero);
    // The first draw was free and the second took one of his five tokens.
    EXPECT_EQ(player->count({Type::BarCard}), 4);
    moveClock(600'000);
    ask(MSG_ID::WS_Bar_Draw_Req, single);
    EXPECT_EQ(player->count({Type::BarCard}), 4);
    // Four tokens are left, and ten draws need ten.
    EXPECT_EQ(refused(MSG_ID::WS_Bar_Draw_Req, {{"DrawType", EBarDrawType::NormalTen}}), EErrorCode::NotEnoughMoney);
    EXPECT_EQ(refused(MSG_ID::WS_Bar_Draw_Req, {{"DrawType", 9}}), EErrorCode::InvalidId);
}

TEST_F(Served, TheFirstPaidDrawBringsAHeroWhomHeLacks) {
    using Pool = EBarAwardPoolType;
    player->gain({Type::BarMoney, 0, 1});
    for (auto [kind, pool] :
         {std::pair(EBarDrawType::NormalSingle, Pool::NormalFirstPaid), {EBarDrawType::DiamondSingle, Pool::HighFirstPaid}}) {
        auto heroes = qoBarRewardTable.getPool(pool, 0);
        // Starts at 1, so heroes[0] is the one whom he lacks; the odd places are given as heroes,
        // the even ones as 30 fragments.
        for (size_t i = 1; i < heroes.size(); i++)  // he has each, or enough fragments of him
            player->gain({i % 2 ? Type::Hero : Type::HeroFrag, heroes[i]->templateId, i % 2 ? 1 : 30});
        ask(MSG_ID::WS_Bar_Draw_Req, {{"DrawType", kind}});  // for nothing
        EXPECT_EQ(ask(MSG_ID::WS_Bar_Draw_Req, {{"DrawType", kind}})["AwardList"][0]["Id"].num(), heroes[0]->templateId);
    }
}

TEST(BarRewardTable, PreviewsEachHeroOnceTheRarestFirst) {
    auto heroes = qoBarRewardTable.getHeroPreViewByCountry(ECountryType::Wei);
    EXPECT_EQ(std::ranges::count(heroes, qoHeroTable.find(1021)), 1);
    EXPECT_EQ(heroes.front()->rarity, ERarityType::S);
    EXPECT_EQ(heroes.back()->rarity, ERarityType::B);
    for (auto* hero : heroes) EXPECT_EQ(hero->country, ECountryType::Wei);
}
