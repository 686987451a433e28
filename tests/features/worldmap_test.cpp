/*
 * Checks the world map twice over: first its tables and rules by direct calls, then played
 * through, with windows tapped on a simulated stage and requests heard by a server in the same
 * process. The later tests share Realm, which readies a strong player at two in the afternoon and
 * can move the clock, set up places on the map and fight battles to their end. Two stores run side
 * by side: player->data and realmOf hold what the server knows, g_GameData and kWorldHandler what
 * the client shows. A test that changes the server's side has to log in or fetch again before the
 * client can show it, while one that changes the client's side leaves the server's answer as it
 * was. Tests of wild places, the boss and the treasure raid follow those of the map itself.
 */
#include "client/player/Gains.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/MessageBox.h"
#include "client/ui/named.h"
#include "client/ui/qoTimeLabel.h"
#include "engine/Screen.h"
#include "features/battle/qoCombatSystem.h"
#include "features/city/qoLinkHelper.h"
#include "features/expedition/expedition.h"
#include "features/gmactivity/gmactivity.h"
#include "features/kingroad/kingroad.h"
#include "features/kingroad/qoKingRoadHandler.h"
#include "features/worldmap/msg_World.h"
#include "features/worldmap/qoWorldHandler.h"
#include "features/worldmap/qoWorldMap.h"
#include "features/worldmap/worldmap.h"
#include "rules/common/texts.h"
#include "rules/expedition/qoBgzTables.h"
#include "rules/protocol/signature.h"
#include "server/heroes/heroes.h"
#include "server/legion/legions.h"
#include "server/modes/expedition.h"
#include "server/modes/worldmap.h"
#include "server/people/people.h"
#include "support/played.h"
#include <cmath>
#include <fmt/core.h>
#include <map>
#include <set>
#include <utility>

using Type = ECommonAwardType;
using Special = EWorldSpecialNode;
// Seconds, as serverTime() and GetTimeByStr() count them; moveClock() takes milliseconds instead.
static constexpr int Hour = 3600, Day = 24 * Hour;

// ---- Rules

TEST(WorldTable, EveryCellHasOneNodeAndEveryNodeWhatItsKindNeeds) {
    // A multiset, since a cell that two nodes claim must count 2 and fail; a plain set would
    // swallow the second claim.
    std::multiset<int> cells;
    for (auto& node : qoWorldNodeTable) {
        cells.insert(node.gridList.begin(), node.gridList.end());
        bool resource = node.nodeType == EWorldNodeType::ResNode, task = node.nodeType == EWorldNodeType::TaskNode;
        // Compares the whole conjunction with the kind of node, so it binds both ways: a resource
        // needs an hourly yield, a store and five guards, and a node of another kind must lack at
        // least one of the three.
        EXPECT_EQ(node.hourly().count > 0 && node.maxOut > 0 && qoWorldNodeTable.getWorldNpcList(node.id).size() == 5, resource) << node.id;
        // Works both ways too: a task node previews four awards or more, and any other node must
        // stay below four.
        EXPECT_EQ(qoWorldTaskTable.ofNode(node.id).awardPreview.size() >= 4, task) << node.id;
    }
    // Walks the grid table rather than the collected cells, so that a cell without a node is found
    // as well: it counts 0 where 1 is due.
    for (auto& cell : qoWorldGridTable) EXPECT_EQ(cells.count(cell.id), 1u) << cell.id;
    EXPECT_NEAR(qoWorldGridTable[101100].centre().x, 1421.5, 0.01);
    EXPECT_NEAR(qoWorldGridTable[101100].centre().y, 933.51, 0.01);
}

TEST(WorldTable, ResourcesAreFoughtForWhereTheyStand) {
    constexpr int ThroneHall = 8;
    for (auto& node : qoWorldNodeTable) {
        if (node.nodeType != EWorldNodeType::ResNode) continue;
        // A larger pixelY counts as further south, and the middle of the scene divides the halves.
        // Scenes 5, 17 and 18 are the snowy ones, which a southern resource may not use.
        bool south = node.pixelY > WORLD_SCENE_HEIGHT / 2, snow = node.sceneId == 5 || node.sceneId == 17 || node.sceneId == 18;
        EXPECT_FALSE(node.sceneId == ThroneHall || (south && snow)) << node.name;
    }
}

TEST(WorldRules, ATeamSucceedsByStrengthTypesAndDiamonds) {
    constexpr int force = 2002, wit = 2009, stamina = 2001;
    struct {
        std::vector<std::pair<int, int>> team;
        // What is expected of a row: the rate in percent and the price in diamonds. Steps cost ten
        // each, so 2 steps come to 20 and 10 steps to 100.
        int steps, rate, price;
    } cases[] = {{{}, 0, 0, 0},
                 {{{force, 1500}, {wit, 1200}}, 2, 84, 20},
                 {{{force, 1500}, {stamina, 1500}, {stamina, 1500}}, 0, 80, 0},  // the second of a type finds no place
                 {{{force, 1}, {force, 1}, {stamina, 1}}, 0, 41, 0},
                 {{{wit, 1}}, 10, 100, 100}};
    // The task asks for a strength of 3000 and the types 1, 1 and 3. The empty team must come out
    // at 0 rather than divide or index into nothing, and the last row shows one feeble hero lifted
    // to 100 by ten steps.
    for (auto& [team, steps, rate, price] : cases) {
        std::vector<Value> heroes;
        for (auto [id, power] : team) heroes.push_back({{"TemplateId", id}, {"FV", power}});
        TaskChance chance({{"FV", 3000}, {"AttrList", Value::list({1, 1, 3})}}, heroes, steps);
        EXPECT_EQ(std::pair(chance.rate, chance.price), std::pair(rate, price));
    }
}

TEST(WorldRules, TheBossKeepsHisHoursAndPaysByRank) {
    // The schedule is given its time zone, so these hours hold wherever the test runs.
    constexpr int zone = 8 * Hour;
    // The Unix epoch fell on a Thursday, and 19674 % 7 is 4, which makes this day a Monday. Taking
    // the zone off turns midnight in UTC into local midnight.
    constexpr double monday = 19674.0 * Day - zone;
    BossSchedule hours(bossSettings(), zone);
    // Days count from that Monday, so 4 is a Friday and 5 a Saturday, when the boss stays away
    // even at one o'clock. The times sit on the edges of the phases: 08:59:59 is still closed and
    // 09:00:00 is already announced.
    struct {
        int day;
        const char* time;
        bool dead;
        BossPhase phase;
    } cases[] = {
        {0, "08:59:59", false, BossPhase::Closed}, {0, "09:00:00", false, BossPhase::Announced}, {0, "12:00:00", false, BossPhase::Open},
        {0, "20:00:00", false, BossPhase::Ended},  {0, "23:30:00", false, BossPhase::Closed},    {0, "15:10:00", true, BossPhase::Killed},
        {0, "15:10:01", true, BossPhase::Closed},  {4, "13:00:00", false, BossPhase::Open},      {5, "13:00:00", false, BossPhase::Closed}};
    // A dead boss fell at 15:00:00 and leaves 600 seconds for his awards, so 15:10:00 still counts
    // as killed and 15:10:01 is closed. A DeadTm of 0 means that he lives.
    for (auto [day, time, dead, phase] : cases)
        EXPECT_EQ(hours.phase(monday + day * Day + GetTimeByStr(time), {{"DeadTm", dead ? monday + 15 * Hour : 0}, {"AwardTm", 600}}),
                  phase)
            << day << ' ' << time;
    EXPECT_EQ(hours.text(), "每周一二三四五12:00:00-20:00:00开启");
    // Ranks start at 1 and are paid down to 500. For rank 0 and rank 501 the list itself must be
    // empty, so its size is compared instead of the count in its first award, which would not
    // exist.
    for (auto [rank, souls] : {std::pair(0, 0), {1, 50}, {4, 20}, {6, 15}, {500, 1}, {501, 0}})
        EXPECT_EQ(souls ? getRankAward(rank).at(0).count : int(getRankAward(rank).size()), souls);
    // The price is 50 at 4 and 100 from 5 on; 9 shows that it does not climb any further.
    EXPECT_EQ((std::vector{bossFightPrice(4), bossFightPrice(5), bossFightPrice(9)}), (std::vector{50, 100, 100}));
}

// ---- On the map

