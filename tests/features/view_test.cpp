// Battles as the player sees and steers them.
#include "base/clock.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/effects.h"
#include "client/ui/named.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/ui.h"
#include "engine/EditBox.h"
#include "engine/Painter.h"
#include "engine/Rich.h"
#include "engine/Screen.h"
#include "engine/stock.h"
#include "features/arena/msg_Arena.h"
#include "features/battle/battle.h"
#include "features/battle/msg_Record.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/qoCombatTest.h"
#include "features/battle/report.h"
#include "features/battle/view/BuffSign.h"
#include "features/battle/view/CombatField.h"
#include "features/battle/view/combatWindow.h"
#include "features/battle/view/qoCombatBubble.h"
#include "features/chat/Broadcast.h"
#include "rules/battle/qoEffectTable.h"
#include "rules/battle/randomBattle.h"
#include "rules/common/errors.h"
#include "rules/hero/qoAvatarTable.h"
#include "rules/protocol/signature.h"
#include "support/battle_fixture.h"
#include "support/game.h"
#include <map>
#include <set>
#include <span>

// Counts the results that the level mode below hands in. The Shown constructor sets it back to
// zero because this static outlives a single test. Many tests wait with "!reported" for the end of
// a fight, so a test that fights twice, such as the one with dispute, has to reset it itself
// before the second fight.
static int reported;
// Sending a result is replaced by counting it, so the fight then waits for an answer that nobody
// sends. A test supplies it by calling level.settled() with the experience, the awards and the
// stars, and that leads to the settlement that the second callback shows.
static CombatMode level(
    COMBAT_TYPE_LEVEL, [](const Value&, const qoCombat&) { reported++; }, [] { showBalance(); });

// Fixture for a fight that runs inside its window. Time stands still except when frame(), watch()
// or a direct stage update moves it, so a test decides exactly how much is seen. Player 7 of level
// 30 is the one who looks on; records that name him on one side or the other rely on that number.
// The destructor ends the fight because g_CombatSystem is global and would carry it into the next
// test.
struct Shown : Game {
    Shown() {
        holdClock(1000);
        reported = 0;
        g_GameData.set("BaseInfo", {{"PlayerId", 7}, {"Level", 30}, {"VipLevel", 5}, {"RoleName", "阿斗"}});
    }
    ~Shown() override { g_CombatSystem.finish(); }
    // Wraps a record as the answer that starts a fight. The signature is computed from the record
    // as it stands, so whatever belongs to the record has to be set before this call. Fields
    // beside it, such as LevelId or LevelType, are added to the returned value afterwards and
    // leave the signature alone.
    static Value order(Value record) {
        record.set("Sign", fightReqAckSign(record));
        return {{"BattleInfo", record}};
    }
    // The clock and the stage have to advance by the same amount, 16 ms and 0.016 s, or what reads
    // the clock and what is animated would drift apart. The clock goes first, so the update
    // already sees the new time.
    void frame() {
        moveClock(16);
        stage.update(0.016f);
    }
    // Counts sixty frames to a second, though each frame is 16 ms: watch(1) is 60 frames and 0.96
    // s. A fraction is rounded up, so watch(0.06) asks for 3.6 frames and runs 4, while watch(0)
    // runs none. Limits that lie close to a waiting time have to allow for those 4 per cent.
    void watch(double seconds) {
        for (int i = 0; i < seconds * 60; i++) frame();
    }
    // Needs a fight that has been started. A reference from here belongs to that fight, so tests
    // that start another one ask again, and those that compare results copy them out before
    // finish().
    qoCombat& battle() { return *g_CombatSystem.battle; }
    // Gives a test a layer of numbers and words of its own, directly on the root. The running
    // fight writes to the layer of its own field, so the children counted here are just those the
    // test asked for. In a loop the layer of the round before stays on the stage unless the test
    // removes it.
    Ref<qoCombatBubble> bubblesOnStage() {
        auto bubbles = make<qoCombatBubble>();
        stage.root->add(bubbles);
        return bubbles;
    }
    // The same layer with an obstacle. With its anchor in the lower left corner the plate covers x
    // from 390 to 1066 and y from 561 to 666. Figures placed at x 864 or 902 stand beneath it, and
    // the one at 1120 stands beyond its right edge.
    Ref<qoCombatBubble> bubblesUnderAPlate() {  // a boss's
        auto bubbles = bubblesOnStage();
        bubbles->plate = make<Node>(676.f, 105.f);
        bubbles->plate->anchor = {0, 0};
        bubbles->plate->put(390, 561);
        stage.root->add(bubbles->plate);
        return bubbles;
    }
    // Looks in the front window alone, so the answer changes when a settlement or another window
    // opens over the fight. A node that doesn't exist counts as not visible; where that difference
    // matters, the tests use see() or findNode() instead.
    bool visible(std::string_view path) {
        auto node = findNode(frontWindow(), path);
        return node && node->shown();
    }
};

// Flattens the end of a battle into numbers that can be compared as a whole: four for the battle
// and five for each hero, so two sides of five give 54. The counts of random draws are among them
// because one draw more or less shows that the courses parted, even if the heroes happen to end
// alike.
static std::vector<double> courseOf(const qoCombat& battle) {
    std::vector<double> all{double(battle.now), double(battle.chance.draws), double(battle.luck.draws), double(battle.result.result)};
    for (auto& hero : battle.allHeros)
        all.insert(all.end(), {hero->curHp, hero->curMp, hero->damageStat, hero->cureStat, double(hero->accumRoundCount)});
    return all;
}

// The same record, speed and taps: what is seen, and how smoothly, changes nothing.
TEST_F(Shown, ABattleEndsAsWithoutAScreen) {
    // One successful tap with the battle time before it. The speed tells the two kinds apart: 0
    // means that the hero of this index released his great skill, and another value is the speed
    // to set, in which case hero is -1 and isn't read.
    struct Tap {
        Time at;
        int hero, speed;
    };
    for (int seed : {3, 11, 20}) {
        std::vector<Tap> taps;
        CombatStart start = randomBattle(seed);
        ASSERT_TRUE(level.start(order(start.record)));
        // The second battle must begin from what the system really used, so the start is taken
        // back from the running battle. Speed and automatic play are read before the first frame,
        // since the taps below change the speed.
        start = battle().start;
        start.autoCombat = battle().autoCombat;
        start.speed = battle().speed;  // as the player left them last time
        for (int i = 0; i < 30000 && !battle().isOver(); i++) {
            // A tap every 90 frames, at i = 89, 179, 269 and so on, which i / 90 turns into hero
            // 0, 1, 2 and round again. 539 is 5 * 90 + 89, so the change of speed every 540 frames
            // falls together with every sixth of these taps.
            if (i % 90 == 89 && battle().state == CombatState_Fight) {
                Targets own = battle().getHeros(ForceType::Left);
                Time now = battle().now;
                int hero = i / 90 % int(own.size());
                double rage = own[hero]->curMp;
                ::tap("hero" + std::to_string(hero + 1));
                // A tap on a card is noted just if it took effect, which shows in the rage falling
                // from something to zero. Taps on heroes who weren't ready must stay out of the
                // list, because the replay below expects each noted skill to be accepted.
                if (rage > 0 && own[hero]->curMp == 0) taps.push_back({now, hero, 0});
                if (i % 540 == 539) {
                    ::tap("btnMuilt");
                    taps.push_back({now, -1, battle().speed});
                }
            }
            frame();
            // One update of 90 ms instead of 16, as when a device stalls. The battle has to divide
            // its time into the same steps however long the frames are, or the course would differ
            // from the unseen one.
            if (i % 300 == 0) {  // a hitch
                moveClock(90);
                stage.update(0.09f);
            }
        }
        ASSERT_TRUE(battle().isOver());
        // Has to be taken before finish(), which ends the battle that is read here.
        std::vector<double> seen = courseOf(battle());
        level.settled({}, {});
        g_CombatSystem.finish();

        // The same battle without a view, stepped directly. Before each step the taps noted for
        // exactly this battle time are applied. A time that is never met would hold the iterator
        // there, later taps would be left out as well, and the comparison below would fail.
        qoCombat unseen(start);
        for (auto next = taps.begin(); !unseen.isOver(); unseen.step())
            for (; next != taps.end() && next->at == unseen.now; ++next)
                if (next->speed) unseen.speed = next->speed;
                else EXPECT_TRUE(unseen.getHeros(ForceType::Left)[next->hero]->checkAndExecBigSkill());
        EXPECT_EQ(courseOf(unseen), seen) << "seed " << seed;
        // Guards against a hollow success: with hardly a tap accepted, equal courses would say
        // nothing about steering.
        EXPECT_GT(taps.size(), 2u);
    }
}

TEST_F(Shown, FromTheFirstStepToTheSettlement) {
    // The usual quick victory of these tests: health and attack of nine million against an enemy
    // with a single point, so the first blow that lands decides it.
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}}))));
    watch(1);
    EXPECT_FALSE(visible("hero1"));  // they run in; controls come with the call to begin
    // Waits for the result and not for a fixed time; 3600 frames, or 57.6 s, are just the limit
    // that keeps a broken fight from running forever. The same pattern with other limits is used
    // throughout.
    for (int i = 0; i < 3600 && !reported; i++) frame();
    EXPECT_EQ(reported, 1);
    EXPECT_TRUE(visible("hero1"));
    // Plays the part of the server's answer. There is one award in the list, so award1 has to
    // appear and award2 must stay hidden; the last argument is the number of stars, hence the look
    // at star3.
    level.settled({{"RoleExp", 10}}, Value::list({{{"Type", 1}, {"Id", 0}, {"Count", 50}}}), 3);
    watch(6);
    EXPECT_TRUE(visible("star3"));
    EXPECT_TRUE(visible("award1"));
    EXPECT_FALSE(visible("award2"));
    tap("btnReturn");
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_EQ(frontWindow(), nullptr);
}

// What has been left of earlier fights, and of whoever played here before.
TEST_F(Shown, AFightBeginsWithNothingOfOthers) {
    // Three leftovers are laid out before the fight starts: automatic play switched on, a player
    // of a level at which the test expects it to be off, and a balance answer that names an
    // opponent. The checks below look for each effect of them.
    g_CombatSystem.autoCombat = true;
    g_GameData["BaseInfo"].set("Level", 5);                                                     // he can't choose yet
    g_GameData.set("balanceData", {{"Result", 1}, {"EnemyBaseInfo", {{"RoleName", "曹操"}}}});  // the answer came when he had gone
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    EXPECT_FALSE(battle().autoCombat);
    showBalanceLose();
    watch(3);
    // The statistics are opened from the settlement, as there the old answer would surface: its
    // EnemyBaseInfo would make the row of players appear in a fight that has none.
    tap("btnDamageStat");
    ASSERT_EQ(frontWindow()->name, "BalanceData");
    EXPECT_FALSE(see<Node>("players").visible);
}

// In the fight, and in its settlement.
TEST_F(Shown, AllStarsOfAHeroLieOnHisPicture) {
    for (auto [card, picture] : {std::pair("tb_combatheroui", "btnFrame"), {"tb_balance_hero", "frame"}}) {
        Layout ui(std::string("xkbi/") + card + ".xkbi");
        Ref<Stars> row = ui.get<Stars>("stars");
        Ref<Node> frame = ui.node(picture);
        // Fills the row to its maximum because the outermost stars decide. The first one's left
        // end must lie right of the frame's left edge, and the last one's right end, its own
        // origin plus the star size, left of the frame's right edge.
        row->show(MAX_HERO_STAR);
        ASSERT_EQ(row->children().size(), size_t(MAX_HERO_STAR));
        EXPECT_GT(row->children().front()->toWorld({0, 0}).x, frame->toWorld({0, 0}).x) << card;
        EXPECT_LT(row->children().back()->toWorld({row->size, 0}).x, frame->toWorld({frame->width, 0}).x) << card;
    }
}

TEST_F(Shown, AnEagerFingerLeavesTheWayOutAsItWas) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    showBalanceLose();
    // Held by a Ref, so the button can still be examined after its window has gone.
    Ref<Node> wayOut = findNode(frontWindow(), "btnReturn");
    float size = wayOut->scale;
    // Taps once per frame, so that taps fall into the button's own reaction to the one before. If
    // each began from the scale that the last had left, the button would end larger or smaller
    // than it was.
    for (int i = 0; i < 300 && g_CombatSystem.isFighting(); i++) {
        frame();
        ::tap("btnReturn");
    }
    ASSERT_FALSE(g_CombatSystem.isFighting());
    EXPECT_EQ(wayOut->scale, size);
}

TEST_F(Shown, APauseStopsEverythingAndLeavingSendsNothing) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    watch(8);
    Time then = battle().now;
    tap("btnPause");
    watch(20);
    // The pause may let the battle run on a little, up to one second of battle time, but in the 20
    // s watched it has to stand. The time is then read again, so that the check after resuming
    // compares with where it really stopped.
    EXPECT_LE(battle().now - then, 1_s);
    Time stands = battle().now;
    tap("btnResume");
    watch(1);
    EXPECT_GT(battle().now, stands);
    tap("btnPause");
    tap("btnExit");
    EXPECT_FALSE(g_CombatSystem.isFighting());
    // Leaving by the pause menu isn't a result, so the callback that would send one must not have
    // run.
    EXPECT_EQ(reported, 0);
}

TEST_F(Shown, TheGradeOfATapLeavesTheNameOfAGreatSkillInSight) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    auto foes = battle().getHeros(ForceType::Right);
    // Takes the foe who stands highest on the screen, since y grows upwards. The grade is shown in
    // relation to its target, so if it stays below the limit for him, it does so for those who
    // stand lower.
    qoHero* target = *std::ranges::max_element(foes, {}, [](qoHero* hero) { return hero->position.y; });
    g_CombatSystem.view->qteRing(target);
    g_CombatSystem.view->qteGrade(EQTEEval::Bad);
    constexpr float NameBegins = 500;
    EXPECT_LT(findNode(frontWindow(), "grade")->toWorld({0, 50}).y, NameBegins);
}

TEST_F(Shown, ARingWaitsWithTheBattle) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    watch(0.5);
    g_CombatSystem.view->qteRing(battle().getHeros(ForceType::Right).at(0));
    // The ring is the newest child of the qte node. The Ref keeps it for the checks even when the
    // view has let go of it by then.
    Ref<Node> ring = findNode(frontWindow(), "qte")->children().back();
    tap("btnPause");
    watch(4);
    // Four seconds of pause would be enough for it to close, as the same four seconds after
    // resuming show. Both halves are needed: the first alone would also pass with a ring that
    // never moves.
    EXPECT_FALSE(dynamic_cast<Skeleton&>(*ring).complete());
    tap("btnResume");
    watch(4);
    EXPECT_TRUE(dynamic_cast<Skeleton&>(*ring).complete());
}

TEST_F(Shown, ARingClosesInTimeThoughThePlayerChangesTheSpeed) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    watch(0.5);
    g_CombatSystem.setSpeed(COMBAT_SPEED_10);
    g_CombatSystem.view->qteRing(battle().getHeros(ForceType::Right).at(0));
    Ref<Node> ring = findNode(frontWindow(), "qte")->children().back();
    // The speed changes after the ring has begun and before a single frame has passed, so the
    // whole of its closing happens at the new speed. The length is asked for after the change,
    // too.
    g_CombatSystem.setSpeed(COMBAT_SPEED_20);
    watch(double(battle().qte.ringLength()) / Second + 0.1);
    EXPECT_TRUE(dynamic_cast<Skeleton&>(*ring).complete());
}

TEST_F(Shown, TheFieldIsLightAgainWhenWhoCouldHaveStruckOnceMoreHasFallen) {
    constexpr int strong = 4018, clever = 4010;  // a great blow of his at a wounded boss always brings the ring
    // The second fighter keeps the left side from being empty when the striker falls, so it is his
    // death and not the end of the battle that has to take the darkness away.
    Team left = {{.unit = strong}, {.unit = 1, .cell = 2}};
    ASSERT_TRUE(level.start(order(battleInfo(left, {{.unit = clever, .hp = 9e8, .boss = true}}))));
    for (int i = 0; i < 1200 && !battle().fighting(); i++) frame();
    qoHero &striker = *battle().getHeros(ForceType::Left).at(0), &boss = *battle().getHeros(ForceType::Right).at(0);
    // Leaves the boss 40 per cent of his health, which makes him the wounded boss that the choice
    // of units calls for. The check is then called directly with the striker's skill, without
    // waiting for his turn.
    boss.curHp *= 0.4;
    battle().qte.checkQte({striker, boss, *striker.skill(1)});
    ASSERT_TRUE(battle().qte.isQteFxVisible());
    // The darkness is a plain fill among the children of the scene. One that has nearly faded, at
    // an alpha of 0.1 or less, counts as light, so the test doesn't depend on the very last frame
    // of the fade.
    auto isDark = [] {
        auto& field = dynamic_cast<CombatField&>(*g_CombatSystem.view);
        return std::ranges::any_of(field.scene->children(), [](auto& node) {
            return dynamic_cast<Fill*>(node.get()) && node->alpha > 0.1f;
        });
    };
    watch(0.5);
    EXPECT_TRUE(isDark());
    striker.loseHp(&boss, striker.curHp);
    // First waits until the battle itself has given up the second blow, then leaves 0.3 s for the
    // fade. Checking at once would mix the decision with the time it takes to be seen.
    for (int i = 0; i < 300 && battle().qte.isQteFxVisible(); i++) frame();
    watch(0.3);
    EXPECT_FALSE(isDark());
}

