/*
 * Plays the activity pages, the claw machine and the offers around them as a user would, by
 * tapping named nodes and letting time pass. The larger part runs on a fixture that joins a
 * server-side player to the client: taps send requests, the player's frames go into the client's
 * message handler, and the test compares what the client shows with what the player owns. A change
 * made straight to the player's data has to be brought to the client, usually by arrive(), before
 * a page can show it. Refusals are asked of the player directly, past the buttons that might hold
 * the request back.
 */
#include "client/online/qoGlobalUtil.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/PagedWnd.h"
#include "client/ui/Reel.h"
#include "client/ui/named.h"
#include "engine/Joystick.h"
#include "features/activity/activity.h"
#include "features/activity/msg_Activity.h"
#include "features/activity/qoActivityHandler.h"
#include "features/activity/qoGiftHandler.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/trial/msg_HeroTrial.h"
#include "features/trial/qoHeroTrialHandler.h"
#include "rules/activity/tables.h"
#include "rules/common/constants.h"
#include "rules/hero/qoHeroTable.h"
#include "server/host/cashier.h"
#include "support/played.h"
#include <algorithm>
#include <set>

using Type = ECommonAwardType;
using Tab = EActivityType;

// The figures set here are the base of the sums and refusals below. Level 37 has passed the level
// race's 30 but not its 40, VIP 3 has VIP4 as its next goal, and expected diamonds are counted
// from 1000.
struct Feasting : Played {
    Feasting() {
        player->data["BaseInfo"].set("Level", 37);
        player->data["BaseInfo"].set("VipLevel", 3);
        player->data["Wealth"].set("Diamond", 1000);
        player->line = [](const std::string& frame) { g_WsMsgHandler->receive(frame); };
        arrive();
    }
    // Logs in, then copies the activity data and the clock, so that a test can look at both at
    // once. Going through JSON text gives the client records of its own; a later change on one
    // side then doesn't show on the other by accident.
    void arrive() {
        login();
        g_GameData.set("ActivityAct", Value::parse(player->show("ActivityAct").json()));
        kTimeHandler->setServerTime(serverTime());
    }
    void passTo(int hour) {  // the next time that the server's clock shows it, and a minute
        // Works in seconds of the server's local day and moves forward by less than a day. For
        // hour 18 the aim is 64860; at 18:05, which is 65100, the difference of -240 becomes
        // 86160, the next day's 18:01. The outer remainder is needed because % keeps the sign of a
        // negative number.
        moveClock((((hour * 3600 + 60 - int64_t(serverTime()) - serverZone()) % 86400 + 86400) % 86400) * 1000);
        arrive();
    }
    void open(Tab tab) {
        showActivityWnd(tab);
        pass(0.3);
    }
    // The wait lets windows that an answer calls up appear before they are hidden. The two named
    // pages stay, since tests go on tapping in them; another window, such as the month gift, has
    // to be shown again afterwards.
    void closePopups() {
        pass(0.3);
        for (auto* window : g_Scene->shown())
            if (window->name != "Activity" && window->name != "Wawaji") window->hide(false);
    }
    void claim(std::string_view path) {
        EXPECT_TRUE(tap(path)) << path;
        closePopups();
    }
    // Hands the request to the player without the client, so no button or check on the page can
    // stop it first. The code is read from the first frame of the reply. 0 means that the request
    // was granted, and then it has really taken effect on the player.
    int refused(MSG_ID id, const Value& fields = Value::record()) {
        return Value::parse(player->hear(id, fields).at(0))["Msg"]["RetCode"].num();
    }
    int owned(Type type, int id = 0) { return player->count({type, id}); }
    // The client may already hold a win that its reels still hide. Taking off the unseen part
    // gives the sum that the user may know of.
    int shownDiamonds() { return g_GameData["Wealth"]["Diamond"].num() - unseen(Type::Diamond); }
    bool seen(std::string_view path) { return see<Node>(path).shown(); }
};

TEST_F(Game, ActivitiesThatDontRunHaveNothingWaitingAndEveryPageOpens) {
    g_GameData = Value::parse(R"({"BaseInfo":{"Level":60,"VipLevel":5},"DailyTask":{"ActiveCount":100},"ActivityAct":{}})");
    EXPECT_FALSE(kGiftHandler->hasGift());
    showActivityWnd(Tab::SigniaCard);
    EXPECT_EQ(see<Rows>("tabs").count(), 10);
    EXPECT_TRUE(see<Node>("btnGotoVip").shown());
    // One activity has a record and the others have none, so the loop opens pages with and without
    // data. A LeftDay of 1 is the last day and is shown as 0.
    g_GameData["ActivityAct"].set("SigniaCard", {{"LeftDay", 1}});
    for (int tab = Tab::Vip; tab <= Tab::SigniaCard; tab++) {
        showActivityWnd(tab);
        pass(1.1);
    }
    EXPECT_EQ(see<Digits>("lbDay").text, "0");
    EXPECT_FALSE(kGiftHandler->hasGift());
}