struct Realm : Played {
    // Makes a player whom little on the map can refuse: level 60, VIP 6, food, diamonds and three
    // heroes raised alike. It writes to the server's data, and the skipTo at the end logs in after
    // that.
    Realm() {
        player->data["BaseInfo"].set("Level", 60);
        player->data["BaseInfo"].set("VipLevel", 6);
        player->gain(
            {{Type::Food, 0, 500000}, {Type::Diamond, 0, 1000}, {Type::Hero, 2002, 1}, {Type::Hero, 2014, 1}, {Type::Hero, 2009, 1}});
        // Iterating yields handles on the stored heroes, not copies, so what is set here stays in
        // the player's list.
        for (Value hero : player->data["HeroList"]) {
            infoOf(hero).set("Level", 60);
            infoOf(hero).set("Quality", 18);
            infoOf(hero).set("Star", 6);
        }
        // Twelve places, where 0 is an empty one; the three heroes stand at indices 1, 4 and 7.
        // Without a formation there would be nobody to send into the fights below.
        player->own("Formation").set("Layout", Value::list({0, 2002, 0, 0, 2014, 0, 0, 2009, 0, 0, 0, 0}));
        // Two in the afternoon lies within the boss's hours of 12 to 20 and outside the tomb's
        // rest at night.
        skipTo("14:00:00");
    }
    // Moves both sides on by the given seconds. The clock goes first, then a heartbeat lets the
    // server act on the new time, and the login and the client's clock follow, so that the client
    // starts from the state that the server has reached.
    void skip(double seconds) {
        moveClock(int64_t(seconds * 1000));
        player->hear(MSG_ID::WS_Common_HeartBeat_Req, Value::record());
        login();
        kTimeHandler->setServerTime(serverTime());
    }
    // Goes forward to the next time the local clock shows this, never back. From 14:00 to 03:30
    // that is (12600 - 50400 + 86400) % 86400 = 48600 seconds, or 13.5 hours; if it is that time
    // already, the result is 0.
    void skipTo(const char* time) { skip((GetTimeByStr(time) - (int64_t(serverTime()) + serverZone()) % Day + Day) % Day); }
    // Hides the map before showing it, so that a map which is already open is entered anew. The
    // waits leave time for the windows to change over.
    void enter() {
        hideWorld();
        pass(0.2);
        showWorld();
        pass(0.7);
    }
    // Brings the place into view at full scale before tapping its button by name. The prefix
    // chooses between a node ("node22") and the sign for opening one ("open24"). A failed
    // assertion leaves just this helper, and the calling test runs on.
    void tapOnMap(int node, const char* what = "node") {
        shownWorldMap()->look(qoWorldNodeTable[node].place(), 1, 0, {740, 150});  // below the banner that shows gains
        ASSERT_TRUE(tap(fmt::format("{}{}/btn", what, node)));
    }
    // The special place is put on the server first; entering the map afterwards is what brings it
    // to the client.
    void meet(int node, Special kind) {
        placeSpecial(*player, node, kind);
        enter();
        tapOnMap(node);
    }
    // Plays from the formation window to the settlement whose name is given, "BalanceWin" or
    // "BalanceLose" for instance, and so also checks the outcome. Its assertions return from this
    // helper alone, which is why callers wrap it in ASSERT_NO_FATAL_FAILURE.
    void fight(const char* settlement) {
        ASSERT_TRUE(until("Embattle"));
        tap("btnFight");
        ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }));
        // From here nobody gives orders: the battle is stepped directly until it is over, without
        // waiting for the stage to draw it.
        g_CombatSystem.setAutoCombat(true);
        while (!g_CombatSystem.battle->isOver()) g_CombatSystem.battle->step();
        // The stage has to run again before the settlement appears; a wrong outcome fails with the
        // name of the window that came instead.
        ASSERT_TRUE(until(settlement)) << frontWindow()->name;
        ASSERT_TRUE(until([&] { return shows("btnReturn"); }));
    }
    // Makes the player holder of a resource without a fight. The node leaves the list of other
    // holders first, as it may stand in one of the two only. fullIn is the time in seconds until
    // the store is full, and 0 means that it is full now.
    void hold(int node, double fullIn) {
        dropNode(realmOf(*player)["ViewNodeList"], node);
        realmOf(*player)["HoldNodeList"].add(
            {{"NodeId", node}, {"Output", qoWorldNodeTable[node].hourly().count}, {"FullTm", serverTime() + fullIn}});
    }
    // Sets a technology on the server, adding it if the player has none of that id, so that it
    // works for a first and for a later level. A client that is to know of it needs a login
    // afterwards.
    void study(int tech, int level) {
        Value list = player->list("TechList");
        if (!list.find("TechId", tech)) list.add({{"TechId", tech}});
        list.find("TechId", tech).set("Level", level);
    }
    // False for a part that is hidden and for one that does not exist, and it looks in the front
    // window only. A window on top therefore hides what lies on the map below.
    bool shows(std::string_view path) {
        auto node = findNode(frontWindow(), path);
        return node && node->shown();
    }
    int has(int type, int id = 0) { return player->count({type, id}); }
    // Sends a request straight to the server, past any check of the client, and returns the code
    // of the first answer, where 0 is success. A request that is accepted really takes effect, and
    // the client does not hear of it.
    int refusalOf(MSG_ID id, const Value& fields = Value::record()) {
        return Value::parse(player->hear(id, fields).at(0))["Msg"]["RetCode"].num();
    }
    // The signature covers the result together with the player and his ticket, so every other
    // field has to be filled in before this is called.
    Value signedResult(Value result) {
        result.set("Sign", fightResultReqSign(result, player->id(), player->ticket));
        return result;
    }
};

TEST_F(Realm, ScoutingOpensTheLand) {
    enter();
    EXPECT_FALSE(shownWorldMap()->getNodeById(23));
    EXPECT_FALSE(findNode(frontWindow(), "open24"));  // while something nearer can be opened
    int food = has(Type::Food);
    for (auto [held, colour] : {std::pair(0, "red"), {food, "white"}}) {  // the map has stayed open
        // Changes the client's purse alone. The price turns red at 0 and white once the food is
        // back, while the server's food never moved.
        g_GameData["Wealth"].set("Food", held);
        pass(1.1);
        EXPECT_EQ(see<Digits>("open23/lblCost").strip, fmt::format("font/rank_num_{}.png", colour));
    }
    tapOnMap(23, "open");
    EXPECT_TRUE(shownWorldMap()->getNodeById(23));
    EXPECT_EQ(g_GameData["Wealth"]["Food"].num(), food - qoWorldNodeTable[23].needFood);
    // Opens whatever needs no scouting, because node 24 gets its sign only when nothing nearer is
    // left to open.
    for (auto& node : qoWorldNodeTable)
        if (node.needTechLevel == 0 && !kWorldHandler->isNodeOpenById(node.id)) tapOnMap(node.id, "open");
    EXPECT_EQ(text("open24/lblLevelNeed"), "侦查1级开启");
    EXPECT_FALSE(shows("open24/btn"));
    // The server judges for itself: a land whose scouting is missing fails a condition, while one
    // that is open already is no valid target.
    EXPECT_EQ(refusalOf(MSG_ID::WS_World_Unlock_Req, {{"NodeId", 24}}), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refusalOf(MSG_ID::WS_World_Unlock_Req, {{"NodeId", 23}}), EErrorCode::InvalidId);

    // The client learns of the technology without a login, so the map that is open has to notice
    // it by itself.
    g_GameData["TechList"].find("TechId", SCOUTING_TECH).set("Level", 1);
    kWorldHandler->needRefreshOpenDlg = true;
    // The hint holds until the map has shown the new sign; after a little more than a second the
    // sign is there and the hint is gone.
    EXPECT_TRUE(kWorldHandler->hasNewNodeCanOpen());
    pass(1.1);  // the map has stayed open
    EXPECT_TRUE(shows("open24/btn"));
    EXPECT_FALSE(kWorldHandler->hasNewNodeCanOpen());
}

TEST_F(Realm, ThePriceOfTheFarthestCornerCanBeRead) {
    constexpr int Corner = 66;
    study(SCOUTING_TECH, 16);
    // Tried on two cuts of the stage, since the margin between the corner's price and the info
    // button depends on how much of the screen is left. The login and entry after it lay the
    // windows out afresh.
    for (float cut : {0.f, 100.f}) {
        stage.cut = cut;
        login();
        enter();
        shownWorldMap()->look(qoWorldNodeTable[Corner].place(), 0.9f);
        pass(0.1);
        Ref<Node> price = findNode(frontWindow(), fmt::format("open{}/lblCost", Corner));
        ASSERT_TRUE(price && price->shown());
        EXPECT_FALSE(onStage(*price).meets(onStage(see<Node>("btnInfo")))) << cut;
    }
}

TEST_F(Realm, ATapOnWhatASignTellsOfAPlaceLeadsThereToo) {
    placeSpecial(*player, 46, Special::Shop);
    hold(22, 8 * Hour);
    // Each row names a place, the sign on it and the window that a tap there must open: another's
    // resource, his own, the merchant's camp and the capital.
    for (auto [node, sign, opened] :
         {std::tuple(21, "hud/nodelv", "WorldResInfo"),
          {22, "flag", "WorldRes"},
          {46, "timer/shopLeftTm", "ShopWorld"},
          {1, "banner/lbString", "ShopKing"}}) {
        enter();
        // The capital has no banner until a winner is told, so the answer comes after each entry.
        answer(MSG_ID::WS_ForKing_WinResult_Ack, {{"ServerId", 10023}, {"LegionName", "虎贲"}});
        shownWorldMap()->look(qoWorldNodeTable[node].place(), 1, 0, {740, 150});
        pass(0.1);
        Box written = onStage(see<Node>(fmt::format("node{}/{}", node, sign)));
        // Taps the middle of the sign by its position on the stage rather than by name, so that
        // whatever lies there receives the tap, as with a finger.
        stage.tap({written.x + written.width / 2, written.y + written.height / 2});
        EXPECT_TRUE(until(opened)) << opened;
        frontWindow()->hide(false);
    }
}

TEST_F(Realm, ADragFromANodeScrollsAndOpensNothing) {
    enter();
    auto* node = shownWorldMap()->getNodeById(20);
    Point from = node->toWorld({75, 75}), before = shownWorldMap()->offset();
    stage.press(0, from);
    // Five steps of 30 make 150 in all, of which the map must follow by more than 100. The finger
    // starts on a node's button, and lifting it must not count as a tap there.
    for (float step = 1; step <= 5; step++) stage.drag(0, {from.x + step * 30, from.y});
    stage.lift(0, {from.x + 150, from.y});
    pass(0.5);
    EXPECT_LT(shownWorldMap()->offset().x, before.x - 100);
    EXPECT_EQ(frontWindow()->name, "World");
}

