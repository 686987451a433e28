// The mine war: points at home, and raids on other servers.
#include "engine/Rich.h"
#include "features/battle/view/combatWindow.h"
#include "features/minewar/minewar.h"
#include "features/minewar/msg_MineCross.h"
#include "features/minewar/qoMineCrossHandler.h"
#include "rules/minewar/qoMineTables.h"
#include "server/host/areas.h"
#include "server/people/people.h"
#include "server/versus/cross.h"
#include "support/fought.h"

using Type = ECommonAwardType;

// Puts a player into a peopled world at local noon, inside the raid hours, with helpers that
// arrange who holds which point and tap through the map. Point ids count from one; the lists
// behind them count from zero.
struct MineWar : Fought {
    static constexpr int market = 8, farm = 2, capital = 13;
    MineWar() {
        waitUntil(12);
        ask(MSG_ID::WS_MineWar_ServerList_Req);  // the maps are peopled
    }
    // Moves forward to the next time the server's local clock shows this hour. The added day keeps
    // the sum from going negative: from 13:00 to 12:00 it is 43200 + 86400 - 46800 = 82800
    // seconds, 23 hours. At the very hour nothing moves.
    void waitUntil(int hour) { wait((hour * 3600 + 86400 - (int64_t(serverTime()) + serverZone()) % 86400) % 86400); }
    // Takes seconds, while moveClock takes milliseconds. The client's time is set after the
    // server's has moved, or its countdowns would still reckon from the old moment.
    void wait(int64_t seconds) {
        moveClock(seconds * 1000);
        kTimeHandler->setServerTime(serverTime());
    }
    Value slots(int area, int point) { return sharedByAll("MineWar")[area]["Points"][point - 1]["Slots"]; }
    // Works on the stored list itself. It is emptied first, so a count of 0 leaves the point free,
    // and whoever stood there, the player too, is gone. The new occupants get consecutive ids and
    // no other field, hence no protection time.
    void seat(int area, int point, int count) {  // people who stand nowhere else there
        while (slots(area, point).size()) slots(area, point).remove(0);
        for (int i = 0; i < count; i++) slots(area, point).add({{"Id", firstPerson + i}});
    }
    void open() {
        showMineCrossScene();
        ASSERT_TRUE(until("MineCrossScene"));
        pass(0.6);
    }
    void tapPoint(int id) { tap("point" + std::to_string(id) + "/touch"); }
    void winAndReturn() {
        ASSERT_TRUE(settlement("BalanceWin")) << said();
        tap("btnReturn");
        ASSERT_TRUE(until("MineCrossScene"));
    }
    bool enabled(int slot) { return see<Button>("slots/" + std::to_string(slot - 1) + "/fight").enabled; }
};

TEST(MineTables, RaidsHaveTheirHours) {
    for (auto [time, open] :
         {std::pair("11:59:59", false), {"12:00:00", true}, {"14:00:00", true}, {"14:00:01", false}, {"21:30:00", true}})
        EXPECT_EQ(isRaidTime(time), open) << time;
}

// Two people hold slots 1 and 2, so slot 3 is the free one he may take; 4 stays shut while 3 is
// empty. Taking it costs an action point though nobody is fought.
TEST_F(MineWar, APointIsOccupiedInOrderAndYields) {
    seat(1, market, 2);
    open();
    EXPECT_EQ(see<Node>("btnMine").grey, Node::Yes);
    tap("btnMine");
    EXPECT_EQ(said(), "啥家庭啊,有地么?没地别点我!");
    tapPoint(market);
    EXPECT_TRUE(enabled(1) && enabled(3));
    EXPECT_FALSE(enabled(4));
    tap("slots/2/fight");
    tap("right");
    EXPECT_EQ(text("slots/2/name"), "赵子龙");
    EXPECT_FALSE(enabled(1) || enabled(4));
    tap("close");
    EXPECT_EQ(text("actions"), "行动力:9/10");

    wait(40 * 60);
    pass(1.1);
    EXPECT_FALSE(see<Node>("point8/harvest").visible);
    // The test of the ousted occupant pays 1000 gold for 360 seconds. At that rate 40 minutes
    // bring about 6700, too little for the bubble, and 6 hours and 40 minutes would bring over
    // 66000, yet 50000 are paid: the store is full after five hours.
    wait(6 * 3600);
    pass(1.1);
    int gold = player->count({Type::Gold});
    tapPoint(market);
    EXPECT_EQ(player->count({Type::Gold}), gold + 50000);
    closeAwards();
    EXPECT_FALSE(see<Node>("point8/harvest").visible);
    EXPECT_EQ(text("actions"), "行动力:10/10");
}

