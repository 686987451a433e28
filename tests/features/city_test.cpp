// The player's home: what a finger does in the city, and what the city tells him.
#include "base/Store.h"
#include "base/clock.h"
#include "client/online/online.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/effects.h"
#include "client/ui/named.h"
#include "engine/Texture.h"
#include "engine/stock.h"
#include "features/chat/Broadcast.h"
#include "features/city/city.h"
#include "features/city/newFunctions.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoMainScene_Hero.h"
#include "features/cross/qoCrossServerHandler.h"
#include "features/friends/qoFriendHandler.h"
#include "features/guide/qoGuide.h"
#include "features/rank/qoRankHandler.h"
#include "features/tips/tips.h"
#include "rules/common/texts.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include "support/game.h"
#include "tools/samples/samples.h"
#include <algorithm>
#include <cstdlib>
#include <set>

// Plays the city on a simulated stage: a test sets game data or answers for the server, lets time
// pass, touches nodes found by their path, and then reads the nodes and the front window. City
// begins with a player of level 20 and the main window open, Streets puts walkers on a bare
// street, Loading goes the way in with tiny pictures, and Announced builds on City for what has
// newly opened. Game data, handlers and the clock are global, so a fixture sets them before the
// window that reads them is shown. Changed data is mostly followed by a wait of just over a
// second, in which the open city takes it up.
static Value offers(std::initializer_list<Value> list) {
    Value all = Value::list();
    for (auto& one : list) all.add(one);
    return all;
}

struct Evening {  // a Tuesday's, for all the clocks that the game makes; nothing new has opened
    // The flags outlive a NewFunctions object, as the restart test below shows. One left over from
    // an earlier test could bring an announcement up in front of the city, so the whole table is
    // cleared.
    Evening() {
        holdClock(1'700'000'000'000);
        for (auto& func : qoFunctionUnlockTable) NewFunctions::setNewFunLocalFlag(func, false);
    }
};

// Evening stands before Game among the bases, so the clock is already held and the flags are
// cleared when Game is constructed. The player's data must be there before showMain(), and the
// second that follows lets the window settle before it is kept as home.
struct City : Evening, Game {
    City() {
        g_GameData.set("BaseInfo", {{"PlayerId", 1234}, {"RoleName", "赵云"}, {"Level", 20}, {"Exp", 150}});
        showMain();
        pass(1);
        home = frontWindow();
    }

    Node& at(std::string_view path) { return *findNode(home, path); }
    // Measured from two neighbours on the screen, so the tests of the layout hold whatever the
    // width of a shortcut is.
    float step() { return at("btnWelfare").x - at("btnGmActivity").x; }  // from shortcut to shortcut
    // Presses and moves but doesn't lift, so that a test can look at the city while the finger is
    // down. The way is cut into five moves with the clock running between them, as the glide
    // depends on the speed of the last one: drag(120) makes moves of 24 units, 20 ms apart.
    void drag(float by, int milliseconds = 100) {
        stage.press(0, {700, 130});
        for (int i = 1; i <= 5; i++) {
            moveClock(milliseconds / 5);
            stage.drag(0, {700 + by * float(i) / 5, 130});
        }
    }
    // Takes the same distance as the drag before it, so that the finger leaves where it last was
    // and the lift adds no movement.
    void lift(float by) { stage.lift(0, {700 + by, 130}); }
    Ref<qoBaseWnd> home;
};

TEST_F(City, FollowsTheFingerAndGlidesOn) {
    // The ground goes 5 units for 6 of the finger, so 120 become 100. The towers follow at 0.8 of
    // that and the mountains at 0.6, which gives the view its depth.
    drag(120);
    EXPECT_FLOAT_EQ(at("earth").x, 100);
    EXPECT_FLOAT_EQ(at("towers").x, 80);
    EXPECT_FLOAT_EQ(at("mountains").x, 60);
    lift(120);
    pass(1);
    // A move of 24 units takes the ground 20 further in 0.02 s, a speed of 1000 a second. The
    // glide adds half of that number, 500, so the ground comes to rest near 600.
    EXPECT_NEAR(at("earth").x, 100 + 20 / 0.02 / 2, 1);  // 20 units in its last 20 ms
    drag(120);
    // The clock runs on without a move, so the speed of the last move no longer counts and the
    // lift starts no glide.
    moveClock(31);  // the finger rests before it leaves
    float x = at("earth").x;
    lift(120);
    pass(1);
    EXPECT_FLOAT_EQ(at("earth").x, x);
    // Far more than the city is wide: 9000 of the finger would be 7500 of the ground. It stops at
    // its two ends, 1250 and -2270, and not beyond them even while the finger is still down.
    drag(9000);
    EXPECT_FLOAT_EQ(at("earth").x, 1250);
    lift(9000);
    drag(-9000);
    EXPECT_FLOAT_EQ(at("earth").x, -2270);
    lift(-9000);
}

TEST_F(City, FollowsTheWheel) {
    float x = at("earth").x;
    // The notches come with no time between them, so they have to add up. If each one replaced the
    // one before, the ground would not get 300 units away.
    for (int notch = 0; notch < 3; notch++) stage.wheel({700, 130}, -1);
    pass(1);
    EXPECT_LT(at("earth").x, x - 300);  // to the right, as sideways lists
}

TEST_F(City, FollowsTheLastOfTwoFingers) {
    drag(120);
    // The second finger takes the city over from where it is: its 60 units add 50 to the 100
    // already there. The 12 units that the first finger then moves add nothing, or the ground
    // would stand at 160.
    stage.press(1, {300, 130});
    stage.drag(1, {360, 130});
    stage.drag(0, {832, 130});
    EXPECT_FLOAT_EQ(at("earth").x, 150);
    // The first finger leaves while the second is still down. It no longer leads, so its lift
    // mustn't start a glide either.
    lift(132);
    pass(1);
    EXPECT_FLOAT_EQ(at("earth").x, 150);
}

