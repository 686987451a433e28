// A raid on the village of another player, who has designed its maze, or of somebody whom nobody plays. What lies in it is strewn anew.
// All that the raider finds or frees is his at once, so a raid whose time runs out leaves nothing to settle.
#include "mazes.h"
#include "rules/maze/qoMazeEventTable.h"
#include "rules/maze/qoMazeTables.h"
#include "server/heroes/heroes.h"
#include "server/host/weights.h"
#include "server/people/battles.h"
#include "server/people/contests.h"
#include "server/people/fights.h"
#include "server/people/foes.h"
#include "server/people/others.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

// A fight is opened with the place that it is for: the key of a cell for a band, the number of the
// way for the exit. judge() closes it and accepts the result for that place only.
static constexpr FightMode bandFight{"MazeBand"};
static constexpr FightMode exitFight{"MazeExit", EBattleType::MazeExit};

// A new raid and each move drop the fights still pending, so a result that comes afterwards can't
// be credited to them.
static void leaveFights(Player& player) {
    bandFight.drop(player);
    exitFight.drop(player);
}

using Type = EMazeEventType;
using State = EMazeEventState;
using Events = std::vector<const qoMazeEventRecord*>;
constexpr int SweepCost = 20, ExplorersTool = 7081;

// The pointers lead into the table itself, nothing is copied. Without a condition all its events
// are taken.
static Events eventsOf(const Table<qoMazeEventRecord>& table, const Function<bool(const qoMazeEventRecord&)>& fits = {}) {
    Events events;
    for (auto& event : table)
        if (!fits || fits(event)) events.push_back(&event);
    return events;
}

// ---- A raid and what its raider is told

static bool isOpen(const Value& raid) { return raid && serverTime() < raid["EndTm"].real(); }
// Traps don't count: a raider may have explored the maze without having stepped on any of them.
static bool counts(const MazeGridInfo& cell) { return cell.hasEvent() && cell.type != Type::Debuff; }
static bool isExplored(const MazeGrid& maze) {
    return std::ranges::all_of(maze, [](auto& cell) { return !counts(cell) || cell.isFound(); });
}

static Value bagOf(const Value& village) {
    Value bag = Value::list();
    for (auto& tool : qoMazeEventTable.tools()) {
        // Those found in this raid are part of the total: 1 found and 2 of his own are told as 3
        // and 1.
        int found = village["Raid"]["Tools"][tool.eventId].num(), all = found + village["Tools"][tool.eventId].num();
        if (all > 0) bag.add({{"ID", tool.eventId}, {"TotalCount", all}, {"TempCount", found}});
    }
    return bag;
}

// The owner is the village or the raid, and a negative count takes away. What a raid holds goes
// when the raid is removed or replaced.
static void stock(Value owner, int tool, int count) {
    if (!owner["Tools"]) owner.set("Tools", Value::record());
    grow(owner["Tools"], std::to_string(tool), count);
}

Value server::mazeChallengeInfo(Player& player) {
    Value village = villageOf(player), raid = village["Raid"];
    if (!isOpen(raid)) return {{"ChallengeIndex", 0}};
    // Two copies: known is what the raider may see, maze the truth from which the events are
    // counted. So he learns how many there are without learning where.
    MazeGrid maze(raid["Map"]), known = maze;
    for (auto& cell : known) {
        bool isSecret = !cell.isRevealed() && !cell.isLandmark();                     // in the fog
        bool isLedAway = cell.type == Type::NpcFight && cell.state == State::Offset;  // captives whom he has failed to free
        // The place and the state stay, only the event is taken out, so the road itself is still
        // shown.
        if (cell.hasEvent() && (isSecret || isLedAway)) cell = {cell.at, Type::Empty, 0, cell.state};
    }
    return {
        {"ChallengeIndex", raid["Index"]},
        {"ChallengeMapId", raid["Land"]},
        {"ChallengeMazeMap", known.list()},
        {"CurrentGrid", raid["At"]},
        {"ChallengeEndTm", raid["EndTm"]},
        {"ChallengePlayerId", raid["Defender"]},
        {"ChallengeServerId", player.server()},
        {"EventCount", std::ranges::count_if(maze, counts)},
        {"EventComplete", std::ranges::count_if(maze, [](auto& cell) { return counts(cell) && cell.isFound(); })},
        {"EventCompleteAward", int(isExplored(maze) && !raid["Praised"])},
        {"MazeAwardList", raid["Awards"]},
        {"MazeBagList", bagOf(village)},
        {"RescueScore", raid["Rescued"].num()}};
}

