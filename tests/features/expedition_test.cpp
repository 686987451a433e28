// The tomb and the king road, by taps against the server.
#include "base/Random.h"
#include "base/Store.h"
#include "client/online/messages.h"
#include "features/expedition/expedition.h"
#include "features/expedition/qoYuanzhengHandler.h"
#include "features/guide/qoGuide.h"
#include "features/kingroad/kingroad.h"
#include "features/kingroad/msg_KingRoad.h"
#include "features/kingroad/qoKingRoadHandler.h"
#include "features/worldmap/qoWorldHandler.h"
#include "features/worldmap/qoWorldMap.h"
#include "features/worldmap/worldmap.h"
#include "rules/common/rest.h"
#include "rules/common/texts.h"
#include "rules/expedition/qoBgzTables.h"
#include "server/heroes/boxes.h"
#include "server/host/cashier.h"
#include "server/modes/expedition.h"
#include "server/modes/worldmap.h"
#include "server/people/contests.h"
#include "support/fought.h"
#include <cmath>
#include <fmt/core.h>
#include <set>

using Type = ECommonAwardType;

// Plays the tomb's screens by taps and checks both what the windows show and what the server keeps
// in player. A test first readies the server's side (weaken, beMeasured, train, counters of the
// day); enter then logs in, so that the client sees those changes, and raid plays a hole from the
// tap on its casket back to the tomb. The order of weaken and beMeasured decides who wins:
// measured while weak and trained afterwards he beats the guards, measured while strong and
// weakened afterwards he loses.
struct Tomb : Fought {
    void beMeasured() { ask(MSG_ID::WS_Bgz_GetBossInfo_Req, {{"Index", 1}}); }  // today's guards are a match for him as he is now
    // Logs in anew each time, so a test that has changed the player's data calls it again to bring
    // the client up to date.
    void enter() {
        login();
        showYuanZhengWnd();
        pass(0.8);
    }
    static std::string casket(int hole) { return "hole" + std::to_string(hole) + "/casket"; }
    // Holes count from 1, and result names the settlement window that must come, BalanceWin or
    // BalanceLose. A failed ASSERT leaves this helper but not the test that called it, so the
    // checks after a broken raid fail as well; look at the first failure.
    void raid(int hole, std::string_view result) {
        tap(casket(hole));
        tap("btnFight");
        fight();
        ASSERT_TRUE(settlement(result));
        tap("btnReturn");
        ASSERT_TRUE(until("Yuanzheng"));
    }
};

TEST_F(Tomb, OnlyTheRightHoleLeadsDown) {
    // Layers count from 0 here, so this is the hole that leads down from the first one. The wrong
    // hole is its neighbour, and the remainder wraps the last hole round to 1.
    int right = tombHole(*player, 0), wrong = right % BgzHoles + 1;
    weaken();
    beMeasured();
    train(110, 50, 8);
    enter();
    // The fight is won all the same: a wrong hole shows only in the message afterwards, and it has
    // used up an exploration like any other.
    raid(wrong, "BalanceWin");
    EXPECT_EQ(said(), "抱歉！您选择错误。");
    pass(0.6);
    tap(casket(wrong));
    EXPECT_EQ(said(), "这个洞口已经探索过了……");
    // The sum of the coordinates serves as a mark of how the ring of holes is turned. It is kept
    // as a number because the node itself will have moved when the two are compared.
    float before = see<Node>("hole1").x + see<Node>("hole1").y;
    raid(right, "BalanceWin");
    EXPECT_TRUE(said().starts_with("恭喜您！"));
    // Second floor, 500 points, and 13 of 15 explorations left, since the wrong hole and the right
    // one cost one each.
    EXPECT_EQ(see<Digits>("lbFloor").text + " " + see<Digits>("lbTodayScore").text + " " + see<Digits>("lbFightCnt").text, "2 500 13/15");
    EXPECT_EQ(see<Image>("markers/0/hole").path, "image/bgz/bgz_num" + std::to_string(right) + ".png");
    EXPECT_NE(see<Node>("hole1").x + see<Node>("hole1").y, before);
    pass(1.6);
    // On the new layer the same hole is unexplored again, but the chest of the layer before must
    // be emptied first.
    tap(casket(wrong));
    EXPECT_EQ(said(), "奖励还未领取");
    tap("box");
    closeAwards();
    EXPECT_EQ(player->done("BgzBox"), 1);
    // The chest has been taken through the window, so asking the server directly for it once more
    // must give nothing.
    EXPECT_EQ(refused(MSG_ID::WS_Bgz_GetAward_Req), EErrorCode::ConditionNotMet);
}

