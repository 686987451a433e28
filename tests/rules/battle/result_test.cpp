// How battles are graded, and the player's part in them.
#include "support/battle_fixture.h"

// Each row sets HP by hand and asks for the grade directly, with no turn fought. Grade 0 is a
// defeat and 3 the best; without a trial, each hero lost costs one, so two lost of three leave 1.
// A trial brings its own rules.
TEST(Result, GradesByModeAndLosses) {
    struct Case {
        const char* what;
        int trial, level, mine, lost, foes;
        double foesLeft;
        int result;
    };
    const int none = 0;
    for (auto& c : {
             Case{"nobody lost", none, 1, 3, 0, 0, 0, 3},
             {"one lost", none, 1, 3, 1, 0, 0, 2},
             {"two lost", none, 1, 3, 2, 0, 0, 1},
             {"all lost", none, 1, 3, 3, 2, 1, 0},
             {"enemies still stand", none, 1, 3, 0, 1, 0.1, 0},
             {"a nightmare in the first wave", none, ELevelType::Nightmare, 3, 2, 0, 0, 3},
             {"survived", ETrialType::LimitRoundSurvival, none, 5, 3, 5, 1, 1},
             {"survived with two lost", ETrialType::LimitRoundSurvival, none, 5, 2, 5, 1, 2},
             {"gold for half the damage", ETrialType::GoldCopy, none, 3, 3, 1, 0.5, 2},
             {"gold for more", ETrialType::GoldCopy, none, 3, 3, 1, 0.49, 1},
             {"gold for a statue that is still falling", ETrialType::GoldCopy, none, 3, 0, 1, 0, 3},
             {"a bridge held by more strength", ETrialType::NarrowMeet, none, 2, 0, 1, 0.9, 1},
             {"equal strength is not enough", ETrialType::NarrowMeet, none, 2, 0, 1, 1, 0},
         }) {
        // The left side gets as many heroes as the row says, the right side one. A new battle for
        // each row keeps the HP set below out of the next row.
        qoCombat battle(
            {.record = battleInfo(Team(c.mine, Fighter{1}), {{1}}), .type = COMBAT_TYPE_LEVEL, .trial = c.trial, .level = c.level});
        auto mine = battle.getHeros(ForceType::Left), foes = battle.getHeros(ForceType::Right);
        for (int i = 0; i < c.lost; i++) mine[i]->curHp = 0;
        // The fraction is of full HP, so 0.5 and 0.49 lie on either side of the border that parts
        // grade 2 from grade 1 in the gold rows.
        foes[0]->curHp = foes[0]->maxHp * c.foesLeft;

        battle.result.calcFightResult(battle);
        EXPECT_EQ(battle.result.result, c.result) << c.what;
        // The winner follows from the grade alone: any grade above 0 belongs to the left, and 0
        // gives the battle to the right.
        EXPECT_EQ(battle.result.winForce, int(c.result ? ForceType::Left : ForceType::Right)) << c.what;
    }
}

TEST(Result, OfADefenceThatHeldOutIsAVictory) {  // as the defender sees it again
    constexpr int Player = 7;
    Value record = battleInfo({{1}}, {{1}});
    // This entry makes the player the right-hand side: the id in the enemy's info equals the
    // playerId given to the battle.
    record.set("EnemyBaseInfo", Value::list({Value{{"PlayerId", Player}}}));
    qoCombat battle({.record = record, .type = COMBAT_TYPE_ARENARECORD, .playerId = Player});
    battle.result.calcFightResult(battle);
    EXPECT_EQ(battle.result.result, EBattleResult::Win3);
    EXPECT_EQ(battle.result.winForce, int(ForceType::Right));
    // The same battle is graded a second time, so the result must be worked out anew from current
    // HP and not kept from the first call.
    battle.getHeros(ForceType::Right)[0]->curHp = 0;
    battle.result.calcFightResult(battle);
    EXPECT_EQ(battle.result.winForce, int(ForceType::Left));
}

TEST(Result, NamesTheBestOfEachSide) {
    Field field({{1, 1}, {2, 2}}, {{3, 1}});
    field.left(1).damageStat = 100;
    field.left(0).behitStat = 70;
    field.battle.result.calcHeroFightData(field.battle);
    // Left comes before right, with one list for each hero that starts with his unit. The 100
    // stands second and the 70 fourth; the 1 after it marks the hero with the 70. The right side
    // has neither and gets no mark.
    EXPECT_EQ(field.battle.result.resultInfo().json(), "[[[1,0,0,70,1,0,0],[2,100,0,0,0,0,0]],[[3,0,0,0,0,0,0]]]");
}

