// A player's village: its population and what that earns him, the maze that he designs around it, and how that fares against
// the raiders who come while he is away. His own raids are in mazeRaid.cpp.
#include "base/lists.h"
#include "mazes.h"
#include "rules/common/Cells.h"
#include "rules/maze/qoMazeEventTable.h"
#include "rules/maze/qoMazeTables.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/Trait.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/host/times.h"
#include "server/people/duels.h"
#include "server/people/others.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <functional>
#include <limits>
#include <random>

using Type = EMazeEventType;
// FirstPopulation is both where a village starts and the floor that addPopulation() keeps.
// MostSteps bounds only what buySteps() sells, so even the largest purchase, 999,999 * 1000 =
// 999,999,000 food, fits an int of 32 bits.
constexpr int FirstPopulation = 5000, FirstSteps = 200, MostSteps = 999999, StepCost = 1000;
constexpr int DailyCombats = 6, CombatsForSale = 5, CombatCost = 50, ToolDraws = 5, ToolDrawCost = 50, Doublings = 3, DoublingCost = 20;
// RaidInterval is in seconds. Six of them make the 12 hours that peopleCome() looks back at most.
constexpr int RaidInterval = 2 * 3600, MostRaids = 6, LogLength = 30, RankLength = 50;

namespace {
struct ScoreAward {
    int score = 0;
    std::vector<Award> awards;
};
}
static ListTable<ScoreAward> scoreAwards("config/maze/bestScoreAward", [](Cells& c, ScoreAward& r) { c >> r.score >> r.awards; });

// The list is put into the record before it is handed out, so what a caller adds to it, as
// takeOnce() does, is kept there.
static Value listIn(Value of, std::string_view field) {
    if (!of[field]) of.set(field, Value::list());
    return of[field];
}

// ---- His records

Value server::villageOf(Player& player) {
    // The first values are set only while there is no Score. Later none can be lost that way,
    // because addPopulation() never lets it fall below FirstPopulation.
    requireOpen(player, EFuncType::Maze);
    Value village = player.own("Maze");
    if (!village["Score"]) {
        village.set("Score", FirstPopulation);
        village.set("BestScore", FirstPopulation);
        village.set("StepNum", FirstSteps);
    }
    return village;
}

// Awards are taken strictly in turn: a player who has taken two looks for number 3. The result is
// null once the table has no more, so callers have to ask.
static const ScoreAward* nextScoreAward(const Value& village) { return scoreAwards.find(village["ScoreAwards"].num() + 1); }
// With 2 bought and 7 fought today, 6 + 2 - 7 = 1 is left.
static int combatsLeft(Player& player) {
    return DailyCombats + player.today("Maze")["Bought"].num() - player.today("Maze")["Combats"].num();
}

Value server::mazeBaseInfo(Player& player) {
    Value village = villageOf(player), today = player.today("Maze");
    // payTry() in mazeRaid.cpp reads the Num, Limit and Cost of RandTool and RandDouble back from
    // this record by their names, so they have to keep their common beginnings.
    Value info = {
        {"Score", village["Score"]},
        {"BestScore", village["BestScore"]},
        {"StarNum", today["Stars"].num()},
        {"StarGotList", listIn(today, "StarGotList")},
        {"StepNum", village["StepNum"]},
        {"BuyStepCost", StepCost},
        {"GongPinState", today["Tribute"].num()},
        {"AchievementShop", listIn(village, "Goods")},
        {"CombatNum", combatsLeft(player)},
        {"BuyCombatNum", today["Bought"].num()},
        {"BuyCombatLimit", CombatsForSale},
        {"BuyCombatCost", CombatCost},
        {"RandToolNum", today["Draws"].num()},
        {"RandToolLimit", ToolDraws},
        {"RandToolCost", ToolDrawCost},
        {"RandDoubleNum", village["Raid"]["Doublings"].num()},
        {"RandDoubleLimit", Doublings},
        {"RandDoubleCost", DoublingCost}};
    // State becomes 1 as soon as the best population reaches the award. When all have been taken,
    // the field is left out.
    if (auto* next = nextScoreAward(village))
        info.set("BestScoreAward", {{"State", int(village["BestScore"].num() >= next->score)},
                                    {"AwardScore", next->score},
                                    {"AwardList", awardList(next->awards)}});
    return info;
}