TEST_F(Tomb, ALostFightCostsAnExplorationAndLeavesTheHoleClosed) {
    // Here he is measured before he is weakened, the other way round than in the tests that win,
    // so the guards are too strong for him.
    beMeasured();
    weaken();
    enter();
    raid(1, "BalanceLose");
    EXPECT_TRUE(said().starts_with("很遗憾！"));
    EXPECT_EQ(see<Digits>("lbFightCnt").text, "14/15");
    EXPECT_TRUE(hasExpeditionRed());
    // DayFightCnt counts the explorations used, not those left: 15 means that none remains, and
    // the red dot goes with them.
    player->today("Tomb").set("DayFightCnt", 15);
    enter();
    EXPECT_FALSE(hasExpeditionRed());
    tap(casket(1));
    tap("btnFight");
    EXPECT_EQ(said(), "本轮挑战次数已用完");
    // The window has already refused the tap; the server must refuse the bare request too.
    EXPECT_EQ(refused(MSG_ID::WS_Bgz_FightStart_Req, {{"Index", 1}}), EErrorCode::NotEnoughCount);
}

TEST_F(Tomb, AWinThatComesAfterTheNightIsNotCalledAWrongHole) {
    weaken();
    beMeasured();
    train(110, 50, 8);
    enter();
    tap(casket(tombHole(*player, 0)));
    tap("btnFight");
    fight();
    // moveClock takes milliseconds, so this is one whole day. It falls between the end of the
    // fight and the settlement, when the layer he fought on belongs to yesterday.
    moveClock(86400'000);
    ASSERT_TRUE(settlement("BalanceWin"));
    tap("btnReturn");
    ASSERT_TRUE(until("Yuanzheng"));
    EXPECT_EQ(said(), "");
    // The window keeps silent about right or wrong, and a letter tells him instead that the result
    // no longer counts.
    EXPECT_NE(ask(MSG_ID::WS_Mail_GetList_Req).json().find("战果不再计入"), std::string::npos);
}

TEST_F(Tomb, NobodyFightsAnotherGuardThanHeDrewUpFor) {
    enter();
    tap(casket(1));
    tap("btnFight");
    ASSERT_TRUE(until("Embattle"));
    moveClock(86400'000);
    // The client's clock follows the server's here, so that the tap on the line-up is judged on
    // the new day. The guard he drew up for is gone, and the tap must lead back to the tomb and
    // not into a fight.
    kTimeHandler->setServerTime(serverTime());
    tap("btnFight");
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_TRUE(until("Yuanzheng"));
}

// The line-up window is opened for the first layer and left lying under two others while he wins
// that very hole by another way. Closing the windows uncovers the old line-up, whose hole number
// would fit the second layer as well; its button must start no fight there.
TEST_F(Tomb, ALineUpBroughtBackByADetourFightsNobodyOfTheNextLayer) {
    weaken();
    beMeasured();
    train(110, 50, 8);
    enter();
    int right = tombHole(*player, 0);
    tap(casket(right));
    tap("btnFight");
    ASSERT_TRUE(until("Embattle"));
    tap("btnFormation");
    ASSERT_TRUE(until("Formation"));
    showYuanZhengWnd();  // as the heroes' windows do, which tell where to find something
    pass(0.8);
    raid(right, "BalanceWin");
    // The chest needs this moment before it can be tapped, as in the first test.
    pass(1.6);
    tap("box");
    closeAwards();
    tap("close");
    ASSERT_TRUE(until("Formation"));
    tap("close");
    ASSERT_TRUE(until("Embattle"));
    tap("btnFight");
    EXPECT_TRUE(until("Yuanzheng") && !g_CombatSystem.isFighting()) << said();
}

// The line-up must remember its own hole. On the detour he opens another hole's guard, and that
// look must not change what the waiting line-up fights for.
TEST_F(Tomb, AFightCountsForTheHoleForWhichItWasDrawnUp) {
    weaken();
    beMeasured();
    train(110, 50, 8);
    enter();
    int wrong = tombHole(*player, 0) % BgzHoles + 1;
    tap(casket(wrong));
    tap("btnFight");
    ASSERT_TRUE(until("Embattle"));
    tap("btnFormation");
    ASSERT_TRUE(until("Formation"));
    showYuanZhengWnd();
    pass(0.8);
    tap(casket(wrong % BgzHoles + 1));  // he only looks at who is there
    ASSERT_TRUE(until("YuanzhengPlayer"));
    // Each close uncovers the window beneath, so the names come in the reverse order of opening.
    for (const char* back : {"Yuanzheng", "Formation", "Embattle"}) {
        tap("close");
        ASSERT_TRUE(until(back));
    }
    fight();
    ASSERT_TRUE(settlement("BalanceWin"));
    tap("btnReturn");
    ASSERT_TRUE(until("Yuanzheng"));
    EXPECT_EQ(said(), "抱歉！您选择错误。");
}

TEST_F(Tomb, ItsGuardsGrowWithWhoeverComesBeyondTheirHighestLevel) {
    auto healthAgainst = [&](double might) {
        // Overwrites the might by which the guards are measured today, so the player himself need
        // not change. Each call sets it anew, and so it doesn't matter which of the two calls
        // below runs first.
        player->today("Tomb").set("Might", might);
        double sum = 0;
        // Adds up the health of the whole first formation. Attribute numbers start at 1 and the
        // list at 0, hence HP - 1; the value is the third element of an entry.
        for (Value guard : ask(MSG_ID::WS_Bgz_FightStart_Req, {{"Index", 1}})["BattleInfo"]["EnemyFormation"][0]["HeroList"])
            sum += guard["HeroAttr"][EAttrType::HP - 1][2].real();
        return sum;
    };
    // Twice the might must bring more than twice the health, so the guards outgrow him a little
    // instead of falling behind.
    EXPECT_GT(healthAgainst(6e6), 2 * healthAgainst(3e6));
}

TEST_F(Tomb, AVipResetsOnceAndSweepsToTheBottom) {
    // Four layers without a clue and hole 3 for the fifth: the marker with index 4 must then show
    // the number 3.
    kWorldHandler->worldInfo = {{"BgzInfo", {{"BgzClue", Value::list({0, 0, 0, 0, 3})}}}};
    enter();
    tap("btnReset");
    // Joins the message and the image's path, so one comparison covers both the refusal for lack
    // of VIP level and the marker of the clue.
    EXPECT_EQ(said() + see<Image>("markers/4/hole").path, "VIP等级不足image/bgz/bgz_num3.png");
    player->data["BaseInfo"].set("VipLevel", 11);
    player->gain({Type::Diamond, 0, 20});
    // VIP level alone doesn't allow a sweep; the reset has to come first.
    EXPECT_EQ(refused(MSG_ID::WS_Bgz_SaoDang_Req), EErrorCode::ConditionNotMet);
    enter();
    tap("btnReset");
    EXPECT_EQ(see<Label>("text").text, "本轮还可探索15次，重置后从第一层重新开始。确定重置摸金校尉吗");
    // The first right confirms the reset, then the sweep is asked for, and the second right
    // confirms that.
    for (auto* path : {"right", "btnSaoDang", "right"}) tap(path);
    closeAwards();
    tap("btnReset");
    EXPECT_EQ(said(), "已经重置过");
    EXPECT_TRUE(see<Node>("hint").shown() && !see<Node>("btnSaoDang").visible && see<Node>("notifyScore").visible);
    EXPECT_EQ(see<Digits>("lbTodayScore").text, "10200");

    tap("btnJiFen");
    // Takes the second award before the first, so the awards for score need not be claimed in
    // order. After both the reminder is gone and the server refuses the one for 9000.
    tap("cells/1/touch");
    tap("cells/0/touch");
    closeAwards();
    EXPECT_EQ(player->count({Type::HeroFrag, 4009}), 1);
    EXPECT_FALSE(kYuanzhengHandler->getJiFenNotify());
    EXPECT_EQ(refused(MSG_ID::WS_Bgz_GetScoreAward_Req, {{"Score", 9000}}), EErrorCode::AwardAlreadyGain);
    moveClock(86400'000);
    // The layer begins again at 1 while the total score outlives the night: 1 + 10200 = 10201.
    EXPECT_EQ(player->show("BgzInfo")["CurLevel"].num() + player->show("BgzInfo")["TotalScore"].num(), 10201);
}

TEST_F(Tomb, NobodySweepsWithoutExplorations) {
    player->data["BaseInfo"].set("VipLevel", 11);
    // With the reset already done the sweep is what he may ask for, and its single obstacle is the
    // explorations, all 15 of which are used.
    player->today("Tomb").set("ResetCount", 1);
    player->today("Tomb").set("DayFightCnt", 15);
    enter();
    tap("btnSaoDang");
    EXPECT_EQ(said(), "本轮挑战次数已用完");
}

TEST_F(Tomb, ItsQuestionsGoWhenItRests) {
    player->data["BaseInfo"].set("VipLevel", 11);
    // Without a reset today the reset button asks its question, after one the sweep button does;
    // each round opens one of the two.
    for (auto [resets, button] : {std::pair(0, "btnReset"), {1, "btnSaoDang"}}) {
        player->today("Tomb").set("ResetCount", resets);
        enter();
        tap(button);
        ASSERT_EQ(frontWindow()->name, "MessageBox") << button;
        // Just after three at night the tomb rests. The open question must vanish by itself within
        // a moment and leave the tomb's window in front, or he could still say yes to it.
        double night = GetTimeByDate("2023-11-16 03:00:05");
        kTimeHandler->setServerTime(night);
        pass(1.5);
        EXPECT_EQ(frontWindow()->name, "Yuanzheng") << button;
    }
}

TEST_F(Tomb, ItsChestHidesNoHolesNumber) {
    // The loop stops as soon as eight different turns of the ring have been looked at, and gives
    // up after a hundred seeds.
    constexpr int Turns = 8, Most = 100;
    raidTomb(*player, 1, 0);
    std::set<float> turns;  // of the ring, which are drawn by chance
    for (int seed = 0; seed < Most && turns.size() < Turns; seed++) {
        // Seeded before the scene and the window are built anew, so each round draws its turn from
        // a known seed and a failure can be repeated.
        seedRandomInt(seed);
        endScene();
        g_Scene = make<Scene>();
        enter();
        // One rounded number stands for the place of the first hole, for example 230 for x 30 and
        // y 20. A turn that was seen before isn't inserted and is skipped.
        if (!turns.insert(std::round(see<Node>("hole1").x + 10 * see<Node>("hole1").y)).second) continue;
        Box chest = onStage(see<Node>("box"));
        for (int hole = 1; hole <= BgzHoles; hole++) {
            EXPECT_FALSE(onStage(see<Node>(fmt::format("hole{}/tag", hole))).meets(chest)) << hole;
        }
    }
    // Without this the test would pass even if chance had shown it too few turns to mean anything.
    EXPECT_EQ(turns.size(), Turns);
}

TEST_F(Tomb, ATapOnAHolesNumberPicksIt) {
    enter();
    // Near the upper edge, in the middle and near the lower edge. The tap goes to a point of the
    // stage and not to a named node, so whatever lies over the number there would catch it.
    for (float part : {0.1f, 0.5f, 0.9f}) {
        Box number = onStage(see<Node>("hole2/tag"));
        stage.tap({number.x + number.width / 2, number.y + part * number.height});
        ASSERT_TRUE(until("YuanzhengPlayer")) << part;
        tap("close");
    }
}

TEST_F(Tomb, NobodyIsRankedBelowItsLastLayer) {
    raidTomb(*player, BgzLayers, 0);
    Value ranks = ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::Bgz}});
    // Whoever has passed five layers is shown on the sixth, as the next test has it, but behind
    // the last layer there is none to stand on, so the number stops at BgzLayers.
    EXPECT_EQ(ranks["SelfRankInfo"]["ExtraValue"].num(), BgzLayers);
    for (Value entry : ranks["RankList"]) {
        int layers = entry["RankInfo"]["ExtraValue"].num();
        EXPECT_TRUE(layers >= 1 && layers <= BgzLayers) << entry.json();
    }
}