TEST_F(Shown, TheHintForBeginnersReleasesTheSkill) {
    constexpr int FirstHero = 4018;
    g_GameData.set("BaseInfo", {{"Level", 1}});
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = FirstHero, .cell = 1}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    auto own = [&] { return battle().getHeros(ForceType::Left).at(0); };
    // The rage is filled again in each frame of the fight, since the hero may spend it or the
    // battle may change it before the hint comes up. The hero is looked up afresh by own() each
    // time.
    for (int i = 0; i < 1200 && !visible("hero1/btnHitMe"); i++) {
        frame();
        if (battle().fighting()) own()->curMp = own()->maxMp;
    }
    tap("hero1/btnHitMe");
    // Falling below the maximum is the proof that the tap reached the skill and not just the hint.
    EXPECT_LT(own()->curMp, own()->maxMp);
}

// One who was ready for his great skill had stepped forward when the player left, and came back for more heroes.
TEST_F(Shown, TheRowOfHeroesFitsTheNextFight) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1}, {.unit = 1, .cell = 2}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    // Brings the first hero's card into its forward position. The fight is then left in that
    // state, which is what the second fight might inherit.
    for (int i = 0; i < 1200 && !visible("hero1/mpFull"); i++) {
        frame();
        if (battle().fighting()) battle().getHeros(ForceType::Left)[0]->curMp = battle().getHeros(ForceType::Left)[0]->maxMp;
    }
    ASSERT_TRUE(visible("hero1/mpFull"));
    tap("btnPause");
    tap("btnExit");
    ASSERT_TRUE(level.start(
        order(battleInfo({{.unit = 1, .cell = 1}, {.unit = 1, .cell = 2}, {.unit = 1, .cell = 3}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    watch(1);
    // Equal gaps between the three cards show that the row was laid out anew for three heroes. A
    // height of 0 for the first one shows that he has stepped back, though nobody lowered his card
    // before the player left.
    EXPECT_EQ(see<Node>("hero1").x - see<Node>("hero2").x, see<Node>("hero2").x - see<Node>("hero3").x);
    EXPECT_EQ(see<Node>("hero1").y, 0);
}

TEST_F(Shown, ACardsPointsAreThoseOfItsHero) {
    // Starts a fight for one unit, counts the visible grey points on his card and leaves by the
    // pause menu, so that the next call finds no fight running. Failures use EXPECT here because
    // an ASSERT can't be used in a function that returns a value.
    auto greyPoints = [&](int unit) {
        EXPECT_TRUE(level.start(order(battleInfo({{.unit = unit}}, {{.unit = 1, .hp = 9e6}}))));
        for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
        EXPECT_TRUE(visible("hero1/row"));
        auto& points = see<Node>("hero1/row").children();
        auto count = std::ranges::count_if(points, [](auto& point) { return point->visible && point->grey == Node::Yes; });
        tap("btnPause");
        tap("btnExit");
        return count;
    };
    EXPECT_EQ(greyPoints(2002), 3);  // Guanyu has gathered nothing yet,
    EXPECT_EQ(greyPoints(3101), 0);  // but the tyrant's marks tell his mood by their colours
}

TEST_F(Shown, ACardCountsWhatItsHeroGathers) {
    constexpr int Xunyou = 1017;
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = Xunyou}}, {{.unit = 1, .hp = 9e6}}))));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    battle().getHeros(ForceType::Left)[0]->energy.addCount(12);
    // The card takes over the new count at the next update, so one frame has to pass between the
    // change and the look at it.
    frame();
    EXPECT_EQ(see<Label>("hero1/lbCount").text, "X12");
}

// What the card of a hero offers is what he would do.
TEST_F(Shown, ACardGlowsForWhoeverCanStrike) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    qoHero& hero = *battle().getHeros(ForceType::Left)[0];
    for (int i = 0; i < 1200 && !visible("hero1/mpFull"); i++) {
        frame();
        if (battle().fighting()) hero.curMp = hero.maxMp;
    }
    using enum State;
    // For each state the card and the rules must agree that he can't strike. With || the skill is
    // tried as soon as the card is dark, so both are checked. The refused attempts must leave his
    // rage alone, since nothing refills it before the last check.
    for (State held : {Chenmo, Hunmi, Meihuo, Fengyin, Buqu, ZuociSoul}) {
        hero.setState(held, true);
        frame();
        EXPECT_FALSE(visible("hero1/mpFull") || hero.checkAndExecBigSkill()) << int(held);
        hero.setState(held, false);
    }
    frame();
    // The skill comes last because it spends the rage: asked in the other order, the card would
    // have gone dark before it was looked at.
    EXPECT_TRUE(visible("hero1/mpFull") && hero.checkAndExecBigSkill());
}

TEST_F(Shown, WhoWantsToLeaveAWonFightStillSeesWhatItBrought) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}}))));
    for (int i = 0; i < 3600 && !reported; i++) frame();
    // The answer is there, but no frame has passed when the player opens the pause and leaves. The
    // exit must then lead to the settlement that is waiting and not out of the fight.
    level.settled({{"RoleExp", 10}}, {}, 3);
    tap("btnPause");
    tap("btnExit");
    watch(3);
    ASSERT_TRUE(frontWindow());
    EXPECT_EQ(frontWindow()->name, "BalanceWin");
}

TEST_F(Shown, ATapShowsTheWholeSettlementAtOnce) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}}))));
    for (int i = 0; i < 3600 && !reported; i++) frame();
    level.settled({{"RoleExp", 10}}, {}, 3);
    // Stops at the first star, when the settlement is still being told. The check that star3 and
    // the button are missing makes sure that the tap below really has something to hurry.
    for (int i = 0; i < 300 && !visible("star1"); i++) frame();
    EXPECT_FALSE(visible("star3") || visible("btnReturn"));
    // Aims at the middle of the screen and not at a control, since a tap anywhere on the picture
    // is meant. The button that appears is then tapped after one more frame, to show that it
    // already works.
    stage.tap({Stage::Width / 2, Stage::Height / 2});
    EXPECT_TRUE(visible("star3") && visible("btnReturn"));
    frame();
    ::tap("btnReturn");
    watch(1);
    EXPECT_FALSE(frontWindow() && frontWindow()->name == "BalanceWin");
}

TEST_F(Shown, AnErrorOffersNoPauseBehindTheSettlement) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}}))));
    for (int i = 0; i < 3600 && !reported; i++) frame();
    level.settled({{"RoleExp", 10}}, {}, 3);
    watch(6);
    ASSERT_TRUE(frontWindow() && frontWindow()->name == "BalanceWin");
    g_WsMsgHandler->receive(
        Value{{"Header", {{"MsgID", MSG_ID::ErrorCode_Ack}}}, {"Msg", {{"RetCode", EErrorCode::ConditionNotMet}}}}.json());
    // The settlement is the front window now, so visible() wouldn't find the fight's button. The
    // window of the fight is reached from the root of its field instead, and the button's own flag
    // is read.
    Node* combat = static_cast<CombatField&>(*g_CombatSystem.view).root->parent();
    EXPECT_FALSE(findNode(combat, "btnPause")->visible);
}

// An entry of the player's list of heroes, with the same level and quality for each. The
// settlements below show heroes by their template, so the tests put into HeroList those whose
// pictures they expect.
static Value owned(int id) { return {{"HeroBaseInfo", {{"TemplateId", id}, {"Level", 9}, {"Quality", 1}}}}; }

TEST_F(Shown, AWonDefenceEndsWithTheHeroesWhoHeldOut) {
    g_GameData.set("HeroList", Value::list({owned(1001), owned(1002)}));
    Value record = battleInfo({{.unit = 1001, .hp = 1}}, {{.unit = 1002, .hp = 9e6, .attack = 9e6}});
    // Somebody else, player 8, is the attacker on the left, and the player himself stands on the
    // right. The right side wins in this record, so for him it is a victory, and the hero to be
    // shown is 1002 and not the fallen 1001.
    record.set("SelfBaseInfo", Value::list({Value{{"PlayerId", 8}}}));
    record.set("EnemyBaseInfo", Value::list({g_GameData["BaseInfo"]}));
    // The request goes first and the answer is put in by hand, as the server would give it. Its
    // UUID and result are those of the record that the player picked from his list.
    WS_Common_BattleRecord_Req({{"UUID", "7"}, {"Result", 1}});
    answer(MSG_ID::WS_Common_BattleRecord_Ack, {{"BattleInfo", record}, {"Result", 3}});
    for (int i = 0; i < 3600 && !visible("btnReturn"); i++) frame();
    ASSERT_TRUE(frontWindow() && frontWindow()->name == "BalanceWin");
    EXPECT_EQ(see<Image>("hero1/head").path, qoIconHelper::getHeroIconPath(1002, 0));
    EXPECT_FALSE(see<Node>("hero1/died").visible);
}

TEST_F(Shown, AReplayEndsAsItsFightDid) {
    for (int seed : {19, 65, 106}) {  // so close that its steering alone doesn't do
        CombatStart fight = randomBattle(seed);
        // Plays the fight once without a view to learn who wins. The request then passes on
        // whether the left side won, and the replay has to come to the same winner.
        qoCombat original(fight);
        while (!original.isOver()) original.step();
        // Names the player as the one on the left, so that the replay is seen from the side for
        // which the result was given.
        fight.record.set("SelfBaseInfo", Value::list({g_GameData["BaseInfo"]}));
        WS_Common_BattleRecord_Req({{"UUID", "7"}, {"Result", original.result.winForce == 1}});
        answer(MSG_ID::WS_Common_BattleRecord_Ack, {{"BattleInfo", fight.record}, {"Result", 3}});
        while (!battle().isOver()) battle().step();
        EXPECT_EQ(battle().result.winForce, original.result.winForce) << seed;
        g_CombatSystem.finish();
    }
}

TEST_F(Shown, UnderABosssLayerOfHealthTheNextOneIsSeen) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .hp = 9e6}}, {{.hp = 9e6, .boss = true}}))));
    for (int i = 0; i < 1200 && !visible("boss"); i++) frame();
    qoHero& boss = *battle().getBossHero();
    // The bar shows one of two layers, each worth half of his health. After a loss of 0.4 there is
    // 0.1 left of the upper 0.5, which is the fifth that the bar must show as filled.
    boss.loseHp(nullptr, 0.4 * boss.maxHp);  // a fifth is left of the upper one of two
    watch(1);
    Bar& health = see<Bar>("bossHp");
    EXPECT_NEAR(health.filled, 0.2, 0.05);
    // A point at four fifths of the width and half the height lies in the part that has been lost,
    // as the upper layer ends at one fifth. What is painted there is the layer beneath.
    Point lost = health.toWorld({0.8f * health.width, health.height / 2});
    // World heights count from the bottom and rows of the shot from the top, hence 720 minus y.
    // Bits 16 to 23 of the pixel are its red.
    uint32_t pixel = Screen({.hidden = true}).shot(stage).row(720 - int(lost.y))[int(lost.x)];
    EXPECT_GT(pixel >> 16 & 255, 128u);  // red, not the dark ground
}

// Two of them may come in one wave, and none in the last.
TEST_F(Shown, ABosssPlateTellsOfHimAlone) {
    Value record = battleInfo({{.unit = 1, .hp = 9e6}}, {{.unit = 1001, .cell = 1, .boss = true}, {.unit = 1002, .cell = 2, .boss = true}});
    record["EnemyFormation"].add(formation({{.unit = 1}}));
    ASSERT_TRUE(level.start(order(record)));
    for (int i = 0; i < 1200 && !visible("boss"); i++) frame();
    // Keeps the two bosses of the first wave, so that they can be struck down one by one. The
    // first one's plate has to show zero while the second still lives, and must not jump to the
    // other's health.
    Targets bosses = battle().getHeros(ForceType::Right);
    EXPECT_EQ(see<Label>("lbBossName").text, bosses[0]->name);
    bosses[0]->loseHp(nullptr, bosses[0]->curHp);
    watch(1);
    EXPECT_EQ(see<Bar>("bossHp").filled, 0);
    bosses[1]->loseHp(nullptr, bosses[1]->curHp);
    // The second death ends the wave. The loop waits until the battle counts the next section, and
    // the frame after it lets the window see a wave in which nobody is a boss.
    for (int i = 0; i < 1200 && battle().getCombatPlayer(ForceType::Right).curSection == 1; i++) frame();
    frame();
    EXPECT_FALSE(visible("boss"));
}

// His friends win the nightmare in which his own have fallen, or his comrades the dispute.
TEST_F(Shown, WhoeverHasFallenBeforeHisFriendsWonIsSeenInTheSettlement) {
    // Borrows both callbacks of level, so its results are counted in the same variable and its
    // settlement is shown in the same way. That lets one loop test both modes.
    static CombatMode dispute{COMBAT_TYPE_LEGIONDISPUTE, level.sendResult, level.showSettlement};
    g_GameData.set("HeroList", Value::list({owned(1001), owned(1002)}));
    for (CombatMode* mode : {&level, &dispute}) {
        // The player's hero has one point of health and faces an attack of nine million. The
        // second formation on the same side is the friend who then wins, so the fight is won
        // although the player's own hero is dead.
        Value record = battleInfo({{.unit = 1001, .hp = 1}}, {{.unit = 1, .hp = 1e4, .attack = 9e6}});
        record["SelfFormation"].add(formation({{.unit = 1002, .hp = 9e9, .attack = 9e6}}));
        Value ack = order(record);
        // The level mode learns from this field that friends take part; it stands beside the
        // record and so doesn't touch the signature.
        if (mode == &level) ack.set("LevelType", ELevelType::Nightmare);
        reported = 0;
        ASSERT_TRUE(mode->start(ack));
        for (int i = 0; i < 7200 && !reported; i++) frame();
        ASSERT_EQ(battle().result.result, EBattleResult::Win2);
        mode->settled({{"RoleExp", 10}}, {}, 2);
        watch(4);
        EXPECT_EQ(see<Image>("hero1/head").path, qoIconHelper::getHeroIconPath(1001, 0));
        EXPECT_TRUE(see<Node>("hero1/died").visible);
        tap("btnReturn");
    }
}

TEST_F(Shown, AWeaponWithoutEnergySaysSo) {
    Value record = battleInfo({{1, 1, 9e6}}, {{1, 1, 9e6}});
    // An energy of 60 isn't enough, while the 100 of the two tests that follow is. The refusal has
    // to be told in words, since a tap without any reaction would look like a missed one.
    record["SelfFormation"][0].set("BattleGod", {{"GodId", 1}, {"Energy", 60}});
    ASSERT_TRUE(level.start(order(record)));
    watch(8);
    ::tap("btnLegendTouch");
    EXPECT_EQ(said(), "神兵能量不足");
}

// Whoever comes with a full one lets it loose at once.
TEST_F(Shown, TheCallToBeginMakesWayForAGodWeapon) {
    Value record = battleInfo({{1, 1, 9e6}}, {{1, 1, 9e6}});
    record["SelfFormation"][0].set("BattleGod", {{"GodId", 1}, {"Energy", 100}});
    ASSERT_TRUE(level.start(order(record)));
    for (int i = 0; i < 600 && !visible("readyStart"); i++) frame();
    // Lets the call to begin come up fully before the weapon is touched. The check after it makes
    // sure that there was a call to make way, and 0.1 s later it must be gone.
    watch(0.4);
    ASSERT_TRUE(visible("readyStart"));
    ::tap("btnLegendTouch");
    watch(0.1);
    EXPECT_FALSE(visible("readyStart"));
}

// Nobody strikes while a god weapon does, so nobody is offered.
TEST_F(Shown, WhoStepsForwardStrikesWhenHeIsTapped) {
    Value record = battleInfo({{1, 1, 9e6}}, {{1, 1, 9e6}});
    record["SelfFormation"][0].set("BattleGod", {{"GodId", 1}, {"Energy", 100}});
    ASSERT_TRUE(level.start(order(record)));
    watch(8);
    qoHero& hero = *battle().getHeros(ForceType::Left)[0];
    // Fills his rage by hand and waits for the card to follow. The weapon is struck after that, so
    // the card has to take back an offer it has already made.
    hero.curMp = hero.maxMp;
    watch(0.1);
    ASSERT_TRUE(visible("hero1/mpFull"));
    ::tap("btnLegendTouch");
    watch(0.1);
    ASSERT_TRUE(battle().getLegend().isExecBigSkilling());
    EXPECT_FALSE(visible("hero1/mpFull"));
    // Waits until the weapon has done its work and the card offers him again. The tap must then be
    // obeyed at once: the rage is read without a further frame.
    for (int i = 0; i < 1200 && !visible("hero1/mpFull"); i++) frame();
    ::tap("hero1");
    EXPECT_EQ(hero.curMp, 0);
}

