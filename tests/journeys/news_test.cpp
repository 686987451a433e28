// What changes behind a player's back reaches his screen, and what he then taps is what he sees.
#include "base/clock.h"
#include "client/online/messages.h"
#include "client/player/qoSelf.h"
#include "client/player/serverTimes.h"
#include "client/ui/Scene.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "features/battle/qoCombatSystem.h"
#include "features/chat/msg_Chat.h"
#include "features/chat/qoChatHandler.h"
#include "features/cross/cross.h"
#include "features/cross/qoCrossServerHandler.h"
#include "features/gmactivity/msg_ActivityGm.h"
#include "features/gmactivity/qoGmActivityHandler.h"
#include "features/legion/msg_Legion.h"
#include "features/legion/qoLegionHandler.h"
#include "features/lineup/lineup.h"
#include "features/minewar/qoMineCrossHandler.h"
#include "features/session/sync.h"
#include "features/worldmap/qoWorldHandler.h"
#include "rules/maze/grid.h"
#include "server/host/Answer.h"
#include "server/host/calendar.h"
#include "server/legion/legionHall.h"
#include "server/social/friends.h"
#include "support/Shaken.h"
#include <algorithm>
#include <gtest/gtest.h>

using M = MSG_ID;

// Changes things on the server by the clock, by another account or by an answer that goes astray,
// and checks that the client comes to agree. Tests of data end with differences(), which must find
// nothing between the two sides; tests of windows compare front(). Where something is paid for,
// asked tells what the client sent, repeats included, while dealings shows that a repeat was not
// carried out twice. befall() has to come before the step whose request it is to strike.
struct News : testing::Test, Shaken {
    long count(MSG_ID request) const { return std::ranges::count(asked, request); }
    // The product is made in 64 bits: thirty days are 43,200 minutes or 2,592,000,000
    // milliseconds, more than a 32-bit int holds.
    void wait(int minutes) {
        moveClock(minutes * int64_t(60'000));
        pass(3);
    }
};

TEST_F(News, NoneIsNoTraffic) {
    // Visits the features first, so that what they load on opening isn't taken for traffic at
    // rest.
    for (auto* link : {"@shop", "@arena", "@world", "@maze", "@minecross", "@legion"}) {
        follow(link);
        ASSERT_TRUE(findCity());
    }
    settle();
    asked.clear();
    pass(20);
    // gtest builds the message only when the check fails, so asked[0] is not read from an empty
    // list.
    EXPECT_EQ(asked.size(), 0u) << nameOf(asked[0]);
}

TEST_F(News, ComesWithTheClock) {  // the war's calendar, the boss's hours, a blessing's end, the week's end
    // A blessing is taken first, so that there is one to run out during the leaps below.
    ASSERT_TRUE(follow("@legion bless bless right"));
    ASSERT_TRUE(findCity());
    // The leaps grow from half an hour to thirty days and add up to a little over 36 days.
    // Comparing after each one tells which boundary was missed.
    for (int minutes : {30, 30, 30, 30, 8 * 60, 20 * 60, 5 * 24 * 60, 30 * 24 * 60}) {
        wait(minutes);
        EXPECT_EQ(differences(), "") << minutes;
    }
    EXPECT_EQ(front(), "Main");
}

TEST_F(News, TheCityTellsWhatWaitsInTheVillageBeforeHeGoesThere) {
    for (ECSType mode : {ECSType::Maze, ECSType::Minecross, ECSType::Crossserver}) seenToday(mode);  // before he left the game
    pass(2);
    // The village hasn't been opened yet, so its button in the city must know from data that came
    // without that window.
    EXPECT_TRUE(findNode(frontWindow(), "Kuafu/notify")->visible);
    ASSERT_TRUE(follow("Kuafu"));
    EXPECT_TRUE(findNode(frontWindow(), "mazeDot")->visible);
}

TEST_F(News, ComesWithAVipLevel) {
    transact([&] { player->gain({ECommonAwardType::VipExp, 0, 1'000'000}); });
    settle();
    EXPECT_EQ(differences(), "");
}

TEST_F(News, ComesWithAHeroFromOneActivityWhomAnotherCounts) {
    constexpr int ZhouYu = 3008, HisPrice = 3;
    wait(20 * 24 * 60);
    int act = 0;
    transact([&] {
        // Looks for the run that offers this hero, gives it the score to pay with and keeps its
        // id. If none is running, act stays 0 and the check for the hero fails below.
        for (auto& run : server::running(*playerOf(player->id()), "LimitTimeHero")) {
            if (run.record()["TemplateId"].num() != ZhouYu) continue;
            run.kept.set("Score", 500);
            act = run.id;
        }
    });
    pass(3);
    WS_ActivityGm_LimitTimeScore_Req(act, HisPrice);
    settle();
    EXPECT_TRUE(player->hero(ZhouYu));
    // The hero came from one activity; those that count heroes must have followed too.
    EXPECT_EQ(differences(), "");
}

TEST_F(News, TheMorningBringsOthersToTheOpenMine) {
    constexpr int Point = 12;
    // Joins the ids in the order of the slots, so two results are equal only if the same people
    // sit in the same places.
    auto holders = [](const Value& slots) {
        std::string all;
        for (Value slot : slots["IndexList"]) all += slot["PlayerBaseInfo"]["PlayerId"].text() + " ";
        return all;
    };
    // Asks the server directly, past the client, whose own copy is what is being tested.
    auto truth = [&] {
        Value answer = Value::parse(player->hear(M::WS_MineWar_GetPointData_Req, {{"PointId", Point}}).at(0))["Msg"]["RetData"];
        return holders(answer["MineWarPointTipsInfo"]);
    };
    ASSERT_TRUE(follow("@minecross point12/touch"));
    std::string before = truth();
    turnDay();
    pass(4);
    // If the morning had brought nobody new, the next check would prove nothing.
    EXPECT_NE(truth(), before);
    EXPECT_EQ(holders(kMineCrossHandler->mineWarCurReqPointdata), truth());
}

TEST_F(News, HeroesFollowALegionThatIsLeft) {
    ASSERT_TRUE(follow("@legion bless bless right"));
    ASSERT_TRUE(findCity());
    int blessed = g_GameData["HeroList"][0]["HeroBaseInfo"]["FV"].num();
    // The list must be there before a member can be picked from it.
    WS_Legion_GetMembers_Req();
    pass(0.5);
    // He hands the office to the member in row 1 before he quits, so the legion isn't left by its
    // leader.
    WS_LegionManage_OfficeSet_Req(
        kLegionHandler->legionMemberDetail["MemberList"][1]["PlayerBaseInfo"]["PlayerId"].whole(), ELegionOffice::Leader);
    WS_Legion_Quit_Req();
    settle();
    ASSERT_FALSE(g_Self->hasLegion());
    // The blessing belonged to the legion, so the first hero must be weaker without it.
    EXPECT_LT(g_GameData["HeroList"][0]["HeroBaseInfo"]["FV"].num(), blessed);
    EXPECT_EQ(differences(), "");
}

TEST_F(News, WaitsWhileTheLineIsDown) {
    auto other = world.enter(1002, 1);
    cut();
    transact([&] {
        other->data["BaseInfo"].set("VipLevel", 10);
        other->data["BaseInfo"].set("Level", 30);
        player->list("PaidOrders").add(16480);
    });
    other->hear(M::WS_Chat_Send_Req, {{"ChatType", EChatType::EPrivate}, {"TargetId", player->id()}, {"ChatMsg", "别来无恙"}});
    int diamonds = g_GameData["Wealth"]["Diamond"].num();
    // Nothing else stands between cut() and the checks, so settle() has to bring the line back as
    // well as all that was missed.
    settle();
    // The order paid for while he was away is claimed once, neither forgotten nor repeated.
    EXPECT_EQ(count(M::WS_Vip_SuccessOrder_Req), 1);
    EXPECT_GT(g_GameData["Wealth"]["Diamond"].num(), diamonds);
    EXPECT_NE(kChatHandler->getPrivateChatData(other->id()).json().find("别来无恙"), std::string::npos);
}

TEST_F(News, BringsTheTalkThatWasMissedAndNoLineTwice) {
    auto other = world.enter(1002, 1);
    auto say = [&](const char* text) {
        moveClock(20'000);
        other->hear(M::WS_Chat_Send_Req, {{"ChatType", EChatType::EWorld}, {"ChatMsg", text}});
        pass(0.5);
    };
    transact([&] {
        for (auto [field, value] : {std::pair("VipLevel", 10), {"Level", 30}}) playerOf(other->id())->data["BaseInfo"].set(field, value);
    });
    ASSERT_TRUE(follow("@chat"));
    say("先到一步");
    sayInChat(EChatType::EWorld, "自家的话");
    pass(0.5);
    cut();
    // Said while the line is down, so it can reach him only with what is fetched afterwards. That
    // must not bring the two earlier lines a second time.
    say("来晚一步");
    settle();
    std::string heard;
    Value lines = kChatHandler->getChatDatasByType(EChatType::EWorld);
    // The channel may hold the talk of others, so only these two are gathered. The joined text
    // checks order and repeats at once.
    for (Value line : lines)
        if (line["SenderId"].num() == other->id() || line["SenderId"].num() == player->id()) heard += line["ChatMsg"].text() + " ";
    EXPECT_EQ(heard, "先到一步 自家的话 来晚一步 ");
    EXPECT_EQ(dynamic_cast<Rows&>(*findNode(frontWindow(), "lines")).count(), lines.size());
}

TEST_F(News, RedrawsTheOpenWindow) {
    ASSERT_TRUE(follow("@god_levelup"));
    transact([&] { playerOf(player->id())->own("GodInfo").set("Level", 31); });
    pass(3);
    EXPECT_EQ(dynamic_cast<Digits&>(*findNode(frontWindow(), "level")).text, "31");

    showTeamForce();
    pass(1);
    // He must not be resting beforehand, or the last check would pass without any news.
    ASSERT_FALSE(findNode(frontWindow(), "players/0/rest")->visible);
    transact([&] {
        Value resting = playerOf(player->id())->today("TeamHire")["List"];
        // All his friends are set to rest, so it doesn't matter which of them stands in the first
        // row.
        for (int friendId : friendsOf(*player)) resting.add(friendId);
    });
    pass(3);
    EXPECT_TRUE(findNode(frontWindow(), "players/0/rest")->visible);
}

TEST_F(News, AnEnemyWhomHeMeetsAsTheLineBreaksIsFoughtAfterAll) {
    ASSERT_TRUE(follow("@maze village1 right btnMyP"));
    transact([&] {
        Value raid = playerOf(player->id())->own("Maze")["Raid"];
        MazeGrid maze(raid["Map"]);
        // Every road that touches the entry becomes a fight, whichever he takes; the place and
        // state of the cell are kept.
        for (auto& cell : maze)
            if (cell.isRoad() && cell.at.touches(mazeEntry)) cell = {cell.at, EMazeEventType::NpcFight, 6001, cell.state};
        // The grid was built from the list, so the changed cells have to be written back to the
        // raid.
        raid.set("Map", maze.list());
    });
    befall(M::WS_Maze_MapMove_Req, LostAnswer);
    // Tries road1 to road3 and settles on road4 if none of them is shown; follow() then decides
    // whether it can be taken.
    int way = 1;
    while (way < 4 && !findNode(frontWindow(), "road" + std::to_string(way))->shown()) way++;
    ASSERT_TRUE(follow("road" + std::to_string(way)));
    ASSERT_TRUE(hasBefallen());
    settle();
    EXPECT_TRUE(findCity());
    EXPECT_EQ(count(M::WS_Maze_NpcFightResult_Req), 1);
    EXPECT_EQ(differences(), "");
}

TEST_F(News, AFightThatHasCostSomethingIsFoughtOnceWhereverTheLineBreaks) {
    // Each row has the start that loses its answer, the way that leads to it, and the result that
    // must follow. Whatever a start costs is spent by then, so the fight has to be made good.
    const std::tuple<M, const char*, M> fights[] = {
        {M::WS_Arena_FightStart_Req, "@arena btnFight btnFight btnFight", M::WS_Arena_FightResult_Req},
        {M::WS_MineWar_FightStart_Req, "@minecross point13/touch fight", M::WS_MineWar_FightResult_Req},
        {M::WS_Bgz_FightStart_Req, "@bgz hole1/casket btnFight btnFight", M::WS_Bgz_FightResult_Req},
        {M::WS_LegionDispute_FightStart_Req, "@legion dispute fight", M::WS_LegionDispute_FightResult_Req},
        {M::WS_LegionBoss_StartFight_Req, "@legion boss fight fight btnFight", M::WS_LegionBoss_FightResult_Req},
        {M::WS_WorldBoss_StartFight_Req, "@world_boss btnFight btnCommon Embattle:btnFight", M::WS_WorldBoss_FightResult_Req},
        {M::WS_ForKing_FightStart_Req, "@forking fight", M::WS_ForKing_FightResult_Req},
        {M::WS_FriendsBoss_FightStart_Req, "@friendboss open fight btnFight", M::WS_FriendsBoss_FightResult_Req},
        {M::WS_CrossServer_CombatFightStart_Req, "@kuafuzhan btnAppoint candidates/0/fight right",
         M::WS_CrossServer_CombatFightResult_Req}};
    for (auto [start, way, result] : fights) {
        befall(start, LostAnswer);
        ASSERT_TRUE(follow(way)) << way;
        for (int second = 0; second < 6 && !count(start); second++) pass(1);  // some search first
        ASSERT_TRUE(hasBefallen()) << way;
        settle();
        EXPECT_TRUE(findCity()) << way;
        // The line is cut again after the fight is settled, to see that a second return neither
        // starts it anew nor sends its result twice.
        cut();
        settle();
        EXPECT_EQ(front(), "Main") << way;
        // asked isn't cleared between the rounds, but no two rows share a kind of result, so one
        // is right in each.
        EXPECT_EQ(count(result), 1) << way;
        EXPECT_EQ(differences(), "") << way;
    }
}

TEST_F(News, ALoadingThatWasCutOffIsMadeUpFor) {
    // Leaves the client as if it had been cut off halfway: four blocks are missing on its side,
    // and the server's Session record goes too, so the return can't build on it.
    for (auto* block : {"ActivityAct", "ActivityOs", "ActivityGm", "ActivityOp"}) g_GameData.remove(block);
    transact([&] { playerOf(player->id())->data.remove("Session"); });
    cut();
    settle();
    EXPECT_EQ(differences(), "");
}

TEST_F(News, ARefusalHasItsFeatureFetchedAgain) {
    // Only the client's copy is falsified, so no news comes from the server to mend it. The
    // refusal of another request of the same feature must be the occasion to fetch it again.
    g_GameData["ActivityAct"]["DailySign"].set("SignCount", 20);
    send(M::WS_ActivityAct_CrazyAnswerGetAward_Req);
    pass(0.5);
    EXPECT_EQ(differences(), "");
}

TEST_F(News, OpensNoWindowThatWasAskedForInVain) {
    befall(M::WS_LegionWar_GetDetail_Req, Refused);
    ASSERT_TRUE(follow("btnLegionWar/button"));
    ASSERT_TRUE(hasBefallen());
    std::string before = front();
    // Names the very request that was refused. What is fetched on this notice must not open the
    // window he had asked for in vain.
    WS_SyncData_Ntf({{"SyncId", M::WS_LegionWar_GetDetail_Req}});
    pass(1);
    EXPECT_EQ(front(), before);
}

// ---- Taps

TEST_F(News, AConfirmationGoesWithItsOffer) {
    ASSERT_TRUE(follow("@shop buy"));
    ASSERT_EQ(front(), "ShopBuyConfirm");
    // The offer he was about to confirm ends with the day, so the confirmation closes and the shop
    // beneath it stays.
    turnDay();
    pass(3);
    transact([&] { playerOf(player->id())->data["Shop1"]["ItemList"][0].set("Count", 77); });  // chance may have drawn the same
    pass(3);
    EXPECT_EQ(front(), "Shop");
}

TEST_F(News, OnlyWhatStandsThereIsBoughtFromShelvesThatAreBeingRefilled) {
    // The answer to the refill is held back while he already taps on. The confirmation must show
    // goods the server really has, and one touch must make one purchase.
    befall(M::WS_Shop_Refresh_Req, Late);
    ASSERT_TRUE(follow("@shop btnRefresh right buy"));
    EXPECT_EQ(differences(), "");
    touch("btnBuy");
    settle();
    EXPECT_EQ(dealings[M::WS_Shop_Buy_Req], 1);
    EXPECT_EQ(front(), "Shop");
}

TEST_F(News, AQuestionGoesWithItsPrice) {
    ASSERT_TRUE(follow("@shop btnRefresh right btnRefresh"));
    ASSERT_EQ(front(), "MessageBox");
    // The price he was asked about belonged to the old day, so the question goes and the shop
    // remains.
    turnDay();
    settle();
    EXPECT_EQ(front(), "Shop");

    ASSERT_TRUE(follow("@legion bless blessings/0/bless"));
    ASSERT_EQ(front(), "MessageBox");
    transact([&] {  // another member is quicker
        OnServer his(player->server());
        Legion legion = legionOf(player->id());
        // Another member takes the blessing of row 0, the one the open question is about. Its type
        // is read from the client's list, so both mean the same.
        bless(legion, legion.members()[1], kLegionHandler->legionDetail["LegionBless"][0]["AttrType"].num());
    });
    pass(3);
    EXPECT_EQ(front(), "LegionBless");
}

TEST_F(News, AQuestionGoesWithItsOccasion) {
    // The boss's end is a time of day, the other three are stamps. All four are functions, because
    // the loop moves the clock and a number taken beforehand would be stale.
    auto boss = [] { return kWorldHandler->bossSchedule().end - kWorldHandler->bossSchedule().timeOfDay(kTimeHandler->getServerTime()); };
    auto activity = [] { return int(secondsUntil(gmBaseInfo(gmRecords("LimitTimeForce")[0])["ActEndTm"])); };
    auto throne = [] { return int(secondsUntil(g_GameData["CrossServerForKingBaseInfo"]["FightEndTm"])); };
    auto season = [] { return int(secondsUntil(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["EndTm"])); };
    for (auto& [way, end] : std::initializer_list<std::pair<const char*, Function<int()>>>{
             {"@world_boss btnAdd", boss},
             {"btnLimitForce/button add", activity},
             {"@forking add", throne},
             {"@kuafuzhan btnAdd", season}}) {
        // Stops a minute short of the end: with 3600 seconds left the clock moves 3540. The
        // question has to be reached within that minute; the 62 seconds below then carry it past
        // the end.
        moveClock((end() - 60) * 1000LL);
        settle();
        ASSERT_TRUE(findCity());
        ASSERT_TRUE(follow(way)) << way;
        ASSERT_EQ(front(), "MessageBox") << way;
        moveClock(62'000);
        settle();
        EXPECT_NE(front(), "MessageBox") << way;
        EXPECT_TRUE(findCity()) << way;
    }
}

TEST_F(News, TheNewDayCanBeSignedOnTheOpenPage) {
    ASSERT_TRUE(follow("@sign days/0/sign"));
    settle();
    while (front() != "Activity") frontWindow()->hide(false);
    // The page stays open over midnight, and the second day must become signable there without its
    // being opened again.
    turnDay();
    pass(3);
    EXPECT_TRUE(touch("days/1/sign"));
    EXPECT_EQ(dealings[M::WS_ActivityAct_DailySign_Req], 2);
}

TEST_F(News, BothTurnsOfTheWheelCountWhenTheFirstCameLate) {
    befall(M::WS_ActivityGm_CrossTurntable_Req, Late);
    ASSERT_TRUE(follow("btnCrossTurntable/button ten"));
    pass(11);
    if (front().starts_with("Award")) frontWindow()->hide(false);  // what the first one has brought
    ASSERT_TRUE(touch("ten"));
    settle();
    // Two taps, two turns: the second must not be taken for a repeat of the late first, nor a
    // repeat be counted as a third.
    ASSERT_EQ(dealings[M::WS_ActivityGm_CrossTurntable_Req], 2);
    EXPECT_EQ(differences(), "");
}

TEST_F(News, ACardThatIsBoughtOverItsPageCanBeClaimedThere) {
    constexpr int MonthCard = 20001;
    ASSERT_TRUE(follow("btnWelfare/button 5/open"));
    // The payment arrives while the page is open. Once whatever came up over it is hidden, the
    // card must be claimable without another visit.
    transact([&] { playerOf(player->id())->list("PaidOrders").add(MonthCard); });
    settle();
    while (front() != "Activity") frontWindow()->hide(false);
    EXPECT_TRUE(touch("cards/0/btnGet"));
    EXPECT_EQ(dealings[M::WS_ActivityAct_VipCardAward_Req], 1);
}

TEST_F(News, ASearchThatAsksTwiceTakesOneMatch) {
    auto matches = [] { return kCrossServerHandler->counts()["MatchNum"].num(); };
    int before = matches();
    befall(M::WS_CrossServer_MatchFightStart_Req, Late);
    ASSERT_TRUE(follow("@kuafuzhan btnRandom"));
    // Long enough for the client to give up waiting and ask again, as the count of two confirms.
    pass(11);
    ASSERT_EQ(count(M::WS_CrossServer_MatchFightStart_Req), 2);
    settle();
    // Both requests belong to one search, so only one match is taken from his number.
    EXPECT_EQ(matches(), before - 1);
}

// ---- Ways back

TEST_F(News, ASweepEndsWithItsDay) {
    ASSERT_TRUE(follow("@pata btnSweep"));
    ASSERT_EQ(front(), "PataSaoDangAward");
    // The sweep belonged to the old day; its window goes and the tower's own is in front again.
    turnDay();
    pass(3);
    EXPECT_EQ(front(), "Pata");
}

TEST_F(News, AnInvaderWhoHasGoneHoldsNobody) {
    ASSERT_TRUE(follow("@world node47/btn btnFight"));
    ASSERT_EQ(front(), "Embattle");
    // Sent past the client, which therefore still shows the invader when he taps to fight.
    player->hear(M::WS_WorldSpe_HCGiveUp_Req, {{"NodeId", 47}});
    // The fight can't begin any more, yet the formation must still let itself be closed.
    ASSERT_TRUE(follow("btnFight close"));
    EXPECT_EQ(front(), "World");
}

TEST_F(News, ABattleThatIsLeftLeadsBackToItsOwnLobby) {
    // An arena battle is entered and left first, so that a way back remembered from there would
    // show.
    ASSERT_TRUE(follow("@arena btnFight btnFight Embattle:close"));
    ASSERT_TRUE(findCity());
    // Even with the result refused, leaving must lead to the lobby this fight began from.
    befall(M::WS_ActivityGm_ForceFightResult_Req, Refused);
    ASSERT_TRUE(follow("btnLimitForce/button fight GmTimeForceTeam:fight right Combat:btnPause btnExit"));
    pass(3);
    EXPECT_EQ(front(), "GmTimeForceFight");
    EXPECT_EQ(differences(), "");
}

TEST_F(News, AFightThatCameLateCostsOnceAndIsSettled) {
    befall(M::WS_GameLevel_FightStart_Req, Late);
    // He taps twice because the first answer is late. Both taps are sent, but the start is dealt
    // with once.
    ASSERT_TRUE(follow("@normalSweep btnAttack Embattle:btnFight Embattle:btnFight"));
    ASSERT_EQ(count(M::WS_GameLevel_FightStart_Req), 2);
    settle();
    EXPECT_EQ(dealings[M::WS_GameLevel_FightStart_Req], 1);
    // The battle did run to its end, and the server's word on it has arrived.
    EXPECT_TRUE(g_CombatSystem.balanceAckData);
}
