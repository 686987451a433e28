/*
 * Checks the limits for minors on both sides of their boundaries, with an empty message from
 * playLimit or rechargeLimit meaning that the player may go on.
 */
#include "client/login/qoRealNameHelper.h"
#include <gtest/gtest.h>

TEST(RealName, GuardsTheYoung) {
    constexpr double midnight = 1'700'006'400 - 28800;  // there, not in UTC
    // The time is counted in seconds from local midnight: at 28800, 08:00, the twelve-year-old is
    // still refused, 28801 lets him in, and 79200, 22:00, shuts him out again.
    struct {
        int age, played;
        double time;
        bool may;
    } plays[] = {
        {7, 0, 43200, false}, {17, 5400, 79199, true}, {17, 5401, 79199, false}, {12, 0, 28800, false},
        {12, 0, 28801, true}, {12, 0, 0, false},       {12, 0, 79200, false},    {18, 90000, 0, true},
    };
    for (auto& p : plays)
        EXPECT_EQ((qoRealNameHelper{true, p.age, p.played, 0, midnight + p.time}.playLimit().empty()), p.may)
            << p.age << " " << p.played << " " << p.time;
    struct {
        int age, month, yuan;
        bool may;
    } pays[] = {
        {0, 0, 1, false},     {15, 199, 50, true},   {15, 199, 51, false}, {15, 200, 1, false},
        {16, 399, 100, true}, {16, 399, 101, false}, {17, 400, 1, false},  {18, 9999, 648, true},
    };
    for (auto& p : pays)
        EXPECT_EQ((qoRealNameHelper{true, p.age, 0, p.month, 0}.rechargeLimit(p.yuan).empty()), p.may)
            << p.age << " " << p.month << " " << p.yuan;
}
