/*
 * Runs the days of a simulated player and holds what his activities share. liveADay moves the
 * clock from visit to visit, logs in, and passes the Life itself to free functions, which act
 * through line and work on its public fields. Each round of growth starts with an empty wish list,
 * which has() and wish() fill and wishes() answers from. The stars decide, with the level, which
 * features isOpen lets him use. At the end of each visit the diary is brought up to date, and at
 * the end of the day the months are.
 */
#include "Life.h"
#include "base/clock.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace life {

constexpr int Hour = 3600, Day = 24 * Hour;
static const std::vector<double> visits{8.1, 12.1, 18.1, 21.1}, evening{21.1};

// The seed is set before he enters, so that anything drawn on the way in follows it too.
static Ref<server::Player> newcomer(server::World& world, int seed) {
    world.chance = uint64_t(seed);
    return world.enter(1, 1);
}

// Members are made in order and destroyed in reverse: the clock is held before the world exists
// and released only after it is gone.
struct Life::Realm {
    struct Clock {
        Clock() {
            constexpr int64_t FirstOfMarch2024 = 1'709'251'200;
            // Six in the morning of that day in the device's own zone, in milliseconds. The
            // constant is midnight in UTC, hence the zone is taken off.
            holdClock((FirstOfMarch2024 - deviceZone() + 6 * Hour) * 1000);
        }
        ~Clock() { releaseClock(); }
    } clock;
    server::World world;
};

Life::Life(Means means) : realm(std::make_unique<Realm>()), means(means), line(newcomer(realm->world, means.seed)) {
    constexpr int Man = 10002;
    line.login();
    line.ask(MSG_ID::WS_Common_SetFirst_Req, {{"AvatarId", Man}, {"RoleName", "刘玄德"}});
}

// realm stays empty here. The stars that he has already won come from the login's answer, which is
// why it has to be first.
Life::Life(Means means, Ref<server::Player> player) : means(means), line(std::move(player)) {
    line.login();
    for (Value chapter : line.known["ForceSection"])
        for (Value mode : chapter["ForceList"])
            for (Value level : mode["LevelList"]) stars[{level["LevelId"].num(), mode["LevelType"].num()}] = level["StarCount"].num();
}

// Realm is complete only in this file, and unique_ptr needs the whole type to delete it.
Life::~Life() = default;

// ---- A day

void Life::visit(double hour) {
    double now = std::fmod(double(deviceTime() + deviceZone()), Day);
    // Waits for the next time the hour comes round: from 21.1 to 8.1 it is 29160 - 75960 + 86400 =
    // 39600 seconds, 11 hours. A visit that ran past the next hour would thus lose a whole day.
    line.wait(std::fmod(hour * Hour - now + Day, Day));
    line.login();
}

static void grow(Life& life) {
    life.wishList.clear();
    growHeroes(life);
    growRealm(life);  // before the smith, who would take all his gold
    growEquipment(life);
    // power() reads the formation from line.known, which this answer renews after the growth.
    life.line.ask(MSG_ID::WS_SyncData_Formation_Req);
}

void Life::liveADay() {
    months.begin(++day);
    auto& hours = means.onceADay ? evening : visits;
    for (double hour : hours) {
        // With one visit a day both are true, so nothing is left out.
        bool first = hour == hours.front(), last = hour == hours.back();
        visit(hour);
        line.ask(MSG_ID::WS_ActivityAct_Tili_Req);
        if (first) recharge(*this);
        if (last) lookAround(*this);
        if (means.leads) leadLegion(*this);
        unhurried = last;
        grow(*this);
        unhurried = false;
        shop(*this);
        if (first || last) roamWorld(*this);
        // Starting from 0 makes it run at least once; it ends after a round without a new level.
        for (int before = 0; before < line.level();) {  // a new level brings stamina, and lets his heroes grow
            before = line.level();
            advanceCampaign(*this);
            spendStamina(*this);
            if (before < line.level()) grow(*this);
        }
        if (!means.onceADay) raidAbroad(*this);  // it takes an hour
        if (first) {
            playModes(*this);
            meetRivals(*this);
            serveLegion(*this);
        }
        if (last) joinActivities(*this);
        if (first || last) takeGifts(*this);
        if (last) sellTheUseless(*this);
        keepDiary();
    }
    closeDay();
}

// He is left out himself, so the value is that of the strongest other person, or 0 if the list has
// none.
void Life::closeDay() {
    double strongest = 0;
    for (Value entry : line.ask(MSG_ID::WS_Rank_Comm_Req, {{"RankType", ERankType::FV}})["RankList"])
        if (entry["PlayerBaseInfo"]["PlayerId"].num() != line.id()) strongest = std::max(strongest, entry["RankInfo"]["RankValue"].real());
    months.endDay(power(), strongest, line);
}

// ---- The diary

void Life::note(const std::string& what) {
    if (!firstDay(what)) diary.push_back({day, what});
}

// Days count from 1, which leaves 0 free for never.
int Life::firstDay(const std::string& what) const {
    auto event = std::ranges::find(diary, what, &Event::what);
    return event == diary.end() ? 0 : event->day;
}

void Life::keepDiary() {
    // Goes through all levels each time and lets note() drop the known ones, so a jump from 4 to 7
    // still records 5 and 6.
    for (int level = 1; level <= line.level(); level++) note(fmt::format("level {}", level));
    for (auto& feature : qoFunctionUnlockTable)
        if ((feature.requireLevel || feature.requireForce) && isOpen(feature.id)) note("opens: " + feature.name);
    for (auto& [report, tally] : line.battles) note("settled: " + std::string(nameOf(report)));
    noteGrowth(*this);
}

// ---- Where he stands

int Life::starsOf(int level, ELevelType mode) const {
    auto won = stars.find({level, mode});
    return won == stars.end() ? 0 : won->second;
}

bool Life::isOpen(EFuncType feature) const {
    auto& lock = qoFunctionUnlockTable[feature];
    ELevelType mode = feature == EFuncType::NightmareLevel ? ELevelType::Elite : ELevelType::Normal;
    return line.level() >= lock.requireLevel && (!lock.requireForce || starsOf(qoForceSetTable.getLastLevelId(lock.requireForce), mode));
}

// ---- Wishes

static bool isSame(const Award& one, const Award& other) { return one.type == other.type && (one.type < Type::Item || one.id == other.id); }

// Counts are totals to own, and wishes for the same thing add up: with 5 owned, two wishes for 10
// make one for 20. What he already has enough of is not listed.
void Life::wish(const Award& what) {
    if (line.count(what) >= what.count) return;
    auto known = std::ranges::find_if(wishList, [&](auto& other) { return isSame(other, what); });
    if (known == wishList.end()) wishList.push_back(what);
    else known->count += what.count;
}

// Counted afresh, since he may have got it after wishing.
bool Life::wishes(const Award& what) const {
    return std::ranges::any_of(wishList, [&](auto& wish) { return isSame(wish, what) && line.count(wish) < wish.count; });
}

// All prices are wished for before any is tested, so everything that is lacking gets on the list,
// not just the first.
bool Life::has(const std::vector<Award>& prices) {
    for (auto& price : prices) wish(price);
    return std::ranges::all_of(prices, [&](auto& price) { return line.count(price) >= price.count; });
}

// A price of 100 diamonds needs 600 in hand; other things need only cover their price.
bool Life::canSpare(const Award& price) const {
    constexpr int KeptDiamonds = 500;
    return line.count(price) >= price.count + (price.type == Type::Diamond ? KeptDiamonds : 0);
}

}
