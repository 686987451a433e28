// The war of all servers: from the first match to the ladder, and the hall of its leaders.
#include "client/ui/named.h"
#include "engine/Rich.h"
#include "features/cross/cross.h"
#include "features/cross/msg_CrossServer.h"
#include "features/cross/qoCrossServerHandler.h"
#include "rules/cross/qoCrossServerTables.h"
#include "rules/hero/fashion.h"
#include "rules/office/qoOfficeTable.h"
#include "server/people/people.h"
#include "support/fought.h"
#include <algorithm>
#include <set>

using Type = ECommonAwardType;
using Phase = ECrossServerFightType;

// Fixture for the season's tests. The player's record on the server side (player->data) and the
// client's copy (g_GameData, kCrossServerHandler) live side by side, so a test writes to the first
// and calls load() before it looks at the second. The constructor has already loaded once when a
// test body begins.
struct CrossWar : Fought {
    CrossWar() { load(); }
    // Logs in anew, asks for the CrossServer data and lets a moment pass for the answers. Whatever
    // a test changes in the server's record is seen by the client only after such a round.
    void load() {
        login();
        WS_CrossServer_GetData_Req();
        pass(0.1);
    }
    // The Value handed back still refers to the player's own record: stand() writes through it and
    // later calls of own() read what was written.
    Value own() { return player->data["CrossServer"]; }
    // Puts the player at a grade with everything that must agree with it. The office follows from
    // the grade, so grade 10 holds office 1010 and grade 52 holds 1052. It ends with load(), so
    // fields set afterwards need another load() to reach the client.
    void stand(int grade, int score, Phase phase) {
        own().set("DanGrading", grade);
        own().set("Score", score);
        own().set("FightType", phase);
        player->own("Office").set("OfficeId", 1000 + grade);
        load();
    }
    void reinforce() {  // people as strong as one hero are too many for him
        for (int id : {2014, 2002, 4001, 3001}) {
            player->gain({Type::Hero, id, 1});
            // The newcomers copy level, quality and star of the first hero, so their strength
            // follows the fixture's hero and no fixed number.
            for (auto* field : {"Level", "Quality", "Star"}) infoOf(player->hero(id)).set(field, infoOf(player->hero(firstHero))[field]);
        }
        // Runs after the gains above, so that skills of the new heroes are raised too, each to the
        // level of its own hero.
        for (Value hero : player->data["HeroList"])
            for (Value skill : hero["SkillList"]) skill.set("Level", infoOf(hero)["Level"]);
        // Twelve places, of which the first five are filled; 0 leaves a place empty.
        player->own("Formation").set("Layout", Value::list({2014, 2002, 4001, 3001, firstHero, 0, 0, 0, 0, 0, 0, 0}));
    }
    // A failed ASSERT in a helper leaves the helper only. The test is marked as failed but runs
    // on, so a first error here may draw others after it.
    void enter(std::string_view window) {
        enterCrossServer();
        ASSERT_TRUE(until(window));
    }
    // Sees a fight through on the screen: waits up to 12 for it to begin, expects the given
    // settlement, and returns to the window named in `to`. A fight that never begins prints the
    // last message, which often holds the refusal.
    void fightAndReturn(std::string_view outcome, std::string_view to) {
        ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }, 12)) << said();
        ASSERT_TRUE(settlement(outcome));
        tap("btnReturn");
        ASSERT_TRUE(until(to)) << frontWindow()->name;
    }
    // Ranks count from 1 and the list from 0, so rank 46 is read from index 45.
    int ladderHolder(int rank) { return sharedByAll("CrossServer")["Ladder"][rank - 1]["Id"].num(); }

    // Past the client: a fight that ends so
    Value decide(MSG_ID start, const Value& fields, int stars) {
        // The order carries the seed by which the server knows its fight again, so the result has
        // to bring the same one back.
        Value order = ask(start, fields)["BattleInfo"];
        // Relies on the numbering of messages: the request for a result stands two after the
        // request for its start. Inserting a message between them would send the wrong one here.
        // Stars of 0 mean a defeat, 1 to 3 a victory.
        return ask(MSG_ID(int(start) + 2), signedResult({{"RandomSeed", order["RandomSeed"]}, {"Result", stars}}));
    }
    void race(std::initializer_list<int> results) {
        // The number of the bout is read afresh each time: with two bouts on record the next is 2
        // + 1 = 3. So race() can also go on with a race that has begun.
        for (int stars : results) decide(MSG_ID::WS_CrossServer_DanRaceFightStart_Req, {{"SeqId", own()["DanRace"].size() + 1}}, stars);
    }
};

TEST(CrossTables, GradesAndPlacesHaveOfficesOfTheirName) {
    for (auto& grade : qoDanGradingTable) EXPECT_EQ(qoOfficeTable[grade.officeId].name, grade.name);
    // For the places of the ladder only the existence of the office is checked, not its name.
    for (auto& place : qoLadderTable) EXPECT_TRUE(qoOfficeTable.find(place.officeId)) << place.rank;
}

TEST(CrossTables, ASeasonPaysEachOfficeWhatTheRulesTell) {
    const std::vector told{1006, 1011, 1022, 1040, 1053, 1058};  // "and above"
    // Each office must pay as much as the nearest told one at or below it. For 1018, upper_bound
    // stops at 1022 and the step back gives 1011. Offices below 1006 have nothing before them and
    // are passed over. The list must stay sorted for this search.
    for (auto& office : qoOfficeTable)
        if (auto next = std::ranges::upper_bound(told, office.officeId); next != told.begin())
            EXPECT_EQ(office.award[0].count, qoOfficeTable[*std::prev(next)].award[0].count) << office.name;
    // The told awards must also rise strictly, or a table that pays the same everywhere would pass
    // the loop above.
    for (size_t i = 1; i < told.size(); i++) EXPECT_GT(qoOfficeTable[told[i]].award[0].count, qoOfficeTable[told[i - 1]].award[0].count);
}

