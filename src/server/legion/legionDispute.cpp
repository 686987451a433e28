// The legions' disputes and the contest for the throne. Both last a week, from Saturday night to Saturday night: the three legions with
// the most prestige run for their server in the next. It is one race, in which a server runs for itself as soon as anybody plays there.
#include "legionDispute.h"
#include "base/Random.h"
#include "legionWar.h"
#include "rules/common/constants.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/areas.h"
#include "server/host/locks.h"
#include "server/host/weights.h"
#include "server/people/battles.h"
#include "server/people/contests.h"
#include "server/people/fights.h"
#include "server/people/foes.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <map>

// Keeps one contest record per server and week, in which disputes earn prestige for legions and
// pursuits earn miles for servers. A timer moves all servers played on through the same steps:
// book what the made-up members have earned, settle the winner, pay the players and begin anew
// with the legions that led in prestige. Player fights are opened by one request and credited by a
// second, which checks that they belong to the current contest. Rankings are computed from the
// records on demand, with invented figures for the first servers where nobody plays. The last
// winner is stored beside the contest, so it outlives it.
static constexpr FightMode disputeFight{.name = "LegionDispute", .versus = true};
static constexpr FightMode throneFight{"ForKing", EBattleType::ForKing};

using Type = ECommonAwardType;

constexpr int Week = 7 * Day, Recess = 10 * 60;        // Recess: between the end of one period and the next
// Thursday midnight plus this is Saturday, ten past ten in the evening, local time. The contest
// before it ends at ten.
constexpr int Opening = 2 * Day + 22 * Hour + Recess;  // of each week: the first day of 1970 was a Thursday
constexpr int Settling = 60, Ahead = 5;                // until clients ask who has won, and how far their clocks may be ahead
constexpr int TeamSize = 3, Qualifiers = 3;
constexpr int DisputesADay = 5, SecondsBetweenDisputes = 20, PursuitsADay = 5, MostBought = 5;
// Indexed by stars from 0 to 3, so even a fight without stars brings 4 miles.
constexpr int MilesByStars[] = {4, 12, 16, 20};
// the legions that run for each of the first servers while nobody plays there, and of how many miles in a hundred each boasts
constexpr const char* champions[][Qualifiers] = {
    {"白毦兵", "东州兵", "巴山营"},   {"西凉铁骑", "飞熊军", "湟中义从"}, {"先登死士", "大戟士", "强弩营"},
    {"锦帆游侠", "解烦兵", "丹阳兵"}, {"无当飞军", "青羌营", "板楯军"},   {"虎步军", "青州兵", "泰山军"}};
// They add up to 100. Of 1000 miles the three legions get 440, 320 and 240.
constexpr int championsShares[] = {44, 32, 24};
constexpr const char* championsElsewhere[] = {
    "藤甲兵", "西园军", "骁骑营", "屯骑营", "越骑营",   "长水营", "射声营",
    "虎贲军", "羽林军", "绕帐军", "武卫营", "车下虎士", "敢死军", "中坚营"};
// championOf relies on this: servers 1 to 6 use the first table, 7 is the first entry of the
// second, and each later one follows up to areaCount.
static_assert(std::size(champions) + std::size(championsElsewhere) == areaCount);
const char* server::championOf(int server) {
    constexpr int Runners = int(std::size(champions));
    return server <= Runners ? champions[server - 1][0] : championsElsewhere[server - 1 - Runners];
}

// ---- A week's contest

namespace {

// Wraps a record without copying it: writes through a Contest obtained from current() change the
// stored one. With empty data it stands for a server without a contest.
struct Contest {  // of one server
    // Week, Qualified, and what has been won so far: Prestige by legion, Miles by legion and runner, MilesTm by player. What its people
    // win is booked like that for each hour, up to Hours.
    Value data;
    int week() const { return data["Week"].num(); }
    // The inverse of thisWeek: week 0 starts on Saturday, 3 January 1970, at 22:10 local time.
    double start() const { return double(week()) * Week + Opening - serverZone(); }
    double end() const { return start() + Week - Recess; }
    bool isOpen() const { return serverTime() < end(); }
    // True 55 seconds after the end, so a client whose clock is five seconds fast and who asks
    // after its minute still finds the winner settled.
    bool isSettled() const { return serverTime() >= end() + Settling - Ahead; }
    // Counts full hours only and stops at the end. A contest is ten minutes short of 168 hours, so
    // the highest value is 167.
    int hours() const { return int((std::min(serverTime(), end()) - start()) / Hour); }

