/*
 * Plays the war of legions, the legion disputes and the race for the throne, with the server's
 * records and the client's windows both within reach of the tests. Warlord builds a player who
 * leads a legion and is logged in; AtWar goes on from there, empties the war of its fighters and
 * enlists him, with one enemy kept aside for bringFoe. A test typically changes the server's
 * records, moves the clock, and then lets the client run or log in again before it looks at
 * handlers and windows. The order matters: what is set after a window has asked for its data stays
 * unknown to the client until the next request.
 */
#include "base/Store.h"
#include "client/core/qoMemoryManager.h"
#include "client/ui/named.h"
#include "engine/Screen.h"
#include "features/chat/Broadcast.h"
#include "features/chat/chat.h"
#include "features/city/qoLinkHelper.h"
#include "features/friends/msg_Friends.h"
#include "features/legion/legion.h"
#include "features/legion/msg_Legion.h"
#include "features/legion/qoLegionHandler.h"
#include "features/legionwar/legionwar.h"
#include "features/legionwar/msg_LegionDispute.h"
#include "features/legionwar/msg_LegionWar.h"
#include "features/legionwar/qoLegionDisputeHandler.h"
#include "features/legionwar/qoLegionWarHandler.h"
#include "features/legionwar/warDisplay.h"
#include "features/session/sync.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include "server/legion/legionDispute.h"
#include "server/legion/legionWar.h"
#include "support/fought.h"
#include <cmath>
#include <numeric>
#include <set>

using Money = ECommonAwardType;

// He leads the best legion, and a new world is in the midst of a war.
struct Warlord : Fought {
    // The heroes must be gained before their level, quality and star can be copied from the first
    // hero, and the line-up names them after that. The login comes last but for the requests that
    // need it, so that the client starts with the finished player.
    Warlord() {
        for (int hero : {2002, 2004, 2014}) {
            player->gain({Money::Hero, hero, 1});
            for (auto* field : {"Level", "Quality", "Star"}) infoOf(player->hero(hero)).set(field, infoOf(player->hero(firstHero))[field]);
        }
        player->own("Formation").set("Layout", Value::list({2002, 0, 2004, 0, 2014, 0, firstHero, 0, 0, 0, 0, 0}));
        leadBestLegion(*player);
        legionOf(player->id()).data.set("Adviser", Value::list());  // so it is his alone to sign it up
        login();
        WS_Legion_GetData_Req();
        pass(0.1);
        // The guide opens when the day kept here is another than that of the war, and would then
        // lie over the map in the tests below. The day of the current war's fight is therefore
        // noted as seen. The test of the guide puts an old day back.
        qoGameCore::setConfigValue("legionWarGuide", SprintfYYYYMMDD(warBaseInfo()["FightStartTm"].num()));
    }
    // Moves the clock in one jump and then lets the client run for a little over a second, so that
    // what is looked at once a second has its turn. The argument is in seconds, while moveClock
    // wants milliseconds. A skip of 0 lets the client run without a jump.
    void skip(double seconds) {
        moveClock(int64_t(seconds * 1000));
        pass(1.1);
    }
    // Half a second is given to the news before the strip is measured, and the boxes are compared
    // as they lie on the stage, so it doesn't matter in which parent a control sits. The news are
    // cleared at the end, so that a second call in the same test starts without them.
    void expectClearOfNews(std::initializer_list<const char*> controls) {
        g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
        pass(0.5);
        Box strip = onStage(*findNode(shownWindow("Broadcast"), "strip"));
        for (auto* control : controls) EXPECT_FALSE(strip.meets(onStage(see<Node>(control)))) << control;
        g_Broadcast.clear();
    }
    int has(Money type) { return player->count({type, 0, 0}); }
    // Counts over whatever the wire has sent since it was made, not since the last call. A test
    // that expects 1 therefore also says that nothing before it sent such a request.
    int count(MSG_ID id) {
        return int(
            std::ranges::count_if(wire->sent, [id](auto& frame) { return Value::parse(frame)["Header"]["MsgID"].num() == int(id); }));
    }
    Value fields(MSG_ID id) { return Value::parse(sent(id))["Msg"]; }
    // Looks through the whole of the player's data as text, not just his mails. A title thus has
    // to be one that stands nowhere else in his data.
    bool letter(std::string_view title) { return player->data.json().find(title) != std::string::npos; }
};

// He stands alone on the map, but for whom a test puts there.
struct AtWar : Warlord {
    // The enemy has to be picked from the ranking before the list of fighters is emptied, since
    // afterwards there would be nobody to rank. He is then on no point until bringFoe adds him
    // again. The player is enlisted last, or he would be swept away with the others.
    AtWar() {
        War war = warNow();
        foe = war.ranked("DKP", enemyOf(war.forceOf(legionOf(player->id())))).front();
        war.data.set("Fighters", Value::list());
        self = war.enlist(player->id(), legionOf(player->id()));
    }
    // The place has to be set before the map is opened, because the client asks for it then. A
    // failed ASSERT in here leaves this helper and not the test that called it, so the test goes
    // on and may report more failures after the first. The same holds for enterField.
    void open(int point) {
        self.data.set("ToPoint", point);
        openLegionWar();
        ASSERT_TRUE(until("LegionWarForce"));
    }
    // The new record is built in full from the old one before it replaces it, so his number, name
    // and side survive and the rest, such as earlier kills or times, is dropped. The return to the
    // city lies 999 seconds ahead, which keeps him from acting on his own while a test runs. Call
    // it before enterField, or the field is drawn without him.
    void bringFoe(int point) {
        foe.data = {{"PlayerId", foe.id()},
                    {"RoleName", foe.data["RoleName"]},
                    {"ForceId", foe.force()},
                    {"ToPoint", point},
                    {"BackCityTm", serverTime() + 999}};
        warNow().data["Fighters"].add(foe.data);
    }
    // Goes the way of a user: map, panel of the point, field. He has to stand on the point for
    // this, which open sees to by placing him there first.
    void enterField(int point) {
        open(point);
        tap(std::to_string(point) + "/open");
        tap("point/enter");
        ASSERT_TRUE(until("LegionWarBattleField"));
    }
    Fighter self, foe;
};

// Each road is listed at both of its ends, so the sum over the points counts it twice: 62 ends are
// 31 roads. A road added to one list alone fails at isNear, and one added to both changes the sum.
TEST(WarMap, RoadsLeadBothWaysAndBendAlike) {
    size_t ends = 0;
    for (auto& point : qoWarMapPointTable) {
        EXPECT_EQ(point.resAwardList.size(), isCamp(point.pointId) ? 0u : 1u);
        for (int near : point.nearIdList) EXPECT_TRUE(qoWarMapPointTable[near].isNear(point.pointId)) << near;
        ends += point.nearIdList.size();
    }
    EXPECT_EQ(ends, 62u);
    // The bend is asked for in both directions, since a march back has to follow the same line.
    // Between two points without a bend the answer converts to false.
    EXPECT_EQ(bendBetween(1102, 1101), (Point{526, 887}));
    EXPECT_EQ(bendBetween(1101, 1102), (Point{526, 887}));
    EXPECT_FALSE(bendBetween(1103, 1104));
}

TEST_F(Warlord, PeopleTakePointsFightAndScoreByThemselves) {
    War war = warNow();
    for (int force : {RedForce, BlueForce}) {
        EXPECT_GT(war.data["Sides"][force]["Score"].num(), 10000);
        EXPECT_GT(war.scoreSpeed(force), 10);
        EXPECT_GT(war.ranked("Kills", force).front()["Kills"], 0);
    }
}

// Walks through 200 steps of ten seconds, a little over 33 minutes of war, and looks at whoever
// stands on a point outside the camps and has his waiting time for a fight running. Such a person
// must have an opponent to be seen with.
TEST_F(Warlord, WhoeverCannotBeAttackedIsSeenFighting) {
    for (int step = 0; step < 200; step++, moveClock(10'000)) {
        War war = warNow();
        for (auto& one : war.fighters()) {
            if (isCamp(one.point()) || !one.standsAt(one.point(), war.now) || !one.waits("FightTm", war.now)) continue;
            // The first half asks whether the field is there, the second whether its number is
            // zero. An attack noted with the number 0 is one on a boss, for which no other person
            // needs to be found.
            bool fightsBoss = one.data["Attacked"] && !one["Attacked"];
            // A duel is noted with the attacker, so it has to be looked for from both ends: the
            // other may have attacked him, or he the other.
            EXPECT_TRUE(fightsBoss || std::ranges::any_of(war.standing(one.point()), [&](auto& other) {
                            return other["Attacked"] == one.id() || one["Attacked"] == other.id();
                        }));
        }
    }
}

// Eight wars are fought for each choice, and both sides must turn up among the winners. With 0 his
// legion stays out, since nobody signs it up: it has no adviser here.
TEST_F(Warlord, EitherSideMayWinWhicheverHisLegionJoins) {
    std::string own = std::to_string(legionOf(player->id()).id());
    for (int joins : {0, RedForce, BlueForce}) {
        std::set<int> winners;
        for (int round = 0; round < 8; round++) {
            // Goes to the start of the next sign-up first, so that the choice is written into the
            // new war and not into the one that is ending. The second jump covers sign-up, muster
            // and fight, after which a winner is noted.
            moveClock(int64_t(warNow().nextSignUp() - serverTime()) * 1000);
            if (joins) warCalendar().data["Forces"].set(own, joins);
            moveClock((SignUpSeconds + MusterSeconds + FightSeconds) * 1000LL);
            winners.insert(warNow().data["Winner"].num());
        }
        EXPECT_EQ(winners.size(), 2u) << joins;
    }
}

// Else his side would lose most wars, whatever he does.
TEST_F(Warlord, HisSideIsNotShortOfPeopleWhicheverItIs) {
    constexpr int Rounds = 40;
    for (int joins : {RedForce, BlueForce}) {
        // Adds the people of the legions on his side and takes off those of the rest. The bound
        // below is one person a war: over 40 wars a sum of -39 still passes, and -40 fails.
        int more = 0;  // than on the other, in all rounds
        for (int round = 0; round < Rounds; round++) {
            moveClock(int64_t(warCalendar().nextSignUp() - serverTime()) * 1000);
            warCalendar().data["Forces"].set(std::to_string(legionOf(player->id()).id()), joins);
            moveClock(SignUpSeconds * 1000LL);
            War war = warCalendar();
            for (auto& legion : legions()) more += int(peopleOf(legion).size()) * (war.forceOf(legion) == joins ? 1 : -1);
        }
        EXPECT_GT(more, -Rounds) << joins;
    }
}

// On ways of the same length. Else one side would take the other's points in passing.
TEST_F(Warlord, PeopleMarchThroughTheirOwnLand) {
    // Jumps to the moment the fight begins and then looks every 20 seconds until it is over.
    // Asking for the war anew in the head of the loop is what lets it go on with the clock; with
    // the old one kept, the state would be that of the start.
    moveClock(int64_t(warNow().nextSignUp() + SignUpSeconds + MusterSeconds - serverTime()) * 1000);
    for (War war = warNow(); war.state() == ELegionWarState::Fighting; war = warNow()) {
        for (auto& person : war.fighters())
            EXPECT_NE(qoWarMapPointTable[person.point()].randPlayer, enemyOf(person.force())) << person.force() << " " << person.point();
        moveClock(20'000);
    }
}

TEST_F(Warlord, TheGuideHoldsHimOnceForEachDayOfWar) {
    // An old day makes the guide appear on the next opening of the map. From here on the test must
    // not set it again, since the last part checks that closing the guide has noted today's war.
    qoGameCore::setConfigValue("legionWarGuide", "2001-01-01");
    showLegionSceneWnd();
    tap("war");
    ASSERT_TRUE(until("LegionWarForce"));
    EXPECT_TRUE(kLegionWarHandler->firstFight);
    // This tap comes while the button still counts down and must do nothing. The countdown is then
    // followed to its last second, at which the button is still disabled, and only after 1.1
    // seconds more does leaving work.
    tap("known");
    EXPECT_TRUE(see<Node>("guide").visible);
    EXPECT_TRUE(until([this] { return see<Button>("known").title->text == "我知道了(1)"; }, 6));
    EXPECT_FALSE(see<Button>("known").enabled);
    pass(1.1);
    goBack();  // to the map, not out of it
    EXPECT_FALSE(see<Node>("guide").visible);
    // Where closing leads depends on where the map was opened from: back to the legion's scene
    // here, and to no window at all when it was opened without it, as further down.
    tap("close");
    ASSERT_TRUE(until("LegionScene"));
    frontWindow()->hide();
    openLegionWar();  // as from the city
    ASSERT_TRUE(until("LegionWarForce"));
    tap("close");
    EXPECT_TRUE(until([] { return !frontWindow(); }));
    showLegionSceneWnd();
    tap("war");
    ASSERT_TRUE(until("LegionWarForce"));
    EXPECT_FALSE(see<Node>("guide").visible);
}

TEST_F(Warlord, AnyHourOfTheDayFindsTheSignUpOpenWithinAWeek) {
    constexpr int Hours = 24, Week = 7, Hour = 3600'000;
    // The clock is moved a week by the inner loop, which ends at the same hour as it began, and
    // three hours by the outer one. The hours counted are those since the start of the test.
    for (int hour = 0; hour < Hours; hour += 3, moveClock(3 * Hour)) {
        int open = 0;
        // This works because a day is no multiple of the time between two sign-ups. With five
        // hours between them, as a later test expects, 24 hours leave a rest of 4, so from day to
        // day the same hour falls 0, 4, 3, 2 and 1 hours into a round.
        for (int day = 0; day < Week; day++, moveClock(Hours * Hour)) open += warCalendar().state() == ELegionWarState::Apply;
        EXPECT_GT(open, 0) << hour;
    }
}

TEST_F(Warlord, HisAdvisersSignHisLegionUpBeforeItIsTooLate) {
    Legion legion = legionOf(player->id());
    for (bool advised : {true, false}) {
        // One person as adviser is enough to have the legion signed up, and an empty list leaves
        // it to the player. The first check comes right at the start of the sign-up, when the
        // advisers still wait, and the second when the sign-up is over.
        legion.data.set("Adviser", advised ? Value::list({peopleOf(legion).front()}) : Value::list());
        moveClock(int64_t(warCalendar().nextSignUp() - serverTime()) * 1000);
        EXPECT_FALSE(warCalendar().forceOf(legion)) << "they leave the choice to him";
        moveClock(SignUpSeconds * 1000LL);
        EXPECT_EQ(bool(warCalendar().forceOf(legion)), advised);
    }
}

TEST_F(Warlord, ALegionThatHasNotSignedUpLooksOn) {
    // The details of the last war are fetched on purpose, so that the client holds old ones in
    // which his legion took part. The test then shows that they don't make him a fighter in the
    // war after it.
    WS_LegionWar_GetDetail_Req();  // it fought in the last war
    pass(0.1);
    skip(warNow().nextSignUp() + SignUpSeconds + MusterSeconds - serverTime());
    login();
    openLegionWar();
    ASSERT_TRUE(until("LegionWarForce"));
    see<Node>("overview").visible = false;  // as after a tap on the land
    EXPECT_TRUE(see<Node>("close").shown());
    see<Node>("overview").visible = true;
    EXPECT_TRUE(see<Node>("onlooker").visible);
    EXPECT_FALSE(see<Node>("own").visible || see<Node>("avatar").visible);
    tap("1104/open");
    EXPECT_FALSE(see<Node>("point").visible);
    skip(11);
    // One request belongs to the opening of the map and one to the eleven seconds since, because
    // an open map is asked for anew from time to time. An onlooker gets these answers, while the
    // details of a fighter are refused to him.
    EXPECT_EQ(count(MSG_ID::WS_LegionWar_MapInfo_Req), 2);
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_GetDetail_Req), WarError::NotSigned);
    kLegionWarHandler->firstFight = true;
    EXPECT_FALSE(kLegionHandler->hasNotifyLegionWar());  // what could be gathered in the last war calls nobody
}