TEST_F(Feasting, EachVisitBeginsAtTheTopOfTheTabs) {
    for (int tab : {Tab::Upgrade, Tab::VipDaily}) open(Tab(tab));  // the second by a link, after he was further down
    EXPECT_EQ(see<Rows>("tabs").offset().y, 0);
}

TEST_F(Game, AMealIsOpenStrictlyBetweenItsHours) {
    Value meal{{"StartHour", 12}, {"EndHour", 14}, {"State", 0}};
    Served::Clock clock;
    // 12 and 14 o'clock are seconds 43200 and 50400. On either one the meal is neither open nor
    // early nor missed, but has a value of its own; one second to the side decides.
    for (auto [second, time] :
         {std::pair(43199, MealTime::Early),
          {43200, MealTime::OnTheHour},
          {43201, MealTime::Open},
          {50399, MealTime::Open},
          {50400, MealTime::OnTheHour},
          {50401, MealTime::Missed}}) {
        // Taking off the zone makes the second count from local midnight. The added day leaves the
        // hour as it is and keeps the time above zero.
        kTimeHandler->setServerTime(86400 + second - kTimeHandler->getTimeZoneDelt());
        EXPECT_EQ(mealTimeOf(meal), time) << second;
    }
}

TEST_F(Game, AnAnswerThatIsTakenIsNoLongerChosenEvenIfTheSameQuestionComesAgain) {
    Value quiz{{"SubjectIndex", 1}, {"UniqueIndex", 1}, {"SubjectCount", QUIZ_LENGTH}};
    g_GameData.set("ActivityAct", {{"CrazyAnswer", quiz}});
    showActivityWnd(Tab::Answer);
    tap("answers/1/choose");
    tap("btnSure");
    // The acknowledgement carries the same question and index that the page already shows. The
    // choice therefore can't be cleared by noticing a change of question; taking the answer has to
    // clear it, and the next tap asks for a choice again.
    answer(MSG_ID::WS_ActivityAct_CrazyAnswerCommit_Ack, {{"ActCrazyAnswer", quiz}});
    tap("btnSure");
    EXPECT_EQ(said(), "请选择");
    EXPECT_FALSE(see<Node>("answers/1/chosen").visible);
}

TEST_F(Feasting, HeSignsInOnceADayAndAVipGetsSomeDaysDoubled) {
    open(Tab::Sign);
    int gold = owned(Type::Gold);
    EXPECT_FALSE(seen("days/1/sign"));
    claim("days/0/sign");
    EXPECT_EQ(owned(Type::Gold), gold + 30000);
    EXPECT_TRUE(seen("days/0/taken"));
    EXPECT_FALSE(seen("days/1/sign") || seen("tabs/1/dot"));
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_DailySign_Req), EErrorCode::ActDailySignAlreadyGain);
    // The first day's award is taken and a second one refused until here. The next 5:01 opens the
    // second day, whose 100 diamonds make 1100.
    passTo(5);
    open(Tab::Sign);
    claim("days/1/sign");
    EXPECT_EQ(shownDiamonds(), 1100);
}

TEST_F(Feasting, AHeroOfTheSignInIsRevealed) {
    // With 27 days signed, the next one is the 28th, which the page counts from 0 as days/27.
    player->own("SignSheet").set("Count", 27);
    arrive();
    open(Tab::Sign);
    tap("days/27/sign");
    EXPECT_TRUE(std::ranges::any_of(g_Scene->shown(), [](auto* window) { return window->name.starts_with("PubGet"); }));
    // The hero must enter the client's list once: if he were missing or added twice, the sizes
    // would differ.
    EXPECT_EQ(g_GameData["HeroList"].size(), player->data["HeroList"].size());
}