TEST_F(MineWar, WhoIsTooYoungForRaidsReadsWhenTheyOpen) {
    player->data["BaseInfo"].set("Level", 59);
    login();
    open();
    EXPECT_EQ(text("hint"), "60级开放跨服挑战");
    EXPECT_EQ(see<Node>("btnServer").grey, Node::Yes);
    EXPECT_EQ(see<Node>("hint").grey, Node::No);
}

TEST_F(MineWar, TheBubbleCollectsWhereverItBobs) {
    open();
    // Time runs on between the turns, so the taps meet the bubble at different heights. Each turn
    // settles him six hours back to fill the store again, and the new data must reach the client
    // before the tap.
    for (int turn = 0; turn < 6; turn++) {
        settleAtMine(*player, market, serverTime() - 6 * 3600);
        WS_MineWar_GetData_Req();
        pass(0.4);
        int gold = player->count({Type::Gold});
        tap("point8/harvest");
        ASSERT_EQ(player->count({Type::Gold}), gold + 50000) << turn;
        closeAwards();
    }
}

// Challenges the second of four occupants, and the winner gets exactly that place. Taking it makes
// him leave the market, which pays out what it had stored.
TEST_F(MineWar, AnOccupantIsOustedAndTheOldPointPaidOut) {
    seat(1, capital, 4);
    settleAtMine(*player, market, serverTime() - 360);
    int gold = player->count({Type::Gold});
    open();
    tapPoint(capital);
    tap("slots/1/fight");
    EXPECT_EQ(g_CombatSystem.combatSceneId, qoMinenodeTable[capital].sceneId);
    winAndReturn();
    EXPECT_EQ(slots(1, capital)[1]["Id"].num(), player->id());
    EXPECT_FALSE(slots(1, market).find("Id", player->id()));
    // 360 seconds are worth 1000 gold. The way to the victory takes time too, and the tolerance of
    // 30 gold allows about 11 seconds for it.
    EXPECT_NEAR(player->count({Type::Gold}), gold + 1000, 30);
    EXPECT_EQ(player->doneToday("MineWar"), 1);
    EXPECT_EQ(player->done("MineWarCross"), 0);

    seat(1, market, 1);
    tapPoint(market);
    EXPECT_EQ(see<Node>("slots/0/fight").grey, Node::Yes);      // it could only refuse,
    EXPECT_EQ(see<Node>("slots/1/fight").grey, Node::AsAbove);  // but whoever fights nobody needn't wait
    tap("slots/0/fight");
    EXPECT_TRUE(said().ends_with("后可继续挑战")) << said();
}

// Plays both sides by requests, without a window. The holder collects after 700 seconds, so hardly
// anything is stored when he is beaten, and his letter must end with the loss instead of going on
// about a sum.
TEST_F(MineWar, TheLoserOfAnEmptyStoreIsPromisedNothing) {
    auto holder = world.enter(1002, 1);
    settleAtMine(*holder, capital, serverTime());
    wait(700);
    holder->hear(MSG_ID::WS_MineWar_CollectRes_Req, {{"PointId", capital}});
    Value order = ask(MSG_ID::WS_MineWar_FightStart_Req, {{"PointId", capital}, {"PlayerId", holder->id()}})["BattleInfo"];
    ask(MSG_ID::WS_MineWar_FightResult_Req, signedResult({{"RandomSeed", order["RandomSeed"]}, {"Result", 3}}));
    Value letter = holder->list("Mails").find("Title", "据点失守");
    EXPECT_EQ(plainText(letter["Content"].text()), "主公的皇城已被" + player->data["BaseInfo"]["RoleName"].text() + "夺取。");
}