Value server::mazeResultInfo(Player& player) {
    Value raid = villageOf(player)["Raid"];
    // A victory is told only until the time of its raid is over, so doubling and sweeping end at
    // that moment too.
    return isOpen(raid) ? raid["Result"] : Value();
}

// What he gains is his at once, and the list only remembers it. Awards of the same type and id are
// added up, so 100 and then 50 of one kind become a single entry of 150.
static void gather(Player& player, Value list, const std::vector<Award>& awards) {
    player.gain(awards);
    for (Value award : awardList(awards)) {
        int at = 0;
        while (at < list.size() && !(list[at]["Type"] == award["Type"] && list[at]["Id"] == award["Id"])) at++;
        if (at < list.size()) grow(list[at], "Count", award["Count"].num());
        else list.add(award);
    }
}

namespace {

// The raid of a player who is still in its maze. What a request changes of the cells is kept by told().
struct Walk {
    // The raid here is the stored record, but the maze and the place are copies read from it. A
    // request that changes those has to end with told(), or the change is lost.
    explicit Walk(Player& player, bool mayBeLate = false)
        : player(player), raid(villageOf(player)["Raid"]), maze(raid["Map"]), at(MazeSpot::of(raid["At"])) {
        // A raid that has been won takes no more steps. Lateness is allowed only for results of
        // fights and for evacuation, since a fight begun in time may end after EndTm.
        if (!raid || raid["Result"] || !(mayBeLate || isOpen(raid))) refuse(RaidClosed);
    }
    MazeGridInfo& cell(const Value& key);
    void reveal(MazeGridInfo& cell, EMazeEventState state = State::Visible);
    void stepOn(MazeGridInfo& cell);
    Value told(Value answer = Value::record());

    Player& player;
    Value raid;
    MazeGrid maze;
    MazeSpot at;
};

MazeGridInfo& Walk::cell(const Value& key) {
    auto* found = maze.find(MazeSpot::of(key));
    // Turning the spot back into a key and comparing it refuses any text that isn't written
    // exactly as the server writes it.
    if (!found || found->at.key() != key.text()) refuse(EErrorCode::InvalidId);
    return *found;
}

void Walk::reveal(MazeGridInfo& cell, EMazeEventState state) {
    cell.state = state;
    // Only neighbours still in their initial state are raised to the edge of the fog. Those
    // already revealed must not fall back.
    for (MazeSpot step : mazeXY_Add)
        if (auto* beside = maze.find(cell.at + step); beside && beside->state == State::Initial) beside->state = State::Invisible;
}

void Walk::stepOn(MazeGridInfo& cell) {
    at = cell.at;
    // A cell found before keeps its state when he crosses it again.
    if (!cell.isFound()) reveal(cell, State::Activate);
}

// The map and the place are stored first, because mazeChallengeInfo() reads them from the record
// and would otherwise tell the old ones.
Value Walk::told(Value answer) {
    raid.set("Map", maze.list());
    raid.set("At", at.key());
    answer.set("MazeChallengeInfo", mazeChallengeInfo(player));
    return answer;
}

}

// ---- Its beginning

// How far a village is from a match, in population, as the difficulty bounds it, and in the strength of its guards.
static double misfit(Player& player, const qoMazeLevelRecord& level, int id) {
    double size = double(populationOf(id)) / villageOf(player)["Score"].num(), usual = 0.8 + 0.1 * level.index;
    // At least 1, so that the logarithm stays finite for a village without known strength.
    double might = std::max(summaryOf(id)["FV"].real(), 1.0) / provenPower(player);
    // Within the bounds of the level the size costs nothing, since the clamp leaves it as it is
    // and log(1) is 0. Strength weighs double: at index 2 the usual ratio is 1.0, so guards twice
    // as strong as the raider give 2 * log(2), about 1.39, just inside the 1.5 that
    // matchDefender() allows.
    return std::abs(std::log(size / std::clamp(size, level.matchLower, level.matchUpper))) + 2 * std::abs(std::log(might / usual));
}

// Every other raid leads to a player of this server, if one fits.
static int matchDefender(Player& player, const qoMazeLevelRecord& level) {
    constexpr double MostApart = 1.5;
    constexpr size_t Choice = 5;
    std::vector<int> players = openVillages();
    std::erase_if(players, [&](int id) { return id == player.id() || misfit(player, level, id) > MostApart; });
    // The list rests on what is known of the players from outside, so the one drawn is asked again
    // himself. If he is out of reach, no second player is tried and the raid goes to one of the
    // people.
    if (!players.empty() && luck(500))
        if (int id = takeAny(players); isInReach(*playerOf(id))) return id;
    std::vector<std::pair<double, int>> rivals;
    for (int id = firstPerson; id < firstPerson + people; id++) rivals.emplace_back(misfit(player, level, id), id);
    std::ranges::sort(rivals);
    // The sort has put the best matches first, and one of the best five is drawn. There must be at
    // least that many people, as resize() would otherwise fill up with id 0.
    rivals.resize(Choice);
    return takeAny(rivals).second;
}

