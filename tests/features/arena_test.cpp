// The arena and the rankings: by taps against the server, and what the windows make of answers that it would never give.
#include "client/ui/named.h"
#include "client/ui/qoIconHelper.h"
#include "engine/EditBox.h"
#include "engine/Rich.h"
#include "features/arena/arena.h"
#include "features/arena/msg_Arena.h"
#include "features/arena/qoArenaHandler.h"
#include "features/chat/Broadcast.h"
#include "features/city/city.h"
#include "features/items/ItemStrip.h"
#include "features/rank/msg_Rank.h"
#include "features/rank/qoRankHandler.h"
#include "features/rank/rank.h"
#include "rules/bag/qoItemTable.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/rank/qoRankTables.h"
#include "server/people/contests.h"
#include "support/fought.h"
#include <fmt/core.h>
#include <set>

using Type = ECommonAwardType;

// Joins the two sides of one account: kArenaHandler is the client's copy of the arena, while
// player is the person on the server. A test changes the latter and checks that the former and the
// windows follow.
struct Arena : Fought {
    int rank() { return kArenaHandler->ArenaBaseInfo["Rank"].num(); }
    // The index counts from 0 in PlayerList as it was last received, so after the list has been
    // renewed the same index may give another person's id.
    int opponent(int index) { return kArenaHandler->PlayerList[index]["PlayerFormationInfo"]["PlayerTipsInfo"]["PlayerId"].num(); }
    // Sets the place on the server before the window opens, so that the answer the window asks for
    // already carries it. The wait is for the client's own rank, since the answer comes later than
    // the call. An ASSERT in here leaves just this helper: the calling test runs on after a
    // failure.
    void enter(int place) {
        enterArena(*player, place);
        showArenaWnd();
        ASSERT_TRUE(until([&] { return rank() == place; }));
    }
    // Takes the path of a rival's button, such as rivals/0/btnFight, goes through the ArenaPlayer
    // window and leaves the rest to fight(). It doesn't wait for the outcome; callers do that with
    // settlement().
    void challenge(const std::string& button) {
        tap(button);
        ASSERT_TRUE(until("ArenaPlayer"));
        tap("btnFight");
        fight();
    }
};

// A GodId of 0 counts as having no weapon, although the GodInfo record is there.
TEST_F(Arena, ShowsTheGodWeaponOnlyWhileThereIsOne) {
    g_GameData.set("GodInfo", {{"GodId", 0}});
    enter(55);
    EXPECT_FALSE(see<Node>("god").visible);
    g_GameData.set("GodInfo", {{"GodId", 5}, {"Level", 3}});
    // Nothing tells the window of the change in g_GameData. It has to notice by itself, and 1.1
    // seconds must be enough for that.
    pass(1.1);
    EXPECT_TRUE(see<Node>("god").visible);
    tap("god");
    EXPECT_EQ(frontWindow()->name, "Arena");
}

// Follows one win through the settlement, the news of a new best place, the arena and its records,
// up to a replay of the same fight.
TEST_F(Arena, AWinTakesTheOpponentsPlaceAndIsRemembered) {
    enter(55);
    // Read before the fight, because the win moves the player and draws other rivals into these
    // rows.
    int above = std::stoi(see<Digits>("rivals/0/rank").text), diamonds = player->count({Type::Diamond});
    std::string name = see<Label>("rivals/0/name").text;
    challenge("rivals/0/btnFight");
    ASSERT_TRUE(settlement("BalanceWin"));
    tap("btnReturn");
    ASSERT_TRUE(until("ArenaHistoryBest"));
    EXPECT_EQ(see<Digits>("oldRank").text, "55");
    EXPECT_EQ(see<Digits>("newRank").text, std::to_string(above));
    // Each place gained brings at least 30 diamonds: a rise from 55 to 50 would give 30 * 5 = 150
    // or more. The bound is a lower one, so diamonds from elsewhere don't disturb it.
    EXPECT_GE(player->count({Type::Diamond}) - diamonds, 30 * (55 - above));
    pass(0.5);
    goBack();
    pass(0.5);
    EXPECT_EQ(frontWindow()->name, "Arena");
    EXPECT_EQ(rank(), above);
    EXPECT_EQ(see<Digits>("count").text, "4/5");

    tap("btnRecord");
    EXPECT_EQ(see<Label>("records/0/name").text, name);
    // The record tells the number of places gained, not the new place: from 55 to 50 it would say
    // 5.
    EXPECT_EQ(see<Label>("records/0/places").text, std::to_string(55 - above));
    tap("records/0/btnRecord");
    ASSERT_TRUE(until("BalanceData"));
    EXPECT_EQ(see<Label>("right/name").text, name);

    // Asks for the replay directly instead of tapping for it. It ends in the same BalanceWin
    // window as the real fight, so it's the combat type that tells the two apart.
    WS_Common_BattleRecord_Req(kArenaHandler->RecordList[0]);
    ASSERT_TRUE(settlement("BalanceWin"));
    EXPECT_EQ(g_CombatSystem.mode->type, COMBAT_TYPE_ARENARECORD);
    // Still one fight done: neither looking at the record nor replaying it may count as a
    // challenge.
    EXPECT_EQ(player->done("Arena"), 1);
}