// The road's data is asked for first so that the week's slots exist; then one of them is given the
// wanted task. Starting the fight is enough to count, as no result is sent.
TEST_F(MineWar, AFightAtHomeCountsForTheWeeksTask) {
    constexpr int fourFights = 57, itsSlot = 4;
    ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req);
    player->data["KingRoad"]["Week"]["Slots"][itsSlot].set("TaskId", fourFights);
    seat(1, capital, 1);
    ask(MSG_ID::WS_MineWar_FightStart_Req, {{"PointId", capital}, {"PlayerId", slots(1, capital)[0]["Id"]}});
    Value tasks = ask(MSG_ID::WS_KingRoad_GetBaseInfo_Req)["KingRoadWeekTaskInfo"]["WeekTaskList"];
    EXPECT_EQ(tasks[itsSlot]["CompleteCount"].num(), 1);
}

TEST_F(MineWar, WhoRunsAwayIsToldToWaitToo) {
    seat(1, capital, 2);
    open();
    tapPoint(capital);
    tap("slots/0/fight");
    ASSERT_TRUE(g_CombatSystem.isFighting());
    leaveCombat();
    ASSERT_TRUE(until("MineCrossScene"));
    pass(0.6);
    tapPoint(capital);
    tap("slots/1/fight");
    EXPECT_TRUE(said().ends_with("后可继续挑战")) << said();
}

TEST_F(MineWar, AFightForAPointThatHasChangedIsLeft) {
    seat(1, capital, 1);
    open();
    tapPoint(capital);
    tap("slots/0/fight");
    ASSERT_TRUE(g_CombatSystem.isFighting());
    // The refusal is fed to the client in the middle of the fight, as if the server had just sent
    // it. The client has to drop the fight and return to the map by itself.
    g_WsMsgHandler->receive(server::frame(MSG_ID::ErrorCode_Ack, {{"RetCode", EErrorCode::MineWarPointDataChanged}}));
    EXPECT_TRUE(until("MineCrossScene"));
    EXPECT_EQ(said(), "矿点数据变动");
}

TEST_F(MineWar, APointThatWasRuinedSinceHeLookedHasChanged) {
    seat(1, capital, 1);
    open();
    tapPoint(capital);
    sharedByAll("MineWar")[1]["Points"][capital - 1].set("BreakRepairTm", serverTime() + 600);
    tap("slots/0/fight");
    EXPECT_EQ(said(), "矿点数据变动");
}

TEST_F(MineWar, APointThatIsRuinedWhileHeLooksAtItClosesAndSaysWhy) {
    seat(1, farm, 0);
    open();
    tapPoint(farm);
    tap("slots/0/fight");
    ASSERT_TRUE(until("MessageBox"));
    // Taking a free point asks first, so two windows stand over the map when it is ruined, and
    // both must close. Whole minutes are told: 601 leaves a second for the news to arrive while
    // ten minutes are still full.
    sharedByAll("MineWar")[1]["Points"][farm - 1].set("BreakRepairTm", serverTime() + 601);
    WS_MineWar_GetData_Req();
    pass(1.5);
    EXPECT_EQ(frontWindow()->name, "MineCrossScene");
    EXPECT_EQ(said(), "该处已被摧毁,10分钟后修复");
}