static Value mapInfo(Player& player) {
    Value village = villageOf(player);
    return {{"DesignStep", village["Map"] ? int(EMazeDesignStep::Release) : 0},
            {"SelfMazeMap", village["Map"] ? village["Map"] : Value::list()},
            {"BeCombatCount", village["BeCombatCount"].num()},
            {"BePassCount", village["BePassCount"].num()}};
}

Value server::mazeRecords(Player& player) {
    Value all = {
        {"MazeSelfBaseInfo", mazeBaseInfo(player)}, {"MazeSelfMapInfo", mapInfo(player)}, {"MazeChallengeInfo", mazeChallengeInfo(player)}};
    // The report on his defence and the result of a raid are told only while they exist: the first
    // until booty() has paid it out, the second until the won raid is left or its time is over.
    if (Value report = villageOf(player)["Defence"]) all.set("MazeDefendInfo", report);
    if (Value result = mazeResultInfo(player)) all.set("MazeResultInfo", result);
    return all;
}

// The count may be negative. At 5003 people, a loss of 5 ends at 5000, so whoever wants to tell
// the loss must compare before and after, as sufferRaid() does. BestScore follows upwards only,
// and budgets, goods and awards hang on it.
void server::addPopulation(Player& player, int count) {
    Value village = villageOf(player);
    village.set("Score", std::max(village["Score"].num() + count, FirstPopulation));
    village.set("BestScore", std::max(village["Score"].num(), village["BestScore"].num()));
}

// Entries lie oldest first. Each call adds just one, so taking away one is enough to keep the log
// at LogLength.
void server::addToMazeLog(Player& player, const std::string& text) {
    Value log = listIn(villageOf(player), "Log");
    log.add({{"LogTm", int64_t(serverTime())}, {"Log", text}});
    if (log.size() > LogLength) log.remove(0);
}

// It refuses before anything is counted, so Combats can't pass what the day allows. Raids and
// sweeps both come through here.
void server::spendMazeCombat(Player& player) {
    if (combatsLeft(player) < 1) refuse(EErrorCode::NotEnoughCount);
    grow(player.today("Maze"), "Combats");
    player.did("Maze");
}

// The check before the subtraction keeps StepNum from falling below zero.
void server::spendMazeSteps(Player& player, int count) {
    Value village = villageOf(player);
    if (village["StepNum"].num() < count) refuse(NotEnoughSteps);
    grow(village, "StepNum", -count);
}

// ---- Villages of others

static Trait population("MazeScore", [](const Player& player) { return player.data["Maze"]["Score"]; });
static Trait released("MazeReleased", [](const Player& player) -> Value { return int(player.data["Maze"]["Map"].size() > 0); });

int server::populationOf(int id) {
    constexpr int Daily = 300;  // between what daily raids bring a player in haste and one who lets nothing lie
    // Those whom nobody plays have no record, so theirs is reckoned from the id and their
    // experience. The last part sets people of like experience apart by 0 to 8 * 35 = 280.
    return isPerson(id) ? FirstPopulation + int(Daily * experienceOf(id)) + id % 9 * 35 : population.of(id).num();
}

// A village is open when its maze is released and its owner has some strength to defend it with.
// The player who asks may be among them, so matchDefender() takes him out.
std::vector<int> server::openVillages() {
    std::vector<int> open = allPlayers();
    std::erase_if(open, [](int id) { return !released.of(id).num() || summaryOf(id)["FV"].num() <= 0; });
    return open;
}

// ---- Raiders