TEST_F(Tomb, TheRankingKeepsHisDeepestLayerOverNight) {
    auto shown = [this] { return ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::Bgz}})["SelfRankInfo"]["ExtraValue"].num(); };
    raidTomb(*player, 5, 0);
    EXPECT_EQ(shown(), 6);
    moveClock(86400'000);
    EXPECT_EQ(shown(), 6);
    // Two layers today would show 3. The ranking must hold on to the 6 of the day before.
    raidTomb(*player, 2, 0);
    EXPECT_EQ(shown(), 6);
}

// Twenty days of three layers make sixty raids, yet he gets no deeper than a beginner. Such
// diligence must not bring him to the first place.
TEST_F(Tomb, WhoeverRaidsItEveryDayStaysAheadOfABeginner) {
    constexpr int Days = 20, Layers = 3;
    for (int day = 0; day < Days; day++) {
        raidTomb(*player, Layers, 0);
        moveClock(86400'000);
        // Lets the server hear from him on each new day before the next raid.
        ask(MSG_ID::WS_Common_HeartBeat_Req);
    }
    EXPECT_GT(ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::Bgz}})["SelfRankInfo"]["Rank"].num(), 1);
}

TEST_F(Tomb, TheSearchForCluesLeadsBackToIt) {
    enter();
    tap("btnTask");
    ASSERT_TRUE(until("World"));
    // Other windows may open over the map in this time; they are hidden one by one until the map
    // is in front and its own close can be tapped.
    pass(2);
    while (frontWindow()->name != "World") frontWindow()->hide(false);
    tap("close");
    EXPECT_TRUE(until("Yuanzheng"));
}