TEST_F(MineWar, WhoeverVanishesDuringAFightHasLostIt) {
    seat(1, capital, 1);
    open();
    tapPoint(capital);
    tap("slots/0/fight");
    ASSERT_TRUE(g_CombatSystem.isFighting());
    // The occupant disappears between the start and the result. The victory still gives the player
    // the place, and the action point stays spent.
    seat(1, capital, 0);
    winAndReturn();
    EXPECT_EQ(slots(1, capital)[0]["Id"].num(), player->id());
    EXPECT_EQ(text("actions"), "行动力:9/10");

    seat(2, farm, 1);
    // The fight at home has set a waiting time that would refuse the raid, so it is removed on the
    // server and the client fetches the change.
    player->own("MineWar").remove("NextAttackTm");
    WS_MineWar_GetData_Req();
    int diamonds = player->count({Type::Diamond});
    tap("btnServer");
    tap("servers/1/row");
    tapPoint(farm);
    tap("btnDestroy");
    tap("btnSecretly");
    ASSERT_TRUE(g_CombatSystem.isFighting()) << said();
    seat(2, farm, 0);
    winAndReturn();
    EXPECT_EQ(player->count({Type::Diamond}), diamonds + 20);
}

// hear() returns the frames the server sends back. A second login without a completed loading
// stands for a line that broke, and its frames include the start of the fight once more.
// Completing the loading marks a new client, which has no fight to resume.
TEST_F(MineWar, AnAttackIsToldAgainAfterALostLineButNotToANewClient) {
    auto load = [&] { player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record()); };
    auto isToldAgain = [&] {
        auto frames = player->hear(MSG_ID::WS_Login_Game_Req, Value::record());
        return std::ranges::any_of(frames, [](auto& frame) {
            return Value::parse(frame)["Header"]["MsgID"].num() == int(MSG_ID::WS_MineWar_FightStart_Ack);
        });
    };
    load();
    seat(1, capital, 1);
    player->hear(MSG_ID::WS_MineWar_FightStart_Req, {{"PointId", capital}, {"PlayerId", slots(1, capital)[0]["Id"]}});
    EXPECT_TRUE(isToldAgain());
    load();
    EXPECT_FALSE(isToldAgain());
}

TEST_F(MineWar, AMapGoesOnAlikeWhoeverLooksAtIt) {
    constexpr int Abroad = 2, Mornings = 8;
    // Has the foreign map built anew and notes who holds its places at each look. Removing the map
    // and setting world.chance back to 1 give both runs the same beginning, so the looker's days,
    // 0 or 300, must make no difference.
    auto holdersAfter = [&](int daysOfTheLooker) {
        std::string holders;
        sharedOn(1, "People").set("Played", daysOfTheLooker);
        sharedByAll("MineWar").remove(std::to_string(Abroad));
        world.chance = 1;
        for (int look = 0; look < 2 * Mornings; look++) {
            Answer::all()[MSG_ID::WS_MineWar_CrossServerData_Req](*player, {{"ServerId", Abroad}});
            for (auto& point : qoMinenodeTable)
                for (Value slot : slots(Abroad, point.id)) holders += slot["Id"].text() + " ";
            // Waits 4 hours after an even look and 20 after an odd one, so two looks make a day
            // and 16 looks cover eight mornings. The second run thus starts at the same time of
            // day as the first.
            wait(look % 2 ? 20 * 3600 : 4 * 3600);
        }
        return holders;
    };
    EXPECT_EQ(holdersAfter(0), holdersAfter(300));
}

