// The window of a fight: its course, its controls, its panels and the way out.
#include "base/clock.h"
#include "client/player/qoTimeHandler.h"
#include "client/ui/effects.h"
#include "client/ui/named.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/ui.h"
#include "engine/Screen.h"
#include "features/arena/msg_Arena.h"
#include "features/battle/msg_Record.h"
#include "features/battle/qoCombatTest.h"
#include "features/battle/report.h"
#include "features/battle/view/combatWindow.h"
#include "features/chat/Broadcast.h"
#include "rules/battle/randomBattle.h"
#include "rules/common/errors.h"
#include "rules/hero/qoAvatarTable.h"
#include "support/shown.h"

// Flattens a battle into plain numbers so that two battles can be compared in one expectation.
// Four numbers stand for the battle itself and five for each hero. The draw counts of both random
// sources are among them, so one draw too many shows up even where no hero's health differs yet.
// The comparison is exact, without a tolerance.
static std::vector<double> courseOf(const qoCombat& battle) {
    std::vector<double> all{double(battle.now), double(battle.chance.draws), double(battle.luck.draws), double(battle.result.result)};
    for (auto& hero : battle.allHeros)
        all.insert(all.end(), {hero->curHp, hero->curMp, hero->damageStat, hero->cureStat, double(hero->accumRoundCount)});
    return all;
}

// The same record, speed and taps: what is seen, and how smoothly, changes nothing.
TEST_F(Shown, ABattleEndsAsWithoutAScreen) {
    // One action of the player, stamped with the battle's clock and not with the frame. A tap on a
    // hero has his index and speed 0; a change of speed has hero -1 and the new speed, so a speed
    // other than 0 tells the two apart.
    struct Tap {
        Time at;
        int hero, speed;
    };
    for (int seed : {3, 11, 20}) {
        std::vector<Tap> taps;
        CombatStart start = randomBattle(seed);
        ASSERT_TRUE(level.start(order(start.record)));
        // The unseen battle must begin from what the shown one really began with, so the start is
        // read back before the first frame and before a tap can change the speed.
        start = battle().start;
        start.autoCombat = battle().autoCombat;
        start.speed = battle().speed;  // as the player left them last time
        for (int i = 0; i < 30000 && !battle().isOver(); i++) {
            // One tap every 90 frames, beginning with frame 89, and only while the fight is on.
            // The hero comes from i / 90: frame 89 gives 0 and taps hero1, frame 179 gives 1 and
            // taps hero2, and the remainder starts again at the first when the row is through.
            if (i % 90 == 89 && battle().state == CombatState_Fight) {
                Targets own = battle().getHeros(ForceType::Left);
                Time now = battle().now;
                int hero = i / 90 % int(own.size());
                // A tap is noted only if it took the hero's rage from above zero to zero. One that
                // was refused must stay out of the list, because the second run expects each noted
                // tap to release the skill.
                double rage = own[hero]->curMp;
                ::tap("hero" + std::to_string(hero + 1));
                if (rage > 0 && own[hero]->curMp == 0) taps.push_back({now, hero, 0});
                // Frames 539, 1079 and so on also meet the condition above (539 = 5 * 90 + 89), so
                // every sixth round of tapping changes the speed too. The speed is read after the
                // tap, which makes it the new one.
                if (i % 540 == 539) {
                    ::tap("btnMuilt");
                    taps.push_back({now, -1, battle().speed});
                }
            }
            frame();
            // The clock and the stage both jump by 90 ms here, on top of the ordinary frame. A
            // battle that took its steps from the length of a frame would leave the course of the
            // unseen one.
            if (i % 300 == 0) {  // a hitch
                moveClock(90);
                stage.update(0.09f);
            }
        }
        ASSERT_TRUE(battle().isOver());
        // Read before the settlement and before finish, so that the numbers are those of the
        // battle's last step.
        std::vector<double> seen = courseOf(battle());
        level.settled({}, {});
        g_CombatSystem.finish();

        qoCombat unseen(start);
        // The taps lie in the order of time, so one iterator is enough. Whatever was tapped at the
        // present moment is applied before the step is taken, several taps in a row if they share
        // it. The times must match exactly: a tap whose moment is passed over would hold back all
        // that follow it.
        for (auto next = taps.begin(); !unseen.isOver(); unseen.step())
            for (; next != taps.end() && next->at == unseen.now; ++next)
                if (next->speed) unseen.speed = next->speed;
                else EXPECT_TRUE(unseen.getHeros(ForceType::Left)[next->hero]->checkAndExecBigSkill());
        EXPECT_EQ(courseOf(unseen), seen) << "seed " << seed;
        // Guards the comparison itself: with next to nothing tapped, two equal courses would say
        // little about the taps.
        EXPECT_GT(taps.size(), 2u);
    }
}

// Walks through a whole fight as the player sees it. The hero's attack of 9e6 against one point of
// health makes the end come soon, and the limit of 3600 frames turns a fight that never ends into
// a failed expectation instead of a test that hangs.
TEST_F(Shown, FromTheFirstStepToTheSettlement) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}}))));
    watch(1);
    EXPECT_FALSE(visible("hero1"));  // they run in; controls come with the call to begin
    for (int i = 0; i < 3600 && !reported; i++) frame();
    EXPECT_EQ(reported, 1);
    EXPECT_TRUE(visible("hero1"));
    // One award and three stars are handed over, so the third star and the first award must
    // appear, while a second award would be a leftover or an invention.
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
    g_CombatSystem.autoCombat = true;
    // The automatic fight was switched on above, as if by an earlier player. At this level the
    // start has to switch it off again, which is checked right after it.
    g_GameData["BaseInfo"].set("Level", 5);                                                     // he can't choose yet
    g_GameData.set("balanceData", {{"Result", 1}, {"EnemyBaseInfo", {{"RoleName", "曹操"}}}});  // the answer came when he had gone
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    EXPECT_FALSE(battle().autoCombat);
    // The statistics are opened without an answer for this fight having come. The one stored above
    // belongs to another, so the list of players has to stay hidden.
    showBalanceLose();
    watch(3);
    tap("btnDamageStat");
    ASSERT_EQ(frontWindow()->name, "BalanceData");
    EXPECT_FALSE(see<Node>("players").visible);
}