TEST_F(Tomb, AClueIsRingedWhereNothingCoversIt) {
    constexpr int Capital = 1;
    enter();
    kWorldHandler->worldInfo.set("BgzInfo", {{"NodeId", Capital}});
    // Gold waiting to be collected makes the map open WorldLeftRes over itself. That window would
    // cover the clue, so the ring has to wait until it is closed.
    kWorldHandler->worldInfo.set("SettleList", Value::list({{{"Type", Type::Gold}, {"Count", 100}}}));
    auto ring = [] { return bool(findNode(shownWorldMap(), "effect")); };
    tap("btnTask");
    ASSERT_TRUE(until("WorldLeftRes"));
    pass(3);
    EXPECT_FALSE(ring());
    tap("close");
    EXPECT_TRUE(until(ring));
}

TEST_F(Tomb, ItsTutorialShowsTheClueAndNoBubbleHidesIt) {
    g_Guide->welcome();
    // The first round runs without the tutorial and expects the spoken hint about the lanterns;
    // the second runs with it and expects silence, because a bubble would cover what the tutorial
    // points at.
    for (bool guided : {false, true}) {
        enter();
        g_Guide->execGuide(guided ? GUIDE_STEP_TUANSHU : 0);
        tap("btnTask");
        EXPECT_EQ(said(), guided ? "" : "线索藏在某盏“？”灯笼下");
        pass(4);
        hideWorld();
    }
}

TEST_F(Tomb, IsClosedBeforeTheMorning) {
    // The clock is moved by a difference: target minus now in whole seconds, times 1000 for
    // milliseconds. The tests below reach a date in the same way.
    moveClock((GetTimeByDate("2023-11-20 03:30:00") - int64_t(serverTime())) * 1000);
    EXPECT_EQ(refused(MSG_ID::WS_Bgz_FightStart_Req, {{"Index", 1}}), Resting);
}

// ---- The king road