TEST_F(Shown, ARiseInPowerIsToldOnceTheFightIsLeft) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    g_GameData.set("Formation", {{"FV", 100}});
    showFightPowerUpWnd();
    Ref<Node> power = findNode(shownWindow("FightPowerUp"), "power");
    pass(2);
    // The window exists during the fight, but its panel waits above the upper edge, where y is at
    // least Stage::Height. After leaving it has to slide down into the picture within a second.
    EXPECT_GE(power->toWorld({0, 0}).y, Stage::Height);
    leaveCombat();
    pass(1);
    EXPECT_LT(power->toWorld({0, 0}).y, Stage::Height);
}

// It would cover a boss's plate, and the title of a victory that has just become news itself.
TEST_F(Shown, NewsWaitUntilAFightIsLeft) {
    kTimeHandler->setServerTime(1000);
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "关羽斩落了华雄"}});
    Ref<Node> strip = findNode(shownWindow("Broadcast"), "strip");
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}}))));
    // The strip doesn't vanish in start() itself but with a later update, for which 1.1 s suffice.
    // Seeing it first shows that it really is the fight that hides it.
    EXPECT_TRUE(strip->visible);
    pass(1.1);
    EXPECT_FALSE(strip->visible);
    for (int i = 0; i < 3600 && !reported; i++) frame();
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "阿斗攻克了董卓势力"}});
    // Looks twice after the news of the victory, once soon and once 12 s later, so that neither
    // the end of the fight nor a later turn of the strip may bring it out before the player
    // leaves.
    for (double seconds : {1.1, 12.0}) {
        pass(seconds);
        EXPECT_FALSE(strip->visible) << seconds;
    }
    leaveCombat();
    pass(1.1);
    EXPECT_TRUE(strip->visible);
    // The news are kept in a global object, so they are cleared for the tests that follow.
    g_Broadcast.clear();
}

TEST_F(Shown, NothingOpensBehindTheSettlement) {
    Value record = battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}});
    record["SelfFormation"][0].set("BattleGod", {{"GodId", 1}});
    ASSERT_TRUE(level.start(order(record)));
    for (int i = 0; i < 3600 && !reported; i++) frame();
    level.settled({}, {}, 3);
    // The tap has to be accepted, or nothing would be tested. What it asks for must not be opened
    // behind the settlement, where it would come to light once that is closed, and so no window
    // may be left at the end.
    EXPECT_TRUE(::tap("btnLegendDetail"));
    watch(6);
    tap("btnReturn");
    EXPECT_EQ(frontWindow(), nullptr);
}

TEST_F(Shown, NoStonesLieBesideTheSettlement) {
    CombatField field;
    field.stone({ForceType::Left, 2, Baiqi}, true, 0);
    // The reference points at a child of the scene, so the test also relies on the stone being
    // hidden and not removed.
    auto& stone = *field.scene->children().back();
    EXPECT_TRUE(stone.visible);
    field.hideHeros();
    EXPECT_FALSE(stone.visible);
}

TEST_F(Shown, NothingOfAFightThatWasLeftIsSeenInTheNext) {
    // The copy is made before the weapon is added, so the second fight has no weapon and no gifts
    // of its own. Whatever is found there later must come from the first.
    Value first = battleInfo({{.hp = 9e6}}, {{.hp = 9e6}}), next = first;
    first["SelfFormation"][0].set(
        "BattleGod", {{"GodId", 1}, {"SkillList", Value::list({{{"Index", 2}, {"SkillId", 102}, {"Level", 1}}})}});
    // Both kinds of leftover are tried: in the first round the call to begin is still standing
    // when the fight is left, in the second the banner of a great skill has taken its place. That
    // is why visible("readyStart") and strikes must differ.
    for (bool strikes : {false, true}) {
        ASSERT_TRUE(level.start(order(first)));
        for (int i = 0; i < 600 && !visible("readyStart"); i++) frame();
        watch(0.4);
        EXPECT_FALSE(see<Node>("gifts").children().empty());
        if (strikes) g_CombatSystem.view->screen(*battle().getHeros(ForceType::Left)[0], true);
        watch(0.2);
        EXPECT_NE(visible("readyStart"), strikes);
        leaveCombat();
        watch(2);
        ASSERT_TRUE(level.start(order(next)));
        Node& banners = *see<Node>("front").children().back();
        EXPECT_EQ(banners.children().size(), 1u);  // the numbers' layer
        EXPECT_TRUE(see<Node>("gifts").children().empty());
        EXPECT_FALSE(findNode(frontWindow(), "readyStart"));
        leaveCombat();
    }
}

TEST_F(Shown, AFightThatHeHasLeftBeginsNoMoreThoughAnotherCameBetween) {
    Value first = order(randomBattle(5).record), second = order(randomBattle(6).record);
    // Asked before the first start, the record is new. Afterwards it must still be known although
    // the second fight was started later, so remembering just the latest one wouldn't do.
    EXPECT_FALSE(isToldAgain(first));
    for (auto& start : {first, second}) {
        ASSERT_TRUE(level.start(start));
        leaveCombat();
    }
    EXPECT_TRUE(isToldAgain(first));
}

TEST_F(Shown, ATestBattleNeedsNoServer) {
    // A description whose sides hold no heroes is refused with false and starts no fight, so the
    // one begun on the next line isn't disturbed by it.
    EXPECT_FALSE(qoCombatTest::test(Value::parse(R"({"LeftHeroList":[{}],"RightHeroList":[{"HeroList":[]}]})"), 22, 0));
    ASSERT_TRUE(qoCombatTest::play());
    watch(1);
    EXPECT_EQ(battle().getHeros(ForceType::Right).size(), 3u);
    EXPECT_GT(battle().getHeros(ForceType::Left).at(0)->curHp, 0);
    for (int i = 0; i < 30000 && g_CombatSystem.isFighting(); i++) frame();
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_EQ(frontWindow(), nullptr);
    // Nothing may have been sent in the whole course of the fight, from the start to its end, as
    // it has to work without a connection.
    EXPECT_EQ(sent(), "");
}

TEST_F(Shown, AnErrorOpensAWayOutOfAFightBetweenPlayers) {
    static CombatMode arena{COMBAT_TYPE_ARENA, nullptr, nullptr};
    ASSERT_TRUE(arena.start(order(randomBattle(5).record)));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    // In a fight between players there is no pause at first. The button appears after the error
    // below has arrived, as an answer that failed might leave the player with no other way out.
    EXPECT_FALSE(visible("btnPause"));
    EXPECT_TRUE(visible("target"));
    g_WsMsgHandler->receive(
        Value{{"Header", {{"MsgID", MSG_ID::ErrorCode_Ack}}}, {"Msg", {{"RetCode", EErrorCode::ConditionNotMet}}}}.json());
    tap("btnPause");
    tap("btnExit");
    EXPECT_FALSE(g_CombatSystem.isFighting());
}

TEST_F(Shown, TheWayOutIsNotBehindTheOtherPlayer) {
    static CombatMode sparring{COMBAT_TYPE_FRIEND, nullptr, nullptr};
    Value record = battleInfo({{1, 1, 9e6}}, {{1, 1, 9e6}});
    for (auto* side : {"SelfBaseInfo", "EnemyBaseInfo"}) record.set(side, Value::list({g_GameData["BaseInfo"]}));
    ASSERT_TRUE(sparring.start(order(record)));
    watch(8);
    ASSERT_TRUE(visible("btnPause") && visible("versus/right"));
    auto &pause = see<Node>("btnPause"), &other = see<Node>("versus/right");
    // Compares the upper edge of the pause button with the lower edge of the opponent's panel,
    // both in world coordinates, since the two hang on different parents.
    EXPECT_LT(pause.toWorld({0, pause.height}).y, other.toWorld({0, 0}).y);
}

TEST_F(Shown, WhoCanBeAimedAtIsMarkedWhereHeIsSeen) {
    ASSERT_TRUE(level.start(order(battleInfo({{.hp = 9e6}}, {{.unit = 1, .hp = 9e6}}))));  // a foot soldier comes close
    qoHero& enemy = *battle().getHeros(ForceType::Right)[0];
    // The figure on the screen can be far from the place the rules give the hero, so the mark is
    // compared with the figure.
    Figure& seen = static_cast<CombatField&>(*g_CombatSystem.view).figure(enemy);
    int away = 0;
    for (int i = 0; i < 3000 && away < 30; i++) {
        frame();
        // Skips the frames in which he is at home, within 100 of his cell, where a mark placed by
        // the rules alone would be right by chance. Thirty frames with him away have to be found
        // within the 3000, which the last check of the test confirms.
        if (battle().state != CombatState_Fight || std::abs(seen.x - enemy.fixPosition.x) < 100) continue;
        away++;
        showCombatFocus();
        watch(0.1);
        // The mark belongs on the middle of the body, which the table gives as an offset from the
        // figure's feet for each avatar.
        auto middle = qoAvatarTable.getRecord(enemy.avatarId)->focusOffset;
        Node& mark = see<Node>("btn1");
        EXPECT_NEAR(mark.x, seen.x + float(middle.x), 1);
        EXPECT_NEAR(mark.y, seen.y + float(middle.y), 1);
        tap("close");
    }
    EXPECT_EQ(away, 30);
}

// The battle stands still while he chooses, and so would its call to begin and the banner of a great skill.
TEST_F(Shown, NothingStandsBeforeWhoCanBeAimedAt) {
    ASSERT_TRUE(level.start(order(battleInfo({{.hp = 9e6}}, {{.hp = 9e6}}))));
    for (int i = 0; i < 600 && !visible("readyStart"); i++) frame();
    watch(0.5);  // the button slides onto the screen
    // Kept by a Ref so that its removal can be seen: once the focus window opens, the node must
    // have no parent any more.
    Ref<Node> call = findNode(frontWindow(), "readyStart");
    ASSERT_TRUE(call);
    ::tap("btnFocus");
    ASSERT_EQ(frontWindow()->name, "CombatFocus");
    EXPECT_FALSE(call->parent());
    tap("close");

    auto& field = static_cast<CombatField&>(*g_CombatSystem.view);
    field.screen(*battle().getHeros(ForceType::Left)[0], true);
    // More than one child means that the banner stands in front of the numbers' layer. The second
    // opening of the focus window must take it away and leave the numbers.
    ASSERT_GT(field.front->children().size(), 1u);
    ::tap("btnFocus");
    ASSERT_EQ(frontWindow()->name, "CombatFocus");
    EXPECT_EQ(field.front->children().size(), 1u);  // the numbers
}

// They stand still while he chooses.
TEST_F(Shown, NoCommentShowsThroughWhatAPlayerIsToldOfHisTarget) {
    ASSERT_TRUE(level.start(order(battleInfo({{.hp = 9e6}}, {{.hp = 9e6}}))));
    watch(8);
    Node& comments = see<Node>("barrage");
    ::tap("btnFocus");
    ASSERT_EQ(frontWindow()->name, "CombatFocus");
    watch(0.5);
    // Two shots of the same point, the first with nothing there and the second with a white patch
    // laid into the barrage by the test. If comments are hidden, both give the same colour and the
    // set holds one entry. The patch added in the last round is no longer photographed.
    std::set<uint32_t> seen;
    for (int comment = 0; comment < 2; comment++) {
        constexpr Point besideTheWords{1100, 689};
        seen.insert(Screen({.hidden = true}).shot(stage).row(720 - int(besideTheWords.y))[int(besideTheWords.x)]);
        auto white = make<Fill>(Color{1, 1, 1, 1}, 60.f, 30.f);
        white->put(besideTheWords.x, besideTheWords.y);
        comments.add(white);
    }
    EXPECT_EQ(seen.size(), 1u);
}

// Also between two players on a narrow screen.
TEST_F(Shown, TheEnemysWavesAreCountedInSight) {
    static CombatMode dispute{COMBAT_TYPE_LEGIONDISPUTE, nullptr, nullptr};
    stage.cut = Stage::cutOn(1920, 1080);
    Value record = battleInfo({{1, 1, 9e6}}, {{1, 1, 9e6}});
    for (auto* side : {"SelfBaseInfo", "EnemyBaseInfo"}) record.set(side, Value::list({g_GameData["BaseInfo"]}));
    // The wave counter needs an enemy who comes with more than one formation, hence the second
    // one.
    record["EnemyFormation"].add(formation({{1, 1, 9e6}}));
    ASSERT_TRUE(dispute.start(order(record)));
    watch(8);
    ASSERT_TRUE(visible("wave") && visible("versus/right"));
    for (auto* other : {"versus/right", "lbPvPCountdown", "plate", "target"})
        EXPECT_FALSE(onStage(see<Node>("wave")).meets(onStage(see<Node>(other)))) << other;
}

TEST_F(Shown, WhatMakesAWaveStrongerIsNoHealing) {
    // The left side has health and attack of nine million and the first enemy one point, so the
    // second wave, with the bonus in its formation, comes up quickly.
    Value record = battleInfo({{1, 1, 9e6, 9e6}}, {{1, 1, 1}}), second = formation({{1, 1, 9e6}});
    second.set("BuffList", Value::list({30005}));  // half as much health again
    record["EnemyFormation"].add(second);
    ASSERT_TRUE(level.start(order(record)));
    for (int i = 0; i < 3000 && battle().getCombatPlayer(ForceType::Right).curSection < 2; i++) frame();
    // Half again of 9e6 is 13.5e6, so the bonus has been applied if the maximum is above 9e6.
    // Without this check the search for a healing number could pass because there was no bonus.
    ASSERT_GT(battle().getHeros(ForceType::Right)[0]->maxHp, 9e6);
    watch(0.3);
    // Goes through the layer of numbers, the first child of the last layer of front, and looks at
    // what each number begins with. A plus sign would present the larger health as a cure.
    for (auto& shown : see<Node>("front").children().back()->children().front()->children())
        if (auto* number = dynamic_cast<Digits*>(shown.get())) EXPECT_NE(number->text.front(), '+') << number->text;
}

TEST_F(Shown, ARainOfArrowsFallsOnEachRow) {
    // A view that draws nothing and keeps the place and the table entry of the latest bomb effect.
    // The test can then work out where the arrows would fall without loading a field.
    struct Eye : qoCombatView {
        void bombEffect(const qoHero&, ForceType, Point place, int id) override {
            at = place;
            rain = qoEffectTable.find(id);
        }
        Point at;
        const qoEffectRecord* rain = nullptr;
    };
    constexpr int Sunshangxiang = 3014, Yuanshao = 4016;
    for (auto [unit, slot] : {std::pair{Sunshangxiang, 1}, {Sunshangxiang, 2}, {Yuanshao, 2}}) {
        // One fighter against one, so the turn taken below is sure to belong to the unit under
        // test. The view is put in before the turn, as the effect is told to it during the turn.
        Field field({{.unit = unit, .awake = 1}}, {{1}});
        Eye eye;
        field.battle.view = &eye;
        field.turn(0, slot);
        ASSERT_TRUE(eye.rain) << unit;
        Ref<SkeletonData> arrows = stock.skeleton(eye.rain->xkbi);
        // Cells 1, 2 and 3 stand for the rows. In each of them an arrow has to come down at chest
        // height: the place of the effect plus the bone's resting height times the scale, within
        // 20 of the cell's y plus 60.
        for (int cell : {1, 2, 3}) {
            constexpr float Chest = 60;
            float chest = getCombatHeroPos(ForceType::Right, cell).y + Chest;
            EXPECT_TRUE(std::ranges::any_of(
                arrows->bones,
                [&](auto& arrow) { return std::abs(eye.at.y + arrow.rest[SkeletonData::Y] * float(eye.rain->scale) - chest) < 20; }))
                << unit << "_" << slot << " " << cell;
        }
    }
}

// Two fighters who are seen without the window.
struct Pair {
    // Builds a battle of one against one around the field, without a window. Nothing here moves by
    // itself: a test has to put the field's root on the stage to have it animated, and call
    // field.update() for the field to follow the battle.
    Pair(int left, int right, int cell = 1)
        : fight({.record = battleInfo({{.unit = left, .cell = cell}}, {{.unit = right}}), .type = COMBAT_TYPE_LOCALTEST}, &field) {}
    // Must stay declared before fight, which receives its address in the constructor. Members are
    // built in this order and destroyed in the reverse one, so the view is there for as long as
    // the battle.
    CombatField field;
    qoCombat fight;
};