// In the fight, and in its settlement.
TEST_F(Shown, AllStarsOfAHeroLieOnHisPicture) {
    // The same check runs on two layouts, that of the fight and that of the settlement, which name
    // the picture differently.
    for (auto [card, picture] : {std::pair("tb_combatheroui", "btnFrame"), {"tb_balance_hero", "frame"}}) {
        Layout ui(std::string("xkbi/") + card + ".xkbi");
        Ref<Stars> row = ui.get<Stars>("stars");
        Ref<Node> frame = ui.node(picture);
        // The longest row is shown. Its first star must begin right of the picture's left edge and
        // its last star must end left of the right one, both measured in world coordinates because
        // the row and the picture may hang on different parents.
        row->show(MAX_HERO_STAR);
        ASSERT_EQ(row->children().size(), size_t(MAX_HERO_STAR));
        EXPECT_GT(row->children().front()->toWorld({0, 0}).x, frame->toWorld({0, 0}).x) << card;
        EXPECT_LT(row->children().back()->toWorld({row->size, 0}).x, frame->toWorld({frame->width, 0}).x) << card;
    }
}

TEST_F(Shown, AnEagerFingerLeavesTheWayOutAsItWas) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    showBalanceLose();
    // The button is held by a Ref and its size noted before the first tap, so that it can still be
    // asked for its scale once the window has gone.
    Ref<Node> wayOut = findNode(frontWindow(), "btnReturn");
    float size = wayOut->scale;
    // A tap in every frame meets the button in the middle of whatever the tap before has started.
    // If each took the half-shrunk size for the true one, the scale would drift, and the
    // comparison at the end would show it.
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
    // The battle may run on for up to a second after the tap, but not for the 20 seconds that are
    // watched.
    EXPECT_LE(battle().now - then, 1_s);
    // Taken anew after the long wait, so that the next expectation proves that the battle goes on
    // from where it stood and not merely that it had run on a little before.
    Time stands = battle().now;
    tap("btnResume");
    watch(1);
    EXPECT_GT(battle().now, stands);
    // Leaving goes by way of the pause, and the counter of reported results must still be zero
    // afterwards: a fight broken off has no result to send.
    tap("btnPause");
    tap("btnExit");
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_EQ(reported, 0);
}

TEST_F(Shown, TheGradeOfATapLeavesTheNameOfAGreatSkillInSight) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    auto foes = battle().getHeros(ForceType::Right);
    // The enemy with the greatest y is the hardest case, since the grade must end below the height
    // at which the name of a skill begins.
    qoHero* target = *std::ranges::max_element(foes, {}, [](qoHero* hero) { return hero->position.y; });
    g_CombatSystem.view->qteRing(target);
    g_CombatSystem.view->qteGrade(EQTEEval::Bad);
    constexpr float NameBegins = 500;
    // The point 50 above the foot of the grade is compared, that is its upper part, as y grows
    // upwards on the stage.
    EXPECT_LT(findNode(frontWindow(), "grade")->toWorld({0, 50}).y, NameBegins);
}

TEST_F(Shown, ARingWaitsWithTheBattle) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    watch(0.5);
    g_CombatSystem.view->qteRing(battle().getHeros(ForceType::Right).at(0));
    // The newest child of the layer is the ring just asked for. The Ref keeps it for the questions
    // below, whatever the layer does with it meanwhile.
    Ref<Node> ring = findNode(frontWindow(), "qte")->children().back();
    tap("btnPause");
    // Four seconds are more than the ring needs, as the same wait after the resume shows: there it
    // is complete, here it must not be.
    watch(4);
    EXPECT_FALSE(dynamic_cast<Skeleton&>(*ring).complete());
    tap("btnResume");
    watch(4);
    // The cast to a reference throws if the last child is no Skeleton, so a wrong node makes the
    // test fail instead of passing unnoticed.
    EXPECT_TRUE(dynamic_cast<Skeleton&>(*ring).complete());
}

TEST_F(Shown, ARingClosesInTimeThoughThePlayerChangesTheSpeed) {
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    watch(0.5);
    g_CombatSystem.setSpeed(COMBAT_SPEED_10);
    g_CombatSystem.view->qteRing(battle().getHeros(ForceType::Right).at(0));
    Ref<Node> ring = findNode(frontWindow(), "qte")->children().back();
    // The speed changes when the ring has already begun. The time it may take is worked out after
    // that, from the battle's own length of a ring turned into seconds, with a tenth of a second
    // to spare. A ring that kept the pace it began with would come too late or too early for the
    // battle.
    g_CombatSystem.setSpeed(COMBAT_SPEED_20);
    watch(double(battle().qte.ringLength()) / Second + 0.1);
    EXPECT_TRUE(dynamic_cast<Skeleton&>(*ring).complete());
}