TEST_F(City, DragsFromAHouseAndNotFromTheMenu) {
    // Both places are taken in stage coordinates before anything moves, because the house travels
    // with the ground once the drag begins.
    Point house = at("Pub").toWorld({128, 100}), menu = at("menu").toWorld({20, 20});
    stage.press(0, house);
    // A small move comes first and a larger one after it, as with a real finger that begins on a
    // house. The last 60 units alone are worth 50 of the ground, so the bound of 40 leaves room
    // for a first move that isn't counted.
    stage.drag(0, {house.x + 20, house.y});
    stage.drag(0, {house.x + 80, house.y});
    EXPECT_GT(at("earth").x, 40);
    stage.lift(0, {house.x + 80, house.y});
    EXPECT_EQ(frontWindow(), home.get());  // and the house stays shut
    // Whatever glide the lift began has to run out before the position is noted. Otherwise the
    // ground would still be moving during the drag on the menu, and the comparison would fail for
    // the wrong reason.
    pass(1);
    float x = at("earth").x;
    stage.press(0, menu);
    stage.drag(0, {menu.x + 100, menu.y});
    stage.lift(0, {menu.x + 100, menu.y});
    EXPECT_EQ(at("earth").x, x);
}

TEST_F(City, AFingerOnASignMeansTheHouseWhoeverWalksBeforeIt) {
    g_GameData.set("HeroList", offers({{{"HeroBaseInfo", {{"TemplateId", 2002}}}}}));
    // Walkers come out bit by bit, and the street also holds hidden ones. Eight seconds give one
    // of them time to appear, and the search takes the first that is visible.
    pass(8);
    auto& walkers = at("street").children();
    auto walker = std::ranges::find_if(walkers, [](auto& one) { return one->visible; });
    ASSERT_NE(walker, walkers.end());
    Node& arena = at("Arena");
    Point sign = arena.toWorld({arena.width / 2, 0});
    // A walker is placed in the coordinates of the street, while the sign is known in those of the
    // stage, so the point is converted. He then stands 50 units below the sign, with his body in
    // front of it.
    Point feet = at("street").toOwn(sign);
    (*walker)->put(feet.x, feet.y - 50);
    stage.tap(sign);
    EXPECT_EQ(frontWindow()->name, "Arena");
}

TEST_F(City, EverySignIsTakenForItsOwnHouseFromEndToEnd) {
    // Changes one field and leaves the rest of the record alone, whereas setting BaseInfo on
    // g_GameData replaces the whole record.
    g_GameData["BaseInfo"].set("Level", 5);  // most of them are closed, and say so
    pass(1);
    int asked = 0;
    for (int type = 1; type <= 18; type++) {
        EFuncType lock = qoFunHelper::lockOfBuilding(type);
        // A house without a lock has no LockTip to show, and Worship is left out, so neither can
        // be asked in this way.
        if (!lock || type == EBuildingType::Worship) continue;
        Node& house = *showBuilding(type);
        pass(0.6);
        // Four points near the corners of the sign, 55 to each side of its middle and 17 above and
        // below. Where signs stand close together, a tap near an edge would be the first to go to
        // the neighbour.
        for (Point end : {Point{-55, 17}, {55, 17}, {-55, -17}, {55, -17}}) {
            stage.tap(house.toWorld({house.width / 2 + end.x, house.height * 0.05f - 8 + end.y}));
            ASSERT_EQ(frontWindow()->name, "LockTip") << house.name << end.x << end.y;
            // The window alone would prove little, since a neighbour's lock opens the same one.
            // The name in it tells whose lock was asked.
            EXPECT_EQ(see<Label>("name").text, qoFunctionUnlockTable[lock].name) << house.name << end.x << end.y;
            // Closed without fading, and given half a second, so that the next tap meets the city
            // and not the tip of the last one.
            frontWindow()->hide(false);
            pass(0.5);
            asked++;
        }
    }
    // A house adds four, so more than 12 means that at least four houses were tried. Without this
    // the test would also pass if the loop skipped them all.
    EXPECT_GT(asked, 12);
}

TEST_F(City, BringsEveryHouseIntoView) {
    for (int type = 1; type <= 18; type++) {
        if (type == 17) continue;
        // The scroll to the house takes time, so its place is read only after the 0.6 s. The
        // middle of its top edge must then lie clear of both sides of the stage.
        Ref<Node> house = showBuilding(type);
        ASSERT_TRUE(house) << type;
        pass(0.6);
        float x = house->toWorld({house->width / 2, 0}).x;
        EXPECT_TRUE(x > 90 && x < 1390) << house->name << " " << x;
    }
}

TEST_F(City, OpensWhatIsUnlocked) {
    EXPECT_TRUE(at("Arena/lock").visible == false && at("World/lock").visible == false);
    // Level 11 is one short of what the Arena asks and 12 is exactly enough, so the two steps pin
    // the limit itself and show that a lock can close again as well as open.
    g_GameData.set("BaseInfo", {{"PlayerId", 1234}, {"Level", 11}});
    pass(1.1);
    EXPECT_TRUE(at("Arena/lock").visible);
    EXPECT_EQ(dynamic_cast<Label&>(at("Arena/condition")).text, "玩家达到12级");
    g_GameData.set("BaseInfo", {{"PlayerId", 1234}, {"Level", 12}});
    pass(1.1);
    EXPECT_FALSE(at("Arena/lock").visible);
    tap("Arena");
    ASSERT_TRUE(frontWindow());
    EXPECT_EQ(frontWindow()->name, "Arena");
    // The city learns that it is covered only when time passes, not within the tap.
    pass(0.1);
    EXPECT_TRUE(home->covered);  // nobody draws what nobody sees
}

TEST_F(City, TheLeadersNamesStandClearOfWhatOpensTheirTerrace) {
    // The two leaders come from different handlers, one from the ranking across servers and one
    // from the arena. Both have to be filled, or the terrace would have a name too few to check.
    kCrossServerHandler->crossServerRankInfo = {
        {"RankList", offers({{{"Rank", 1}, {"PlayerBaseInfo", {{"HeadId", 2014}, {"RoleName", "江东书生"}}}}})}};
    kRankHandler->ArenaRankList = offers({{{"Rank", 1}, {"HeadId", 1001}, {"RoleName", "江东军师"}}});
    pass(1.1);
    auto& condition = at("Worship/condition");
    ASSERT_TRUE(condition.shown());
    int names = 0;
    for (auto& child : at("Worship").children()) {
        if (!dynamic_cast<Label*>(child.get())) continue;
        names++;
        EXPECT_FALSE(onStage(*child).meets(onStage(condition)));
    }
    // Proves that both names were there to be compared with the condition. With no label at all,
    // the loop would have found nothing wrong.
    EXPECT_EQ(names, 2);
}

