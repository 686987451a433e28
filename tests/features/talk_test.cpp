// Talks in battles: the battle waits for them, and its result is sent after the last word.
#include "base/clock.h"
#include "features/battle/battle.h"
#include "features/battle/qoCombatSystem.h"
#include "features/campaign/campaign.h"
#include "rules/protocol/signature.h"
#include "support/battle_fixture.h"
#include "support/fought.h"

// Counts the results that the mode below hands over. It outlives a single test, so the fixture's
// constructor sets it back to zero.
static int reported;
static CombatMode campaign(
    COMBAT_TYPE_LEVEL, [](const Value&, const qoCombat&) { reported++; }, nullptr);

struct Talk : Game {
    Talk() {
        holdClock(1000);
        reported = 0;
        g_GameData.set("BaseInfo", {{"PlayerId", 7}, {"Level", 30}, {"RoleName", "阿斗"}, {"AvatarId", 2102}});
    }
    // The combat system is global, so a talk or battle left over from one test would reach into
    // the next.
    ~Talk() override {
        g_CombatSystem.combatTalkId = 0;
        g_CombatSystem.finish();
    }
    // The hero strikes with 9e6, so an enemy with the default 1 hp falls quickly, while one with
    // 9e7 lives on for the talks of later rounds. The force is cut from the level: 30006 / 10000
    // gives 3.
    void fight(int level, int mode, double hp = 1, int enemy = 1) {
        Value record = battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = enemy, .cell = 1, .hp = hp}});
        // The signature is computed from the record, so it goes in last; a later change to the
        // record would no longer match it.
        record.set("Sign", fightReqAckSign(record));
        g_CombatSystem.combatTalkId = level;
        ASSERT_TRUE(campaign.start({{"BattleInfo", record}, {"LevelId", level}, {"ForceId", level / 10000}, {"LevelType", mode}}));
    }
    bool talks() { return frontWindow() && frontWindow()->name == "CombatTalk"; }
    // Runs frames of 16 ms until done holds or seconds * 60 frames are over: 5 seconds make 300
    // frames, which is 4.8 s on the clock.
    bool until(const Function<bool()>& done, double seconds = 60) {
        for (int i = 0; i < seconds * 60 && !done(); i++) {
            moveClock(16);
            stage.update(0.016f);
        }
        return done();
    }
};

TEST_F(Talk, HoldsTheBattleUntilTheLastWord) {
    fight(10003, ELevelType::Normal);
    ASSERT_TRUE(until([this] { return talks(); }));
    EXPECT_EQ(see<Label>("rightName").text, "程远志");
    Time then = g_CombatSystem.battle->now;
    // A condition that never holds simply lets time pass, during which the battle's own clock must
    // stand still.
    until([] { return false; }, 5);
    EXPECT_EQ(g_CombatSystem.battle->now, then);
    tap("btnTouch");
    EXPECT_EQ(see<Label>("leftName").text, "阿斗");
    for (int line = 0; line < 4; line++) tap("btnTouch");
    EXPECT_FALSE(talks());

    ASSERT_TRUE(until([this] { return talks(); }));  // after the victory
    EXPECT_TRUE(g_CombatSystem.battle->isOver());
    until([] { return false; }, 5);
    EXPECT_EQ(reported, 0);
    tap("btnTouch");
    EXPECT_EQ(see<Label>("leftText").text, "记住了，我叫阿斗。");
    tap("btnTouch");
    tap("btnTouch");
    EXPECT_EQ(reported, 1);
}

TEST_F(Talk, IsOnlyForTheFirstAttemptsAtNormalLevels) {
    fight(10003, ELevelType::Elite);
    // Waiting ends at a talk or at the result, whichever comes first, and the second talks() tells
    // which. The count below then proves that the battle ran to its end.
    EXPECT_FALSE(until([this] { return talks() || reported; }) && talks());
    EXPECT_EQ(reported, 1);
}

TEST_F(Talk, ComesOnceARound) {
    fight(12345, 1, 9e7);
    ASSERT_TRUE(until([this] { return talks(); }));
    for (int line = 0; line < 4; line++) tap("btnTouch");
    // The same round is asked about before and after the last two taps: a talk once heard does not
    // come again.
    EXPECT_TRUE(roundCombatTalk(1, 4));
    tap("btnTouch");
    tap("btnTouch");
    EXPECT_FALSE(roundCombatTalk(1, 4));
    EXPECT_FALSE(roundCombatTalk(1, 3));
}

TEST_F(Talk, NoEnemySpeaksOnceHeLiesDead) {
    constexpr int Lvbu = 4001;
    for (bool fallen : {false, true}) {
        fight(30006, ELevelType::Normal, 9e7, Lvbu);
        ASSERT_TRUE(until([this] { return talks(); }));
        while (talks()) tap("btnTouch");
        // Only his hp differs between the two passes, so it alone decides whether the round's talk
        // comes.
        if (fallen) g_CombatSystem.battle->getHeros(ForceType::Right)[0]->curHp = 0;
        EXPECT_EQ(roundCombatTalk(1, 3), !fallen);
        while (talks()) tap("btnTouch");
        g_CombatSystem.finish();
    }
}

TEST_F(Fought, ALateLevelTalksAtEachWaveAndAfterTheWin) {
    conquer(*player, 130002, ELevelType::Normal);
    login();
    showLevelDialog(ELevelType::Normal, 13, 130003);
    tap("btnAttack");
    fight();
    // Either side may be speaking, so the texts of both are gathered until the balance window ends
    // the fight.
    std::string heard;
    until(
        [&] {
            if (frontWindow()->name == "ShowNewBoss") ::tap("notice");
            if (frontWindow()->name == "CombatTalk") {
                heard += see<Label>("leftText").text + see<Label>("rightText").text;
                ::tap("btnTouch");
            }
            return frontWindow()->name.starts_with("Balance");
        },
        300);
    for (auto* line : {"斥候报了三回", "正面不通走侧面", "我早说该先救粮道"}) EXPECT_NE(heard.find(line), std::string::npos) << line;
}