TEST_F(Shown, TheFieldIsLightAgainWhenWhoCouldHaveStruckOnceMoreHasFallen) {
    constexpr int strong = 4018, clever = 4010;  // a great blow of his at a wounded boss always brings the ring
    Team left = {{.unit = strong}, {.unit = 1, .cell = 2}};
    ASSERT_TRUE(level.start(order(battleInfo(left, {{.unit = clever, .hp = 9e8, .boss = true}}))));
    for (int i = 0; i < 1200 && !battle().fighting(); i++) frame();
    qoHero &striker = *battle().getHeros(ForceType::Left).at(0), &boss = *battle().getHeros(ForceType::Right).at(0);
    // Leaves the boss two fifths of the health he has, which makes him the wounded boss that the
    // ring is meant for.
    boss.curHp *= 0.4;
    // The blow is handed straight to the check instead of waiting until the striker happens to
    // land one. The assertion after it makes sure that the ring is there, for without it the rest
    // would prove nothing.
    battle().qte.checkQte({striker, boss, *striker.skill(1)});
    ASSERT_TRUE(battle().qte.isQteFxVisible());
    // The darkness is a Fill among the children of the scene. It counts from an alpha above 0.1,
    // so the last trace of a fade is already taken for light.
    auto isDark = [] {
        auto& field = dynamic_cast<CombatField&>(*g_CombatSystem.view);
        return std::ranges::any_of(field.scene->children(), [](auto& node) {
            return dynamic_cast<Fill*>(node.get()) && node->alpha > 0.1f;
        });
    };
    watch(0.5);
    EXPECT_TRUE(isDark());
    // He loses exactly what health he has left, with the boss as the one who struck, and falls
    // while his ring is still open.
    striker.loseHp(&boss, striker.curHp);
    // First the battle has to give up the ring, then the picture gets 0.3 seconds to fade. The two
    // waits are apart so that a slow battle is not mistaken for a field that stays dark.
    for (int i = 0; i < 300 && battle().qte.isQteFxVisible(); i++) frame();
    watch(0.3);
    EXPECT_FALSE(isDark());
}

TEST_F(Shown, TheHintForBeginnersReleasesTheSkill) {
    constexpr int FirstHero = 4018;
    g_GameData.set("BaseInfo", {{"Level", 1}});
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = FirstHero, .cell = 1}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    // Asks the battle for the hero each time instead of keeping a pointer to him.
    auto own = [&] { return battle().getHeros(ForceType::Left).at(0); };
    for (int i = 0; i < 1200 && !visible("hero1/btnHitMe"); i++) {
        frame();
        // His rage is filled in every frame of the fight, so the hint needn't wait until he has
        // gathered it himself.
        if (battle().fighting()) own()->curMp = own()->maxMp;
    }
    tap("hero1/btnHitMe");
    // The hint is only a picture unless the tap on it spends the rage, which was full up to this
    // moment.
    EXPECT_LT(own()->curMp, own()->maxMp);
}

// One who was ready for his great skill had stepped forward when the player left, and came back for more heroes.
TEST_F(Shown, TheRowOfHeroesFitsTheNextFight) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1}, {.unit = 1, .cell = 2}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    // Brings the first of two heroes to the state in which his card stands out. The fight is then
    // left with the card still in that place.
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
    // With three heroes the gaps between neighbours must be equal, so a card that kept its place
    // from the row of two would be noticed. The height of 0 shows that the first has stepped back.
    EXPECT_EQ(see<Node>("hero1").x - see<Node>("hero2").x, see<Node>("hero2").x - see<Node>("hero3").x);
    EXPECT_EQ(see<Node>("hero1").y, 0);
}

TEST_F(Shown, ACardsPointsAreThoseOfItsHero) {
    // Starts a fight with the given hero, counts the visible points on his card that are grey, and
    // leaves by the pause, so that the next call finds no fight going on.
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
    // The count is put in behind the window's back. One frame must be enough for the card to
    // follow.
    battle().getHeros(ForceType::Left)[0]->energy.addCount(12);
    frame();
    EXPECT_EQ(see<Label>("hero1/lbCount").text, "X12");
}

// What the card of a hero offers is what he would do.
TEST_F(Shown, ACardGlowsForWhoeverCanStrike) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1}}, {{.unit = 1, .cell = 1, .hp = 9e6}}))));
    // The reference serves for the whole test, as the fight is neither left nor taken to another
    // wave while it is in use.
    qoHero& hero = *battle().getHeros(ForceType::Left)[0];
    for (int i = 0; i < 1200 && !visible("hero1/mpFull"); i++) {
        frame();
        if (battle().fighting()) hero.curMp = hero.maxMp;
    }
    using enum State;
    // Each state is set alone and taken away before the next. The card gets a frame to follow, and
    // then neither the glow nor the skill may be there. If the skill did go off it would spend the
    // rage, and the states after it would be tried on a hero who has none.
    for (State held : {Chenmo, Hunmi, Meihuo, Fengyin, Buqu, ZuociSoul}) {
        hero.setState(held, true);
        frame();
        EXPECT_FALSE(visible("hero1/mpFull") || hero.checkAndExecBigSkill()) << int(held);
        hero.setState(held, false);
    }
    frame();
    // Without the states both must be there again, which shows that it was they that held him
    // back. The glow is asked first, because releasing the skill empties the rage it depends on.
    EXPECT_TRUE(visible("hero1/mpFull") && hero.checkAndExecBigSkill());
}