    // The seed depends only on who and week, so each call finds the same diligence and the result
    // grows steadily with the hours. Callers take the difference of two calls for a span, which
    // keeps rounding from adding up. With a diligence of 0.7, 1900 a day come to about 2660 in 48
    // hours.
    int earned(int who, int aDay, int hours) const {  // in its first hours, by somebody whom nobody plays
        Random chance(uint64_t(who) * 100003 + uint64_t(week()));
        double diligence = 0.4 + 0.006 * chance.RandomRange();
        return int(aDay * diligence * hours / 24);
    }

    void run(int legion, int runner, int miles) const {
        std::string key = std::to_string(legion);
        // The legion's record is made at its first run, since begin starts Miles empty.
        if (!data["Miles"][key]) data["Miles"].set(key, Value::record());
        grow(data["Miles"][key], std::to_string(runner), miles);
    }

    // Made-up people also have entries in Miles but aren't paid, so one runner who isn't such a
    // person decides it.
    bool owesPlayers() const {  // what they have run for in it
        for (auto [legion, runs] : data["Miles"].fields())
            for (auto [runner, miles] : runs.fields())
                if (!isPerson(std::stoi(std::string(runner)))) return true;
        return false;
    }

    int miles(int legion = 0) const {  // of its server, or of that legion. Whoever has left since has still run for it.
        int sum = 0;
        for (auto [id, runs] : data["Miles"].fields())
            if (!legion || std::stoi(std::string(id)) == legion)
                for (auto [runner, miles] : runs.fields()) sum += miles.num();
        return sum;
    }
};

// Changes at the start of a contest, not at the end of one: during the ten minutes between them
// it's still the old week.
int thisWeek() { return int((int64_t(serverTime()) + serverZone() - Opening) / Week); }

Contest current() { return {shared("LegionDispute")["Contest"]}; }

}

// Sorts from the highest down and writes each entry's place into it. Equal values still get
// different ranks.
static Value ranked(Value list, const char* by) {
    list.sort([by](const Value& a, const Value& b) { return a[by].num() > b[by].num(); });
    for (int i = 0; i < list.size(); i++) list[i].set("Rank", i + 1);
    return list;
}

static Value prestigeRanks(const Contest& contest) {
    Value list = Value::list();
    for (auto& legion : legions()) {
        Value entry = legion.info();
        entry.set("Prestige", contest.data["Prestige"][legion.id()].num());
        // Legions without prestige are left out, so fewer than three may qualify from this list.
        if (entry["Prestige"].flag()) list.add(entry);
    }
    return ranked(list, "Prestige");
}

static Value playerRanks(const Contest& contest, int onlyLegion = 0) {
    // Somebody who changed legions has miles under each of them. They are added up here, unless
    // onlyLegion limits the list to what was run for one.
    std::map<int, int> all;
    for (auto [legion, runs] : contest.data["Miles"].fields())
        if (!onlyLegion || legion == std::to_string(onlyLegion))
            for (auto [runner, miles] : runs.fields()) all[std::stoi(std::string(runner))] += miles.num();
    Value list = Value::list();
    for (auto [runner, miles] : all) {
        if (!miles) continue;
        Value entry = {{"PlayerBaseInfo", summaryOf(runner)}, {"Distance", miles}};
        if (Value time = contest.data["MilesTm"][runner]) entry.set("Tm", time);
        list.add(entry);
    }
    return ranked(list, "Distance");
}

// Starts with empty contests for the first servers, then puts real ones in their place, and adds
// later servers that are played. A server whose record is of another week isn't taken, so the
// steps of goOn must keep all servers in the same week while they are compared.
static std::map<int, Contest> runners(int week) {  // by server; none for one that is made up
    std::map<int, Contest> all;
    for (int server = 1; server <= int(std::size(champions)); server++) all[server] = {};
    for (int server : serversPlayed()) {
        OnServer there(server);
        if (Contest own{glance("LegionDispute")["Contest"]}; own.data && own.week() == week) all[server] = own;
    }
    return all;
}