TEST_F(City, ItsHintForBeginnersLeadsWhereItSays) {
    tap("btnHitMe");
    EXPECT_EQ(frontWindow()->name, "WarPath");
}

TEST_F(City, ItsHintForBeginnersCoversNoSignOfAHouse) {
    // At level 10 the hint is still up while some houses are locked, so that their conditions are
    // there to be checked besides their plates.
    g_GameData.set("BaseInfo", {{"PlayerId", 1234}, {"Level", 10}});
    pass(1.1);
    ASSERT_TRUE(at("btnHitMe").shown());
    // Sixteen looks a quarter of a second apart cover four seconds of its movement, since one look
    // could catch it at a harmless height.
    for (int i = 0; i < 16; i++, pass(0.25)) {  // it bobs
        Box hint = onStage(at("btnHitMe"));
        for (const char* house : {"Shop", "Legion", "Arena", "World", "Trial", "Kuafu"})
            for (const char* part : {"plate", "condition"}) {
                auto& sign = at(std::string(house) + "/" + part);
                if (!sign.shown()) continue;
                Box below = onStage(sign);
                // The sign is given the hint's own left edge and width, so only their heights
                // decide. A hint from 100 to 160 fails against a sign from 130 to 150 even if the
                // two are far apart sideways.
                EXPECT_FALSE(hint.meets({hint.x, below.y, hint.width, below.height})) << house << " " << part;  // once it is scrolled there
            }
    }
}

TEST_F(City, GreysTheWaysThatAreStillClosed) {
    // The number is the first level at which the way is open. For menuTask, level 2 has to be grey
    // and answer with LockTip, and level 3 has to be neither.
    for (auto [way, level] : {std::pair("menuTask", 3), {"btnWelfare/button", 5}, {"btnChat", 6}, {"menuFriend", 7}})
        for (bool open : {false, true}) {
            g_GameData.set("BaseInfo", {{"Level", open ? level : level - 1}});
            pass(1.1);
            EXPECT_EQ(at(way).grey == Node::Yes, !open) << way;
            tap(way);
            EXPECT_EQ(frontWindow()->name == std::string("LockTip"), !open) << way;
            answerNothing();
            while (frontWindow() != home.get()) frontWindow()->hide(false);
        }
}

TEST_F(City, ShowsAWindowASecondTime) {
    tap("Arena");
    answerNothing();
    // The reference keeps the window across its closing, so that the second tap can be checked on
    // the same object.
    Ref<qoBaseWnd> arena = frontWindow();
    arena->hide();
    pass(0.5);
    EXPECT_FALSE(arena->isShow());
    tap("Arena");
    // The first closing faded it out. Showing it again has to undo what the fade left behind, or
    // the window would be open and yet invisible.
    EXPECT_TRUE(arena->isShow() && arena->alpha == 1 && !arena->isFading());
}

TEST_F(City, MarksANewHouseUntilItIsVisited) {
    // A start and an end of 0 are enough for the offer to count as running here, so the house has
    // both its mark for being new and its mark for an offer.
    g_GameData.set("ActivityGm", Value::parse(R"({"DiscountShop":[{"GmBaseInfo":{"ActStartTm":0,"ActEndTm":0}}]})"));
    pass(1.1);
    EXPECT_TRUE(at("Shop/mark").visible && at("Shop/offer").visible);
    tap("Shop");
    EXPECT_FALSE(at("Shop/mark").visible);
    // The key contains the player's id, 1234 from the fixture, so a visit counts for one player
    // and not for the whole device.
    EXPECT_EQ(qoGameCore::getConfigValue("BuildIngGuide1234_7"), "1");
    qoGameCore::setConfigValue("BuildIngGuide1234_7", "");
}

TEST_F(City, ShowsWhatWaits) {
    kRedPointHandler->setStateValue(ERedPointType::Pub, 1);
    kRedPointHandler->setStateValue(ERedPointType::Bag, 1);
    pass(1.1);
    // Two places are set and two are not, one of each on a house and one on the menu, so a point
    // that lights up in the wrong place is noticed too.
    EXPECT_TRUE(at("Pub/notify").visible && at("notifyBag").visible);
    EXPECT_FALSE(at("Arena/notify").visible || at("notifyTask").visible);
}

TEST_F(City, ABorderThatNobodyKnowsIsTheCommonOne) {
    for (auto [border, shown] : {std::pair{5, "image/icon/headborder/5.png"}, {999, "image/icon/headborder/0.png"}}) {
        g_GameData["BaseInfo"].set("HeadBorderId", border);
        pass(1.1);
        EXPECT_EQ(see<Image>("spriteBorder").path, shown);
    }
}

TEST_F(City, TellsWhatOpensALockedHouse) {
    tap("Trial");
    EXPECT_EQ(see<Label>("condition").text, "通关普通副本第6章");
    // The first tap lands on the card and the second beside it. Each is given the half second that
    // a closing takes, so the card is seen to stay and not merely to be slow.
    stage.tap({740, 360});
    pass(0.5);
    EXPECT_EQ(frontWindow()->name, "LockTip");  // a touch on the card changes nothing, one beside it closes it
    stage.tap({200, 600});
    pass(0.5);
    EXPECT_EQ(frontWindow(), home.get());
}

TEST_F(City, KeepsWhatAPopUpLeavesLit) {
    tap("btnHeadExpTip");
    // The first number is the experience from the fixture. The second is looked up for level 20,
    // so the test still holds when the table is changed.
    EXPECT_EQ(see<Digits>("progress").text, "150/" + std::to_string(qoPlayerUpgradeTable.getExpNeed(20)));
    EXPECT_TRUE(at("head").visible && at("money").visible && at("btnChat").visible);
    EXPECT_FALSE(at("spriteHitMe").shown());
    EXPECT_FALSE(at("menu").visible || at("shortcut").visible);
    frontWindow()->hide();
    pass(0.5);
    EXPECT_TRUE(at("menu").visible && at("shortcut").visible);
}