TEST_F(Shown, WhoWantsToLeaveAWonFightStillSeesWhatItBrought) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}}))));
    for (int i = 0; i < 3600 && !reported; i++) frame();
    // The settlement has arrived but isn't on the screen yet when the player pauses and leaves.
    // The exit must then lead to it and not out of the fight without a word.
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
    // Stops at the first star, while the settlement is still unfolding. If all of it were there at
    // once, the expectation after the loop would fail and the tap would have nothing left to
    // hasten.
    for (int i = 0; i < 300 && !visible("star1"); i++) frame();
    EXPECT_FALSE(visible("star3") || visible("btnReturn"));
    // The tap goes to the middle of the stage and not to a button. It must bring out the last star
    // and the way out before another frame has passed.
    stage.tap({Stage::Width / 2, Stage::Height / 2});
    EXPECT_TRUE(visible("star3") && visible("btnReturn"));
    frame();
    ::tap("btnReturn");
    watch(1);
    // Passes when no window is left and also when another one has taken its place. What counts is
    // that the settlement has closed.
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
    // The front window is the settlement now, so the window of the fight is reached from the
    // field, by the parent of its root.
    Node* combat = static_cast<CombatField&>(*g_CombatSystem.view).root->parent();
    EXPECT_FALSE(findNode(combat, "btnPause")->visible);
}

// An entry of the player's own list of heroes. Only the id differs between the heroes, so a
// picture in the settlement can be traced back to one of them.
static Value owned(int id) { return {{"HeroBaseInfo", {{"TemplateId", id}, {"Level", 9}, {"Quality", 1}}}}; }

TEST_F(Shown, AWonDefenceEndsWithTheHeroesWhoHeldOut) {
    g_GameData.set("HeroList", Value::list({owned(1001), owned(1002)}));
    // Told from the attacker's side: he comes with one point of health against a defender who
    // can't lose. The player's own data is then set on the enemy's side, which makes him the
    // defender. His settlement must show 1002, alive, and not the attacker's 1001.
    Value record = battleInfo({{.unit = 1001, .hp = 1}}, {{.unit = 1002, .hp = 9e6, .attack = 9e6}});
    record.set("SelfBaseInfo", Value::list({Value{{"PlayerId", 8}}}));
    record.set("EnemyBaseInfo", Value::list({g_GameData["BaseInfo"]}));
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
        // The fight is first played to its end without a window, to learn who wins. The record is
        // then asked for with that outcome and played again.
        qoCombat original(fight);
        while (!original.isOver()) original.step();
        fight.record.set("SelfBaseInfo", Value::list({g_GameData["BaseInfo"]}));
        WS_Common_BattleRecord_Req({{"UUID", "7"}, {"Result", original.result.winForce == 1}});
        answer(MSG_ID::WS_Common_BattleRecord_Ack, {{"BattleInfo", fight.record}, {"Result", 3}});
        while (!battle().isOver()) battle().step();
        EXPECT_EQ(battle().result.winForce, original.result.winForce) << seed;
        // Each seed needs the fight before it to be over.
        g_CombatSystem.finish();
    }
}

TEST_F(Shown, UnderABosssLayerOfHealthTheNextOneIsSeen) {
    ASSERT_TRUE(level.start(order(battleInfo({{.unit = 1, .hp = 9e6}}, {{.hp = 9e6, .boss = true}}))));
    for (int i = 0; i < 1200 && !visible("boss"); i++) frame();
    qoHero& boss = *battle().getBossHero();
    // Of the whole, 0.6 remains. One layer is half of it, so the lower one is full and the upper
    // one holds 0.1 / 0.5 = 0.2, which is what the bar must show.
    boss.loseHp(nullptr, 0.4 * boss.maxHp);  // a fifth is left of the upper one of two
    watch(1);
    Bar& health = see<Bar>("bossHp");
    EXPECT_NEAR(health.filled, 0.2, 0.05);
    // A spot at four fifths of the width, far beyond the filled fifth, where the upper layer is
    // gone and the lower one has to be seen.
    Point lost = health.toWorld({0.8f * health.width, health.height / 2});
    // The stage counts its height from below and the rows of a shot from above, hence 720 minus y.
    uint32_t pixel = Screen({.hidden = true}).shot(stage).row(720 - int(lost.y))[int(lost.x)];
    EXPECT_GT(pixel >> 16 & 255, 128u);  // red, not the dark ground
}

// Two of them may come in one wave, and none in the last.
TEST_F(Shown, ABosssPlateTellsOfHimAlone) {
    Value record = battleInfo({{.unit = 1, .hp = 9e6}}, {{.unit = 1001, .cell = 1, .boss = true}, {.unit = 1002, .cell = 2, .boss = true}});
    // The second wave is a single common soldier, so the plate has nobody left to tell of.
    record["EnemyFormation"].add(formation({{.unit = 1}}));
    ASSERT_TRUE(level.start(order(record)));
    for (int i = 0; i < 1200 && !visible("boss"); i++) frame();
    Targets bosses = battle().getHeros(ForceType::Right);
    EXPECT_EQ(see<Label>("lbBossName").text, bosses[0]->name);
    bosses[0]->loseHp(nullptr, bosses[0]->curHp);
    watch(1);
    // With the first boss fallen his bar stays at zero. It must not fill again with the health of
    // the second, who still stands.
    EXPECT_EQ(see<Bar>("bossHp").filled, 0);
    bosses[1]->loseHp(nullptr, bosses[1]->curHp);
    // The fall of the second boss ends the wave. The plate is looked at one frame after the next
    // wave has begun.
    for (int i = 0; i < 1200 && battle().getCombatPlayer(ForceType::Right).curSection == 1; i++) frame();
    frame();
    EXPECT_FALSE(visible("boss"));
}