static const qoMazeMapEventRecord& tierOf(int defender) { return qoMazeMapEventTable.getRecord(populationOf(defender)); }

static void lay(MazeGrid& maze, EMazeEventType type, int event) {
    std::vector<MazeGridInfo*> roads;
    // Only empty roads are used, so nothing is laid over the entry or another event. The cells
    // beside the exit stay free, which teleport() counts on.
    for (auto& cell : maze)
        if (cell.type == Type::Empty && !cell.at.touches(maze.exit()->at)) roads.push_back(&cell);
    // When no road is left, the event is simply dropped.
    if (roads.empty()) return;
    auto* cell = takeAny(roads);
    cell->type = type;
    cell->id = event;
}

static MazeGrid mazeOf(int defender) {
    if (!isPerson(defender)) return MazeGrid(villageOf(*playerOf(defender))["Map"]);
    auto& tier = tierOf(defender);
    // The id as the seed gives one of the people the same roads in every raid, while the traps are
    // drawn anew each time.
    MazeGrid maze = growMaze(tier.grid, unsigned(defender));
    // Each trap drawn costs at least 1 and no more than what is left, so the loop ends even if
    // lay() finds no room. With a budget of 3 and a first trap of 2, only one of cost 1 can
    // follow.
    for (int left = tier.debuff; left > 0;) {
        Events traps = eventsOf(qoMazeEventTable.buffs(), [&](auto& trap) {
            // No kind of trap is laid twice in the same maze.
            bool laid = std::ranges::any_of(maze, [&](auto& cell) { return cell.id == trap.eventId; });
            return trap.buffCost > 0 && trap.buffCost <= left && trap.unlock <= tier.score && !laid;
        });
        if (traps.empty()) break;
        auto* trap = takeAny(traps);
        lay(maze, Type::Debuff, trap->eventId);
        left -= trap->buffCost;
    }
    return maze;
}

static void strew(MazeGrid& maze, const qoMazeMapEventRecord& tier) {
    // The events are passed by value, so erasing one of them here shortens only this list.
    auto layMany = [&](EMazeEventType type, Events events, qoMazeMapEventRecord::Range count) {
        for (int left = roll(count.least, count.most); left > 0 && !events.empty(); left--) {
            auto& event = drawByWeight(events);
            lay(maze, type, event.eventId);
            if (type == Type::Buff) std::erase(events, &event);  // a fight counts only one of a kind
        }
    };
    auto& all = qoMazeEventTable;
    layMany(Type::Box, eventsOf(all.boxes()), tier.box);
    layMany(Type::Buff, eventsOf(all.buffs(), [](auto& buff) { return buff.weight > 0; }), tier.buff);
    layMany(Type::Tool, eventsOf(all.tools()), tier.tool);
    layMany(Type::NpcFight, eventsOf(all.npcs(), [](auto& npc) { return npc.npcType == EMazeNpcFightType::RandNpc; }), tier.npc);
    // Exactly one band with captives is drawn for each maze, whatever the tier.
    layMany(Type::NpcFight, eventsOf(all.npcs(), [](auto& npc) { return npc.npcType == EMazeNpcFightType::RescueNpc; }), {1, 1});
}