struct KingRoad : Fought {
    // These settings belong to the client and not to the player, so they would outlive the test:
    // whether buying levels still asks, and which of the four exchanges remind him. The next test
    // must find them as this one did.
    ~KingRoad() override {
        qoGameCore::setConfigValue("KingRoadLevelUp", "");
        for (int grid = 1; grid <= 4; grid++) kKingRoadHandler->setReminded(grid, true);
    }
    // The server walks the given number of levels on from where he stands, and he starts on level
    // 1: walk(3) brings a new player to level 4, while walk(0) just logs in and opens the window.
    void walk(int levels) {
        walkKingRoad(*player, levels);
        login();
        showKingRoadWnd();
        pass(0.3);
    }
    // An award opens a window of its own, which would catch the next tap if it were left standing.
    void take(std::string_view path) {
        tap(path);
        closeAwards();
    }
};

TEST_F(KingRoad, IsOpenFromTheFirstToTheTwentyFifth) {
    // The edges are sharp to the second: shut at 05:00:00 on the first and open one second later,
    // still open at 21:59:59 on the 25th and shut at 22:00:00. The times jump back and forth, so
    // the answer must depend on the clock alone and on nothing remembered.
    for (auto [time, open] :
         {std::pair("2023-12-01 05:00:00", false),
          {"2023-12-25 21:59:59", true},
          {"2023-12-01 05:00:01", true},
          {"2023-12-25 22:00:00", false},
          {"2023-12-31 23:00:00", false}}) {
        kTimeHandler->setServerTime(double(GetTimeByDate(time)));
        EXPECT_EQ(kKingRoadHandler->isKingRoadOpen(), open) << time;
        EXPECT_EQ(kKingRoadHandler->hasKingRoadGift(), open) << time;
    }
    // The loop has left the clock on the last day of December, so the start that is told must be
    // that of the next month, across the turn of the year.
    EXPECT_EQ(kKingRoadHandler->getKingRoadStartTmAndEndTm().start, GetTimeByDate("2024-01-01 05:00:00"));
    showKingRoadSubjectWnd();
    EXPECT_EQ(see<Label>("tasks").text, "30级起完成每周任务，提升霸业等级");  // who waits for it knows what else it takes
    kTimeHandler->setServerTime(double(GetTimeByDate("2024-01-01 05:00:00")));
    // At five sharp the road is still shut, as the table above shows, so the window has to notice
    // the following second by itself, fetch the new season and close.
    EXPECT_TRUE(until([&] { return kKingRoadHandler->KingRoadAwardInfo && !frontWindow(); }));
}

TEST_F(KingRoad, ThePassOpensTheSecondTrack) {
    walk(3);
    EXPECT_EQ(see<Label>("lbUpDesc").text, "当前可领取：2/4");  // two have nothing for all
    // Rows count from 0: this is level 5, one beyond the level 4 that he has reached.
    tap("levels/4/btnNormal");
    EXPECT_EQ(said(), "请主公先提升您的霸业等级!");
    int gold = player->count({Type::Gold});
    take("levels/2/btnNormal");
    EXPECT_EQ(player->count({Type::Gold}) - gold, 5000);
    EXPECT_FALSE(see<Node>("notifyLevel").visible);  // level 4 has no award for all
    tap("levels/1/btnKing");
    EXPECT_EQ(see<Label>("price").text, "￥68");
    EXPECT_EQ(see<Label>("included").text, "购买680钻石即可激活，\n钻石照常到账");  // the cashier asks about those
    tap("btnActive");
    // The order is paid on the server's side, and the client learns of it through the request that
    // follows.
    payOrder(player->data["OpenOrders"][0]["Id"].text());
    send(MSG_ID::WS_Vip_SuccessOrder_Req);
    ASSERT_TRUE(until([] { return kKingRoadHandler->hasPass(); }));
    // The purchase brings windows of its own over the road. They are hidden one after the other,
    // with time for the next to come up, until the road can be tapped again.
    while (frontWindow()->name != "KingRoad") {
        frontWindow()->hide();
        pass(0.5);
    }
    take("levels/3/btnKing");
    EXPECT_EQ(player->count({Type::HeroFrag, 3102}), 2);
    // One claim covers the levels below it on both tracks, so after the one at level 4 nothing is
    // left to take, and the server refuses a second.
    EXPECT_EQ(see<Label>("lbUpDesc").text, "当前可领取：0/4");
    EXPECT_EQ(refused(MSG_ID::WS_KingRoad_GetLevelAward_Req, {{"Level", 4}}), EErrorCode::AwardAlreadyGain);
    moveClock(20 * 86400'000LL);
    // The pass belongs to one season: twenty days later the next has begun and he is without it.
    EXPECT_EQ(ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req)["KingRoadAwardInfo"]["KingState"].num(), 0);
}

TEST_F(KingRoad, AClaimLeavesTheLevelsWhereTheyAre) {
    for (auto [levels, claimed] : {std::pair(20, 2), {70, 4}}) {  // the second time he stands beyond the last one
        walk(levels);
        auto& columns = see<Rows>("levels");
        // The list opens near the level he stands on, so it is known to have been scrolled before
        // it is sent back to the start. A claim must leave it there and not jump to his level
        // again.
        ASSERT_GT(columns.offset().x, 10 * columns.step);
        columns.scrollTo({});
        take(fmt::format("levels/{}/btnNormal", claimed));
        EXPECT_EQ(columns.offset().x, 0);
        tap("close");
    }
}