TEST(Result, OfTwoAlikeOnlyTheFirstIsTheBest) {
    Field field({{1, 1}}, {{3, 1}, {3, 2}});
    field.right(0).damageStat = field.right(1).damageStat = 100;
    field.battle.result.calcHeroFightData(field.battle);
    EXPECT_TRUE(field.battle.result.heros[1][0].mvp);
    EXPECT_FALSE(field.battle.result.heros[1][1].mvp);
}

// Seeds 1 to 49 are tried until a ring opens before the battle ends. The caller owns the battle;
// the pointer returned is only a view of it, and null when no seed served.
static qoCombat* opened(std::unique_ptr<qoCombat>& battle) {  // a battle in which a ring has just opened
    for (int seed = 1; seed < 50; seed++) {
        battle = std::make_unique<qoCombat>(CombatStart{.record = battleInfo({{1, 1}}, {{1, 1}, {1, 2}}, seed), .type = COMBAT_TYPE_LEVEL});
        while (!battle->isOver() && !battle->qte.isQteFxVisible()) battle->step();
        if (!battle->isOver()) return battle.get();
    }
    return nullptr;
}

TEST(Qte, StrikesAgainForATapInTime) {
    std::unique_ptr<qoCombat> battle;
    ASSERT_TRUE(opened(battle));
    qoHero &attacker = *battle->qte.getQteAttack(), &target = *battle->qte.getQteTarget();
    int turns = attacker.accumRoundCount;
    for (int combo = 1; combo < COMBAT_QTE_MAX_COMBO; combo++) {
        double hp = target.curHp;
        // Length and start are read once, then the battle steps to nine tenths of the ring, where
        // a tap must count as perfect.
        for (Time began = battle->now, length = battle->qte.ringLength(); battle->now - began < length * 9 / 10;) battle->step();
        EXPECT_EQ(battle->qte.onQteTouch(), EQTEEval::Perfect);
        for (int i = 0; i < 200 && target.curHp == hp; i++) battle->step();
        EXPECT_LT(target.curHp, hp) << combo;
    }
    EXPECT_EQ(attacker.accumRoundCount, turns);  // all in one turn of his
    EXPECT_FALSE(battle->qte.getQteTarget());
}

TEST(Qte, EndsWithoutATap) {
    std::unique_ptr<qoCombat> battle;
    ASSERT_TRUE(opened(battle));
    const qoHero* whose = battle->round.attackerHero;
    // After 65 steps the attacker must be the same; 20 more, 85 in all, must close the ring and
    // drop the target.
    for (int i = 0; i < 65; i++) battle->step();
    EXPECT_EQ(battle->round.attackerHero, whose);  // everybody waits,
    for (int i = 0; i < 20; i++) battle->step();
    EXPECT_FALSE(battle->qte.isQteFxVisible() || battle->qte.getQteTarget());
}

TEST(Qte, OpensOverEnemiesOnly) {
    for (bool enemy : {false, true}) {  // both would open it for certain
        Field field({{1, 1}, {.unit = 1, .cell = 2, .boss = true}}, {{.unit = 1, .cell = 1, .boss = true}, {1, 2}}, COMBAT_TYPE_LEVEL);
        qoHero &hero = field.left(), &target = enemy ? field.right() : field.left(1);
        hero.heroType = EHeroType::Force;
        target.heroType = EHeroType::Intelligence;
        target.curHp = target.maxHp / 2;
        // The strike is called directly on the chosen target, since a normal turn would not pick a
        // friend.
        hero.bigSkill->strike(target);
        EXPECT_EQ(field.battle.qte.isQteFxVisible(), enemy);
    }
}

TEST(Focus, SteersThePlayersHeroes) {
    Field field({{1, 1}}, {{1, 1}, {1, 9}}, COMBAT_TYPE_LEVEL);
    EXPECT_TRUE(field.battle.focus.setTarget(&field.right(1)));
    field.turn(0, 0);
    EXPECT_EQ(field.right(0).curHp, 9e5);
    EXPECT_LT(field.right(1).curHp, 9e5);
    EXPECT_FALSE(field.battle.focus.setTarget(&field.right(0)));  // not so soon
}