TEST_F(City, ShowsAStoresReviewersNoOffersAndNoRanks) {
    g_IOSTSCheck = true;
    pass(1.1);
    // The flag is global and would reach into later tests, so it is put back at once. The checks
    // below read what the refresh before it has left on the nodes, as no time passes in between.
    g_IOSTSCheck = false;
    EXPECT_FALSE(at("shortcut").visible || at("Rank/plate").shown());
    EXPECT_TRUE(at("Shop/plate").shown());
}

TEST_F(City, LaysTheShownShortcutsSideBySide) {
    EXPECT_TRUE(at("btnFirstCharge").visible);  // one of the three offers to recharge
    EXPECT_FALSE(at("btnDbCardGift").visible || at("btnChargeComm").visible || at("btnSeven").visible);
    // Three places to the left of btnWelfare, counted in shown shortcuts. A hidden one that kept
    // its place would push this one further away.
    EXPECT_FLOAT_EQ(at("btnSamllGift").x, at("btnWelfare").x - 3 * step());
    // The offers follow one another. With the first three at state 2 and the last still at 0,
    // btnDbCardGift is up; once the last is at 2 as well, btnChargeComm takes its place.
    g_GameData.set("VipInfo", {{"FirstBuy", {{"State", 2}}},
                               {"FirstTwoCard", {{"State", 2}}},
                               {"FirstMonthCard", {{"State", 2}}},
                               {"FirstQuarterCard", {{"State", 0}}}});
    pass(1.1);
    EXPECT_TRUE(at("btnDbCardGift").visible);
    g_GameData["VipInfo"]["FirstQuarterCard"].set("State", 2);
    pass(1.1);
    EXPECT_TRUE(at("btnChargeComm").visible);
    EXPECT_FALSE(at("btnDbCardGift").visible);
    // An empty record is enough: that RebateAward exists at all brings btnRebate up, and it
    // displaces the other offers.
    g_GameData.set("ActivityAct", {{"RebateAward", Value::record()}});
    pass(1.1);
    EXPECT_TRUE(at("btnRebate").visible);
    EXPECT_FALSE(at("btnFirstCharge").visible || at("btnChargeComm").visible);
}

TEST_F(City, CountsDownToTheEndOfAnEvent) {
    double now = kTimeHandler->getServerTime();
    // Writes an end that lies the given seconds from now as the text a server would send, and
    // returns the countdown that the city makes of it. The time of day is cut from the timestamp
    // by hand, so the time zone has to be added before the remainder of a day is taken; the date
    // goes through its own function.
    auto ends = [&](double seconds) {
        Value info{{"ActEnd", SprintfYYYYMMDD(int64_t(now + seconds)) + " " +
                                  SprintfHHMMSS(std::fmod(now + seconds + kTimeHandler->getTimeZoneDelt(), 86400))}};
        g_GameData.set("ActivityGm", {{"LimitTimeForce", offers({{{"GmBaseInfo", info}}})}});
        pass(1.1);
        return dynamic_cast<Label&>(at("btnLimitForce/time")).text;
    };
    // Days are rounded up and hours down: 90000 seconds are 25 hours and read as 2 days, while
    // 7300 are a little over two hours and read as 2. Below an hour it shows minutes and seconds,
    // so 3000 give 50:00.
    EXPECT_EQ(ends(90000), "剩余:2天");
    EXPECT_EQ(ends(7300), "2小时");
    EXPECT_EQ(ends(3000), "50:00");
    EXPECT_TRUE(at("btnLimitForce").visible);
    ends(-1);
    EXPECT_FALSE(at("btnLimitForce").visible);
    // The event that had ended is given a new end, so that its shortcut comes back and can be
    // tapped.
    ends(3000);
    tap("btnLimitForce/clock");  // a finger on the time means the event
    EXPECT_EQ(frontWindow()->name, "GmTimeForceFight");
}

TEST_F(City, TheKingRoadIsThereOnceItsCountdownHasEnded) {
    g_GameData["BaseInfo"].set("Level", 50);
    auto start = double(GetTimeByDate("2024-01-01 05:00:00"));
    // Twenty seconds before the start the shortcut leads to the window with the countdown, and
    // five seconds after it to the King Road itself. Only the server's time is moved; the shortcut
    // is the same.
    for (auto [time, window] : {std::pair(start - 20, "KingRoadSubject"), {start + 5, "KingRoad"}}) {
        kTimeHandler->setServerTime(time);
        tap("btnKingRoad/button");
        EXPECT_EQ(frontWindow()->name, window);
        frontWindow()->hide();
        pass(1.1);
    }
}

TEST_F(City, AsksForAnEndedContestOnce) {
    // The contest ended five seconds ago, so the city asks for news of it. Four seconds hold
    // several refreshes, and one more message than before means that the later ones didn't ask
    // again while no answer had come.
    g_GameData.set("ActivityOp", {{"EndTm", kTimeHandler->getServerTime() - 5}});
    size_t before = wire->sent.size();
    pass(4);
    EXPECT_EQ(wire->sent.size(), before + 1);
    EXPECT_FALSE(at("btnMainOsRank").visible);
    EXPECT_TRUE(at("btnKingRoad").visible);  // and those after it are still looked after
}

TEST_F(City, PassingNewsLeavesTheShortcutsToBeSeen) {
    g_GameData.set("GuideBook", offers({{{"State", 0}}}));
    pass(1.1);
    ASSERT_TRUE(at("btnGuideBook").visible);
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
    pass(1);
    Box news = onStage(*findNode(shownWindow("Broadcast"), "strip"));
    // The parts of a shortcut are compared one by one and hidden ones are passed over, so an empty
    // margin or an unlit mark under the strip doesn't count as covered.
    for (const char* name : {"btnGuideBook", "btnKingRoad", "btnHead", "btnMail", "money1"})
        for (auto& part : at(name).children()) EXPECT_FALSE(part->visible && news.meets(onStage(*part))) << name << "/" << part->name;
}