// The server's number serves as the seed, and the hours come from the contest of whoever asks. So
// the figure rises each hour without being stored anywhere.
static int championsMiles(const Contest& contest, int server) { return contest.earned(server, 1900, contest.hours()); }

static Value raceEntry(int server, int miles) { return {{"ServerId", server}, {"ServerName", areaName(server)}, {"Distance", miles}}; }

static Value serverRanks(const Contest& contest) {
    Value list = Value::list();
    for (auto& [server, own] : runners(contest.week()))
        list.add(raceEntry(server, own.data ? own.miles() : championsMiles(contest, server)));
    return ranked(list, "Distance");
}

static Value legionRanks(const Contest& contest) {
    Value list = Value::list();
    // The home server is captured before the loop below, because OnServer changes what
    // currentServer returns while add is called.
    auto add = [&, home = currentServer()](int server, int miles, const Value& legion) {
        Value entry = raceEntry(server, miles);
        for (auto* field : {"LegionId", "LegionName", "IconId", "Level"}) entry.set(field, legion[field]);
        // Legion 7 of server 2 becomes 20007, so it can't be mistaken for the home server's own
        // legion 7.
        if (server != home) entry.set("LegionId", 10000 * server + legion["LegionId"].num());  // each server numbers its own
        list.add(entry);
    };
    for (auto& [server, own] : runners(contest.week())) {
        // Runs only where there is no contest record; the loop after it then finds no qualified
        // legions.
        for (int i = 0; i < Qualifiers && !own.data; i++)
            add(server, championsMiles(contest, server) * championsShares[i] / 100,
                {{"LegionId", i},
                 {"LegionName", champions[server - 1][i]},
                 {"IconId", 1000 + server + int(std::size(champions)) * i},
                 {"Level", 4 + server - i}});
        for (Value id : own.data["Qualified"]) {
            OnServer there(server);
            // The legion must be looked up while its own server is current. One that no longer
            // exists is left out, though its miles still count for the server.
            if (Legion legion = legionById(id.num())) add(server, own.miles(legion.id()), legion.info());
        }
    }
    return ranked(list, "Distance");
}

// Of another server's victory only the server is heard of.
static Value winnerOf(const Contest& contest) {
    Value server = serverRanks(contest)[0]["ServerId"], legion;
    // The list is ranked, so the first entry with this server is its best legion. Otherwise the
    // legion stays empty and is stored as id 0 without a name.
    if (server.num() == currentServer()) legion = legionRanks(contest).find("ServerId", server);
    return {{"ServerId", server}, {"LegionId", legion["LegionId"].num()}, {"LegionName", legion["LegionName"].text()}};
}

// ---- Its course

static void book() {  // Who is new in a legion waits as long as a player does before he runs for it.
    Contest contest = current();
    int from = contest.data["Hours"].num(), to = contest.data ? contest.hours() : 0;
    // Without a contest both are 0, so this also ends the call there. It makes a second call
    // within the same hour harmless.
    if (from >= to) return;
    size_t runners = 0;
    for (Value id : contest.data["Qualified"]) runners += peopleOf(legionById(id.num())).size();
    for (auto& legion : legions())
        for (int person : peopleOf(legion)) {
            double ready = memberOf(legion, person)["JoinTm"].real() + NewcomerSeconds;
            // The first full hour after the wait, kept within the span being booked. If the wait
            // ends 30.2 hours into the contest and hours 28 to 33 are booked, the person earns
            // from 31 on; if it ends after 33, nothing.
            int since = std::clamp(int(std::ceil((ready - contest.start()) / Hour)), from, to),
                runner = person + people * (currentServer() - 1);  // the same people live on each server
            auto won = [&](int aDay) { return contest.earned(runner, aDay, to) - contest.earned(runner, aDay, since); };
            constexpr int Prestige = 10, Miles = 2350;  // a day, at most. The miles are shared out, so no server wins by its number.
            grow(contest.data["Prestige"], std::to_string(legion.id()), won(Prestige));
            // With 47 runners each may make 2350 / 47 = 50 miles a day. The division is reached
            // only for a member of a qualified legion, who has been counted above, so runners
            // isn't 0 here.
            if (holds(contest.data["Qualified"], legion.id())) contest.run(legion.id(), person, won(Miles / int(runners)));
        }
    // Set last and to the same hour used above, so the next booking continues exactly where this
    // one stopped.
    contest.data.set("Hours", to);
}