// The flash of Zhangliao's blow at the ford is placed at the feet, unlike others.
TEST_F(Shown, ABlowIsSeenOnTheChestOfWhomItHits) {
    Pair pair(1, 1);
    const qoHero& struck = *pair.fight.allHeros[0];
    Figure& figure = pair.field.figure(struck);
    for (int effect : {1001, 1002, 123003}) {
        pair.field.instantEffect(struck, effect, 0);
        int seen = 0;
        // The effect may hang on the figure or lie in the scene, and both are allowed. It has to
        // be found once in the two together, so that it is neither missing nor shown twice.
        for (Node* parent : {static_cast<Node*>(&figure), static_cast<Node*>(pair.field.scene.get())})
            for (auto& part : parent->children()) {
                auto* blow = dynamic_cast<Skeleton*>(part.get());
                if (!blow || blow->path != qoEffectTable[effect].xkbi) continue;
                seen++;
                Pose pose(stock.skeleton(blow->path));
                constexpr int Flash = 1;
                // Brings both cases to a height above the feet. On the figure the effect's y
                // already counts from them; in the scene the figure's own y is taken off. An
                // effect at 360 whose flash lies 20 higher, for a figure at 300, gives 80.
                float high = blow->y + pose.placeOf(pose.data->pieces.at(Flash)).y - (parent == &figure ? 0 : figure.y);
                EXPECT_NEAR(high, figure.bone("fxdummy_behit").y, 15) << effect;
            }
        EXPECT_EQ(seen, 1) << effect;
    }
}

// What he bears and can be seen: one sign, in these tests.
static BuffSign* signOn(Figure& figure) {
    // Hidden signs are passed over. A second visible one fails the test by EXPECT, and without one
    // the result is null, so callers check it before they use it.
    BuffSign* only = nullptr;
    for (auto& part : figure.children())
        if (auto* sign = dynamic_cast<BuffSign*>(part.get()); sign && sign->visible) {
            EXPECT_FALSE(only);
            only = sign;
        }
    return only;
}

// Also on a narrow screen.
TEST_F(Shown, PanelsLeaveTheHeadsOfRidersInSight) {
    static CombatMode arena{COMBAT_TYPE_ARENA, nullptr, nullptr}, world{COMBAT_TYPE_WORLDBOSS, nullptr, nullptr};
    stage.cut = Stage::cutOn(1920, 1080);
    constexpr int Zhaoyun = 2014;
    constexpr float Bar = 7, Sign = 31;  // half of his health; how far a sign reaches up
    for (auto [mode, panel] : {std::pair{&arena, "target"}, {&world, "bossPlate"}, {&level, "bossPlate"}}) {
        // Riders in cells 1, 4 and 7 are measured one after another, since whoever stands highest
        // comes closest to the panels at the top.
        Value record = battleInfo({{Zhaoyun, 1, 9e6}, {Zhaoyun, 4, 9e6}, {Zhaoyun, 7, 9e6}}, {{.cell = 1, .hp = 9e6, .boss = true}});
        for (auto* side : {"SelfBaseInfo", "EnemyBaseInfo"}) record.set(side, Value::list({g_GameData["BaseInfo"]}));
        ASSERT_TRUE(mode->start(order(record)));
        watch(8);
        ASSERT_TRUE(visible(panel));
        // The comparison goes through std::string because panel is a plain pointer, and two of
        // those would be compared by address. For target it is the first child that has the
        // visible shape, so its lower edge is the one measured.
        Node& plate = panel == std::string("target") ? *see<Node>(panel).children().front() : see<Node>(panel);
        for (qoHero* hero : battle().getHeros(ForceType::Left)) {
            Figure& rider = static_cast<CombatField&>(*g_CombatSystem.view).figure(*hero);
            EXPECT_GT(plate.toWorld({0, 0}).y, rider.toWorld({0, rider.headHeight() + Bar}).y) << panel;
            // Puts a sign above his head, which reaches higher than the health bar. The plate is
            // therefore checked twice, first against the bar alone and then against the upper end
            // of the sign.
            battle().buffs.createControlBuff(hero, *hero, BUFF_TYPE_CONTROL_CHENMO);
            watch(0.1);
            ASSERT_TRUE(signOn(rider));
            EXPECT_GT(plate.toWorld({0, 0}).y, signOn(rider)->toWorld({0, Sign}).y) << panel;
        }
        leaveCombat();
    }
}

TEST_F(Shown, PlatesMakeRoomForAWeaponThatComesDown) {
    static CombatMode arena{COMBAT_TYPE_ARENA, nullptr, nullptr};
    for (auto [mode, plate] : {std::pair{&arena, "target"}, {&level, "boss"}}) {
        Value record = battleInfo({{.cell = 1, .hp = 9e6}}, {{.cell = 1, .hp = 9e6, .boss = true}});
        for (auto* side : {"SelfBaseInfo", "EnemyBaseInfo"}) record.set(side, Value::list({g_GameData["BaseInfo"]}));
        ASSERT_TRUE(mode->start(order(record)));
        for (int i = 0; i < 600 && !visible(plate); i++) frame();
        watch(1);
        // First the weapon comes, and after 5 s the plate must have faded out. Then it goes, and
        // half a second must be enough to bring the plate back.
        for (bool comes : {true, false}) {
            g_CombatSystem.view->legend(4, ForceType::Right, comes);
            watch(comes ? 5 : 0.5);
            EXPECT_EQ(see<Node>(plate).alpha, comes ? 0 : 1) << plate;
        }
        watch(5);  // the target of players is soon read, and lies where their losses float up
        EXPECT_EQ(see<Node>(plate).alpha, mode == &arena ? 0 : 1);
        leaveCombat();
    }
}

// Also on a narrow screen.
TEST_F(Shown, WhatAShapeGivesIsToldInSight) {
    static CombatMode sparring{COMBAT_TYPE_FRIEND, nullptr, nullptr};
    stage.cut = Stage::cutOn(1920, 1080);
    Team shaped;
    // An arrangement of five that counts as a shape. With the technique set below, both sides get
    // a badge whose tip can be opened.
    for (int cell : {1, 3, 5, 7, 9}) shaped.push_back({.unit = 1, .cell = cell, .hp = 9e6});
    Value record = battleInfo(shaped, shaped);
    for (auto* side : {"SelfFormation", "EnemyFormation"}) record[side][0].set("TechDetail", {{"Level", 5}});
    ASSERT_TRUE(sparring.start(order(record)));
    watch(8);
    for (auto* name : {"btnMyFormation", "btnEnemyFormation"}) {
        Point badge = see<Node>(name).toWorld({20, 20});
        // The tip is there for as long as the badge is held, so the test presses, measures and
        // lifts and doesn't tap. Lifting before the next side also makes sure that the second tip
        // isn't the first one left open.
        stage.press(0, badge);
        auto& tip = see<Node>("formationTip");
        ASSERT_TRUE(tip.shown()) << name;
        EXPECT_GE(tip.toWorld({0, 0}).x, stage.seen().x) << name;
        EXPECT_LE(tip.toWorld({tip.width, 0}).x, stage.seen().x + stage.seen().width) << name;
        stage.lift(0, badge);
    }
}

// Whoever watches how he has defended himself stands on the right.
TEST_F(Shown, AShapeIsToldUnderTheNameOfWhoseItIs) {
    Team attackers, defenders;
    for (int cell : {2, 4, 5, 6, 8}) attackers.push_back({.unit = 1, .cell = cell, .hp = 9e6});
    for (int cell : {1, 3, 5, 7, 9}) defenders.push_back({.unit = 1, .cell = cell, .hp = 9e6});
    Value record = battleInfo(attackers, defenders);
    for (auto* side : {"SelfFormation", "EnemyFormation"}) record[side][0].set("TechDetail", {{"Level", 5}});
    // The player is number 7, so in the first round he is the defender and in the second the
    // attacker. The record stays the same, and so do the shapes expected on the left and on the
    // right in both rounds.
    for (bool defends : {true, false}) {
        record.set("SelfBaseInfo", Value::list({Value{{"PlayerId", defends ? 8 : 7}, {"RoleName", "甘宁"}}}));
        record.set("EnemyBaseInfo", Value::list({Value{{"PlayerId", defends ? 7 : 8}, {"RoleName", "凌统"}}}));
        WS_Common_BattleRecord_Req({{"UUID", "7"}, {"Result", 1}});
        answer(MSG_ID::WS_Common_BattleRecord_Ack, {{"BattleInfo", record}, {"Result", 3}});
        watch(8);
        for (auto [place, shape] : {std::pair{Point{46, 600}, "玄麟阵"}, {{1434, 600}, "背水阵"}}) {
            stage.press(0, place);
            EXPECT_TRUE(visible("formationTip"));
            EXPECT_EQ(see<Label>("lbShapeName").text, shape) << defends;
            // The two badges lie at x 46 and 1434, whose middle is 740. The tip must open on the
            // same half as the badge that was pressed, whichever side is the player's.
            EXPECT_EQ(see<Node>("formationTip").x < 740, place.x < 740) << defends;
            stage.lift(0, place);
        }
        // The replay's window is put away without its closing effect before the battle is ended,
        // so the second round begins on an empty stage.
        frontWindow()->hide(false);
        g_CombatSystem.finish();
    }
}

// Else he may have fallen before it ends.
TEST_F(Shown, TheCallThatABossComesIsAsQuickAsTheFight) {
    Value record = battleInfo({{.unit = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .hp = 1}});
    record["EnemyFormation"].add(formation({{.unit = 1, .hp = 9e9, .boss = true}}));
    ASSERT_TRUE(level.start(order(record)));
    // The fight is set to the quick speed before it has begun. The warning then has to be gone
    // after 36 frames, as its length follows the speed of the fight.
    g_CombatSystem.setSpeed(COMBAT_SPEED_BREAK);
    for (int i = 0; i < 1200 && !visible("bossWarning"); i++) frame();
    ASSERT_TRUE(visible("bossWarning"));
    watch(0.6);
    EXPECT_FALSE(visible("bossWarning"));
}

TEST_F(Shown, WhatABossCanDoIsReadInFrontOfAllNumbers) {
    Value record = battleInfo({{1, 1, 9e6}}, {{.unit = 1, .hp = 9e6, .boss = true}});
    ASSERT_TRUE(level.start(order(record)));
    watch(8);
    stage.press(0, see<Node>("btnBossSkill").toWorld({20, 20}));
    ASSERT_TRUE(visible("skillDetail"));
    auto& layers = see<Node>("front").parent()->children();  // the numbers', and in front of them
    auto named = [](const char* name) { return [name](auto& layer) { return layer->name == name; }; };
    // The search for the description starts at the layer named front, so it is found just if it
    // comes later in the list and is therefore drawn over the numbers.
    EXPECT_NE(std::find_if(std::ranges::find_if(layers, named("front")), layers.end(), named("skillDetail")), layers.end());
    hideCombatUI();
    EXPECT_FALSE(visible("skillDetail"));
}

TEST_F(Shown, WhatABossCanDoStaysInsideItsFrame) {
    constexpr float Frame = 14;
    Layout ui("xkbi/combat.xkbi");
    auto text = ui.label("lbSkillDesc");
    // Tries each hero of the table, as one long description is enough to run over the frame. A
    // hero without a second skill in the table has nothing to show and is passed over.
    for (auto& hero : qoHeroTable) {
        auto* skill = qoHeroSkillTable.find(hero.skillId[1]);
        if (!skill) continue;
        text->show(skill->descBase);
        // The label hangs from its upper edge and grows downwards with its text, so its lower end
        // is y minus height, and that must not fall below the frame.
        EXPECT_GE(text->y - text->height, Frame) << skill->name;
    }
}

TEST_F(Shown, ABossLeavesTheTimeInSight) {
    static CombatMode world{COMBAT_TYPE_WORLDBOSS, nullptr, nullptr}, guarded{COMBAT_TYPE_OCCUPY_PLAYER, nullptr, nullptr};
    for (auto* mode : {&world, &guarded}) {
        ASSERT_TRUE(mode->start(order(battleInfo({{.hp = 9e6}}, {{.hp = 9e6, .boss = true}}))));
        watch(8);
        ASSERT_TRUE(visible("lbPvPCountdown") && visible("bossPlate"));
        auto &time = see<Node>("lbPvPCountdown"), &plate = see<Node>("bossPlate");
        EXPECT_GE(time.toWorld({0, 0}).y, plate.toWorld({0, plate.height}).y);
        leaveCombat();
    }
}

TEST_F(Shown, TheBarrageEndsWithTheFight) {
    Value ack = order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}}));
    ack.set("LevelId", 10001);
    ASSERT_TRUE(level.start(ack));
    // Kept from the fight's window, because showBalanceLose() puts another one in front and a
    // later search there wouldn't find it.
    Ref<Node> lines = findNode(frontWindow(), "barrage");
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    answer(MSG_ID::WS_Barrage_Pull_Ack,
           {{"BarrageList", Value::list({Value{{"SMsg", "[007]abc[121][1"}, {"FontPos", EBarrageFontPos::Fixed}}})}});
    watch(0.2);
    EXPECT_EQ(lines->children().size(), 1u);
    showBalanceLose();
    watch(2);
    EXPECT_EQ(lines->children().size(), 0u);
}

TEST_F(Shown, WhoMayNotCommentYetSeesIt) {
    Value ack = order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}));
    ack.set("LevelId", 10001);
    // The button is there in both cases. For a player without rank it is greyed itself; with rank
    // 1 it has no grey of its own and looks as its parent does.
    for (auto [vip, grey] : {std::pair{0, Node::Yes}, {1, Node::AsAbove}}) {
        g_GameData["BaseInfo"].set("VipLevel", vip);
        ASSERT_TRUE(level.start(ack));
        for (int i = 0; i < 1200 && !visible("btnSendBullet"); i++) frame();
        EXPECT_EQ(see<Button>("btnSendBullet").grey, grey) << vip;
        g_CombatSystem.finish();
    }
}

struct Commented : Shown {
    // Starts a fight long enough to watch comments, with five on each side and plenty of health,
    // and answers the request for comments with an empty list, so the lines that fly aren't those
    // of other players. The result is the live list of the barrage node, which changes with each
    // frame and ends with the window.
    const std::vector<Ref<Node>>& commentsOfALongFight(int levelId = 10001) {
        Team side;
        for (int cell = 1; cell <= 5; cell++) side.push_back({.unit = 1, .cell = cell, .hp = 9e6});
        Value ack = order(battleInfo(side, side));
        ack.set("LevelId", levelId);
        EXPECT_TRUE(level.start(ack));
        for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
        answer(MSG_ID::WS_Barrage_Pull_Ack, {{"BarrageList", Value::list()}});
        return findNode(frontWindow(), "barrage")->children();
    }
};

TEST_F(Commented, LinesKeepClearOfEachOther) {
    auto& lines = commentsOfALongFight();
    size_t most = 0;
    for (int i = 0; i < 120; i++) {
        // 120 looks, 15 frames apart, cover about 29 s. Each pair of lines is compared at each
        // look, as a fast line may catch up with a slow one long after both have set out.
        watch(0.25);
        most = std::max(most, lines.size());
        for (auto& one : lines)
            for (auto& other : lines) ASSERT_FALSE(one != other && one->bounds().meets(other->bounds()));
    }
    // With just one or two lines they would keep clear without any effort, so there must have been
    // at least six at one time.
    EXPECT_GE(most, 6u);
}

// A lord has twenty of his own, and they have to last for more than a hundred comments.
TEST_F(Commented, NobodyReadsTheSameLineTwiceAtOnce) {
    constexpr int SunQuan = 260009;
    auto& lines = commentsOfALongFight(SunQuan);
    battle().speed = COMBAT_SPEED_20;
    for (int i = 0; i < 400; i++) {
        watch(0.25);
        std::set<std::string> read;
        // insert() reports false for a text that is already in the set, which is how a line that
        // flies twice at the same time shows itself. The set is new for each look, so a line may
        // well come again later.
        for (auto& line : lines) ASSERT_TRUE(read.insert(static_cast<Rich&>(*line).shown).second);
    }
    // Had the fight ended, there would have been no comments for the rest of the time and the test
    // would have shown less than it claims.
    EXPECT_FALSE(battle().isOver());
}