TEST_F(City, FoldsTheSecondRowAway) {
    tap("btnMore");
    pass(1.1);
    float folded = at("btnKingRoad").toWorld({0, 0}).x;
    // The button has to stay on the stage when the row is folded, or nobody could unfold it again.
    for (auto& part : at("btnMore").children()) EXPECT_LT(part->toWorld({part->width, 0}).x, 1480);
    tap("btnMore");
    // Unfolding brings the row back by one shortcut to the left, the place that folding had taken
    // away.
    EXPECT_NEAR(at("btnKingRoad").toWorld({0, 0}).x, folded - step(), 1);
}

TEST_F(City, CallsOutWhatIsUrgentAfterFortySeconds) {
    kRedPointHandler->setStateValue(ERedPointType::Arena, 1);
    // Level 24 is one too low for the call. The 42 seconds are longer than the wait, so the level
    // and not the time is what keeps the tip away.
    g_GameData.set("BaseInfo", {{"Level", 24}});
    pass(42);
    EXPECT_FALSE(at("mainTip").visible);
    g_GameData.set("BaseInfo", {{"Level", 25}});
    showMainExpTipWnd();
    pass(42);  // time counts only while nothing stands before the city
    EXPECT_FALSE(at("mainTip").visible);
    // The wait is served in full after the window has gone. Had the time behind it counted, the
    // tip would have been up at the check before this.
    frontWindow()->hide();
    pass(42);
    EXPECT_TRUE(at("mainTip").visible);
    EXPECT_EQ(dynamic_cast<Label&>(at("lbMainTip")).text, "军事紧急！竞技场内杀声四起！（点击前往）");
    stage.cut = Stage::cutOn(1920, 1080);  // there the menu comes nearest to him
    // The touch lands 50 units from the right end of the tip, where a menu that reached over it
    // would take the touch first.
    stage.tap(at("btnMainTip").toWorld({at("btnMainTip").width - 50, at("btnMainTip").height / 2}));
    pass(0.5);
    EXPECT_EQ(frontWindow()->name, "Arena");
}

struct Streets : Game {  // with people in them
    Streets() {
        Value heroes = Value::list();
        for (int hero : {2002, 2004, 1001}) heroes.add({{"HeroBaseInfo", {{"TemplateId", hero}}}});
        g_GameData.set("HeroList", heroes);
        // With the anchor at zero, a point inside the street is measured from its origin, and
        // there is no city around it to shift or cover the walkers.
        street->anchor = {};
        stage.root->add(street);
    }
    // Walkers that aren't in use stay among the children, hidden, so they are left out. The list
    // is a copy and holds good even if a tap changes the children while it is gone through.
    std::vector<qoMainScene_Hero*> walking() {
        std::vector<qoMainScene_Hero*> all;
        for (auto& node : street->children())
            if (auto* walker = dynamic_cast<qoMainScene_Hero*>(node.get()); walker && !walker->isHide) all.push_back(walker);
        return all;
    }
    // Declared before the walkers because they are constructed with it, and members are made in
    // this order. Both exist before the constructor's body sets the heroes, so the walkers read
    // those later, at a refresh.
    Ref<Node> street = make<Node>();
    Walkers walkers{street, {{100, 100}, {400, 100}, {700, 100}, {1000, 100}, {1300, 100}}};
};

TEST_F(Streets, NobodyWalksTwice) {
    // A minute in steps of one second: first the call that may send somebody out, then 30 frames
    // in which those on the street walk on.
    for (int second = 0; second < 60; second++) {
        walkers.onSecond();
        for (int i = 0; i < 30; i++) stage.update(1 / 30.f);
        std::set<int> seen;
        // The insertion fails for an id that is already in the set, which is how a double is
        // found. Three heroes are known, so more than three different ids would be wrong as well.
        for (auto* walker : walking()) EXPECT_TRUE(seen.insert(walker->playerDetail.id()).second);
        EXPECT_LE(seen.size(), 3u);
    }
    kFriendHandler->frienddata = {
        {"FriendsList", offers({{{"PlayerBaseInfo", {{"PlayerId", 77}, {"RoleName", "刘备"}, {"HeadId", 2001}}}}})}};
    // The new friend has to be out at once, without waiting for the next second to come round.
    walkers.refreshHero();
    EXPECT_TRUE(std::ranges::any_of(walking(), [](auto* walker) { return walker->playerDetail.id() == 77; }));
}

TEST_F(Streets, NobodyWalksTwiceOnceAStrangerHasBecomeAFriend) {
    Value liubei = {{"PlayerId", 77}, {"RoleName", "刘备"}, {"HeadId", 2001}};
    Value guanyu = {{"PlayerId", 78}, {"RoleName", "关羽"}, {"HeadId", 2002}};
    kFriendHandler->FriendsRecommendAckData = {{"RecommendList", offers({liubei})}};
    for (int second = 0; second < 300; second++) {
        // He may already be walking as a stranger when he turns up among the friends, and he is
        // still in the list of recommended players. Both lists now name player 77, and he must not
        // be sent out once from each.
        if (second == 3) {
            kFriendHandler->frienddata = {{"FriendsList", offers({{{"PlayerBaseInfo", liubei}}})}};
            kFriendHandler->FriendsRecommendAckData = {{"RecommendList", offers({liubei, guanyu})}};
        }
        walkers.onSecond();
        for (int i = 0; i < 30; i++) stage.update(1 / 30.f);
        for (int player : {77, 78})
            EXPECT_LE(std::ranges::count(walking(), player, [](auto* walker) { return walker->playerDetail.id(); }), 1) << second;
    }
}