TEST_F(Realm, TakesAResourceAndGathersIt) {
    auto& site = qoWorldNodeTable[22];
    enter();
    tapOnMap(22);
    ASSERT_TRUE(until("WorldResInfo"));
    // Counted before the fight, since setting out costs food; the exact cost is checked once the
    // fight is won.
    int food = has(Type::Food);
    tap("btnFight");
    ASSERT_NO_FATAL_FAILURE(fight("BalanceWin"));
    EXPECT_EQ(has(Type::Food), food - site.fightneedFood);
    ASSERT_TRUE(until([&] { return shows("btnSend"); }));
    tap("btnTalk");  // it says that one types here
    stage.type("承让");
    tap("btnSend");
    // Read from the server, so it shows that the taunt was really sent and not just displayed.
    EXPECT_EQ(realmOf(*player)["HoldNodeList"][0]["Taunt"].text(), "承让");
    tap("btnReturn");
    ASSERT_TRUE(until("World"));
    EXPECT_TRUE(until([&] { return said() == "恭喜您！成功占领该资源点。"; }));
    // The client's purse must agree with the server's after all that the fight has changed.
    EXPECT_EQ(g_GameData["Wealth"]["Gold"].num(), has(Type::Gold));

    tapOnMap(22);  // too little to gather
    ASSERT_TRUE(until("WorldRes"));
    EXPECT_EQ(text("output"), "4000/时");
    // Nine hours at 4000 would make 36000, but the store stops at maxOut.
    skip(9 * Hour);
    ASSERT_TRUE(until("World"));  // it is full, and no longer counts
    ASSERT_TRUE(until([&] { return shows("node22/notifyTag"); }));
    int gold = has(Type::Gold);
    // A full store is emptied by the tap itself, with no window between, and the call to gather
    // disappears with it.
    tapOnMap(22);
    EXPECT_EQ(has(Type::Gold), gold + site.maxOut);
    EXPECT_FALSE(kWorldHandler->hasNotiFyResNode());
}

// Starts a test at the moment the map returns after a land was taken. This is done in SetUp rather
// than in a constructor because fatal assertions need a function that returns void; if one fails
// here, the test body is not run.
struct Taking : Realm {
    void SetUp() override {
        enter();
        tapOnMap(22);
        tap("btnFight");
        ASSERT_NO_FATAL_FAILURE(fight("BalanceWin"));
        tap("btnReturn");
        ASSERT_TRUE(until("World"));
    }
};

TEST_F(Taking, NoMessageHidesTheFireworksOverALandThatHeHasTaken) {
    pass(0.9);  // half of them
    // The message must wait for the fireworks: silence at 0.9 seconds, and then the message as
    // usual.
    EXPECT_EQ(said(), "");
    EXPECT_TRUE(until([&] { return said() == "恭喜您！成功占领该资源点。"; }));
}

TEST_F(Taking, NothingSaysThatALandIsTakenOnceHeLooksAtAnother) {
    tapOnMap(21);
    ASSERT_TRUE(until("WorldResInfo"));
    // Waits out the whole limit of 3, so that a message which is merely late would still be
    // caught.
    EXPECT_FALSE(until([&] { return said() == "恭喜您！成功占领该资源点。"; }, 3));
}

TEST_F(Realm, ALostFightLeavesTheHolder) {
    // Guards of level 110 against heroes of level 60 make the defeat certain enough to test; the
    // level is set before the map is fetched.
    realmOf(*player)["ViewNodeList"].find("NodeId", 21).set("NpcLevel", 110);
    enter();
    tapOnMap(21);
    tap("btnFight");
    ASSERT_NO_FATAL_FAILURE(fight("BalanceLose"));
    tap("btnReturn");
    EXPECT_EQ(said(), "很遗憾！抢夺失败，提升战力后再来试试吧。");
    EXPECT_EQ(kWorldHandler->getWorldResTypeByNodeId(21), EWorldNodeOccupyType::E_LOSE);

    // The client alone believes that the food has run out, so it is the client's own check that
    // answers here.
    g_GameData["Wealth"].set("Food", 1);
    tapOnMap(21);
    tap("btnFight");
    EXPECT_EQ(said(), "粮草不足");
}

TEST_F(Realm, AHolderIsShownWithHisLegionAndTheStrengthOfHisGuards) {
    // Built from the people themselves, name to legion, so that the windows are compared with an
    // independent source. Whoever belongs to no legion is missing from it and must be shown with
    // "无".
    std::map<std::string, std::string> legions;
    for (int id = firstPerson; id < firstPerson + people; id++)
        if (Legion legion = legionOf(id)) legions[personName(id)] = legion.name();
    // Clears what the holders were given, so that their legions have to be filled in again
    // overnight.
    for (Value holder : realmOf(*player)["ViewNodeList"]) holder.set("LegionId", 0);
    skip(Day);  // who joins one is named with it from the next morning on
    enter();
    int named = 0;
    for (Value holder : kWorldHandler->worldInfo["ViewNodeList"]) {
        showWorldResInfoWnd(holder["NodeId"].num());
        auto legion = legions.find(text("holder"));
        EXPECT_EQ(text("legion"), "军团:" + (legion == legions.end() ? "无" : legion->second)) << text("holder");
        // Counts the holders who do have a legion; without this the loop could pass on nothing but
        // "无".
        named += legion != legions.end();
    }
    EXPECT_GT(named, 0);
    // The window of the last holder is still in front, and the attack starts from there.
    tap("btnFight");
    ASSERT_TRUE(until("Embattle"));
    tap("btnFight");
    ASSERT_TRUE(until([&] { return shows("versus/right/fv"); }));
    EXPECT_GT(std::stoi(see<Digits>("versus/right/fv").text), 1000);
}

// Shows what ties a result to its fight: signature, node and kind of request. The refusals come
// first and must not use up the fight, since the correct result is still accepted after three
// wrong ones.
TEST_F(Realm, AResultCountsOnlyForTheFightThatWasStarted) {
    Value started = Value::parse(player->hear(MSG_ID::WS_WorldRes_FightStart_Req, {{"NodeId", 20}}).at(0))["Msg"]["RetData"];
    auto won = [&](int node) -> Value {
        return {{"NodeId", node}, {"RandomSeed", started["BattleInfo"]["RandomSeed"]}, {"Result", 3}, {"Energy", 0}};
    };
    // Right in all but the signature. The next one is signed but names another node, and the third
    // is signed but sent as the result of a different kind of fight.
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldRes_FightResult_Req, won(20)), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldRes_FightResult_Req, signedResult(won(21))), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldSpe_HCFightResult_Req, signedResult(won(20))), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldRes_FightResult_Req, signedResult(won(20))), 0);
    // The land is his own now, so it can't be attacked again.
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldRes_FightStart_Req, {{"NodeId", 20}}), EErrorCode::InvalidId);
}

TEST_F(Realm, AnotherOpponentTakesTimeOrDiamonds) {
    enter();
    tapOnMap(20);
    // The first change is free and starts the wait; during it the server refuses a second change
    // as well, whatever the client shows.
    tap("btnChange");
    EXPECT_TRUE(shows("cooling") && !shows("btnChange"));
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldRes_Refresh_Req, {{"NodeId", 20}}), EErrorCode::ConditionNotMet);
    int diamonds = has(Type::Diamond);
    tap("btnClear");
    tap("btnConfirm");
    ASSERT_TRUE(until("WorldResInfo"));
    EXPECT_EQ(has(Type::Diamond), diamonds - 30);
    tap("btnChange");
    tap("btnClear");
    // The question whether to pay is still open when the 1800 seconds run out, and it has to give
    // way to the ordinary button.
    skip(1800);  // there is nothing left to pay for
    EXPECT_TRUE(until([&] { return shows("btnChange"); }));
}

TEST_F(Realm, AnotherOpponentIsSomebodyElseAndNoStronger) {
    constexpr int mine = 21;
    // Paying to end the wait 120 times would exhaust the diamonds he starts with.
    player->gain({Type::Diamond, 0, 10000});
    for (int level : {20, 80}) {  // up there he has three neighbours
        player->data["BaseInfo"].set("Level", level);
        Value seen = realmOf(*player)["ViewNodeList"].find("NodeId", mine);
        std::string before = seen["PlayerName"].text();
        for (int i = 0, strength = seen["NpcLevel"].num(); i < 60; i++) {
            player->hear(MSG_ID::WS_WorldRes_ClearCD_Req, {{"NodeId", mine}});
            player->hear(MSG_ID::WS_WorldRes_Refresh_Req, {{"NodeId", mine}});
            seen = realmOf(*player)["ViewNodeList"].find("NodeId", mine);
            std::string now = seen["PlayerName"].text();
            // exchange() hands back the previous name while storing the new one, so each opponent
            // is compared with the one just before him. The strength below works alike: the old
            // level must be at least the new one, and thus never rises.
            ASSERT_NE(std::exchange(before, now), now) << "at level " << level;
            ASSERT_GE(std::exchange(strength, seen["NpcLevel"].num()), seen["NpcLevel"].num());
        }
    }
}

TEST_F(Realm, GathersAllFromVipSixOnceAMinute) {
    hold(20, 0);
    hold(22, 4 * Hour);
    // Three grades, set in the client: at 4 there is no button, at 5 it is shown with its limit
    // but refuses, and at 6 it works. The login further down brings back the server's 6.
    for (auto [vip, button] : {std::pair(4, false), {5, true}}) {
        g_GameData["BaseInfo"].set("VipLevel", vip);
        enter();
        EXPECT_EQ(std::pair(shows("btn_fastgetRes"), shows("lbl_fastViplimit")), std::pair(button, button));
    }
    tap("btn_fastgetRes");
    EXPECT_EQ(said(), "vip6开启一键收获");

    login();
    int gold = has(Type::Gold), pills = has(Type::Item, 2020301);
    tap("btn_fastgetRes");
    ASSERT_TRUE(until("WorldFastGetRes"));
    // Node 22 was set four hours short of full and yields 4000 an hour. The tolerance of 10 allows
    // for the clock running on in between; the full store of node 20 has no such play.
    EXPECT_NEAR(has(Type::Gold), gold + 16000, 10);
    EXPECT_EQ(has(Type::Item, 2020301), pills + qoWorldNodeTable[20].maxOut);
    tap("btnGet");
    EXPECT_FALSE(see<Button>("btn_fastgetRes").enabled);
    // Cuts the wait down to its last second and lets one tick pass, instead of sitting through the
    // minute.
    kWorldHandler->fastgetResCoolTm = 1;
    kWorldHandler->onSecond();
    EXPECT_TRUE(until([&] { return see<Button>("btn_fastgetRes").enabled; }));
}