TEST_F(Commented, APlayersOwnLineFindsRoomWhereHeWantsIt) {
    auto& lines = commentsOfALongFight();
    battle().speed = COMBAT_SPEED_BREAK;
    watch(5);
    EXPECT_LE(lines.size(), 9u);  // the others', too, can be read however quick the fight is
    for (int i = 0; i < 4; i++) {
        // The text and its place are taken from here when the acknowledgement arrives, which
        // itself carries nothing. So this has to be set before answer().
        g_GameData.set("lastBarrage", {{"SMsg", "好戏开场了"}, {"FontPos", EBarrageFontPos::Center}});
        answer(MSG_ID::WS_Barrage_Send_Ack, Value::record());
        Ref<Node> own = lines.back();
        watch(1);
        ASSERT_FALSE(battle().isOver());
        // The middle of the line must lie at 740, the middle of the picture, even if other lines
        // are there already. Those have to give way, and four rounds show that earlier lines of
        // his own do so too.
        EXPECT_EQ(own->x + own->width / 2, 740);
        for (auto& other : lines) EXPECT_FALSE(own != other && own->bounds().meets(other->bounds())) << i;
    }
}

TEST_F(Shown, ABosssPlateCutsNoComment) {
    Value ack = order(battleInfo({{.cell = 1, .hp = 9e6}}, {{.cell = 1, .hp = 9e6, .boss = true}}));
    ack.set("LevelId", 10001);
    ASSERT_TRUE(level.start(ack));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    answer(MSG_ID::WS_Barrage_Pull_Ack, {{"BarrageList", Value::list()}});
    std::set<float> lanes;
    for (int i = 0; i < 120; i++) {
        watch(0.25);
        Node& plate = see<Node>("bossPlate");
        float low = plate.toWorld({0, 0}).y, high = plate.toWorld({0, plate.height}).y;
        for (auto& line : findNode(frontWindow(), "barrage")->children()) {
            Box seen = line->bounds();
            // A line may lie above the plate, below it or between its edges, but neither edge may
            // run through it. With edges at 561 and 666, a line from 650 to 680 would be cut.
            for (float edge : {low, high}) EXPECT_FALSE(seen.y < edge && edge < seen.y + seen.height) << line->y;
            lanes.insert(line->y);
        }
    }
    // Counts the different heights that were used. Keeping clear of the plate must not crowd the
    // comments into a few lanes.
    EXPECT_GE(lanes.size(), 4u);
}

// Whatever changed it: a stun after the blow, a heal between two turns.
TEST_F(Shown, AFighterStandsAsHeFares) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    qoHero& hero = *battle().allHeros[0];
    auto figure = make<Figure>(hero);
    // Updates the figure and tells which motion its body plays, the first skeleton among its
    // parts. The figure was told nothing of the changes, so it has to find the right stance in the
    // hero at each update.
    auto stance = [&] {
        figure->update(hero);
        for (auto& part : figure->children())
            if (auto* body = dynamic_cast<Skeleton*>(part.get())) return body->playing();
        return std::string();
    };
    EXPECT_EQ(stance(), "idle");
    hero.curHp = 0.29 * hero.maxHp;
    EXPECT_EQ(stance(), "weak");
    hero.curHp = hero.maxHp;
    EXPECT_EQ(stance(), "idle");
    hero.setState(State::Hunmi, true);
    EXPECT_EQ(stance(), "weak");
    // A motion that has been started goes on, although the hero is still stunned: the stance just
    // replaces other stances and doesn't break off a blow.
    figure->animate("phyattack", false, "idle");
    EXPECT_EQ(stance(), "phyattack");
}

TEST_F(Shown, AFighterIsSeenBeforeTheFlamesThatShieldHim) {
    Pair pair(2013, 1);
    auto& [field, fight] = pair;
    qoHero& zhurong = *fight.allHeros[0];
    fight.buffs.createBuff(&zhurong, zhurong, BUFF_TYPE_SHIELD_PHYSICMAGIC, 1000, 0, 10);
    Figure& figure = field.figure(zhurong);
    figure.update(zhurong);
    ASSERT_TRUE(signOn(figure));
    // A negative z lies behind the figure's own parts, so the flames stay at his back.
    EXPECT_LT(signOn(figure)->z(), 0);
}

// As when a god's cloak shields him, or a friend's great skill.
TEST_F(Shown, AShieldIsSeenWholeWhileTimeStandsStillForItsBearer) {
    Screen screen({.hidden = true});
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    qoHero& hero = *battle().allHeros[0];
    auto figure = make<Figure>(hero);
    figure->put(740, 300);
    // The figure is made for this test and put far in front, so nothing of the running fight can
    // cover the pixel that is read below.
    stage.root->add(figure, 1000);
    hero.pause();
    battle().buffs.createBuff(&hero, hero, BUFF_TYPE_SHIELD_PHYSICMAGIC, 1000, 0, 10);
    figure->update(hero);
    stage.update(0.3f);
    // Reads column 740, where the figure stands, 12 below the top of his head. With a head height
    // of 100 that is row 720 - 300 - 100 + 12 = 332. The lowest byte is the blue of the shield,
    // which has to be there although its bearer is paused.
    uint32_t middle = screen.shot(stage).row(720 - 300 - int(figure->headHeight()) + 12)[740];
    EXPECT_GT(middle & 255, 128u) << std::hex << middle;
}

TEST_F(Shown, AShieldGoesWithWhoLeapsAtHisEnemy) {
    Pair pair(1002, 1002);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    for (qoHero* hero : fight.getHeros()) {
        fight.buffs.createBuff(hero, *hero, BUFF_TYPE_SHIELD_ROUNDREDUCE, 0.5, 0, 10);
        Figure& figure = field.figure(*hero);
        const BuffSign* shield = signOn(figure);
        ASSERT_TRUE(shield);
        figure.update(*hero);
        // The place of the shield at rest. What follows is measured from here, as the leap itself
        // moves the bones while the figure's own position isn't compared.
        Point rests{shield->x, shield->y};
        figure.animate("skill1", false, "idle");
        float forward = 0, up = 0;
        for (int i = 0; i < 120; i++) {
            frame();
            figure.update(*hero);
            // Forward means towards the enemy, so for the right side the difference is turned
            // round. Without the sign, a shield that lags behind on the right would pass.
            forward = std::max(forward, (shield->x - rests.x) * (figure.left ? 1 : -1));
            up = std::max(up, shield->y - rests.y);
            // In each frame of the leap the shield has to stay at the middle between hip and head,
            // within 12. The greatest distances checked afterwards make sure that there was a leap
            // to follow.
            EXPECT_NEAR(shield->x, (figure.bone("hip").x + figure.bone("head").x) / 2, 12);
        }
        EXPECT_GT(forward, 15);
        EXPECT_GT(up, 15);
    }
}

TEST_F(Shown, WhoTurnsOnHisOwnSideTurnsWithHisShield) {
    Pair pair(1002, 1002);
    auto& [field, fight] = pair;
    for (qoHero* hero : fight.getHeros()) {
        fight.buffs.createBuff(hero, *hero, BUFF_TYPE_SHIELD_PHYSICMAGIC, 1000, 0, 10);
        hero->setState(State::Meihuo, true);
        Figure& figure = field.figure(*hero);
        figure.update(*hero);
        ASSERT_TRUE(signOn(figure));
        // A charmed fighter faces his own side. So the shield of the left one must lie to his
        // left, at less than -20, and that of the right one to his right.
        EXPECT_GT(signOn(figure)->x * (figure.left ? -1 : 1), 20);
    }
}

TEST_F(Shown, AShieldForWhoIsHeldIsSeenAtOnce) {
    Pair pair(1002, 1002);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    qoHero& held = *fight.allHeros[0];
    held.pause();
    fight.buffs.createBuff(nullptr, held, BUFF_TYPE_SHIELD_PHYSICMAGIC, 1000, 0, 10);
    for (int i = 0; i < 30; i++) {
        // The field hands the battle's state to the figures and the frame animates them, and both
        // happen in each round, as in a real fight. After 30 frames the sign must be opaque
        // although its bearer's time is stopped.
        field.update(fight);
        frame();
    }
    ASSERT_TRUE(signOn(field.figure(held)));
    EXPECT_EQ(signOn(field.figure(held))->children()[0]->alpha, 1);
}

TEST_F(Shown, ThreeSignsTakeTurnsOfASecondEach) {
    Pair pair(1002, 1002);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    qoHero& bound = *fight.allHeros[0];
    for (int buff : {BUFF_TYPE_CONTROL_HUNMI, BUFF_TYPE_CONTROL_CHENMO, BUFF_TYPE_CONTROL_CHAOFENG})
        fight.buffs.createControlBuff(fight.allHeros[1].get(), bound, buff);
    std::map<std::string, int> frames;
    for (int i = 0; i < 12 * 60; i++) {
        field.update(fight);
        frame();
        ASSERT_TRUE(signOn(field.figure(bound)));
        // Counts frames by the picture shown. signOn() also fails if two signs are visible at
        // once, so the signs have to take turns and can't overlap.
        frames[static_cast<Skeleton&>(*signOn(field.figure(bound))->children()[0]).path]++;
    }
    EXPECT_EQ(frames.size(), 3u);
    // 720 frames among three signs are 240 each, four turns of 60. A whole turn is allowed either
    // way, since the count may begin or end in the middle of one.
    for (auto& [sign, shown] : frames) EXPECT_NEAR(shown, 4 * 60, 60) << sign;
}

TEST_F(Shown, ADragonLooksAtItsHerosEnemy) {
    Pair pair(2103, 2103);
    auto& [field, fight] = pair;
    for (qoHero* hero : fight.getHeros()) {
        fight.buffs.createBuff(hero, *hero, BUFF_TYPE_MISC_PANLONG, 0, 0, 3);
        Figure& figure = field.figure(*hero);
        figure.update(*hero);
        ASSERT_TRUE(signOn(figure));
        EXPECT_EQ(signOn(figure)->children()[0]->stretchX, figure.left ? -1 : 1);  // drawn looking left
    }
}

TEST_F(Shown, WhatBindsAFighterIsReadAboveHisHead) {
    for (int buff : {BUFF_TYPE_CONTROL_HUNMI, BUFF_TYPE_CONTROL_CHENMO, BUFF_TYPE_CONTROL_CHAOFENG, BUFF_TYPE_CONTROL_FENGYIN}) {
        Pair pair(1005, 1, 2);
        auto& [field, fight] = pair;
        qoHero& bound = *fight.allHeros[0];
        fight.buffs.createControlBuff(fight.allHeros[1].get(), bound, buff);
        Figure& figure = field.figure(bound);
        figure.update(bound);
        BuffSign* sign = signOn(figure);
        ASSERT_TRUE(sign) << buff;
        // Poses the sign's own skeleton to learn where its first picture really is. The sign's
        // origin alone would tell nothing, as the drawing may hang far from it.
        Pose pose(stock.skeleton(static_cast<Skeleton&>(*sign->children()[0]).path));
        pose.play("animation");
        EXPECT_GT(sign->y + pose.placeOf(pose.data->pieces.at(0)).y, figure.headHeight()) << buff;
    }
}

// It is drawn for one who looks to the left, as he himself is.
TEST_F(Shown, TheLightAroundAFighterTurnsWithHim) {
    CombatField field;
    Value record = battleInfo({{.unit = 4001}}, {{.unit = 4001}});
    for (const char* side : {"SelfFormation", "EnemyFormation"}) record[side][0]["HeroList"][0]["HeroBaseInfo"].set("AvatarId", 40012);
    // Built by hand and not as a Pair because the avatar has to be in the record before the battle
    // reads it. The field comes first, as the battle is given its address.
    qoCombat fight({.record = record, .type = COMBAT_TYPE_LOCALTEST}, &field);
    for (qoHero* hero : fight.getHeros()) {
        Figure& figure = field.figure(*hero);
        figure.update(*hero);
        int seen = 0;
        for (auto& part : figure.children()) {
            auto* light = dynamic_cast<Skeleton*>(part.get());
            // Picks the light out of the figure's parts by the folder of its file. It must be
            // mirrored for a hero on the left and left as drawn for one on the right.
            if (!light || light->path.find("/role/") == std::string::npos) continue;
            seen++;
            EXPECT_EQ(light->stretchX, hero->forceType == ForceType::Left ? -1 : 1);
        }
        EXPECT_EQ(seen, 1);
    }
}

// As the signs of what he bears, which would stand in the air above him.
TEST_F(Shown, NothingPlaysAroundTheFallen) {
    CombatField field;
    Value record = battleInfo({{.unit = 4001, .awake = 1}}, {{.unit = 1}});
    record["SelfFormation"][0]["HeroList"][0]["HeroBaseInfo"].set("AvatarId", 40012);
    qoCombat fight({.record = record, .type = COMBAT_TYPE_LOCALTEST}, &field);
    qoHero& hero = *fight.getHeros(ForceType::Left)[0];
    Figure& figure = field.figure(hero);
    // Brings the figure up to date and counts the skeletons that can be seen, so it doesn't matter
    // whether the lights are hidden or faded. Death must leave just the body, and rising must
    // bring the other two back.
    auto playing = [&] {
        figure.update(hero);
        return std::ranges::count_if(figure.children(), [](auto& part) {
            return dynamic_cast<Skeleton*>(part.get()) && part->visible && part->alpha > 0;
        });
    };
    EXPECT_EQ(playing(), 3);  // he himself, his light, and that of who is awake
    figure.die();
    EXPECT_EQ(playing(), 1);
    figure.rise("show", "idle");
    EXPECT_EQ(playing(), 3);
}

// Often the next great skill begins just then, and all others stand still.
TEST_F(Shown, WhoHasDiedFallsWhileTimeStandsStillForHim) {
    Pair pair(5, 1);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    qoHero& hero = *fight.allHeros[0];
    Figure& figure = field.figure(hero);
    // The height of his head while he stands, taken before he dies. Once 60 frames have passed it
    // must be below half of that, which means that he has really gone down.
    float stood = figure.bone("head").y;
    hero.curHp = 0;
    hero.setCurrState(HeroState_Die);
    hero.pause();
    for (int i = 0; i < 300; i++) {
        figure.update(hero);
        frame();
        if (i > 60) ASSERT_LT(figure.bone("head").y, stood / 2) << i;
    }
    // He lies there in full; the fading comes after the fall and not while his time is stopped.
    EXPECT_EQ(figure.alpha, 1);
}

// Xunyu stands up for his last deed, which may begin long after the blow that killed him.
TEST_F(Shown, WhoStandsUpForALastDeedIsSeenUntilItIsDone) {
    // The deed begins at once, in the middle of his fall, or after 2.5 s, so it meets the body in
    // different states of dying. Each time he has to be seen whole when the blow lands.
    for (double later : {0., 0.5, 2.5}) {
        Pair pair(1010, 1);
        CombatField& field = pair.field;
        qoCombat& fight = pair.fight;
        stage.root->add(field.root);
        while (fight.state != CombatState_Fight) fight.step();
        // Moves the heroes, the field and the stage by the same 1/32 s, so pass(1 / 32.0) is a
        // single step. It hides the function of that name from the fixture, which knows nothing of
        // this pair.
        auto pass = [&](double seconds) {
            for (int i = 0; i < seconds * 32; i++) {
                fight.stepHeros();
                field.update(fight);
                stage.update(1 / 32.f);
            }
        };
        qoHero &hero = *fight.allHeros[0], &enemy = *fight.allHeros[1];
        hero.addHp(&enemy, -9e9);
        pass(later);
        hero.execPassiveSkill(EPassiveTriggerType::DeathAttack);
        double hp = enemy.curHp;
        // Waits for the moment at which the enemy loses health, as it is then that the striker
        // must be seen. How long his motion takes to get there isn't fixed here.
        for (int i = 0; i < 200 && enemy.curHp == hp; i++) pass(1 / 32.0);
        ASSERT_LT(enemy.curHp, hp);
        EXPECT_TRUE(field.figure(hero).visible) << later;
        EXPECT_EQ(field.figure(hero).alpha, 1) << later;
        auto plays = [&](std::string_view motion) {
            return std::ranges::any_of(field.figure(hero).children(), [&](auto& part) {
                auto* body = dynamic_cast<Skeleton*>(part.get());
                return body && body->playing() == motion;
            });
        };
        EXPECT_TRUE(plays("skill4")) << later;
        pass(2);
        EXPECT_TRUE(plays("die")) << later;
        pass(4);
        EXPECT_FALSE(field.figure(hero).visible) << later;
        // Takes the field from the stage before the pair goes out of scope, so the next round has
        // the stage for itself.
        field.root->remove();
    }
}

TEST_F(Shown, NumbersKeepClearOfEachOther) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    auto one = make<Figure>(*battle().allHeros[0]), neighbour = make<Figure>(*battle().allHeros[1]);
    one->put(700, 300);
    neighbour->put(822, 300);
    // Three blows a tenth of a second apart, or six at the same moment. The two figures stand 122
    // apart, close enough for long numbers to touch.
    for (auto [blows, apart] : {std::pair{3, 0.1f}, {6, 0.f}}) {
        auto bubbles = bubblesOnStage();
        for (int blow = 0; blow < blows; blow++)
            for (auto& struck : {one, neighbour}) {
                // Just the second round gets as far as blow 5, so the larger number of a critical
                // blow appears in the crowd of twelve and not among the six.
                bool critical = blow == 5 && struck == one;
                auto kind = critical ? ECombatBubble::EnemyViolentDecHp : ECombatBubble::EnemyDecHp;
                bubbles->showBubble(*struck, kind, -4033 - blow, float(blow) * apart, 0, 25);
            }
        watch(0.4 + 2 * apart);
        ASSERT_EQ(bubbles->children().size(), size_t(blows * 2));
        for (auto& number : bubbles->children())
            for (auto& other : bubbles->children()) EXPECT_FALSE(number != other && number->bounds().meets(other->bounds())) << blows;
    }
}

