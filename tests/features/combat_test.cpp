// The app's side of a battle: starting, reporting, settling.
#include "base/clock.h"
#include "client/online/online.h"
#include "client/ui/named.h"
#include "features/battle/qoCombatSystem.h"
#include "rules/common/errors.h"
#include "rules/protocol/signature.h"
#include "support/battle_fixture.h"
#include "support/game.h"

// Runs battles on a simulated clock and counts two things: how often a result is reported to the
// server, and how often a battle is settled. Each test starts a signed order, plays it out to the
// first report, and then gives or withholds the server's answer through settled() or an error
// message. The counters and g_CombatSystem are global, so the fixture clears the former at the
// start and finishes the battle at the end. Tests with a second battle must set reports to 0
// themselves, as playOut() stops once it isn't.
static int reports, settlements;
// The first function stands in for sending the result and checks that this never happens before
// the battle is over. The second is called when the answer has been taken and the battle may
// close.
static CombatMode fight(
    COMBAT_TYPE_ARENA,
    [](const Value&, const qoCombat& battle) {
        reports++;
        EXPECT_TRUE(battle.isOver());
    },
    [] { settlements++; });

struct Combat : Game {
    Combat() {
        holdClock(1000);
        reports = settlements = 0;
    }
    ~Combat() override { g_CombatSystem.finish(); }
    static Value order() {
        Value record = battleInfo({{1, 1, 9e6, 9e6}}, {{1, 1, 1}});
        // Signed last, since the signature is made from the record as it stands; a field changed
        // afterwards would no longer agree with it.
        record.set("Sign", fightReqAckSign(record));
        return {{"BattleInfo", record}};
    }
    // Moves only the clock and the battle, in steps of 32 ms. A second counts as 32 of them, 1024
    // ms, so the waits are slightly longer than they say: 2.1 becomes 68 steps, or 2176 ms.
    static void pass(double seconds) {
        for (int i = 0; i < seconds * 32; i++) {
            moveClock(32);
            g_CombatSystem.update();
        }
    }
    static void playOut() {
        // Gives up after 6000 steps, 192 seconds of battle, so that one which never ends fails the
        // check below and doesn't hang.
        for (int i = 0; i < 6000 && !reports; i++) {
            moveClock(32);
            g_CombatSystem.update();
        }
        EXPECT_EQ(reports, 1);
    }
};

// Used to change the foe in place: what is set on the value it returns has to arrive in the record
// it came from.
static Value foe(const Value& record) { return record["EnemyFormation"][0]["HeroList"][0]; }

TEST_F(Combat, RefusesWhatIsNoBattle) {
    void (*harms[])(Value record) = {
        [](Value record) { record.set("SelfFormation", Value::list()); },
        [](Value record) { foe(record).set("HeroAttr", Value::list()); },
        [](Value record) { record.set("Sign", "0123456789abcdef0123456789abcdef"); },
    };
    for (auto harm : harms) {
        // A fresh order for each harm, so that none of them is refused for the damage done by the
        // one before.
        Value ack = order();
        harm(ack["BattleInfo"]);
        EXPECT_FALSE(fight.start(ack));
    }
    EXPECT_FALSE(fight.start({}));
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_TRUE(fight.start(order()));
    EXPECT_FALSE(fight.start(order()));  // one at a time
}

TEST_F(Combat, SettlesWhenTheServerHasAnswered) {
    fight.start(order());
    playOut();
    fight.settled({}, {});
    EXPECT_EQ(settlements, 0);  // the winners cheer first
    pass(2.1);
    EXPECT_EQ(settlements, 1);
}

TEST_F(Combat, RefusedResultsAreNotWaitedFor) {
    fight.start(order());
    playOut();
    // An error in place of the answer. The report counts as answered by it; if it were still
    // waited for, the next battle's answer would be taken for this one's and nothing would settle.
    g_WsMsgHandler->receive(Value{{"Header", {{"MsgID", MSG_ID::ErrorCode_Ack}}}, {"Msg", {{"RetCode", 99999}}}}.json());
    g_CombatSystem.finish();

    reports = 0;
    fight.start(order());
    playOut();
    fight.settled({}, {});  // his own answer, not taken for the refused one's
    pass(2.1);
    EXPECT_EQ(settlements, 1);
}

TEST_F(Combat, AsksAgainAndGivesUp) {
    fight.start(order());
    playOut();
    pass(40);
    // The first report and three repeats; after that it stops asking.
    EXPECT_EQ(reports, 4);
    g_CombatSystem.finish();

    reports = 0;  // none of the four is ever answered
    fight.start(order());
    fight.settled({}, {});  // too early to be this fight's
    playOut();
    pass(3);
    EXPECT_EQ(settlements, 0);
    // The three seconds since the report have already covered the cheering, so this answer settles
    // almost at once.
    fight.settled({}, {});
    pass(0.1);
    EXPECT_EQ(settlements, 1);
}

TEST_F(Combat, NobodyIsAskedToLeaveOnceTheAnswerHasCome) {
    fight.start(order());
    playOut();
    pass(40);
    ASSERT_TRUE(shownWindow("MessageBox"));
    // The question whether to leave came up because no answer did. Now that it has, the box has to
    // go by itself.
    fight.settled({}, {});
    EXPECT_FALSE(shownWindow("MessageBox"));
}

// Under the waiting circle he couldn't answer.
TEST_F(Combat, NobodyIsAskedToLeaveWhileTheLineIsAway) {
    fight.start(order());
    playOut();
    showWsConnectWaitWnd();
    pass(40);
    EXPECT_FALSE(shownWindow("MessageBox"));
    hideWsConnectWaitWnd();
    pass(40);
    EXPECT_TRUE(shownWindow("MessageBox"));
}

// Its window lies over his heroes. Fights in which they act by themselves need nobody.
TEST_F(Combat, StandsStillWhileTheLineIsAway) {
    static CombatMode level(
        COMBAT_TYPE_LEVEL, [](const Value&, const qoCombat&) {}, nullptr);
    for (auto [mode, waits] : {std::pair{&level, true}, {&fight, false}}) {
        ASSERT_TRUE(mode->start(order()));
        // A reference to the battle's own clock, so it follows along without being read again. It
        // must not be used after finish().
        Time& now = g_CombatSystem.battle->now;
        pass(0.5);
        showWsConnectWaitWnd();
        Time then = now;
        pass(1);
        EXPECT_EQ(now == then, waits);
        hideWsConnectWaitWnd();
        then = now;
        pass(0.5);
        EXPECT_GT(now, then);
        g_CombatSystem.finish();
    }
}

TEST_F(Combat, ARefusedRepeatIsNotWaitedForInTheNextFight) {
    fight.start(order());
    playOut();
    pass(8);
    EXPECT_EQ(reports, 2);
    // Two reports are out, the second a repeat. The first is accepted and the repeat then refused,
    // so neither is left over to swallow the answer of the next battle.
    fight.settled({}, {});
    g_WsMsgHandler->receive(
        Value{{"Header", {{"MsgID", MSG_ID::ErrorCode_Ack}}}, {"Msg", {{"RetCode", EErrorCode::ConditionNotMet}}}}.json());
    g_CombatSystem.finish();

    reports = 0;
    fight.start(order());
    playOut();
    fight.settled({}, {});
    pass(2.1);
    EXPECT_EQ(settlements, 1);
}
