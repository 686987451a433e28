// All units meet in every kind of battle, at every speed, before a referee.
// BATTLES=10000 for the long run; FIRST_BATTLE=5001 shares it out.
#include "rules/battle/randomBattle.h"
#include "support/referee.h"
#include <cstdlib>
#include <gtest/gtest.h>

// A value that is no number becomes 0 through atoi: BATTLES=x plays nothing, and watch then fails
// because it saw nothing.
static int setting(const char* name, int usual) { return std::getenv(name) ? std::atoi(std::getenv(name)) : usual; }

// Both draws are made on each call, whether or not the wish leads to anything, so a seed repeats
// the same whims. From 7 to 39 a big skill is tried only if the hero drawn is on the left.
static void meddle(qoCombat& battle, Random& whim) {  // a restless player: now this, now that
    Targets heroes = battle.getHeros();
    qoHero& hero = *heroes[whim.RandomRange() % heroes.size()];
    int wish = whim.RandomRange();
    if (wish < 2) battle.qte.onQteTouch();
    else if (wish < 4) battle.focus.setTarget(&hero);
    else if (wish < 6) battle.getLegend().execBigSkill();
    else if (wish < 7) battle.autoCombat = !battle.autoCombat;
    else if (wish < 40 && hero.forceType == ForceType::Left) hero.checkAndExecBigSkill();
}

// One seed makes both the meeting and the whims, so the number in a failure is enough to replay it
// through FIRST_BATTLE.
static void watch(CombatStart (*meeting)(int seed)) {
    int first = setting("FIRST_BATTLE", 1), count = setting("BATTLES", 60);
    int followUps = 0, bigSkills = 0, stuns = 0;
    for (int seed = first; seed < first + count; seed++) {
        Referee referee(meeting(seed));
        Random whim(seed);
        // An endless battle stops after an hour of its own time and fails below.
        while (!referee.battle.isOver() && referee.battle.now < 3600_s) {
            // Odd seeds are meddled with, even ones run undisturbed.
            if (seed % 2) meddle(referee.battle, whim);
            referee.step();
        }
        EXPECT_TRUE(referee.battle.isOver()) << "battle " << seed;
        EXPECT_EQ(referee.breaches, "") << "battle " << seed;
        followUps += referee.followUps;
        bigSkills += referee.bigSkills;
        stuns += referee.stuns;
    }
    fmt::print("{} battles: {} follow-ups, {} big skills, {} turns lost to stuns\n", count, followUps, bigSkills, stuns);
    EXPECT_GT(std::min({followUps, bigSkills, stuns}), 0) << "the referee saw nothing";
}

TEST(Battle, KeepsItsRulesWhateverMeets) { watch(wildBattle); }
TEST(Battle, KeepsItsRulesBetweenOddSides) { watch(oddBattle); }