TEST_F(Shown, ANumberIsReadToItsLastDigitWhateverNeighboursSuffer) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto struck = make<Figure>(*battle().allHeros[0]), neighbour = make<Figure>(*battle().allHeros[1]);
    for (auto kind : {ECombatBubble::CtrlChaofeng, ECombatBubble::EnemyViolentDecHp}) {
        auto bubbles = bubblesOnStage();
        bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -393, 0, 0);
        Ref<Node> number = bubbles->children().back();
        bubbles->showBubble(*neighbour, kind, -1328, 0, 1);
        EXPECT_EQ(bubbles->children().size(), 2u);
        // The last child is drawn in front. The number that came first has to keep that place, so
        // whatever comes for the neighbour must be put in behind it.
        EXPECT_EQ(bubbles->children().back(), number) << int(kind);
    }
}

TEST_F(Shown, WhatBallsSideBySideBringIsReadBallByBall) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    auto bubbles = bubblesOnStage();
    for (float x : {850.f, 973.f, 1096.f}) bubbles->showEnergyBubble({x, 300}, 10);
    watch(0.4);
    ASSERT_EQ(bubbles->children().size(), 3u);
    for (auto& sign : bubbles->children())
        for (auto& other : bubbles->children()) EXPECT_FALSE(sign != other && sign->bounds().meets(other->bounds()));
}

TEST_F(Shown, ManyBlowsAtWhoStandsAtTheEdgeAreAllReadOnTheScreen) {
    stage.cut = Stage::cutOn(1920, 1080);
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    for (Point place : {Point{700, 368}, Point{1180, 460}}) {
        auto struck = make<Figure>(*battle().allHeros[0]);
        struck->put(place.x, place.y);
        auto bubbles = bubblesOnStage();
        for (int blow = 0; blow < 6; blow++) bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -4033, float(blow) * 0.05f, 0);
        for (int i = 0; i < 60; i++) {
            frame();
            for (auto& number : bubbles->children()) {
                // A number that is half faded or hasn't come up yet may leave the picture; the
                // limits hold for those that can be read.
                if (number->alpha <= 0.5f) continue;
                Box box = number->bounds(), seen = stage.seen();
                EXPECT_LE(box.y + box.height, Stage::Height + 10) << i;
                EXPECT_LE(box.x + box.width, seen.x + seen.width) << i;
            }
        }
    }
}

TEST_F(Shown, AGreatBlowAtWhoStandsAtTheEdgeIsReadToItsLastDigit) {
    stage.cut = Stage::cutOn(1920, 1080);
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    for (ForceType side : {ForceType::Left, ForceType::Right}) {
        auto struck = make<Figure>(*battle().allHeros[0]);
        // Cell 9 of each side is tried with an eight-digit critical number, the longest in these
        // tests. It is wider than the room between the figure and the edge and has to be moved
        // inwards.
        Point rear = getCombatHeroPos(side, 9);
        struck->put(rear.x, rear.y);
        auto bubbles = bubblesOnStage();
        bubbles->showBubble(*struck, ECombatBubble::EnemyViolentDecHp, -12596870, 0, 1);
        watch(0.4);
        Box number = bubbles->children().at(0)->bounds(), seen = stage.seen();
        EXPECT_GE(number.x, seen.x);
        EXPECT_LE(number.x + number.width, seen.x + seen.width);
    }
}

// A rider towers over most whom he strikes, and so does the name of his skill.
TEST_F(Shown, AGreatBlowIsReadBesideTheNameOfTheSkillThatDealtIt) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 4012}}, {{.unit = 1}}))));
    auto rider = make<Figure>(*battle().allHeros[0]), struck = make<Figure>(*battle().allHeros[1]);
    rider->put(770, 368);
    struck->put(900, 368);
    auto bubbles = bubblesOnStage();
    bubbles->showSkillName(*rider, "双锋横扫", 0);
    watch(0.3);
    bubbles->showBubble(*struck, ECombatBubble::EnemyViolentDecHp, -1965, 0, 0);
    // A copy of the list, so that both nodes stay within reach while the layer changes. Which of
    // them is the name doesn't matter for the comparison.
    auto all = bubbles->children();
    ASSERT_EQ(all.size(), 2u);
    watch(0.25);  // it leaps up from behind
    for (int i = 0; i < 20; i++, frame()) EXPECT_FALSE(all[0]->bounds().meets(all[1]->bounds())) << i;
}

// As of Huanggai's bombs: five blows at each of five in a second.
TEST_F(Shown, HoweverManyBlowsThereAreTheyStandOverTheSideThatSuffersThem) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    // One figure serves for five: it is moved to the cell before each blow is shown. That makes 25
    // numbers within a second, two of them critical.
    auto struck = make<Figure>(*battle().allHeros[0]);
    auto bubbles = bubblesOnStage();
    for (int blow = 0; blow < 5; blow++)
        for (int cell : {1, 4, 7, 2, 5}) {
            Point at = getCombatHeroPos(ForceType::Left, cell);
            struck->put(at.x, at.y);
            bool critical = cell == 1 && blow < 2;
            bubbles->showBubble(
                *struck, critical ? ECombatBubble::SelfViolentDecHp : ECombatBubble::SelfDecHp, -1225, float(blow) * 0.2f, 0);
        }
    for (int i = 0; i < 90; i++) {
        frame();
        for (auto& number : bubbles->children())
            if (Box seen = number->bounds(); number->alpha > 0.5f)
                EXPECT_LT(seen.x + seen.width, getCombatHeroPos(ForceType::Right, 1).x) << i;
    }
}

// A blow may charm, take MP and weaken: its words are asked for at once, each with its moment.
TEST_F(Shown, WordsAreReadOneAfterTheOther) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto struck = make<Figure>(*battle().allHeros[0]);
    struck->put(700, 300);
    auto bubbles = bubblesOnStage();
    // Lets time pass and then returns what can be read, in the order of the children: the file
    // name for a picture and the text for a label inside it. read(0) runs no frame and tells what
    // is there at this moment.
    auto read = [&](double later) {
        watch(later);
        std::string shown;
        for (auto& bubble : bubbles->children()) {
            if (bubble->alpha <= 0) continue;
            if (auto* picture = dynamic_cast<Image*>(bubble.get())) shown += picture->path.substr(picture->path.rfind('/') + 1) + " ";
            for (auto& part : bubble->children())
                if (auto* name = dynamic_cast<Label*>(part.get())) shown += name->text + " ";
        }
        return shown;
    };
    // Asked for at 0, 1/3 and 1 s. The looks come after 12, 30, 54 and 84 frames, at about 0.19,
    // 0.48, 0.86 and 1.34 s. The first word is still there at 0.48, although the second was due at
    // 0.33, as each has to be readable for a while.
    bubbles->showBubble(*struck, ECombatBubble::CtrlMeihuo, 0, 0, 1);
    bubbles->showBubble(*struck, ECombatBubble::MpDown, 0, 1 / 3.f, 1);
    bubbles->showBubble(*struck, ECombatBubble::PhysicDefendDown, 0, 1, 1);
    EXPECT_EQ(read(0.2), "ctrl_meihuo.png ");
    EXPECT_EQ(read(0.3), "ctrl_meihuo.png ");  // a third of a second is too short for it
    EXPECT_EQ(read(0.4), "mp_down.png ");
    EXPECT_EQ(read(0.5), "defend_down_physic.png ");
    // The order isn't simply that of the moments. MpUp, asked for first but half a second late,
    // lets Unhit go before it and still comes before CtrlChaofeng, which was asked for last.
    bubbles->showBubble(*struck, ECombatBubble::MpUp, 0, 0.5f, 1);
    for (auto kind : {ECombatBubble::Unhit, ECombatBubble::CtrlChaofeng}) bubbles->showBubble(*struck, kind, 0, 0, 1);
    EXPECT_EQ(read(0.3), "defend_down_physic.png ");  // what comes at once lets the one before be read, too
    EXPECT_EQ(read(0.6), "unhit.png ");
    EXPECT_EQ(read(0.6), "mp_up.png ");
    EXPECT_EQ(read(0.6), "ctrl_chaofeng.png ");
    EXPECT_EQ(read(1.5), "");
    bubbles->showSkillName(*struck, "宗室仁心", 0);
    bubbles->showSkillName(*struck, "带甲十万", 1);
    EXPECT_EQ(read(0.6), "skillbg.png 宗室仁心 ");
    EXPECT_EQ(read(0.6), "skillbg.png 带甲十万 ");
    for (float later : {0.f, 0.5f}) {  // too soon to read the first
        watch(1);
        bubbles->showSkillName(*struck, "五禽戏", 0);
        bubbles->showSkillName(*struck, "悬壶济世", later);
        EXPECT_EQ(read(0.6), "skillbg.png 五禽戏 ");
        EXPECT_EQ(read(0.6), "skillbg.png 悬壶济世 ");
    }
    watch(1);
    bubbles->showSkillName(*struck, "赶尽杀绝", 0);
    watch(0.06);
    bubbles->showSkillName(*struck, "追命", 0);  // a link of the same chain
    EXPECT_EQ(read(0.6), "skillbg.png 赶尽杀绝 ");
    EXPECT_EQ(read(0.6), "skillbg.png 追命 ");
    watch(2);  // what comes twice waits no less the second time
    bubbles->showBubble(*struck, ECombatBubble::CtrlMeihuo, 0, 0, 1);
    // The second request for the same word must not cut short the time that the word before it
    // still needs. MpDown is due after 0.1 s, yet at 0.4 s the charm has to be read alone.
    for (int time = 0; time < 2; time++) bubbles->showBubble(*struck, ECombatBubble::MpDown, 0, 0.1f, 1);
    EXPECT_EQ(read(0.4), "ctrl_meihuo.png ");
    EXPECT_EQ(read(0.6), "mp_down.png ");
    watch(2);
    for (auto* name : {"五禽戏", "悬壶济世", "悬壶济世"}) bubbles->showSkillName(*struck, name, 0);
    EXPECT_EQ(read(0.6), "skillbg.png 五禽戏 ");
    EXPECT_EQ(read(0.6), "skillbg.png 悬壶济世 ");
    watch(2);  // who throws a control back answers the same blow twice, each time with both skills
    // Four requests in four frames name two skills. Each is read once, in the order of its first
    // request, and then nothing is left: the repetition must neither start the first name again
    // nor queue up behind the second.
    for (auto* name : {"流离", "花谢还情", "流离", "花谢还情"}) {
        bubbles->showSkillName(*struck, name, 0);
        frame();
    }
    EXPECT_EQ(read(0.6), "skillbg.png 流离 ");
    EXPECT_EQ(read(0.6), "skillbg.png 花谢还情 ");
    EXPECT_EQ(read(1), "");
    bubbles->showSkillName(*struck, "归汉复生", 0);
    watch(0.3);
    bubbles->showSkillName(*struck, "归汉复生", 0);  // told again at the deed itself, it doesn't blink
    EXPECT_EQ(read(0), "skillbg.png 归汉复生 ");
    watch(2);
    for (int blow = 0; blow < 3; blow++) {  // each of which taunts anew
        bubbles->showBubble(*struck, ECombatBubble::CtrlChaofeng, 0, 0, 1);
        // Looked at in the very moment of the new request, without a frame between. The word has
        // to go on being visible and must not start again from nothing.
        if (blow > 0) EXPECT_EQ(read(0), "ctrl_chaofeng.png ");
        watch(0.3);
    }
}

// The name would lie over what the last blow did to the enemy beside whom he stands now.
TEST_F(Shown, ASkillThatGoesFromEnemyToEnemyIsNamedOnce) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto leaper = make<Figure>(*battle().allHeros[0]);
    auto bubbles = bubblesOnStage();
    auto isNamed = [&] { return std::ranges::any_of(bubbles->children(), [](auto& bubble) { return bubble->alpha > 0; }); };
    // A round takes 18 and 40 frames, about 0.93 s, and a request that follows the last one so
    // soon isn't named again. After the loop another 60 frames pass, which makes about 1.9 s since
    // the last request, and by then the name has to appear once more.
    for (int blow = 0; blow < 3; blow++) {
        bubbles->showSkillName(*leaper, "连环断阵", 0);
        watch(0.3);
        EXPECT_EQ(isNamed(), blow == 0) << blow;
        watch(20 / 30.0);
    }
    watch(1);
    bubbles->showSkillName(*leaper, "连环断阵", 0);
    watch(0.3);
    EXPECT_TRUE(isNamed());
}

TEST_F(Shown, TheNameOfALastSkillLeavesRoomForItsHerosFate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto struck = make<Figure>(*battle().allHeros[0]);
    struck->put(700, 300);
    for (auto kind : {ECombatBubble::Died, ECombatBubble::Relived})
        for (double later : {-0.4, 0.4}) {  // than the name
            auto bubbles = bubblesOnStage();
            // One signed number covers both orders. At -0.4 the fate is shown at once and the name
            // follows 0.4 s later; at 0.4 the name comes first and the fate is due 0.4 s after it.
            // The two calls to max() turn off whichever wait doesn't apply.
            bubbles->showBubble(*struck, kind, 0, float(std::max(later, 0.0)), 0);
            watch(std::max(-later, 0.0));
            bubbles->showSkillName(*struck, "还魂符", 0);
            int read = 0;
            for (int i = 0; i < 90; i++) {
                frame();
                // The name may already be gone from the layer while the fate is still there, so it
                // is looked up in each frame and may be null.
                Node &fate = *bubbles->children()[0], *name = bubbles->children().size() > 1 ? bubbles->children()[1].get() : nullptr;
                if (!fate.visible || fate.alpha < 1) continue;
                read++;
                if (name) EXPECT_FALSE(fate.bounds().meets(name->bounds())) << int(kind) << " " << later << " " << i;
            }
            // Without a frame in which the fate could be fully read, the loop would have compared
            // nothing.
            EXPECT_GT(read, 0);
            bubbles->remove();
        }
}

// A last deed may kill, and is rewarded like any other.
TEST_F(Shown, WordsOverTheFallenLeaveRoomForHisFate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto fallen = make<Figure>(*battle().allHeros[0]);
    fallen->put(700, 300);
    auto bubbles = bubblesOnStage();
    bubbles->showBubble(*fallen, ECombatBubble::Died, 0, 0.4f, 0);
    bubbles->showSkillName(*fallen, "残骸飞石", 0);
    bubbles->showBubble(*fallen, ECombatBubble::KillMpBack, 0, 0, 1);
    auto all = bubbles->children();
    ASSERT_EQ(all.size(), 3u);
    int read = 0;
    for (int i = 0; i < 90; i++) {
        frame();
        auto seen = all;
        // Leaves the words that are still on the layer and fully opaque. Those that fade or wait
        // may lie over another, as nobody has to read them.
        std::erase_if(seen, [](auto& word) { return !word->parent() || word->alpha < 1; });
        read += seen.size() == 3;
        for (auto& word : seen)
            for (auto& other : seen)
                if (word != other) EXPECT_FALSE(word->bounds().meets(other->bounds())) << i;
    }
    // There has to be at least one frame in which all three can be read together, or the words
    // might have kept apart just by taking turns.
    EXPECT_GT(read, 0);
}

TEST_F(Shown, TheFallensFateIsNotReadOverWhoComesInTheirPlace) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    for (double later : {0.5, 1.5}) {  // before it shows, and while it does
        auto fallen = make<Figure>(*battle().allHeros[1]);
        fallen->put(850, 300);
        auto bubbles = bubblesOnStage();
        bubbles->showBubble(*fallen, ECombatBubble::Died, 0, 1, 0);
        watch(later);
        Ref<Node> fate = bubbles->children().front();
        // The fate is due after 1 s. So after 0.5 it must still be unseen and after 1.5 it must
        // show, which sets up the two cases for forget().
        EXPECT_EQ(fate->alpha > 0, later > 1);
        bubbles->forget(*fallen);
        watch(0.35);  // as long as he fades himself
        // A fate that hasn't been shown yet has to be dropped as well. Otherwise it would come up
        // later over the hero who has taken the place of the fallen.
        EXPECT_FALSE(fate->parent()) << later;
    }
}