static Answer start(MSG_ID::WS_Maze_ChallengeStart_Req, [](Player& player, const Value& ask) -> Value {
    Value village = villageOf(player);
    auto* level = qoMazeLevelTable.find(ask["Index"].num());
    if (!level) refuse(EErrorCode::InvalidId);
    // A raid won but not yet over blocks the way too. It has to be left first, because its result
    // would be overwritten below.
    if (isOpen(village["Raid"])) refuse(EErrorCode::ConditionNotMet);
    spendMazeCombat(player);
    leaveFights(player);
    int defender = matchDefender(player, *level);
    auto& tier = tierOf(defender);
    MazeGrid maze = mazeOf(defender);
    strew(maze, tier);
    // The ways out differ by their ids. The second, nearest to the entry, is added only after
    // strew(), so that lay() has a single exit to keep clear of.
    maze.find(maze.exit()->at)->id = EMazeExitEventId::FightExit;
    maze.put({besideMaze(maze, false), Type::Exit, EMazeExitEventId::FleeExit});
    std::vector<const qoMazeFashionRecord*> lands;
    for (auto& land : qoMazeFashionTable) lands.push_back(&land);
    // combatCD is in minutes: 30 of them end the raid 1800 seconds from now.
    int64_t end = int64_t(serverTime()) + tier.combatCD * 60;
    // The new record replaces the old one whole, and with it the tools found, the praise and the
    // doublings of the last raid.
    village.set(
        "Raid",
        {{"Index", level->index},
         {"Land", drawByWeight(lands).id},
         {"Defender", defender},
         {"Map", maze.list()},
         {"EndTm", end},
         {"Awards", Value::list()}});
    // The defender gets the same end as the raider, so that both records run out together.
    if (!isPerson(defender)) receiveRaider(defender, player, double(end));
    // The walk reads the raid from the village, so this can come only after it has been stored.
    // Stepping on the entry sets his place for the first time and lifts the fog around it.
    Walk walk(player);
    walk.stepOn(*walk.maze.find(mazeEntry));
    return walk.told({{"MazeSelfBaseInfo", mazeBaseInfo(player)}});
});
static Answer running(MSG_ID::WS_Maze_GetChallengeInfo_Req, [](Player& player, const Value&) { return mazeChallengeInfo(player); });

// ---- Fights

static Value order(Walk& walk, const Value& foes, const Value& enemy = {}) {
    Value own = lineup(walk.player, Presence::Away);
    // Helpful finds and traps both go onto the raider's side as buffs. One that dispel() has set
    // to Offset is no longer active and is left out.
    for (auto& cell : walk.maze)
        if (cell.isActiveBuff()) own["BuffList"].add(qoMazeEventTable.find(cell.id)->buffId);
    return battle(walk.player, {own}, {foes}, enemy);
}

static std::vector<Foe> bandOf(const qoMazeEventRecord& npc, int level) {
    constexpr int sabres = 1, twinSabres = 4;
    // A band that holds captives fights at 0.8 of the strength, others at 0.6. The third foe comes
    // from the event if it names one.
    double strength = npc.npcType == EMazeNpcFightType::RescueNpc ? 0.8 : 0.6;
    return {{sabres, level, 1, strength}, {sabres, level, 3, strength}, {npc.earthIcon2 ? npc.earthIcon2 : twinSabres, level, 5, strength}};
}

// Whether the fight for that place, a cell or a way out, is won.
static bool judge(Player& player, const FightMode& mode, const Value& result, const std::string& place) {
    Value fight = mode.close(player, result);
    // A result sent for another cell or another way than the one the fight was opened for is
    // refused.
    if (fight["Place"].text() != place) refuse(EErrorCode::ConditionNotMet);
    return fight["Stars"].flag();
}

static Answer npcFought(MSG_ID::WS_Maze_NpcFightResult_Req, [](Player& player, const Value& ask) -> Value {
    Walk walk(player, true);
    auto& cell = walk.cell(ask["UUID"]);
    bool won = judge(player, bandFight, ask, cell.at.key());
    auto& npc = *qoMazeEventTable.find(cell.id);
    if (won) {
        // For captives this undoes the Offset that fire() set, so the cell counts as found and is
        // shown again. After a defeat it stays as it was.
        cell.state = State::Activate;
        gather(player, walk.raid["Awards"], npc.awardList);
        // Rescued is kept for what the raid tells at its end. The people themselves join the
        // village right here and aren't added again by exitFought().
        grow(walk.raid, "Rescued", npc.score);
        addPopulation(player, npc.score);
        player.sync(MSG_ID::WS_Maze_GetSelfBaseInfo_Req);  // this answer doesn't tell it
    }
    return walk.told({{"Result", ask["Result"]},
                      {"AwardList", won ? awardList(npc.awardList) : Value::list()},
                      {"NpcType", npc.npcType},
                      {"RescueScore", won ? npc.score : 0}});
});

static Answer guard(MSG_ID::WS_CrossServer_GetPlayerFormation_Req, [](Player&, const Value& ask) -> Value {
    int id = ask["PlayerId"].num();
    return {{"PlayerFormationInfo", {{"PlayerBaseInfo", summaryOf(id)}, {"HeroList", heroesOf(id)}}}};
});