TEST_F(Arena, ARecordIsPlayedWhereItWasFought) {
    enter(55);
    challenge("rivals/0/btnFight");
    // Remembered while the real fight is on, as the scene that the replay has to restore.
    int ground = g_CombatSystem.combatSceneId;
    ASSERT_TRUE(settlement("BalanceWin"));
    tap("btnReturn");
    // Without this the scene would still be the right one by chance, and the test would pass even
    // if the replay never set it.
    g_CombatSystem.combatSceneId = ground + 1;  // of another fight since then
    WS_Common_BattleRecord_Req(ask(MSG_ID::WS_Arena_RecordList_Req)["RecordList"][0]);
    ASSERT_TRUE(settlement("BalanceWin"));
    EXPECT_EQ(g_CombatSystem.combatSceneId, ground);
}

// A notice, or a new line, may bring his new place before he has left the settlement.
TEST_F(Arena, ARiseIsShownThoughTheRankingWasToldAnew) {
    enter(40);
    // A best place of 5 is beyond what this win reaches, so the way back leads to ArenaRankUp and
    // not to ArenaHistoryBest.
    player->own("SelfArenaInfo").set("BestRank", 5);
    challenge("rivals/0/btnFight");
    ASSERT_TRUE(settlement("BalanceWin"));
    // Brings the new rank to the client while the settlement is still open. The rise must
    // nevertheless start from 40, so the old place can't be taken from the client's current rank
    // at the moment of return.
    WS_Arena_GetData_Req();
    tap("btnReturn");
    ASSERT_TRUE(until("ArenaRankUp"));
    EXPECT_EQ(see<Digits>("rank").text, "40");
}

// The ranking is loaded while another holds the first place, then the player beats him from the
// second. Back in the main window the client's ranking has to name the player.
TEST_F(Arena, WhoeverWinsTheFirstPlaceStandsInTheCityWhenHeComesHome) {
    auto other = world.enter(1002, 1);
    other->data["BaseInfo"].set("Level", 80);
    conquer(*other, 70001, ELevelType::Normal);
    enterArena(*other, 1);
    showMain();
    // Passing true fetches the ranking without opening its window. The copy it leaves behind names
    // the other as first, which makes the last check fail unless the ranking is asked for again.
    WS_Rank_Arena_Req(true);
    enter(2);
    challenge("rivals/0/btnFight");
    ASSERT_TRUE(settlement("BalanceWin"));
    tap("btnReturn");
    // The order matters: each window has to come to the front after the one before it was left.
    // Main is the last stop, so there is no going back from it.
    for (auto* window : {"ArenaHistoryBest", "Arena", "Main"}) {
        ASSERT_TRUE(until(window)) << window << frontWindow()->name;
        pass(0.5);
        if (frontWindow()->name != "Main") goBack();
    }
    EXPECT_TRUE(until([] { return kRankHandler->getArenaRankData(1)["PlayerId"].whole() == g_Self->getPlayerId(); }));
}

// The strip and the title belong to different windows, so their boxes are compared in stage
// coordinates, which onStage gives for both.
TEST_F(Arena, TheNewsOfHisRiseLeavesItsTitleToBeRead) {
    enter(1);
    showArenaHistoryBestWnd();
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "赵子龙登上了竞技场榜首"}});
    pass(1.5);
    auto strip = findNode(shownWindow("Broadcast"), "strip");
    // Must come before the comparison: a strip that isn't shown would overlap nothing worth
    // reading, and the test would prove nothing.
    ASSERT_TRUE(strip && strip->shown());
    EXPECT_FALSE(onStage(*strip).meets(onStage(see<Node>("title"))));
}

TEST_F(Arena, TheNewsLeavesTheResultOfAListedFightToBeRead) {
    enter(20);
    // Gives him a list of past fights, so that records/0 exists without one having been fought
    // here.
    inventArenaPast(*player);
    tap("btnRecord");
    tap("records/0/btnRecord");
    ASSERT_TRUE(until("BalanceData"));
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
    pass(0.5);
    auto strip = findNode(shownWindow("Broadcast"), "strip");
    ASSERT_TRUE(strip && strip->shown());
    EXPECT_FALSE(onStage(*strip).meets(onStage(see<Node>("result"))));
}

TEST_F(Arena, AChosenOpponentIsFoughtThoughNewOnesHaveBeenDrawn) {
    enter(40);
    tap("rivals/0/btnFight");
    tap("btnFight");
    ASSERT_TRUE(until("Embattle"));
    // Renews the list behind the open Embattle window. The fight has to go by the opponent who was
    // chosen, not by whoever stands at index 0 now. There is no expectation after it: that fight()
    // gets through is the test.
    for (int news = 0; news < 6; news++) WS_Arena_GetData_Req();
    pass(0.2);
    fight();
}

// The window still shows the former leader when another takes the first place.
TEST_F(Arena, WhoeverHasComeFirstMeanwhileIsWorshippedNext) {
    enterArena(*player, 40);
    showArenaWorshipWnd();
    pass(0.2);
    auto other = world.enter(1002, 1);
    other->data["BaseInfo"].set("Level", 80);
    conquer(*other, 70001, ELevelType::Normal);
    enterArena(*other, 1);
    int gold = player->count({Type::Gold});
    // Two taps, because the first may meet the change of leader. The gold below must have grown by
    // exactly 10000, so one of the two is paid and not both.
    for (int time = 0; time < 2; time++) tap("btnWorship");
    EXPECT_EQ(player->count({Type::Gold}), gold + 10000);
}

