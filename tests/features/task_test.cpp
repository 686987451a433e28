/*
 * Plays the main tasks, the daily tasks and the seven-day event from both ends: the server's
 * player and the client's windows. A test usually prepares the player with levels, deeds or
 * heroes, logs in so that the client takes over that state, then taps through a window and
 * compares what it shows with what the player owns. Requests are answered only after some time, so
 * a short pass() follows where a test needs the reply. Days go by through moveClock(), mostly with
 * a login after it, because logins are what several of the rewards count.
 */
#include "client/player/qoRedPointHandler.h"
#include "client/ui/named.h"
#include "features/campaign/qoWarPathHandler.h"
#include "features/city/newFunctions.h"
#include "features/hero/qoHeroHandler.h"
#include "features/task/msg_Seven.h"
#include "features/task/msg_Task.h"
#include "features/task/qoSevenHandler.h"
#include "features/task/task.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include "rules/task/qoTaskTables.h"
#include "rules/task/taskState.h"
#include "server/modes/campaign.h"
#include "server/people/contests.h"
#include "support/played.h"

using Type = ECommonAwardType;

struct Tasks : Played {
    // Sets the level directly on the server's player; the login then carries it to the client,
    // along with whatever the new level opens.
    void reach(int level) {
        player->data["BaseInfo"].set("Level", level);
        login();
    }
    void nextDay() {
        // A day in milliseconds. The login comes after the jump, so it belongs to the new day.
        moveClock(86'400'000);
        login();
    }
    // Counted on the server's side, so it shows what was really paid and not what the client
    // believes.
    int diamonds() { return player->count({Type::Diamond}); }
    bool seen(std::string_view path) { return see<Node>(path).shown(); }
    // Has no end of its own: the title must be in the list.
    int rowOf(std::string_view title) {
        for (int i = 0;; i++)
            if (see<Label>("dailyTasks/" + std::to_string(i) + "/title").text == title) return i;
    }
};

TEST(MainTaskTable, DescribesEachKind) {
    struct {
        int id;
        const char *title, *end;
    } cases[] = {{210115, "普通关卡", "下篇第9关讨伐。"},
                 {220106, "精英挑战", "上篇第2场精英挑战。"},
                 {300002, "升级狂人", "玩家升到5级。"},
                 {400001, "高战牛人", "达到2000。"},
                 {7, "", ""}};
    for (auto [id, title, end] : cases) {
        EXPECT_EQ(qoMainTaskTable.getTitleAndDesc(id).title, title);
        EXPECT_TRUE(qoMainTaskTable.getTitleAndDesc(id).description.ends_with(end)) << id;
    }
}

TEST_F(Tasks, AMainTaskIsPaidOnceAndMakesWayForTheNext) {
    conquer(*player, 10003, ELevelType::Normal);
    reach(3);
    const Award tickets{Type::Item, 2030001};
    int before = player->count(tickets);
    showTaskWnd(ETaskType::Success);
    tap("mainTasks/0/btnGetAward");
    // Asking by hand goes past the buttons. The tickets may rise only once, by 10, and 300002
    // wants level 5 while he is at 3, so it is not due.
    WS_MainTask_Award_Req(210103);
    WS_MainTask_Award_Req(210106);
    WS_MainTask_Award_Req(300002);
    pass(0.2);
    EXPECT_EQ(player->count(tickets), before + 10);
    EXPECT_EQ(see<Label>("mainTasks/0/title").text, "升级狂人");
    EXPECT_TRUE(g_GameData["MainTask"].find("TaskId", 210106));
    tap("mainTasks/0/btnGetAward");
    EXPECT_FALSE(kRedPointHandler->hasRedPoint(ERedPointType::Task));
    tap("tab2");
    EXPECT_EQ(frontWindow()->name, "LockTip");
}

TEST_F(Tasks, AFightValueThatHeHasReachedIsPaidAlsoWhenHeHasChangedHisLineup) {
    player->gain({{Type::Hero, 2014, 1}, {Type::Hero, 4001, 1}, {Type::Hero, 1001, 1}});
    reach(20);
    // Saves a lineup on the server, logs in again and returns the state of the task that wants a
    // fight value of 2000. Two heroes fall short of it and three reach it; going back to one hero
    // must not undo that.
    auto fights = [this](std::initializer_list<int> heros) {
        Value layout = Value::list();
        for (int hero : heros) layout.add(hero);
        player->hear(MSG_ID::WS_Formation_Save_Req, {{"Layout", layout}});
        login();
        return stateOf(g_GameData["MainTask"].find("TaskId", 400001));
    };
    EXPECT_EQ(fights({2014, 4001}), Task_Going);
    EXPECT_EQ(fights({2014, 4001, 1001}), Task_Waiting);
    EXPECT_EQ(fights({2014}), Task_Waiting);
}