static Answer attackExit(MSG_ID::WS_Maze_ExitFightStart_Req, [](Player& player, const Value& ask) -> Value {
    Walk walk(player);
    int way = ask["Level"].num(), defender = walk.raid["Defender"].num();
    if (way < 1 || way > MazeWays) refuse(EErrorCode::InvalidId);
    if (!walk.at.touches(walk.maze.exit()->at)) refuse(EErrorCode::ConditionNotMet);
    Value guards = troopOf(defender);
    // The rate of the chosen way scales the attributes of each guard, from Force to MagicDefend.
    double strength = qoMazeLevelTable[walk.raid["Index"].num()].starRate[size_t(way)];
    for (Value hero : guards["HeroList"]) scale(hero, EAttrType::Force, EAttrType::MagicDefend, strength);
    Value fight = order(walk, guards, summaryOf(defender));
    // The way is kept as the place of the fight, so exitFought() pays the gain of the way that was
    // really fought.
    exitFight.open(player, fight, {{"Place", std::to_string(way)}});
    return {{"Level", way}, {"ServerId", player.server()}, {"PlayerId", defender}, {"BattleInfo", fight}};
});

// A victory and a sweep are credited alike: people, stars of the day and the awards of the level,
// which also go into the given list.
static void creditWin(Player& player, const qoMazeLevelRecord& level, int population, const Value& awards) {
    addPopulation(player, population);
    grow(player.today("Maze"), "Stars", level.stars);
    gather(player, awards, level.awardList);
    player.did("MazeWin");
}

static Answer exitFought(MSG_ID::WS_Maze_ExitFightResult_Req, [](Player& player, const Value& ask) -> Value {
    Walk walk(player, true);
    Value raid = walk.raid;
    int way = ask["Level"].num();
    bool won = judge(player, exitFight, ask, std::to_string(way));
    auto& level = qoMazeLevelTable[raid["Index"].num()];
    int gain = won ? level.gain(way) : 0;
    // With a gain of 60 and 20 rescued, 80 are told and kept as Score, but creditWin() gets only
    // the 60, since the 20 have been in the village since their rescue.
    int population = gain + raid["Rescued"].num();
    if (won) {
        // This must come before the result is made, so that its list already holds the awards of
        // the level.
        creditWin(player, level, gain, raid["Awards"]);
        raid.set("Result",
                 {{"Score", population},
                  {"MazeAwardList", raid["Awards"]},
                  {"MazeAwardRateList", Value::list()},
                  {"SweepCost", SweepCost},
                  {"SweepCount", 0}});
    } else {
        // The record is still read below through raid, for the defender and the rescued.
        // mazeChallengeInfo() finds none in the village any more and tells index 0.
        villageOf(player).remove("Raid");  // only a victory can be doubled and swept
    }
    int village = raid["Defender"].num();
    if (won && !isPerson(village)) yieldToRaider(village, player);
    addToMazeLog(player, fmt::format("您{}[color=0xC8402C]{}[/color]的古村，带回人口{}。", won ? "攻破了" : "未能攻破",
                                     summaryOf(village)["RoleName"].text(), population));
    return walk.told(
        {{"Result", ask["Result"]},
         {"ResultInfo", ask["ResultInfo"]},
         {"Level", way},
         {"RescueScore", raid["Rescued"].num()},
         {"AwardList", won ? awardList(level.awardList) : Value::list()},
         {"MazeSelfBaseInfo", mazeBaseInfo(player)},
         {"MazeResultInfo", raid["Result"]}});
});

// ---- Steps

static void fire(Walk& walk, MazeGridInfo& cell, Value answer) {
    auto& event = *qoMazeEventTable.find(cell.id);
    answer.set("EventId", event.eventId);
    switch (cell.type) {
    case Type::Box: gather(walk.player, walk.raid["Awards"], event.awardList); return walk.player.answerAs(MSG_ID::WS_Maze_BoxEvent_Ack);
    case Type::Tool: stock(walk.raid, event.eventId, 1); return walk.player.answerAs(MSG_ID::WS_Maze_ToolEvent_Ack);
    case Type::NpcFight:
        // Offset makes mazeChallengeInfo() hide the band, so captives not freed are gone from the
        // map. npcFought() sets it back after a victory.
        if (cell.isLandmark()) cell.state = State::Offset;  // until the captives are freed
        answer.set("BattleInfo", order(walk, wave(bandOf(event, walk.player.level()))));
        bandFight.open(walk.player, answer["BattleInfo"], {{"Place", cell.at.key()}});
        return walk.player.answerAs(MSG_ID::WS_Maze_NpcFightEvent_Ack);
    // Helpful finds and traps need nothing more: stepOn() has activated them, and order() takes
    // them into each later fight.
    default: return walk.player.answerAs(MSG_ID::WS_Maze_BuffEvent_Ack);
    }
}