// His friends win the nightmare in which his own have fallen, or his comrades the dispute.
TEST_F(Shown, WhoeverHasFallenBeforeHisFriendsWonIsSeenInTheSettlement) {
    static CombatMode dispute{COMBAT_TYPE_LEGIONDISPUTE, level.sendResult, level.showSettlement};
    g_GameData.set("HeroList", Value::list({owned(1001), owned(1002)}));
    for (CombatMode* mode : {&level, &dispute}) {
        // The player's own hero has one point of health and falls at once. The formation added
        // after him is the one that wins, so the settlement has to show a fallen hero in a
        // victory.
        Value record = battleInfo({{.unit = 1001, .hp = 1}}, {{.unit = 1, .hp = 1e4, .attack = 9e6}});
        record["SelfFormation"].add(formation({{.unit = 1002, .hp = 9e9, .attack = 9e6}}));
        Value ack = order(record);
        if (mode == &level) ack.set("LevelType", ELevelType::Nightmare);
        // The counter outlives a round of the loop. Without the reset the second fight would be
        // taken for reported before its first frame.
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
    // An energy of 60 isn't enough and the tap only brings a message. In the tests below the
    // weapon has 100, and there the same tap lets it loose.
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
    // Waits until the call to begin is well on the screen, and checks that it is still there, as
    // it would otherwise vanish by itself and the tap would prove nothing.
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
    hero.curMp = hero.maxMp;
    watch(0.1);
    ASSERT_TRUE(visible("hero1/mpFull"));
    ::tap("btnLegendTouch");
    watch(0.1);
    // The weapon must really be striking at this moment, otherwise a card without its glow could
    // have another cause.
    ASSERT_TRUE(battle().getLegend().isExecBigSkilling());
    EXPECT_FALSE(visible("hero1/mpFull"));
    // When the weapon is done the glow comes back, with the rage untouched. From then on a tap
    // must spend it, for a glowing card is a promise.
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
    // The panel exists, but two seconds later it still waits above the upper edge of the stage.
    // Once the fight is left it has to come down into sight.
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
    // The strip is still there right after the start and must be gone 1.1 seconds later. It gives
    // way by itself and is not closed by the start.
    EXPECT_TRUE(strip->visible);
    pass(1.1);
    EXPECT_FALSE(strip->visible);
    for (int i = 0; i < 3600 && !reported; i++) frame();
    g_Broadcast.refresh({{"Repeat", 1}, {"Content", "阿斗攻克了董卓势力"}});
    // The waits add up to 13.1 seconds, so the news must neither come at once nor slip in later
    // while the settlement has not been seen.
    for (double seconds : {1.1, 12.0}) {
        pass(seconds);
        EXPECT_FALSE(strip->visible) << seconds;
    }
    leaveCombat();
    pass(1.1);
    EXPECT_TRUE(strip->visible);
    // The broadcast is shared by the whole program, so what is left in it would turn up in the
    // next test.
    g_Broadcast.clear();
}

TEST_F(Shown, NothingOpensBehindTheSettlement) {
    Value record = battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .cell = 1, .hp = 1}});
    record["SelfFormation"][0].set("BattleGod", {{"GodId", 1}});
    ASSERT_TRUE(level.start(order(record)));
    for (int i = 0; i < 3600 && !reported; i++) frame();
    level.settled({}, {}, 3);
    // The tap must still hit something, or the test would be empty. A window opened by it would
    // lie behind the settlement and become the front one after the return, where the last
    // expectation would find it.
    EXPECT_TRUE(::tap("btnLegendDetail"));
    watch(6);
    tap("btnReturn");
    EXPECT_EQ(frontWindow(), nullptr);
}

TEST_F(Shown, NoStonesLieBesideTheSettlement) {
    // A field by itself, without a battle. The stone just laid is the last child of the scene.
    CombatField field;
    field.stone({ForceType::Left, 2, Baiqi}, true, 0);
    auto& stone = *field.scene->children().back();
    EXPECT_TRUE(stone.visible);
    field.hideHeros();
    EXPECT_FALSE(stone.visible);
}

TEST_F(Shown, NothingOfAFightThatWasLeftIsSeenInTheNext) {
    // The next fight takes the record before the weapon and its skill are added, since its own row
    // of gifts is expected to be empty.
    Value first = battleInfo({{.hp = 9e6}}, {{.hp = 9e6}}), next = first;
    first["SelfFormation"][0].set(
        "BattleGod", {{"GodId", 1}, {"SkillList", Value::list({{{"Index", 2}, {"SkillId", 102}, {"Level", 1}}})}});
    // Two things can be left behind: in the first round the call to begin, in the second the
    // banner of a great skill, which takes the place of the call.
    for (bool strikes : {false, true}) {
        ASSERT_TRUE(level.start(order(first)));
        for (int i = 0; i < 600 && !visible("readyStart"); i++) frame();
        watch(0.4);
        EXPECT_FALSE(see<Node>("gifts").children().empty());
        if (strikes) g_CombatSystem.view->screen(*battle().getHeros(ForceType::Left)[0], true);
        watch(0.2);
        // Reads as "visible exactly when nobody strikes": with strikes false the call must be
        // there, with strikes true it must be gone.
        EXPECT_NE(visible("readyStart"), strikes);
        leaveCombat();
        watch(2);
        ASSERT_TRUE(level.start(order(next)));
        // The last child of the front holds the banners. Of its children just one may remain, so a
        // banner of the fight that was left would be counted.
        Node& banners = *see<Node>("front").children().back();
        EXPECT_EQ(banners.children().size(), 1u);  // the numbers' layer
        EXPECT_TRUE(see<Node>("gifts").children().empty());
        EXPECT_FALSE(findNode(frontWindow(), "readyStart"));
        leaveCombat();
    }
}