// The chosen rival loses his place while the player still arranges his heroes. The start must be
// refused with a word of explanation, and the way back must lead to a renewed list with no
// challenge spent.
TEST_F(Arena, WhoeverHasLostHisPlaceSinceHeWasShownCostsNoChallenge) {
    enter(40);
    tap("rivals/0/btnFight");
    tap("btnFight");
    ASSERT_TRUE(until("Embattle"));
    auto other = world.enter(1002, 1);
    other->data["BaseInfo"].set("Level", 80);
    // He takes 50 first and then trades it for 39. That pushes the rival whom the player has
    // chosen from 39 down to 50, below the player at 40.
    enterArena(*other, 50);
    enterArena(*other, 39);  // whose holder is now the fiftieth
    tap("btnFight");
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_TRUE(said().starts_with("情况有变")) << said();
    tap("close");
    ASSERT_TRUE(until("Arena"));
    EXPECT_EQ(see<Digits>("count").text, "5/5");
    // The first row offers the next place above the player, 39, which the other now holds.
    EXPECT_EQ(opponent(0), other->id());
}

TEST_F(Arena, ANewcomerIsOfferedTheWeakestFirst) {
    // From place 61 the first row must be 60, the nearest above, and its strength has to be within
    // a newcomer's reach.
    enter(61);
    EXPECT_EQ(see<Digits>("rivals/0/rank").text, "60");
    EXPECT_LT(std::stoi(see<Digits>("rivals/0/fv").text), 5000);
}

TEST_F(Arena, ALossKeepsThePlaceAndConsoles) {
    // Done before entering, so that the fight against the rival of place 3 is surely lost.
    weaken();
    enter(3);
    challenge("rivals/0/btnFight");
    ASSERT_TRUE(settlement("BalanceLose"));
    EXPECT_EQ(see<Digits>("lbAward").text, "+5");
    tap("btnReturn");
    ASSERT_TRUE(until("Arena"));
    EXPECT_EQ(rank(), 3);
}

TEST_F(Arena, ALossConsolesThoughANewLineHasBroughtTheMoneyFirst) {
    weaken();
    enter(3);
    challenge("rivals/0/btnFight");
    // Puts the consolation into the client's purse ahead of the settlement. An award worked out as
    // the money now less the money before would come to 0; it still has to read +5.
    g_GameData["Wealth"].set("Arena", 5);
    ASSERT_TRUE(settlement("BalanceLose"));
    EXPECT_EQ(see<Digits>("lbAward").text, "+5");
}

// Played by requests alone, without windows. ask() speaks for whoever player refers to, so the
// test changes sides by assigning to it.
TEST_F(Arena, ADefenderLosesHisPlaceAndReadsOfIt) {
    auto other = world.enter(1002, 1);
    other->data["BaseInfo"].set("Level", 20);
    enterArena(*other, 1);
    enterArena(*player, 2);
    ask(MSG_ID::WS_Arena_GetData_Req);
    Value order = ask(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", other->id()}})["BattleInfo"];
    // The result must carry the seed of the ordered battle and a signature, or the server refuses
    // it, as a later test shows.
    ask(MSG_ID::WS_Arena_FightResult_Req, signedResult({{"RandomSeed", order["RandomSeed"]}, {"Result", 3}}));
    player = other;
    EXPECT_EQ(ask(MSG_ID::WS_Arena_GetData_Req)["ArenaBaseInfo"]["Rank"].num(), 2);
    Value record = ask(MSG_ID::WS_Arena_RecordList_Req)["RecordList"][0];
    // Three fields joined into one comparison: the challenger's name, a Result of 0 for the lost
    // defence, and a ChangeRank of -1 for the fall from 1 to 2.
    EXPECT_EQ(record["PlayerBaseInfo"]["RoleName"].text() + record["Result"].text() + record["ChangeRank"].text(), "赵子龙0-1");
}

// Both order a fight against the same leader before either sends a result. The first wins from
// place 2, then the second from 3 against a man who is no longer the leader. A plain swap of
// places would throw the first down to 3; he must stand at 2.
TEST_F(Arena, WhoHasJustWonAPlaceFallsByOneWhenAnotherWinsItToo) {
    auto first = player, second = world.enter(1002, 1);
    second->data["BaseInfo"].set("Level", 20);
    enterArena(*first, 2);
    enterArena(*second, 3);
    // Keeps both orders open at once. The seeds are needed again in the second loop, in the same
    // order of challengers.
    Value order[2];
    for (int i = 0; auto& challenger : {first, second}) {
        player = challenger;
        Value list = ask(MSG_ID::WS_Arena_GetData_Req)["PlayerList"];
        int top = 0;
        // Finds the leader by his rank, as his position in the list isn't something to rely on.
        for (Value rival : list)
            if (Value tips = rival["PlayerFormationInfo"]["PlayerTipsInfo"]; tips["Rank"].num() == 1) top = tips["PlayerId"].num();
        order[i++] = ask(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", top}})["BattleInfo"];
    }
    for (int i = 0; auto& challenger : {first, second}) {
        player = challenger;
        Value won = ask(MSG_ID::WS_Arena_FightResult_Req, signedResult({{"RandomSeed", order[i++]["RandomSeed"]}, {"Result", 3}}));
        EXPECT_EQ(won["ArenaInfo"]["ArenaBaseInfo"]["Rank"].num(), 1);
    }
    player = first;
    EXPECT_EQ(ask(MSG_ID::WS_Arena_GetData_Req)["ArenaBaseInfo"]["Rank"].num(), 2);
}

// A sparring starts from the worship window, so it must end there and not in the arena.
TEST_F(Arena, ASparringWithALeaderIsFoughtInTheOpenAndLeadsBackToThem) {
    showArenaWorshipWnd();
    tap("leaders/2/row");
    // A leftover scene that the sparring must replace by 1.
    g_CombatSystem.combatSceneId = 8;  // of another fight before
    tap("btnChallenge");
    ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }));
    EXPECT_EQ(g_CombatSystem.combatSceneId, 1);
    // Either outcome will do. settlement() waits for a win; if it gives up, the front window must
    // be that of a defeat.
    EXPECT_TRUE(settlement("BalanceWin") || frontWindow()->name == "BalanceLose");
    tap("btnReturn");
    ASSERT_TRUE(until("ArenaWorship"));
    // Row 2 was chosen before the fight, but on return the window is back at the first place.
    EXPECT_EQ(see<Label>("rank").text, "竞技场排名：第1名");
}