TEST_F(Streets, WhoEndsTheFriendshipIsAStrangerAndGoes) {
    Value friends = offers({{{"PlayerBaseInfo", {{"PlayerId", 77}, {"RoleName", "刘备"}, {"HeadId", 2001}}}}});
    auto isThere = [&] { return std::ranges::any_of(walking(), [](auto* walker) { return walker->playerDetail.id() == 77; }); };
    kFriendHandler->frienddata = {{"FriendsList", friends}};
    // Without heroes of the player's own the street has room for the friend, and the refresh is
    // sure to find him.
    g_GameData.remove("HeroList");
    walkers.refreshHero();
    ASSERT_TRUE(isThere());
    for (int i = 0; i < 60; i++) stage.update(1 / 30.f);
    kFriendHandler->frienddata = {{"FriendsList", Value::list()}};
    for (auto* walker : walking())
        if (walker->playerDetail.id() == 77) stage.tap(walker->toWorld({0, 40}));
    // The tap goes by what he is now and not by what he was when he set out, so it opens the
    // window for strangers although he still walks as before.
    EXPECT_EQ(frontWindow()->name, "FriendRecommend");
    // Forty seconds let him finish his walk. He isn't taken off the street in the middle of it,
    // but the refresh after it must not send him out again.
    for (int i = 0; i < 1200; i++) stage.update(1 / 30.f);
    walkers.refreshHero();
    EXPECT_FALSE(isThere());
}

TEST_F(Streets, AFriendWalksUnderTheNameThatHeBearsNow) {
    std::set<std::string> names;
    for (const char* name : {"刘备", "刘皇叔"}) {
        kFriendHandler->frienddata = {
            {"FriendsList", offers({{{"PlayerBaseInfo", {{"PlayerId", 77}, {"RoleName", name}, {"HeadId", 2001}}}}})}};
        walkers.refreshHero();
        for (auto* walker : walking())
            for (auto& part : walker->children())
                if (auto* label = dynamic_cast<Label*>(part.get()); label && walker->playerDetail.id() == 77) names.insert(label->text);
        // Forty seconds let the first walk end, so that he sets out anew with the changed name.
        // The set gathers the labels from both rounds and must hold the two names and nothing
        // else.
        for (int i = 0; i < 1200; i++) stage.update(1 / 30.f);
    }
    EXPECT_EQ(names, (std::set<std::string>{"刘备", "刘皇叔"}));
}

TEST_F(Streets, ANameStandsCloseOverItsHead) {
    auto heightOf = [&](int hero) {
        // A walker on his own, outside the street. His five points are all zero, as only the
        // height of the name over him matters; a walker without a label would give 0 and fail both
        // checks.
        auto walker = make<qoMainScene_Hero>(std::vector<Point>(5));
        walker->refresh({Walker::Friend, {{"PlayerBaseInfo", {{"PlayerId", 77}, {"RoleName", "刘备"}, {"HeadId", hero}}}}});
        for (auto& part : walker->children())
            if (auto* name = dynamic_cast<Label*>(part.get())) return name->y;
        return 0.f;
    };
    constexpr int OnFoot = 1001, Mounted = 2014;
    // The name hangs 24 units higher over a rider than over a man on foot, so one fixed height
    // would not do for both.
    EXPECT_FLOAT_EQ(heightOf(OnFoot), 128);
    EXPECT_FLOAT_EQ(heightOf(Mounted), 152);
}

TEST_F(Streets, StopsForAFinger) {
    walkers.refreshHero();
    for (int i = 0; i < 60; i++) stage.update(1 / 30.f);
    // at() throws when nobody walks, so the test fails here and doesn't go on with an invalid
    // pointer.
    auto* hero = walking().at(0);
    stage.tap(hero->toWorld({0, 40}));
    Point place{hero->x, hero->y};
    // The 85 frames are about 2.8 seconds, in which he must not move at all. With 30 more it is
    // about 3.8, and by then he has to be walking again, so the stop lasts some three seconds.
    for (int i = 0; i < 85; i++) stage.update(1 / 30.f);
    EXPECT_EQ((Point{hero->x, hero->y}), place);
    for (int i = 0; i < 30; i++) stage.update(1 / 30.f);
    EXPECT_NE((Point{hero->x, hero->y}), place);
}

// ---- The way in

struct TinyPictures {  // so that nobody waits for them. No later test finds them: the game that held them has gone by then.
    TinyPictures() {
        // The size asked for is ignored, and whatever the path, the picture is 4 by 4.
        stock.picture = [](std::string_view, int, int) { return Picture(4, 4); };
    }
    ~TinyPictures() {
        // The drawing function is put back before the textures are thrown away, so that whatever
        // is asked for next is drawn in full.
        stock.picture = drawn;
        Texture::purge();
    }
    // Set before the constructor's body runs, so it holds the real function and not the tiny one.
    decltype(stock.picture) drawn = stock.picture;
};

// TinyPictures comes first among the bases and is therefore destroyed last, after Game has let go
// of its textures. In any other order the purge would come while they are still held.
struct Loading : TinyPictures, Evening, Game {
    int load() {  // how many frames it takes
        int frames = 0;
        // The loading window fades both when it comes and when it goes. During the first 20 frames
        // a fade is taken for the coming and the loop runs on; after that a fade, or another
        // window in front, means that loading is over.
        for (showLoadingWnd(); frontWindow() && frontWindow()->name == "Loading" && !frontWindow()->isFading() | (frames < 20); frames++)
            stage.update(1 / 60.f);
        return frames;
    }
    int count(MSG_ID id) {
        // Looks for the number of the message in the text of each frame sent, so the frames
        // needn't be parsed.
        return int(std::ranges::count_if(wire->sent, [&](auto& frame) { return frame.find(std::to_string(int(id))) != frame.npos; }));
    }
};

TEST_F(Loading, LeadsHomeOnce) {
    g_GameData.set("BaseInfo", {{"RoleName", "赵云"}, {"Level", 30}});
    int frames = load();  // a picture a frame; nine more once a new player has come
    EXPECT_TRUE(frames == 97 || frames == 106) << frames;
    answerNothing();
    pass(0.5);
    // Two posters lie over the city on arrival, and each has to be there to be dismissed before
    // the main window is in front.
    for (int poster = 0; poster < 2; poster++) EXPECT_TRUE(tap("btnKnow"));
    EXPECT_EQ(frontWindow()->name, "Main");
    EXPECT_EQ(count(MSG_ID::WS_Login_GameComplete_Req), 1);
    EXPECT_EQ(count(MSG_ID::WS_Rank_Arena_Req), 1);
    // The ranks were asked for during loading and not by the player, so the answer is only stored.
    answer(MSG_ID::WS_Rank_Arena_Ack,
           {{"RankList", offers({{{"Rank", 1}, {"HeadId", 2002}, {"RoleName", "吕布"}, {"OfficeQuality", 3}}})}});
    EXPECT_EQ(frontWindow()->name, "Main");  // the ranks are known, and no window opens
    EXPECT_EQ(kRankHandler->getArenaRankData(1)["RoleName"].text(), "吕布");
}