// Settles a contest once. It reads the other servers' records of the same week, so they must be
// fully booked and not yet replaced. Unpaid marks that the prizes are still due.
static void conclude() {
    Contest contest = current();
    if (!contest.data || !contest.isSettled() || contest.data["Concluded"]) return;
    contest.data.set("Concluded", true);
    contest.data.set("Unpaid", true);
    shared("LegionDispute").set("Winner", winnerOf(contest));
}

// Runners are paid when the next contest begins, so that their last fights have counted.
static void payRunners(const Contest& contest) {
    static constexpr int diamonds[] = {2000, 1500, 1200, 1000, 900, 800, 700, 600, 500, 400, 200};
    // Only conclude sets this. A contest that a server entered too late is marked as concluded
    // without it and pays nothing.
    if (!contest.data["Unpaid"]) return;
    for (Value entry : playerRanks(contest)) {
        int id = entry["PlayerBaseInfo"]["PlayerId"].num(), rank = entry["Rank"].num(),
            prize = diamonds[std::min(rank, int(std::size(diamonds))) - 1];
        if (!isPerson(id))
            owe(id, "天子争夺战奖励", fmt::format("主公本期追击{}里，位列本服第{}名。", entry["Distance"].num(), rank),
                {{Type::Diamond, 0, prize}, {Type::PurpleDiamond, 0, prize / 10}});
    }
}

static void begin() {
    Contest last = current();
    if (last.data && last.week() == thisWeek()) return;
    // Must come before the new contest is stored, which replaces the miles that the prizes are
    // reckoned from.
    payRunners(last);
    Value qualified = Value::list();
    if (last.data)
        for (Value legion : prestigeRanks(last)) qualified.add(legion["LegionId"]);
    else
        for (auto& legion : legions()) qualified.add(legion.id());
    while (qualified.size() > Qualifiers) qualified.remove(Qualifiers);
    shared("LegionDispute")
        .set("Contest",
             {{"Week", thisWeek()},
              {"Qualified", qualified},
              {"Prestige", Value::record()},
              {"Miles", Value::record()},
              {"MilesTm", Value::record()}});
    if (current().isSettled()) current().data.set("Concluded", true);  // a server that comes so late can't win it
}

// All servers take each step together, so that each finds the others where they were at that moment.
static void goOn() {
    // The outer loop goes over the steps: every server is booked before any is concluded, and all
    // are concluded before any begins anew. The second booking covers the hours of the new contest
    // that have already passed.
    for (auto* step : {book, conclude, begin, book})
        for (int server : serversPlayed()) {
            OnServer there(server);
            step();
        }
}

static double nextTurn(Player&) {
    Contest contest{glance("LegionDispute")["Contest"]};
    if (!contest.data) return 0;
    // Normally the hour after the last one booked. After an absence it jumps to the latest full
    // hour: with 5 booked and 9 passed it gives hour 9, and book makes up for all in between at
    // once.
    double hour = contest.start() + std::max(contest.data["Hours"].num() + 1, contest.hours()) * Hour;
    if (hour < contest.end()) return hour;
    if (!contest.data["Concluded"]) return contest.end() + Settling - Ahead;
    int next = contest.week() + 1;
    // Weeks in which nothing happened are skipped. If players have miles in the old contest, the
    // turn stays at the start right after it, which is when they are to be paid.
    if (next < thisWeek() && !contest.owesPlayers()) next = thisWeek();
    // A contest with nothing but a week is enough to reckon its start.
    return Contest{{{"Week", next}}}.start();
}
static Due race(nextTurn, [](Player&) { goOn(); });

static Value period(int grace = 0) {  // the running one, or the next: from so many seconds after its end
    Contest contest{{{"Week", thisWeek()}}};
    // The disputes move on to the next period at once. The throne passes a minute's grace, so
    // clients still see the contest whose winner they are about to ask for.
    if (serverTime() >= contest.end() + grace) grow(contest.data, "Week");
    return {{"FightStartTm", contest.start()}, {"FightEndTm", contest.end()}};
}

static bool isNewcomer(const Legion& legion, const Player& player) {
    return serverTime() - memberOf(legion, player.id())["JoinTm"].real() < NewcomerSeconds;
}