// Luxun rises with full MP, and whom Huatuo raises gains some.
TEST_F(Shown, TheNewsThatAHeroHasRisenIsReadBesideWhatHeGains) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto risen = make<Figure>(*battle().allHeros[0]);
    risen->put(700, 300);
    auto bubbles = bubblesOnStage();
    bubbles->showBubble(*risen, ECombatBubble::Relived, 0, 0, 0);
    bubbles->showBubble(*risen, ECombatBubble::SelfAddHp, 45000, 0, 0);
    bubbles->showBubble(*risen, ECombatBubble::MpUp, 0, 0, 1);
    // Copied before time passes, so the news can be compared with the others for as long as those
    // are on the layer.
    auto all = bubbles->children();
    ASSERT_EQ(all.size(), 3u);
    auto news = std::ranges::find_if(all, [](auto& bubble) {
        auto* picture = dynamic_cast<Image*>(bubble.get());
        return picture && picture->path.ends_with("relived.png");
    });
    for (int i = 0; i < 60; i++) {
        frame();
        constexpr int Jump = 12;  // a number has left its place by then
        for (auto& other : all)
            if (other != *news && other->parent() && i > Jump) EXPECT_FALSE((*news)->bounds().meets(other->bounds())) << i;
    }
}

// Zhenji heals herself and spurs herself on with one skill; whoever is struck may answer with one of his own.
TEST_F(Shown, ANumberIsReadAboveTheWordsWhateverSkillIsNamed) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto hero = make<Figure>(*battle().allHeros[0]);
    hero->put(500, 300);
    // The skill may be named not at all, before the number comes or after it. The name needs room
    // in the same column, and pushing the others aside must not bring the number down onto the
    // word.
    enum Named { Never, Before, After };
    for (auto kind : {ECombatBubble::SelfAddHp, ECombatBubble::SelfViolentDecHp})
        for (auto named : {Never, Before, After}) {
            auto bubbles = bubblesOnStage();
            if (named == Before) bubbles->showSkillName(*hero, "惊鸿舞", 0);
            watch(0.3);
            bubbles->showBubble(*hero, kind, 480, 0, 0);
            bubbles->showBubble(*hero, ECombatBubble::MpUp, 0, 0, 1);
            auto all = bubbles->children();
            Ref<Node> number = all.back(), word = all[all.size() - 2];  // from behind
            if (named == After) bubbles->showSkillName(*hero, "猛虎负伤", 0);
            // Runs until the number has left the layer, so the rule is checked for its whole life
            // and not just at the start.
            for (int i = 0; number->parent(); i++) {
                frame();
                constexpr int Jump = 15;  // it has left its place by then
                if (i > Jump) EXPECT_FALSE(number->bounds().meets(word->bounds())) << named << " " << i;
            }
            bubbles->remove();
        }
}

// A melody and a monk's calm heal at the end of a blow, and often it is their hero's turn next.
TEST_F(Shown, WhatHealsAHeroJustBeforeHisTurnGoesWithHim) {
    constexpr int melody = 40080021, calm = 250031;
    for (int effect : {melody, calm}) {
        Pair pair(2007, 1);
        auto& [field, fight] = pair;
        const qoHero& hero = *fight.getHeros(ForceType::Left).at(0);
        Figure& figure = field.figure(hero);
        field.instantEffect(hero, effect, 0);
        // The hero moves on just after the effect has begun. The effect must be found within 50 of
        // him in world coordinates; had it been left in the scene at his old place, it would be
        // 300 away.
        figure.put(figure.x + 300, figure.y);
        int beside = 0;
        for (Node* parent : {static_cast<Node*>(&figure), static_cast<Node*>(field.scene.get())})
            for (auto& part : parent->children()) {
                auto* shown = dynamic_cast<Skeleton*>(part.get());
                if (!shown || shown->path != qoEffectTable[effect].xkbi) continue;
                beside += std::abs(shown->toWorld({}).x - figure.toWorld({}).x) < 50;
            }
        EXPECT_EQ(beside, 1) << effect;
    }
}

// He may be raised again, and stands there from then on.
TEST_F(Shown, WhoIsKilledByAPushFallsWhereItSendsHim) {
    Pair pair(2101, 3018);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    qoHero &pusher = *fight.getHeros(ForceType::Left).at(0), &victim = *fight.getHeros(ForceType::Right).at(0);
    Figure& figure = field.figure(victim);
    while (!fight.fighting()) fight.step();
    Point before = victim.fixPosition;
    figure.put(before.x, before.y);
    victim.curHp = 0;
    // The push reports that it happened although the victim has no health left. His place in the
    // rules changes at once, and the figure follows in the frames after it.
    EXPECT_TRUE(victim.execBitui(pusher));
    frame();
    // Death is set one frame into the slide. The fall must not stop him halfway: in the end the
    // figure has to stand where the rules have put him, within 1.
    victim.setCurrState(HeroState_Die);
    for (int i = 0; i < 30; i++) frame();
    EXPECT_GT(std::abs(victim.fixPosition.x - before.x), 50);
    EXPECT_NEAR(figure.x, victim.fixPosition.x, 1);
}

// Some heal themselves as soon as they are back, while the eye still sees them slide.
TEST_F(Shown, WhatAHeroGainsOnHisReturnIsSeenWhereHeStands) {
    Pair pair(3018, 3018);
    auto& [field, fight] = pair;
    stage.root->add(field.root);
    for (qoHero* hero : fight.getHeros()) {
        Figure& figure = field.figure(*hero);
        Point home = hero->fixPosition;
        // Starts from 600 in front of his cell, so that after four frames of the way home he is
        // still more than 30 from it. A place taken from the figure at that moment would be
        // visibly wrong.
        figure.put(home.x + (figure.left ? 600.f : -600.f), home.y);
        figure.moveTo(home, 0.06f);
        for (int i = 0; i < 4; i++) frame();
        ASSERT_GT(std::abs(figure.x - home.x), 30);
        field.cureEffect(*hero, *hero);
        field.bubbles->showBubble(figure, ECombatBubble::SelfAddHp, 500, 0, 0);
        // Counts what has been put close to his cell, apart from the figure itself. The cure has
        // to be there once in the scene and the number once in the layer of bubbles.
        auto near = [&](const Node& parent) {
            return std::ranges::count_if(parent.children(), [&](auto& node) {
                return node.get() != &figure && std::abs(node->x - home.x) < 5 && std::abs(node->y - home.y) < 200;
            });
        };
        EXPECT_EQ(near(*field.scene), 1);
        EXPECT_EQ(near(*field.bubbles), 1);
    }
}

// Some drink from each blow in turn, and are back before the last number comes.
TEST_F(Shown, ANumberThatComesLaterFindsItsHero) {
    Pair pair(4021, 1);
    stage.root->add(pair.field.front);
    qoCombatBubble& bubbles = *pair.field.bubbles;
    const qoHero& hero = *pair.fight.allHeros[0];
    Figure& figure = pair.field.figure(hero);
    figure.put(900, 300);
    // Two numbers are asked for at the same time, while he stands at 900. The first shows there at
    // once; the second is due 0.9 s later, when he is home, and must take its place from the
    // figure at that time and not at the request.
    for (float delay : {0.f, 0.9f}) bubbles.showBubble(figure, ECombatBubble::SelfAddHp, 182, delay, 0);
    auto numbers = [&](float x) {
        return std::ranges::count_if(bubbles.children(), [&](auto& node) { return node->alpha > 0 && std::abs(node->x - x) < 5; });
    };
    watch(0.2);
    EXPECT_EQ(numbers(900), 1);
    figure.moveTo(hero.fixPosition, 0.06f);
    watch(0.9);
    EXPECT_EQ(numbers(hero.fixPosition.x), 1);
    bubbles.showBubble(figure, ECombatBubble::SelfAddHp, 182, 0.9f, 0);
    // Lets go of the hero while a number for him is still waiting. After 1.1 s that number would
    // have been due, and nothing may show up in his cell.
    pair.field.freed(hero);
    watch(1.1);
    EXPECT_EQ(numbers(hero.fixPosition.x), 0);
}

TEST_F(Shown, WhatTheBannerOfAGreatSkillCoversIsReadAfterIt) {
    Pair pair(1, 1);
    pair.field.load(1);
    stage.root->add(pair.field.front);
    pair.field.bubble(ECombatBubble::EnemyDecHp, *pair.fight.allHeros[1], -4033, 0, 0);
    Ref<Node> number = pair.field.bubbles->children().back();
    pair.field.screen(*pair.fight.allHeros[0], true);
    int read = 0;
    for (int i = 0; i < 180; i++, frame()) {
        pair.field.update(pair.fight);
        // Counts the frames in which the banner is gone, leaving the numbers' layer as the single
        // child of front, and the number is still fully opaque. At least 19 of them are needed to
        // exceed 0.3 s.
        read += pair.field.front->children().size() == 1 && number->alpha == 1;
    }
    EXPECT_GT(read * 0.016, 0.3);
}

// Jiangwei's normal attack goes on with slot 2, and the ghost of Hulao's slot 2 with the normal attack. The rules send a lantern
// right into its enemy, but a man carries it.
TEST_F(Shown, WhoGoesOnWithAnotherSkillStillComesCloseToHisEnemy) {
    for (int unit : {2101, 503, 19})
        for (int begun : {0, 2}) {
            Field field({{unit}}, {{1}});
            qoHero &hero = field.left(), &enemy = field.right();
            CombatField seen;
            // Sets the skill with which his turn began, while the place is asked for with another
            // slot. The view has to find the right distance for either, as his turn may go over
            // from one to the other.
            hero.curSkill = hero.skill(begun);
            for (int slot : {0, 1, 2}) {
                seen.move(hero, enemy.getBeattackPosition(hero, slot), 0);
                // Compared with the place in front of the enemy, since the rules' own place for a
                // skill may lie too near or too far to look right.
                EXPECT_NEAR(seen.figure(hero).x, enemy.frontHeroPos().x, 50) << unit << "_" << slot;
            }
        }
}

// A friend's boss stands below the middle of his side.
TEST_F(Shown, AStrikeAtAWholeSideFindsWhoIsLeftOfIt) {
    constexpr int Zhugeliang = 2009, Flame = 20090011;
    const Point middle = getCombatHeroPos(ForceType::Right, 5), boss = getCombatHeroPos(ForceType::Right, 6);
    // A lone boss is tried with an effect that comes at ground level and one from 250 above, and
    // then with a companion. In the last case the strike has to stay on the middle of the side.
    for (auto& [foes, height] : {std::pair{Team{{901, 6}}, 0.f}, {Team{{901, 6}}, 250.f}, {Team{{901, 6}, {1, 1}}, 250.f}}) {
        Field fight({{Zhugeliang}}, foes);
        CombatField seen;
        seen.load(1);
        seen.bombEffect(fight.left(), ForceType::Right, {middle.x, middle.y + height}, Flame);  // it may come from above
        auto flame = std::ranges::find_if(seen.scene->children(), [](auto& node) {
            auto* effect = dynamic_cast<Skeleton*>(node.get());
            return effect && effect->path.ends_with("zhugeliang_skill1_1");
        });
        ASSERT_NE(flame, seen.scene->children().end());
        // Takes the height off again before comparing. With one foe left the effect must have
        // moved to his cell, keeping its height above the ground; with two it must not have moved
        // at all.
        EXPECT_EQ((Point{(*flame)->x, (*flame)->y - height}), foes.size() == 1 ? boss : middle);
    }
}

// Great skills and weapons of the gods come at any moment. The rules stop the ghost of Hulao far before his victim.
TEST_F(Shown, WhoeverIsStruckWhileHeIsOutIsStruckWhereHeIsSeen) {
    constexpr int Dianwei = 1002, Ghost = 602, Flame = 20090011;
    Field fight({{Dianwei, 2}}, {{Ghost, 5}});
    qoHero &hero = fight.left(), &ghost = fight.right();
    CombatField seen;
    seen.load(1);
    // Finds an effect by the end of its path and works out where its bone "place" lies in the
    // scene: the node's x plus the bone's x, turned round if the effect is mirrored. It gives 0 if
    // there is no such effect.
    auto placeOf = [&](std::string_view effect) {
        for (auto& node : seen.scene->children())
            if (auto* shown = dynamic_cast<Skeleton*>(node.get()); shown && shown->path.ends_with(effect))
                return shown->x + shown->stretchX * shown->place("place").x;
        return 0.f;
    };
    // Puts the ghost where the rules stop him and moves his figure with a duration of 0, so that
    // he arrives at once. He is seen more than 200 further on, and that is where the strikes below
    // have to meet him.
    ghost.position = hero.getBeattackPosition(ghost, 0);
    seen.move(ghost, ghost.position, 0);
    float there = seen.figure(ghost).x;
    ASSERT_LT(there, ghost.position.x - 200);

    for (auto [god, weapon] : {std::pair{1, "yuxi_2"}, {4, "hufu_2"}, {5, "taipingyaoshu_2"}}) {
        seen.legend(god, ForceType::Left, true);
        EXPECT_NEAR(placeOf(weapon), there, 1) << weapon;
    }
    seen.bombEffect(hero, ForceType::Right, getCombatHeroPos(ForceType::Right, 5), Flame);
    EXPECT_NEAR(placeOf("zhugeliang_skill1_1"), there, 1);
    seen.move(hero, ghost.getBeattackPosition(hero, 1), 0);
    // The hero who answers from the left has to stop before the ghost as he is seen. If he went by
    // the ghost's place in the rules, he would pass him.
    EXPECT_LT(seen.figure(hero).x, there) << "he strikes the air behind him";
}

// As one whose turn ends when his missile lands: the next attacker may stand before him by the time he is home.
TEST_F(Shown, WhoComesHomeStandsInHisCellWhoeverIsBeforeIt) {
    constexpr int Zhangfei = 2004, Shenliubei = 504;  // they stop equally far before each other
    Field field({{Zhangfei}}, {{Shenliubei}});
    qoHero &hero = field.left(), &enemy = field.right();
    // Places the enemy right before the hero's own cell, as if he were about to strike. The move
    // home must not be taken for an attack on him, which would stop the hero short, so the
    // comparison is exact.
    enemy.position = hero.getBeattackPosition(enemy, 0);
    CombatField seen;
    seen.move(hero, hero.fixPosition, 0);
    EXPECT_EQ(seen.figure(hero).x, hero.fixPosition.x);
}

// Jiangwei's second blow throws its target back that very moment.
TEST_F(Shown, ADragonCoilsAroundWhoIsThrownBackByIt) {
    Pair pair(2101, 1);
    stage.root->add(pair.field.root);
    const qoHero &hero = *pair.fight.allHeros[0], &enemy = *pair.fight.allHeros[1];
    Figure& thrown = pair.field.figure(enemy);
    pair.field.instantEffect(enemy, hero.skill(2)->skillRecord.targetEffectId, 0);
    // Searches the whole tree beneath the field, because the effect may hang on the thrown figure
    // at some depth. It is kept in a Function and not in auto so that the lambda can call itself.
    Function<Skeleton*(Node&)> dragonIn = [&](Node& node) -> Skeleton* {
        if (auto* effect = dynamic_cast<Skeleton*>(&node); effect && effect->path.ends_with("jiangwei_skill2_1")) return effect;
        for (auto& child : node.children())
            if (Skeleton* found = dragonIn(*child)) return found;
        return nullptr;
    };
    Skeleton* dragon = dragonIn(*pair.field.root);
    ASSERT_TRUE(dragon);
    float before = dragon->toWorld({0, 0}).x;
    thrown.put(thrown.x + 150, thrown.y);
    // Moving the figure by 150 must carry the dragon along by the same distance in world
    // coordinates, which shows that it is fastened to him and not left in the scene.
    EXPECT_NEAR(dragon->toWorld({0, 0}).x, before + 150, 1);
}

TEST_F(Shown, AWallFallsWithTheGuardThatItStandsFor) {
    constexpr int Xusheng = 3017;
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = Xusheng, .hp = 9e6}}, {{.unit = 1, .hp = 9e6}}))));
    qoHero& hero = *battle().allHeros[0];
    // Counts the walls at every depth of the tree, so it doesn't matter to which layer the view
    // has added them.
    Function<int(Node&)> wallsIn = [&](Node& node) {
        auto* effect = dynamic_cast<Skeleton*>(&node);
        int seen = effect && effect->path.ends_with("xusheng_skill1_1");
        for (auto& child : node.children()) seen += wallsIn(*child);
        return seen;
    };
    auto walls = [&] { return wallsIn(*stage.root); };
    hero.skill(1)->execSkill();
    for (int i = 0; i < 600 && !walls(); i++) frame();
    watch(0.5);
    ASSERT_EQ(walls(), 1);
    // Takes the guard away as the rules would when it ends or is broken. The wall is given 0.6 s
    // to fall and must then have left the tree.
    battle().buffs.removeHeroAllBuff(hero);
    watch(0.6);
    EXPECT_EQ(walls(), 0);
}