void server::receiveRaider(int village, Player& raider, double until) {
    constexpr int All = std::numeric_limits<int>::max();  // he is told of each when he comes, however many there were
    // The name is kept with the raid, since playersCome() writes it into the log when the raid is
    // settled. EndTm is the end of the raider's own raid, the moment from which endOf() reckons.
    keepNewest(villageOf(*playerOf(village)), "Raiders",
               {{"Id", raider.id()}, {"Name", raider.data["BaseInfo"]["RoleName"]}, {"EndTm", until}}, All);
}

// Setting Won brings the end of the raid forward to this moment, so playersCome() needn't wait for
// EndTm. If the raid is no longer in the list, nothing happens.
void server::yieldToRaider(int village, Player& raider) {
    if (Value raid = villageOf(*playerOf(village))["Raiders"].find("Id", raider.id())) raid.set("Won", serverTime());  // the newest
}

// exit() is followed unchecked, so the maze must have one. submit() accepts no design without
// exactly one, and growMaze() puts it in itself.
static int wayToExit(const MazeGrid& maze) { return maze.distances()[maze.exit()->at]; }

static void sufferRaid(Player& player, const std::string& raider, bool held) {
    Value village = villageOf(player);
    // A maze that held earns more the longer its way is: 25 steps give 10 + 25 / 2 = 22 bundles,
    // while a lost one gives 2 whatever its shape.
    int supplies = held ? 10 + wayToExit(MazeGrid(village["Map"])) / 2 : 2;
    // Defence gathers all raids since he last collected. booty() pays its AwardStepNum and removes
    // it, whereas the counts in the village itself go on for good.
    if (!village["Defence"]) village.set("Defence", Value::record());
    grow(village["Defence"], "BeCombatCount");
    grow(village["Defence"], "AwardStepNum", supplies);
    grow(village, "BeCombatCount");
    grow(village, "BePassCount", !held);
    // The loss is measured, not assumed to be 5, because the floor may soften it: 5003 people lose
    // 3, and at 5000 nobody is lost and the log leaves the number out.
    int people = village["Score"].num();
    if (!held) addPopulation(player, -5);
    int lost = people - village["Score"].num();
    std::string end = held ? "来犯，被守军击退" : "攻破了您的古村" + (lost ? fmt::format("，掳走{}人", lost) : "");
    addToMazeLog(player, fmt::format("[color=0xC8402C]{}[/color]{}，留下辎重{}捆。", raider, end, supplies));
}

// A long way to the exit tires those whom nobody plays, traps weaken them, and then they meet his guards.
static void sufferPerson(Player& player) {
    MazeGrid maze(villageOf(player)["Map"]);
    int raider = firstPerson + roll(0, people - 1);
    // The lower bound of 1 keeps the ratio above zero, without which the logarithm below would
    // have no finite value for a player without a formation.
    double guards = std::max(player.show("Formation")["FV"].real(), 1.0) / personInfo(raider)["FV"].real();
    // The chance to hold, in thousandths. A way of 30 in a maze of 100 cells gives 250 + 150,
    // traps worth 2 add 120, and guards twice as strong as the raider add 200, together 720.
    // Guards half as strong would take 200 away instead. The bounds leave either side at least one
    // chance in ten.
    double chance = 250 + 500.0 * wayToExit(maze) / maze.size() + 60 * maze.trapCost() + 200 * std::log2(guards);
    sufferRaid(player, personName(raider), luck(int(std::clamp(chance, 100.0, 900.0))));
}

// None comes while the maze is closed to him, as it may be again when a new version opens it later.
bool server::isInReach(Player& player) { return player.data["Maze"]["Map"] && hasOpened(player, EFuncType::Maze); }

// The first function tells when the next raid is due, the second carries it out. Only the last 12
// hours count: if RaidedTm is a day old, the next is due at 12 hours ago plus 2, that is 10 hours
// ago.
static Due peopleCome(
    [](Player& player) {
        // Read from the data directly, since villageOf() would found a village for a player who
        // has none.
        Value village = player.data["Maze"];
        if (!isInReach(player)) return Never;
        return std::max(village["RaidedTm"].real(), serverTime() - MostRaids * RaidInterval) + RaidInterval;
    },
    [](Player& player) {
        villageOf(player).set("RaidedTm", serverTime());
        sufferPerson(player);
    });