// The conditions that both kinds of fight share, checked when one starts and not when its result
// comes in.
static Legion championed(Player& player, EFuncType func) {
    Legion legion = homeOf(player);
    requireOpen(player, func);
    if (!current().isOpen()) refuse(EErrorCode::NotOpen);
    if (isNewcomer(legion, player)) refuse(WarError::Newcomer);
    return legion;
}

// ---- The disputes

static Value disputeInfo(Player& player) {
    Value info = period(), own = player.today("LegionDispute");
    Legion legion = legionOf(player.id());
    bool mayFight = legion && hasOpened(player, EFuncType::LegionDispute) && !isNewcomer(legion, player);  // attacks light a red point
    // Here it's the number of attacks left; 0 for those who may not fight keeps the point dark.
    info.set("AttackNum", mayFight ? DisputesADay - own["Fights"].num() : 0);
    info.set("AttackNextTm", own["NextTm"].real());
    return info;
}
static Block disputeBlock("LegionDisputeBaseInfo", disputeInfo);

static Value disputeDetail(Player& player) {
    Legion legion = legionOf(player.id());
    Value own = prestigeRanks(current()).find("LegionId", legion.id());
    return {{"LegionDisputeBaseInfo", disputeInfo(player)},
            {"SelfLegionInfo", {{"LegionName", legion.name()}, {"Rank", own["Rank"].num()}, {"Prestige", own["Prestige"].num()}}}};
}
static Answer disputed(MSG_ID::WS_LegionDispute_GetDetail_Req, [](Player& player, const Value&) { return disputeDetail(player); });
static Watch watchedDispute({.fetch = MSG_ID::WS_LegionDispute_GetDetail_Req, .view = disputeDetail, .toldBy = {"WS_LegionDispute_"}});

// Members passed in come first and aren't drawn again. The result may be shorter than three, or
// empty if nobody has a line-up, which is how match rules out a rival.
static std::vector<int> teamOf(const Legion& legion, std::vector<int> team = {}) {  // filled up with members who have a line-up
    std::vector<int> bench = legion.members();
    std::erase_if(bench, [&](int member) { return std::ranges::count(team, member) || !heroesOf(member).size(); });
    while (team.size() < TeamSize && !bench.empty()) team.push_back(takeAny(bench));
    return team;
}

static Value teamBattle(Player& player, const std::vector<int>& own, const std::vector<int>& foes) {
    auto troops = [](const std::vector<int>& team) {
        std::vector<Value> waves;
        for (int member : team) waves.push_back(troopOf(member));
        return waves;
    };
    Value order = battle(player, troops(own), troops(foes));
    // Replaces the entry for the player alone with one for each member of the team, himself
    // included.
    order["SelfBaseInfo"].remove(0);
    for (int member : own) order["SelfBaseInfo"].add(summaryOf(member));
    for (int member : foes) order["EnemyBaseInfo"].add(summaryOf(member));
    return order;
}

static Answer match(MSG_ID::WS_LegionDispute_FightStart_Req, [](Player& player, const Value&) -> Value {
    Legion legion = championed(player, EFuncType::LegionDispute);
    Value own = player.today("LegionDispute");
    if (own["Fights"].num() >= DisputesADay) refuse(EErrorCode::NotEnoughCount);
    if (serverTime() < own["NextTm"].real()) refuse(WarError::CoolingDown);
    auto rivals = legions();
    std::erase_if(rivals, [&](auto& other) { return other.id() == legion.id() || teamOf(other).empty(); });
    if (rivals.empty()) refuse(WarError::NoOpponent);
    Legion rival = anyOf(rivals);
    auto team = teamOf(legion, {player.id()});
    Value order = teamBattle(player, team, teamOf(rival));
    // The legion is kept with the fight, so the prestige goes to the one he fought for even if he
    // has left it by the time of the result.
    disputeFight.open(player, order, {{"LegionId", legion.id()}});
    // Counted at the start, so a fight that is never finished still uses up one of the five.
    grow(own, "Fights");
    own.set("NextTm", std::floor(serverTime()) + SecondsBetweenDisputes);
    player.did("LegionDispute");
    return disputeFight.tellAgain(
        player,
        {{"BattleInfo", order}, {"LegionDisputeDetail", disputeDetail(player)}, {"EnemyLegionInfo", {{"LegionName", rival.name()}}}});
});

