// The world's time, whatever happens to the clock of the device.
#include "rules/common/constants.h"
#include "server/host/Guest.h"
#include "server/host/times.h"
#include "server/legion/legionWar.h"
#include "server/modes/expedition.h"
#include "server/people/contests.h"
#include "server/people/people.h"
#include "server/versus/cross.h"
#include "support/server.h"
#include <cstdlib>
#include <ctime>

using M = MSG_ID;

namespace {

// Checks the world's time against a device clock that jumps back, ahead or into another zone. The
// first test feeds WorldTime the looks of each course, where a look pairs the hour on the device
// with the hour the world must then have. The later ones play whole lives through Life: they move
// the clock, log in again and compare what the player has, what each morning brings, and which
// zone and day the server counts by. The clock must be set before a Life or a WorldTime is asked,
// since both go by it.
struct Look {
    double clock, world;  // hours since the world began
};
// The looks of a course are one history: a single WorldTime goes through them in order, so each
// expected hour depends on those before it.
struct Course {
    const char* name;
    std::vector<Look> looks;
};
constexpr double Year = 365 * 24;

// The world may wait but not go back, and it keeps the clock's hour of the day. In "a month ahead
// and some hours" the clock falls from 735 to 11. Thirty days on from 11 is 731, which is already
// past, so the world stays at 735. At 20 it is 740, again thirty days on, and not 735 + 9 = 744.
// In "behind for good" hour 24 - Year gives 48 instead of 34, a distance of 366 whole days.
const Course courses[] = {
    {"right", {{1, 1}, {30, 30}, {31, 31}}},
    {"an hour back", {{10, 10}, {9, 10}, {9.5, 10.5}, {12, 12}}},
    {"a day behind, and right again", {{10, 10}, {-14, 10}, {-13, 11}, {11, 11}, {35, 35}}},
    {"a year behind, and right again", {{10, 10}, {10 - Year, 10}, {11 - Year, 11}, {12, 12}}},
    {"a year behind in an old world", {{2 * Year, 2 * Year}, {Year, 2 * Year}, {Year + 1, 2 * Year + 1}, {2 * Year + 2, 2 * Year + 2}}},
    {"a day ahead, and right again", {{10, 10}, {34, 34}, {10.5, 34.5}, {34.5, 58.5}, {58, 82}, {110, 110}}},
    {"a year ahead, and right again", {{10, 10}, {10 + Year, 10 + Year}, {10.5, 10.5 + Year}, {34, 34 + Year}, {2 * Year, 2 * Year}}},
    {"a month ahead and some hours", {{10, 10}, {735, 735}, {11, 735}, {20, 740}, {34, 754}}},
    {"to and fro", {{10, 10}, {730, 730}, {10.5, 730.5}, {730, 730.5}, {11, 731}, {731, 731}}},
    {"behind for good", {{10, 10}, {-Year, 10}, {1 - Year, 11}, {24 - Year, 48}, {48 - Year, 72}}},
};

struct Time : testing::Test {
    Served::Clock clock;
    std::string home = Served::folder();

    // Hour counts seconds, while holdClock takes milliseconds. The cast cuts to whole seconds
    // first, just as the test does with the hours it expects.
    static void setClock(double hours) { holdClock(Start + int64_t(hours * Hour) * 1000); }
    static constexpr int64_t Start = 1'700'000'000'000;
};

// A player in a world of his own, which a later one of the same file goes on with.
struct Life {
    explicit Life(const std::string& file = "") : world(file) {
        world.chance = 1;
        player = world.enter(1001, 1);
        player->data["BaseInfo"].set("Level", 60);
        come();
    }
    void come(std::initializer_list<M> looks = {M::WS_Login_Game_Req}) {
        for (M look : looks) ask(look);
    }
    // The first frame that comes back is the answer; at(0) throws if there is none, which fails
    // the test.
    Value ask(M id, const Value& fields = Value::record()) { return Value::parse(player->hear(id, fields).at(0))["Msg"]["RetData"]; }
    int letters() { return player->data["LastMailId"].num(); }

    // Stands before player so that it is destroyed after him.
    World world;
    Ref<Player> player;
};

}

TEST_F(Time, NeverRunsBackwardsAndKeepsToTheMornings) {
    for (auto& course : courses) {
        holdClock(Start);
        WorldTime time({});
        Value kept = Value::record();
        for (auto [clock, world] : course.looks) {
            setClock(clock);
            EXPECT_EQ(time.now() - Start / 1000, int64_t(world * Hour)) << course.name << " at " << clock;
            time.keepIn(kept);
            // A second WorldTime made from the record alone must agree at each look, so the server
            // may be restarted at any point of a course.
            EXPECT_EQ(WorldTime(kept).now(), time.now()) << course.name << ", started anew";
        }
    }
    setClock(0);  // an earlier version, which kept no time, has once lived with a clock that was ahead
    int lastDay = WorldTime({}).dayOf(Start / 1000) + 30;
    // With no time kept, the last day lived through is the lower bound: the clock is back at the
    // start, yet the world is thirty days on at the same hour.
    EXPECT_EQ(WorldTime({}, lastDay).now(), Start / 1000 + 30 * Day);
}