TEST_F(Shown, AFightThatHeHasLeftBeginsNoMoreThoughAnotherCameBetween) {
    // Gives the same record another seed. The seeds are above 2147483647, the greatest signed
    // number of 32 bits, so keeping one in such a number would spoil it.
    auto seeded = [](double seed) {
        Value record = randomBattle(5).record;
        record.set("RandomSeed", seed);
        return order(record);
    };
    Value first = seeded(3e9), second = seeded(3e9 + 1), third = seeded(3e9 + 2);
    EXPECT_FALSE(isToldAgain(first));
    // Both fights are begun and left. The first must still be known after the second, so
    // remembering only the latest wouldn't do. The third was never begun and must stay unknown.
    for (auto& start : {first, second}) {
        ASSERT_TRUE(level.start(start));
        leaveCombat();
    }
    EXPECT_TRUE(isToldAgain(first));
    EXPECT_FALSE(isToldAgain(third));
}

TEST_F(Shown, ATestBattleNeedsNoServer) {
    // A hero without any data and a side without heroes are turned down by the return value, and
    // the real test battle can still be started afterwards.
    EXPECT_FALSE(qoCombatTest::test(Value::parse(R"({"LeftHeroList":[{}],"RightHeroList":[{"HeroList":[]}]})"), 22, 0));
    ASSERT_TRUE(qoCombatTest::play());
    watch(1);
    EXPECT_EQ(battle().getHeros(ForceType::Right).size(), 3u);
    EXPECT_GT(battle().getHeros(ForceType::Left).at(0)->curHp, 0);
    for (int i = 0; i < 30000 && g_CombatSystem.isFighting(); i++) frame();
    EXPECT_FALSE(g_CombatSystem.isFighting());
    EXPECT_EQ(frontWindow(), nullptr);
    // Nothing may have gone to the server from the start to the end, the result included.
    EXPECT_EQ(sent(), "");
}

TEST_F(Shown, AnErrorOpensAWayOutOfAFightBetweenPlayers) {
    static CombatMode arena{COMBAT_TYPE_ARENA, nullptr, nullptr};
    ASSERT_TRUE(arena.start(order(randomBattle(5).record)));
    for (int i = 0; i < 1200 && !visible("hero1"); i++) frame();
    // In this mode there is no pause at first. It appears with the error from the server, and the
    // way out behind it must then work as in any other fight.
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
    // The upper edge of the button must lie below the lower edge of the other player's panel.
    EXPECT_LT(pause.toWorld({0, pause.height}).y, other.toWorld({0, 0}).y);
}

TEST_F(Shown, WhoCanBeAimedAtIsMarkedWhereHeIsSeen) {
    ASSERT_TRUE(level.start(order(battleInfo({{.hp = 9e6}}, {{.unit = 1, .hp = 9e6}}))));  // a foot soldier comes close
    qoHero& enemy = *battle().getHeros(ForceType::Right)[0];
    Figure& seen = static_cast<CombatField&>(*g_CombatSystem.view).figure(enemy);
    int away = 0;
    for (int i = 0; i < 3000 && away < 30; i++) {
        frame();
        // Only frames in which the figure is at least 100 away from its fixed place are of use.
        // Nearer to it, a mark set at the fixed place would pass nearly as well as one set where
        // the enemy is seen.
        if (battle().state != CombatState_Fight || std::abs(seen.x - enemy.fixPosition.x) < 100) continue;
        away++;
        showCombatFocus();
        watch(0.1);
        // The offset comes from the table of avatars and is added to the place of the figure on
        // the screen, not to that of the hero in the battle.
        auto middle = qoAvatarTable.getRecord(enemy.avatarId)->focusOffset;
        Node& mark = see<Node>("btn1");
        EXPECT_NEAR(mark.x, seen.x + float(middle.x), 1);
        EXPECT_NEAR(mark.y, seen.y + float(middle.y), 1);
        tap("close");
    }
    // Without this the test would also pass if the soldier had never left his place and nothing
    // had been compared.
    EXPECT_EQ(away, 30);
}

// The battle stands still while he chooses, and so would its call to begin and the banner of a great skill.
TEST_F(Shown, NothingStandsBeforeWhoCanBeAimedAt) {
    ASSERT_TRUE(level.start(order(battleInfo({{.hp = 9e6}}, {{.hp = 9e6}}))));
    for (int i = 0; i < 600 && !visible("readyStart"); i++) frame();
    watch(0.5);  // the button slides onto the screen
    // Held by a Ref, so that it can be asked for its parent after it has been taken off the stage.
    // No parent means that it was removed and not just hidden.
    Ref<Node> call = findNode(frontWindow(), "readyStart");
    ASSERT_TRUE(call);
    ::tap("btnFocus");
    ASSERT_EQ(frontWindow()->name, "CombatFocus");
    EXPECT_FALSE(call->parent());
    tap("close");

    auto& field = static_cast<CombatField&>(*g_CombatSystem.view);
    field.screen(*battle().getHeros(ForceType::Left)[0], true);
    // Makes sure that the banner is there before the window for aiming opens, since its removal is
    // what is tested.
    ASSERT_GT(field.front->children().size(), 1u);
    ::tap("btnFocus");
    ASSERT_EQ(frontWindow()->name, "CombatFocus");
    EXPECT_EQ(field.front->children().size(), 1u);  // the numbers
}