TEST_F(Loading, DrawsOnlyWhatHasNotBeenSeenYet) {  // he has played before, and comes again
    // Static, so that the function below can fill it without capturing anything. It would keep its
    // paths from one run to the next and is therefore cleared first.
    static std::set<std::string, std::less<>> drawn;
    drawn.clear();
    Texture::purge();  // those of earlier tests
    stock.picture = [](std::string_view path, int, int) {
        drawn.emplace(path);
        return Picture(4, 4);
    };
    // Stands for a picture that is already in use somewhere. The purge before it matters: a
    // texture left by an earlier test would not be drawn again, and the second check would fail.
    Texture::of("ui/image/task/task_daily.jpg")->placed(make<Counted>());
    load();
    EXPECT_FALSE(drawn.contains("ui/image/task/task_daily.jpg"));
    EXPECT_TRUE(drawn.contains("ui/image/task/task_success.jpg"));
}

TEST_F(Loading, ShowsTheRoleThatWasMadeSinceTheCityWasDrawn) {
    g_GameData.set("BaseInfo", {{"PlayerId", 1}});
    // Draws the city ahead of time, while the player has no name yet. What was prepared then must
    // not be shown as it was once the role has been made.
    mainPictures();
    g_GameData.set("BaseInfo", {{"PlayerId", 1}, {"RoleName", "貂蝉"}});
    showMain();
    EXPECT_EQ(see<Label>("lbName").text, "貂蝉");
}

TEST_F(Loading, ARiseInVipThatComesMeanwhileIsToldAtHome) {
    g_GameData.set("BaseInfo", {{"RoleName", "赵云"}, {"Level", 30}, {"VipLevel", 1}});
    showLoadingWnd();
    // The rise from 1 to 2 arrives while the loading window is in front. It has to be remembered
    // and not dropped, and is told by the first update at home.
    g_Self->updateBaseInfo({{"RoleName", "赵云"}, {"Level", 30}, {"VipLevel", 2}});
    // Waits for the city for at most 300 frames, five seconds, so that a loading that never ends
    // fails the test and doesn't hang it.
    for (int frames = 0; frames < 300 && !shownWindow("Main"); frames++) stage.update(1 / 60.f);
    ASSERT_TRUE(shownWindow("Main"));
    g_Self->update(1 / 30.0);
    EXPECT_TRUE(shownWindow("ShowVipLevelUp"));
}

// ---- What has opened

struct Announced : City {
    Announced() { pass(0.2); }
    // An announcement takes no touch while it is still appearing, so the tap has to come after a
    // second and a half.
    void leaveIt() {
        pass(1.5);
        tap("finish");
        pass(0.3);
    }
};

TEST_F(Announced, OneAfterTheOtherWhenThePlayerIsHome) {
    showMainExpTipWnd();
    pass(0.3);
    // Tech is pushed twice. It is told once, then the Arena, and at the end the city is in front,
    // so the repeat was dropped.
    for (int func : {EFuncType::Tech, EFuncType::Arena, EFuncType::Tech}) kNewFunctions->pushHomeFunShow(qoFunctionUnlockTable[func]);
    pass(1);
    EXPECT_EQ(frontWindow()->name, "MainExpTip");
    frontWindow()->hide();
    pass(0.3);
    ASSERT_EQ(frontWindow()->name, "ShowNewFunc");
    EXPECT_EQ(see<Label>("name").text, "学府");
    tap("finish");  // too early: it is still appearing
    EXPECT_EQ(frontWindow()->name, "ShowNewFunc");
    leaveIt();
    EXPECT_EQ(see<Label>("name").text, "竞技场");
    pass(1.5);
    tap("btnGo");
    EXPECT_EQ(frontWindow()->name, "Arena");
    frontWindow()->hide();
    pass(0.5);
    EXPECT_EQ(frontWindow(), home.get());
}

TEST_F(Announced, TheCityStaysDarkBetweenTwo) {
    for (int func : {EFuncType::Tech, EFuncType::Arena}) kNewFunctions->pushHomeFunShow(qoFunctionUnlockTable[func]);
    pass(2);
    Ref<qoBaseWnd> window = frontWindow();
    ::tap("finish");
    // Looks at about a second in small steps, because a flash of the lit city between two
    // announcements might last a single frame. The same window has to stay more than half opaque
    // and the money hidden throughout.
    for (int frame = 0; frame < 20; frame++) {
        stage.update(1 / 60.f);
        EXPECT_TRUE(window->alpha > 0.5f && !findNode(home.get(), "money")->visible) << frame;
        pass(1 / 30.0);
    }
    EXPECT_EQ(see<Label>("name").text, "竞技场");
}

TEST_F(Announced, WhoGoesToTheOneIsntToldOfTheNextOnHisWay) {
    g_GameData.set("BaseInfo", {{"Level", 22}});
    for (int func : {EFuncType::FriendsBoss, EFuncType::Tech}) kNewFunctions->pushHomeFunShow(qoFunctionUnlockTable[func]);
    pass(1.8);
    tap("btnGo");
    pass(1);
    // The player has chosen to go, but the city is in front until the server answers. That gap
    // must not be taken for his being home, or the next announcement would come between him and
    // the window he asked for.
    EXPECT_EQ(frontWindow(), home.get());  // that window waits for its answer
    answer(MSG_ID::WS_FriendsBoss_GetInfo_Ack, {{"BossInfo", {{"BossList", Value::list()}}}});
    pass(1);
    EXPECT_EQ(frontWindow()->name, "FriendBossList");
    frontWindow()->hide();
    pass(1);
    EXPECT_EQ(see<Label>("name").text, "学府");
}