TEST_F(Warlord, AWarThatEndedUnknownToHimLeadsToItsResult) {
    // One point short of the end, so that the next seconds finish the war. The side gains more
    // than one point in twenty seconds, and yet the score reads 320000: it is cut off at the
    // winning score.
    warNow().data["Sides"][RedForce].set("Score", 319999);
    moveClock(20'000);
    openLegionWar();
    ASSERT_TRUE(until("LegionWarResult"));
    EXPECT_EQ(see<Digits>("redScore").text, "320000");
}

TEST_F(Warlord, HeHearsThatAWarIsOverThoughNobodyHasLookedAtIt) {
    for (int war = 0; war < 3; war++) {
        // The client is put a minute before the latest end a war can have, by which time it has
        // mostly been decided by its score. Nothing asks for the war in between, so the login
        // itself has to bring it up to date.
        skip(warCalendar().nextSignUp() + SignUpSeconds + MusterSeconds + FightSeconds - 60 - serverTime());  // hardly one lasts so long
        login();
        EXPECT_EQ(warState(), warNow().state());
    }
}

TEST_F(Warlord, WhoHasSleptUntilTheNextWarFindsIt) {
    ASSERT_EQ(warState(), ELegionWarState::Fighting);
    // The distance between two sign-ups is one whole round, so the clock lands at the same stage
    // of the following war, which is also in its fight. The client still believes itself in the
    // old one.
    moveClock(int64_t((warNow().nextSignUp() - warNow().data["ApplyStartTm"].real()) * 1000));  // his legion has taken no side in it
    openLegionWar();
    EXPECT_TRUE(until("LegionWarForce")) << said();
    EXPECT_EQ(said(), "");
}

TEST_F(Warlord, WhoSleepsOverTheSignUpWakesInTheNextWar) {
    skip(warNow().nextSignUp() - serverTime());
    login();
    openLegionWar();
    ASSERT_TRUE(until("LegionWarJoin"));
    tap("redJoin");
    skip(SignUpSeconds);
    pass(1);
    ASSERT_EQ(warState(), ELegionWarState::BeforeWar);
    // He signed up at the start of one round and now stands at the end of that sign-up. One round
    // and the muster later the fight of the next war has just begun, so the whole of the war he
    // joined has gone by unseen.
    skip(warNow().nextSignUp() - warNow().data["ApplyStartTm"].real() + MusterSeconds);
    EXPECT_TRUE(until("LegionWarForce")) << said();
    EXPECT_TRUE(see<Node>("onlooker").visible);  // his legion has taken no side in it
}

TEST_F(Warlord, WhoSleepsOverAWarReadsItsResultAndNoOlderOne) {
    double round = warCalendar().nextSignUp() - warCalendar().data["ApplyStartTm"].real();
    // Each opening is preceded by a login, as for somebody who comes back to the game. The two
    // skips below that don't go through here are meant otherwise: there the window stays open
    // while the clock moves.
    auto open = [&](double time, const char* window) {
        skip(time - serverTime());
        login();
        openLegionWar();
        return until(window);
    };
    for (bool signsUp : {false, true}) {
        double next = warCalendar().nextSignUp();
        // Ten minutes before a sign-up the last war is over and its result is shown. This is the
        // older result, which must not be what he reads one round later.
        ASSERT_TRUE(open(next - 600, "LegionWarResult"));
        if (signsUp) {
            tap("close");
            ASSERT_TRUE(open(next + 60, "LegionWarJoin"));
        }
        // One round less ten minutes after the sign-up, the war between has been fought and ended.
        // The window left open is that of the sign-up or that of the older result, depending on
        // signsUp, and either must give way to the new result.
        skip(next + round - 600 - serverTime());
        ASSERT_TRUE(until("LegionWarResult")) << signsUp;
        pass(1);
        // Compared with the server's own scores, since a result window appears in both cases and
        // its name alone would not tell an old result from a new one.
        for (auto [force, score] : {std::pair(RedForce, "redScore"), {BlueForce, "blueScore"}})
            EXPECT_EQ(see<Digits>(score).text, warNow().data["Sides"][force]["Score"].text()) << signsUp;
        skip(next + round + 60 - serverTime());
        EXPECT_TRUE(until("LegionWarJoin")) << signsUp;
        tap("close");
    }
}

TEST_F(AtWar, HeMarchesToANeighbourGathersThereAndMarksIt) {
    open(1103);
    // The point is no neighbour of 1103, so the button is missing. The request is sent as well,
    // because the server must refuse it by itself and not count on the button.
    tap("2103/open");
    EXPECT_FALSE(see<Node>("point/move").visible);
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_Move_Req, {{"PointId", 2103}}), WarError::TooFar);
    goBack();  // to the map, not out of it
    EXPECT_FALSE(see<Node>("point").visible);
    tap("1104/open");
    EXPECT_EQ(text("point/note"), "消耗行动力：20");
    EXPECT_EQ(text("point/occupySpeed"), "占领速度：每秒0.264%");
    tap("point/move");
    // The march costs 20 of 100, and it is paid on setting off, not on arrival.
    EXPECT_EQ(text("power"), "行动力:80/100");
    tap("rest");
    EXPECT_EQ(said(), "当前正在移动，到达目的地后可回城修整。");
    // After four seconds he must be between the two places, and after seven more on the second
    // one. The first check fails if he jumps there, the second if he is still on the way.
    skip(4);
    EXPECT_GT(see<Node>("avatar").x, see<Node>("place1103").x);
    EXPECT_LT(see<Node>("avatar").x, see<Node>("place1104").x);
    skip(7);
    EXPECT_EQ(see<Node>("avatar").x, see<Node>("place1104").x);

    // Emptied first, so that the amount after gathering is the gain itself.
    player->data["Wealth"].set("Tili", 0);
    tap("1104/open");
    tap("point/gather");
    closeAwards();
    EXPECT_EQ(has(Money::Tili), 36);
    EXPECT_EQ(text("harvests"), "收获次数:4/5");
    // A second tap during the cooldown sends nothing, so the count stays at 1. The request made by
    // hand right after it shows that the server refuses it too.
    tap("point/gather");
    EXPECT_EQ(count(MSG_ID::WS_LegionWar_ResGain_Req), 1);
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_ResGain_Req), WarError::CoolingDown);
    tap("point/mark");
    EXPECT_TRUE(see<Node>("map/mark").visible);
}

TEST_F(AtWar, HeSetsOffAtOnceWhetherHastenedOrNot) {
    for (double until : {0.0, serverTime() + 600}) {
        // In the second round he still carries the arrival of the first march, which would leave
        // him on the way while open puts him back to 1103. The buff's end is 0 in one round and
        // ten minutes ahead in the other, so he sets off once at plain pace and once hastened.
        self.data.remove("ArriveTm");
        warNow().data["Sides"][self.force()]["Buffs"].set("3", until);
        open(1103);
        send(MSG_ID::WS_Common_HeartBeat_Req);
        tap("1104/open");
        tap("point/move");
        pass(1);
        // A second after setting off he must already have left his place by more than 5. The sum
        // is about the start of the march, not its length.
        EXPECT_GT(see<Node>("avatar").x, see<Node>("place1103").x + 5) << until;
        tap("close");
    }
}

TEST_F(AtWar, WithoutStrengthOrHarvestsHeIsOfferedNone) {
    // Ten is below the 20 that the way to 1104 costs and just equal to the 10 for 1102. The same
    // power thus serves for a march he can't pay and one he can.
    self.data.set("ActionPower", 10);
    self.data.set("ResGainNum", 0);
    self.data.set("ResGainRecoverTm", serverTime() + 500);
    open(1103);
    tap("1103/open");
    // The 500 seconds until the next harvest are 8 minutes and 20 seconds. The last digits are
    // left out, as some time goes by before the panel is read.
    EXPECT_TRUE(text("point/note").starts_with("00:08:")) << text("point/note");
    tap("point/gather");
    see<Node>("point").visible = false;
    tap("1104/open");
    // The button is grey and still answers a tap, which brings the message below. That no request
    // goes out is checked by the sum of both counts being 0.
    EXPECT_EQ(see<Node>("point/move").grey, Node::Yes);
    tap("point/move");
    EXPECT_EQ(said(), "三军行动力不足，主公请稍事休整");
    EXPECT_EQ(count(MSG_ID::WS_LegionWar_ResGain_Req) + count(MSG_ID::WS_LegionWar_Move_Req), 0);
    Color tooMuch = see<Label>("point/note").style.color;
    see<Node>("point").visible = false;
    tap("1102/open");
    EXPECT_EQ(text("point/note"), "消耗行动力：10");
    EXPECT_FALSE(see<Label>("point/note").style.color == tooMuch);
}