TEST_F(KingRoad, LevelsAreBoughtWithinTheDaysLimits) {
    player->gain({Type::PurpleDiamond, 0, 170});
    walk(0);
    // The first right buys and also stops further questions. That tier gives twenty levels and
    // can't be bought a second time today.
    for (auto* path : {"btnBuyLevel", "tiers/2/btnBuy", "right", "tiers/2/btnBuy"}) tap(path);
    EXPECT_TRUE(said().starts_with("本档位今日购买次数已达上限"));
    tap("tiers/0/btnBuy");  // he isn't asked any more
    // Level 1 to begin with, 20 from the great tier and 1 from the smallest: 22.
    EXPECT_EQ(kKingRoadHandler->getKingLevel(), 22);
    tap("close");
    // Level 22 has column 21, and the list starts at column 19, so two earlier levels stay in
    // sight to its left.
    EXPECT_EQ(see<Rows>("levels").offset().x, 19 * see<Rows>("levels").step);
    EXPECT_EQ(see<Label>("milestone/0/level").text, "30级");
    for (auto* path : {"btnBuyLevel", "tiers/0/btnBuy", "right"}) tap(path);
    // The purple diamonds no longer suffice, and right now answers that question and leads to
    // where more are to be had.
    EXPECT_TRUE(until("Vip"));
}

TEST_F(KingRoad, SomeTapsThatEndItsQuestionBuyNoLevelsBehindIt) {
    player->gain({Type::PurpleDiamond, 0, 500});
    walk(0);
    for (auto* path : {"btnBuyLevel", "tiers/0/btnBuy"}) tap(path);
    // Gives the question time to be read, so that the first of the following taps counts as an
    // answer.
    pass(0.5);
    Node& never = see<Node>("right");
    // The point is worked out while the question is still there. Its button goes with the first
    // tap, and the later ones shall hit whatever lies behind it.
    Point at = never.toWorld({never.width / 2, never.height / 2});
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap(at);
    // The first of three taps buys one level; the other two come too soon after the question has
    // closed and must buy nothing. The tap after a further pause counts again.
    EXPECT_EQ(kKingRoadHandler->getKingLevel(), 2);
    pass(0.5);
    stage.tap(at);
    pass(0.3);
    EXPECT_GT(kKingRoadHandler->getKingLevel(), 2);
}

TEST_F(KingRoad, NoLevelIsBoughtWhenTheSeasonEndsBeforeTheAnswer) {
    player->gain({Type::PurpleDiamond, 0, 15});
    walk(0);
    tap("btnBuyLevel");
    tap("tiers/0/btnBuy");
    // Moves the client's clock alone to the end of the season while the question is open. The yes
    // must then be checked again, and no request may leave the client.
    kTimeHandler->setServerTime(double(GetTimeByDate("2023-11-25 22:00:00")));
    tap("right");
    EXPECT_TRUE(said().starts_with("本期霸王之业已经结束"));
    EXPECT_EQ(sent(MSG_ID::WS_KingRoad_BuyLevel_Req), "");
}

