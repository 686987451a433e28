// A new player's first days, played by messages and real battles without paying.
#include "tools/life/Life.h"
#include <gtest/gtest.h>

// Lets a player who pays nothing live two days, then asks the life's own records what he has
// reached: the first day of each milestone, battles won by mode, and things received. The checks
// only read, so the days must be lived before them.
TEST(Life, HisFirstDaysOpenTheModesAndBringTheFirstStepsOfGrowing) {
    life::Life life({.yuanAMonth = 0});
    life.liveADay();
    life.liveADay();
    for (auto* reached : {"level 30", "chapter 8", "elite chapter 5", "nightmare chapter 1"})
        EXPECT_TRUE(life.firstDay(reached)) << reached;
    // The names are std::string so that the ending can be joined on, as in "hero level: first
    // step".
    for (std::string way : {"hero level", "hero quality", "hero stars", "skills", "training", "piece level", "god level", "technology"})
        EXPECT_TRUE(life.firstDay(way + ": first step")) << way;
    using enum MSG_ID;
    // One victory in each mode is enough; defeats aren't counted here.
    for (MSG_ID mode : {WS_GameLevel_FightResult_Req, WS_Arena_FightResult_Req, WS_Trial_FightResult_Req, WS_Pata_FightResult_Req,
                        WS_Bgz_FightResult_Req, WS_WorldRes_FightResult_Req})
        EXPECT_GT(life.line.battles[mode].won, 0) << nameOf(mode);
    for (MSG_ID game : {WS_ActivityAct_WishTabRun_Req, WS_ActivityAct_CrazyAnswerGetAward_Req, WS_ActivityGm_CipherBox_Req,
                        WS_ActivityGm_LimitTimeAnswerSubmit_Req, WS_Treasure_Start_Req})
        EXPECT_TRUE(life.firstDay("played: " + std::string(nameOf(game)))) << nameOf(game);
    EXPECT_GT(life.line.count({ECommonAwardType::Bgz}), 0);
    EXPECT_GT(life.arenaRank, 1);
}