TEST_F(Realm, AMineThatYieldsLessThanOneAnHourFillsLikeAnyOther) {
    hold(20, 0);
    // Half a unit an hour: a calculation in whole numbers would make this 0 and never find the
    // store full.
    realmOf(*player)["HoldNodeList"].find("NodeId", 20).set("Output", 0.5);
    enter();
    EXPECT_EQ(kWorldHandler->getHoldAndFullSecondsByNodeId(20).amount, qoWorldNodeTable[20].maxOut);
}

TEST_F(Realm, AllThatIsGatheredIsTold) {
    constexpr size_t Kinds = 5;  // the window of the harvest has room for three
    std::set<std::pair<int, int>> kinds;
    // The size is tested before the kind is inserted, so exactly those kinds enter the set that
    // are also held. A second mine of a kind already there is passed over, as it would add no row.
    for (auto& node : qoWorldNodeTable)
        if (node.nodeType == EWorldNodeType::ResNode && kinds.size() < Kinds && kinds.emplace(node.hourly().type, node.hourly().id).second)
            hold(node.id, 0);
    login();
    enter();
    tap("btn_fastgetRes");
    ASSERT_TRUE(shownWindow("WorldFastGetRes"));
    // Both windows are open at once, hence the lookup by name. If the fifth award is visible, none
    // of the kinds was dropped for want of room.
    auto* all = shownWindow("Award");
    ASSERT_TRUE(all);
    EXPECT_TRUE(findNode(all, fmt::format("award{}", Kinds))->visible);
}

TEST_F(Realm, TheHarvestsPurseCoversThatOfTheMapOnEachScreen) {
    enter();
    // An invented harvest of one gold will do, as only the places of the two purses are compared.
    showWorldFastGetResWnd(awardList({{Type::Gold, 0, 1}}));
    pass(0.7);
    auto placeOf = [](const char* window, const char* gold) { return findNode(shownWindow(window), gold)->toWorld({0, 0}); };
    for (float cut : {0.f, 100.f}) {
        stage.cut = cut;
        Point above = placeOf("WorldFastGetRes", "money4"), below = placeOf("World", "money3");
        EXPECT_NEAR(above.x, below.x, 1) << cut;
        EXPECT_NEAR(above.y, below.y, 1) << cut;
    }
}

TEST_F(Realm, NothingOfTheMapShowsBetweenTheAmountsOfItsPurse) {
    enter();
    pass(2);  // the clouds have parted
    // A point 7 to the left of an amount, in the gap between it and its neighbour.
    Point gap = findNode(frontWindow(), "money3")->toWorld({-7, 20});
    std::set<uint32_t> seen;
    for (int node : {11, 20, 21}) {
        shownWorldMap()->look(qoWorldNodeTable[node].place(), 1, 0, gap);
        // The stage counts y from below and the picture its rows from above, so the row is 720
        // minus y. With three different places moved under the same point, a single colour means
        // that the purse covers the map there.
        seen.insert(Screen({.hidden = true}).shot(stage).row(720 - int(gap.y))[int(gap.x)]);
    }
    EXPECT_EQ(seen.size(), 1u);
}

TEST_F(Realm, TechnologyAndGodDomainsRaiseWhatMinesYield) {
    int mine = 0;
    // Looks for the poorest mine, where a small rise would be lost first if the yield were
    // rounded. Testing mine for 0 first keeps the table from being asked for a node 0.
    for (auto& node : qoWorldNodeTable)
        if (node.nodeType == EWorldNodeType::ResNode && (!mine || node.hourly().count < qoWorldNodeTable[mine].hourly().count))
            mine = node.id;
    auto& site = qoWorldNodeTable[mine];
    // Asks the server afresh each time, so that the yields compared are those it tells, not a
    // stored figure.
    auto look = [&](const char* list, int node) {
        Value answer = Value::parse(player->hear(MSG_ID::WS_World_GetInfo_Req, Value::record()).at(0));
        return answer["Msg"]["RetData"]["WorldInfo"][list].find("NodeId", node);
    };
    hold(mine, 10 * Hour);
    double usual = look("HoldNodeList", mine)["Output"].real(), strength = look("TaskList", 11)["FV"].real();
    study(site.resTechId, 1);
    double studied = look("HoldNodeList", mine)["Output"].real();
    EXPECT_GT(studied, usual);
    // Scouting at 12 makes node 5 available. Opening it must raise the yield beyond what the
    // technology gave, and lower the strength that tasks need to nine tenths.
    study(SCOUTING_TECH, 12);
    ASSERT_EQ(refusalOf(MSG_ID::WS_World_Unlock_Req, {{"NodeId", 5}}), 0);
    EXPECT_GT(look("HoldNodeList", mine)["Output"].real(), studied);
    EXPECT_EQ(look("TaskList", 11)["FV"].real(), strength * 0.9);
}

TEST_F(Realm, RaidersTakeAStoreThatIsLeftFull) {
    hold(22, 0);
    // A raid may take some days to come, so the loop runs until the land is lost, for at most 20
    // days. The extra hour each time also shifts the time of day.
    for (int day = 0; day < 20 && realmOf(*player)["HoldNodeList"].size(); day++) {
        skip(Day + Hour);
        enter();
    }
    EXPECT_TRUE(until([&] { return shows("node22/notifyTag") && shows("node22/hud"); }));
    tap("btnLog");
    EXPECT_TRUE(text("news/0/text").ends_with("占领了你的资源点"));
    // The log is the front window now, and the node belongs to the map below it; tapping the news
    // leads back to the map.
    EXPECT_FALSE(shows("node22"));
    tap("news/0/row");
    EXPECT_TRUE(shows("node22"));
    tapOnMap(22);
    // Looking at the lost land settles the call about its new holder.
    EXPECT_EQ(kWorldHandler->changeNodeId, 0);
    tap("close");

    int gold = has(Type::Gold);
    enter();
    ASSERT_TRUE(until("WorldLeftRes"));
    tap("btnGet");
    // What lay in the store at the time of the raid is still his: the whole of maxOut, paid once,
    // after which the settlement list is empty.
    EXPECT_EQ(has(Type::Gold), gold + qoWorldNodeTable[22].maxOut);
    EXPECT_EQ(kWorldHandler->worldInfo["SettleList"].size(), 0);
}

TEST_F(Realm, ANewHolderCallsUntilHeIsMet) {
    enter();
    // The plus signs turn both lambdas into plain function pointers; as lambdas they would have
    // two different types and could not stand in one list.
    for (auto meet : {+[](Realm& map) { map.tapOnMap(22); }, +[](Realm&) { execLink("world_resgold"); }}) {
        answer(MSG_ID::WS_WorldRes_Change_Ack, 22);
        EXPECT_TRUE(kWorldHandler->hasNotiFyResNode());
        meet(*this);
        ASSERT_TRUE(until("WorldResInfo"));
        EXPECT_FALSE(kWorldHandler->hasNotiFyResNode());
        tap("close");
    }
}

TEST_F(Realm, AdviceLeadsToALandThoughTheMapHasYetToCome) {
    // Makes sure that the map is really unknown, so that the link has to fetch it before it can
    // open the window.
    ASSERT_FALSE(kWorldHandler->worldInfo);
    execLink("world_resgold");
    EXPECT_TRUE(until("WorldResInfo"));
}

TEST_F(Realm, SendsATeamAndCollectsWhatItFound) {
    execLink("world_task");  // before the map has been fetched
    ASSERT_TRUE(until("WorldTask"));
    EXPECT_EQ(text("left"), "3/3");
    tap("btnSend");
    // The button is grey but still answers, and the tap tells what is missing.
    EXPECT_EQ(see<Node>("btnStart").grey, Node::Yes);
    tap("btnStart");
    EXPECT_EQ(said(), "请先选择武将");
    tap("slot2");
    // Three places in a team, so the fourth pick is refused. Tapping a hero who is already chosen
    // takes him out again, which leaves 2/3.
    for (int i = 0; i < 4; i++) tap(fmt::format("heroes/{}/pick", i));
    EXPECT_EQ(said(), "队伍已满,请选择武将下阵");
    tap("heroes/2/pick");
    EXPECT_EQ(text("count"), "2/3");
    tap("btnConfirm");
    for (int needed : {90000, 3100}) {
        // Copied by way of JSON because a Value refers to shared data: changing it directly would
        // alter the client's own map before the answer arrives.
        Value other = Value::parse(kWorldHandler->worldInfo.json());
        other["TaskList"].find("NodeId", 11).set("FV", needed);
        answer(MSG_ID::WS_World_GetInfo_Ack, {{"WorldInfo", other}});
        pass(0.2);
        EXPECT_EQ(see<Digits>("needPower").text, std::to_string(needed));
        EXPECT_NE(see<Digits>("power").text, "0");  // the team stays
        // Nine taps are more than needed; the steps must stop at 100%. At ten diamonds a step, a
        // price of at most 40 means that no more than four were kept for the easier task.
        for (int i = 0; i < 9; i++) tap("btnPlus");
        EXPECT_EQ(text("rate"), "成功率:100%");
    }
    int price = std::stoi(see<Digits>("price").text), diamonds = has(Type::Diamond);
    EXPECT_LE(price, 40);  // no step is sold beyond certainty, and none kept that an easier task doesn't need
    tap("btnStart");
    ASSERT_TRUE(until("WorldTask"));
    EXPECT_EQ(has(Type::Diamond), diamonds - price);
    EXPECT_EQ(text("left"), "2/3");

    Value team = realmOf(*player)["TaskList"][0]["TeamList"][0];
    Award prize = awardsOf(team["AwardList"]).at(0);
    int before = has(prize.type, prize.id);
    // Neither shortcut works while the team is away: its find can't be collected early, and its
    // heroes can't be sent a second time.
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldTask_Gain_Req, {{"NodeId", 11}, {"Index", team["Index"]}}), EErrorCode::ConditionNotMet);
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldTask_Start_Req, {{"NodeId", 11}, {"Count", 0}, {"HeroList", team["HeroList"]}}),
              EErrorCode::ConditionNotMet);
    tap("btnSend");
    tap("slot1");
    EXPECT_EQ(see<Rows>("heroes").count(), 2);  // the others are away
    tap("close");
    tap("close");

    // After twenty minutes the team is back. Collecting pays what was fixed when it set out, and
    // frees its heroes for other tasks.
    skip(20 * 60);
    ASSERT_TRUE(until([&] { return shows("teams/0/btnGet"); }));
    tap("teams/0/btnGet");
    EXPECT_EQ(has(prize.type, prize.id), before + prize.count);
    EXPECT_EQ(kWorldHandler->getWordTaskCanNotSelheroList().size(), 0u);
}