TEST_F(CrossWar, AClosedGateTellsWhatOpensIt) {
    // The level is changed in the client's copy alone, since the note on the gate is drawn from
    // there.
    g_GameData["BaseInfo"].set("Level", 59);
    showCrossServerList();
    EXPECT_EQ(text("minesNote"), "玩家达到60级");
    g_GameData["BaseInfo"].set("Level", 60);
    // The window stays open and isn't shown again, so the note has to change by itself within this
    // time.
    pass(1.1);
    EXPECT_EQ(text("minesNote"), "占地屯田，远征他服");
}

// Goes the whole way on the screen: a match at 300 points brings 10, the full 310 opens the dan
// race, and its third victory raises the office from 1010 to 1011.
TEST_F(CrossWar, AMatchEarnsScoreAndLeadsToTheDanRace) {
    reinforce();
    stand(10, 300, Phase::Match);
    showCrossServerList();
    EXPECT_TRUE(see<Node>("warDot").visible);
    tap("war");
    ASSERT_TRUE(until("CSWarHall"));
    // 30 of 40 leaves ten points to earn, which is just what the one victory below brings.
    EXPECT_EQ(text("progressText"), "30/40");
    EXPECT_EQ(text("rate"), "-");
    // A scene left over from elsewhere. It must have become 1 after the match, which shows that
    // the match sets its own scene and doesn't inherit one.
    g_CombatSystem.combatSceneId = 8;  // of another fight since then
    tap("btnRandom");
    fightAndReturn("BalanceWin", "CSWarHall");
    EXPECT_EQ(g_CombatSystem.combatSceneId, 1);
    EXPECT_EQ(text("score"), "310");
    EXPECT_EQ(text("rate"), "100%");
    EXPECT_EQ(kCrossServerHandler->counts()["MatchNum"].num(), 7);

    // Two victories and a defeat leave the race open, so the fourth bout decides it and can be
    // fought on the screen. The client hears of these three only through load().
    race({3, 0, 3});
    load();
    tap("btnPromote");
    ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }, 12));
    EXPECT_EQ(g_CombatSystem.ack["SeqId"].num(), 4);
    // Counted before the return from the fight, because the award for the promotion arrives with
    // the result window.
    int diamonds = player->count({Type::Diamond});
    fightAndReturn("BalanceWin", "CSResult");
    EXPECT_EQ(text("officeBefore") + text("officeAfter"), "仆射督邮");
    // A promotion between grades has no place on the ladder to tell, so that line is hidden and
    // the ones below move up.
    EXPECT_FALSE(see<Node>("rank").visible);
    EXPECT_LT(see<Node>("officeBefore").toWorld({}).y - see<Node>("diamonds").toWorld({}).y, 80);  // the lines close ranks
    // The first time in a better office pays its bestAward on top of what he had.
    EXPECT_EQ(player->count({Type::Diamond}), diamonds + qoOfficeTable[1011].bestAward[0].count);
    EXPECT_EQ(g_GameData["OfficeBaseInfo"]["OfficeId"].num(), 1011);

    tap("close");
    tap("btnLog");
    ASSERT_TRUE(until("CSLog"));
    EXPECT_EQ(plainText(see<Rich>("lines/0/text").shown), "晋级成功，官至督邮");
}

// One victory doesn't save him: the third defeat, in the fourth bout, ends the race and takes 310
// - 25 = 285.
TEST_F(CrossWar, ALostDanRaceCostsScoreOnce) {
    stand(10, 310, Phase::DanRace);
    race({0, 3, 0, 0});
    showCSWarHallWnd();
    // The hall is already open when the data comes once more, so there are two occasions to
    // confirm the same race.
    load();
    ASSERT_TRUE(until("CSResult"));
    EXPECT_EQ(text("hint"), "扣除25点积分，请再接再厉");
    // A second confirmation would be refused, as the last line of this test shows, and the refusal
    // would be told. Silence means that it was sent once.
    EXPECT_EQ(said(), "");
    EXPECT_EQ(own()["Score"].num(), 285);
    EXPECT_EQ(refused(MSG_ID::WS_CrossServer_DanRaceConfirm_Req), EErrorCode::ConditionNotMet);
}