static Answer decided(MSG_ID::WS_LegionDispute_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value fight = disputeFight.close(player, ask);
    auto& row = qoFightResultAwardTable[fight["Stars"].num()];
    // A copy, because the donation is added to it and the table's own list must stay as it is.
    std::vector<Award> awards = row.awardList;
    awards.push_back({Type::Legion, 0, row.donate});
    player.gain(awards);
    creditDonation(player.id(), row.donate);
    Contest contest = current();
    // A fight from before the current contest's start still brings its awards, but no prestige:
    // the contest it belonged to has been replaced. A result that arrives between the end and the
    // next start does count.
    bool counts = fight["Tm"].real() >= contest.start();
    int prestige = counts ? row.prestige : 0;
    if (prestige) grow(contest.data["Prestige"], fight["LegionId"].text(), prestige);
    if (!counts) tellItCameLate(player, "诸侯纷争");
    return {{"LegionDisputeDetail", disputeDetail(player)},
            {"Prestige", prestige},
            {"Result", fight["Stars"]},
            {"AwardList", awardList(awards)}};
});

// ---- The throne

static int pursuitPrice(int bought) { return 50 * (bought + 1); }

static Value forKingInfo(Player& player) {
    Value info = period(Settling), own = player.today("ForKing");
    Legion legion = legionOf(player.id());
    int most = PursuitsADay + own["Bought"].num();
    // Unlike in the disputes, this is the number used. A newcomer is shown all of them as used, so
    // nothing seems left.
    info.set("AttackNum", legion && isNewcomer(legion, player) ? most : own["Fights"].num());  // what is left lights a red point
    info.set("AttackNumMax", most);
    info.set("BuyNum", own["Bought"].num());
    info.set("BuyMax", MostBought);
    // The price of the next one: 50 for the first, 250 for the fifth.
    info.set("BuyCost", pursuitPrice(own["Bought"].num()));
    return info;
}
static Block forKingBlock("CrossServerForKingBaseInfo", forKingInfo);

static Value forKingDetail(Player& player) {
    Contest contest = current();
    Value servers = serverRanks(contest), race = Value::record();
    int rank = servers.find("ServerId", currentServer())["Rank"].num();
    for (auto [name, place] : {std::pair("PreviousServer", rank - 1), {"SelfServer", rank}, {"BehindServer", rank + 1}})
        if (Value server = servers.find("Rank", place); server && rank) race.set(name, server);
    return {{"CrossServerForKingBaseInfo", forKingInfo(player)},
            {"JoinLegionList", contest.data["Qualified"]},
            {"CrossServerForKingMapInfo", race}};
}
static Answer raced(MSG_ID::WS_ForKing_GetDetail_Req, [](Player& player, const Value&) { return forKingDetail(player); });
static Watch watchedForKing({.fetch = MSG_ID::WS_ForKing_GetDetail_Req, .view = forKingDetail, .toldBy = {"WS_ForKing_"}});

static Legion qualified(Player& player) {
    Legion legion = championed(player, EFuncType::ForKing);
    if (!holds(current().data["Qualified"], legion.id())) refuse(WarError::NotQualified);
    return legion;
}

static Answer pursue(MSG_ID::WS_ForKing_FightStart_Req, [](Player& player, const Value&) -> Value {
    Legion legion = qualified(player);
    if (player.today("ForKing")["Fights"].num() >= forKingInfo(player)["AttackNumMax"].num()) refuse(EErrorCode::NotEnoughCount);
    int id = neighbourOf(player);
    Value opponent = strangerInfo(id);
    int rival = roll(1, int(std::size(champions)) - 1);
    // Leaves out the player's own server. On server 3, rolls of 1 and 2 stay, while 3 to 5 become
    // 4 to 6. Only the label is foreign: the opponent was picked before this.
    opponent.set("ServerId", rival < currentServer() ? rival : rival + 1);
    Value order = battle(player, {lineup(player, Presence::Away)}, {troopOf(id, Presence::Away)}, opponent);
    throneFight.open(player, order, {{"LegionId", legion.id()}});
    grow(player.today("ForKing"), "Fights");
    player.did("ForKing");
    return throneFight.tellAgain(player, {{"BattleInfo", order}, {"PlayerBaseInfo", opponent}});
});