TEST_F(KingRoad, ANewSeasonIsSeenFromItsFirstLevel) {
    walk(60);
    EXPECT_GT(see<Rows>("levels").offset().x, 0);
    // Thirty days are 2,592,000,000 milliseconds, more than an int holds, so the LL is needed.
    moveClock(30 * 86400'000LL);
    send(MSG_ID::WS_KingRoad_GetBaseInfo_Req);
    pass(0.2);
    EXPECT_EQ(kKingRoadHandler->getKingLevel(), 1);
    // The window has stayed open over the change of season, so it must also scroll back from the
    // place of the old level.
    EXPECT_EQ(see<Rows>("levels").offset().x, 0);
}

TEST_F(KingRoad, NoTaskCallsAfterTheSeason) {
    walk(0);
    tap("tab2");
    // The first row is the recharge task, so the two rows after it tell whether tasks have been
    // drawn anew.
    std::string last = see<Label>("tasks/1/name").text + see<Label>("tasks/2/name").text;
    EXPECT_FALSE(see<Button>("tasks/0/btnGo").grey == Node::Yes);
    moveClock((GetTimeByDate("2023-11-28 12:00:00") - int64_t(serverTime())) * 1000);  // a Monday has come since
    send(MSG_ID::WS_KingRoad_GetBaseInfo_Req);
    pass(1.5);
    // A new week would bring new tasks, but the season is over: the old ones stay, and their
    // buttons turn grey.
    EXPECT_EQ(see<Label>("tasks/1/name").text + see<Label>("tasks/2/name").text, last);
    EXPECT_TRUE(see<Button>("tasks/0/btnGo").grey == Node::Yes);
    tap("tasks/0/btnGo");
    EXPECT_TRUE(said().starts_with("本期霸王之业已经结束"));
    EXPECT_EQ(frontWindow()->name, "KingRoad");
}

TEST_F(KingRoad, WhoeverSetsOutAfterTheSeasonStillSeesTasks) {
    moveClock((GetTimeByDate("2023-11-28 12:00:00") - int64_t(serverTime())) * 1000);
    // Drops his whole record of the road, as if he had not set out during the season. A list of
    // tasks must be drawn for him even so.
    player->data.set("KingRoad", {});
    walk(22);
    tap("tab2");
    EXPECT_NE(see<Label>("tasks/0/name").text, "");
}

TEST_F(KingRoad, AWeeksDeedsCountThoughHeHasNotLookedAtItsTasks) {
    player->did("Recharge", 20);
    moveClock(7 * 86400'000LL);
    // The heartbeat lets the new week begin for him without his opening the road. Its task must
    // then count the 50 of this week and not 70.
    ask(MSG_ID::WS_Common_HeartBeat_Req);
    player->did("Recharge", 50);
    EXPECT_EQ(ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req)["KingRoadWeekTaskInfo"]["WeekTaskList"][0]["CompleteCount"].num(), 50);
}

TEST_F(KingRoad, WhatWasNotTakenComesByLetterAtTheSeasonsEnd) {
    constexpr int claimed = 30, beyond = 20;
    // Enters the pass as already bought, so both tracks of awards are owed to him.
    player->own("Bought").set(kingRoadBase("goodsId").text(), serverTime());
    // It takes maxLevel - 1 steps from level 1 to the last, and the 20 beyond it become score.
    walkKingRoad(*player, qoKingRoadLevelTable.maxLevel() - 1 + beyond);
    ask(MSG_ID::WS_KingRoad_GetLevelAward_Req, {{"Level", claimed}});
    // Unspent score comes as fragments of the season's hero at the price in row 1 of the week's
    // exchanges; the division drops a remainder.
    std::vector<Award> owed{{Type::HeroFrag, kingRoadBase("heroId").num(), beyond / qoKingRoadWeekScoreTable[1].score}};
    for (auto& row : qoKingRoadLevelTable)
        for (auto* track : {&row.awardLow, &row.awardHigh})
            if (row.level > claimed) owed.insert(owed.end(), track->begin(), track->end());
    // Looked at once after the season's end and once in the middle of the next season. The letters
    // must add up to the same awards both times, so nothing is sent twice.
    for (auto* time : {"2023-11-27 12:00:00", "2023-12-03 12:00:00"}) {
        moveClock((GetTimeByDate(time) - int64_t(serverTime())) * 1000);
        Value enclosed = Value::list();
        for (Value letter : ask(MSG_ID::WS_Mail_GetList_Req)["MailList"])
            if (letter["Title"].text() == "霸王之业未领奖励")
                for (Value award : letter["AwardList"]) enclosed.add(award);
        EXPECT_EQ(enclosed.json(), awardList(summed(owed)).json()) << time;
    }
}

TEST_F(KingRoad, TasksCountWhatIsDoneAfterTheyAreDrawn) {
    int diamonds = player->count({Type::Diamond});
    walk(0);
    tap("tab2");
    EXPECT_EQ(see<Label>("tasks/0/desc").text, "累计充值60钻石(0/60)");
    std::string drawn = see<Label>("tasks/1/name").text;
    tap("tasks/1/btnRefresh");
    tap("right");
    EXPECT_NE(see<Label>("tasks/1/name").text, drawn);
    // A fresh task costs 50 diamonds, and the right above has agreed to that.
    EXPECT_EQ(player->count({Type::Diamond}), diamonds - 50);
    for (int done = 1; done <= 20; done++) {
        // Each round starts with a refusal, since the task begins at zero again after a claim. 60
        // recharged then fulfils it, and the award of the twentieth round is left for the tap
        // below.
        EXPECT_EQ(refused(MSG_ID::WS_KingRoad_GetTaskAward_Req, {{"Index", 1}}), EErrorCode::ConditionNotMet);
        player->did("Recharge", 60);
        if (done < 20) ask(MSG_ID::WS_KingRoad_GetTaskAward_Req, {{"Index", 1}});
    }
    walk(0);
    EXPECT_TRUE(see<Node>("notifyTask").visible);
    tap("tasks/0/btnAward");
    // Twenty tasks raise him from level 1 to 21 and use up the week's 20, so the other rows show
    // the limit instead of a button.
    EXPECT_EQ(said() + see<Label>("lbLevel").text + see<Label>("lbUpDesc").text, "领取成功Lv.21本周任务数：20/20");
    EXPECT_TRUE(see<Node>("tasks/4/limit").visible && !see<Node>("tasks/4/btnGo").visible);
}

TEST_F(KingRoad, NobodyPaysToLoseWhatAFinishedTaskGives) {
    ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req);
    // Before is the state of the counter when the task was drawn, and progress is what has been
    // added since. At -1000 the task counts as finished whichever one was drawn. Slot 1 is the row
    // tasks/1 on the screen but Index 2 in a request.
    player->data["KingRoad"]["Week"]["Slots"][1].set("Before", -1000);
    walk(0);
    tap("tab2");
    tap("tasks/1/btnRefresh");
    EXPECT_EQ(said(), "任务已完成，请先领取奖励");
    EXPECT_EQ(refused(MSG_ID::WS_KingRoad_RefreshTask_Req, {{"Index", 2}}), EErrorCode::ConditionNotMet);
}