// Others walk his maze themselves. A raid of theirs has failed when its time is over, and that of a fight which began in it.
static double endOf(const Value& raid) {
    // Zero lies before any present moment, so such a raid is due at once.
    if (raid["Won"].num() == 1) return 0;  // older worlds didn't keep the moment
    // Without a victory the wait goes beyond EndTm, because the result of a fight begun in time is
    // still accepted afterwards and may yet turn the raid into a victory.
    return raid["Won"] ? raid["Won"].real() : raid["EndTm"].real() + LongestFight;
}

static Due playersCome(
    [](Player& player) {
        // With no raider in the list this stays Never. Otherwise the earliest end decides, and the
        // second function leaves those that aren't over yet for another time.
        double next = Never;
        if (!isInReach(player)) return next;
        for (Value raid : player.data["Maze"]["Raiders"]) next = std::min(next, endOf(raid));
        return next;
    },
    [](Player& player) {
        Value raids = villageOf(player)["Raiders"];
        // Backwards, because remove() moves up the entries behind the one removed, and those have
        // been seen by then.
        for (int i = raids.size(); i-- > 0;) {
            Value raid = raids[i];
            if (!isNow(endOf(raid))) continue;
            sufferRaid(player, raid["Name"].text(), !raid["Won"]);
            raids.remove(i);
        }
    });

static Answer data(MSG_ID::WS_Maze_GetData_Req, [](Player& player, const Value&) { return mazeRecords(player); });
static Answer ownBase(MSG_ID::WS_Maze_GetSelfBaseInfo_Req, [](Player& player, const Value&) { return mazeBaseInfo(player); });
static Answer ownMap(MSG_ID::WS_Maze_GetSelfMapInfo_Req, [](Player& player, const Value&) { return mapInfo(player); });
// Looking must not found a village, as mazeBaseInfo() and the other views would through
// villageOf(). Whoever has none gets an empty value.
template <Value (*view)(Player&)> static Value onceFounded(Player& player) { return player.data["Maze"] ? view(player) : Value(); }
// Whoever has a village hears of it at once, so that the city can tell him what waits there.
static Watch watchedBase(
    {.fetch = MSG_ID::WS_Maze_GetSelfBaseInfo_Req, .view = onceFounded<mazeBaseInfo>, .toldBy = {"WS_Maze_"}, .pace = Watch::FromArrival});
static Watch watchedMap({.fetch = MSG_ID::WS_Maze_GetSelfMapInfo_Req, .view = onceFounded<mapInfo>, .toldBy = {"WS_Maze_"}});
static Watch watchedRaid({.fetch = MSG_ID::WS_Maze_GetChallengeInfo_Req, .view = onceFounded<mazeChallengeInfo>, .toldBy = {"WS_Maze_"}});

// The supplies go to his steps, without regard to MostSteps. Removing the report is what makes a
// second request refuse.
static Answer booty(MSG_ID::WS_Maze_GetDefendAward_Req, [](Player& player, const Value&) -> Value {
    Value village = villageOf(player);
    if (!village["Defence"]) refuse(EErrorCode::AwardAlreadyGain);
    grow(village, "StepNum", village["Defence"]["AwardStepNum"].num());
    village.remove("Defence");
    return mazeRecords(player);
});

static Answer logged(MSG_ID::WS_Maze_GetLogData_Req, [](Player& player, const Value&) -> Value {
    Value log = villageOf(player)["Log"], newestFirst = Value::list();
    for (int i = log.size(); i-- > 0;) newestFirst.add(log[i]);
    return {{"LogList", newestFirst}};
});