TEST_F(Tasks, ADeedCompletesItsDailyTaskUnasked) {
    reach(20);
    showTaskWnd(ETaskType::Daily);
    pass(0.2);
    int row = rowOf("粮草兑换");
    // The row may lie outside the visible part of the list, so it is scrolled into view before its
    // button is tapped.
    see<Rows>("dailyTasks").showRow(row);
    tap("dailyTasks/" + std::to_string(row) + "/btnGoto");
    tap("btnUse");
    tap("close");
    ASSERT_EQ(frontWindow()->name, "Task");
    // The exchange alone has completed the task, with no request from the test, and its row has
    // moved up to where the award can be taken.
    ASSERT_EQ(rowOf("粮草兑换"), 1);
    EXPECT_EQ(see<Rows>("dailyTasks").offset().y, 0);  // where it can be seen
    tap("dailyTasks/1/btnGetAward");
    EXPECT_EQ(g_GameData["BaseInfo"]["Exp"].num(), 110);
    EXPECT_EQ(see<Digits>("dayActive").text, "10");
    // Once paid, the task sinks to the end of the list. Its 10 points are still too few for the
    // first box.
    EXPECT_EQ(rowOf("粮草兑换"), see<Rows>("dailyTasks").count() - 1);
    tap("dayBoxes/0/box");
    EXPECT_EQ(said(), "活跃度不足");
}

TEST_F(Tasks, WhatATaskPaidIsToldOnceHisRiseHasBeenCelebrated) {
    reach(20);
    // He is 10 short of the next level, so the 40 that the first daily task pays lift him from 20
    // to 21 and set off the celebration.
    player->data["BaseInfo"].set("Exp", qoPlayerUpgradeTable.getExpNeed(20) - 10);
    login();
    kNewFunctions->onEnterGame();
    showTaskWnd(ETaskType::Daily);
    pass(0.2);
    tap("dailyTasks/0/btnGetAward");
    ASSERT_EQ(g_Self->getLevel(), 21);
    auto told = [] { return shownWindow("Award") && findNode(shownWindow("Award"), "banner")->alpha > 0; };
    // Three seconds without the award banner show that it waits for the celebration, which ends
    // with the tap on finish.
    EXPECT_FALSE(until(told, 3));
    tap("finish");
    ASSERT_TRUE(until(told));
    ASSERT_EQ(g_Self->kDataChange.awardList.size(), 1);
    EXPECT_EQ(g_Self->kDataChange.awardList[0].type, ECommonAwardType::RoleExp);
    EXPECT_EQ(g_Self->kDataChange.awardList[0].count, 40);
}

TEST_F(Tasks, ActivenessOpensBoxesOfTheDayAndOfTheWeek) {
    conquer(*player, 50006, ELevelType::Elite);
    reach(70);
    while ((serverDay() + 3) % 7) nextDay();  // a Monday
    // One day's work: each deed is done three times, completion is asked for every task in the
    // table, and the window is opened afresh. This yields 75 points a day.
    auto work = [&] {
        for (auto* deed : {"ShopBuy", "BarDraw", "ExchangeGold", "ExchangeFood", "EquipUpgrade", "HeroXilian", "NightmareLevel"})
            player->did(deed, 3);
        for (auto& task : qoDailyTaskTable) player->hear(MSG_ID::WS_DailyTask_Complete_Req, {{"TaskType", task.type}});
        showTaskWnd(ETaskType::Daily);
        pass(0.2);
    };
    work();
    EXPECT_EQ(see<Digits>("dayActive").text, "75");
    tap("dayBoxes/1/box");
    // The second tap must pay nothing: the box answers that it has been taken, and the diamonds
    // stay at 520.
    tap("dayBoxes/1/box");
    EXPECT_EQ(said(), "奖励已领取");
    EXPECT_EQ(diamonds(), 520);
    // With 75 points the weekly box only shows its contents. After three days it holds 3 * 75 =
    // 225 and pays, while the daily count has started again each morning.
    tap("weekBox1");
    EXPECT_EQ(frontWindow()->name, "OnlineAward");
    frontWindow()->hide(false);
    for (int day = 0; day < 2; day++) {
        nextDay();
        work();
    }
    EXPECT_EQ(see<Digits>("dayActive").text, "75");
    EXPECT_EQ(see<Digits>("weekActive").text, "225");
    tap("weekBox1");
    EXPECT_EQ(player->count({Type::BarCard}), 15);
    // Work was done from Monday to Wednesday, so five more days lead to the next Monday, when the
    // week's count is back at zero.
    for (int day = 0; day < 5; day++) nextDay();
    EXPECT_EQ(g_GameData["DailyTask"]["WeekTaskInfo"]["ActiveCount"].num(), 0);
}