TEST_F(Feasting, EachMonthsSignInLeadsToAHeroOfTheHighestRank) {
    // No month is longer than 31 days, so each step lands in another one. The step is 2678400000
    // ms, more than a 32-bit int holds, hence the LL; the moves of 3 or 15 days elsewhere fit
    // without it.
    for (int month = 0; month < 6; month++, moveClock(31 * 86400'000LL)) {
        arrive();
        int hero = activityOf("DailySign")["HeroTid"].num();
        EXPECT_EQ(qoHeroTable.getHeroRarity(hero), ERarityType::S) << qoHeroTable[hero].name;
    }
}

TEST_F(Feasting, MealsAreFreeInTimeAndCostDiamondsAfterwards) {
    // At 18:01 the second meal is open, the first is over and the third hasn't begun, so one visit
    // covers the three states.
    passTo(18);
    open(Tab::Tili);
    int tili = owned(Type::Tili);
    claim("meals/1/btnEat");
    Node& eat = see<Node>("meals/0/btnEat");
    // Taps by position, because the free button of the missed meal isn't on offer any more.
    // Whatever now lies there mustn't sell the meal to a finger that meant to eat for free, so the
    // diamonds stay at 1000 until btnOutdate is tapped.
    stage.tap(eat.toWorld({eat.width / 2, eat.height / 2}));  // a moment too late
    pass(0.3);
    EXPECT_EQ(shownDiamonds(), 1000);
    claim("meals/0/btnOutdate");
    EXPECT_EQ(owned(Type::Tili), tili + 120);
    EXPECT_EQ(shownDiamonds(), 980);
    tap("meals/2/table");
    EXPECT_EQ(said(), "进餐时间:21:00-23:00请准点过来进餐哦！");
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_Tili_Req), EErrorCode::ActAwardAlreadyGain);
    // Index counts from 1 while the page counts its meals from 0, so 3 is the one at 21:00. A meal
    // that hasn't begun can't be had for diamonds either.
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_TiliAdded_Req, {{"Index", 3}}), EErrorCode::ActAwardConditionNotMet);
}

TEST_F(Feasting, TheLevelRaceDoublesForTheFirstHundred) {
    open(Tab::Upgrade);
    claim("levels/0/btnGet");
    EXPECT_EQ(said(), "");
    claim("levels/2/btnGet");
    EXPECT_EQ(said(), "恭喜您，获得了前100名双倍奖励");
    // Fills the hundred places for level 30, so he comes too late for the double award there while
    // his claim at levels/2 still got it.
    shared("LevelRace").set("30", 100);
    claim("levels/4/btnGet");
    EXPECT_EQ(said(), "很遗憾，没有获得前100名双倍奖励");
    // The first gift brings 50 and belongs to no race, hence no message above. The second brings
    // 150 twice, the third 250 once: 1600 in all.
    EXPECT_EQ(shownDiamonds(), 1000 + 50 + 2 * 150 + 250);
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_CrazyUpgrade_Req, {{"Level", 20}}), EErrorCode::ActAwardAlreadyGain);
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_CrazyUpgrade_Req, {{"Level", 40}}), EErrorCode::ActAwardConditionNotMet);
}

TEST_F(Feasting, TheLevelRaceStaysWhereHeClaimedHisFirst) {
    player->data["BaseInfo"].set("Level", 90);
    arrive();
    open(Tab::Upgrade);
    see<Rows>("levels").showRow(16);
    Point there = see<Rows>("levels").offset();
    claim("levels/16/btnGet");
    // The record holds the claims made, so this one brings its first entry. That mustn't send the
    // list back to where it would open.
    EXPECT_EQ(activityOf("CrazyUpgrade").size(), 1);
    EXPECT_EQ(see<Rows>("levels").offset(), there);
}

TEST_F(Feasting, TheEndOfAPhaseIsNoticedOnAnyTab) {
    // Stays on the sign-in page, so the new state can't come from opening the summon page. The
    // client has to ask for it by itself when the phase runs out.
    open(Tab::Sign);
    moveClock(3 * 86400'000);
    EXPECT_TRUE(until([] { return activityOf("SummonInfo")["State"].num() == 1; }));
}

TEST_F(Feasting, NobodyLacksLessThanNothingForTheNextVipLevel) {  // which the server may still be about to tell
    // More than VIP4 asks for, while the level still says 3. The plain difference would be
    // negative, and the label has to stop at 0.
    g_GameData["VipInfo"]["VipBaseInfo"].set("Exp", 1e6);
    open(Tab::VipDaily);
    EXPECT_EQ(see<Label>("missing").text, "再充值 0 钻石即可升至 VIP4");
}

TEST_F(Feasting, TheVipWeekNeedsActivenessAndLevelGiftsComeInOrder) {
    open(Tab::Vip);
    tap("days/0/btnGet");
    EXPECT_EQ(said(), "日常活跃度达到100即可领取！");
    player->today("Activeness").set("Active", 100);
    arrive();
    int exp = g_GameData["VipInfo"]["VipBaseInfo"]["Exp"].num();
    claim("days/0/btnGet");
    EXPECT_TRUE(seen("days/0/done"));
    EXPECT_EQ(g_GameData["VipInfo"]["VipBaseInfo"]["Exp"].num(), exp + 10);

    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_GetVipDailyAward_Req, {{"Vip", 2}}), EErrorCode::ActVipDailyAwardCantGet);
    tap("tabs/2/open");
    EXPECT_FALSE(seen("slot1"));
    // The button serves the lowest gift not yet taken. Three presses take those of VIP1 to VIP3 in
    // turn, and the page then stands at VIP4, which he can't take without recharging.
    for (int i = 0; i < 3; i++) claim("btnGet");
    EXPECT_EQ(see<Label>("name2").text, "VIP4礼包");
    constexpr int BronzeBox = 3023021, ItsKey = 4020001;
    EXPECT_EQ(player->count({Type::Item, ItsKey}), player->count({Type::Item, BronzeBox}));  // a locked gift would be none
    EXPECT_TRUE(seen("btnRecharge2") && !seen("btnGet"));
}