TEST_F(Realm, TheCapitalShowsWhoRules) {
    shared("LegionDispute").remove("Winner");
    enter();
    EXPECT_FALSE(shows("node1/banner"));
    answer(MSG_ID::WS_ForKing_WinResult_Ack, {{"ServerId", 10023}, {"LegionName", "虎贲"}});
    pass(0.1);
    EXPECT_TRUE(shows("node1/banner"));
    // The server's number is shown without its 10000, so 10023 becomes S23. With an empty legion
    // name the dash goes too, as the next answer shows.
    EXPECT_EQ(text("node1/lbString"), "S23-虎贲");
    answer(MSG_ID::WS_ForKing_WinResult_Ack, {{"ServerId", 10005}, {"LegionId", 0}, {"LegionName", ""}});
    pass(0.1);
    EXPECT_EQ(text("node1/lbString"), "S5");
    while ((int64_t(serverTime()) + serverZone()) / Day % 7 != 2) skip(Day);
    // The loop above stops on day 2 of a week that begins with the epoch's Thursday, a Saturday.
    // At 22:05 the contest is over, but the audience opens at 22:10.
    skipTo("22:05:00");
    pass(1.5);
    tapOnMap(1);
    EXPECT_EQ(said(), "天子争夺战结算中，22点10分开启觐见天子");
    shared("LegionDispute").set("Winner", {{"ServerId", 10007}, {"LegionName", "先登"}});
    // Moves the clock without logging in: the map that is open has to ask for the winner on its
    // own when the time comes.
    moveClock(5 * 60'000);  // he waits there, as he was told
    pass(2.5);
    EXPECT_EQ(text("node1/lbString"), "S7-先登");
    // An empty list where a record is usual, which must read as no winner and not fail.
    answer(MSG_ID::WS_ForKing_WinResult_Ack, Value::list());  // as in a world's first week
    tapOnMap(1);
    EXPECT_EQ(said(), "天子争夺战尚未决出胜者，周六22点10分开启觐见天子");
}

// ---- In the wilds

TEST_F(Realm, ABoxOpensOnceAndAMerchantMovesOn) {
    placeSpecial(*player, 46, Special::Shop);
    meet(45, Special::AwardBox);
    tap("btnOpen");
    ASSERT_TRUE(until("WorldBox"));
    tap("close");
    EXPECT_FALSE(shownWorldMap()->getNodeById(45));
    // The box is gone from the server as well, so asking for it a second time names an invalid
    // place.
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldSpe_AwardBox_Req, {{"NodeId", 45}}), EErrorCode::InvalidId);
    EXPECT_TRUE(shows("node46/shopLeftTm"));
    tapOnMap(46);
    ASSERT_TRUE(until("ShopWorld"));
    tap("goods/0/buy");
    ASSERT_TRUE(until("ShopBuyConfirm"));
    // The merchant's hour ends while the question about a purchase is open; that window and the
    // shop both have to close, and his camp leaves the map.
    skip(Hour);
    EXPECT_TRUE(until("World"));
    EXPECT_TRUE(until([] { return !shownWorldMap()->getNodeById(46); }));
}

TEST_F(Realm, WhereverTheMerchantCampsHisTimeCanBeRead) {
    study(SCOUTING_TECH, 16);
    player->gain({Type::Food, 0, 10'000'000});
    // Opens the whole map and takes all its resources, full ones, so that the flags and harvest
    // signs that might cover a camp are all there.
    for (auto& site : qoWorldNodeTable) {
        player->hear(MSG_ID::WS_World_Unlock_Req, {{"NodeId", site.id}});
        if (site.nodeType == EWorldNodeType::ResNode) hold(site.id, 0);
    }
    for (auto& camp : qoWorldNodeTable) {
        if (camp.nodeType != EWorldNodeType::NullNode) continue;
        placeSpecial(*player, camp.id, Special::Shop);
        login();
        enter();
        Ref<Node> time = findNode(shownWorldMap()->getNodeById(camp.id), "timer/shopLeftTm");
        // A label without width would overlap nothing and let the checks below pass for no reason.
        ASSERT_TRUE(time && time->shown() && time->width > 0);
        for (auto& other : qoWorldNodeTable) {
            if (other.nodeType != EWorldNodeType::ResNode) continue;
            for (auto* sign : {"flag", "holdHud"}) {
                Ref<Node> over = findNode(shownWorldMap()->getNodeById(other.id), sign);
                ASSERT_TRUE(over && over->shown()) << other.id;
                EXPECT_FALSE(onStage(*time).meets(onStage(*over))) << camp.id << " under the " << sign << " of " << other.id;
            }
        }
    }
}

TEST_F(Realm, AWindowInTheWildsClosesWhenItsPlaceIsEmpty) {  // the answer that emptied it was lost
    for (auto [kind, list, window] :
         {std::tuple(Special::AwardBox, "AwardBoxList", "WorldBox"), {Special::Face, "FaceList", "WorldGame"}}) {
        meet(45, kind);
        ASSERT_TRUE(until(window));
        // Empties the place on the server without telling the client, which finds out with the
        // next fetch and must then close the window.
        dropNode(realmOf(*player)[list], 45);
        WS_World_GetInfo_Req();
        EXPECT_TRUE(until("World")) << window;
    }
}

TEST_F(Realm, AListOfWildsThatAnAnswerLacksIsEmptyButOneOfResourcesStays) {
    placeSpecial(*player, 45, Special::AwardBox);
    placeSpecial(*player, 46, Special::Face);
    placeSpecial(*player, 47, Special::HorseCar);
    WS_World_GetInfo_Req();
    enter();
    answer(MSG_ID::WS_WorldSpe_AwardBox_Ack, Value::parse(R"({"AwardBoxList":null})"));
    pass(0.1);
    EXPECT_FALSE(shownWorldMap()->getNodeById(45));
    EXPECT_TRUE(shownWorldMap()->getNodeById(46));  // that answer tells only of boxes
    // An answer about the wilds as a whole, unlike the one about boxes above: the list of faces
    // that it leaves out is emptied along with the wagons that it names as null.
    answer(MSG_ID::WS_WorldSpe_GetInfo_Ack, Value::parse(R"({"HorseCarList":null})"));
    pass(0.1);
    EXPECT_FALSE(shownWorldMap()->getNodeById(46) || shownWorldMap()->getNodeById(47));
    // For resources a missing list means no news, so the holders already known must remain.
    answer(MSG_ID::WS_WorldRes_GetInfo_Ack, Value::record());
    EXPECT_TRUE(kWorldHandler->getWorldNodeResInfoById(EWorldNodeOccupyType::E_LOSE, 20));
}

TEST_F(Realm, TheGamblerPaysOnlyWhenHeLoses) {
    std::set<std::string> met;
    // What the gambler shows varies, so games are played until rock, paper and scissors have all
    // been met, at most 20.
    for (int game = 0; game < 20 && met.size() < 3; game++) {
        meet(45, Special::Face);
        int gold = has(Type::Gold);
        std::string his;
        // The player always shows scissors. Scissors against scissors is a draw and is played
        // again, so his last hand is paper, which wins 10000 gold, or rock, which gains and costs
        // nothing.
        do {
            tap("btnScissors");
            met.insert(his = see<Image>("his").path);
            tap("btnAgain");
        } while (his.ends_with("scissors.png"));
        ASSERT_TRUE(until("WorldGame"));
        EXPECT_EQ(shows("success"), his.ends_with("paper.png"));
        EXPECT_EQ(has(Type::Gold) - gold, his.ends_with("paper.png") ? 10000 : 0);
        tap("close");
    }
    EXPECT_EQ(met.size(), 3u);
}

TEST_F(Realm, CluesCostMoreEachTime) {
    player->data["BaseInfo"].set("VipLevel", 0);
    login();
    enter();
    tapOnMap(48);  // where the first one always lies
    ASSERT_TRUE(until("WorldYuanZheng"));
    int food = has(Type::Food);
    // Four clues at 10000, 20000, 30000 and 40000 make the 100000; the fifth tap is refused
    // without VIP.
    for (int i = 0; i < 5; i++) tap("btnBuy");
    EXPECT_EQ(said(), "请教次数不足");
    EXPECT_EQ(has(Type::Food), food - 100000);
    // Clues are numbered from 1 and the tomb's layers from 0, so clue4 is layer 3.
    EXPECT_EQ(see<Image>("clue4").path, fmt::format("image/bgz/bgz_num{}.png", tombHole(*player, 3)));
    EXPECT_EQ(see<Image>("clue5").path, "image/bgz/bgz_wenhao.png");
}

TEST_F(Realm, ADoubleTapBuysNoSecondClueAtItsHigherPrice) {
    meet(45, Special::BgzClue);
    ASSERT_TRUE(until("WorldYuanZheng"));
    pass(0.3);
    int food = has(Type::Food);
    // The second tap meets a price that has just risen from 10000 to 20000. It has to announce the
    // new price instead of paying it.
    for (int taps = 0; taps < 2; taps++, pass(0.2)) ::tap("btnBuy");
    EXPECT_EQ(said(), "价格已变为20000粮草");
    EXPECT_EQ(has(Type::Food), food - 10000);
}