TEST_F(MineWar, ARaidDestroysAnOuterPoint) {
    seat(2, farm, 2);
    seat(2, market, 1);
    seat(2, 4, 1);
    open();
    tap("btnServer");
    tap("servers/1/row");
    EXPECT_EQ(said(), "占领地块后才能进入其他服务器");
    tap("close");
    tap("close");
    settleAtMine(*player, capital, serverTime());
    open();
    tap("btnServer");
    EXPECT_EQ(see<Node>("servers/5/row").grey, Node::Yes);
    EXPECT_NE(see<Node>("servers/1/row").grey, Node::Yes);
    tap("servers/5/row");
    EXPECT_EQ(said(), "该服务器过于贫瘠,无法进入");
    tap("servers/1/row");
    EXPECT_EQ(text("server"), "虎牢关");
    tapPoint(market);
    EXPECT_EQ(said(), "先摧毁最外圈全部据点才可攻打此据点");

    int diamonds = player->count({Type::Diamond});
    tapPoint(farm);
    tap("btnDestroy");
    tap("btnSecretly");
    winAndReturn();
    EXPECT_EQ(player->count({Type::Diamond}), diamonds + 20);
    // The raided server's log names nobody because he came secretly; the log at home, read further
    // down, names him.
    EXPECT_EQ(plainText(sharedByAll("MineWar")[2]["Log"][0]["Log"].text()), "一支来历不明的人马摧毁了农田");
    EXPECT_EQ(player->done("MineWarCross"), 1);
    tapPoint(farm);
    EXPECT_EQ(said(), "该处已被摧毁,19分钟后修复");
    wait(20 * 60);
    pass(1.1);
    EXPECT_FALSE(see<Node>("point2/repair").visible);

    EXPECT_NE(see<Node>("btnMine").grey, Node::Yes);
    tap("btnMine");
    EXPECT_TRUE(kMineCrossHandler->isAtHome());
    tap("btnLog");
    std::string lines;  // raiders may have come meanwhile
    for (auto* line : {"lines/0/text", "lines/1/text", "lines/2/text"}) lines += plainText(see<Rich>(line).shown) + "\n";
    EXPECT_NE(lines.find("赵子龙摧毁了2区的农田"), lines.npos) << lines;
}

TEST_F(MineWar, ALogIsCalledEmptyOnlyOnceItIsKnown) {
    open();
    sharedByAll("MineWar")[1].remove("Log");
    late = true;
    tap("btnLog");
    EXPECT_FALSE(see<Node>("nothing").visible);
    late = false;
    pass(1);
    EXPECT_TRUE(see<Node>("nothing").visible);
}

TEST_F(MineWar, AServerIsShownWithItsMapOnly) {
    settleAtMine(*player, capital, serverTime());
    open();
    tap("btnServer");
    late = true;
    tap("servers/1/row");
    // The held-back request gets an empty answer, and raising answered to the number of requests
    // sent keeps the real one from following when late is switched off.
    answerNothing();
    answered = wire->sent.size();
    late = false;
    EXPECT_TRUE(kMineCrossHandler->isAtHome());
    tap("servers/1/row");
    EXPECT_FALSE(kMineCrossHandler->isAtHome());
}

TEST_F(MineWar, AServerCanBeRaidedAsSoonAsItsProtectionEnds) {
    settleAtMine(*player, farm, serverTime());
    // A ruined capital protects its whole server until it is repaired, here for 100 seconds.
    sharedByAll("MineWar")[2]["Points"][capital - 1].set("BreakRepairTm", serverTime() + 100);
    open();
    tap("btnServer");
    tap("servers/1/row");
    EXPECT_EQ(said(), "该服务器保护中,无法进入");
    wait(101);
    pass(1.1);
    tap("servers/1/row");
    EXPECT_FALSE(kMineCrossHandler->isAtHome());
}

TEST_F(MineWar, WhoeverLosesHisPointWhileHeLooksAtItSeesIt) {
    settleAtMine(*player, capital, serverTime());
    open();
    tapPoint(capital);
    tap("btnOutput");
    ASSERT_TRUE(until("MineCrossResOut"));
    // Seating someone else takes the player off the point while two windows about it are open. The
    // one for the output must close; the one beneath stays, without the button for his own output.
    seat(1, capital, 1);
    WS_MineWar_GetData_Req();
    pass(1.5);
    ASSERT_EQ(frontWindow()->name, "MineCrossNodeInfo");
    EXPECT_FALSE(see<Node>("btnOutput").visible);
}

TEST_F(MineWar, WhoeverSeldomFightsDoesNotOvertakeEverybodyInTheEnd) {
    constexpr int Days = 60;
    for (int day = 0; day < Days; day++) {
        moveClock(86400'000);
        ask(MSG_ID::WS_Common_HeartBeat_Req);
    }
    player->own("MineWar").set("Score", 8 * Days);
    EXPECT_GT(ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::MineWarScore}})["SelfRankInfo"]["Rank"].num(), 1);
}