TEST_F(Feasting, ALetterNamesTheGiftThatHeHasLeftAsItsTabDoes) {
    open(Tab::Vip);
    // Activeness of 100 earns him the day's gift. He leaves it unclaimed and the day passes, so it
    // comes by letter, and the letter has to call it what the tab calls it.
    player->today("Activeness").set("Active", 100);
    moveClock(86400'000);
    Value letters = Value::parse(player->hear(MSG_ID::WS_Mail_GetList_Req, Value::record()).at(0))["Msg"]["RetData"]["MailList"];
    std::string text = letters.find("Title", "未领取的奖励")["Content"].text();
    EXPECT_NE(text.find(see<Button>("tabs/0/open").title->text), std::string::npos) << text;
}

TEST_F(Feasting, CardsPayOnceADay) {
    // Gives him the month card alone, so cards/0 pays while cards/1 is still for sale.
    player->own("CardEnds").set(std::to_string(EVipGoodsType::Month), serverDay() + 12);
    player->data.set("SigniaCardDay", serverDay());
    arrive();
    open(Tab::Card);
    claim("cards/0/btnGet");
    EXPECT_TRUE(seen("cards/0/taken"));
    EXPECT_EQ(see<Button>("cards/1/btnGet").title->text, "购买");
    open(Tab::SigniaCard);
    EXPECT_EQ(see<Digits>("lbDay").text, "30");  // as promised where it is sold
    claim("btnGet");
    tap("btnGet");
    EXPECT_EQ(said(), "今日已领取");
    EXPECT_EQ(shownDiamonds(), 1000 + 100 + 160);
}

TEST_F(Feasting, TheSigniaCardIsActivatedWhereItIsSold) {
    // arrive() doesn't bring this record. The button needs it to find the tab that sells the card,
    // and so does firstTabOf below.
    g_GameData.set("ActivityGm", Value::parse(player->show("ActivityGm").json()));
    open(Tab::SigniaCard);
    tap("btnGet");
    ASSERT_TRUE(until("GmActivity"));
    EXPECT_EQ(dynamic_cast<PagedWnd&>(*frontWindow()).currTab, kGmActivityHandler->firstTabOf("SigniaCard"));
}

TEST_F(Feasting, TheQuizPaysByTheRightAnswers) {
    open(Tab::Answer);
    for (int number = 1; number <= QUIZ_LENGTH; number++) {
        tap("btnSure");
        ASSERT_EQ(activityOf("CrazyAnswer")["SubjectIndex"].num(), number);  // nothing stays chosen
        int right = qoActCrazyAnswerLibsTable[activityOf("CrazyAnswer")["UniqueIndex"].num()].answerIndex;
        // answerIndex counts from 1 and the nodes from 0. With 3 as the right answer, right - 1
        // taps answers/2, which is right, and right % 4 taps answers/3, which is wrong; with 4 the
        // remainder wraps to answers/0. Seven right answers are worth 40 diamonds.
        tap("answers/" + std::to_string(number <= 7 ? right - 1 : right % 4) + "/choose");
        tap("btnSure");
    }
    EXPECT_EQ(see<Digits>("score").text, "7");
    claim("btnGet");
    EXPECT_EQ(shownDiamonds(), 1040);
    tap("btnGet");
    EXPECT_EQ(said(), "已领取该奖励，明日再来");
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_CrazyAnswerGetAward_Req), EErrorCode::ActCrazyAnswerAwardHasGet);
}

TEST_F(Feasting, TheQuizAsksNothingTwiceInAWeek) {
    std::set<std::string> asked;
    for (int day = 0; day < 7; day++) {
        int first = activityOf("CrazyAnswer")["UniqueIndex"].num();
        // A day's questions follow one another in the table from the first index. Their texts are
        // collected rather than their numbers, so the same question under two numbers would be
        // noticed too.
        for (int i = 0; i < QUIZ_LENGTH; i++) asked.insert(qoActCrazyAnswerLibsTable[first + i].content);
        moveClock(86400 * 1000);
        arrive();
    }
    EXPECT_EQ(asked.size(), 7 * QUIZ_LENGTH);
}