TEST_F(Tasks, WhoeverDoesAllTasksOpensEachBoxAlsoBeforeTheLastTaskComes) {
    // The points that the fourth box of the day asks for.
    auto last = [] { return g_GameData["DailyTask"]["AwardList"][3]["Active"].num(); };
    conquer(*player, 60015, ELevelType::Normal);
    conquer(*player, 50006, ELevelType::Elite);
    reach(59);
    nextDay();
    int all = 0;
    // Adds up what today's tasks can bring; if the last box asked for more, nobody could open it
    // at this level.
    for (Value task : g_GameData["DailyTask"]["TaskList"]) all += qoDailyTaskTable[task["TaskType"].num()].active;
    EXPECT_LE(last(), all);
    int before = last();
    // Rising in the middle of the day leaves the box's demand as it was; the higher one, 150,
    // comes with the next day.
    reach(60);
    EXPECT_EQ(last(), before);  // nobody opens it twice in a day
    nextDay();
    EXPECT_EQ(last(), 150);
}

// ---- The seven days

TEST_F(Tasks, LoginsCountTheDaysOnWhichHeCame) {
    WS_ActivityOs_GetData_Req();
    pass(0.1);
    showSevenPopWnd();
    tap("btnGet");
    EXPECT_EQ(diamonds(), 600);
    EXPECT_EQ(see<Label>("day").text, "第2天奖励");
    EXPECT_FALSE(seen("btnGet"));
    EXPECT_FALSE(kSevenHandler->hasSevenGift());  // though a pack is for sale
    // Three days pass without a login, so this is only the second day on which he came: the second
    // step is due and the third is not.
    moveClock(3 * 86'400'000LL);
    tap("btnGoto");
    EXPECT_FALSE(seen("steps/2/btnGet"));
    tap("steps/1/btnGet");
    ASSERT_TRUE(until("PubGetHero"));
    EXPECT_EQ(stateOf(kSevenHandler->getSteps(ESevenType::Sign)[1]), Task_Taken);
    // The server's diamonds change while the hero is still being revealed. The client must end
    // with the newer amount and not fall back to the one from before the reveal.
    player->gain({ECommonAwardType::Diamond, 0, 300});  // recharged while he is revealed
    for (auto& notice : player->keepInStep()) g_WsMsgHandler->receive(notice);
    pass(2);
    tap("btnTouch");
    ASSERT_TRUE(until("PubGetNewHero"));
    EXPECT_TRUE(see<Node>("fresh").visible);
    pass(1);
    tap("btnTouch");
    EXPECT_EQ(g_GameData["Wealth"]["Diamond"].num(), diamonds());
    EXPECT_TRUE(kHeroHandler->hasHeroByTemplateId(3014));
}

TEST_F(Tasks, WhoeverMissesADayOfTheSevenGetsItsHeroInTheWeekAfter) {
    auto step = [](int ladder, int index) { return stateOf(kSevenHandler->getSteps(ESevenType(ladder))[index]); };
    auto come = [&] {
        login();
        WS_ActivityOs_GetData_Req();
        pass(0.1);
    };
    // The clock moves on the skipped day too. Six logins make the sixth step due and leave the
    // seventh open, and the loop ends on the eighth day, when the event's time is over.
    for (int day = 1; day <= 7; day++, moveClock(86'400'000))
        if (day != 5) come();
    EXPECT_EQ(step(ESevenType::Sign, 5), Task_Waiting);
    EXPECT_EQ(step(ESevenType::Sign, 6), Task_Going);
    player->data["BaseInfo"].set("Level", 30);
    // This login is the seventh and still counts, but level 30 comes after the end and earns no
    // step.
    come();
    EXPECT_EQ(kSevenHandler->getSevenLessTime(), 0);
    EXPECT_EQ(step(ESevenType::Sign, 6), Task_Waiting);
    EXPECT_EQ(step(ESevenType::Level, 0), Task_Going);  // what else he reaches now is too late
}

TEST_F(Tasks, TheSevenDaysRunOutWhileTheGameIsInTheBackground) {
    constexpr int Hour = 3600;
    // Lets two frames run before reading the time left, so that the countdown can take in a jump
    // of the clock.
    auto left = [] {
        for (int frame = 0; frame < 2; frame++) g_Self->update(1 / 30.0);
        return kSevenHandler->getSevenLessTime();
    };
    WS_ActivityOs_GetData_Req();
    pass(0.1);
    double before = left();
    moveClock(3 * Hour * 1000);
    EXPECT_NEAR(left(), before - 3 * Hour, 1);
    // This hour reaches the client both through its clock and through fresh data from the server;
    // it must be taken off once, giving 4 hours in all and not 5.
    moveClock(Hour * 1000);
    WS_ActivityOs_GetData_Req();
    pass(0.1);
    EXPECT_NEAR(left(), before - 4 * Hour, 1);
}