TEST_F(KingRoad, ASweptTrialCountsForItsTask) {
    constexpr int twoTrials = 17, goldCopy = ETrialType::GoldCopy;
    moveClock((GetTimeByDate("2023-11-19 12:00:00") - int64_t(serverTime())) * 1000);  // a Sunday, when all trials are open
    player->data["BaseInfo"].set("VipLevel", 2);
    player->own("TrialStars").set(std::to_string(goldCopy) + ":1", 3);
    // The first request draws the week's tasks; without it there would be no slot to put the trial
    // task in.
    ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req);
    player->data["KingRoad"]["Week"]["Slots"][1].set("TaskId", twoTrials);
    // Zero means that the server has accepted the sweep. The VIP level and the three stars entered
    // above are there to allow it.
    ASSERT_EQ(refused(MSG_ID::WS_Trial_SaoDang_Req, {{"TrialType", goldCopy}, {"Level", ETrialLevel::Easy}}), 0);
    EXPECT_EQ(ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req)["KingRoadWeekTaskInfo"]["WeekTaskList"][1]["CompleteCount"].num(), 1);
}

TEST_F(KingRoad, TheRanksAreNewWhenHeComesBackToThem) {
    walk(0);
    tap("tab4");
    EXPECT_NE(see<Label>("ranks/0/name").text, "S1-赵子龙");
    tap("close");
    // A minute makes the list that was fetched before too old to show, so that it is asked for
    // again.
    moveClock(60'000);
    walk(99);
    EXPECT_EQ(see<Label>("ranks/0/name").text, "S1-赵子龙");
}

TEST_F(KingRoad, TheRanksTellOfLevelsAsSoonAsHeHasThem) {
    player->gain({Type::PurpleDiamond, 0, 1200});
    walk(0);
    tap("tab4");
    ASSERT_NE(see<Label>("ranks/0/name").text, "S1-赵子龙");
    tap("tab1");
    // Sent without the window, so nothing but the answer tells the client that he has risen. No
    // minute passes here: the list must be fetched anew because of his levels and not because of
    // its age.
    WS_KingRoad_BuyLevel_Req(2, 10);
    pass(0.3);
    tap("tab4");
    EXPECT_EQ(see<Label>("ranks/0/name").text, "S1-赵子龙");
}

TEST_F(KingRoad, SomeTapsAtAnExchangeSpendNoScoreUnread) {
    walk(299);
    tap("tab3");
    pass(0.5);
    Box exchange = onStage(see<Node>("exchanges/2/btnExchange"));
    Point edge{exchange.x + exchange.width - 10, exchange.y + exchange.height / 2};  // where the next window has its button
    // The first tap opens ItemBatch, whose button lies under the same point. The two that follow
    // come too early to confirm anything; the one after the pause does.
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap(edge);
    ASSERT_EQ(frontWindow()->name, "ItemBatch");
    pass(0.5);
    stage.tap(edge);
    pass(0.3);
    closeAwards();
    EXPECT_EQ(see<Label>("lbScore").text, "可用积分：60");
}

TEST_F(KingRoad, LevelsBeyondTheLastAreScoreAndTheRankPaysByLetter) {
    walk(99);
    tap("tab3");
    tap("exchanges/1/btnExchange");
    EXPECT_EQ(said(), "积分不足");
    // Turns off the reminders of the first and the fourth exchange, and with them the dot on the
    // tab goes out.
    tap("exchanges/0/btnRemind");
    tap("exchanges/3/btnRemind");
    EXPECT_FALSE(see<Node>("notifyScore").visible);
    tap("exchanges/3/btnExchange");
    tap("count/more");
    EXPECT_EQ(see<Label>("score").text, "消耗积分：10");  // it is spent without another question
    tap("count/less");
    take("confirm");
    // One costs 5, as the 10 for two shows, so 20 - 5 = 15 are left and 29 of 30 exchanges remain.
    // Four more would cost 20, which the server refuses.
    EXPECT_EQ(see<Label>("lbScore").text + see<Label>("exchanges/3/count").text, "可用积分：15可兑换：29/30");
    EXPECT_EQ(refused(MSG_ID::WS_KingRoad_Exchange_Req, {{"Index", 4}, {"Count", 4}}), EErrorCode::NotEnoughMoney);

    tap("tab4");
    EXPECT_EQ(see<Label>("ranks/0/name").text, "S1-赵子龙");
    size_t asked = wire->sent.size();
    tap("tab4");
    // A second look straight afterwards is answered from the list the client already has, and
    // nothing is sent.
    EXPECT_EQ(wire->sent.size(), asked);
    moveClock(20 * 86400'000LL);
    EXPECT_EQ(ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req)["KingRoadAwardInfo"]["KingLevel"].num(), 1);
    EXPECT_NE(ask(MSG_ID::WS_Mail_GetList_Req).json().find("霸王之业排行奖励"), std::string::npos);
}