TEST_F(AtWar, APointIsNobodysBetweenTwoHoldersAndThenScores) {
    self.data.set("ToPoint", 1201);
    Value point = warNow().point(1201);
    // Positive numbers are the red side's hold and negative ones the blue side's, with 1 as the
    // full hold. The point thus starts fully in the enemy's hands, and the player works against
    // that from the first second.
    point.set("Hold", self.force() == RedForce ? -1 : 1);
    point.set("Holder", foe.force());
    // Measured while the enemy holds the point, so the difference at the end is what this one
    // point brings to his side, 2.4, and nothing of what the others bring.
    double before = warNow().scoreSpeed(self.force());
    // The times add up: after 50 seconds the enemy still holds it, after 100 nobody does, and
    // after 160 the player's side. Losing a point and winning it are two steps with a gap in which
    // it belongs to no one.
    for (auto [seconds, holder] : {std::pair(50, foe.force()), {50, 0}, {60, self.force()}}) {
        moveClock(seconds * 1000);
        EXPECT_EQ(warNow().point(1201)["Holder"].num(), holder);
    }
    EXPECT_NEAR(warNow().scoreSpeed(self.force()), before + 2.4, 1e-9);
}

TEST_F(AtWar, ARestRestoresHimWhenItIsOverOrPaidButNotWhenBrokenOff) {
    // Lowers his power to 7 at each call, so that a rest that restored it can't hide whether the
    // next one does. The window for ending the rest is open when this returns.
    auto rest = [&] {
        self.data.set("ActionPower", 7);
        WS_LegionWar_BackCity_Req();
        tap("cancelRest");
        ASSERT_TRUE(until("LegionWarBack"));
    };
    player->data["Wealth"].set("Diamond", 99);
    // The client has to learn of the 99 diamonds before it colours the price. They are too few, so
    // the price is red and paying is turned down.
    login();
    open(1103);
    rest();
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_Move_Req, {{"PointId", self.force() + 1}}), WarError::Resting);
    EXPECT_EQ(see<Label>("cost").style.color, FONT_COLOR_RED);
    tap("revive");
    EXPECT_EQ(said(), "钻石不足");
    tap("breakOff");
    tap("right");
    EXPECT_EQ(text("power"), "行动力:7/100");

    // With an item for it in his bag, the rest is ended with that and the price is given as 3 held
    // against 1 needed. The diamonds stay at 99, which the check below confirms.
    player->gain({Money::Buckle, 0, 3});
    rest();
    EXPECT_EQ(text("cost"), "3/1");
    EXPECT_EQ(see<Label>("cost").style.color, FONT_COLOR_WHITE);
    tap("revive");
    EXPECT_EQ(text("power"), "行动力:100/100");
    EXPECT_EQ(has(Money::Buckle), 2);
    EXPECT_EQ(has(Money::Diamond), 99);

    rest();
    tap("close");
    // The rest lasts about 90 seconds. The wait is cut in two so that the second part ends it
    // between two requests of the map: the client has to restore his power by itself.
    skip(83);
    skip(6);  // before the map is asked for again
    EXPECT_EQ(text("power"), "行动力:100/100");
}

TEST_F(AtWar, TheScoresNeverCoverHim) {  // not even at the far edge of the land
    for (auto& point : qoWarMapPointTable) {
        open(point.pointId);
        pass(0.1);
        auto& sign = see<Node>("ownSign");
        // Heights grow upward on the stage, so this says that the middle of his sign stays below
        // the lower edge of the panel with the scores. Its upper half may reach further.
        EXPECT_LT(sign.toWorld({0, sign.height / 2}).y, see<Node>("redGain").parent()->toWorld({}).y) << point.pointId;
    }
}

TEST_F(AtWar, TheMapFollowsHimHome) {
    // A point on the enemy's half, so that the map has a long way to scroll back to his camp.
    open(self.force() == RedForce ? 2302 : 1302);
    tap("rest");
    tap("right");
    pass(0.6);
    // The place on the stage after the map has followed him is kept and compared with that of a
    // map opened anew at his camp. If both agree within one unit, the scrolling ends where an
    // opening begins.
    Point seen = see<Node>("avatar").toWorld({});
    open(self.force());
    pass(0.1);
    Point anew = see<Node>("avatar").toWorld({});
    EXPECT_NEAR(seen.x, anew.x, 1);
    EXPECT_NEAR(seen.y, anew.y, 1);
}

TEST_F(AtWar, NoPointsBarCoversTheNameOfAnother) {
    open(1103);
    auto seen = [this](int point, const char* part) { return onStage(see<Node>(std::to_string(point) + part)); };
    // Goes over ordered pairs, since the bar of one point over the plate of another is a different
    // case from the reverse.
    for (auto& one : qoWarMapPointTable)
        for (auto& other : qoWarMapPointTable)
            if (!isCamp(one.pointId) && one.pointId != other.pointId)  // a camp is never contested
                EXPECT_FALSE(seen(one.pointId, "/redHold").meets(seen(other.pointId, "/plate"))) << one.pointId << " " << other.pointId;
}

TEST_F(AtWar, HisSignLeavesTheNamesOfAllPointsReadable) {
    for (auto& here : qoWarMapPointTable) {
        open(here.pointId);
        for (int i = 0; i < 12; i++, pass(0.1))  // it bobs
            for (auto& point : qoWarMapPointTable) {
                std::string name = std::to_string(point.pointId) + "/name";
                EXPECT_FALSE(onStage(see<Node>("ownSign")).meets(onStage(see<Node>(name)))) << here.pointId << " " << name;
            }
        // The window is closed within the loop, since the next round places him elsewhere and the
        // map has to be built for that.
        frontWindow()->hide(false);
    }
}

TEST_F(AtWar, AStrongpointIsTouchedUpToItsRoof) {
    for (int point : {1104, 1206, 1305, RedForce, BlueForce}) {
        open(point);
        pass(0.5);
        auto& picture = see<Image>(std::to_string(point) + "/picture");
        // The tap is aimed at the middle of the picture and at 78 hundredths of its height, well
        // above its foot. Naming the point in the panel shows that the tap reached this one and
        // not a neighbour drawn behind it.
        g_Stage->tap(picture.toWorld({picture.width * 0.5f, picture.height * 0.78f}));
        pass(0.3);
        ASSERT_TRUE(see<Node>("point").visible) << point;
        EXPECT_EQ(text("point/name"), qoWarMapPointTable[point].pointName);
        frontWindow()->hide(false);
    }
}

TEST_F(AtWar, AFingerBetweenTwoButtonsTouchesNothingBehindThem) {
    open(1103);
    for (auto* button : {"self", "buffs", "achieve", "record"}) {
        auto& left = see<Button>(button);
        // Six units to the right of the button's edge is the gap before the next one. A tap that
        // fell through to the land would hide the overview or open a point, and both are looked
        // at.
        g_Stage->tap(left.toWorld({left.width + 6, left.height / 2}));
        pass(0.3);
        EXPECT_TRUE(see<Node>("overview").visible && !see<Node>("point").visible) << button;
        // Put back so that one gap that fails doesn't make the following ones fail as well.
        see<Node>("overview").visible = true;
    }
}

TEST_F(AtWar, SomeTapsOnTheQuestionAboutHisRestDontPayForItsEnd) {
    player->gain({Money::Buckle, 0, 1});
    open(self.force() + 1);
    WS_LegionWar_BackCity_Req();
    pass(0.5);
    tap(std::to_string(self.force() + 1) + "/open");
    tap("move");
    pass(0.5);
    // The box is taken before the first tap, because the button is gone after it. The first tap
    // answers the question and opens the window of the rest; the two others fall on the same spot
    // of that window and must not spend his one item.
    Box yes = onStage(see<Node>("right"));
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap({yes.x + yes.width / 2, yes.y + yes.height / 2});
    EXPECT_EQ(frontWindow()->name, "LegionWarBack");
    EXPECT_EQ(has(Money::Buckle), 1);
}

TEST_F(AtWar, AQuestionAboutHisRestGoesWithIt) {
    open(self.force() + 1);
    WS_LegionWar_BackCity_Req();
    tap(std::to_string(self.force() + 1) + "/open");
    tap("move");
    ASSERT_TRUE(until("MessageBox"));
    // The rest of 90 seconds is over then, and with it the reason for the question. Left open, it
    // would offer to end a rest that no longer exists.
    skip(91);
    EXPECT_TRUE(until("LegionWarForce")) << text("text");
}

TEST_F(AtWar, HeRestsUnderTheFlagsOfHisSide) {
    // His side is drawn from the legion he leads, so it is set by hand wherever the expected
    // picture or half of the land depends on it.
    self.data.set("ForceId", BlueForce);
    self.data.set("BackCityTm", serverTime() + 80);
    open(BlueForce);
    tap("cancelRest");
    EXPECT_EQ(see<Image>("camp").path, "image/legionwar/3_blue.png");
}

TEST_F(AtWar, OnlyHisOwnCampOffersRest) {
    for (int camp : {RedForce, BlueForce}) {
        // A camp has the number of its side, and the one after it is a point beside it. Both camps
        // are opened in turn, so one round meets his own and the other the enemy's.
        open(camp + 1);
        see<Node>("overview").visible = false;
        tap(std::to_string(camp) + "/open");
        ASSERT_TRUE(see<Node>("point").visible);
        EXPECT_EQ(see<Node>("point/camp").visible, camp == self.force());
        EXPECT_EQ(see<Node>("point/enemyCamp").visible, camp != self.force());
        tap("close");
    }
}

TEST_F(AtWar, NothingCoversHimAndTheCountdownOfHisRest) {
    self.data.set("ForceId", RedForce);
    self.data.set("BackCityTm", serverTime() + 80);
    open(RedForce);
    auto& countdown = see<Label>("1101/status");
    auto& sign = see<Node>("ownSign");
    ASSERT_TRUE(countdown.text.starts_with("修整CD:"));
    // Read from below: the top of the countdown is under the foot of his sign, and the top of the
    // sign is under the panel at the map's edge. As the three lie in this order, none covers
    // another.
    EXPECT_LT(countdown.toWorld({0, countdown.height}).y, sign.toWorld({}).y);
    EXPECT_LT(sign.toWorld({0, sign.height}).y, see<Node>("harvestsBar").parent()->toWorld({}).y);  // his figures, over the map's edge
}

TEST_F(AtWar, WhoFightsForTheOtherSideInTheNextWarStandsOnItsHalf) {
    for (int force : {RedForce, BlueForce}) {
        self.data.set("ForceId", force);
        enterField(1104);
        // The field has its zero in the middle, red on the left with negative numbers and blue on
        // the right.
        EXPECT_EQ(see<Node>("armies/" + std::to_string(player->id())).x < 0, force == RedForce);
        // Two windows are to be closed, the field and then the map behind it, before the next
        // round sets his side anew.
        tap("close");
        tap("close");
    }
}

TEST_F(AtWar, HeBeatsAPlayerWithAHeartbeatComesBackToTheFieldAndClaimsAnAchievement) {
    // With this kill before the fight, the victory makes it two, which is what the first
    // achievement of the chain needs at the end of the test.
    self.data.set("Kills", 1);
    bringFoe(1104);
    enterField(1104);
    int gold = has(Money::Gold);
    // Two taps must send one request, and leaving the field afterwards doesn't call the fight off:
    // the battle still opens some seconds later.
    tap("fight");
    tap("fight");
    tap("close");
    EXPECT_EQ(count(MSG_ID::WS_LegionWar_FightStart_Req), 1);
    EXPECT_FALSE(g_CombatSystem.isFighting());  // they run at each other first
    ASSERT_TRUE(until([] { return g_CombatSystem.battle && g_CombatSystem.battle->isOpened(); }, 12));
    // The first heartbeat goes out at once, and after 5000 milliseconds there is still but one.
    // The millisecond that makes it due comes while the battle is paused and so sends nothing; as
    // soon as the pause ends, without the clock moving, the second one goes out.
    for (auto [milliseconds, paused, beats] : {std::tuple(0, false, 1), {5000, false, 1}, {1, true, 1}, {0, false, 2}}) {
        moveClock(milliseconds);
        g_CombatSystem.pause(paused);
        AnyHandler::updateAll(0, false);
        EXPECT_EQ(count(MSG_ID::WS_LegionWar_FightingHeartBeat_Req), beats);
    }
    EXPECT_EQ(fields(MSG_ID::WS_LegionWar_FightingHeartBeat_Req).json(),
              (Value{{"PointId", 1104}, {"PlayerId", foe.id()}, {"BossId", 0}}).json());

    ASSERT_TRUE(settlement("LegionWarBalance"));
    EXPECT_EQ(text("outcome"), "成功击败对手，将对手送回本营");
    // A camp has the same number as its side, so this says that the beaten enemy was sent home.
    EXPECT_EQ(foe.point(), foe.force());
    EXPECT_EQ(has(Money::Gold), gold + 10000);
    tap("btnReturn");
    ASSERT_TRUE(until("LegionWarBattleField"));
    // One of ten attacks is spent. The count belongs to the field, the merit of 30 to the map, so
    // both windows have to show the outcome of the fight.
    EXPECT_EQ(text("attacks"), "攻击次数:9/10");
    tap("close");
    ASSERT_TRUE(until("LegionWarForce"));
    EXPECT_EQ(see<Digits>("merit").text, "30");

    int diamonds = has(Money::Diamond);
    EXPECT_TRUE(see<Node>("achieveWaits").visible);
    tap("achieve");
    tap("list/0/get");
    EXPECT_EQ(has(Money::Diamond), diamonds + 10);
    EXPECT_FALSE(kLegionWarHandler->hasAchieveGift());
    // The first achievement can't be claimed twice, and the second of the chain hasn't been
    // reached with two kills. Each has its own refusal.
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_AchieveAward_Req, {{"AchieveId", 300}}), EErrorCode::AwardAlreadyGain);
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_AchieveAward_Req, {{"AchieveId", 301}}), EErrorCode::ConditionNotMet);
}