TEST_F(Announced, WhatIsToldAtOnceStillFollowsTheRiseThatOpenedIt) {
    // A copy, so that the changed time of showing doesn't stay in the table for other tests.
    qoFunctionUnlockRecord atOnce = qoFunctionUnlockTable[EFuncType::Tech];
    atOnce.showTime = EFunShowTime::Imm;
    // Told while the player is still at level 20, so that the 21 set next counts as a rise.
    kNewFunctions->tellLevel();
    g_GameData.set("BaseInfo", {{"Level", 21}});
    showMainExpTipWnd();
    // Even one that is to be shown at once waits behind the open window, and then behind the rise
    // in level, since that is what opened it.
    kNewFunctions->pushHomeFunShow(atOnce);
    pass(1);
    EXPECT_EQ(frontWindow()->name, "MainExpTip");
    checkShowLevelUpWnd();
    pass(1);
    ASSERT_EQ(frontWindow()->name, "ShowLevelUp");
    leaveIt();
    EXPECT_EQ(frontWindow()->name, "ShowNewFunc");
}

TEST_F(Announced, ARiseInVipLeavesTheLessonAndWhatIsCelebratedAlone) {
    g_Guide->welcome();
    checkShowNewFuncWndImmRecord(EFuncType::Arena);
    pass(1);
    ASSERT_TRUE(g_Guide->isGuiding());
    // The rise is noted once and then held back through three updates: under the announcement,
    // during the lesson, and under the second announcement. It comes only when all of them are
    // over.
    g_Self->updateBaseInfo({{"RoleName", "赵云"}, {"Level", 20}, {"VipLevel", 2}});
    g_Self->update(1 / 30.0);
    EXPECT_FALSE(shownWindow("ShowVipLevelUp"));
    frontWindow()->hide();
    g_Self->update(1 / 30.0);
    EXPECT_FALSE(shownWindow("ShowVipLevelUp"));      // the lesson goes on
    checkShowNewFuncWndImmRecord(EFuncType::Legion);  // of which there is none
    g_Self->update(1 / 30.0);
    EXPECT_FALSE(shownWindow("ShowVipLevelUp"));
    leaveIt();
    g_Self->update(1 / 30.0);
    EXPECT_TRUE(shownWindow("ShowVipLevelUp"));
}

TEST_F(Announced, AfterARestartToo) {
    NewFunctions::setNewFunLocalFlag(qoFunctionUnlockTable[EFuncType::World], true);
    // A second object knows nothing of what the first was told, just as after a restart. It can
    // learn of World only from the stored flag.
    NewFunctions again;
    again.checkNewFunction();
    EXPECT_EQ(see<Label>("name").text, "世界");
}

TEST_F(City, AdvisesThePlayer) {
    g_GameData.set("BaseInfo", {{"RoleName", "赵云"}, {"Level", 30}});
    g_GameData.set("Formation", {{"FV", 50000}});
    showBeStrongWnd();
    EXPECT_EQ(see<Rows>("types").count(), 9);
    tap("tab2");
    EXPECT_EQ(see<Digits>("power").text, "50000");
    EXPECT_EQ(see<Digits>("recommended").text, "63000");
    EXPECT_EQ(see<Rows>("ways").count(), 6);
    tap("types/3/type");
    EXPECT_EQ(see<Label>("ways/0/name").text, "科技升级");
    EXPECT_FALSE(see<Node>("ways/0/stars").visible);
    tap("tab1");
    // The ninth row lies outside the part that is seen, and a row has to be in view before it can
    // be tapped.
    see<Rows>("types").showRow(8);
    tap("types/8/type");
    tap("tab2");
    tap("tab1");
    EXPECT_GT(see<Rows>("types").offset().y, 0);  // the chosen one can still be seen
}

// ---- Memory stays as it is, however often windows come and go

extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

TEST_F(City, TakesNoMoreMemoryForAThousandWindows) {
    // The function is declared weak, so its address is null in a build without the sanitizer.
    // There is then nothing to measure with, and the test is skipped.
    if (!__sanitizer_get_current_allocated_bytes) GTEST_SKIP();
    Value skills = Value::list();
    for (int slot = 1; slot <= 5; slot++) skills.add({{"Index", slot}, {"SkillId", 10010 + slot - 1}, {"Level", 3}});
    // A hero with five skills gives the windows real content to lay out, so that they allocate
    // more than an empty list would need.
    g_GameData.set("HeroList",
                   offers({{{"HeroBaseInfo", {{"TemplateId", 1001}, {"Level", 30}, {"Star", 3}, {"Quality", 5}}}, {"SkillList", skills}}}));
    int opened = 0;
    auto visitAll = [&] {
        // Goes through the windows that have registered themselves, so a new one is covered
        // without being added here. Main is left out because the test lives in it.
        for (auto* window = AnyWindow::first; window; window = window->next) {
            if (window->name == std::string("Main") || (window->traits & (OnTop | Passing))) continue;
            lookAt(*window);
            pass(0.1);
            // One window may bring up others, so they are closed until the city is in front again.
            for (qoBaseWnd* front = frontWindow(); front && front != home.get(); front = frontWindow()) front->hide(false);
            opened++;
        }
        // Windows and textures are thrown away after each round, so what is left in memory
        // afterwards is what was not given back.
        g_Scene->freeWnd();
        Texture::purge();
        pass(0.1);
    };
    for (int i = 0; i < 3; i++) visitAll();  // tables are read, texts are laid out, lists have grown
    size_t before = __sanitizer_get_current_allocated_bytes();
    opened = 0;
    // The variable WINDOWS asks for a longer run. Rounds are always finished, so more windows may
    // be opened than were asked for, and the average is taken over the real number.
    int enough = std::getenv("WINDOWS") ? std::atoi(std::getenv("WINDOWS")) : 100;
    while (opened < enough) visitAll();
    // Both counts become doubles before the subtraction: with less memory in use than before, the
    // unsigned difference would wrap round to a huge number.
    double each = (double(__sanitizer_get_current_allocated_bytes()) - double(before)) / opened;
    printf("%d windows, %.0f bytes each\n", opened, each);
    EXPECT_LT(each, 100);
}