// Also between two players on a narrow screen.
TEST_F(Shown, TheEnemysWavesAreCountedInSight) {
    static CombatMode dispute{COMBAT_TYPE_LEGIONDISPUTE, nullptr, nullptr};
    // Narrows what is seen of the stage to the shape of a 1920 by 1080 screen, where the panels
    // have to move closer together.
    stage.cut = Stage::cutOn(1920, 1080);
    Value record = battleInfo({{1, 1, 9e6}}, {{1, 1, 9e6}});
    for (auto* side : {"SelfBaseInfo", "EnemyBaseInfo"}) record.set(side, Value::list({g_GameData["BaseInfo"]}));
    // A second formation gives the enemy more than one wave, so that there is something to count.
    record["EnemyFormation"].add(formation({{1, 1, 9e6}}));
    ASSERT_TRUE(dispute.start(order(record)));
    watch(8);
    ASSERT_TRUE(visible("wave") && visible("versus/right"));
    for (auto* other : {"versus/right", "lbPvPCountdown", "plate", "target"})
        EXPECT_FALSE(onStage(see<Node>("wave")).meets(onStage(see<Node>(other)))) << other;
}

TEST_F(Shown, WhatMakesAWaveStrongerIsNoHealing) {
    Value record = battleInfo({{1, 1, 9e6, 9e6}}, {{1, 1, 1}}), second = formation({{1, 1, 9e6}});
    second.set("BuffList", Value::list({30005}));  // half as much health again
    record["EnemyFormation"].add(second);
    ASSERT_TRUE(level.start(order(record)));
    for (int i = 0; i < 3000 && battle().getCombatPlayer(ForceType::Right).curSection < 2; i++) frame();
    // The greater health proves that the strengthening has taken hold. Only then does the absence
    // of a number with a plus mean anything.
    ASSERT_GT(battle().getHeros(ForceType::Right)[0]->maxHp, 9e6);
    watch(0.3);
    // The last child of the front holds the banners, and its first child is the layer of the
    // numbers. Whatever there isn't made of digits is passed over.
    for (auto& shown : see<Node>("front").children().back()->children().front()->children())
        if (auto* number = dynamic_cast<Digits*>(shown.get())) EXPECT_NE(number->text.front(), '+') << number->text;
}