TEST_F(Realm, NobodySellsHimAHoleThatHeHasFoundHimself) {
    // Two layers are his by his own raid, so the first purchase must tell him the third, and at
    // the price of a first clue. The fourth stays a question mark.
    raidTomb(*player, 2, 0);
    placeSpecial(*player, 45, Special::BgzClue);
    enter();
    tapOnMap(45);
    ASSERT_TRUE(until("WorldYuanZheng"));
    int food = has(Type::Food);
    tap("btnBuy");
    EXPECT_EQ(has(Type::Food), food - 10000);
    for (int layer = 0; layer < 3; layer++)
        EXPECT_EQ(see<Image>(fmt::format("clue{}", layer + 1)).path, fmt::format("image/bgz/bgz_num{}.png", tombHole(*player, layer)));
    EXPECT_EQ(see<Image>("clue4").path, "image/bgz/bgz_wenhao.png");

    skip(Day);  // the tomb has closed over again
    // Hands the server's answer to the client by hand, while the window is still open. With the
    // tomb closed over, what he bought no longer applies and the window must go.
    Value told = Value::parse(player->hear(MSG_ID::WS_World_GetInfo_Req, Value::record()).at(0));
    g_WsMsgHandler->receive(told.json());
    EXPECT_TRUE(until("World"));
}

TEST_F(Realm, NoClueIsSoldWhileTheTombRestsUntilItClosesOver) {
    skipTo("03:30:00");
    meet(45, Special::BgzClue);
    ASSERT_TRUE(until("WorldYuanZheng"));
    int food = has(Type::Food);
    EXPECT_EQ(see<Node>("btnBuy").grey, Node::Yes);
    tap("btnBuy");
    EXPECT_EQ(said(), "夜间休整中，清晨5点重新开放");
    // Goes round the grey button: the server must keep to the night's rest too, and take no food.
    player->hear(MSG_ID::WS_WorldSpe_BgzBribe_Req, {{"NodeId", 45}});
    EXPECT_EQ(has(Type::Food), food);
}

TEST_F(Realm, NoClueIsSoldToWhoeverCannotExploreTheTombAnyMoreToday) {
    for (auto [vip, sold] : {std::pair(0, false), {BgzResetVip, true}}) {  // who can still reset it may follow the clue
        player->data["BaseInfo"].set("VipLevel", vip);
        // Sets today's explorations to their limit. Without the VIP level for a reset a clue would
        // be of no use, so both client and server refuse; with it the sale goes on.
        player->today("Tomb").set("DayFightCnt", bgzCommon("dayFightCnt"));
        login();
        meet(45, Special::BgzClue);
        ASSERT_TRUE(until("WorldYuanZheng"));
        int food = has(Type::Food);
        EXPECT_EQ(see<Node>("btnBuy").grey == Node::Yes, !sold);
        tap("btnBuy");
        if (!sold) EXPECT_TRUE(said().starts_with("今日探索次数已用完"));
        if (!sold) player->hear(MSG_ID::WS_WorldSpe_BgzBribe_Req, {{"NodeId", 45}});
        EXPECT_EQ(has(Type::Food) < food, sold);
    }
}

TEST_F(Realm, AHoleThatIsToldAsUnknownIsStillForSale) {
    enter();
    for (auto [last, sold] : {std::pair(0, true), {5, false}}) {
        // Eight holes, the last one told as 0, which stands for unknown. That leaves something to
        // buy, whereas with a 5 there all are known and the button disappears.
        kWorldHandler->worldInfo.set("BgzInfo", {{"NodeId", 48}, {"BribeCount", 1}, {"BgzClue", Value::list({1, 2, 3, 4, 5, 1, 2, last})}});
        showWorldYuanZheng();
        pass(0.3);
        EXPECT_EQ(shows("btnBuy"), sold);
    }
}

TEST_F(Realm, TheFirstClueComesToTheTutorialsPointWithWhatHeHasBought) {
    auto ask = [this](MSG_ID request, int node) { return Value::parse(player->hear(request, {{"NodeId", node}}).at(0))["Msg"]["RetData"]; };
    placeSpecial(*player, 45, Special::BgzClue);
    ASSERT_EQ(ask(MSG_ID::WS_WorldSpe_BgzBribe_Req, 45)["BgzInfo"]["BribeCount"].num(), 1);
    // Opening the tutorial's point moves the clue from 45 to 48 and must carry along the one hole
    // already paid for.
    Value clues = ask(MSG_ID::WS_WorldSpe_Open_Req, 48)["BgzInfo"];
    EXPECT_EQ(clues["NodeId"].num(), 48);
    EXPECT_EQ(clues["BgzClue"].size(), 1);
}

TEST_F(Realm, NoClueIsFoundBeforeTheTombOpensAndThenOneWhereItsTutorialLeads) {
    auto ask = [this](MSG_ID request, const Value& fields = Value::record()) {
        return Value::parse(player->hear(request, fields).at(0))["Msg"]["RetData"];
    };
    player->data["BaseInfo"].set("Level", 20);
    // Ten days at level 20 with every lantern opened must bring no clue; at 21 the next fetch puts
    // one at point 48.
    for (int day = 0; day < 10; day++, skip(Day))
        for (Value node : ask(MSG_ID::WS_World_GetInfo_Req)["WorldInfo"]["SpecialList"]) {
            EXPECT_NE(node.num(), 48);
            EXPECT_NE(ask(MSG_ID::WS_WorldSpe_Open_Req, {{"NodeId", node}})["SpecialType"].num(), Special::BgzClue);
        }
    player->data["BaseInfo"].set("Level", 21);
    ask(MSG_ID::WS_World_GetInfo_Req);
    EXPECT_EQ(ask(MSG_ID::WS_WorldSpe_Open_Req, {{"NodeId", 48}})["SpecialType"].num(), Special::BgzClue);
}

TEST_F(Realm, WhoeverOpensEveryLanternFindsTheClueOfTheDay) {
    player->did("WorldClueFound");  // the one that the tutorial leads to
    for (int day = 0; day < 20; day++, skip(Day)) {
        // A copy, because opening a lantern changes the very list that the loop would be walking.
        Value lit = Value::parse(realmOf(*player)["SpecialList"].json());
        for (Value node : lit) player->hear(MSG_ID::WS_WorldSpe_Open_Req, {{"NodeId", node}});
        EXPECT_TRUE(lit.size() == 0 || realmOf(*player)["BgzInfo"]["NodeId"].flag()) << day;
        // Clears away what the other lanterns held, so that its places are free again for the next
        // day.
        for (auto* dealtWith : {"HorseCarList", "FaceList", "AwardBoxList"}) realmOf(*player).set(dealtWith, Value::list());
    }
}

TEST_F(Realm, NoLanternIsLitForWhatTodayHasNoMoreOf) {
    Value realm = realmOf(*player), found = player->today("WorldSpecials");
    player->did("WorldClueFound");
    // Puts every kind at its limit for today and then gives one box back. Just one special is
    // left, so a single lantern may be lit, and opening it must succeed.
    for (Value kind : worldSettings("special")["list"]) found.set(kind["type"].text(), kind["dailyLimit"]);
    grow(found, std::to_string(Special::AwardBox), -1);
    realm.set("SpecialList", Value::list());
    skip(2 * Hour);
    Value lit = realmOf(*player)["SpecialList"];
    ASSERT_EQ(lit.size(), 1);
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldSpe_Open_Req, {{"NodeId", lit[0]}}), 0);
}

TEST_F(Realm, TheMerchantSellsOnlyWhileHeIsThere) {
    auto buys = [this](int slot) {
        return refusalOf(MSG_ID::WS_Shop_Buy_Req, {{"ShopType", EShopType::World}, {"ShopItemIndex", slot}}) == 0;
    };
    player->gain({{Type::Diamond, 0, 100000}, {Type::Gold, 0, 10000000}, {Type::Food, 0, 10000000}});
    // The goods are requested before buying, so the refusal comes from the merchant's absence and
    // not from a list never fetched. The same is done once he has left.
    player->hear(MSG_ID::WS_Shop_GetShopItems_Req, Value::record());
    EXPECT_FALSE(buys(1));
    placeSpecial(*player, 46, Special::Shop);
    EXPECT_TRUE(buys(1));
    skip(Hour + 1);
    player->hear(MSG_ID::WS_Shop_GetShopItems_Req, Value::record());
    EXPECT_FALSE(buys(2));
}

TEST_F(Realm, RobsAWagonOrLetsItGo) {
    meet(46, Special::HorseCar);
    // Letting a wagon go asks first; the right button confirms.
    tap("btnLetGo");
    tap("right");
    ASSERT_TRUE(until("World"));
    EXPECT_FALSE(shownWorldMap()->getNodeById(46));

    placeSpecial(*player, 45, Special::HorseCar);
    Value wagon = realmOf(*player)["HorseCarList"][0];
    // Hands the wagon to the person of the lowest level. The owner is read anew in each round, so
    // he is the lowest found so far, and the fight can be won.
    for (int id = firstPerson; id < firstPerson + people; id++)
        if (personInfo(id)["Level"].num() < personInfo(wagon["PlayerId"].num())["Level"].num()) wagon.set("PlayerId", id);
    Award load = awardsOf(wagon["AwardList"]).at(0);
    int before = has(load.type, load.id);
    enter();
    tapOnMap(45);
    ASSERT_TRUE(until([&] { return shows("hero5"); }));
    tap("btnFight");
    ASSERT_NO_FATAL_FAILURE(fight("BalanceWin"));
    tap("btnReturn");
    ASSERT_TRUE(until("World"));
    EXPECT_EQ(said(), "恭喜您！成功的截获了车队。");
    EXPECT_EQ(has(load.type, load.id), before + load.count);
    EXPECT_FALSE(shownWorldMap()->getNodeById(45));
}

TEST_F(Realm, WagonsBelongToPeopleWhomHeCanBeat) {
    constexpr int wagons = 50;
    constexpr double beyondHim = 1.5;
    double power = player->data["Formation"]["FV"].real();
    ASSERT_GT(power, 0);
    for (int i = 0; i < wagons; i++) {
        placeSpecial(*player, 45, Special::HorseCar);
        Value all = realmOf(*player)["HorseCarList"];
        EXPECT_LT(personInfo(all[0]["PlayerId"].num())["FV"].real(), power * beyondHim);
        // Frees the place, so that the next wagon is again the first in the list.
        dropNode(all, 45);
    }
}

