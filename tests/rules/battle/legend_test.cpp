// God weapons in battle.
#include "support/battle_fixture.h"

// Only the first of the nine skills gets a level; the others stand at 0 until a test raises one.
// The list counts from 0 and the indexes from 1, so god(2) has skill 206 with Index 6 at place
// [5].
static Value god(int id, int level = 1) {
    Value skills = Value::list();
    for (int index = 1; index <= 9; index++)
        skills.add({{"Index", index}, {"SkillId", id * 100 + index}, {"Level", index == 1 ? level : 0}});
    return {{"GodId", id}, {"Energy", 100}, {"Power", 10000}, {"SkillList", skills}};
}

// Only the left side bears the weapon. An empty value for it gives the same battle without one,
// for comparison.
static CombatStart armed(const Value& left, CombatType type) {
    Value record = battleInfo({{1, 1, 9e6}, {1, 2, 9e6}}, {{1, 1, 9e6}, {1, 2, 9e6}});
    record["SelfFormation"][0].set("BattleGod", left);
    return {.record = record, .type = type};
}

// Gives up after 60 * 32 = 1920 steps, so a condition that never comes fails the test instead of
// hanging it. The failure doesn't end the test, and done is asked once more at the end, so it must
// be free of side effects.
static void until(qoCombat& battle, const std::function<bool()>& done) {
    for (int i = 0; i < 60 * 32 && !done(); i++) battle.step();
    EXPECT_TRUE(done());
}

TEST(Legend, StrikesOrServesAWholeSide) {
    struct Case {
        int god;
        bool (*shows)(qoCombat& battle);
    };
    auto foe = [](qoCombat& battle) -> qoHero& { return *battle.getHeros(ForceType::Right)[1]; };
    for (int id = 1; id <= 5; id++) {
        qoCombat battle(armed(god(id, 3), COMBAT_TYPE_LEVEL));
        until(battle, [&] { return battle.getLegend().canTouch(); });
        double hp = foe(battle).curHp;
        // Little mana for everyone and a wounded friend, so that weapon 3 can be seen to fill both
        // (1000 + 13310 is over 13000) and weapon 5 to empty the enemy's mana.
        for (qoHero* hero : battle.getHeros()) hero->curMp = 10;
        battle.getHeros(ForceType::Left)[1]->curHp = 1000;
        ASSERT_TRUE(battle.getLegend().execBigSkill());
        EXPECT_FALSE(battle.getLegend().execBigSkill());  // it costs everything
        int turns = foe(battle).accumRoundCount;
        until(battle, [&] { return !battle.getLegend().isExecBigSkilling(); });
        EXPECT_EQ(foe(battle).accumRoundCount, turns);  // nobody's turn begins meanwhile
        qoHero& friendly = *battle.getHeros(ForceType::Left)[1];
        // Weapon 2 shields, 3 heals and the others strike. The record gives power 10000 and level
        // 3, and 13310 is 10000 * 1.1 * 1.1 * 1.1; a blow may stray by 6%, about 799 either way.
        if (id == 2) EXPECT_NEAR(friendly.getShield(Shield::PM), 13310, 1);
        else if (id == 3) EXPECT_TRUE(friendly.curHp > 13000 && friendly.curMp > 30);
        else EXPECT_NEAR(hp - foe(battle).curHp, 13310, 13310 * 0.06);
        if (id == 5) EXPECT_EQ(foe(battle).curMp, 0);
    }
}

// A missile that was in the air fells the last of a wave while the weapon gets ready: its blow is for the next one.
TEST(Legend, StrikesTheNextWaveWhereTheOneBeforeHasFallen) {
    struct Ear : qoCombatView {
        void freed(const qoHero& hero) override { gone = &hero; }
        void hpChanged(const qoHero& hero, double, bool, int, Time, Time) override { late += &hero == gone; }
        const qoHero* gone = nullptr;
        int late = 0;
    };
    // These are the weapons that strike; 2 and 3 serve their own side.
    for (int id : {1, 4, 5}) {
        Ear ear;
        CombatStart start = armed(god(id), COMBAT_TYPE_LEVEL);
        start.record["EnemyFormation"].add(formation({{1, 1, 9e6}}));
        qoCombat battle(start, &ear);
        until(battle, [&] { return battle.getLegend().canTouch(); });
        ASSERT_TRUE(battle.getLegend().execBigSkill());
        // They fall after the weapon has begun and before its blow, which must then find its
        // targets anew.
        for (qoHero* hero : battle.getHeros(ForceType::Right)) hero->addHp(nullptr, -1e9);
        until(battle, [&] { return !battle.getLegend().isExecBigSkilling(); });
        // Without this, a wave that was never freed would pass too, since late can't grow while
        // gone is null.
        ASSERT_TRUE(ear.gone);
        EXPECT_EQ(ear.late, 0) << id;
        // By now the first enemy is the one of the second wave, so less than his full 9e6 means
        // that the blow reached him.
        EXPECT_LT(battle.getHeros(ForceType::Right)[0]->curHp, 9e6) << id;
    }
}