// Runs the five challenges of a day twice: sweep, find nothing left, buy them back, sweep again,
// and be refused the second reset.
TEST_F(Arena, SweepsWhatIsLeftAndBuysItBackOnce) {
    player->gain({Type::Diamond, 0, 100});
    login();
    enter(20);
    tap("btnReset");
    EXPECT_EQ(said(), "请主公先把剩余挑战次数使用完,再来补满次数吧!");
    EXPECT_FALSE(see<Node>("rivals/3/weaker").visible);
    // The window hides the sign of a weaker rival in row 3, and the server must hold to the same
    // rule when asked directly.
    EXPECT_EQ(refused(MSG_ID::WS_Arena_SaoDang_Req, {{"PlayerId", opponent(3)}}), EErrorCode::ConditionNotMet);
    int diamonds = player->count({Type::Diamond});
    for (int round = 0; round < 2; round++) {
        EXPECT_EQ(see<Button>("rivals/4/btnSweep").title->text, "扫荡x5");
        tap("rivals/4/btnSweep");
        ASSERT_TRUE(until([&] { return see<Node>("btnOk").visible; }));
        EXPECT_EQ(see<Label>("lines/4/title").text, "第 5 次");
        tap("btnOk");
        tap("rivals/0/btnFight");
        EXPECT_EQ(see<Node>("btnFight").grey, Node::Yes);
        tap("btnFight");
        EXPECT_EQ(said(), "挑战次数已用完");
        tap("close");
        tap("btnReset");
        // The first time btnReset opens a question, which this confirms. The second time it just
        // says that there are no resets left, so there is nothing to confirm.
        if (round == 0) tap("right");
    }
    EXPECT_EQ(said(), "今日重置次数已用完");
    // Two rounds of five sweeps make ten, at 20 each. The diamonds below show one reset paid, at
    // 20.
    EXPECT_EQ(player->count({Type::Arena}), 200);
    EXPECT_EQ(player->count({Type::Diamond}), diamonds - 20);
    EXPECT_EQ(refused(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", opponent(0)}}), EErrorCode::NotEnoughCount);
}

// Whoever taps quickly to close the news goes on tapping the Arena beneath it. The sweep button
// lies right there, and such taps mustn't set it off.
TEST_F(Arena, SomeTapsThatCloseTheNewsOfHisRiseSweepNothing) {
    enter(20);
    pass(1);
    // Taken before the news opens, while the button can still be found in the front window.
    Box sweep = onStage(see<Node>("rivals/4/btnSweep"));
    showArenaHistoryBestWnd();
    pass(1.5);
    // The pause sits in the loop's step, so there are 0.3 seconds after each tap. One closes the
    // news and the rest land where the button is; the count of 5/5 shows that nothing was swept.
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap({sweep.x + sweep.width / 2, sweep.y + sweep.height / 2});
    EXPECT_EQ(frontWindow()->name, "Arena");
    EXPECT_EQ(see<Digits>("count").text, "5/5");
}

TEST_F(Arena, AnOfferedResetGoesWithTheMorningThatFillsHisChallenges) {
    enter(20);
    pass(0.5);
    // Uses up the five challenges, since with some left btnReset would refuse instead of asking.
    tap("rivals/4/btnSweep");
    ASSERT_TRUE(until([&] { return see<Node>("btnOk").visible; }));
    goBack();  // by the key, which does what its only button does
    pass(0.5);
    tap("btnReset");
    EXPECT_EQ(frontWindow()->name, "MessageBox");
    // One day in milliseconds. The request after it brings the refilled count, and the open
    // question has to go by itself, since nobody answers it.
    moveClock(86400'000);
    WS_Arena_GetData_Req();
    pass(1.5);
    EXPECT_EQ(frontWindow()->name, "Arena");
}

TEST_F(Arena, OpponentsSpeakInTurnAndThePlayerDeclares) {
    enter(20);
    // Long enough for the first rival to be speaking. The loop then looks three times, a second
    // apart, to see that he goes on and that the second stays silent.
    pass(16);
    for (int second = 0; second < 3; second++, pass(1))
        EXPECT_TRUE(see<Node>("rivals/0/bubble").visible && !see<Node>("rivals/1/bubble").visible) << second;
    // A long text for whoever speaks next, so that the bubble is at its largest when its size is
    // checked.
    for (Value rival : kArenaHandler->PlayerList) rival.set("Signature", "天下英雄唯使君与操耳，本初之徒不足数也，谁敢与我决一死战？");
    pass(15);
    EXPECT_TRUE(!see<Node>("rivals/0/bubble").visible && see<Node>("rivals/1/bubble").visible);
    // The bubble's y plus half the height of its plate is its edge, which must stay within the
    // rival's own node.
    EXPECT_LE(see<Node>("rivals/1/bubble").y + see<Image>("rivals/1/plate").height / 2, see<Node>("rivals/1").height);  // whole
    tap("btnDeclare");
    tap("btnSend");
    EXPECT_EQ(said(), "请输入战斗宣言");
    // Puts the text straight into the edit box instead of typing it.
    see<EditBox>("edit").show("来战");
    tap("btnSend");
    EXPECT_EQ(kArenaHandler->ArenaBaseInfo["Signature"].text(), "来战");
    EXPECT_EQ(said(), "宣言已发布");
}

TEST_F(Arena, TheFirstIsWorshippedOnceADayAndPlacesArePaidEachMorning) {
    enterArena(*player, 2);
    showArenaWorshipWnd();
    pass(0.5);
    EXPECT_EQ(see<ItemStrip>("heroes").filled().size(), 5u);
    // Remembered before the player adds his own, so that the label can be compared with one more
    // than this.
    int others = kRankHandler->getArenaRankData(1)["LikeCount"].num();
    EXPECT_GT(others, 0);  // of the people
    tap("btnWorship");
    closeAwards();
    EXPECT_EQ(see<Label>("likes").text, fmt::format("今日已被膜拜{}次", others + 1));
    tap("btnWorship");
    EXPECT_EQ(said(), "今日膜拜次数已达上限！");
    // Row 1 is the second place, the player's own, where there is neither worship nor a challenge
    // to offer.
    tap("leaders/1/row");
    EXPECT_FALSE(see<Node>("worship").visible || see<Node>("btnChallenge").visible);  // he himself
    EXPECT_EQ(see<ItemStrip>("heroes").filled().size(), 1u);

    // The whole mail list as text. Searching it for the title is enough to tell whether such a
    // letter has come.
    auto letters = [&] { return ask(MSG_ID::WS_Mail_GetList_Req).json(); };
    EXPECT_EQ(letters().find("竞技场每日奖励"), std::string::npos);
    // A day later the worship must be open again, with LikeState back at 0, and the reward for his
    // place must have arrived, which wasn't there before.
    moveClock(86400'000);
    EXPECT_EQ(ask(MSG_ID::WS_Arena_GetData_Req)["ArenaBaseInfo"]["LikeState"].num(), 0);
    EXPECT_NE(letters().find("竞技场每日奖励"), std::string::npos);
}

// A result counts once, for the seed that was ordered and with a valid signature. refused() gives
// the error code, or 0 when the request was accepted.
TEST_F(Arena, TakesNoResultThatItHasNotOrdered) {
    enter(20);
    int seed = ask(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", opponent(0)}})["BattleInfo"]["RandomSeed"].num();
    EXPECT_TRUE(refused(MSG_ID::WS_Arena_FightResult_Req, {{"RandomSeed", seed}, {"Result", 3}, {"Sign", "0"}}));
    // Signed correctly but for another seed, so that it's the seed and not the signature that
    // fails.
    EXPECT_TRUE(refused(MSG_ID::WS_Arena_FightResult_Req, signedResult({{"RandomSeed", seed + 1}, {"Result", 3}})));
    // Accepted, and with that the order is used up: the next line sends the same seed once more
    // and must be refused.
    EXPECT_FALSE(refused(MSG_ID::WS_Arena_FightResult_Req, signedResult({{"RandomSeed", seed}, {"Result", 1}})));
    EXPECT_TRUE(refused(MSG_ID::WS_Arena_FightResult_Req, signedResult({{"RandomSeed", seed}, {"Result", 2}})));
    EXPECT_EQ(refused(MSG_ID::WS_Arena_FightStart_Req, {{"PlayerId", player->id()}}), EErrorCode::InvalidId);
}

// Needs no server: the old and new places are put straight into the handler. The number starts at
// 1000, has reached 500 after 2.4 seconds, and the window closes itself within the next 1.5.
TEST_F(Game, ARiseCountsDownToTheNewPlace) {
    kArenaHandler->oldRank = 1000;
    kArenaHandler->updateArenaBaseInfoData({{"Rank", 500}});
    showArenaRankUp();
    EXPECT_EQ(see<Digits>("rank").text, "1000");
    pass(2.4);
    EXPECT_EQ(see<Digits>("rank").text, "500");
    pass(1.5);
    EXPECT_FALSE(frontWindow());
    // With old and new place alike there is no rise to show, so no window may open.
    kArenaHandler->oldRank = 500;
    showArenaRankUp();
    EXPECT_FALSE(frontWindow());
}

// ---- Rankings

TEST_F(Arena, RankingsShowEveryTabAndAskAgainOnlyWhenOld) {
    enterArena(*player, 9);
    login();
    WS_Rank_Arena_Req(true);
    pass(0.3);
    EXPECT_FALSE(isRankListShown());
    WS_Rank_Arena_Req();
    ASSERT_TRUE(until("RankList"));
    // The first row is the player's own, at place 9. The next one begins with place 4, as the
    // leaders have nodes of their own, such as top1.
    EXPECT_EQ(see<Digits>("players/0/place/number").text, "9");
    EXPECT_EQ(see<Digits>("players/1/place/number").text, "4");
    tap("players/0/row");
    ASSERT_TRUE(until("RankTip"));
    EXPECT_EQ(see<Label>("name").text, "赵子龙");
    frontWindow()->hide();

    tap("tab3");
    tap("top1/touch");
    ASSERT_TRUE(until("RankTipSingle"));
    EXPECT_FALSE(see<Node>("btnDetail").visible);
    frontWindow()->hide();
    // Tab 4 comes last on purpose: the check after the loop reads its first row.
    for (int tab : {5, 6, 7, 4}) {
        tap("tab" + std::to_string(tab));
        EXPECT_GT(see<Rows>("scores").count(), 10) << tab;
    }
    EXPECT_EQ(see<Label>("scores/0/name").text, "赵子龙");
    tap("tab8");
    EXPECT_GT(std::stod(see<Digits>("legions/0/fv").text), std::stod(see<Digits>("legions/1/fv").text));
    // Tab 7 was opened a moment ago, so showing it again must send nothing. After 11 seconds the
    // data counts as old, and tab 4 costs exactly one more request.
    size_t asked = wire->sent.size();
    tap("tab7");
    EXPECT_EQ(wire->sent.size(), asked);
    moveClock(11'000);
    tap("tab4");
    EXPECT_EQ(wire->sent.size(), asked + 1);
}

TEST_F(Arena, ARivalsBestHeroIsSeenInHisEquipment) {
    showRankListWnd(ERankTab::HeroBestFV);
    tap("top2/touch");
    ASSERT_TRUE(until("RankTipSingle"));
    EXPECT_EQ(see<ItemStrip>("equips").filled().size(), 6u);
    EXPECT_FALSE(see<Node>("unarmed").visible);
}

TEST_F(Arena, ItsRankingIsAskedForWhereverTheRankingsWereOpened) {
    // Opened on another tab, so the arena's ranking hasn't been asked for by its usual entrance.
    // Tapping its tab must fetch it all the same.
    showRankListWnd(ERankTab::Pata);
    tap("tab1");
    EXPECT_GT(see<Rows>("players").count(), 10);
}

TEST_F(Arena, NobodyIsSaidToBeMissingBeforeTheServerHasAnswered) {
    WS_ActivityOpenSer_GetData_Req();
    ASSERT_TRUE(until("OsRank"));
    // Holds the answers back, so that three windows in turn are seen while they still wait. An
    // empty list then means not known yet, and none of them may say that there is nobody.
    late = true;
    auto isSaid = [&] { return see<Node>("none").visible; };
    tap("tabs/1/tab");
    EXPECT_FALSE(isSaid());
    showRankListWnd(ERankTab::Legion);
    EXPECT_FALSE(isSaid());
    showArenaRecordWnd();
    EXPECT_FALSE(isSaid());
    late = false;
    pass(0.5);
    EXPECT_TRUE(isSaid());  // that he hasn't fought yet
}

// Looks at the opening contest twice, at its start and six days later, when the level category has
// been settled and the other one checked hasn't.
TEST_F(Arena, TheContestHidesLevelsAtFirstAndPaysWhatItSettles) {
    WS_ActivityOpenSer_GetData_Req();
    ASSERT_TRUE(until("OsRank"));
    EXPECT_FALSE(kOsRankHandler->canShowArenaInfo());
    tap("tabs/1/tab");
    EXPECT_EQ(see<Label>("valueHeading").text, "等级");
    EXPECT_TRUE(see<Button>("list/0/row").selected);
    EXPECT_EQ(see<Rows>("list").count(), 51);
    EXPECT_EQ(see<Image>("list/0/medal").path, "image/common/1st.png");

    moveClock(6 * 86400'000LL);
    pass(1.5);  // it finds a category overdue, and asks
    tap("tabs/1/tab");
    EXPECT_TRUE(see<Node>("tabs/1/settled").visible && !see<Node>("tabs/0/settled").visible);
    EXPECT_EQ(see<Rows>("list").count(), 50);
    EXPECT_TRUE(kOsRankHandler->canShowArenaInfo());
    // The player leads the levels, so the settlement must have sent him the letter for the first
    // place.
    EXPECT_NE(ask(MSG_ID::WS_Mail_GetList_Req).json().find("个人等级榜上位列第1名"), std::string::npos);
}

// Two people on one server. asks() lets either of them speak without exchanging player, which
// ask() would require.
struct Rivals : Arena {
    Rivals() {
        // other is declared last but is already there: members are initialised before the
        // constructor's body runs.
        other->data["BaseInfo"].set("RoleName", "马孟起");
        asks(*other);
    }
    static void asks(Player& one, MSG_ID request = MSG_ID::WS_Common_HeartBeat_Req, const Value& fields = Value::record()) {
        one.hear(request, fields);
    }
    // Counts letters that contain the text. A letter that stands for several counts as many as its
    // Letters field says, and one without that field counts as 1, hence the max.
    static int letters(Player& one, std::string_view about) {
        int count = 0;
        for (Value letter : one.list("Mails"))
            if (letter.json().find(about) != std::string::npos) count += std::max(letter["Letters"].num(), 1);  // alike ones come as one
        return count;
    }
    // The 64-bit hours keep the product whole: in an int, the milliseconds would overflow from 597
    // hours on.
    void skipHours(int64_t hours) { moveClock(hours * 3600'000); }
    Ref<Player> other = world.enter(1002, 1);
};

TEST_F(Rivals, EveryMorningPaysTheArenaAlsoThoseWhoAreAway) {
    enterArena(*player, 1);
    // Three mornings pass in one leap, and then the other player alone speaks. The absent one must
    // still have three letters, one for each day.
    skipHours(3 * 24);
    asks(*other);
    EXPECT_EQ(letters(*player, "竞技场位列第1名"), 3);
    asks(*player);
    // His own return mustn't pay the same mornings again, so there are still three.
    EXPECT_EQ(letters(*player, "竞技场每日奖励"), 3);
}

TEST_F(Rivals, WhatIsDoneAfterACategorysEndDoesNotCount) {
    for (Player* one : {player.get(), other.get()}) one->gain({Type::Diamond, 0, 50000});
    // Goes to within an hour of the category's end. The division cuts to whole hours: with 100000
    // seconds left it skips 27 hours and leaves 2800 seconds, so the first purchase still counts.
    skipHours(
        (int64_t(
             ask(MSG_ID::WS_ActivityOpenSer_GetData_Req)["ActivityOp"]["RankActList"].find("RankType", ERankType::Consume)["EndTm"].real() -
             serverTime()) /
         3600));
    asks(*other, MSG_ID::WS_Common_BuyHorn_Req, {{"Count", 2000}});
    // Less than an hour was left, so two hours surely pass the end. The player then spends twice
    // as much as the other, but too late.
    skipHours(2);
    asks(*player, MSG_ID::WS_Common_BuyHorn_Req, {{"Count", 4000}});
    Value list = ask(MSG_ID::WS_ActivityOpenSer_GetRank_Req, {{"RankType", ERankType::Consume}})["RankList"];
    EXPECT_EQ(list[0]["PlayerBaseInfo"]["PlayerId"].num(), other->id());
    EXPECT_EQ(letters(*other, "个人消费"), 1);
    EXPECT_EQ(letters(*player, "个人消费"), 0);
}

// Both reach the highest level, 30 hours apart. Each speaks right after his change so that the
// server notes the time, which ExtraValue gives back in seconds.
TEST_F(Rivals, OfEqualsHeWhoWasThereFirstStandsHigher) {
    double first = serverTime();
    for (Player* one : {other.get(), player.get()}) {
        one->data["BaseInfo"].set("Level", MAX_ROLE_LEVEL);
        asks(*one);
        skipHours(30);
    }
    Value list = ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::Level}})["RankList"];
    EXPECT_EQ(list[0]["PlayerBaseInfo"]["PlayerId"].num(), other->id());
    EXPECT_NEAR(list[0]["RankInfo"]["ExtraValue"].real(), first, 1);
    EXPECT_NEAR(list[1]["RankInfo"]["ExtraValue"].real(), first + 30 * 3600, 1);
}

TEST_F(Rivals, WhoeverHasComeAsFarAsHisLevelAllowsFindsHigherOnesAhead) {
    // How far someone of level 40 can have come. Someone much higher should have come farther, so
    // he may not lead in these rankings.
    constexpr int level = 40, chapter = 16, layer = 48;  // the next chapter opens at level 42
    player->data["BaseInfo"].set("Level", level);
    conquer(*player, qoForceSetTable.getLastLevelId(chapter), ELevelType::Normal);
    climbTower(*player, layer);
    // Counts those above level 45. If there are 12 of them, his rank by levels won or by tower
    // must be 13 or lower down.
    int higher = 0;
    for (Value entry : ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::Level}})["RankList"])
        higher += entry["RankInfo"]["RankValue"].num() > level + 5;
    for (int type : {ERankType::GameLevel, ERankType::PataLevel})
        EXPECT_GT(ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", type}})["SelfRankInfo"]["Rank"].num(), higher) << type;
}

// Looks at the level ranking on four days. Whoever has a new level must have reached it since the
// last look; an earlier time would contradict the list shown the day before.
TEST_F(Rivals, NobodyHadYesterdayWhatHeReachedToday) {
    std::map<int, int> known;
    double lastLook = ask(MSG_ID::WS_ActivityOpenSer_GetData_Req)["ActivityOp"]["EndTm"].real() - 7 * 86400;  // the server's first hour
    int risen = 0;
    for (int day = 0; day < 4; day++, skipHours(24)) {
        for (Value entry : ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::Level}})["RankList"]) {
            int level = entry["RankInfo"]["RankValue"].num();
            // exchange stores the new level and returns the one known so far. Somebody not seen
            // before has 0 there, so he counts as changed.
            if (std::exchange(known[entry["PlayerBaseInfo"]["PlayerId"].num()], level) == level) continue;
            EXPECT_GE(entry["RankInfo"]["ExtraValue"].real(), lastLook) << day << " " << entry.json();
            // Changes on the first day are just first sightings. Those after it are counted, so
            // that the test can't pass with a ranking that stands still.
            risen += day > 0;
        }
        lastLook = serverTime();
    }
    EXPECT_GT(risen, 0);
}

TEST_F(Arena, AListedFightKeepsItsReport) {
    enterArena(*player, 20);
    inventArenaPast(*player);
    player->data.remove("BattleRecords");  // as after ten fights of other modes
    Value records = ask(MSG_ID::WS_Arena_RecordList_Req)["RecordList"];
    ASSERT_EQ(records.size(), 5);
    // The report fetched by a record's UUID must name the same opponent as the record itself.
    for (Value record : records)
        EXPECT_EQ(ask(MSG_ID::WS_Common_RecordInfo_Req, {{"UUID", record["UUID"]}})["ResultInfo"]["EnemyBaseInfo"]["PlayerId"],
                  record["PlayerBaseInfo"]["PlayerId"]);
}

TEST(RankTables, PayByBrackets) {
    struct {
        int type, place, count;
    } cases[] = {{ERankType::Consume, 3, 150}, {ERankType::Consume, 6, 80}, {ERankType::Consume, 50, 10}, {ERankType::Legion, 12, 500}};
    // The cases list the type first, but the function takes the place first.
    for (auto& c : cases) EXPECT_EQ(qoOpenSerTable.getAwardByRank(c.place, c.type).at(0).count, c.count) << c.place;
    // Place 0, which is no place, and a category without awards both give an empty list.
    EXPECT_TRUE(qoOpenSerTable.getAwardByRank(0, ERankType::FV).empty() && qoOpenSerTable.getAwardByRank(1, ERankType::Bgz).empty());
    EXPECT_EQ(qoActSgWuShuangAwardTable.getAwardByRank(50).size(), 3u);
    EXPECT_EQ(qoActSgWuShuangAwardTable.getAwardByRank(1000).size(), 4u);
}

// The fifty values fall by 100 a place, from 9900 for the first to 5000 for the last. So the
// leader is 100 ahead of the second, a strength of 9350 lacks 50 to the sixth's 9400, and 4000
// lacks 1000 to enter the list.
TEST_F(Game, TheRaceTellsHowFarTheNextPlaceIs) {
    Value list = Value::list();
    for (int rank = 1; rank <= 50; rank++)
        list.add({{"PlayerBaseInfo", {{"RoleName", "吕布"}}}, {"RankInfo", {{"Rank", rank}, {"RankValue", 10000 - 100 * rank}}}});
    struct {
        int rank, best;
        const char* told;
    } cases[] = {{1, 9900, "请主公小心，吕布在今日再提升100战力就会超过你！"},
                 {10, 9350, "距第6名就差50战力，就差一点了！"},
                 {0, 4000, "超过98%昨日数据，再提升1000战力可以入榜"}};
    showMainLvbuWnd();
    for (auto& c : cases) {
        g_GameData.set("Formation", {{"BestFV", c.best}});
        // Whoever isn't ranked gets an empty value for SelfRankInfo, not a rank of 0.
        answer(MSG_ID::WS_Rank_Comm_Ack, {{"RankList", list}, {"SelfRankInfo", c.rank ? Value{{"Rank", c.rank}} : Value()}});
        pass(0.1);
        EXPECT_EQ(plainText(see<Rich>("description").shown), c.told);
    }
}

// Walks down the whole tree below the node. Labels that end in a colon are taken for attribute
// names and, without the colon, must be among those that getItemPropStr gives; other nodes are
// just passed through.
static void expectKnownAttributes(const Node& node) {
    std::set<std::string> known;
    for (int type = EAttrType::Force; type <= EAttrType::Block; type++) known.insert(getItemPropStr(type));
    for (auto& child : node.children()) {
        auto* label = dynamic_cast<Label*>(child.get());
        if (label && label->text.ends_with(":")) EXPECT_TRUE(known.contains(label->text.substr(0, label->text.size() - 1))) << label->text;
        expectKnownAttributes(*child);
    }
}

TEST_F(Game, AHerosTipCallsHisAttributesAsAllWindowsDo) {
    showRankTipSingleWnd({{"HeroBaseInfo", {{"TemplateId", 2009}}}});
    expectKnownAttributes(*frontWindow());
}

TEST_F(Game, AHerosTipShowsHisServantsUntilTheyCouldBeRead) {
    showRankTipSingleWnd(Value::parse(
        R"({"HeroBaseInfo":{"TemplateId":2009},"Factor":10,"HeroAttr":[[5,1,111],[7,1,995]],"PartnerInfo":{"PartnerList":[0,1001,0]},
        "EquipList":[{"EEquipType":3,"Equip":{"TemplateId":1010201}},{"EEquipType":1,"Equip":{"TemplateId":1010101}}]})"));
    // The attributes come multiplied by the Factor: 995 / 10 is 99.5, which is shown rounded as
    // 100.
    EXPECT_EQ(see<Label>("attackName").text + see<Digits>("attack").text, "法攻:100");
    // The equipment goes by its EEquipType, not by its order: the piece of type 1 comes second in
    // the list but belongs in item1.
    EXPECT_EQ(see<qoItem>("equips/item1").icon->path, qoIconHelper::getItemIconPath(1010101));
    see<Button>("btnServant").down();
    // PartnerList has 0 where there is no servant, so of [0,1001,0] just the middle one is shown.
    EXPECT_TRUE(see<Node>("servant2").shown() && !see<Node>("servant1").shown() && !see<Node>("noServant").shown());
    // Letting go at once must not hide them at once: they are still there after one second and
    // gone after two.
    see<Button>("btnServant").up();  // a quick tap
    pass(1);
    EXPECT_TRUE(see<Node>("servants").visible);
    pass(1);
    EXPECT_FALSE(see<Node>("servants").visible);

    see<Button>("btnServant").down();
    // Leaves that delay running while the window is hidden and opened for another hero, who must
    // not inherit the servants on view.
    see<Button>("btnServant").up();
    frontWindow()->hide();
    showRankTipSingleWnd({{"HeroBaseInfo", {{"TemplateId", 1001}}}});
    EXPECT_FALSE(see<Node>("servants").visible);  // those weren't his
}