TEST_F(Time, AClockThatIsBehindChangesNothing) {
    Life life;
    life.player = life.world.enter(guest().account, 1);  // who has something of everything
    auto come = [&] {
        life.come({M::WS_Login_Game_Req, M::WS_Login_GameComplete_Req, M::WS_Shop_GetShopItems_Req, M::WS_KingRoad_GetBaseInfo_Req,
                   M::WS_CrossServer_GetData_Req, M::WS_World_GetInfo_Req, M::WS_WorldBoss_GetInfo_Req, M::WS_GuideBook_GetData_Req});
    };
    come();
    // Goes through text to get a copy of its own; a plain Value would change along with the
    // player's data and the comparison could not fail.
    Value before = Value::parse(life.player->data.json());
    for (double hours : {-24.0, -Year}) {
        for (double clock : {hours, 0.0}) {
            setClock(clock);
            come();
        }
        for (auto [name, block] : life.player->data.fields()) EXPECT_EQ(block.json(), before[name].json()) << name << " after " << hours;
    }
}

// What each of the following mornings brings is the same as if the clock had always been right.
TEST_F(Time, AClockThatWasAheadEndsThingsOnceAndEachDayGoesOn) {
    constexpr int Days = 4;
    auto live = [&](double hoursAhead) {
        setClock(0);
        Life life;
        enterArena(*life.player, 20);
        walkKingRoad(*life.player, 22);
        serveInWar(*life.player, 12);
        for (double clock : {hoursAhead, 0.1}) {
            setClock(clock);
            life.come();
        }
        // Repeats the jump ahead and back once the first one has ended what was due. The count of
        // letters is taken once before the loop, so both looks are held against it.
        for (int ended = life.letters(); double clock : {hoursAhead, 0.2}) {  // that pays and closes nothing a second time
            if (hoursAhead < 48) break;                                       // when it may as well be the next day
            setClock(clock);
            life.come();
            EXPECT_EQ(life.letters(), ended) << hoursAhead;
        }
        std::map<std::string, int> brought;
        for (int day = 1; day <= Days; day++) {
            auto stocked = [&] { return life.player->data["Shop1"]["Stocked"].real(); };
            double goods = stocked(), war = warCalendar().data["ApplyStartTm"].real();
            int letters = life.letters(), played = daysPlayed();
            setClock(24 * day);
            life.come({M::WS_Login_Game_Req, M::WS_Shop_GetShopItems_Req});
            // Adds one for a morning that brought something new. The entry is made even when it
            // adds nothing, so a thing that never comes is found as 0 against Days.
            brought["new goods"] += stocked() > goods;
            brought["another war"] += warCalendar().data["ApplyStartTm"].real() > war;
            brought["free draw"] += life.ask(M::WS_Bar_Draw_Req, {{"DrawType", EBarDrawType::NormalSingle}}).isRecord();
            brought["arena award"] += life.letters() > letters;
            brought["growth of the people"] += daysPlayed() - played;
        }
        return brought;
    };
    // Zero hours ahead is the life with a right clock; the others must reach the same count.
    for (double hours : {0.0, 24.0, Year, 30 * 24 + 7.0})
        for (auto& [name, count] : live(hours)) EXPECT_EQ(count, Days) << name << ", " << hours << " hours ahead";
}

TEST_F(Time, KeepsItsZoneOverSummerTimeAndJourneys) {
    constexpr int Levels = 22, Days = 3;
    constexpr struct {
        const char *at, *then;
        // Each start is at noon UTC, close enough that the change falls within the three days that
        // follow. 1'804'939'200 is 20890.5 days, the day before New York's change, so the first
        // look already lies behind it; in Santiago only the third does.
        int64_t from;
    } places[] = {{"EST5EDT,M3.2.0,M11.1.0", nullptr, 1'804'939'200},           // March 2027 in New York
                  {"EST5EDT,M3.2.0,M11.1.0", nullptr, 1'825'502'400},           // and November,
                  {"<-04>4<-03>,M9.1.6/24,M4.1.6/24", nullptr, 1'806'580'800},  // April in Santiago
                  {"CST-8", "JST-9", 1'804'939'200}};                           // from Shanghai to Tokyo
    for (auto& place : places) {
        auto be = [](const char* zone) {
            // The C library may hold on to the old zone until tzset is called.
            setenv("TZ", zone, 1);
            tzset();
        };
        be(place.at);
        holdClock(place.from * 1000);
        std::string file = home + std::to_string(&place - places) + ".db";
        int zone = 0, day = 0;
        {
            // The braces end this life before another opens the same file.
            Life life(file);
            walkKingRoad(*life.player, Levels);
            zone = serverZone();
            day = serverDay();
            Value road = life.player->data["KingRoad"];
            road.set("Start", road["Start"].real() + Hour);  // as an earlier version may have kept it
        }
        if (place.then) be(place.then);
        for (int days = 1; days <= Days; days++) {
            holdClock((place.from + days * Day) * 1000);
            Life life(file);
            EXPECT_EQ(serverZone(), zone);
            EXPECT_EQ(serverDay(), day + days);
            // One level more than was walked, on each of the days: neither the shifted hour nor
            // the shifted Start may lose or add one.
            EXPECT_EQ(life.ask(M::WS_KingRoad_GetBaseInfo_Req)["KingRoadAwardInfo"]["KingLevel"].num(), Levels + 1) << place.at << days;
        }
        be("UTC0");
    }
    // Leaves the tests that follow in the same process without a zone of this one.
    unsetenv("TZ");
    tzset();
}