TEST_F(Feasting, TheTurntableShowsItsAwardAndFreesTheWindowWhenItPointsAtIt) {
    open(Tab::Desire);
    tap("btnBegin");
    Value won = activityOf("WishTurntable")["SlotList"].find("State", 1);
    // Repeats the event that an answer causes while the pointer still turns, then taps to leave.
    // None of it may show the award early or close the window: the result is known to the client
    // but not yet to the user.
    sendEvent(Event_Activity_Ack);
    tap("close");
    tap("tabs/6/open");
    EXPECT_FALSE(seen("won" + won["Index"].text()));
    EXPECT_FALSE(shownWindow("Award"));
    ASSERT_TRUE(until([] { return shownWindow("Award"); }));
    closePopups();
    // Eight slots of 45 degrees, counted from 1: an angle of 100 gives 100 / 45 = 2, so slot 3.
    EXPECT_EQ(int(see<Node>("pointer").angle) / 45 + 1, won["Index"].num());
    tap("btnBegin");  // the second isn't free
    EXPECT_TRUE(until("ItemBatch"));
}

TEST_F(Feasting, ASpinThatIsAnsweredInAnotherWindowTrapsNobody) {
    open(Tab::Desire);
    WS_ActivityAct_WishTabRun_Req();
    // Hides the window that would have turned the pointer, so no turn comes to an end there. The
    // award has to appear without it, and the new window's tabs and close button mustn't wait for
    // a spin that it isn't showing.
    frontWindow()->hide(false);
    showActivityWnd(Tab::Vip);
    pass(0.3);
    EXPECT_TRUE(shownWindow("Award"));
    tap("tabs/7/open");
    EXPECT_TRUE(seen("btnBegin"));
    tap("close");
    EXPECT_FALSE(shownWindow("Activity"));
}

TEST_F(Feasting, EachSlotIsWonOnceUntilTheTurntableIsRefreshed) {
    player->gain({Type::WishTicket, 0, 20});
    for (int spin = 0; spin < 8; spin++) EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_WishTabRun_Req), 0);
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_WishTabRun_Req), EErrorCode::ActWishTabAlreadyEmpty);
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_WishTabRefresh_Req), 0);
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_WishTabRun_Req), 0);
    // Nine spins were granted, eight before the refresh and one after. The first was free, so
    // eight of the 20 tickets are gone; the refused spin and the refresh took none.
    EXPECT_EQ(owned(Type::WishTicket), 12);
}

TEST_F(Feasting, TheCatsWinComesWhenTheReelsStopOrHeLooksAway) {
    open(Tab::LuckCat);
    tap("btnGet");
    EXPECT_EQ(shownDiamonds(), 1000 - 88);
    constexpr int Recharged = 300;
    // A recharge arrives while the reels still turn. It has to be shown at once without giving
    // away the win, so hiding the win can't be done by freezing the old sum.
    player->gain({Type::Diamond, 0, Recharged});
    for (auto& notice : player->keepInStep()) g_WsMsgHandler->receive(notice);
    pass(0.1);
    EXPECT_EQ(shownDiamonds(), 1000 - 88 + Recharged);
    pass(4);
    closePopups();
    // Reads the win from the last digit: a win of 132 puts 2 on reel5, 3 on reel4, 1 on reel3 and
    // 0 on the other two.
    for (int reel = 5, won = shownDiamonds() - (1000 - 88) - Recharged; reel >= 1; reel--, won /= 10)
        EXPECT_TRUE(see<Reel>("reel" + std::to_string(reel)).shows(won % 10));
    EXPECT_EQ(shownDiamonds(), owned(Type::Diamond));
    for (auto* away : {"tabs/1/open", "close"}) {
        open(Tab::LuckCat);
        tap("btnGet");
        claim(away);
        EXPECT_EQ(shownDiamonds(), owned(Type::Diamond)) << away;
    }
    // The turn above and the two in the loop are the three that VIP 3 allows, so the fourth is
    // refused.
    open(Tab::LuckCat);
    tap("btnGet");
    EXPECT_EQ(said(), "VIP等级不足");
}

TEST_F(Feasting, AnImpatientFingerDrawsNothingMoreBeforeItHasSeenWhatTheLastDrawBrought) {
    struct {
        void (*show)();
        const char *button, *deed;
    } cases[] = {{[] { showActivityWnd(Tab::LuckCat); }, "btnGet", "LuckyDiamond"},
                 {[] { showActivityWnd(Tab::Desire); }, "btnBegin", "WishTurntable"},
                 {WS_Dolls_GetInfo_Req, "btnBegin", "Dolls"}};
    // Stocks tickets and plays for more than two turns, so that a second draw isn't held back by
    // want of them.
    player->gain({{Type::WishTicket, 0, 5}, {Type::DollsMoney, 0, 5}});
    WS_Dolls_PutCoin_Req(5);
    for (auto& [show, button, deed] : cases) {
        show();
        pass(0.3);
        Node& drawn = see<Node>(button);
        Point finger = drawn.toWorld({drawn.width / 2, drawn.height / 2});
        // Taps a quarter of a second apart for 12 seconds, through the turn and its award, and
        // still one draw is counted. The longer pause after the loop is what lets the next tap
        // draw again.
        for (int i = 0; i < 48; i++) {
            stage.tap(finger);
            pass(0.25);
        }
        EXPECT_EQ(player->done(deed), 1) << deed;
        pass(0.5);
        stage.tap(finger);
        pass(4);
        EXPECT_EQ(player->done(deed), 2) << deed;
        pass(8);
    }
}