static Answer move(MSG_ID::WS_Maze_MapMove_Req, [](Player& player, const Value& ask) -> Value {
    Walk walk(player);
    auto& cell = walk.cell(ask["UUID"]);
    // He goes one step to a neighbour, or any distance to a cell that he has activated before. A
    // way out can't be entered by walking.
    if (cell.type == Type::Exit || !(cell.at.touches(walk.at) || cell.state == State::Activate)) refuse(EErrorCode::ConditionNotMet);
    // Asked before stepOn(), which marks the cell as found. Otherwise no event would ever fire.
    bool fresh = !cell.isFound();
    // Paid before the answer is put together, so the base information in it shows the steps that
    // remain.
    if (cell.costsSupplies()) spendMazeSteps(player, 1);
    Value answer = {{"EventType", fresh ? cell.type : Type(Type::Empty)},
                    {"MazeSelfBaseInfo", mazeBaseInfo(player)},
                    {"MazeMoveInfo", {{"StartUUID", walk.at.key()}, {"EndUUID", cell.at.key()}, {"TargetUUID", cell.at.key()}}}};
    leaveFights(walk.player);
    // It must come before fire(), which may change the state again for captives and needs the cell
    // activated for the buffs of its fight.
    walk.stepOn(cell);
    if (fresh && cell.hasEvent()) fire(walk, cell, answer);
    else player.answerAs(MSG_ID::WS_Maze_EmptyEvent_Ack);
    walk.told(answer);
    if (bandFight.pending(player)) bandFight.tellAgain(player, answer);  // an enemy is met only once
    return answer;
});

static Answer praise(MSG_ID::WS_Maze_EventCompleteAward_Req, [](Player& player, const Value&) -> Value {
    Walk walk(player);
    // Once for each raid: the mark lies in its record and goes with it.
    if (walk.raid["Praised"]) refuse(EErrorCode::AwardAlreadyGain);
    if (!isExplored(walk.maze)) refuse(EErrorCode::ConditionNotMet);
    walk.raid.set("Praised", 1);
    stock(walk.raid, ExplorersTool, 1);
    return walk.told({{"EventId", ExplorersTool}});
});

static Answer evacuate(MSG_ID::WS_Maze_ChallengeCancle_Req, [](Player& player, const Value&) -> Value {
    // The record is held here so that the rescued and the awards can still be told after its
    // removal. They are his already, so nothing is paid out.
    Value raid = Walk(player, true).raid;
    villageOf(player).remove("Raid");
    return {{"MazeSelfBaseInfo", mazeBaseInfo(player)},
            {"MazeChallengeInfo", {{"ChallengeIndex", 0}, {"RescueScore", raid["Rescued"].num()}, {"MazeAwardList", raid["Awards"]}}}};
});

// ---- Tools. Each tells the cells that it has changed.

using Spots = std::vector<MazeSpot>;

static MazeSpot aimed(const Walk& walk, const Value& target) {
    MazeSpot at = MazeSpot::of(target);
    // The target has to be a neighbour of the place where he stands, given in the exact form of a
    // key.
    if (at.key() != target.text() || !at.touches(walk.at)) refuse(EErrorCode::InvalidId);
    return at;
}

// The dog finds the road, but can't tell what lies on it.
static Spots scout(Walk& walk, const qoMazeEventRecord& tool, const Value& target) {
    // The difference to the neighbour is the direction: from (3, 4) to (3, 5) it is (0, 1), and
    // the search goes on straight that way.
    MazeSpot at = aimed(walk, target), step{at.x - walk.at.x, at.y - walk.at.y};
    Spots way;
    for (; int(way.size()) < tool.range; at = at + step) {
        auto* cell = walk.maze.find(at);
        // A gap in the road or an exit ends the search, even when the range would reach further.
        if (!cell || cell->type == Type::Exit) break;
        // With YCWW a cell that has an event gets only the edge of the fog, so its road is known
        // but not what is there. Cells revealed before keep their state but still use up range.
        if (!cell->isRevealed())
            walk.reveal(*cell, cell->hasEvent() && tool.toolType == EMazeToolType::YCWW ? State::Invisible : State::Visible);
        way.push_back(at);
    }
    return way;
}