// The right side's effects are played mirrored.
TEST_F(Shown, TheNameOfAGodWeaponIsWrittenAlikeOnBothSides) {
    for (int god = 1; god <= 5; god++)
        for (ForceType side : {ForceType::Left, ForceType::Right}) {
            CombatField field;
            field.load(22);
            field.legend(god, side, true);
            int seen = 0;
            for (auto& node : field.scene->children()) {
                auto* opening = dynamic_cast<Skeleton*>(node.get());
                if (!opening || !opening->visible || !opening->path.starts_with("effect/vorl/god_")) continue;
                seen++;
                // The sign of xx tells whether the title bone is mirrored, and stretchX whether
                // the whole effect is. A product above zero means that the letters read from left
                // to right: on a side played with -1 the bone itself has to be turned as well.
                EXPECT_GT(opening->place("title").xx * opening->stretchX, 0) << opening->path;
            }
            EXPECT_EQ(seen, 1);
        }
}

TEST_F(Shown, AShakenFieldCoversTheScreen) {
    for (int id : {1, 6})
        for (float strength : {1.15f, 3.5f}) {
            auto scene = make<qoCombatScene>();
            ASSERT_TRUE(scene->load(id));
            stage.root->add(scene);
            // The first child of the scene is its ground, the picture that must reach over the
            // edges of the screen when the scene is moved.
            Node& ground = *scene->children().front();
            scene->shake(strength);
            float moved = 0;
            for (int i = 0; i < 60; i++) {
                frame();
                moved = std::max(moved, std::abs(scene->y));
                // The bounds are those inside the scene, so the scene's own shift is added before
                // they are compared with the screen. The four edges are checked in each frame,
                // with 0.01 left for rounding.
                Box seen = ground.bounds();
                EXPECT_LT(seen.x + scene->x, 0.01) << id;
                EXPECT_LT(seen.y + scene->y, 0.01) << id;
                EXPECT_GT(seen.x + seen.width + scene->x, Stage::Width - 0.01) << id;
                EXPECT_GT(seen.y + seen.height + scene->y, Stage::Height - 0.01) << id;
            }
            // The shaking must be strong enough to be a test: more than 9.2 for a strength of 1.15
            // and more than 28 for 3.5.
            EXPECT_GT(moved, 8 * strength);
            scene->remove();
        }
}

TEST_F(Shown, WhatFloatsUpStaysBelowABosssPlate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    auto struck = make<Figure>(*battle().allHeros[0]);
    struck->put(700, 420);
    // Everything at once beneath the plate: three numbers and a name over one fighter and a long
    // critical number over another who stands beyond the plate's right edge at 1066.
    auto bubbles = bubblesUnderAPlate();
    for (int blow = 0; blow < 3; blow++) bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -4033, 0, 0, 25);
    bubbles->showSkillName(*struck, "水淹七军", 0);
    auto beside = make<Figure>(*battle().allHeros[0]);
    beside->put(1120, 420);
    bubbles->showBubble(*beside, ECombatBubble::EnemyViolentDecHp, -12135, 0, 0);  // the sign before it reaches further
    watch(0.5);
    ASSERT_EQ(bubbles->children().size(), 5u);
    for (auto& shown : bubbles->children()) EXPECT_FALSE(shown->bounds().meets(bubbles->plate->bounds()));
    watch(2);
    bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -4033, 0, 0);
    bubbles->showBubble(*struck, ECombatBubble::PhysicMagicDefendDown, 0, 0, 1);
    auto both = bubbles->children();
    ASSERT_EQ(both.size(), 2u);
    watch(0.3);
    EXPECT_FALSE(both[0]->bounds().meets(both[1]->bounds()));
    watch(2);
    bubbles->showSkillName(*struck, "神威再振", 0);  // it heals him
    bubbles->showBubble(*struck, ECombatBubble::EnemyAddHp, 4238, 0, 0);
    // Both nodes are taken again after each pause, as the bubbles of the case before have left the
    // layer by then. The count of two confirms it.
    both = bubbles->children();
    ASSERT_EQ(both.size(), 2u);
    watch(0.4);
    EXPECT_FALSE(both[0]->bounds().meets(both[1]->bounds()));
}

// A rider reaches up to it when he strikes in the farthest line.
TEST_F(Shown, TheRoundCanBeReadWhateverFloatsUp) {
    constexpr int Machao = 2007;
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = Machao, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    watch(8);
    Node& round = see<Node>("round/plate");
    Point corner = round.toWorld({0, 0});
    auto rider = make<Figure>(*battle().allHeros[0]);
    rider->put(700, 368);
    // Uses the layer of the running fight and not one of the test, because it is the one that
    // knows where the round is shown.
    qoCombatBubble& bubbles = *static_cast<CombatField&>(*g_CombatSystem.view).bubbles;
    bubbles.showBubble(*rider, ECombatBubble::EnemyDecHp, -1200, 0, 0);
    bubbles.showBubble(*rider, ECombatBubble::MpDown, 0, 0, 1);
    bubbles.showSkillName(*rider, "铁骑突刺", 0);
    for (int i = 0; i < 60; i++) {
        frame();
        for (auto& shown : bubbles.children()) EXPECT_FALSE(shown->bounds().meets({corner.x, corner.y, round.width, round.height}));
    }
    // The layer belongs to the fight and lives longer than the rider, who is made for this test
    // alone, so it is told to let him go before he is destroyed.
    bubbles.forget(*rider);
}

// It stops the numbers of who stands in the farthest line, and those of the next line rise after them.
TEST_F(Shown, NumbersKeepClearOfEachOtherUnderABosssPlate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto far = make<Figure>(*battle().allHeros[0]), near = make<Figure>(*battle().allHeros[1]);
    far->put(864, 420);
    near->put(902, 310);
    // Tries both orders, since the later of two numbers has to find its place beside the one
    // already there, and either may be held up by the plate.
    for (auto [first, second] : {std::pair{far, near}, {near, far}}) {
        auto bubbles = bubblesUnderAPlate();
        for (auto& struck : {first, second}) bubbles->showBubble(*struck, ECombatBubble::EnemyDecHp, -4033, 0, 0);
        auto both = bubbles->children();
        ASSERT_EQ(both.size(), 2u);
        watch(0.4);
        EXPECT_FALSE(both[0]->bounds().meets(both[1]->bounds()));
    }
}

TEST_F(Shown, WordsOfNeighboursKeepClearOfEachOtherUnderABosssPlate) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto far = make<Figure>(*battle().allHeros[0]), near = make<Figure>(*battle().allHeros[1]);
    far->put(864, 368);
    near->put(902, 277);
    auto bubbles = bubblesUnderAPlate();
    for (auto& taunted : {near, far}) {
        bubbles->showBubble(*taunted, ECombatBubble::CtrlChaofeng, 0, 0, 1);
        bubbles->showSkillName(*taunted, "先锋", 0);
    }
    watch(0.4);
    auto& told = bubbles->children();
    ASSERT_EQ(told.size(), 4u);
    for (size_t i = 0; i < told.size(); i++)
        for (size_t j = 0; j < i; j++) EXPECT_FALSE(told[i]->bounds().meets(told[j]->bounds())) << i << " " << j;
}

TEST_F(Shown, WhoFallTogetherUnderABosssPlateAreCountedOneByOne) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1}}, {{.unit = 1}}))));
    auto far = make<Figure>(*battle().allHeros[0]), near = make<Figure>(*battle().allHeros[1]);
    far->put(864, 368);
    near->put(902, 277);
    for (auto [first, second] : {std::pair{far, near}, {near, far}}) {
        auto bubbles = bubblesUnderAPlate();
        for (auto& fallen : {first, second}) bubbles->showBubble(*fallen, ECombatBubble::Died, 0, 0, 0);
        auto both = bubbles->children();
        ASSERT_EQ(both.size(), 2u);
        // Follows them until the first has left the layer, frame by frame, as two that rise at
        // different speeds may meet late.
        for (; both[0]->parent(); frame()) ASSERT_FALSE(both[0]->bounds().meets(both[1]->bounds()));
    }
}

TEST_F(Shown, BonusesAreThoseOfThePresentWave) {
    Value record = battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e3}}, {{.unit = 1, .cell = 1, .hp = 1}});
    Value second = formation({{.unit = 1, .cell = 1, .hp = 9e6}});
    second.set("BattleAttrList", Value::parse(R"([{"BattleAttrType":1,"AttrList":[[9,1,42]]}])"));
    record["EnemyFormation"].add(second);
    ASSERT_TRUE(level.start(order(record)));
    // The button belongs to the second wave, whose formation alone carries a bonus here, so
    // waiting for it also waits for that wave. The half second after it lets the button come to
    // rest before it is tapped.
    for (int i = 0; i < 3600 && !visible("btnEnemyBuff"); i++) frame();
    watch(0.5);
    tap("btnEnemyBuff");
    EXPECT_EQ(see<Label>("giftList/0/text").text, "阵法加成:暴击+42 ");
}

TEST_F(Shown, AFlyingCommentChoosesItsFacesButNotItsColour) {
    Value ack = order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6}}, {{.unit = 1, .cell = 1, .hp = 9e6}}));
    ack.set("LevelId", 10001);
    ASSERT_TRUE(level.start(ack));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    // The text asks for a colour and a face. Two parts have to come of it: the word without its
    // colour, and the face as a picture.
    answer(MSG_ID::WS_Barrage_Pull_Ack, {{"BarrageList", Value::list({Value{{"SMsg", "[color=0xff0000]hi[/color][007]"}}})}});
    watch(0.2);
    auto parts = chatParts(dynamic_cast<Rich&>(*findNode(frontWindow(), "barrage")->children().at(0)).shown);
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_FALSE(parts[0].colored);
    EXPECT_EQ(parts[1].face, "ui/image/face/007.png");
}

TEST_F(Game, WhoMayNotWriteAFlyingCommentReadsSoBeforeHeWritesIt) {
    for (auto [vip, words] : {std::pair{1, "请先达到VIP等级6"}, {6, "输入弹幕内容,最多输入15个字"}}) {
        g_GameData.set("BaseInfo", {{"VipLevel", vip}});
        showBulletScreen(EBarrageDungeonType::Tuitu, 10001, 1);
        EXPECT_EQ(see<EditBox>("edit").placeholder, words);
    }
}

TEST_F(Game, WhoWritesAFlyingCommentSeesItsColour) {
    g_GameData.set("BaseInfo", {{"VipLevel", 7}});
    showBulletScreen(EBarrageDungeonType::Tuitu, 10001, 1);
    pass(0.5);
    // White is chosen twice, with red between, to show that the choice can be taken back. After
    // each choice both buttons are checked, as the old one has to lose its mark.
    for (const char* color : {"btnWhite", "btnRed", "btnWhite"}) {
        tap("btnColor");
        tap(color);
        for (const char* shown : {"btnWhite", "btnRed"}) EXPECT_EQ(see<Button>(shown).selected, shown == std::string_view(color)) << color;
    }
}

TEST_F(Game, ARecordOfTheArenaKeepsLevelsSecretAndNoOther) {
    g_GameData.set("ActivityOp", {{"EndTm", 9e9}});  // the server has just opened
    Value record = {{"SelfBaseInfo", {{"Level", 30}}}, {"EnemyBaseInfo", {{"Level", 44}}}};
    // The same record is opened as one of the arena and as one of a match between servers. The
    // opponent's level is replaced by signs in the first and shown in the second, while the
    // player's own is shown in both.
    for (auto [type, shown] : {std::pair{EBattleType::Arena, "=="}, {EBattleType::CrossServerMatch, "44"}}) {
        WS_Common_RecordInfo_Req("7", type);
        answer(MSG_ID::WS_Common_RecordInfo_Ack, {{"ResultInfo", record}});
        EXPECT_EQ(see<Digits>("right/level").text, shown);
        EXPECT_EQ(see<Digits>("left/level").text, "30");
    }
}

TEST_F(Shown, TheLastPlayersWindowLeavesTheNextOnesBattleAlone) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    g_CombatSystem.finish();
    endScene();
    // The old scene with the old fight's window is ended and a new one takes its place. What the
    // old window still does on its way out must not end the fight that begins next, which is why
    // the test lets some frames pass before it looks.
    g_Scene = make<Scene>();
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    watch(0.1);
    EXPECT_TRUE(g_CombatSystem.isFighting());
}

// ---- What a fight tells can be read

struct Ink : Painter {  // where a thing isn't clear
    // Paints a single node into a list instead of onto a screen, at the place where its parent has
    // it in the world. So the node must still have a parent.
    explicit Ink(const Node& node) { node.paint(*this, node.parent()->world(), {}); }
    // Keeps a picture if it is more than half opaque. The matrix is stored inverted, because
    // covers() goes from a point of the world back into the picture.
    void picture(const Texture& texture, const Matrix& at, Box to, const Paint& paint, Box part) override {
        if (paint.tint.a > 0.5f) pieces.push_back({texture.picture(), at.back(), to, part});
    }
    bool covers(Point at) const {
        return std::ranges::any_of(pieces, [at](auto& piece) {
            auto& [picture, back, to, part] = piece;
            Point own = back.at(at);
            if (!to.has(own)) return false;
            // Turns the point into a fraction of the picture. Heights count from the bottom and
            // rows from the top, so y is turned round: at 30 of a height of 40 the row lies a
            // quarter of the way down the part.
            float x = part.x + part.width * (own.x - to.x) / to.width, y = part.y + part.height * (1 - (own.y - to.y) / to.height);
            // The highest bit of a pixel is the highest of its alpha, so from 128 on a spot counts
            // as covered and the transparent rim around a drawing doesn't.
            return picture.row(int(y * float(picture.height() - 1)))[int(x * float(picture.width() - 1))] >> 31 == 1;
        });
    }
    struct Piece {
        Picture picture;
        Matrix back;
        Box to, part;
    };
    std::vector<Piece> pieces;
};

// Probes the node on a grid of points. The first ink has to be that of the node itself, and the
// others are what is drawn after it. A node is clear while less than a quarter of its own inked
// points are covered: with 20 of them, 4 hidden ones are allowed and 5 aren't. Without any ink it
// isn't clear.
static bool isClear(const Node& node, std::span<const Ink> ink) {  // its own, and that of all that lies before it
    int own = 0, hidden = 0;
    for (float x = 0.04f; x < 1; x += 0.08f)
        for (float y : {0.3f, 0.5f, 0.7f}) {
            Point at = node.toWorld({x * node.width, y * node.height});
            if (!ink.front().covers(at)) continue;
            own++;
            hidden += std::ranges::any_of(ink.subspan(1), [at](auto& other) { return other.covers(at); });
        }
    return own > 0 && hidden * 4 < own;
}

// Numbers, words and names of skills: none may hide another for most of its life, nor a great skill's banner.
TEST_F(Shown, WhatFightsTellCanBeRead) {
    constexpr double Legible = 0.3, Moment = 1 / 30.0;
    int told = 0, lost = 0;
    for (int seed = 1; seed <= 6; seed++) {
        ASSERT_TRUE(level.start(order(randomBattle(seed).record)));
        Node& front = *see<Node>("front").children().back();
        // Adds up for each node how long it could be read. The Ref beside the sum keeps the node
        // alive, so its address, which is the key, can't be given to a later bubble and mix up the
        // two.
        std::map<Node*, std::pair<Ref<Node>, double>> read;
        for (double time = 0; time < 40 && !battle().isOver(); time += Moment) {
            for (int half = 0; half < 2; half++) frame();
            for (int hero = 1; hero <= 5; hero++) ::tap("hero" + std::to_string(hero));  // each great skill as soon as it is ready
            // Puts what is drawn into one list, from back to front: first the floating numbers and
            // words, then the banners that lie over their layer. Just the first part, up to
            // floating, is judged; the banners count as what may hide it.
            std::vector<Ref<Node>> all = front.children().front()->children();
            size_t floating = all.size();
            all.insert(all.end(), front.children().begin() + 1, front.children().end());
            std::vector<Ink> ink;
            for (auto& node : all) ink.emplace_back(*node);
            for (size_t i = 0; i < floating; i++) {
                auto& [kept, seconds] = read[all[i].get()];
                kept = all[i];
                // From i on the list holds the node itself and what lies before it, which is the
                // order that isClear() asks for. What lies behind can't hide it and is left out.
                if (isClear(*kept, std::span(ink).subspan(i))) seconds += Moment;
            }
        }
        for (auto& [node, own] : read) {
            // A node that is still on its layer when the watching ends hasn't had its full time,
            // so it is neither counted nor held against the result.
            if (node->parent()) continue;  // still to be read
            told++;
            lost += own.second < Legible;
        }
        leaveCombat();
    }
    EXPECT_GT(told, 300);
    // Allows fewer than one in fifty to be lost: of 400 told, at most 7. The check before it
    // demands more than 300, so that the share is taken of a real crowd.
    EXPECT_LT(lost, told / 50);
}