TEST_F(Feasting, WhoeverTapsOnWhileTheLineIsLostPaysForNoTurnThatWasFree) {
    player->gain({Type::WishTicket, 0, 5});
    showActivityWnd(Tab::Desire);
    pass(0.5);
    ASSERT_TRUE(see<Node>("freeBegin").visible);
    Node& begin = see<Node>("btnBegin");
    Point finger = begin.toWorld({begin.width / 2, begin.height / 2});
    late = true;
    for (int i = 0; i < 8; i++, pass(0.25)) stage.tap(finger);
    // The player carries out the first request but its reply is dropped: the free turn is used up
    // and the client doesn't know. Counting what was sent as answered keeps the later taps'
    // requests from being carried out when the line is back.
    player->hear(MSG_ID::WS_ActivityAct_WishTabRun_Req, Value::parse(sent(MSG_ID::WS_ActivityAct_WishTabRun_Req))["Msg"]);
    answered = wire->sent.size();
    answerNothing();
    arrive();
    noteNews();
    late = false;
    for (int i = 0; i < 5; i++, pass(0.3)) stage.tap(finger);
    EXPECT_FALSE(see<Node>("freeBegin").visible);
    EXPECT_EQ(player->done("WishTurntable"), 1);
}

TEST_F(Feasting, NoLineTellsWhatTheReelsStillHide) {
    player->data["BaseInfo"].set("RoleName", "主公");
    shared("LuckyCat").set("RecordList", Value::list({{{"RoleName", "别人"}, {"Diamond", 1}}}));
    shared("LuckyCat").set("Fed", 1e9);  // by others
    open(Tab::LuckCat);
    tap("btnGet");
    // The reels are still turning here, so the line may name the earlier winner but not him. Four
    // seconds later they have stopped and his own win may be told.
    pass(2.1);
    EXPECT_EQ(see<Label>("winner1").text, "别人 获得了 1 钻石");
    pass(4);
    EXPECT_TRUE(see<Label>("winner1").text.starts_with("主公"));
}

TEST_F(Feasting, OthersWinFromTheCatEachDay) {
    auto winners = [this] { return Value::parse(player->hear(MSG_ID::WS_ActivityAct_LuckyDiamondLog_Req, {}).at(0))["Msg"]["RetData"]; };
    std::string before = winners().json();
    // Asking twice within a day must give the same winners, so the list can't be drawn afresh for
    // each request. The next day's differs.
    EXPECT_EQ(winners().json(), before);
    moveClock(86400 * 1000);
    EXPECT_NE(winners().json(), before);
    EXPECT_EQ(winners()["RecordList"].size(), 7);
}

TEST_F(Feasting, TheLineOfAWinnerWithALongNameEndsBeforeTheButton) {
    open(Tab::LuckCat);
    kActivityHandler->RecordList = Value::list({{{"RoleName", "常山赵子龙在此也"}, {"Diamond", 26888}}});
    pass(2.1);
    Box line = see<Label>("winner1").bounds();
    EXPECT_LT(line.x + line.width, see<Node>("offer").x);
}

TEST_F(Feasting, VotesComeBackByLetterAndTheElectedHeroCanBeDrawn) {
    player->gain({Type::VoteTicket, 0, 20});
    arrive();
    open(Tab::HeroSummon);
    Value candidates = activityOf("SummonInfo")["VoteRecord"];
    int hero = candidates[0]["TemplateId"].num();
    // Ends with VIP 3, which the votes below need. The level is changed in the client alone, and
    // the page has to follow within about a second without being opened again.
    for (auto [vip, grey] : {std::pair(1, Node::Yes), {3, Node::AsAbove}}) {
        g_GameData["BaseInfo"].set("VipLevel", vip);
        pass(1.1);
        EXPECT_EQ(see<Node>("candidates/0/btnVote").grey, grey);
        EXPECT_EQ(see<Label>("vipNeeded").text, vip < 2 ? "Vip2可以进行供奉" : "");
    }
    tap("candidates/0/btnVote");
    tap("btnTen");
    tap("candidates/1/btnVote");
    tap("btnOne");
    EXPECT_EQ(see<Label>("candidates/0/own").text, "您已供奉 10 次");
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_HeroSummonDraw_Req, {{"TemplateId", hero}}), EErrorCode::ActHeroSummonInvalidDrawTm);

    // Gives the first candidate 9999 votes in every week on record, so that he is elected
    // whichever week the draw goes by. votes refers to the stored tally, so set() changes the
    // shared data itself.
    for (auto [week, votes] : shared("HeroSummon").fields()) votes.set(std::to_string(hero), 9999);
    moveClock(3 * 86400'000);
    ASSERT_TRUE(until([&] { return seen("descent"); }));  // the page asks by itself
    // The ten votes for the elected hero bring 40 of his fragments, and the one for the loser
    // comes back as a ticket. The letter isn't opened, so 20 - 11 - 1 leaves the 8 tickets counted
    // below, too few for a draw of ten.
    EXPECT_NE(player->data.json().find(awardList({{Type::HeroFrag, hero, 40}, {Type::VoteTicket, 0, 1}}).json()), std::string::npos);
    tap("btnGet");
    tap("btnOne");
    closePopups();
    EXPECT_EQ(owned(Type::VoteTicket), 8);
    tap("btnGet");
    tap("btnTen");
    EXPECT_TRUE(until("ItemBatch"));
}