// When fewer cells fit than the tool could change, all of them are changed. With none the list is
// empty, and use() refuses.
static Spots changeAny(Walk& walk, int count, bool (*fits)(const MazeGridInfo&), EMazeEventState to) {
    Spots all, changed;
    for (auto& cell : walk.maze)
        if (fits(cell)) all.push_back(cell.at);
    while (!all.empty() && int(changed.size()) < count) changed.push_back(takeAny(all));
    for (MazeSpot at : changed) walk.reveal(*walk.maze.find(at), to);
    return changed;
}
static Spots divine(Walk& walk, const qoMazeEventRecord& tool, const Value&) {
    return changeAny(
        walk, tool.range, [](const MazeGridInfo& cell) { return counts(cell) && !cell.isRevealed(); }, State::Visible);
}
// Offset ends the effect of a trap: order() no longer counts it in the fights that follow.
static Spots dispel(Walk& walk, const qoMazeEventRecord& tool, const Value&) {
    return changeAny(
        walk, tool.range, [](const MazeGridInfo& cell) { return cell.type == Type::Debuff && cell.isActiveBuff(); }, State::Offset);
}

static Spots clearWay(Walk& walk, const qoMazeEventRecord& tool, const Value& target) {
    Spots cleared;
    for (MazeSpot step : mazeXY_Add) {
        MazeSpot at = walk.at + step;
        // Places that already have a road or lie outside are passed over. SWCT opens only the spot
        // aimed at, while FSKL opens all the free ones around him.
        if (walk.maze.find(at) || !at.inside() || (tool.toolType == EMazeToolType::SWCT && at != aimed(walk, target))) continue;
        walk.maze.put({at});
        walk.reveal(*walk.maze.find(at));
        cleared.push_back(at);
    }
    return cleared;
}

static Spots teleport(Walk& walk, const qoMazeEventRecord&, const Value&) {
    MazeSpot exit = walk.maze.exit()->at;
    // exit() is the same one that attackExit() asks for, so he can begin that fight from where he
    // lands.
    auto beside = std::ranges::find_if(walk.maze, [&](auto& cell) { return cell.type != Type::Exit && cell.at.touches(exit); });
    // An empty list means no effect: either nothing touches the exit or he stands beside it
    // already.
    if (beside == walk.maze.end() || walk.at.touches(exit)) return {};
    walk.stepOn(*beside);  // nothing is strewn there
    return {walk.at};
}

static Answer use(MSG_ID::WS_Maze_UseTool_Req, [](Player& player, const Value& ask) -> Value {
    using Tool = EMazeToolType;
    static constexpr struct Effect {
        int type;
        Spots (*work)(Walk&, const qoMazeEventRecord&, const Value&);
        MSG_ID answer;
    } effects[] = {
        {Tool::YCWW, scout, MSG_ID::WS_Maze_TanluTool_Ack},
        {Tool::PZYY, scout, MSG_ID::WS_Maze_TanluTool_Ack},
        {Tool::WZSY, divine, MSG_ID::WS_Maze_OpenGridTool_Ack},
        {Tool::JCTQ, dispel, MSG_ID::WS_Maze_ClearDebuffTool_Ack},
        {Tool::SWCT, clearWay, MSG_ID::WS_Maze_ClearObstacleTool_Ack},
        {Tool::FSKL, clearWay, MSG_ID::WS_Maze_ClearObstacleTool_Ack},
        {Tool::DZXY, teleport, MSG_ID::WS_Maze_FlashMoveTool_Ack}};
    Walk walk(player);
    auto& tool = qoMazeEventTable.tools()[ask["ToolId"].num()];
    auto* effect = std::ranges::find(effects, tool.toolType, &Effect::type);
    if (effect == std::end(effects)) refuse(EErrorCode::InvalidId);
    // Those found in the raid would be lost with it, so they are used up before his own.
    Value owner = walk.raid["Tools"][tool.eventId].num() > 0 ? walk.raid : villageOf(player);  // what he has found goes first
    if (owner["Tools"][tool.eventId].num() < 1) refuse(EErrorCode::NotEnoughItem);
    stock(owner, tool.eventId, -1);

    // The cells are looked up after the tool has done its work, so the states told are the new
    // ones.
    Value marks = Value::list();
    for (MazeSpot at : effect->work(walk, tool, ask["TargetUUID"]))
        marks.add({{"GId", at.key()}, {"NewEState", walk.maze.find(at)->state}});
    if (!marks.size()) refuse(ToolWithoutEffect);
    player.answerAs(effect->answer);
    return walk.told({{"ToolType", tool.toolType}, {"MarkGridList", marks}, {"NewCurrentUUID", walk.at.key()}});
});

static Answer buyTool(MSG_ID::WS_Maze_BuyTool_Req, [](Player& player, const Value& ask) -> Value {
    Walk walk(player);
    auto* tool = qoMazeEventTable.tools().find(ask["ID"].num());
    if (!tool || ask["Count"].num() != 1) refuse(EErrorCode::InvalidId);
    player.pay({ECommonAwardType::Diamond, 0, tool->price});
    // Tools that are bought or drawn go to the village and outlast the raid, unlike those found in
    // the maze.
    stock(villageOf(player), tool->eventId, 1);
    return walk.told({{"EventId", tool->eventId}});
});