// ---- The boss

TEST_F(Realm, TheBosssCountdownGoesOnWhileItIsRefreshed) {
    enter();
    tapOnMap(2);
    ASSERT_TRUE(until("WorldBoss"));
    auto& time = see<qoTimeLabel>("mainTime");
    // The remaining time falls while the clock rises, so their sum must stand still. Twenty looks
    // at 0.15 cover three seconds and with them the refreshes in between.
    double end = kTimeHandler->getServerTime() + time.left();
    for (int look = 0; look < 20; look++) {
        pass(0.15);
        EXPECT_NEAR(kTimeHandler->getServerTime() + time.left(), end, 0.01);
    }
}

TEST_F(Realm, HuntsTheBossAndClaimsHisReward) {
    enter();
    tapOnMap(2);
    ASSERT_TRUE(until("WorldBoss"));
    int diamonds = has(Type::Diamond);
    tap("btnAdd");
    tap("right");
    // A bought fight comes on top of the day's five, hence 6/5; the fight that follows brings it
    // back to 5/5.
    EXPECT_EQ(text("fights"), "6/5");
    tap("btnFight");
    tap("btnInspire");
    ASSERT_TRUE(until("Embattle"));
    EXPECT_TRUE(shows("inspired"));
    // Counted from before the purchase, so the 100 covers the extra fight and the inspiring
    // together.
    EXPECT_EQ(has(Type::Diamond), diamonds - 100);
    ASSERT_NO_FATAL_FAILURE(fight("WorldBossBalance"));
    std::string damage = see<Digits>("damage").text;
    EXPECT_GT(std::stod(damage), 0);
    EXPECT_EQ(text("fights"), "可挑战次数:5/5");
    tap("btnAgain");
    ASSERT_TRUE(until("Embattle"));
    EXPECT_TRUE(shows("inspired"));  // for as long as the boss stands
    tap("close");
    ASSERT_TRUE(until("WorldBoss"));
    EXPECT_EQ(text("damage"), damage);
    tap("btnRank");
    ASSERT_TRUE(until("WorldBossRank"));
    // Ranks begin at 1 and the rows at 0.
    EXPECT_EQ(text(fmt::format("ranks/{}/name", std::stoi(text("rank")) - 1)), g_Self->getName());
    tap("close");

    // The boss leaves at 20:00 and closes at 23:30; in between the reward can be claimed but no
    // fight started.
    skipTo("23:15:00");  // the countdown runs out
    ASSERT_TRUE(until([&] { return shows("btnAward"); }));
    int souls = has(Type::Item, 2042201), rank = std::stoi(text("rank"));
    tap("btnAward");
    ASSERT_TRUE(until("WorldBossAward"));
    tap("btnAward");
    EXPECT_EQ(has(Type::Item, 2042201), souls + getRankAward(rank).at(0).count);
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldBoss_GetAward_Req), EErrorCode::AwardAlreadyGain);
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldBoss_StartFight_Req), EErrorCode::NotOpen);
}

TEST_F(Realm, AFightGrowsBackOnlyAfterOneOfTheDaysOwn) {
    auto standing = [this] {
        return Value::parse(player->hear(MSG_ID::WS_WorldBoss_GetInfo_Req, Value::record()).at(0))["Msg"]["RetData"]["SelfInfo"];
    };
    int all = standing()["FightCount"].num();
    for (auto request : {MSG_ID::WS_WorldBoss_BuyFightTimes_Req, MSG_ID::WS_WorldBoss_StartFight_Req}) EXPECT_EQ(refusalOf(request), 0);
    // One bought and one fought leave the day's own number whole, so no countdown starts. Had one
    // begun, the hour that follows would have given a fight back, and the last count would be all
    // instead of all - 1.
    EXPECT_EQ(standing()["FightCount"].num(), all);
    EXPECT_EQ(standing()["FightCntCD"].num(), 0);
    skip(Hour + 1);
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldBoss_StartFight_Req), 0);
    EXPECT_EQ(standing()["FightCount"].num(), all - 1);
}

TEST_F(Realm, TheBossFallsForAllAndWhatIsNotClaimedComesByLetter) {
    auto ask = [&](MSG_ID id, const Value& fields = Value::record()) {
        return Value::parse(player->hear(id, fields).at(0))["Msg"]["RetData"];
    };
    Value seed;
    // Uses up the five fights of the day; the seed of the last one serves for the result below.
    for (int i = 0; i < 5; i++) seed = ask(MSG_ID::WS_WorldBoss_StartFight_Req)["BattleInfo"]["RandomSeed"];
    EXPECT_EQ(refusalOf(MSG_ID::WS_WorldBoss_StartFight_Req), EErrorCode::NotEnoughCount);
    // One fight grows back in this hour, which is the 1 that the answer reports later.
    skip(Hour);
    constexpr int Blow = 60;  // more than the people have left of him
    Value told = ask(MSG_ID::WS_WorldBoss_FightResult_Req,
                     signedResult({{"HpPercent", Blow}, {"HurtHp", 1e9}, {"RandomSeed", seed}, {"FightCount", 0}}));
    EXPECT_EQ(told["BossInfo"]["DeadTm"].real(), std::floor(serverTime()));
    EXPECT_EQ(told["SelfInfo"]["FightCount"].num(), 1);
    EXPECT_EQ(told["SelfInfo"]["Rank"].num(), 1);
    showWorldBoss();
    // He has fallen, but the reward is still under its countdown and can't be taken by hand yet.
    tap("btnAward");
    EXPECT_EQ(said(), "倒计时中，不能领取");
    EXPECT_EQ(text("lbProgress"), "剩余血量：0%");

    auto letters = [&] { return ask(MSG_ID::WS_Mail_GetList_Req).json(); };
    EXPECT_EQ(letters().find("世界首领奖励"), std::string::npos);
    // The next day brings a living boss, and the reward that nobody claimed is in the mail, where
    // it was not before.
    skip(Day);
    EXPECT_EQ(ask(MSG_ID::WS_WorldBoss_GetInfo_Req)["BossInfo"]["DeadTm"].num(), 0);
    EXPECT_NE(letters().find("世界首领奖励"), std::string::npos);
}

TEST_F(Realm, AFightThatOutlastsItsDayStillPaysButHurtsNoOther) {
    auto ask = [&](MSG_ID id, const Value& fields = Value::record()) {
        return Value::parse(player->hear(id, fields).at(0))["Msg"]["RetData"];
    };
    Value seed = ask(MSG_ID::WS_WorldBoss_StartFight_Req)["BattleInfo"]["RandomSeed"];
    skip(Day);
    // The seed belongs to yesterday's fight. It still earns its awards and a letter, but rank 0
    // shows that the blow does not count against today's boss.
    Value told = ask(
        MSG_ID::WS_WorldBoss_FightResult_Req, signedResult({{"HpPercent", 1}, {"HurtHp", 1e9}, {"RandomSeed", seed}, {"FightCount", 0}}));
    EXPECT_GT(told["AwardList"].size(), 0);
    EXPECT_EQ(told["SelfInfo"]["Rank"].num(), 0);
    EXPECT_TRUE(player->data["Mails"].find("Title", "世界首领"));
}

TEST_F(Realm, NobodyArmsForABossWhoHasFallen) {
    execLink("world_boss");
    ASSERT_TRUE(until("WorldBoss"));
    tap("btnFight");
    tap("btnCommon");
    ASSERT_TRUE(until("Embattle"));
    tap("btnFight");
    ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }));
    // The boss is kept under the number of the local day, so the zone is added before dividing.
    std::string today = std::to_string((int64_t(serverTime()) + serverZone()) / Day);
    // Somebody else fells him while this battle runs: his whole strength is used up and he is dead
    // as of now. The battle may end normally, but there is no second one.
    transact([&] { shared("WorldBoss").set(today, {{"Share", 100}, {"Hurt", Value::record()}, {"DeadTm", serverTime()}}); });
    while (!g_CombatSystem.battle->isOver()) g_CombatSystem.battle->step();
    ASSERT_TRUE(until("WorldBossBalance"));
    tap("btnAgain");
    EXPECT_EQ(said(), "首领已被击杀或已经离开");
    EXPECT_EQ(frontWindow()->name, "WorldBoss");
}

TEST_F(Realm, NobodyFightsAnotherBossThanHeDrewUpFor) {
    showWorldBoss();
    pass(0.5);
    tap("btnFight");
    tap("btnCommon");
    ASSERT_TRUE(until("Embattle"));
    // The formation was drawn up for yesterday's boss. Once the client hears of the new one, the
    // button must lead back to him instead of starting the fight.
    skip(Day);
    WS_WorldBoss_GetInfo_Req();
    tap("btnFight");
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_TRUE(until("WorldBoss"));
}