// Also on a narrow screen.
TEST_F(Shown, PanelsLeaveTheHeadsOfRidersInSight) {
    static CombatMode arena{COMBAT_TYPE_ARENA, nullptr, nullptr}, world{COMBAT_TYPE_WORLDBOSS, nullptr, nullptr};
    stage.cut = Stage::cutOn(1920, 1080);
    constexpr int Zhaoyun = 2014;
    constexpr float Bar = 7, Sign = 31;  // half of his health; how far a sign reaches up
    for (auto [mode, panel] : {std::pair{&arena, "target"}, {&world, "bossPlate"}, {&level, "bossPlate"}}) {
        Value record = battleInfo({{Zhaoyun, 1, 9e6}, {Zhaoyun, 4, 9e6}, {Zhaoyun, 7, 9e6}}, {{.cell = 1, .hp = 9e6, .boss = true}});
        for (auto* side : {"SelfBaseInfo", "EnemyBaseInfo"}) record.set(side, Value::list({g_GameData["BaseInfo"]}));
        ASSERT_TRUE(mode->start(order(record)));
        watch(8);
        ASSERT_TRUE(visible(panel));
        // The place of the players' target is measured by its first child, that of a boss by the
        // plate itself.
        Node& plate = panel == std::string("target") ? *see<Node>(panel).children().front() : see<Node>(panel);
        for (qoHero* hero : battle().getHeros(ForceType::Left)) {
            Figure& rider = static_cast<CombatField&>(*g_CombatSystem.view).figure(*hero);
            EXPECT_GT(plate.toWorld({0, 0}).y, rider.toWorld({0, rider.headHeight() + Bar}).y) << panel;
            // Puts a sign over the rider's head, which reaches higher than his health bar. The
            // lower edge of the panel must clear the bar first and then the sign.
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
        // Waits for the plate itself and not for a fixed time, as the target between players goes
        // away by itself soon after.
        for (int i = 0; i < 600 && !visible(plate); i++) frame();
        watch(1);
        // First the weapon comes and the plate must fade out, then it goes and the plate must be
        // back within half a second.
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
    // These five cells form a shape, and both sides stand in it, so each has a badge to press.
    for (int cell : {1, 3, 5, 7, 9}) shaped.push_back({.unit = 1, .cell = cell, .hp = 9e6});
    Value record = battleInfo(shaped, shaped);
    for (auto* side : {"SelfFormation", "EnemyFormation"}) record[side][0].set("TechDetail", {{"Level", 5}});
    ASSERT_TRUE(sparring.start(order(record)));
    watch(8);
    for (auto* name : {"btnMyFormation", "btnEnemyFormation"}) {
        Point badge = see<Node>(name).toWorld({20, 20});
        // The finger stays down while the tip is measured, and is lifted before the other badge is
        // pressed.
        stage.press(0, badge);
        auto& tip = see<Node>("formationTip");
        ASSERT_TRUE(tip.shown()) << name;
        // Both edges of the tip are compared with the part of the stage that is really seen, which
        // is narrower here than the stage itself.
        EXPECT_GE(tip.toWorld({0, 0}).x, stage.seen().x) << name;
        EXPECT_LE(tip.toWorld({tip.width, 0}).x, stage.seen().x + stage.seen().width) << name;
        stage.lift(0, badge);
    }
}

// Whoever watches how he has defended himself stands on the right.
TEST_F(Shown, AShapeIsToldUnderTheNameOfWhoseItIs) {
    Team attackers, defenders;
    // The two sides stand in different shapes, so a mix-up shows in the name.
    for (int cell : {2, 4, 5, 6, 8}) attackers.push_back({.unit = 1, .cell = cell, .hp = 9e6});
    for (int cell : {1, 3, 5, 7, 9}) defenders.push_back({.unit = 1, .cell = cell, .hp = 9e6});
    Value record = battleInfo(attackers, defenders);
    for (auto* side : {"SelfFormation", "EnemyFormation"}) record[side][0].set("TechDetail", {{"Level", 5}});
    for (bool defends : {true, false}) {
        record.set("SelfBaseInfo", Value::list({Value{{"PlayerId", defends ? 8 : 7}, {"RoleName", "甘宁"}}}));
        record.set("EnemyBaseInfo", Value::list({Value{{"PlayerId", defends ? 7 : 8}, {"RoleName", "凌统"}}}));
        WS_Common_BattleRecord_Req({{"UUID", "7"}, {"Result", 1}});
        answer(MSG_ID::WS_Common_BattleRecord_Ack, {{"BattleInfo", record}, {"Result", 3}});
        watch(8);
        // The same places and names are expected in both rounds: the attackers' shape on the left,
        // whether the player is the attacker or the defender. The 740 is the middle between the
        // two places, (46 + 1434) / 2, so the tip must open on the side that was pressed.
        for (auto [place, shape] : {std::pair{Point{46, 600}, "玄麟阵"}, {{1434, 600}, "背水阵"}}) {
            stage.press(0, place);
            EXPECT_TRUE(visible("formationTip"));
            EXPECT_EQ(see<Label>("lbShapeName").text, shape) << defends;
            EXPECT_EQ(see<Node>("formationTip").x < 740, place.x < 740) << defends;
            stage.lift(0, place);
        }
        // The window is closed and the fight finished before the next round asks for the record
        // again.
        frontWindow()->hide(false);
        g_CombatSystem.finish();
    }
}

// Else he may have fallen before it ends.
TEST_F(Shown, TheCallThatABossComesIsAsQuickAsTheFight) {
    Value record = battleInfo({{.unit = 1, .hp = 9e6, .attack = 9e6}}, {{.unit = 1, .hp = 1}});
    record["EnemyFormation"].add(formation({{.unit = 1, .hp = 9e9, .boss = true}}));
    ASSERT_TRUE(level.start(order(record)));
    // At this speed the fight is short, so 0.6 seconds after the call has appeared it must be gone
    // again.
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
    // The inner search finds the layer of the numbers, and the outer one goes on from there. The
    // panel is found only if it comes after that layer among the children, which puts it in front.
    EXPECT_NE(std::find_if(std::ranges::find_if(layers, named("front")), layers.end(), named("skillDetail")), layers.end());
    // The finger still rests on the badge, so the panel must go with the rest of the controls and
    // not wait until it is lifted.
    hideCombatUI();
    EXPECT_FALSE(visible("skillDetail"));
}

TEST_F(Shown, WhatABossCanDoStaysInsideItsFrame) {
    constexpr float Frame = 14;
    Layout ui("xkbi/combat.xkbi");
    auto text = ui.label("lbSkillDesc");
    // Tries the text of every hero's second skill in the real label. Heroes without such a skill
    // are skipped. The text grows downwards, so its lower edge, y minus height, has to stay above
    // the frame.
    for (auto& hero : qoHeroTable) {
        auto* skill = qoHeroSkillTable.find(hero.skillId[1]);
        if (!skill) continue;
        text->show(skill->descBase);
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
        // The lower edge of the time must not lie below the upper edge of the plate. They may
        // touch.
        EXPECT_GE(time.toWorld({0, 0}).y, plate.toWorld({0, plate.height}).y);
        leaveCombat();
    }
}

TEST_F(Shown, BonusesAreThoseOfThePresentWave) {
    Value record = battleInfo({{.unit = 1, .cell = 1, .hp = 9e6, .attack = 9e3}}, {{.unit = 1, .cell = 1, .hp = 1}});
    // The first wave has no bonuses, so the button for them can only come with this one.
    Value second = formation({{.unit = 1, .cell = 1, .hp = 9e6}});
    second.set("BattleAttrList", Value::parse(R"([{"BattleAttrType":1,"AttrList":[[9,1,42]]}])"));
    record["EnemyFormation"].add(second);
    ASSERT_TRUE(level.start(order(record)));
    for (int i = 0; i < 3600 && !visible("btnEnemyBuff"); i++) frame();
    watch(0.5);
    tap("btnEnemyBuff");
    // The 42 is the last number of the attribute set above. The blank at the end belongs to the
    // expected text.
    EXPECT_EQ(see<Label>("giftList/0/text").text, "阵法加成:暴击+42 ");
}

TEST_F(Game, ARecordOfTheArenaKeepsLevelsSecretAndNoOther) {
    g_GameData.set("ActivityOp", {{"EndTm", 9e9}});  // the server has just opened
    Value record = {{"SelfBaseInfo", {{"Level", 30}}}, {"EnemyBaseInfo", {{"Level", 44}}}};
    // The same record is read for two kinds of fight. In the arena the opponent's level is
    // replaced by signs, in the other it is shown as 44, and the player's own 30 stays readable in
    // both.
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
    // The scene is taken down and a new one made, as when another player comes. What the old
    // window still does when it goes must not end the fight that begins afterwards.
    endScene();
    g_Scene = make<Scene>();
    ASSERT_TRUE(level.start(order(randomBattle(5).record)));
    watch(0.1);
    EXPECT_TRUE(g_CombatSystem.isFighting());
}