// The kind is the beginning of three fields in mazeBaseInfo(): "RandTool" reads RandToolNum,
// RandToolLimit and RandToolCost. The try is only paid for here; the caller has to count it, or
// the limit would never be reached.
static void payTry(Player& player, const std::string& kind) {
    Value info = mazeBaseInfo(player);
    if (info[kind + "Num"].num() >= info[kind + "Limit"].num()) refuse(EErrorCode::NotEnoughCount);
    player.pay({ECommonAwardType::Diamond, 0, info[kind + "Cost"].num()});
}

static Answer drawTool(MSG_ID::WS_Maze_RandTool_Req, [](Player& player, const Value&) -> Value {
    Walk walk(player);
    payTry(player, "RandTool");
    grow(player.today("Maze"), "Draws");
    int tool = drawByWeight(eventsOf(qoMazeEventTable.tools())).eventId;
    stock(villageOf(player), tool, 1);
    return walk.told({{"EventId", tool}, {"MazeSelfBaseInfo", mazeBaseInfo(player)}});
});

// ---- The take

static Value finishedRaid(Player& player) {
    // This asks for a victory whose time isn't over. A raid still being walked has no result yet
    // and is refused as well.
    if (!mazeResultInfo(player)) refuse(RaidClosed);
    return villageOf(player)["Raid"];
}
static Value take(Player& player) { return {{"MazeSelfBaseInfo", mazeBaseInfo(player)}, {"MazeResultInfo", mazeResultInfo(player)}}; }

// A third of the awards are paid once more.
static Answer doubling(MSG_ID::WS_Maze_RandDouble_Req, [](Player& player, const Value&) -> Value {
    Value raid = finishedRaid(player), rates = raid["Result"]["MazeAwardRateList"];
    std::vector<Award> awards = awardsOf(raid["Result"]["MazeAwardList"]);
    if (awards.empty()) refuse(EErrorCode::ConditionNotMet);
    payTry(player, "RandDouble");
    grow(raid, "Doublings");
    std::vector<int> places;
    for (size_t i = 0; i < awards.size(); i++) places.push_back(int(i));
    // Rounded up, so that even a single award is doubled: 7 awards give (7 + 2) / 3 = 3 draws.
    for (size_t left = (awards.size() + 2) / 3; left > 0; left--) {
        int place = takeAny(places);
        // A rate starts at 1 for what was paid at the victory and grows at once to 2. If a later
        // doubling hits the same place, it becomes 3.
        if (!rates.find("Index", place)) rates.add({{"Index", place}, {"IndexRate", 1}});
        grow(rates.find("Index", place), "IndexRate");
        // The list in the result isn't raised, so each doubling pays the first amount again and
        // not one already doubled.
        player.gain(awards[size_t(place)]);
    }
    return take(player);
});

static Answer sweep(MSG_ID::WS_Maze_Sweep_Req, [](Player& player, const Value&) -> Value {
    Value raid = finishedRaid(player), result = raid["Result"], awards = Value::list();
    spendMazeCombat(player);
    spendMazeSteps(player, SweepCost);
    auto boxes = tierOf(raid["Defender"].num()).box;
    for (int left = roll(boxes.least, boxes.most); left > 0; left--)
        gather(player, awards, drawByWeight(eventsOf(qoMazeEventTable.boxes())).awardList);
    // Here the full Score counts, with those rescued on the first visit: after the 60 and 20 of
    // such a raid, each sweep brings 80.
    creditWin(player, qoMazeLevelTable[raid["Index"].num()], result["Score"].num(), awards);
    result.set("MazeAwardList", awards);
    // The new take replaces the old one, so the old rates no longer fit its places. Removing
    // Doublings gives him all the tries again for this take.
    result.set("MazeAwardRateList", Value::list());
    grow(result, "SweepCount");
    raid.remove("Doublings");
    return take(player);
});

static Answer leave(MSG_ID::WS_Maze_ChallengeReset_Req, [](Player& player, const Value&) -> Value {
    Value village = villageOf(player);
    // A raid that is still running must be won or given up through evacuate(). One that is won or
    // whose time is over can be cleared here.
    if (isOpen(village["Raid"]) && !village["Raid"]["Result"]) refuse(EErrorCode::ConditionNotMet);
    village.remove("Raid");
    return mazeRecords(player);
});