TEST_F(Realm, WhatIsUsedUpIsGrey) {
    walkKingRoad(*player, 99);
    placeSpecial(*player, 48, Special::BgzClue);
    enter();
    auto showExchanges = [this] {
        showKingRoadWnd();
        tap("tab3");
    };
    // Each row opens a window, finds its button in colour, uses up in the client's data what the
    // button needs, and expects it grey. Two rows share the exchange button, one running out of
    // exchanges and the other of points, so opening has to bring the true count back in between.
    struct {
        const char *window, *button;
        Function<void()> open, useUp;
    } cases[] = {
        {"WorldYuanZheng", "btnBuy", showWorldYuanZheng, [] { kWorldHandler->worldInfo["BgzInfo"].set("BribeCount", 8); }},
        {"WorldBoss", "btnAdd", showWorldBoss, [] { kWorldHandler->worldBossSelfInfo.set("BuyCount", 99); }},
        {"WorldBossBalance", "btnAgain", showWorldBossBalance, [] { kWorldHandler->worldBossSelfInfo.set("FightCount", 0); }},
        {"Yuanzheng", "btnSaoDang", showYuanZhengWnd, [] { g_GameData["BgzInfo"].set("State", 1); }},
        {"YuanzhengPlayer", "btnFight",
         [] {
             send(MSG_ID::WS_Bgz_GetBossInfo_Req, {{"Index", 1}});
         },
         [] { g_GameData["BgzInfo"].set("DayFightCnt", g_GameData["BgzInfo"]["TotalFightCnt"]); }},
        {"KingRoad", "exchanges/3/btnExchange", showExchanges,
         [] { kKingRoadHandler->KingRoadExchangeInfo["ExchangeList"][3].set("ExchangeCount", 30); }},
        {"KingRoad", "exchanges/3/btnExchange", showExchanges, [] { kKingRoadHandler->KingRoadExchangeInfo.set("LeftScore", 4); }},
        {"World", "btn_fastgetRes", [this] { enter(); }, [] { g_GameData["BaseInfo"].set("VipLevel", 5); }}};
    showYuanZhengWnd();  // it shows the guards
    for (auto& [window, button, open, useUp] : cases) {
        open();
        ASSERT_TRUE(until(window));
        // A little more than a second, so that a window which refreshes by the second has done so
        // before the button is judged, both here and after the change.
        pass(1.2);
        EXPECT_EQ(see<Node>(button).grey, Node::AsAbove) << window;
        useUp();
        pass(1.2);
        EXPECT_EQ(see<Node>(button).grey, Node::Yes) << window;
        frontWindow()->hide(false);
    }
}

// ---- The treasure raid

TEST_F(Realm, TheRaidShowsItsDrawsAndFillsItsBoxes) {
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    EXPECT_TRUE(g_GameData["ActivityGm"]["RobTreasure"][0]["GmBaseInfo"]["ActEnd"].text().ends_with("05:00:00"))
        << "not with the day, as its draws do";
    // Forty draws behind him and luck at its full 200: five more bring the bar to one half, and
    // the first of them uses the luck up, leaving the other four to add 8 at most.
    player->today("RobTreasure").set("Draws", 40);
    player->data.set("RobLuck", 200);
    int diamonds = has(Type::Diamond);
    showRobberWnd();
    tap("box1");
    ASSERT_TRUE(until("RobberAward"));  // only to be looked at
    tap("btnOk");
    tap("btnFive");
    EXPECT_FALSE(shows("btnFive"));
    EXPECT_FLOAT_EQ(see<Bar>("progress").filled, 0.5f);
    EXPECT_EQ(has(Type::Diamond), diamonds - 270);
    EXPECT_LE(std::stoi(see<Digits>("lucky").text), 8);  // it was full, so the first was rare
    ASSERT_TRUE(until([&] { return frontWindow()->name != "Robber"; }, 12));
    while (frontWindow()->name != "RobberAward") frontWindow()->hide(false);  // a hero's card
    EXPECT_TRUE(shows("award5"));
    // One diamond less than the 270 that five draws cost, and in the client only, which must
    // refuse by itself.
    g_GameData["Wealth"].set("Diamond", 269);
    pass(0.3);
    tap("btnBuy");
    EXPECT_EQ(said(), "钻石不足");
    tap("btnOk");
    tap("box2");
    ASSERT_TRUE(until("Robber"));
    tap("box2");
    EXPECT_EQ(said(), "已领取");
    // The third box has not been reached, and the server says so even when it is asked directly.
    EXPECT_EQ(refusalOf(MSG_ID::WS_ActivityGm_GetRobTreasureBox_Req, {{"ActId", 5234}, {"Index", 3}}), EErrorCode::ConditionNotMet);
}

TEST_F(Realm, ThePurseTellsNoPrizeBeforeTheLightStands) {
    constexpr int Prize = 50000;
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    for (bool stays : {true, false}) {
        showRobberWnd();
        pass(0.5);
        player->gain({Type::Gold, 0, Prize});  // whatever else the draw brings
        // Forgets the gains noted so far, so that the last check sees what this draw leaves to be
        // told.
        g_Self->kDataChange.awardList.clear();
        ::tap("btnOnce");
        pass(0.2);
        // The prize is his already but must stay out of the purse while the light runs. It is
        // released when the prizes are shown, or at once when he closes the window.
        EXPECT_GE(unseen(Type::Gold), Prize);
        if (stays) EXPECT_TRUE(until("RobberAward", 12));
        else tap("close");
        EXPECT_EQ(unseen(Type::Gold), 0);
        EXPECT_EQ(g_Self->kDataChange.awardList.empty(), stays);  // whoever leaves early is told in the common window
        while (frontWindow()) frontWindow()->hide(false);
    }
}

TEST_F(Realm, NobodyDrawsAgainBeforeHeHasSeenWhatHeHasDrawn) {
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    showRobberWnd();
    tap("btnFive");
    // Read after the five draws are paid for, so any further payment would show.
    int diamonds = has(Type::Diamond);
    tap("box5");  // to see what it holds while the light runs
    // The window that shows a box has the same button for buying as the one with the prizes; it
    // must stay dead until the light has stopped.
    tap("btnBuy");
    EXPECT_EQ(has(Type::Diamond), diamonds);
    EXPECT_TRUE(until([&] { return shows("award5"); }, 12));
    EXPECT_TRUE(see<Button>("btnBuy").enabled);
}

TEST_F(Realm, AnImpatientFingerDrawsNothingMoreFromTheRaid) {
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    int diamonds = has(Type::Diamond);
    showRobberWnd();
    pass(0.6);
    for (Point at : {Point{632, 240}, Point{868, 221}}) {  // where the window with the prizes will have its two buttons
        ::tap("btnFive");
        diamonds -= 270;
        // Sixty taps 0.2 apart last 12 seconds, through the light and past the appearance of the
        // prizes. None may buy again or close the window; after half a second of rest its button
        // works.
        for (int taps = 0; taps < 60; taps++, pass(0.2)) stage.tap(at);
        EXPECT_TRUE(shows("award5"));
        EXPECT_EQ(has(Type::Diamond), diamonds);
        pass(0.5);
        tap("btnOk");
        EXPECT_EQ(frontWindow()->name, "Robber");
        pass(0.2);
    }
}

TEST_F(Realm, SomeTapsAtTheRaidsBoxesAndPrizesDrawNothing) {
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    int diamonds = has(Type::Diamond);
    for (float cut : {0.f, Stage::cutOn(1920, 1080)}) {
        stage.cut = cut;
        showRobberWnd();
        for (const char* control : {"box1", "box2", "box3", "btnOk"}) {
            // Box 5 brings up the window of prizes, and btnOk closes it for the three boxes, which
            // lie in the window below. For btnOk itself it stays open.
            if (frontWindow()->name == "Robber") tap("box5");
            if (std::string_view(control) != "btnOk") tap("btnOk");
            auto& button = see<Node>(control);
            Point at = button.toWorld({button.width / 2, button.height / 2});
            // The first tap opens or closes a window, and the next two land on whatever then lies
            // at the same spot, which must not be a purchase.
            for (int i = 0; i < 3; i++, pass(0.3)) stage.tap(at);
            EXPECT_EQ(has(Type::Diamond), diamonds) << control << " " << cut;
        }
        while (frontWindow()) frontWindow()->hide(false);
    }
}

TEST_F(Realm, SomeTapsThatEndAQuestionDrawNothingBehindIt) {
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    showRobberWnd();
    tap("btnOnce");
    int diamonds = has(Type::Diamond);
    g_MessageBox.showYesNo("?", {});
    pass(8);  // meanwhile the light has stopped, and behind the question lie the prizes
    Node& yes = see<Node>("right");
    Point at = yes.toWorld({yes.width / 2, yes.height / 2});
    // The first tap answers the question; the other two fall on the window of prizes behind it,
    // which must neither close nor draw.
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap(at);
    EXPECT_EQ(frontWindow()->name, "RobberAward");
    EXPECT_EQ(has(Type::Diamond), diamonds);
}

TEST_F(Realm, NothingIsSoldOnceTheRaidHasEnded) {
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    showRobberWnd();
    tap("box5");
    ASSERT_TRUE(until("RobberAward"));
    std::string price = text("cost");
    // The raid disappears while its window is open. The window stays and keeps the last price it
    // knew, but can no longer sell.
    g_GameData["ActivityGm"].remove("RobTreasure");
    pass(1.5);
    EXPECT_EQ(frontWindow()->name, "RobberAward");
    EXPECT_EQ(text("cost"), price);
    EXPECT_FALSE(see<Button>("btnBuy").enabled);
}

TEST_F(Realm, TheRaidTellsANewHeroFromOneWhomHeHad) {
    g_GameData.set("ActivityGm", player->show("ActivityGm"));
    showRobberWnd();
    for (bool isNew : {true, false}) {
        ::tap("btnOnce");
        // Marks the client's request as answered already, so that the simulated server stays
        // silent and the composed answer below is the one to arrive.
        answered = wire->sent.size();  // the test answers in the server's place
        player->gain({Type::Hero, 3008, 1});
        Value ack =
            Value::parse(player->hear(MSG_ID::WS_ActivityGm_RobTreasure_Req, {{"ActId", 5234}, {"Type", ERobTreasureType::Single}}).at(0));
        // Puts one certain hero in place of whatever was drawn, keeping the rest of a genuine
        // answer.
        ack["Msg"]["RetData"].set("ItemList", Value::list({{{"Index", 1}, {"Item", awardList({{Type::Hero, 3008, 1}})[0]}}}));
        g_WsMsgHandler->receive(ack.json());
        // The client's heroes are updated after the answer, not before. In the first round it
        // therefore doesn't know hero 3008 yet and calls him new; in the second it finds him in
        // the list.
        g_GameData.set("HeroList", player->show("HeroList"));
        ASSERT_TRUE(until("PubGetHero"));
        pass(2);
        tap("btnTouch");
        ASSERT_TRUE(until("PubGetNewHero"));
        EXPECT_EQ(see<Node>("fresh").visible, isNew);
        while (frontWindow()->name != "Robber") frontWindow()->hide(false);
        pass(0.5);
    }
}