TEST_F(MineWar, TheServerKeepsTheRulesOfRaids) {
    auto raid = [&](int area, int point) {
        return refused(MSG_ID::WS_MineWar_CrossServerFightStart_Req, {{"ServerId", area}, {"PointId", point}});
    };
    seat(2, farm, 1);
    seat(2, market, 1);
    EXPECT_EQ(raid(2, farm), EErrorCode::ConditionNotMet);
    settleAtMine(*player, capital, serverTime());
    for (auto [area, point] : {std::pair(1, farm), {6, farm}}) EXPECT_EQ(raid(area, point), EErrorCode::ConditionNotMet) << area;
    EXPECT_EQ(raid(2, market), EErrorCode::MineWarPointDataChanged);
    EXPECT_EQ(raid(areaCount + 1, farm), EErrorCode::InvalidId);
    // 15:00 lies between the raid hours. At 16:00 they have begun again: the raid is then refused
    // for missing action points and no longer for the hour.
    waitUntil(15);
    EXPECT_EQ(raid(2, farm), EErrorCode::NotOpen);
    waitUntil(16);
    ask(MSG_ID::WS_MineWar_ServerList_Req);  // the people have moved meanwhile
    seat(2, farm, 1);
    settleAtMine(*player, capital, serverTime());
    player->own("MineWar").set("AttackNum", 0);
    player->own("MineWar").set("AttackRecoverTm", serverTime() + 60);
    EXPECT_EQ(raid(2, farm), EErrorCode::NotEnoughCount);
    player->gain({Type::Diamond, 0, 20});
    for (int i = 1; i <= 2; i++) EXPECT_EQ(ask(MSG_ID::WS_MineWar_BuyCount_Req)["AttackNum"].num(), i);
    EXPECT_EQ(raid(2, farm), 0);
}

TEST_F(MineWar, ThePeopleChallengeAndRaid) {
    weaken();
    bool ousted = false, ruined = false, shielded = false;
    // Looks up to 288 times, a quarter of an hour apart, which makes three days, and stops once
    // all three things have been seen. Whenever he has lost his point he is settled again, or
    // there would be nothing left to take from him.
    for (int look = 0; look < 3 * 96 && !(ousted && ruined && shielded); look++) {
        Value own = ask(MSG_ID::WS_MineWar_GetData_Req)["MineWarBaseInfo"];
        ruined |= own["IsDestroy"].flag();
        if (!own["OccupyPointId"].flag()) {
            ousted |= player->data.json().find("据点失守") != std::string::npos;
            settleAtMine(*player, farm, serverTime());
        }
        for (auto& point : qoMinenodeTable)
            for (Value slot : slots(1, point.id))
                shielded |= slot["Id"].num() != player->id() && slot["OccupyProtectTm"].real() > serverTime();
        wait(15 * 60);
    }
    EXPECT_TRUE(ousted);
    EXPECT_TRUE(ruined);
    EXPECT_TRUE(shielded);
}

TEST_F(MineWar, ARaidNamesTheAltarsThatBlessIt) {
    for (auto& point : qoMinenodeTable) seat(2, point.id, 1);
    settleAtMine(*player, capital, serverTime());
    Value order = ask(MSG_ID::WS_MineWar_CrossServerFightStart_Req, {{"ServerId", 2}, {"PointId", farm}})["BattleInfo"];
    EXPECT_EQ(order["EnemyFormation"][0]["BattleAttrList"].find("BattleAttrType", 4)["AttrList"].size(), 5);
}

TEST_F(MineWar, AnActionPointThatHasComeBackCanBeSpent) {
    seat(1, farm, 0);
    player->own("MineWar").set("AttackNum", 0);
    player->own("MineWar").set("AttackRecoverTm", serverTime() + 60);
    open();
    EXPECT_EQ(text("actions"), "行动力:0/10");
    wait(61);
    // Nothing refreshes the client between the wait and this tap, so opening the point has to
    // bring the recovered action point into its data.
    tapPoint(farm);
    EXPECT_EQ(kMineCrossHandler->baseInfo()["AttackNum"].num(), 1);
}