TEST_F(Feasting, NoTwoHeroesStandLevelToTheVote) {
    for (int week = 0; week < 11; week++, moveClock(7 * 86400'000)) {
        std::set<int> votes;
        Value candidates = player->show("ActivityAct")["SummonInfo"]["VoteRecord"];
        for (Value hero : candidates) votes.insert(hero["TotalCount"].num());
        // A set drops equal counts, so four entries mean that no two candidates are level.
        EXPECT_EQ(votes.size(), 4u) << candidates.json();
    }
}

TEST_F(Feasting, AWindowClosesWithTheOfferThatItIsAbout) {
    open(Tab::HeroSummon);
    tap("candidates/0/btnVote");
    ASSERT_TRUE(shownWindow("ActivityVote"));
    moveClock(3 * 86400'000);
    EXPECT_TRUE(until([] { return !shownWindow("ActivityVote"); }, 10));

    showMonthGiftWnd();
    moveClock(45LL * 86400'000);
    arrive();
    EXPECT_TRUE(until([] { return !shownWindow("MonthGift"); }, 2));
}

TEST_F(Feasting, GiftsThatTakeTimeComeOnce) {
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_OnlineAward_Req), EErrorCode::ActAwardConditionNotMet);
    for (int gift = 0; gift < 5; gift++) {
        // Half an hour is enough for each of the five gifts, and after the fifth the record itself
        // is gone.
        moveClock(1800'000);
        WS_ActivityAct_OnlineAward_Req();
        closePopups();
    }
    EXPECT_FALSE(activityOf("OnlineAward"));
    pass(3);  // until the banner of gains has gone

    moveClock(15 * 86400'000);
    arrive();
    showMonthGiftWnd();
    tap("tab30");
    tap("btnGet");
    EXPECT_EQ(said(), "未达领取天数");
    tap("tab15");
    claim("btnGet");
    EXPECT_EQ(owned(Type::HeroFrag, 3008), 20);
    // closePopups() has hidden this window with the award, so it is shown again to see what the
    // button says now.
    showMonthGiftWnd();
    EXPECT_EQ(see<Button>("btnGet").title->text, "已领取");
    EXPECT_FALSE(kGiftHandler->hasCreateDayGift());
    EXPECT_EQ(refused(MSG_ID::WS_ActivityAct_CreateDayAward_Req, {{"Day", 15}}), EErrorCode::ActCreateDayInvalidState);

    showMonthGiftWnd();
    tap("tab30");
    moveClock(31 * 86400'000LL);
    // Moves the client's clock without logging in or fetching data, so the open window has to
    // notice the end from the time alone.
    kTimeHandler->setServerTime(serverTime());
    pass(1.5);
    EXPECT_EQ(see<Label>("untilEnd").text, "活动已结束");
    EXPECT_FALSE(see<Node>("dot30").visible);
    tap("btnGet");
    EXPECT_EQ(said(), "活动已结束");
}

TEST_F(Feasting, TheRebateAndTheBeginnersPackAreGoneOnceTaken) {
    player->data.set("TestRecharge", 50);
    arrive();
    showRebateAwardWnd();
    claim("btnGet");
    EXPECT_EQ(shownDiamonds(), 1100);
    EXPECT_FALSE(activityOf("RebateAward"));
    auto isPromised = [](auto& gain) { return gain.type == Type::VipExp && gain.count == 50; };
    EXPECT_TRUE(std::ranges::any_of(g_Self->kDataChange.awardList, isPromised));

    g_Login.channel = EChannelType::qo;
    g_Self->updateGameEnvInfo(g_GameData["GameEnvInfo"]);
    qoGlobalUtil::pay = [](std::string_view order) { EXPECT_TRUE(payOrder(order)); };
    // Changes the end on the server and has the client ask for it, so the window learns of it by
    // an answer as it would in play.
    auto endPackIn = [&](int seconds) {
        player->own("BeginnerPack").set("End", serverTime() + seconds);
        send(MSG_ID::WS_ActivityAct_GetData_Req);
        pass(1);
    };
    showActBeginnerWnd();
    endPackIn(0);  // before his eyes
    EXPECT_EQ(see<Node>("btnBuy").grey, Node::Yes);
    tap("btnBuy");
    EXPECT_EQ(said(), "活动已结束");
    endPackIn(86400);
    showActBeginnerWnd();
    claim("btnBuy");
    qoGlobalUtil::pay = {};
    EXPECT_EQ(shownDiamonds(), 1400);
    showActBeginnerWnd();
    EXPECT_FALSE(until("ActBeginner", 0.5));
}

TEST_F(Feasting, PostersFollowHisPurchases) {
    struct {
        int first, cards;
        const char *title, *next;
    } cases[] = {{0, 0, "首充豪礼", "close"}, {1, 1, "月卡福利", "btnKnow"}, {2, 2, "天下无双", "btnKnow"}};
    for (auto [first, cards, title, next] : cases) {
        g_GameData.set("VipInfo", {{"FirstBuy", {{"State", first}}}, {"FirstTwoCard", {{"State", cards}}}});
        showSubjectWnd();
        tap("btnKnow");
        if (first == 0) tap("btnKnow");  // a hasty finger at the same place doesn't go shopping
        EXPECT_EQ(see<Label>("title").text, title);
        tap(next);
        EXPECT_FALSE(frontWindow());
    }
    // The flag is global: left off, it would change what later tests in the same run see.
    g_QQTSCheck = false;
    g_GameData.set("ActivityOs", Value::parse(R"({"LoginAward":{"LoginAwardList":[{"State":1}]}})"));
    showSubjectWnd();
    for (int poster = 0; poster < 3; poster++) tap("btnKnow");
    g_QQTSCheck = true;
    EXPECT_TRUE(until("SevenPop"));
}

struct Clawing : Feasting {
    Clawing() {
        WS_Dolls_GetInfo_Req();
        until("Wawaji");
    }
    // Sends the claw down with one prize within reach. At 130 to its right the prize is caught, at
    // 600 it is missed, which lets a test choose the outcome.
    void dropOn(float prize) {  // the others are out of the way; it lies so far to the right of the claw
        for (int i = 1; i <= 9; i++) see<Node>("prizes/" + std::to_string(i)).x = i == hero() ? see<Node>("claw").x + prize : 1900;
        tap("btnBegin");
    }
    int hero() { return kHeroTrialHandler->DollsList[0]["Index"].num() ? 1 : 2; }
    int plays() { return player->data["Dolls"]["DollsCount"].num(); }
};

TEST_F(Clawing, ACatchIsReportedOnceAndPaidWhenTheMachineIsReadyAgain) {
    EXPECT_EQ(see<Node>("btnBegin").grey, Node::Yes);
    tap("btnBegin");
    EXPECT_EQ(said(), "请先投币");
    player->gain({Type::DollsMoney, 0, 20});
    WS_Dolls_PutCoin_Req(20);
    pass(0.1);
    // A catch needn't bring hero fragments, so it plays until some arrive. Of 20 plays, left is
    // the number that must remain after each catch; a catch reported twice would make it smaller.
    for (int left = 19; left > 0 && !player->data["HeroFragList"].size(); left--) {
        dropOn(130);
        ASSERT_TRUE(until([&] { return seen("caught"); }, 2));
        // The play is already counted by now, but the award has to wait until the machine is
        // ready, about three seconds later.
        pass(4);
        EXPECT_EQ(plays(), left);
        EXPECT_FALSE(shownWindow("Award"));
        pass(3.5);
        closePopups();
    }
    EXPECT_EQ(g_GameData["HeroFragList"].size(), 1);
}

TEST_F(Clawing, AMissCostsAPlayEvenIfHeLeavesBeforeTheClawIsBack) {
    WS_Dolls_PutCoin_Req(2);
    see<Joystick>("joystick").way = {-1, 0};
    pass(4);
    EXPECT_NEAR(see<Node>("claw").x, 30, 8);
    dropOn(600);
    // Tapped while the claw is on its way. The window has to stay, since the miss is shown in it
    // afterwards; the second drop is left later, and that play is spent too.
    tap("close");
    ASSERT_TRUE(until([&] { return seen("layerCry"); }, 8));
    pass(1.6);
    dropOn(600);
    pass(2);
    tap("close");
    EXPECT_FALSE(frontWindow());
    EXPECT_EQ(plays(), 0);
}