static Answer ranked(MSG_ID::WS_Maze_GetRankList_Req, [](Player& player, const Value&) -> Value {
    // He comes first in the list and from his own record. As the sort is stable, he then stands
    // before others with the same population.
    std::vector<std::pair<int, int>> all{{villageOf(player)["Score"].num(), player.id()}};
    for (int other : allPlayers())
        if (Value score = population.of(other); score && other != player.id()) all.emplace_back(score.num(), other);
    for (int id = firstPerson; id < firstPerson + people; id++) all.emplace_back(populationOf(id), id);
    std::ranges::stable_sort(all, std::greater(), &std::pair<int, int>::first);
    // Only the first 50 are told, so he may be missing from his own list.
    all.resize(std::min(all.size(), size_t(RankLength)));
    Value ranks = Value::list();
    for (auto [score, id] : all)
        ranks.add({{"Rank", ranks.size() + 1},
                   {"Score", score},
                   {"PlayerBaseInfo", id == player.id() ? player.data["BaseInfo"] : summaryOf(id)}});
    return {{"RankList", ranks}};
});

// ---- Designs

MazeSpot server::besideMaze(const MazeGrid& maze, bool far) {
    auto steps = maze.distances();
    // Pairs are compared by their first part first: a spot with a single road at 12 steps beats
    // one between two roads at 20. An exit isn't counted as a road, so the second way out isn't
    // confused by the first. The negative way turns the farthest into the nearest.
    auto merit = [&](MazeSpot at) {  // first of all, one road alone leads to it
        int roads = 0, way = 0;
        for (MazeSpot step : mazeXY_Add)
            if (auto* cell = maze.find(at + step); cell && cell->type != Type::Exit) {
                roads++;
                way = steps[cell->at];
            }
        return std::pair(roads == 1, far ? way : -way);
    };
    // The frontier must not be empty, as std::ranges::max needs at least one element. A maze with
    // its entry and room around it is enough.
    return std::ranges::max(maze.frontier(), {}, merit);
}

// Mostly the newest road goes on; none touches another, so that there are dead ends and no squares.
MazeGrid server::growMaze(int roads, unsigned seed) {
    // The same seed and number of roads give the same maze, which mazeOf() relies on for the
    // villages of people. Any change to the number or order of the draws below changes all those
    // mazes.
    std::mt19937 dice(seed);
    MazeGrid maze;
    maze.put({mazeEntry, Type::Entry});
    std::vector<MazeSpot> ends{mazeEntry};
    // The last of the ends is where the maze grows on. It stops with the roads asked for, or with
    // fewer when no end has room left.
    for (size_t way = 0; maze.roads() < roads && !ends.empty();) {
        // In 16 of 100 turns an older end is brought to the back, and a branch begins there.
        if (dice() % 100 < 16) std::swap(ends[dice() % ends.size()], ends.back());
        if (dice() % 100 < 70 && maze.roads()) way = dice() % 4;  // the first one leads up
        // The only neighbour allowed is the road that it comes from. A second one would close a
        // loop.
        auto fits = [&](size_t turn) {
            MazeSpot next = ends.back() + mazeXY_Add[turn % 4];
            return next.inside() && !maze.find(next) && maze.neighbours(next) == 1;
        };
        size_t turns = 0;
        while (turns < 4 && !fits(way + turns)) turns++;
        // All four directions are blocked. Since roads are only ever added, that can't change, and
        // the end may be dropped for good.
        if (turns == 4) {
            ends.pop_back();
            continue;
        }
        // With way 3 and two turns, (3 + 2) % 4 = 1 is taken, and it stays the preferred direction
        // for the next road.
        way = (way + turns) % 4;
        ends.push_back(ends.back() + mazeXY_Add[way]);
        maze.put({ends.back()});
    }
    maze.put({besideMaze(maze, true), Type::Exit});
    return maze;
}

// The best population decides, so people carried off by raiders don't shrink what he may build.
static const qoMazeMapEventRecord& budgetOf(Player& player) { return qoMazeMapEventTable.getRecord(villageOf(player)["BestScore"].num()); }

// This is only a proposal. Nothing is kept until he sends a design to submit().
static Answer suggest(MSG_ID::WS_Maze_RandMaze_Req, [](Player& player, const Value&) -> Value {
    return {{"MazeMap", growMaze(budgetOf(player).grid, unsigned(roll(1, 999999999))).list()}};
});