TEST(Legend, IsHeardAtEachStep) {
    struct Ear : qoCombatView {
        // Keeps four letters of the file name: "hero/attack_2" is heard as "atta ". Without a
        // slash, rfind gives npos, npos + 1 is 0, and the path's own first letters are taken.
        void sound(std::string_view path) override { heard += std::string(path.substr(path.rfind('/') + 1, 4)) + " "; }
        std::string heard;
    };
    std::string blow = "bomb atta atta ", blows = blow + blow + blow;
    for (auto& [id, sounds] : {std::pair{1, blows}, {2, "rise cure rise cure "}, {3, "cure cure "}, {4, blows}, {5, blows}}) {
        Ear ear;
        qoCombat battle(armed(god(id), COMBAT_TYPE_LEVEL), &ear);
        until(battle, [&] { return battle.getLegend().canTouch(); });
        // Forgets the rounds before, since the comparison below is exact.
        ear.heard.clear();
        ASSERT_TRUE(battle.getLegend().execBigSkill());
        until(battle, [&] { return !battle.getLegend().isExecBigSkilling(); });
        EXPECT_EQ(ear.heard, "lege lege " + sounds) << id;
    }
}

TEST(Legend, ActsByItselfAmongPlayers) {
    qoCombat battle(armed(god(1), COMBAT_TYPE_ARENA));
    EXPECT_EQ(battle.getLegend().getEnergy(), 70);
    // Nobody calls execBigSkill here. With 10 energy for each round after the first, as
    // IsFedByTheFallen reckons, 70 becomes 100 in round 4.
    until(battle, [&] { return battle.getLegend().isExecBigSkilling(); });
    EXPECT_EQ(battle.round.getCurRound(), 4);
}

TEST(Legend, GivesPassiveSkillsToBothSides) {
    Value weapon = god(1);
    weapon["SkillList"][2].set("Level", 2);  // the third: less damage for friends, less magic attack for the others
    qoCombat with(armed(weapon, COMBAT_TYPE_LEVEL)), without(armed({}, COMBAT_TYPE_LEVEL));
    // Compares the same hero in two battles whose records differ in the weapon alone.
    auto differ = [&](ForceType side, double Powers::*what) { return with.getHeros(side)[0]->*what - without.getHeros(side)[0]->*what; };
    EXPECT_GT(differ(ForceType::Left, &Powers::block), 0);
    EXPECT_EQ(differ(ForceType::Left, &Powers::magicAttack), 0);
    EXPECT_LT(differ(ForceType::Right, &Powers::magicAttack), 0);
}

TEST(Legend, IsFedByTheFallen) {
    Value record = battleInfo({{1, 1, 9e6, 9e6}}, {{1, 1, 1}, {1, 2, 1}, {1, 3, 1}, {1, 4, 1}, {1, 5, 1}}, 3);
    Value weapon = god(1);
    weapon.set("Energy", 0);
    record["SelfFormation"][0].set("BattleGod", weapon);
    qoCombat battle({.record = record, .type = COMBAT_TYPE_LEVEL});
    while (!battle.isOver()) battle.step();
    // Takes off 10 for each round after the first; the rest came from the fallen. With 40 energy
    // in round 3, 20 are from rounds and 20 from the dead. All five leaving 10 would make 50,
    // which is too many.
    int rounds = 10 * (battle.round.getAccumRound() - 1), balls = battle.getLegend().getEnergy() - rounds;
    EXPECT_TRUE(balls > 0 && balls < 50 && balls % 10 == 0) << balls;  // two in five leave some
}

TEST(Legend, RaisesTheGreatestHpWithoutANumber) {
    struct : qoCombatView {
        int numbers = 0;
        void hpChanged(const qoHero&, double, bool, int, Time, Time) override { numbers++; }
    } view;
    Value weapon = god(2);
    weapon["SkillList"][5].set("Level", 1);
    // The view is there from the start, so a number shown while the battle is being set up would
    // count as well.
    qoCombat battle(armed(weapon, COMBAT_TYPE_LEVEL), &view);
    EXPECT_GT(battle.getHeros(ForceType::Left)[0]->curHp, 9e6);
    EXPECT_EQ(view.numbers, 0);
}