TEST_F(AtWar, WhatHeOpensBeforeAFightBeginsDoesntLieOverTheCityLater) {
    // Opens a window in the seconds between the tap and the battle, and expects it to be gone once
    // the battle has begun. Used for the war first and then for a dispute, whose opponents have to
    // be matched beforehand, hence the longer wait.
    auto beginMeanwhile = [this](const char* button, const char* window) {
        tap("fight");
        pass(1);
        tap(button);
        ASSERT_TRUE(until(window));
        ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }, 14));
        EXPECT_FALSE(shownWindow(window));
    };
    bringFoe(1104);
    enterField(1104);
    beginMeanwhile("rule", "RuleCommon");
    ASSERT_TRUE(settlement("LegionWarBalance"));
    tap("btnReturn");
    pass(1);
    askLegionDispute();
    ASSERT_TRUE(until("LegionDispute"));
    beginMeanwhile("money3", "GoldenTouch");
}

TEST_F(AtWar, AnotherFightInTheMeantimeDoesntKeepHimOnTheField) {
    bringFoe(1104);
    enterField(1104);
    tap("fight");
    pass(1);
    // This fight begins while the one on the field is still being prepared. The field must not go
    // on waiting for its own afterwards: closing it has to lead to the map.
    WS_Friends_FightStart_Req(firstPerson);
    ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }, 2));
    pass(5);
    ASSERT_TRUE(settlement("BalanceWin"));
    tap("btnReturn");
    pass(1);
    tap("close");
    EXPECT_TRUE(until("LegionWarForce"));
}

TEST_F(AtWar, WhoReturnsFromAFightOverALostLineIsBackOnTheField) {
    bringFoe(1104);
    enterField(1104);
    tap("fight");
    ASSERT_TRUE(settlement("LegionWarBalance"));
    // While late is set, answers are held back. Counting the request as answered before it is
    // cleared means that its answer won't come, as when the line breaks in between. Other tests of
    // lost answers do the same.
    late = true;
    tap("btnReturn");
    answered = wire->sent.size();  // that request is lost
    late = false;
    g_WsMsgHandler->wsConnect();
    answer(MSG_ID::WS_Login_Game_Ack, g_GameData);
    WS_SyncData_Ntf({{"SyncId", MSG_ID::WS_LegionWar_GetPointDetail_Req}});  // the point has changed meanwhile
    EXPECT_TRUE(until("LegionWarBattleField"));
}

TEST_F(AtWar, AnAttackWhoseAnswerWasLostIsFoughtAllTheSame) {
    player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record());
    bringFoe(1104);
    enterField(1104);
    late = true;
    tap("fight");
    // The client's own request is held back, so the test asks the server in its place and throws
    // the answer away. The server has thus begun the fight, and the client knows nothing of it
    // until the frames of the new login arrive.
    ask(MSG_ID::WS_LegionWar_FightStart_Req);  // he was heard
    answered = wire->sent.size();
    late = false;
    g_WsMsgHandler->wsConnect();
    for (auto& frame : player->hear(MSG_ID::WS_Login_Game_Req, Value::record())) g_WsMsgHandler->receive(frame);
    EXPECT_TRUE(until([] { return g_CombatSystem.isFighting(); }, 8));
    // Nine of ten are left: taking the fight up again after the login costs no second attack.
    EXPECT_EQ(self["AttackNum"], 9);
}

TEST_F(AtWar, TheLastBlowAtABossWinsItsBuffForHisSide) {
    // A boss is on his point once his time has come, so that is put a second into the past. His
    // health is then set so low that one fight is sure to finish him.
    warNow().bossAt(1305).set("ComeTm", serverTime() - 1);
    warNow().bossAt(1305).set("HpPercent", 0.01);
    int buff = warNow().bossAt(1305)["BuffId"].num();
    // Emptied so that the time left, checked below as about 600 seconds, can only come from this
    // victory and not from a buff won earlier.
    warNow().data["Sides"][self.force()].set("Buffs", Value::record());
    enterField(1305);
    EXPECT_EQ(text("bossPercent"), "0.01%");
    tap("fight");
    ASSERT_TRUE(settlement("LegionWarBossBalance"));
    EXPECT_GT(kLegionWarHandler->HurtHp, 0);
    EXPECT_NEAR(kLegionWarHandler->getBuffLeftTimeById(buff), 600, 10);
    tap("btnReturn");
    ASSERT_TRUE(until("LegionWarBattleField"));
    EXPECT_FALSE(see<Node>("boss").visible);
    // Time is given for what follows the fight to pass, so that the message below is about the
    // missing opponent and not about a wait.
    skip(15);
    tap("fight");
    EXPECT_TRUE(said().starts_with("没有可以进攻的对手"));
}

// However much of the point the enemy holds: his hold reaches over the middle.
TEST_F(AtWar, TheBarShowsHowHealthyABossIs) {
    Screen screen({.hidden = true});
    War war = warNow();
    war.bossAt(1206).set("ComeTm", serverTime() - 1);
    war.bossAt(1206).set("HpPercent", 45);
    // Nine tenths of the point are the enemy's, negative for a red player and positive for a blue
    // one. If the bar showed this hold instead of the boss's health, its colours would change
    // elsewhere.
    war.point(1206).set("Hold", self.force() == RedForce ? -0.9 : 0.9);
    enterField(1206);
    Box bar = onStage(see<Node>("redHold"));
    Picture seen = screen.shot(stage);
    // Rows of a picture count from the top and heights on the stage from the bottom, hence the
    // subtraction. At 45 percent health the colour at 0.4 is still that of the left end and the
    // one at 0.6 is not.
    auto colourAt = [&](double part) { return seen.row(int(Stage::Height - bar.y - bar.height / 2))[int(bar.x + part * bar.width)]; };
    EXPECT_EQ(colourAt(0.4), colourAt(0.05));
    EXPECT_NE(colourAt(0.6), colourAt(0.05));
}

TEST_F(AtWar, PeopleLeaveABossToThePlayerWhoFightsHim) {
    Value boss = warNow().bossAt(1206);
    boss.set("HpPercent", 1);
    boss.set("ComeTm", serverTime() - 1);
    self.data.set("ToPoint", 1206);
    // His whole legion is put on the same point, so there are enough others who could finish the
    // boss, whose health is 1 percent, if they didn't hold back.
    for (int member : peopleOf(legionOf(player->id()))) warNow().enlist(member, legionOf(player->id())).data.set("ToPoint", 1206);
    ask(MSG_ID::WS_LegionWar_FightStart_Req);
    // Forty heartbeats five seconds apart keep his fight alive for 200 seconds, and the health
    // stays as it was. Without heartbeats for the same time the fight no longer counts, and the
    // others strike.
    for (int beat = 0; beat < 40; beat++) {
        moveClock(5000);
        ask(MSG_ID::WS_LegionWar_FightingHeartBeat_Req);
    }
    EXPECT_EQ(boss["HpPercent"].real(), 1);
    moveClock(200'000);
    // The result isn't used, but the call is needed: the war goes on when it is asked for, not
    // when the clock moves.
    warNow();
    EXPECT_NE(boss["HpPercent"].real(), 1);
}

TEST_F(AtWar, WhoComesTooLateForABossIsTold) {
    Value boss = warNow().bossAt(1206);
    boss.set("ComeTm", serverTime() - 1);
    self.data.set("ToPoint", 1206);
    Value start = ask(MSG_ID::WS_LegionWar_FightStart_Req);
    // The boss falls after the fight has begun and before its result arrives. The merit is read
    // after this blow, so the comparison below is about the late result alone.
    warNow().hitBoss(self, 100);
    int merit = self["DKP"];
    ask(MSG_ID::WS_LegionWar_BossFightResult_Req,
        signedResult({{"BossId", start["BossId"]}, {"RandomSeed", start["BattleInfo"]["RandomSeed"]}, {"HpPercent", 30}}));
    EXPECT_EQ(self["DKP"], merit);
    // The newest entry of his log is the first one, and it has to say that he gained no merit.
    EXPECT_NE(self.data["Log"][0]["Log"].text().find("未获战功"), std::string::npos);
}

TEST_F(AtWar, WhoHasChangedHisLegionSeesTheMarkOfTheNewOne) {
    int last = legionOf(player->id()).id() + 1;
    // He is entered for one legion and now belongs to another. The old one's mark is at 1103, so
    // an answer of 1104 shows that the mark of his present legion was set and read.
    self.data.set("LegionId", last);  // for which he set out
    warNow().data["Marks"].set(std::to_string(last), 1103);
    EXPECT_EQ(ask(MSG_ID::WS_LegionWar_MarkPoint_Req, {{"PointId", 1104}})["MarkPoint"].num(), 1104);
}

TEST_F(AtWar, AForgedBattleIsNeitherKeptNorFought) {
    bringFoe(1104);
    enterField(1104);
    Value start = ask(MSG_ID::WS_LegionWar_FightStart_Req);
    // With the sign changed, the battle no longer matches it. The client says so and keeps nothing
    // of the answer, and the server refuses a result sent without a sign of its own.
    start["BattleInfo"].set("Sign", "0");
    answer(MSG_ID::WS_LegionWar_FightStart_Ack, start);
    EXPECT_EQ(said(), "战斗数据校验失败");
    EXPECT_FALSE(kLegionWarHandler->warFightStartAckData);
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_FightResult_Req, {{"RandomSeed", start["BattleInfo"]["RandomSeed"]}, {"Result", 3}}),
              EErrorCode::ConditionNotMet);
}

TEST_F(AtWar, ACrowdedFieldShowsTwentyOfASideAndHimAmongThem) {
    enterField(1104);
    Value field = ask(MSG_ID::WS_LegionWar_GetPointDetail_Req), players = Value::list();
    // Thirty people of his own side are put in front of him in the list. Twenty are shown and he
    // is one of them, which leaves 19 places: number 19 is there and number 20 is not.
    for (int id = 1; id <= 30; id++) players.add({{"PlayerId", 5000000 + id}, {"ForceId", self.force()}, {"HeadId", 1001}});
    players.add(field["PointPlayerList"][0]);
    field.set("PointPlayerList", players);
    answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
    pass(0.1);
    // A person without a legion gets this word in the place of its name.
    EXPECT_EQ(text("armies/5000019/legion"), "山贼");
    EXPECT_FALSE(findNode(frontWindow(), "armies/5000020"));
    EXPECT_EQ(text("armies/" + std::to_string(player->id()) + "/name"), "赵子龙");
    EXPECT_EQ(see<Node>("fight").grey, Node::Yes);  // no enemy is there
    // The list isn't handed to the field again, so this relies on the field holding the same list
    // and not a copy. One enemy is enough to light the button again.
    players[0].set("ForceId", enemyOf(self.force()));
    answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
    pass(0.1);
    EXPECT_EQ(see<Node>("fight").grey, Node::AsAbove);
    // The one enemy is taken by a duel, then free again, then taken by a boss. The list of duels
    // has to be removed in between, or the last step would prove nothing.
    field.set("FightingList", Value::list({{{"AttackId", players[1]["PlayerId"]}, {"DefendId", players[0]["PlayerId"]}}}));
    answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
    pass(0.1);
    EXPECT_EQ(see<Node>("fight").grey, Node::Yes);  // he is fighting already,
    field.remove("FightingList");
    answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
    pass(0.1);
    EXPECT_EQ(see<Node>("fight").grey, Node::AsAbove);
    field.set("BossFightingList", Value::list({players[0]["PlayerId"]}));
    answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
    pass(0.1);
    EXPECT_EQ(see<Node>("fight").grey, Node::Yes);  // or with a boss
}