static Answer advance(MSG_ID::WS_ForKing_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value fight = throneFight.close(player, ask);
    Contest contest = current();
    bool counts = fight["Tm"].real() >= contest.start();
    // Two stars bring 16 miles, a late result none, though the awards below are given either way.
    int stars = fight["Stars"].num(), miles = counts ? MilesByStars[stars] : 0;
    auto& awards = qoFightResultAwardTable[stars].awardList;
    player.gain(awards);
    if (counts) {
        // Credited to the legion stored at the start of the fight, which may no longer be his.
        contest.run(fight["LegionId"].num(), player.id(), miles);
        contest.data["MilesTm"].set(std::to_string(player.id()), std::floor(serverTime()));
    } else {
        tellItCameLate(player, "天子争夺战");
    }
    return {{"CrossServerForKingDetail", forKingDetail(player)}, {"Distance", miles}, {"Result", stars}, {"AwardList", awardList(awards)}};
});

static Unused pursuits("天子争夺战", [](Player& player) {
    Value today = player.today("ForKing");
    int bought = today["Bought"].num();
    // The second value is what is left today: with 2 bought and 6 fought, 5 + 2 - 6 = 1.
    return paidInVain(bought, PursuitsADay + bought - today["Fights"].num(), pursuitPrice);
});

static Answer buy(MSG_ID::WS_ForKing_BuyCombatNum_Req, [](Player& player, const Value&) -> Value {
    // Called for its refusals, so nobody can buy pursuits that he couldn't use now.
    qualified(player);
    if (player.today("ForKing")["Bought"].num() >= MostBought) refuse(EErrorCode::NotEnoughCount);
    // The price must be read before Bought grows. All five together cost 750.
    player.pay({Type::Diamond, 0, forKingInfo(player)["BuyCost"].num()});
    grow(player.today("ForKing"), "Bought");
    return {{"CrossServerForKingDetail", forKingDetail(player)}};
});

static Answer winner(MSG_ID::WS_ForKing_WinResult_Req, [](Player&, const Value&) -> Value {
    Value won = shared("LegionDispute")["Winner"];
    if (!won) return Value::list();                     // clients take any record for a winner, even one that only tells of money
    // After another server's victory the id is 0, and the stored name is used.
    Legion legion = legionById(won["LegionId"].num());  // it may bear another name by now
    return {
        {"ServerId", won["ServerId"]}, {"LegionId", won["LegionId"]}, {"LegionName", legion ? legion.name() : won["LegionName"].text()}};
});

static Answer ranks[] = {
    {MSG_ID::WS_LegionDispute_RankList_Req,
     [](Player&, const Value&) -> Value {
         return {{"RankList", prestigeRanks(current())}};
     }},
    {MSG_ID::WS_ForKing_ServerRankList_Req,
     [](Player&, const Value&) -> Value {
         return {{"RankList", serverRanks(current())}};
     }},
    {MSG_ID::WS_ForKing_LegionRankList_Req,
     [](Player&, const Value&) -> Value {
         return {{"RankList", legionRanks(current())}};
     }},
    {MSG_ID::WS_ForKing_PlayerRankList_Req,
     [](Player&, const Value&) -> Value {
         return {{"RankList", playerRanks(current())}};
     }},
    {MSG_ID::WS_ForKing_SelfLegionRankList_Req, [](Player& player, const Value&) -> Value {
         return {{"RankList", playerRanks(current(), homeOf(player).id())}};
     }}};

Favour server::favourOf(const Player& player) {
    Value won = shared("LegionDispute")["Winner"];
    // Without a winner this doesn't apply, and the last line gives OfServer.
    if (won && won["ServerId"].num() != currentServer()) return Favour::None;
    return won && won["LegionId"].num() == legionOf(player.id()).id() ? Favour::OfLegion : Favour::OfServer;
}

void server::crownLegionOf(const Player& player) {
    Legion legion = legionOf(player.id());
    // Has the same fields as winnerOf's record, since favourOf and the winner request read both
    // alike. The next contest to be concluded replaces it.
    shared("LegionDispute").set("Winner", {{"ServerId", currentServer()}, {"LegionId", legion.id()}, {"LegionName", legion.name()}});
}