static MazeGridInfo designed(const Value& fields, int bestScore) {
    MazeGridInfo cell{{fields[0].num(), fields[1].num()}, fields[2].num()};
    // The entry stands at mazeEntry and nowhere else: either both sides are true or neither is.
    if (!cell.at.inside() || (cell.type == Type::Entry) != (cell.at == mazeEntry)) refuse(EErrorCode::InvalidId);
    if (!cell.hasEvent()) return cell;
    auto* trap = qoMazeEventTable.find(cell.id = fields[3].num());
    // A player may lay traps only. Boxes, tools and fights are strewn by the raid itself.
    if (cell.type != Type::Debuff || !trap || trap->buffType != Type::Debuff) refuse(EErrorCode::InvalidId);
    if (trap->unlock > bestScore) refuse(EErrorCode::ConditionNotMet);
    return cell;
}

static void release(Player& player, const MazeGrid& maze) {
    Value village = villageOf(player);
    // Only the first release starts the clock. Without it RaidedTm would count as long past and a
    // raid would be due at once, and if each release did it, a new design would put off the next
    // raid.
    if (!village["Map"]) village.set("RaidedTm", serverTime());
    village.set("Map", maze.list());
}

static Answer submit(MSG_ID::WS_Maze_MapDesignSubmit_Req, [](Player& player, const Value& ask) -> Value {
    auto& budget = budgetOf(player);
    MazeGrid maze;
    for (Value fields : ask["GridList"]) {
        MazeGridInfo cell = designed(fields, villageOf(player)["BestScore"].num());
        if (cell.hasEvent()) maze.lay(cell.id, cell.at);
        else maze.put(cell);
    }
    // Raids measure the way from the entry to the exit, so a maze needs both, one exit only, and
    // no part cut off. Nothing is stored before all the checks have passed.
    bool whole = maze.find(mazeEntry) && maze.count(Type::Exit) == 1 && maze.isLinked();
    if (!whole || maze.roads() > budget.grid || maze.trapCost() > budget.debuff) refuse(EErrorCode::ConditionNotMet);
    release(player, maze);
    player.did("MazeDesign");
    return mapInfo(player);
});

// ---- What he buys and is given

static Value dealt(Player& player) { return {{"MazeSelfBaseInfo", mazeBaseInfo(player)}}; }

static void takeOnce(Value taken, int id) {
    if (holds(taken, id)) refuse(EErrorCode::AwardAlreadyGain);
    taken.add(id);
}

static Answer buyCombat(MSG_ID::WS_Maze_BuyCombatNum_Req, [](Player& player, const Value&) -> Value {
    Value today = player.today("Maze");
    if (today["Bought"].num() >= CombatsForSale) refuse(EErrorCode::NotEnoughCount);
    player.pay({ECommonAwardType::Diamond, 0, CombatCost});
    grow(today, "Bought");
    return dealt(player);
});

static Answer buySteps(MSG_ID::WS_Maze_BuyStepNum_Req, [](Player& player, const Value& ask) -> Value {
    Value village = villageOf(player);
    int count = ask["Count"].num();
    // Written as a subtraction so that a huge count can't overflow. With 999,900 steps he may buy
    // 99 more.
    if (count < 1 || count > MostSteps - village["StepNum"].num()) refuse(EErrorCode::ConditionNotMet);
    player.pay({ECommonAwardType::Food, 0, count * StepCost});
    grow(village, "StepNum", count);
    return dealt(player);
});

static Answer starAward(MSG_ID::WS_Maze_GetStarAward_Req, [](Player& player, const Value& ask) -> Value {
    Value today = player.today("Maze");
    auto* award = qoMazeStarAwardTable.find(ask["Star"].num());
    if (!award) refuse(EErrorCode::InvalidId);
    // The id of a star award is also the number of stars that it takes today.
    if (today["Stars"].num() < award->starId) refuse(EErrorCode::ConditionNotMet);
    takeOnce(listIn(today, "StarGotList"), award->starId);
    player.gain(award->awardNormal);
    return dealt(player);
});