TEST_F(AtWar, ALegionRenamedDuringTheWarIsCalledByItsNewNameEverywhere) {
    self.data.set("DKP", 10);
    player->gain({{Money::Diamond, 0, 1000}});
    ask(MSG_ID::WS_Legion_NameChange_Req, {{"LegionName", "蜀汉"}});
    // He was enlisted before the renaming. Both answers have to give the present name, whatever
    // was known when he joined.
    EXPECT_EQ(ask(MSG_ID::WS_LegionWar_GetPointDetail_Req)["PointPlayerList"][0]["LegionName"].text(), "蜀汉");
    EXPECT_EQ(ask(MSG_ID::WS_LegionWar_SelfRank_Req, {{"RankType", ELegionWarRankType::DKP}})["RankList"][0]["LegionName"].text(), "蜀汉");
}

TEST_F(AtWar, RankingsAreMadeEveryTenMinutes) {
    auto merit = [this] {
        return ask(MSG_ID::WS_LegionWar_SelfRank_Req, {{"RankType", ELegionWarRankType::DKP}})["RankList"][0]["RankValue"].num();
    };
    self.data.set("DKP", 100'000);
    EXPECT_EQ(merit(), 100'000);
    self.data.set("DKP", 200'000);
    // The ranking made a moment ago still stands, although his merit has doubled. After 600
    // seconds it is made anew, and as the war has gone on meanwhile he may have more than the
    // 200000.
    EXPECT_EQ(merit(), 100'000);
    moveClock(600'000);
    EXPECT_GE(merit(), 200'000);
}

TEST_F(AtWar, EveryNameOnACrowdedFieldCanBeRead) {
    enterField(1104);
    Value field = ask(MSG_ID::WS_LegionWar_GetPointDetail_Req);
    // Where people stand may differ from one crowd to the next, so ten of them are tried. The
    // numbers differ as well, 101 to 130 in the first and 201 to 230 in the second, so they count
    // as new people who arrive.
    for (int time = 1; time <= 10; time++) {
        Value players = Value::list();
        for (int i = 1; i <= 30; i++)
            players.add({{"PlayerId", 100 * time + i},
                         {"ForceId", i % 2 ? RedForce : BlueForce},
                         {"HeadId", 1001},
                         {"RoleName", "常山赵子龙"},
                         {"LegionName", "桃园结义兄弟"}});
        field.set("PointPlayerList", players);  // in the places of the last ones
        answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
        pass(0.1);
        auto nameOf = [this](const Value& player) { return onStage(see<Node>("armies/" + player["PlayerId"].text() + "/name")); };
        // Compares each pair once, with the second index staying below the first, so no name is
        // compared with itself.
        for (int i = 0; i < players.size(); i++)
            for (int other = 0; other < i; other++) EXPECT_FALSE(nameOf(players[i]).meets(nameOf(players[other]))) << time;
        for (Value player : players) {
            Box legion = onStage(see<Node>("armies/" + player["PlayerId"].text() + "/legion"));
            EXPECT_LE(legion.x + legion.width, Stage::Width);
        }
        for (auto& part : see<Node>("armies").children())
            if (part->name != "figures") EXPECT_GT(part->z(), see<Node>("figures").z());  // no body stands before a name
    }
}

TEST_F(AtWar, TheTimeUntilTheNextLookCoversNoName) {
    enterField(1104);
    Value field = ask(MSG_ID::WS_LegionWar_GetPointDetail_Req), players = Value::list();
    for (int id = 1; id <= 40; id++)
        players.add({{"PlayerId", id}, {"ForceId", id % 2 ? RedForce : BlueForce}, {"HeadId", 1001}, {"LegionName", "桃园义盟"}});
    field.set("PointPlayerList", players);
    tap("look");
    answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
    pass(0.1);
    int times = 0;
    // The label has no name to find it by, so the window is searched through all its children for
    // a text that looks like a time. The function needs a named type here because it calls itself.
    Function<void(const Node&)> read = [&](const Node& node) {
        auto* label = dynamic_cast<const Label*>(&node);
        if (label && label->text.starts_with("00:00:")) {
            times++;
            // These are nineteen of each side, as odd numbers are red and even ones blue, and so
            // within the twenty of a side that are shown.
            for (int id = 1; id <= 38; id++)
                EXPECT_FALSE(onStage(node).meets(onStage(see<Node>("armies/" + std::to_string(id) + "/legion")))) << id;
        }
        for (auto& child : node.children()) read(*child);
    };
    read(*frontWindow());
    // Makes sure that the label was found. Without it the test would pass if the time weren't
    // shown at all.
    EXPECT_EQ(times, 1);
}

TEST_F(AtWar, TheTimeOfHisProtectionCoversNoName) {
    enterField(1104);
    Value field = ask(MSG_ID::WS_LegionWar_GetPointDetail_Req);
    for (int time = 1; time <= 10; time++) {
        Value players = Value::list();
        for (int i = 1; i <= 10; i++)
            players.add({{"PlayerId", 100 * time + i},
                         {"ForceId", self.force()},
                         {"HeadId", 1001},
                         {"RoleName", "常山赵子龙"},
                         {"LegionName", "桃园义盟"},
                         {"ProtectTm", i == 1 ? serverTime() + 60 : 0}});
        field.set("PointPlayerList", players);
        answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
        pass(0.1);
        auto partOf = [&](int i, const char* part) { return onStage(see<Node>("armies/" + std::to_string(100 * time + i) + "/" + part)); };
        ASSERT_TRUE(text("armies/" + std::to_string(100 * time + 1) + "/protection").starts_with("保护CD中"));
        for (int i = 2; i <= 10; i++) EXPECT_FALSE(partOf(1, "protection").meets(partOf(i, "name"))) << time;
    }
}

TEST_F(AtWar, NobodyStandsBehindTheBossWhereThereIsRoomBesideHim) {
    constexpr int Men = 10;
    warNow().bossAt(1305).set("ComeTm", serverTime() - 1);
    enterField(1305);
    Value field = ask(MSG_ID::WS_LegionWar_GetPointDetail_Req);
    auto gather = [&](const Value& players) {
        field.set("PointPlayerList", players);
        answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
        pass(0.1);
    };
    for (int time = 1; time <= 10; time++) {
        Value enemies = Value::list();
        for (int id = 1; id <= Men; id++)
            enemies.add({{"PlayerId", id}, {"ForceId", enemyOf(self.force())}, {"HeadId", 1001}, {"RoleName", "常山赵子龙"}});
        gather(enemies);
        // The boss's body is taken from his health bar, which hangs above him: 120 wide around its
        // middle, and from 250 to 10 below its lower edge. With the bar at x 300, y 900 and 200
        // wide, the body reaches from 340 to 460 and from 650 to 890.
        Box health = onStage(see<Node>("bossHp")), body{health.x + health.width / 2 - 60, health.y - 250, 120, 240};
        for (int id = 1; id <= Men; id++) EXPECT_FALSE(onStage(see<Node>("armies/" + std::to_string(id) + "/name")).meets(body)) << time;
        // The field is emptied between the rounds because the numbers stay the same. Otherwise the
        // same people would keep their places and ten rounds would be one.
        gather(Value::list());
    }
}

TEST_F(AtWar, FightersLeaveEachOthersNamesToBeRead) {
    constexpr float ManWithHisNames = 175;
    warNow().bossAt(1305).set("ComeTm", serverTime() - 1);
    enterField(1305);
    Value field = ask(MSG_ID::WS_LegionWar_GetPointDetail_Req), players = Value::list();
    for (int id = 1; id <= 6; id++)
        players.add(
            {{"PlayerId", id}, {"ForceId", id % 2 ? self.force() : enemyOf(self.force())}, {"HeadId", 1001}, {"LegionName", "桃园义盟"}});
    field.set("PointPlayerList", players);
    // Two duels, in one of which the attacker is of his own side and in the other an enemy, and
    // two more people on the boss. All six fight, so the field has to find a row for each group.
    field.set("FightingList", Value::list({{{"AttackId", 1}, {"DefendId", 2}}, {{"AttackId", 4}, {"DefendId", 3}}}));
    field.set("BossFightingList", Value::list({5, 6}));
    answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
    pass(0.1);
    auto legionOf = [this](int id) { return onStage(see<Node>("armies/" + std::to_string(id) + "/legion")); };
    // The pairs are people who aren't opponents of one another. They must be further apart in
    // height than a man with his names is tall, or one would stand on the other's names.
    for (auto [one, other] : {std::pair(1, 3), {2, 4}, {5, 6}}) {
        EXPECT_GT(std::abs(legionOf(one).y - legionOf(other).y), ManWithHisNames);
        for (int id : {one, other}) EXPECT_FALSE(legionOf(id).meets(onStage(see<Node>("attacks"))));
    }
}

TEST_F(AtWar, WhoStandsWhereAnotherComesToFightMakesWay) {
    constexpr int Men = 9;
    warNow().bossAt(1305).set("ComeTm", serverTime() - 1);
    enterField(1305);
    Value field = ask(MSG_ID::WS_LegionWar_GetPointDetail_Req), players = Value::list();
    for (int id = 1; id <= Men; id++)
        players.add({{"PlayerId", id}, {"ForceId", enemyOf(self.force())}, {"HeadId", 1001}, {"RoleName", "常山赵子龙"}});
    field.set("PointPlayerList", players);
    auto hunt = [&](const Value& hunters) {
        field.set("BossFightingList", hunters);
        answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
        pass(0.1);
    };
    auto man = [](int id) { return "armies/" + std::to_string(id); };
    auto nameOf = [&](int id) { return onStage(see<Node>(man(id) + "/name")); };
    int inTheWay = 0;
    for (int hunter = 1; hunter <= Men; hunter++) {
        // One man after the other goes to the boss. A tenth of a second later, whoever has his
        // name under that of the hunter must already be on the move.
        hunt(Value::list({hunter}));
        for (int id = 1; id <= Men; id++) {
            if (id == hunter || !nameOf(id).meets(nameOf(hunter))) continue;
            inTheWay++;
            EXPECT_TRUE(see<Node>(man(id)).running()) << hunter;
        }
        hunt(Value::list());
        pass(5);  // he goes back to the others
    }
    // Without this the test would also pass if nobody had ever stood in the way.
    EXPECT_GT(inTheWay, 0);
}

TEST_F(AtWar, TheNewsLeaveTheNumbersOfBothSidesToBeRead) {
    open(1104);
    tap("1204/open");
    expectClearOfNews({"redGain", "blueGain", "redScore", "goal", "point/name"});
    enterField(1104);
    expectClearOfNews({"redCount", "place", "blueCount", "redHold"});
}

TEST_F(AtWar, DuelsAreShownWhateverTheirFightersNumbersAndLeaveRoomForHis) {
    bringFoe(1104);
    enterField(1104);
    Value field = ask(MSG_ID::WS_LegionWar_GetPointDetail_Req);
    // The second number is above 4294967295 and doesn't fit in 32 bits. Cut short anywhere between
    // the answer and the figures, it would be another person's, and the duel would show no swords.
    for (double id : {5e6, 5e9}) {
        field["PointPlayerList"].add({{"PlayerId", id}, {"ForceId", RedForce}, {"HeadId", 1001}});
        field["PointPlayerList"].add({{"PlayerId", id + 1}, {"ForceId", BlueForce}, {"HeadId", 1001}});
        field.set("FightingList", Value::list({{{"AttackId", id}, {"DefendId", id + 1}}}));
        answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
        pass(0.1);
        EXPECT_TRUE(see<Node>("body" + std::to_string(Uid(id)) + "/swords").visible) << id;
    }
    tap("fight");
    pass(3.5);
    auto heightOf = [this](Uid id) { return see<Node>("armies/" + std::to_string(id)).y; };
    // His own fight has to take another row than the duel that is already there.
    EXPECT_GT(std::abs(heightOf(player->id()) - heightOf(Uid(5e9))), 60);
}

TEST_F(AtWar, WhoeverFightsOnStaysWhereHeStands) {
    enterField(1104);
    Value field = ask(MSG_ID::WS_LegionWar_GetPointDetail_Req), players = Value::list();
    for (int id = 1; id <= 6; id++) players.add({{"PlayerId", id}, {"ForceId", id % 2 ? RedForce : BlueForce}, {"HeadId", 1001}});
    field.set("PointPlayerList", players);
    auto fight = [&](std::initializer_list<int> attackers) {
        Value duels = Value::list();
        for (int id : attackers) duels.add({{"AttackId", id}, {"DefendId", id + 1}});
        field.set("FightingList", duels);
        answer(MSG_ID::WS_LegionWar_GetPointDetail_Ack, field);
        pass(0.1);
    };
    auto heightOf = [this](int id) { return see<Node>("armies/" + std::to_string(id)).y; };
    // First the duels 1 against 2 and 3 against 4, then 3 against 4 and 5 against 6. The duel of 3
    // moves from the second place in the list to the first, and its row must not follow the list.
    fight({1, 3});
    float row = heightOf(3);
    fight({3, 5});
    EXPECT_EQ(heightOf(3), row);
    EXPECT_GT(std::abs(heightOf(5) - row), 175);
}

TEST_F(AtWar, WhoHasJustComeToAPointMayStrikeFirst) {
    bringFoe(1104);
    // Without that time the enemy is free to act. The point is made nobody's as well, so that he
    // has a reason to stay and is there when the player arrives.
    foe.data.remove("BackCityTm");
    for (auto* part : {"Hold", "Holder"}) warNow().point(1104).set(part, 0);  // he stays until he has taken it
    self.data.set("ToPoint", 1103);
    ask(MSG_ID::WS_LegionWar_Move_Req, {{"PointId", 1104}});
    // Long enough for the march to be over, with the enemy on the point all the while. He must
    // neither have been beaten on arrival nor be refused the first attack.
    moveClock(50'000);
    EXPECT_FALSE(warNow().fighter(player->id()).data["BeBackInfo"]);
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_FightStart_Req), 0);
}

TEST_F(AtWar, WhoeverIsTenTimesAsStrongHoldsHisGround) {
    // Twenty enemies with a tenth of his strength each, so attacks on him are frequent enough to
    // count.
    for (int i = 0; i < 20; i++)
        warNow().data["Fighters"].add({{"PlayerId", firstPerson + i}, {"RoleName", "西凉剑客"}, {"ForceId", foe.force()}, {"FV", 10'000}});
    self.data.set("FV", 100'000);
    int attacks = 0, defeats = 0;
    for (int step = 0; step < 300; step++) {
        for (Value one : warNow().data["Fighters"]) {
            // Brings everybody back to the same point at each step, free of marches, rests, waits
            // and defeats, and with attacks left. The player is among them, so a defeat counts for
            // one step and is then forgotten.
            for (auto* field : {"ArriveTm", "BackCityTm", "FightTm", "ProtectTm", "BeBackInfo"}) one.remove(field);
            one.set("ToPoint", 1104);
            one.set("AttackNum", 9);
        }
        int held = self["Defends"];
        moveClock(10'000);
        warNow();
        bool beaten = bool(self.data["BeBackInfo"]);
        // An attack shows either in a defeat or in one more successful defence. The number of
        // defences has to be read before the clock moves, for the comparison to cover just this
        // step.
        attacks += beaten || self["Defends"] > held;
        defeats += beaten;
    }
    EXPECT_GT(attacks, 200);
    // Fewer than one in forty may succeed. The division is one of whole numbers: with 280 attacks
    // the bound is 7, so six defeats pass and seven don't.
    EXPECT_LT(defeats, attacks / 40);
}

TEST_F(AtWar, BeatenHeLeavesTheFieldAndGoesHomeWhateverHeAnswers) {
    bringFoe(1104);
    enterField(1104);
    // The defeat is written on the server directly. The client hears of it through the request
    // that follows, and the question appears after that.
    warNow().decide(foe, self, true);
    WS_LegionWar_GetDetail_Req();
    pass(0.5);
    EXPECT_EQ(said(), "你被玩家" + foe.data["RoleName"].text() + "击败，强制回大本营");
    ASSERT_TRUE(until("MessageBox"));
    EXPECT_FALSE(shownWindow("Bubble"));  // it would lie over the question
    // Until he has answered, the server holds him as beaten and lets him begin no fight.
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_FightStart_Req), WarError::Beaten);
    late = true;
    tap("left");
    answered = wire->sent.size();  // he is asked again, since that was lost with its line
    late = false;
    answerNothing();
    pass(1.5);
    tap("left");
    ASSERT_TRUE(until("LegionWarForce"));
    EXPECT_EQ(self.point(), self.force());
    // The rest has begun with his way home and has more than a minute left of its 90 seconds.
    EXPECT_TRUE(text(std::to_string(self.force()) + "/status").starts_with("修整CD:00:01:"));
    tap("record");
    EXPECT_EQ(see<Rows>("list").count(), 2);
}

TEST_F(AtWar, BeatenHeIsAskedAgainWhenHisAnswerWasLost) {
    open(1104);
    warNow().decide(foe, self, true);
    WS_LegionWar_GetDetail_Req();
    ASSERT_TRUE(until("MessageBox"));
    late = true;
    tap("left");
    answered = wire->sent.size();
    late = false;
    g_WsMsgHandler->wsConnect();
    // After the new login the client still has to know that the question is unanswered, and puts
    // it again. Answering it this time sends him to his camp and leaves no second question over
    // the map.
    answer(MSG_ID::WS_Login_Game_Ack, g_GameData);
    ASSERT_TRUE(until("MessageBox"));
    tap("left");
    EXPECT_EQ(self.point(), self.force());
    pass(2);
    EXPECT_EQ(frontWindow()->name, "LegionWarForce");
}

TEST_F(AtWar, TheQuestionAfterADefeatGoesWithTheWar) {
    open(1104);
    warNow().decide(foe, self, true);
    WS_LegionWar_GetDetail_Req();
    ASSERT_TRUE(until("MessageBox"));
    // One second past the end of the fight, with the question still open. It is about a war that
    // is over, so it gives way to the result.
    skip(warNow().data["FightEndTm"].real() - serverTime() + 1);
    EXPECT_TRUE(until("LegionWarResult")) << frontWindow()->name;
}

TEST_F(Warlord, HeHearsOfADefeatOnlyWhileThatWarGoesOn) {  // else he would be drawn into the next war, or refused there
    player->hear(MSG_ID::WS_Login_GameComplete_Req, Value::record());
    WS_LegionWar_GetDetail_Req();
    pass(0.1);
    double round = warNow().nextSignUp() - warNow().data["ApplyStartTm"].real();
    // Twenty minutes stay within this war, one round leads to the same stage of the next. He is
    // beaten in both cases, but the client is told to fetch his details just in the first.
    for (double later : {1200.0, round}) {
        Fighter self = warNow().fighter(player->id());
        for (auto* what : {"BeBackInfo", "ProtectTm"}) self.data.remove(what);
        self.data.set("ToPoint", 1104);
        // With a strength of 1 he stands on a contested point, so that he is beaten by the others
        // within the time that passes.
        self.data.set("FV", 1);
        // Takes away what was waiting to be told already. The frames gathered after the jump are
        // then about what happened during it.
        player->keepInStep();
        moveClock(int64_t(later * 1000));
        std::string told;
        for (auto& frame : player->keepInStep()) told += frame;
        EXPECT_TRUE(self.data["BeBackInfo"]);
        EXPECT_EQ(told.find(std::to_string(int(MSG_ID::WS_LegionWar_GetDetail_Req))) != told.npos, later < round) << told;
    }
}

TEST_F(AtWar, TheWinningScoreEndsTheWarAndTheWindowsFollowItToTheNext) {
    self.data.set("DKP", 300);
    open(1103);
    tap("rank");
    Value sides = warNow().data["Sides"];
    sides[self.force()].set("Score", 319999);
    skip(11);
    EXPECT_EQ(warNow().state(), ELegionWarState::EndWar);
    skip(60);
    ASSERT_TRUE(until("LegionWarResult"));
    std::string side = self.force() == RedForce ? "red" : "blue";
    EXPECT_EQ(see<Digits>(side + "Score").text, "320000");
    EXPECT_EQ(text(side + "Players/0/merit"), "战功:300");
    // One letter each for his own merit, for his legion and for his side. The check after it says
    // that no pay is left waiting for him once they are delivered.
    for (auto* title : {"军团战个人奖励", "军团战军团奖励", "军团战阵营奖励"}) EXPECT_TRUE(letter(title)) << title;
    EXPECT_FALSE(shared("Dues")[player->id()]);

    tap("preview");
    skip(warNow().nextSignUp() - serverTime());
    ASSERT_TRUE(until("LegionWarJoin"));
    EXPECT_FALSE(shownWindow("LegionWarRank") || shownWindow("LegionWarAward"));  // they would lie below it
    EXPECT_EQ(see<Button>("blueJoin").grey, Node::AsAbove);
    // Takes the managers from the client's own copy of the legion, so it no longer sees him as one
    // who may sign up. The server isn't touched, and fetching the legion's data again gives him
    // the right back.
    kLegionHandler->legionDetail.remove("ManagerInfo");
    pass(1.1);
    EXPECT_EQ(see<Button>("blueJoin").grey, Node::Yes);
    tap("blueJoin");
    EXPECT_EQ(said(), "仅军团长或军师可报名");
    WS_Legion_GetData_Req();
    tap("blueJoin");
    EXPECT_TRUE(see<Node>("blueApplied").visible);
    EXPECT_FALSE(see<Node>("redJoin").visible);
    // A legion can't change sides once it has signed up, not even to the side for which the button
    // has gone.
    EXPECT_EQ(refused(MSG_ID::WS_LegionWar_Apply_Req, {{"ForceId", RedForce}}), WarError::Signed);
    skip(SignUpSeconds);
    pass(1);
    EXPECT_TRUE(text("headline").starts_with("开战倒计时:"));
    size_t signedUp = 0;
    for (Value side : kLegionWarHandler->forceApplyList) signedUp += size_t(side["LegionList"].size());
    // When the sign-up is over, the lists of both sides together hold as many legions as there
    // are.
    EXPECT_EQ(signedUp, legions().size());
    skip(MusterSeconds);
    ASSERT_TRUE(until("LegionWarForce"));
    EXPECT_EQ(warNow().fighter(player->id()).force(), BlueForce);
    // The merit of 300 belonged to the last war. In the new one he starts from nothing, and on the
    // side chosen above.
    EXPECT_EQ(see<Digits>("merit").text, "0");
}

TEST_F(AtWar, HeReadsTheResultOfAVictoryOnPointsForAsLongAsHeLikes) {
    open(1103);
    warNow().data["Sides"][self.force()].set("Score", 319999);
    skip(11);
    ASSERT_TRUE(until("LegionWarResult"));
    EXPECT_EQ(text("headline"), "军团战已结束");
    // Seventy rounds of a little over a second each, without a jump of the clock. The window thus
    // lives through more than a minute in small steps, during which its headline goes over to the
    // countdown for the next sign-up.
    for (int second = 0; second < 70; second++) skip(0);
    EXPECT_EQ(frontWindow()->name, "LegionWarResult");
    EXPECT_TRUE(text("headline").starts_with("报名倒计时:"));
}

TEST_F(AtWar, WhoSleepsOverTheMapWakesInTheNextWar) {
    // He is sent to rest and the clock then goes one round on. The end of that rest lies far back,
    // and nothing may be said about it in a war in which he has no part.
    warNow().goHome(self);
    open(self.force());
    skip(warNow().nextSignUp() - warNow().data["ApplyStartTm"].real());
    pass(1);
    EXPECT_EQ(said(), "");  // his rest isn't over in this war
    EXPECT_EQ(warState(), ELegionWarState::Fighting);
    ASSERT_TRUE(until("LegionWarForce")) << frontWindow()->name;
    EXPECT_TRUE(see<Node>("onlooker").visible);  // his legion has taken no side in it
}

TEST_F(AtWar, WhoSleepsOverASettlementWakesInTheNextSignUp) {
    bringFoe(1104);
    enterField(1104);
    tap("fight");
    ASSERT_TRUE(settlement("LegionWarBalance"));
    // The settlement stays open while the war it belongs to ends and the next sign-up begins.
    // Going back must lead to the sign-up and not to a field that no longer exists.
    skip(warNow().nextSignUp() - serverTime());
    refreshLegionWar();
    tap("btnReturn");
    EXPECT_TRUE(until("LegionWarJoin")) << said();
    EXPECT_EQ(said(), "");
}

TEST_F(AtWar, HisPartInOneWarIsNoneInTheNext) {
    warNow().goHome(self);
    open(self.force());
    tap("close");
    skip(warNow().nextSignUp() - warNow().data["ApplyStartTm"].real());
    openLegionWar();
    ASSERT_TRUE(until("LegionWarForce"));
    pass(1);
    EXPECT_EQ(said(), "");
    // He could have gathered in the last war. That must not light a sign in this one, where his
    // legion looks on.
    EXPECT_FALSE(kLegionWarHandler->hasResGainNotify());
}

TEST_F(AtWar, TheEndOfTheWarWaitsForAFightElsewhere) {
    open(1103);
    showChatTip({{"SenderId", firstPerson + people - 1}});
    ASSERT_TRUE(until("ChatTip"));
    tap("btnFight");
    fight();
    // The war is decided while he is in a fight that has nothing to do with it. The result has to
    // wait for the settlement of that fight, even though more than a minute goes by.
    warNow().data["Sides"][self.force()].set("Score", 319999);
    skip(11);
    skip(60);
    pass(1);
    EXPECT_EQ(frontWindow()->name, "Combat");
    ASSERT_TRUE(settlement("BalanceWin"));
    tap("btnReturn");
    EXPECT_TRUE(until("LegionWarResult"));
}

TEST_F(AtWar, EverySixthSettlementFreesHeavyWindows) {
    open(1103);
    // A weak reference doesn't keep the window alive, so it turns false once the window is freed.
    // Closing the map isn't enough for that; it takes the sixth settlement and the update after
    // it.
    Weak<Node> map = frontWindow();
    tap("close");
    for (int fights = 0; fights < 6; fights++) showLegionWarBalance();
    g_MemMgr.update();
    EXPECT_FALSE(map);
}

TEST_F(AtWar, AFightCountsUntilTheFieldIsCleared) {
    bringFoe(1104);
    self.data.set("ToPoint", 1104);
    War war = warNow();
    Value order = ask(MSG_ID::WS_LegionWar_FightStart_Req)["BattleInfo"];
    // The score is set to the winning one after the fight has begun, and half a minute later the
    // war is over. The result that comes in then still brings him merit.
    war.data["Sides"][RedForce].set("Score", warSettings()["winForceScoreMax"]);
    moveClock(30'000);
    ASSERT_EQ(warNow().state(), ELegionWarState::EndWar);
    ask(MSG_ID::WS_LegionWar_FightResult_Req, signedResult({{"RandomSeed", order["RandomSeed"]}, {"Result", 3}}));
    EXPECT_GT(self["DKP"], 0);
}

TEST_F(AtWar, WhatHeHasReachedAndNotClaimedComesByLetter) {
    self.data.set("Kills", 4);  // the first two of their chain
    open(1204);
    EXPECT_TRUE(kLegionWarHandler->hasAchieveGift());
    skip(warNow().nextSignUp() - serverTime());
    EXPECT_FALSE(kLegionWarHandler->hasAchieveGift());
    Value letter = player->list("Mails").find("Title", "军团战成就奖励");
    // Both rewards come in one sum. The first is worth 10 diamonds, as the claim in an earlier
    // test shows, which leaves 20 for the second.
    EXPECT_EQ(letter["AwardList"].json(), awardList({{Money::Diamond, 0, 30}}).json());
}

TEST_F(AtWar, WhoHasHardlyFoughtGetsNoLetters) {
    // One below the merit that is paid for. The next test starts with 100 and gets the letter.
    self.data.set("DKP", 99);
    skip(FightSeconds);
    ask(MSG_ID::WS_Mail_GetList_Req);
    EXPECT_FALSE(letter("军团战个人奖励"));
}

TEST_F(AtWar, WhoeverLeavesHisLegionIsPaidForWhatHeHasFought) {
    self.data.set("DKP", 100);
    // The lead is handed to somebody else before he quits. The merit stays with him in the war,
    // though he has no legion when it is paid.
    legionOf(player->id()).data.set("LeaderId", firstPerson);
    ask(MSG_ID::WS_Legion_Quit_Req);
    ASSERT_FALSE(legionOf(player->id()));
    skip(FightSeconds);
    ask(MSG_ID::WS_Mail_GetList_Req);
    EXPECT_TRUE(letter("军团战个人奖励"));
}

// ---- The disputes and the throne

TEST_F(Warlord, ADisputeIsMatchedFoughtAndAddsPrestige) {
    // The dispute runs from matching through a fight to a settlement, and the same gain has to
    // arrive in three places: the legion's coins, the prestige in its window and his own score in
    // the ranking.
    askLegionDispute();
    ASSERT_TRUE(until("LegionDispute"));
    int prestige = kLegionDisputeHandler->selfLegionInfo["Prestige"].num(), coins = has(Money::Legion);
    tap("fight");
    EXPECT_EQ(see<Node>("rule").grey, Node::Yes);  // it answers no touch meanwhile
    ASSERT_TRUE(until([&] { return text("enemyLegion") != "?"; }, 7));
    EXPECT_TRUE(see<Node>("own3/player").visible && see<Node>("enemy3/player").visible);
    EXPECT_EQ(text("attacks"), "攻击剩余次数:4");
    tap("close");
    // Stands for what another fight has left behind. The dispute must set its own scene when it
    // begins, and not when the match was found.
    g_CombatSystem.combatSceneId = 8;  // of another fight since then
    ASSERT_TRUE(until([] { return g_CombatSystem.isFighting(); }, 8));
    EXPECT_EQ(g_CombatSystem.combatSceneId, 1);
    ASSERT_TRUE(settlement("BalanceWin"));
    // The gain is taken from the table by the result reached, so the test doesn't depend on how
    // clear the victory was.
    int gained = qoFightResultAwardTable[g_CombatSystem.result].prestige;
    EXPECT_GE(gained, 3);
    EXPECT_EQ(has(Money::Legion), coins + gained);
    tap("btnDamageStat");  // of the heroes who fought last, under their own player's name
    ASSERT_TRUE(until("BalanceData"));
    // The third of the enemy's players is expected, as the heroes shown are those of the last of
    // three bouts.
    EXPECT_EQ(text("players/right/name"),
              kLegionDisputeHandler->legionDispute_FightStartData["BattleInfo"]["EnemyBaseInfo"][2]["RoleName"].text());
    tap("close");
    ASSERT_TRUE(until("BalanceWin"));
    tap("btnReturn");
    ASSERT_TRUE(until("LegionDispute"));
    EXPECT_EQ(text("prestige"), "军团声望:" + std::to_string(prestige + gained));
    tap("rank");
    ASSERT_TRUE(until("LegionDisputeRank"));
    EXPECT_EQ(text("ownScore"), std::to_string(prestige + gained));
}

// The answer to the result tells of the legion's prestige, in the same place.
TEST_F(Warlord, WhoRunsOutOfTimeInADisputeReadsWhyHeHasLost) {
    askLegionDispute();
    tap("fight");
    ASSERT_TRUE(until([] { return g_CombatSystem.isFighting() && g_CombatSystem.battle->isOpened(); }, 20));
    // Sets the battle's own time to its limit, which ends it at the next step. The message about
    // prestige comes first and the one about the lost time follows, and it is the second that has
    // to remain.
    g_CombatSystem.battle->now = COMBAT_PVP_MAXTIME;
    ASSERT_TRUE(until([&] { return said() == "本次参战为军团贡献1点声望"; }, 1));
    EXPECT_TRUE(until([&] { return said() == "PVP战斗超时，判定挑战失败"; }, 2));
    pass(2);
    EXPECT_EQ(said(), "PVP战斗超时，判定挑战失败");
}

TEST_F(Warlord, TheRaceForTheThroneLeadsBackToTheDisputes) {
    askLegionDispute();
    ASSERT_TRUE(until("LegionDispute"));
    // The race is open from level 55. The level is changed in the client's data while the window
    // is open, and a little over a second is enough for the button to follow.
    for (int level : {54, 55}) {
        g_GameData["BaseInfo"].set("Level", level);
        pass(1.1);
        EXPECT_EQ(see<Button>("forKing").grey == Node::Yes, level == 54);
    }
    tap("forKing");
    ASSERT_TRUE(until("ForKing"));
    tap("close");
    EXPECT_TRUE(until("LegionDispute"));
}

TEST_F(Warlord, BetweenTwoDisputesTheButtonCountsDown) {
    player->today("LegionDispute").set("NextTm", serverTime() + 90);
    login();
    askLegionDispute();
    ASSERT_TRUE(until("LegionDispute"));
    pass(1.1);
    // Of the 90 seconds, more than one has gone by, so the button reads between 01:20 and 01:29.
    EXPECT_TRUE(!see<Button>("fight").enabled && see<Button>("fight").title->text.starts_with("01:2")) << see<Button>("fight").title->text;
    skip(90);
    EXPECT_TRUE(see<Button>("fight").enabled && see<Button>("fight").title->text == "开始匹配");
}

TEST_F(Warlord, NewcomersWaitTwoDaysAndARefusedMatchFails) {
    // He joined 100 seconds too late to have his two days behind him, so a short skip further down
    // makes him ready.
    memberOf(legionOf(player->id()), player->id()).set("JoinTm", serverTime() - NewcomerSeconds + 100);
    login();
    askLegionDispute();
    tap("fight");
    EXPECT_EQ(said(), "新加入的成员48小时才可参加战斗");
    EXPECT_EQ(refused(MSG_ID::WS_ForKing_FightStart_Req), WarError::Newcomer);
    EXPECT_EQ(disputeBaseInfo()["AttackNum"].num(), 0);  // which would light a red point that nothing clears
    EXPECT_EQ(timesLeft(forKingBaseInfo(), "AttackNum", "AttackNumMax"), 0);
    askForKing();
    showForKingWnd();
    ASSERT_TRUE(until("ForKing"));
    EXPECT_EQ(see<Node>("add").grey, Node::Yes);
    skip(100);
    EXPECT_EQ(see<Node>("add").grey, Node::AsAbove);
    tap("close");
    askLegionDispute();
    pass(0.3);
    // Used up on the server after the client has asked, so the client still believes that he may
    // fight. The request goes out and is refused, and the window has to end its search and let
    // itself be closed again.
    player->today("LegionDispute").set("Fights", 5);
    tap("fight");
    EXPECT_TRUE(until([&] { return said() == "匹配失败"; }, 12));
    EXPECT_EQ(count(MSG_ID::WS_LegionDispute_FightStart_Req), 1);
    EXPECT_TRUE(see<Button>("close").enabled);
}

TEST_F(Warlord, APursuitCarriesHisServerOnAndMoreCanBeBought) {
    // Enough for the first extra pursuit and not for the second. With four of five made, one is
    // left to fight, and after that he has to buy.
    player->data["Wealth"].set("Diamond", 60);
    player->today("ForKing").set("Fights", 4);
    login();
    askForKing();
    showForKingWnd();
    ASSERT_TRUE(until("ForKing"));
    player->data["Formation"].set("BestFV", 1);  // his rivals are about as strong, and he is to win
    int miles = kLegionDisputeHandler->forKingMapInfo["SelfServer"]["Distance"].num();
    g_CombatSystem.combatSceneId = 8;
    tap("fight");
    EXPECT_EQ(g_CombatSystem.combatSceneId, 1);
    ASSERT_TRUE(settlement("BalanceWin"));
    tap("btnReturn");
    ASSERT_TRUE(until("ForKing"));
    // One victory brings 20 miles, which are added to his server's way and to his own score in the
    // ranking.
    EXPECT_EQ(text("selfDistance"), std::to_string(miles + 20) + "里");
    EXPECT_EQ(ask(MSG_ID::WS_Common_RecordList_Req)["RecordList"][0]["BattleType"].num(), EBattleType::ForKing);
    tap("fight");
    EXPECT_EQ(said(), "可追击次数不足");
    tap("add");
    tap("right");
    EXPECT_EQ(text("pursuits"), "追击次数:1/6");
    tap("add");
    tap("right");
    EXPECT_EQ(said(), "钻石不足");
    tap("rank");
    tap("players");
    ASSERT_TRUE(until("LegionDisputeRank"));
    EXPECT_EQ(text("ownScore"), "20");
}

TEST_F(Warlord, SomeTapsOnTheWayBackFromAPursuitBeginNoOther) {
    askForKing();
    showForKingWnd();
    ASSERT_TRUE(until("ForKing"));
    player->data["Formation"].set("BestFV", 1);  // so that he wins
    tap("fight");
    ASSERT_TRUE(settlement("BalanceWin"));
    // The taps go to a fixed spot of the stage, since the window under it changes after the first.
    // That one leads back to the race, and those after it must not set off another pursuit.
    for (int i = 0; i < 3; i++, pass(0.3)) stage.tap({1300, 60});
    EXPECT_EQ(frontWindow()->name, "ForKing");
    EXPECT_EQ(player->today("ForKing")["Fights"].num(), 1);
}

TEST_F(Warlord, APursuitThatIsBoughtAndNotMadeIsPaidBack) {
    player->gain({Money::Diamond, 0, 1000});
    player->today("ForKing").set("Fights", 5);
    for (int i = 0; i < 3; i++) ask(MSG_ID::WS_ForKing_BuyCombatNum_Req);
    player->today("ForKing").set("Fights", 6);
    // Five are free, so with six made one of the three bought is used. The cheapest, bought first,
    // counts as the used one, and the two later ones are paid back at 100 and 150.
    EXPECT_EQ(diamondsOwedFor("天子争夺战"), 100 + 150);
}

TEST_F(Warlord, TheThroneFallsToLegionsAtHomeAndToServersAbroad) {
    // Thirty weeks are decided in both rounds, and the winner must sometimes be a legion of this
    // server and sometimes a server without one named. The set holds both answers if both have
    // occurred.
    for (bool crowded : {false, true}) {  // also when he has taken in everybody who was free
        for (int person = firstPerson; crowded && person < firstPerson + people; person++)
            if (!legionOf(person)) enrol(legionOf(player->id()), person);
        std::set<bool> toLegion;
        for (int week = 0; week < 30; week++) {
            moveClock(7 * Day * 1000LL);
            if (Value winner = ask(MSG_ID::WS_ForKing_WinResult_Req); winner["ServerId"]) toLegion.insert(winner["LegionId"].flag());
        }
        EXPECT_EQ(toLegion.size(), 2u) << crowded;
    }
}

TEST_F(Warlord, EachServerRunsForTheThroneWithThreeLegions) {
    moveClock(int64_t(secondsUntil(forKingBaseInfo()["FightEndTm"]) - Day) * 1000);
    std::map<int, std::vector<int>> miles;
    for (Value legion : ask(MSG_ID::WS_ForKing_LegionRankList_Req)["RankList"])
        miles[legion["ServerId"].num()].push_back(legion["Distance"].num());
    for (Value server : ask(MSG_ID::WS_ForKing_ServerRankList_Req)["RankList"]) {
        auto& legions = miles[server["ServerId"].num()];
        EXPECT_EQ(legions.size(), 3u);
        // The miles are whole numbers, so three legions may each be off by a fraction. A
        // difference of up to 3 is allowed for that.
        EXPECT_NEAR(std::accumulate(legions.begin(), legions.end(), 0), server["Distance"].num(), 3);
    }
}

TEST_F(Warlord, ALegionThatTookNoSideSeesHowTheWarEnded) {
    War war = warNow();
    EXPECT_EQ(war.data["FightStartTm"].real() - war.data["ApplyEndTm"].real(), Hour);  // as the city's sign counts
    war.data["Forces"].remove(std::to_string(legionOf(player->id()).id()));
    moveClock(int64_t(war.data["FightEndTm"].real() - serverTime() + 1) * 1000);
    login();
    // Once the war is over, the client is given the times of the next one, whose sign-up begins
    // five hours after the last. The window nevertheless has to show the result of the war that
    // has ended.
    EXPECT_EQ(warBaseInfo()["ApplyStartTm"].real(), war.data["ApplyStartTm"].real() + 5 * Hour);
    openLegionWar();
    ASSERT_TRUE(until("LegionWarResult"));
    EXPECT_TRUE(see<Node>("winner").visible);
    EXPECT_NE(see<Digits>("redScore").text, "0");
    EXPECT_GT(see<Rows>("bluePlayers").count(), 0);
}

TEST_F(Warlord, TheRaceIsRunForTheServerOnWhichHePlays) {
    Value race = Value::parse(world.enter(1002, 3)->hear(MSG_ID::WS_ForKing_GetDetail_Req, Value::record()).at(0))["Msg"]["RetData"];
    EXPECT_EQ(race["CrossServerForKingMapInfo"]["SelfServer"]["ServerId"].num(), 3);
}

TEST_F(Warlord, AllServersRunInOneRace) {
    auto other = world.enter(1002, 2);
    auto asks = [](Player& one, MSG_ID request) { return Value::parse(one.hear(request, Value::record()).at(0))["Msg"]["RetData"]; };
    auto ranks = [&](Player& one) { return asks(one, MSG_ID::WS_ForKing_ServerRankList_Req)["RankList"].json(); };
    std::set<int> winners;
    // The other server asks first, so the race isn't begun by the one on which the player is. Both
    // have to see the same ranking and the same winner week after week.
    ranks(*other);
    for (int week = 0; week < 8; week++) {
        moveClock(7 * Day * 1000LL);
        EXPECT_EQ(ranks(*player), ranks(*other));
        int winner = asks(*player, MSG_ID::WS_ForKing_WinResult_Req)["ServerId"].num();
        EXPECT_EQ(asks(*other, MSG_ID::WS_ForKing_WinResult_Req)["ServerId"].num(), winner);
        winners.insert(winner);
    }
    // Over eight weeks the winner must change, and at least once be one of the two servers that
    // take part here.
    EXPECT_GT(winners.size(), 1u);
    EXPECT_GT(winners.count(1) + winners.count(2), 0u);
}

TEST_F(Warlord, MilesAndPrestigeStayWithThoseForWhomTheyWereWon) {
    auto miles = [&] { return ask(MSG_ID::WS_ForKing_GetDetail_Req)["CrossServerForKingMapInfo"]["SelfServer"]["Distance"].num(); };
    auto prestige = [&] { return ask(MSG_ID::WS_LegionDispute_GetDetail_Req)["SelfLegionInfo"]["Prestige"].num(); };
    moveClock(int64_t(secondsUntil(forKingBaseInfo()["FightEndTm"]) - 4 * Day) * 1000);
    int ran = miles(), won = prestige(), newcomer = firstPerson + people - 1;
    EXPECT_GT(ran, 1000);
    EXPECT_GT(won, 100);
    Legion legion = legionOf(player->id());
    // Half of his people, those with odd numbers, are sent away, one newcomer joins and a legion
    // that runs is dissolved. What had been won before must be neither lost nor won again by this.
    for (int member : legion.members())
        if (isPerson(member) && member % 2) ask(MSG_ID::WS_LegionManage_Kick_Req, {{"PlayerId", member}});
    enrol(legion, newcomer);
    dissolve(legionById(shared("LegionDispute")["Contest"]["Qualified"][1].num()));
    EXPECT_EQ(miles(), ran);
    EXPECT_EQ(prestige(), won);

    auto runs = [&] {
        for (Value entry : ask(MSG_ID::WS_ForKing_SelfLegionRankList_Req)["RankList"])
            if (entry["PlayerBaseInfo"]["PlayerId"].num() == newcomer) return true;
        return false;
    };
    // After 40 hours the newcomer is still within his two days and isn't listed, and after 80 he
    // is. The miles go on growing in both steps.
    for (bool ready : {false, true}) {
        moveClock(40 * Hour * 1000);
        EXPECT_GT(miles(), ran);
        EXPECT_EQ(runs(), ready);
    }
}

TEST_F(Warlord, TheRaceShowsWhereHisServerStands) {
    showForKingWnd();
    // A negative number makes an empty value, which stands for a place in the race that no server
    // holds.
    auto at = [](int miles) -> Value { return miles < 0 ? Value() : Value{{"ServerId", 20012}, {"Distance", miles}}; };
    for (auto [behind, own, ahead, filled] :
         {std::tuple(100, 150, 250, 0.34f), {-1, 150, 250, 0.f}, {100, 150, -1, 0.99f}, {150, 150, 150, 0.5f}}) {
        Value race = {{"BehindServer", at(behind)}, {"SelfServer", at(own)}, {"PreviousServer", at(ahead)}};
        answer(MSG_ID::WS_ForKing_GetDetail_Ack, {{"CrossServerForKingMapInfo", race}});
        pass(0.1);
        EXPECT_FLOAT_EQ(see<Bar>("progress").filled, filled);
    }
    EXPECT_EQ(text("selfServer"), "S12");
    EXPECT_FALSE(see<Node>("bottom").visible);
    EXPECT_EQ(text("desc"), "【诸侯纷争】军团声望排名前三可参加");
    expectClearOfNews({"selfServer", "selfDistance", "clock", "progress"});
}

TEST_F(Warlord, AnEndedRaceThatTheServerKeepsIsNotAskedForAgainAndAgain) {
    askForKing();
    pass(0.2);
    // The end lies ten minutes back, but the client's data still describe that race. The number of
    // requests must stay the same for three seconds, which it wouldn't if each look at the time
    // asked anew.
    forKingBaseInfo().set("FightEndTm", serverTime() - 600);
    showForKingWnd();
    size_t asked = wire->sent.size();
    pass(3);
    EXPECT_EQ(wire->sent.size(), asked) << sent();
}

TEST_F(Warlord, WhoComesWhileTheThroneIsSettledHearsOfNoWinnerYet) {
    crownLegionOf(*player);
    // The settlement takes a minute, and this is about 20 seconds into it. The winner noted before
    // is that of an earlier race and must stay hidden.
    skip(secondsUntil(forKingBaseInfo()["FightEndTm"]) + 19);
    execLink("forking");
    ASSERT_TRUE(until("ForKing"));
    EXPECT_FALSE(see<Node>("winner").shown());
    EXPECT_TRUE(see<Node>("clock").shown());
    EXPECT_TRUE(text("clock").starts_with("结算时间:00:00:")) << text("clock");
}

TEST_F(Warlord, WhoComesFromHisLastPursuitHearsWhoHasWonThisRace) {
    // An older winner, from another server. The client learns of him at the login, and must have
    // let go of him when the player comes back after the settlement.
    shared("LegionDispute").set("Winner", {{"ServerId", 3}, {"LegionId", 0}, {"LegionName", ""}});
    login();
    askForKing();
    showForKingWnd();
    ASSERT_TRUE(until("ForKing"));
    player->data["Formation"].set("BestFV", 1);
    tap("fight");
    ASSERT_TRUE(settlement("BalanceWin"));
    // The race ends and is settled while the settlement of his pursuit is still open, so the
    // window learns of the new winner on the way back and not by watching the clock.
    skip(secondsUntil(forKingBaseInfo()["FightEndTm"]) + 61);
    tap("btnReturn");
    ASSERT_TRUE(until("ForKing"));
    pass(0.2);
    ASSERT_EQ(ask(MSG_ID::WS_ForKing_WinResult_Req)["LegionName"].text(), "桃园义盟");
    EXPECT_EQ(text("winner"), "【S1-桃园义盟】军团 获得了本期天子争夺的胜利");
}

TEST_F(Warlord, TheContestIsSettledAndTheMostPrestigiousRunNext) {
    askForKing();
    showForKingWnd();
    ASSERT_TRUE(until("ForKing"));
    Value contest = shared("LegionDispute")["Contest"], runs = {{std::to_string(player->id()), 20000}};
    int last = legions().back().id();
    // His legion gets enough miles to win this race, and the last legion enough prestige to lead
    // the next. One record thus decides the throne and the other who may run after it.
    contest["Miles"].set(std::to_string(legionOf(player->id()).id()), runs);
    contest["Prestige"].set(std::to_string(last), 5000);
    // With the second that skip lets pass, half of the settlement's minute is gone and the clock
    // reads thirty-odd or just 30 seconds. The 31 seconds after it lead past the end.
    skip(secondsUntil(forKingBaseInfo()["FightEndTm"]) + 29);
    EXPECT_TRUE(text("clock").starts_with("结算时间:00:00:3"));
    skip(31);
    pass(0.2);
    EXPECT_EQ(text("winner"), "【S1-桃园义盟】军团 获得了本期天子争夺的胜利");
    EXPECT_TRUE(see<Node>("winner").shown());
    EXPECT_EQ(ask(MSG_ID::WS_ShopKing_GetDetail_Req)["ShopKingInfo"]["FreeCount"].num(), 4);
    EXPECT_EQ(refused(MSG_ID::WS_ForKing_FightStart_Req), EErrorCode::NotOpen);
    // The winner is shown for some time before the next race begins. Ten minutes later it has,
    // with the legion of most prestige first in the list.
    skip(600);
    pass(0.2);
    EXPECT_TRUE(see<Node>("race").visible);
    EXPECT_TRUE(letter("天子争夺战奖励"));
    EXPECT_EQ(kLegionDisputeHandler->joinLegionList[0].num(), last);
}
