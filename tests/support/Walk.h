// A player who taps at random through all windows: a beginner, one at the top, or one between them.
//
//   Walk walk(player, seed);
//   walk.onTap = [](const Button& button) { ... };   // before the button acts
//   walk.go(250);
//   EXPECT_EQ(walk.game.front(), "Main") << walk.trail;
#pragma once
#include "Shaken.h"
#include <gtest/gtest.h>
#include <random>
#include <span>
#include <tuple>

struct Button;

struct LifeStage {
    const char* name;
    int level = 0, vip = 0;  // none: the fixture's own player
    bool rich, legion;
    int day;  // after the fixture's Wednesday, 3 June 2026
    double hour;
};
extern const std::span<const LifeStage> lifeStages;

// The parameters of a test: a life stage and a seed. GAME_LONG=1 gives all stages and several seeds, GAME_LONG=2, 3 and so on others.
using Walker = std::tuple<int, int>;
std::vector<Walker> walkers(int first, int every);
std::string nameOfWalker(const testing::TestParamInfo<Walker>& info);

std::string placeOf(const Node& node);  // the path of a control in its window, whatever the row: "tiers/*/claim"

class Walk {
public:
    Walk(const LifeStage& life, int seed);
    ~Walk();
    void go(int taps);
    int upTo(int n) { return int(chance() % unsigned(n + 1)); }

    std::mt19937 chance;
    Shaken game;
    Function<void(const Button&)> onTap;
    Function<void()> beforeTap, afterTap, beforeLeaving;  // this place for the next
    int fingers = 1;                                      // how many taps come at once
    std::string trail;                                    // the last that he has tapped

private:
    void setOut();
    void tapAnything();
    void tap(Point at);

    static inline Walk* current = nullptr;
    void (*click)(const Button&) = nullptr;
    std::vector<std::string> links;
    std::map<std::string, int> tried;
};