TEST_F(Tasks, EachLadderPaysItsOwnSteps) {
    conquer(*player, 20006, ELevelType::Normal);
    player->did("Recharge", 60);
    player->did("TowerLayer", 5);
    reach(12);
    enterArena(*player, 50);
    login();
    showSevenWnd();
    // The preparations above make exactly one step due on each ladder, so its mark must go out as
    // soon as that step is taken.
    for (int ladder : {ESevenType::Charge, ESevenType::Arena, ESevenType::Level, ESevenType::Pata, ESevenType::Star}) {
        tap("tab" + std::to_string(ladder));
        ASSERT_TRUE(seen("notify" + std::to_string(ladder))) << ladder;
        tap("steps/0/btnGet");
        EXPECT_FALSE(seen("notify" + std::to_string(ladder))) << ladder;
    }
    int before = diamonds();
    // The first step has been paid and the second is not reached, so neither request may bring
    // diamonds.
    for (int step : {0, 1}) WS_ActivityOs_Award_Req(ESevenType::Level, kSevenHandler->getSteps(ESevenType::Level)[step]);
    pass(0.2);
    EXPECT_EQ(diamonds(), before);
}

TEST_F(Tasks, TheSevenDaysCountTheStarsThatTheChaptersShow) {
    conquer(*player, 60006, ELevelType::Normal);
    login();
    int shown = 0;
    for (int force = 1; force <= 6; force++) shown += kWarPathHandler->getForceStarCount(ELevelType::Normal, force);
    EXPECT_GT(shown, 30);
    showSevenWnd();
    pass(0.2);
    Value steps = kSevenHandler->getSteps(ESevenType::Star);
    EXPECT_GT(steps.size(), 5);
    // The server counts the stars for the steps and the client counts them for the chapters. A
    // step must be due exactly when its demand is at most the client's sum, so 30 is due here,
    // since more than 30 are shown.
    for (Value step : steps) EXPECT_EQ(step["State"].num() == Task_Waiting, step["Star"].num() <= shown) << step["Star"].num();
}

TEST_F(Tasks, PacksAtHalfPriceSayWhyNot) {
    nextDay();
    showSevenWnd();
    tap("tab3");
    EXPECT_EQ(see<Label>("day").text, "第2天礼包");
    tap("btnBuy");
    EXPECT_EQ(diamonds(), 300);
    tap("btnBuy");
    EXPECT_EQ(said(), "已购买");
    tap("right");
    EXPECT_EQ(see<Button>("btnBuy").grey, Node::Yes);
    // The third day's pack is refused for two reasons, and the missing VIP level is named first.
    // Once that is set, in the client's data only, the day is named.
    tap("btnBuy");
    EXPECT_EQ(said(), "(Vip1可以购买)");
    g_GameData["BaseInfo"].set("VipLevel", 1);
    tap("btnBuy");
    EXPECT_EQ(said(), "未到活动时间日");
    tap("right");
    // The price turns red because the 300 diamonds he has left do not cover it.
    EXPECT_EQ(see<Digits>("salePrice").strip, "font/rank_num_red.png");  // 400
}

TEST_F(Tasks, PacksOfTheDaysThatHeMissedAreStillForSale) {
    moveClock(8 * 86'400'000LL);
    login();
    showSevenWnd();
    tap("tab3");
    tap("right");
    EXPECT_EQ(see<Label>("day").text, "第2天礼包");
    tap("btnBuy");
    EXPECT_EQ(see<Button>("btnBuy").title->text, "已购买");
}

TEST_F(Tasks, WhatWasReachedCanBeTakenForAWeekAfterTheEnd) {
    reach(10);
    moveClock(8 * 86'400'000LL);
    // Level 10 was reached in time and level 20 only after the end, so the first step can still be
    // taken and the second cannot.
    reach(20);
    showSevenWnd();
    tap("tab6");
    EXPECT_EQ(see<Label>("time").text, "活动已结束");
    EXPECT_TRUE(seen("steps/0/btnGet"));
    EXPECT_FALSE(seen("steps/1/btnGet"));
    // Fifteen days after the start the week for collecting is over as well, and the event
    // disappears.
    moveClock(7 * 86'400'000LL);
    WS_ActivityOs_GetData_Req();
    pass(0.1);
    EXPECT_FALSE(kSevenHandler->getSevenVisible());
    tap("tab1");
    EXPECT_TRUE(seen("time"));  // the hero's stage is empty
}