// This goes by the present population, not the best one, so losses to raiders lower the tribute.
static std::vector<Award> tributeOf(Player& player) { return qoMazeGongPinTable.getRecord(villageOf(player)["Score"].num()).awardNormal; }

static Unused combats("古村", [](Player& player) {
    return paidInVain(player.today("Maze")["Bought"].num(), combatsLeft(player), [](int) { return CombatCost; });
});

static Owed uncollected("古村", [](Player& player) {
    std::vector<Award> left;
    Value today = player.today("Maze"), got = today["StarGotList"];
    // This has to come before tributeOf(), which would found a village for a player without one.
    if (!player.data["Maze"]) return left;
    if (!today["Tribute"].num()) left = tributeOf(player);
    // The same conditions as in starAward(): enough stars today, and not in the list of those
    // taken.
    for (auto& award : qoMazeStarAwardTable)
        if (today["Stars"].num() >= award.starId && !holds(got, award.starId))
            left.insert(left.end(), award.awardNormal.begin(), award.awardNormal.end());
    return left;
});

static Answer tribute(MSG_ID::WS_Maze_GetGongPinAward_Req, [](Player& player, const Value&) -> Value {
    Value today = player.today("Maze");
    if (today["Tribute"].num()) refuse(EErrorCode::AwardAlreadyGain);
    today.set("Tribute", 1);
    player.gain(tributeOf(player));
    return dealt(player);
});

static Answer buyGoods(MSG_ID::WS_Maze_BuyAchievementItem_Req, [](Player& player, const Value& ask) -> Value {
    Value village = villageOf(player);
    auto* row = qoMazeAchievementShopTable.find(ask["Index"].num());
    if (!row) refuse(EErrorCode::InvalidId);
    if (!row->isUnlocked(village["BestScore"].num())) refuse(EErrorCode::ConditionNotMet);
    // The list lies in the village and not in the day's record, so each of the goods can be had
    // once only.
    takeOnce(listIn(village, "Goods"), row->index);
    player.pay({row->moneyType, 0, row->price});
    player.gain(row->goods);
    return dealt(player);
});

static Answer scoreAward(MSG_ID::WS_Maze_BestScoreAward_Req, [](Player& player, const Value&) -> Value {
    Value village = villageOf(player);
    auto* next = nextScoreAward(village);
    if (!next) refuse(EErrorCode::AwardAlreadyGain);
    if (village["BestScore"].num() < next->score) refuse(EErrorCode::ConditionNotMet);
    grow(village, "ScoreAwards");
    player.gain(next->awards);
    return dealt(player);
});

// ---- For tools

void server::foundVillage(Player& player, int population) {
    Value village = villageOf(player);
    // Adding the difference, instead of setting Score, lets BestScore follow and keeps the floor.
    // It must come before budgetOf(), which reads BestScore.
    addPopulation(player, population - village["Score"].num());
    MazeGrid maze = growMaze(budgetOf(player).grid, 11);
    // Two of the grown cells become traps in their places, so the budget must give a maze of more
    // than 20 cells.
    maze.begin()[7] = {maze.begin()[7].at, Type::Debuff, 5001};
    maze.begin()[20] = {maze.begin()[20].at, Type::Debuff, 5007};
    release(player, maze);
    // Nine raids, from 18 hours ago to 2 hours ago, each run at its own moment so that the log
    // shows different times.
    for (int ago = 9; ago > 0; ago--) {
        AtMoment then(serverTime() - ago * RaidInterval);
        sufferPerson(player);
    }
    // The report goes, as if he had collected it, but the log and the counts of the raids stay.
    village.remove("Defence");
    village.set("ScoreAwards", 5);
    village.set("Tools", {{"7011", 3}, {"7022", 1}, {"7041", 2}, {"7051", 1}, {"7061", 2}});
    player.today("Maze").set("Stars", 8);
}