TEST_F(CrossWar, ADanRaceIsConfirmedOnceThoughAMatchHasComeBackMeanwhile) {
    stand(10, 310, Phase::DanRace);
    own().set("MatchNum", 5);
    // The match comes back after 60 seconds and the clock moves by 65, so it is due when the hall
    // opens with the won race still unconfirmed.
    own().set("MatchRecoverTm", serverTime() + 60);
    race({3, 3, 3});
    load();
    moveClock(65'000);
    showCSWarHallWnd();
    ASSERT_TRUE(until("CSResult"));
    EXPECT_EQ(said(), "");
}

TEST_F(CrossWar, AnAbandonedBoutOfTheDanRaceIsLost) {
    constexpr auto start = MSG_ID::WS_CrossServer_DanRaceFightStart_Req;
    // Ages the open bout by 60 seconds and leaves the clock alone, so nothing else in the world
    // grows older with it.
    auto walkAway = [this] { grow(player->own("OpenFights")["CrossDanRace"], "Tm", -60); };
    stand(10, 310, Phase::DanRace);
    std::string first = ask(start, {{"SeqId", 1}}).json();
    // The whole answer is compared, seed included: a repeated request gets the same bout and
    // neither starts a new one nor counts a defeat.
    EXPECT_EQ(ask(start, {{"SeqId", 1}}).json(), first);  // asked again at once, as over a slow line
    EXPECT_EQ(own()["DanRace"].size(), 0);

    walkAway();
    // He asks for bout 1 again, but that one has lapsed. It goes on record as lost and the answer
    // already brings bout 2.
    EXPECT_EQ(ask(start, {{"SeqId", 1}})["SeqId"].num(), 2);
    EXPECT_EQ(own()["DanRace"][0].num(), ECrossServerDanRaceState::Fail);

    enter("CSWarHall");
    // Bout 2 was handed out by the request above and never fought. Entering the hall is enough to
    // lose it, without walkAway().
    EXPECT_EQ(kCrossServerHandler->counts()["DanRaceList"][1].num(), ECrossServerDanRaceState::Fail);

    ask(start, {{"SeqId", 3}});
    walkAway();
    EXPECT_EQ(refused(start, {{"SeqId", 3}}), EErrorCode::ConditionNotMet);  // the third loss leaves no bout to fight
    enter("CSResult");
    // Three bouts, none of them fought, cost the same 25 points as a race lost in battle: 310 -
    // 25.
    EXPECT_EQ(own()["Score"].num(), 285);
    EXPECT_EQ(own()["FightCount"].num(), 3);
}

TEST_F(CrossWar, AnAppointedChallengeIsBoughtChosenAndLost) {
    weaken();
    player->data["BaseInfo"].set("VipLevel", 5);
    player->gain({Type::Diamond, 0, 50});
    // Two challenges used are all that the day gives, so the button has to refuse until one more
    // is bought.
    player->today("CrossServer").set("Combats", 2);
    stand(10, 290, Phase::Match);
    enter("CSWarHall");
    tap("btnAppoint");
    EXPECT_EQ(said(), "挑战次数已用完");
    int diamonds = player->count({Type::Diamond});
    tap("btnAdd");
    tap("right");
    // The first extra challenge costs 50, the sum that he was given above, and leaves exactly one
    // to use.
    EXPECT_EQ(player->count({Type::Diamond}), diamonds - 50);
    EXPECT_EQ(text("appointments"), "剩余次数:1");

    tap("btnAppoint");
    // The search for opponents plays first; the choice can't be tapped before it is visible.
    ASSERT_TRUE(until([&] { return see<Node>("choice").visible; }, 7));
    tap("candidates/3/fight");
    tap("right");
    fightAndReturn("BalanceLose", "CSWarHall");
    // A lost challenge costs two points: 290 - 2. The bought challenge is spent as well, so the
    // button goes dead.
    EXPECT_EQ(text("score"), "288");
    EXPECT_FALSE(see<Button>("btnAppoint").enabled);
}

TEST_F(CrossWar, WhatIsBoughtForTheDayAndNotUsedIsPaidBack) {
    player->data["BaseInfo"].set("VipLevel", 15);
    player->gain({Type::Diamond, 0, 1000});
    player->today("CrossServer").set("Combats", 1);
    stand(10, 300, Phase::Match);
    for (int i = 0; i < 5; i++) ask(MSG_ID::WS_CrossServer_CombatBuy_Req);
    // Two free and five bought, less five used, leave two unspent; for these 50 + 100 is owed.
    player->today("CrossServer").set("Combats", 5);
    EXPECT_EQ(diamondsOwedFor("王者之路"), 50 + 100);

    stand(52, 7200, Phase::LadderRace);
    // A reset is sold only when challenges have been used, hence the five climbs before it.
    player->today("CrossServer").set("Climbs", 5);
    ask(MSG_ID::WS_CrossServer_LadderNumReset_Req);
    EXPECT_EQ(diamondsOwedFor("王者之路"), 50 + 100 + 200);
    // One climb after the reset counts as having used it. Its 200 are no longer owed, while the
    // sum for the unused challenges stays.
    player->today("CrossServer").set("Climbs", 1);
    EXPECT_EQ(diamondsOwedFor("王者之路"), 50 + 100);
}

// With no match left and the next one 600 seconds away the search can't succeed, and it must end
// by itself. The request sent afterwards could be answered with a fight, but no search waits for
// it any more, so none may begin.
TEST_F(CrossWar, ASearchGivesUpAndALateAnswerStartsNothing) {
    own().set("MatchNum", 0);
    own().set("MatchRecoverTm", serverTime() + 600);
    showCSMatchWnd(ECSFightType::Match);
    EXPECT_TRUE(until([&] { return said() == "匹配失败"; }, 18));
    own().set("MatchNum", 1);
    WS_CrossServer_MatchFightStart_Req();
    pass(6);
    EXPECT_FALSE(g_CombatSystem.isFighting());
}

TEST_F(CrossWar, TheLongestNameStandsClearOfTheBadgeBesideIt) {
    // Eight characters. The name is changed on the server's side, so load() has to bring it over
    // before the window is built.
    player->data["BaseInfo"].set("RoleName", "诸葛孔明诸葛孔明");
    load();
    showCSMatchWnd(ECSFightType::Match);
    ASSERT_TRUE(until([this] { return see<Node>("pair").visible; }, 8));
    auto &name = see<Node>("sides/0/name"), &badge = see<Node>("sides/0/badge");
    // Right edge of the name against left edge of the badge, both brought to the same coordinates
    // by toWorld().
    EXPECT_LE(name.toWorld({name.width, 0}).x, badge.toWorld({}).x);
}

TEST_F(CrossWar, NoHelmetOnTheLadderCoversTheNameAboveIt) {
    stand(52, 7200, Phase::LadderRace);
    enter("CSLadder");
    auto layer = [this](const char* place) {  // later ones are painted over earlier ones
        Node& node = see<Node>(place);
        // The layer is the index among the parent's children. Two layers can be compared only
        // while all places hang under the same parent.
        return std::ranges::find(node.parent()->children(), &node, &Ref<Node>::get) - node.parent()->children().begin();
    };
    for (auto* above : {"place1", "place2", "place3"})
        for (auto* below : {"place4", "place7", "place10"}) EXPECT_GT(layer(above), layer(below)) << above << " and " << below;
}

TEST_F(CrossWar, ATapOnANameOfTheLadderMeansWhoeverBearsIt) {
    stand(52, 7200, Phase::LadderRace);
    enter("CSLadder");
    for (auto* sign : {"place2/title", "place2/name", "place5/title", "place5/name"})
        for (float part : {0.1f, 0.9f}) {
            Box written = onStage(see<Node>(sign));
            // The first six characters name the place: "place5/title" gives "place5", whose name
            // is then read. A place with two digits, such as place10, would need seven. The name
            // has to be read before the tap, as the window that opens has a "name" of its own.
            std::string bearer = text(std::string(sign, 6) + "/name");
            // Taps near the upper and the lower edge, at a tenth and at nine tenths of the height,
            // because a neighbour's area would reach in there first.
            stage.tap({written.x + written.width / 2, written.y + part * written.height});
            ASSERT_TRUE(until("CSLadderPlayer")) << sign << part;
            EXPECT_TRUE(bearer.ends_with(text("name"))) << sign << part;
            tap("close");
        }
}

TEST_F(CrossWar, TheLastGradeOpensTheLadder) {
    // The promotion from 51 leads to 1000 + 52, the very office that already stands as his best.
    own().set("HistoryBestOfficeId", 1052);
    stand(51, 7200, Phase::DanRace);
    race({3, 3, 3});
    enter("ShowLadderUp");
    // The result waits behind the celebration and comes only when that is closed.
    frontWindow()->hide();
    ASSERT_TRUE(until("CSResult"));
    tap("close");
    ASSERT_TRUE(until("CSLadder"));
    EXPECT_TRUE(see<Node>("unranked").visible);
    tap("btnReset");
    EXPECT_EQ(said(), "挑战次数满，不用重置");
    EXPECT_EQ(see<Node>("btnLeft").grey, Node::Yes);
    // Four taps lead from the first page to the fifth. The last one must change nothing, so the
    // page still reads 41-50.
    for (int turn = 0; turn < 5; turn++) tap("btnRight");
    EXPECT_EQ(text("page"), "41-50");
    EXPECT_EQ(see<Node>("btnRight").grey, Node::Yes);
    EXPECT_NE(see<Node>("btnLeft").grey, Node::Yes);
    // Ten places to a page, so place5 is rank 45 here. Whoever has no rank may challenge the last
    // five only, 46 to 50, and place6 is the first of them.
    EXPECT_FALSE(see<Node>("place5/fight").visible);

    tap("place6/fight");
    tap("right");
    fightAndReturn("BalanceWin", "CSResult");
    EXPECT_EQ(text("rankBefore") + text("rankAfter"), "无46");
    EXPECT_EQ(text("officeTitle"), "历史最佳：");
    tap("close");
    EXPECT_TRUE(see<Node>("place6/pillar").visible);
    EXPECT_EQ(see<Node>("place6/pillar").y, see<Node>("place6/stand").y);  // it rises around his feet
    EXPECT_EQ(text("challenges"), "4/5");
    // The fight just won has started the wait between two challenges, so even a higher place is
    // refused for now.
    tap("place1/fight");
    EXPECT_EQ(said(), "挑战倒计时还未结束");

    tap("place10/name");
    tap("btnDetail");
    ASSERT_TRUE(until("CSPlayer"));
    tap("close");
    // A challenge from the player's own window isn't held up by that wait. It returns straight to
    // the ladder, without a result window, and his rank stays 46 though he has beaten the holder
    // of 50.
    tap("btnChallenge");
    fightAndReturn("BalanceWin", "CSLadder");
    EXPECT_EQ(see<Digits>("rank").text, "46");
}

TEST_F(CrossWar, GainsLeaveTheMiddleToTheResultThatFollowsACelebration) {
    stand(51, 7200, Phase::DanRace);
    race({3, 3, 3});
    enter("ShowLadderUp");
    pass(1.5);
    frontWindow()->hide();
    ASSERT_TRUE(until("CSResult"));
    // The window of gains may exist before anything is to be seen of it, so the banner's alpha is
    // asked too.
    auto told = [] { return shownWindow("Award") && findNode(shownWindow("Award"), "banner")->alpha > 0; };
    ASSERT_TRUE(until(told));
    pass(0.3);
    EXPECT_LT(findNode(shownWindow("Award"), "place")->scale, 1);
}

TEST_F(CrossWar, ALadderFightIsToldByItsOwnOutcomeWhateverWasFoughtSince) {
    stand(52, 7200, Phase::LadderRace);
    answer(MSG_ID::WS_CrossServer_LadderFightResult_Ack, {{"Result", 3}, {"NewOfficeId", 1053}, {"NewLadderRank", 46}});
    // A later fight has left its own balance data, which knows nothing of ranks. The result window
    // must take its ranks from the ladder's answer above.
    g_CombatSystem.balanceAckData = {{"Result", 3}};
    showCSResultWnd(true);
    EXPECT_EQ(text("rankAfter"), "46");
}

TEST_F(CrossWar, TheLadderIsClimbedOnlyByItsRules) {
    auto holder = [&](int rank) {
        return Value{{"PlayerRank", rank}, {"PlayerId", kCrossServerHandler->getLadderByRank(rank)["PlayerBaseInfo"]["PlayerId"]}};
    };
    auto start = MSG_ID::WS_CrossServer_LadderFightStart_Req;
    // Before stand() he isn't in the ladder phase, so even the lowest place is closed to him.
    EXPECT_EQ(refused(start, holder(50)), EErrorCode::ConditionNotMet);
    stand(52, 7200, Phase::LadderRace);
    // He has no rank yet, which leaves him the places 46 to 50; 45 is one too high.
    EXPECT_EQ(refused(start, holder(45)), EErrorCode::InvalidId);
    // After a defeat the new rank is 0, which means none. The defeat starts the wait nonetheless,
    // so the next request is refused until the clock has moved by 121 seconds.
    EXPECT_EQ(decide(start, holder(50), 0)["NewLadderRank"].num(), 0);
    EXPECT_EQ(refused(start, holder(50)), EErrorCode::ConditionNotMet);
    moveClock(121'000);
    EXPECT_EQ(decide(start, holder(50), 1)["NewOfficeId"].num(), 1053);

    player->data["BaseInfo"].set("VipLevel", 5);
    player->gain({Type::Diamond, 0, 200});
    // The reset gives back all five challenges. A second one is refused at once, because none has
    // been used since.
    EXPECT_EQ(ask(MSG_ID::WS_CrossServer_LadderNumReset_Req)["SelfBaseInfo"]["LadderNum"].num(), 5);
    EXPECT_EQ(refused(MSG_ID::WS_CrossServer_LadderNumReset_Req), EErrorCode::ConditionNotMet);
}

TEST_F(CrossWar, NoResetIsSoldOnceTheMorningHasBroughtTheChallengesBack) {
    player->data["BaseInfo"].set("VipLevel", 5);
    player->today("CrossServer").set("Climbs", 3);
    stand(52, 7200, Phase::LadderRace);
    enter("CSLadder");
    tap("btnReset");
    // The question whether to pay stays open while a whole day goes by. The new data must take it
    // away and leave the ladder in front, as the three climbs no longer count.
    ASSERT_TRUE(until("MessageBox"));
    moveClock(86400'000);
    WS_CrossServer_GetData_Req();
    EXPECT_TRUE(until("CSLadder"));
}

TEST_F(CrossWar, NobodyIsAskedWhetherHeChallengesSomebodyWhoHasGone) {
    stand(52, 7200, Phase::LadderRace);
    enter("CSLadder");
    for (int page = 2; page <= 5; page++) tap("btnRight");
    auto askAbout = [this](const char* place) {
        tap(std::string(place) + "/fight");
        return until("MessageBox");
    };
    ASSERT_TRUE(askAbout("place10"));
    // Index 49 is rank 50, the place he is being asked about. With another holder the open
    // question has lost its object and must close.
    sharedByAll("CrossServer")["Ladder"][49].set("Id", ladderHolder(1));  // somebody else was quicker
    load();
    EXPECT_TRUE(until("CSLadder"));

    ASSERT_TRUE(askAbout("place9"));
    // Seconds left until the end of the season plus one minute, turned into milliseconds: 3600
    // seconds before the end give 3660 * 1000. The cast comes before the multiplication, since
    // weeks in milliseconds don't fit into 32 bits.
    moveClock(int64_t(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["EndTm"].real() - serverTime() + 60) * 1000);
    load();
    EXPECT_TRUE(until("CSWarHall"));
}

TEST_F(CrossWar, APlaceIsFoughtForByOneAtATime) {
    stand(52, 7200, Phase::LadderRace);
    auto second = world.enter(1002, 1);
    // Copied by way of JSON, so that the second player gets blocks of his own. Sharing them would
    // let one player's fight change the other's record.
    for (auto* block : {"CrossServer", "Office", "LevelStars"}) second->data.set(block, Value::parse(player->data[block].json()));
    second->data["BaseInfo"].set("Level", 80);
    auto start = MSG_ID::WS_CrossServer_LadderFightStart_Req;
    auto secondAsks = [&](const Value& holder) {
        return Value::parse(second->hear(start, {{"PlayerRank", 46}, {"PlayerId", holder}}).at(0))["Msg"];
    };
    Value holder = kCrossServerHandler->getLadderByRank(46)["PlayerBaseInfo"]["PlayerId"];
    Value order = ask(start, {{"PlayerRank", 46}, {"PlayerId", holder}})["BattleInfo"];
    // The first player's fight for rank 46 is still open, so the second is turned away though he
    // names the right holder.
    EXPECT_EQ(secondAsks(holder)["RetCode"].num(), 3773);
    Value result = ask(MSG_ID::WS_CrossServer_LadderFightResult_Req, signedResult({{"RandomSeed", order["RandomSeed"]}, {"Result", 3}}));
    EXPECT_EQ(result["NewLadderRank"].num(), 46);
    // The place now belongs to the first player, and the second may challenge him there. This
    // fight stays open through the steps below.
    EXPECT_TRUE(secondAsks(player->id())["RetData"]["BattleInfo"]);

    moveClock(121'000);  // who is challenged may go on climbing, and whoever beats him has the place that they fought for
    int above = ladderHolder(45);
    order = ask(start, {{"PlayerRank", 45}, {"PlayerId", above}})["BattleInfo"];
    ASSERT_TRUE(order);
    ask(MSG_ID::WS_CrossServer_LadderFightResult_Req, signedResult({{"RandomSeed", order["RandomSeed"]}, {"Result", 3}}));
    Value fight = second->data["OpenFights"]["CrossLadder"], won = {{"RandomSeed", fight["RandomSeed"]}, {"Result", 3}};
    // signedResult() signs for the fixture's player. The second one needs a signature made with
    // his own id and ticket.
    won.set("Sign", fightResultReqSign(won, second->id(), second->ticket));
    second->hear(MSG_ID::WS_CrossServer_LadderFightResult_Req, won);
    EXPECT_EQ(ladderHolder(45), player->id());
    // The beaten player had moved on to 45 before this result came. The second takes rank 46, for
    // which they fought, and doesn't follow him up.
    EXPECT_EQ(ladderHolder(46), second->id());
}

TEST_F(CrossWar, AFightThatHeHasNeverSeenCostsNothing) {
    // Logs in again after the given time and joins every frame of the answer into one string, so
    // that a seed can be searched for wherever it stands.
    auto loseLine = [this](int seconds) {  // what the server tells him when he is back
        moveClock(seconds * 1000);
        std::string told;
        for (auto& frame : player->hear(MSG_ID::WS_Login_Game_Req, Value::record())) told += frame;
        return told;
    };
    player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record());
    stand(52, 7200, Phase::LadderRace);
    Value seed =
        ask(MSG_ID::WS_CrossServer_LadderFightStart_Req, {{"PlayerRank", 50}, {"PlayerId", ladderHolder(50)}})["BattleInfo"]["RandomSeed"];
    // The seed among the login's answers shows that the server offers the open fight again.
    EXPECT_NE(loseLine(90).find(seed.text()), std::string::npos);

    stand(10, 300, Phase::Match);
    Value rival = ask(MSG_ID::WS_CrossServer_CombatPlayerList_Req)["PlayerList"][0]["PlayerBaseInfo"];
    seed = ask(MSG_ID::WS_CrossServer_CombatFightStart_Req, {{"PlayerId", rival["PlayerId"]}})["BattleInfo"]["RandomSeed"];
    EXPECT_NE(loseLine(90).find(seed.text()), std::string::npos);
    seed = ask(MSG_ID::WS_CrossServer_MatchFightStart_Req)["BattleInfo"]["RandomSeed"];
    loseLine(300);
    ask(MSG_ID::WS_CrossServer_GetData_Req);
    // The same seed after 300 seconds: it is still the first match, so the count below shows one
    // match spent and not two.
    EXPECT_EQ(ask(MSG_ID::WS_CrossServer_MatchFightStart_Req)["BattleInfo"]["RandomSeed"], seed);
    EXPECT_EQ(own()["MatchNum"].num(), 7);

    stand(10, 310, Phase::DanRace);
    seed = ask(MSG_ID::WS_CrossServer_DanRaceFightStart_Req, {{"SeqId", 1}})["BattleInfo"]["RandomSeed"];
    loseLine(300);
    ask(MSG_ID::WS_CrossServer_GetSelfDetail_Req);
    // Asking for his details doesn't count the open bout as lost, and a new request for bout 1
    // gets the same fight back.
    EXPECT_EQ(own()["DanRace"].size(), 0);
    EXPECT_EQ(ask(MSG_ID::WS_CrossServer_DanRaceFightStart_Req, {{"SeqId", 1}})["BattleInfo"]["RandomSeed"], seed);

    loseLine(30);
    player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record());  // the game has been begun anew, in the middle of the bout
    EXPECT_EQ(own()["DanRace"].size(), 1);
}

TEST_F(CrossWar, SeasonsLeadFromTheLadderToTheHallAndBackAndLeaveNothingOpenBelow) {
    for (auto* place : {"Ladder", "Yesterday"}) ASSERT_TRUE(sharedByAll("CrossServer")[place]) << place;
    sharedByAll("CrossServer")["Ladder"][0].set("Id", player->id());
    // Table and office must fit the first rank just given to him, because the next season's
    // beginning is derived from the office held.
    player->own("Office").set("OfficeId", qoLadderTable[1].officeId);  // which lets him begin on the ladder again
    own().set("DanGrading", 52);
    own().set("FightType", Phase::LadderRace);
    load();
    enter("CSLadder");
    tap("place2/touch");
    ASSERT_TRUE(until("CSLadderPlayer"));
    // Moves the world's clock one minute past the given time, then sets the client's time to it
    // and fetches the data. Each call reads the season's times afresh, so the second one uses what
    // the first has loaded.
    auto skipTo = [&](const char* time) {
        moveClock(int64_t(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"][time].real() - serverTime() + 60) * 1000);
        kTimeHandler->setServerTime(serverTime());
        load();
    };
    skipTo("EndTm");
    // In the break the phase still says ladder, so the hall shows itself as closed by the season's
    // times and not by the phase.
    EXPECT_EQ(kCrossServerHandler->phase(), Phase::LadderRace);
    ASSERT_TRUE(until("CSWarHall"));
    EXPECT_TRUE(see<Node>("closed").visible);
    // Opens another window over the hall, so that the new season has something to clear away.
    tap("btnRule");
    skipTo("StartTm");
    ASSERT_TRUE(until("ShowLadderUp"));
    frontWindow()->hide();
    ASSERT_TRUE(until("CSLadder"));
    tap("close");
    // Once the ladder is closed nothing may appear from below, neither the old hall nor the rules.
    EXPECT_TRUE(until([] { return !frontWindow(); })) << frontWindow()->name;
}

TEST_F(CrossWar, AnOpponentHoldsTheOfficeThatAllOtherListsShow) {
    int near = 0;
    for (int grade : {1, 4, 7, 10, 13, 16}) {
        stand(grade, 300, Phase::Match);
        for (Value rival : ask(MSG_ID::WS_CrossServer_CombatPlayerList_Req)["PlayerList"]) {
            int held = rival["PlayerBaseInfo"]["OfficeId"].num(), shown = rival["PlayerAchieveInfo"]["OfficeId"].num();
            EXPECT_LE(std::abs(shown - 1000 - grade), 2);
            // Only opponents within two grades must show the office they hold. At grade 10, one
            // who holds 1012 shows 1012; one who holds 1013 is passed over here, but what he shows
            // must still lie between 1008 and 1012.
            if (std::abs(held - 1000 - grade) > 2) continue;
            EXPECT_EQ(shown, held);
            near++;
        }
    }
    // Without a single near opponent the comparison above would never have run.
    EXPECT_GT(near, 0);
}

TEST_F(CrossWar, TheHigherHisGradeTheStrongerAreHisRivals) {
    double met = 0;
    for (int grade : {1, 18, 35, 51}) {
        stand(grade, qoDanGradingTable[grade].score, Phase::Match);
        double weakest = 1e9, strongest = 0;
        for (Value rival : ask(MSG_ID::WS_CrossServer_CombatPlayerList_Req)["PlayerList"]) {
            weakest = std::min(weakest, rival["PlayerBaseInfo"]["FV"].real());
            strongest = std::max(strongest, rival["PlayerBaseInfo"]["FV"].real());
        }
        // The weakest rival of a grade must surpass the strongest of the grade before, so the
        // ranges may not even touch.
        EXPECT_GT(weakest, met) << grade;
        met = strongest;
    }
}

TEST_F(CrossWar, WhoeverComesFromAnotherServerIsNobodyFromHome) {
    std::set<std::string> neighbours, met;
    for (int id = firstPerson; id < firstPerson + people; id++) neighbours.insert(personName(id));
    auto meet = [&](const Value& stranger) {
        EXPECT_NE(stranger["ServerId"].num(), 1);
        EXPECT_FALSE(neighbours.contains(stranger["RoleName"].text())) << stranger.json();
        // A set keeps each name once, so its size below also proves that no two on the ladder
        // share a name. It has to be counted before the rival is met, who would add to it.
        met.insert(stranger["RoleName"].text());
    };
    for (Value entry : ask(MSG_ID::WS_CrossServer_GetLadderList_Req)["LadderList"]) meet(entry["PlayerBaseInfo"]);
    EXPECT_EQ(int(met.size()), LADDER_PLACES);
    stand(10, 300, Phase::Match);
    Value rival = ask(MSG_ID::WS_CrossServer_CombatPlayerList_Req)["PlayerList"][0]["PlayerBaseInfo"];
    meet(rival);
    Value result = decide(MSG_ID::WS_CrossServer_CombatFightStart_Req, {{"PlayerId", rival["PlayerId"]}}, 3);
    EXPECT_EQ(result["ResultInfo"]["EnemyBaseInfo"]["RoleName"], rival["RoleName"]);
}

TEST_F(CrossWar, OpponentsWhoWereFoundGoWithTheirSeason) {
    enter("CSWarHall");
    tap("btnAppoint");
    ASSERT_TRUE(until([this] { return see<Node>("choice").visible; }, 7));
    // The season ends while the found opponents are on the screen; the choice must give way to the
    // hall.
    moveClock(int64_t(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["EndTm"].real() - serverTime() + 60) * 1000);
    load();
    EXPECT_TRUE(until("CSWarHall")) << frontWindow()->name;
}

TEST_F(CrossWar, LeadersAreThoseOfYesterday) {
    // Remembered before the ladder is changed. Today's change may not show until a day has passed
    // and made it yesterday's.
    int first = ladderHolder(1);
    sharedByAll("CrossServer")["Ladder"][0].set("Id", player->id());
    load();
    auto shown = [] { return kCrossServerHandler->getPlayerInfoByRank(1)["PlayerBaseInfo"]["PlayerId"].num(); };
    EXPECT_EQ(shown(), first);
    moveClock(86400'000);
    load();
    EXPECT_EQ(shown(), player->id());
}

TEST_F(CrossWar, ASeasonEndsWithALetterAndABreak) {
    stand(40, 4010, Phase::Match);
    decide(MSG_ID::WS_CrossServer_MatchFightStart_Req, Value::record(), 3);
    // 7195 seconds after the end is five short of two hours, when the next season opens. So the
    // gate is still shut at first, and the open hall has to change by itself within the 8 seconds
    // waited for at the end.
    moveClock(int64_t(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["EndTm"].real() - serverTime() + 7195) * 1000);
    kTimeHandler->setServerTime(serverTime());
    load();
    EXPECT_TRUE(player->list("Mails").find("Title", "王者之路赛季奖励"));
    EXPECT_EQ(own()["DanGrading"].num(), qoOfficeTable[1040].initDanGrading);
    EXPECT_EQ(kCrossServerHandler->crossServerRankInfo["HistoryIdList"].size(), 4);
    EXPECT_EQ(refused(MSG_ID::WS_CrossServer_MatchFightStart_Req), EErrorCode::NotOpen);
    enter("CSWarHall");
    EXPECT_TRUE(text("opening").ends_with("后开启下一赛季王者之路"));
    EXPECT_TRUE(until([&] { return see<Node>("running").visible; }, 8));
}

TEST_F(CrossWar, AWonRaceIsAPromotionEvenIfTheSeasonEndsBeforeItIsConfirmed) {
    stand(17, 690, Phase::DanRace);
    // Won on the server, but the client is never told before the season ends, so nobody confirms
    // it. Grade 17 must still be settled as 18.
    race({3, 3, 3});
    ASSERT_EQ(own()["FightType"].num(), Phase::DanRaceSuccess);
    moveClock(int64_t(20 * 86400) * 1000);
    load();
    auto& office = qoOfficeTable[1018];
    Value letter = player->list("Mails").find("Title", "王者之路赛季奖励");
    EXPECT_NE(letter["Content"].text().find(office.name), std::string::npos);
    // One letter pays both: the season's award for office 1018 and the award for reaching it the
    // first time.
    EXPECT_EQ(letter["AwardList"][0]["Count"].num(), office.award[0].count + office.bestAward[0].count);
    EXPECT_EQ(own()["DanGrading"].num(), office.initDanGrading);
    EXPECT_EQ(own()["HistoryBestOfficeId"].num(), office.officeId);
}

TEST_F(CrossWar, AFightOfTheLastSeasonIsNoneOfTheNext) {
    Value order = ask(MSG_ID::WS_CrossServer_MatchFightStart_Req)["BattleInfo"];
    // Twenty minutes past the end the result still arrives with a valid signature, but the new
    // season's count must stay at 0.
    moveClock(int64_t(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["EndTm"].real() - serverTime() + 20 * 60) * 1000);
    ask(MSG_ID::WS_CrossServer_MatchFightResult_Req, signedResult({{"RandomSeed", order["RandomSeed"]}, {"Result", 3}}));
    EXPECT_EQ(own()["FightCount"].num(), 0);
}

TEST_F(CrossWar, ALadderFightOutlastsItsSeason) {
    stand(52, 7200, Phase::LadderRace);
    // One minute before the end. The fight begins in time, and the 120 seconds below carry its
    // settlement to one minute after the end.
    moveClock(int64_t(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["EndTm"].real() - serverTime() - 60) * 1000);
    kTimeHandler->setServerTime(serverTime());
    enter("CSLadder");
    for (int turn = 0; turn < 5; turn++) tap("btnRight");
    tap("place6/fight");
    tap("right");
    ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }, 10));
    moveClock(120'000);
    ASSERT_TRUE(settlement("BalanceWin")) << said();
    tap("btnReturn");
    pass(1);
    EXPECT_FALSE(shownWindow("CSLadder"));
    EXPECT_FALSE(shownWindow("CSResult"));  // it changed nothing, and a letter tells him why
    EXPECT_TRUE(shownWindow("CSWarHall"));
    EXPECT_TRUE(player->list("Mails").find("Title", "王者之路"));
}

TEST_F(CrossWar, OneWhoStaysOnLearnsOfTheNewDayAndOfTheBreak) {
    ask(MSG_ID::WS_CrossServer_Worship_Req, {{"PlayerId", kCrossServerHandler->getPlayerInfoByRank(1)["PlayerBaseInfo"]["PlayerId"]}});
    load();
    ASSERT_EQ(g_GameData["CrossServerBaseInfo"]["Worship"].num(), 1);
    moveClock(86400 * 1000);
    // There is no load() here: he stays logged in, and the heartbeat is what tells the client that
    // a new day or the break has begun.
    send(MSG_ID::WS_Common_HeartBeat_Req);
    showCSWorshipWnd();
    pass(0.5);
    EXPECT_EQ(g_GameData["CrossServerBaseInfo"]["Worship"].num(), 0);

    moveClock(int64_t(g_GameData["CrossServerBaseInfo"]["BaseStateInfo"]["EndTm"].real() - serverTime() + 60) * 1000);
    kTimeHandler->setServerTime(serverTime());
    send(MSG_ID::WS_Common_HeartBeat_Req);
    pass(0.2);
    enter("CSWarHall");
    pass(0.2);
    EXPECT_TRUE(see<Node>("closed").visible);
}

TEST_F(CrossWar, AHeroGoesToBattleWithTheBestFashionThatHeOwns) {
    auto [least, best] = std::ranges::minmax(qoFashionTable, {}, &qoFashionRecord::attrRate);
    // The lesser fashion stands first, so taking simply the first one owned would be found out.
    player->hero(firstHero).set("FashionList", Value::list({least.fashionId, best.fashionId}));
    Value troop = ask(MSG_ID::WS_CrossServer_MatchFightStart_Req)["BattleInfo"]["SelfFormation"][0];
    EXPECT_EQ(troop["HeroList"][0]["HeroBaseInfo"]["FashionMaxRateId"].num(), best.fashionId);
}

TEST_F(CrossWar, TheFirstIsWorshippedOnceADay) {
    showCSWorshipWnd();
    int gold = player->count({Type::Gold});
    tap("btnWorship");
    closeAwards();
    tap("btnWorship");
    EXPECT_EQ(said(), "今日膜拜次数已达上限！");
    // The same refusal asked of the server directly, past the client's own check. The gold below
    // has grown by 10000 once, not twice.
    EXPECT_EQ(refused(MSG_ID::WS_CrossServer_Worship_Req, kCrossServerHandler->getPlayerInfoByRank(1)["PlayerBaseInfo"]),
              EErrorCode::AwardAlreadyGain);
    EXPECT_EQ(player->count({Type::Gold}), gold + 10000);

    tap("btnPast");
    tap("btnNext");
    // The list opens at the newest season, so there is no next one to go to.
    EXPECT_EQ(said(), "当前已经是最新一届排行榜");
    tap("btnPast");
    EXPECT_EQ(text("title"), "第二届");
    tap("close");

    weaken();
    // Rows count from 0, so this is the second leader. He can be challenged but not worshipped,
    // and a defeat by him leads back to the same window.
    tap("leaders/1/row");
    EXPECT_FALSE(see<Node>("btnWorship").visible);
    tap("btnChallenge");
    fightAndReturn("BalanceLose", "CSWorship");
    EXPECT_EQ(text("rank"), "昨日官职排名：第2名");
}

TEST_F(CrossWar, RunesAreTappedOrDraggedIntoSlots) {
    showCSRuneSelectWnd();
    tap("runes/0/touch");
    EXPECT_TRUE(see<Node>("rune1").visible);
    tap("slot1");
    EXPECT_FALSE(see<Node>("rune1").visible);
    Point from = see<Node>("runes/0/touch").toWorld({55, 55}), to = see<Node>("slot3").toWorld({55, 55});
    stage.press(0, from);
    // A small step sideways comes first, so that the finger is already moving before it reaches
    // the slot. The rune must land in slot 3, where it was dropped, and not in the first free one
    // as after a tap.
    stage.drag(0, {from.x + 30, from.y});
    stage.drag(0, to);
    stage.lift(0, to);
    EXPECT_TRUE(see<Node>("rune3").visible);
    EXPECT_FALSE(see<Node>("rune1").visible);
}
