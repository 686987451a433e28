// The mine war. Each server has a map of points, on which people settle anew every morning wherever no player stands, the strongest
// where there is most to gain. At home a slot is taken from its holder; a raid lays a foreign point in ruins, and its people flee for
// the day. People challenge and raid too.
#include "cross.h"
#include "rank.h"
#include "rules/common/texts.h"
#include "rules/common/usable.h"
#include "rules/minewar/qoMineTables.h"
#include "server/heroes/heroes.h"
#include "server/host/Arrival.h"
#include "server/host/Watch.h"
#include "server/host/areas.h"
#include "server/host/locks.h"
#include "server/host/times.h"
#include "server/host/weights.h"
#include "server/people/battles.h"
#include "server/people/duels.h"
#include "server/people/fights.h"
#include "server/people/others.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

// The area attacked decides which of the two a duel is opened under. Results are closed under that
// same mode, and hasLeft looks through both for a fight left open.
static constexpr FightMode homeFight{"MineWar", EBattleType::MineWar};
static constexpr FightMode raidFight{"MineRaid", EBattleType::MineWarCrossServer};

using State = EServerMineState;
// Named in the log for raids played by people, and for a player's raid when he does not ask to be
// named.
static constexpr const char* unknownRaiders = "一支来历不明的人马";
// The capital is a point's id. The two scores are what a won fight adds at home and abroad; the
// ranking also reckons the scores of people from them.
static constexpr int capital = 13, homeScore = 2, raidScore = 10;
// How many people try to settle each morning, by area from 1: area 1 takes the first number, 44.
// The assertion keeps the list as long as there are servers, since settle reads it unchecked.
static constexpr int settlers[] = {44, 28, 14, 40, 18, 1, 24, 20, 12, 32, 16, 36, 42, 19, 26, 15, 30, 17, 22, 8};  // by server
static_assert(std::size(settlers) == areaCount);

static double secondsOf(const char* minutes) { return mineSetting(minutes).real() * 60; }
static double after(const char* minutes) { return serverTime() + secondsOf(minutes); }
// The larger of the two distances from the centre, so (2, -1) lies in ring 2 just as (2, 2) does.
static int ringOf(const qoMinenodeRecord& point) { return std::max(std::abs(point.x), std::abs(point.y)); }
// By what draws people there: stamina, and then the way to the capital.
static std::pair<int, int> meritOf(const qoMinenodeRecord& point) {
    // Pairs compare by the first number, then by the second. The ring is negated so that nearer is
    // better: with 30 stamina in both, ring 1 gives {30, -1} and beats {30, -2}; a point without
    // stamina loses to either.
    return {point.resOut.type == ECommonAwardType::Tili ? point.resOut.count : 0, -ringOf(point)};
}
// Only the stamina has to equal the capital's; how far out the point lies does not count.
static bool isRich(const qoMinenodeRecord& point) { return meritOf(point).first == meritOf(qoMinenodeTable[capital]).first; }
// A number out of range is pulled to the nearest end, so that building a MineMap for somebody's
// home is never refused.
static int homeOf(Player& player) { return std::clamp(player.data["ServerId"].num(), 1, areaCount); }
static std::string nameOf(int id) { return "[color=0x2B5F86]" + summaryOf(id)["RoleName"].text() + "[/color]"; }
static std::string nameOf(const qoMinenodeRecord& point) { return "[color=0x9C2B1F]" + point.name + "[/color]"; }

// Slots are found by position from the id, so an id from a client has to be in the table before a
// map is asked about it.
static const qoMinenodeRecord& pointOf(const Value& ask) {
    auto* point = qoMinenodeTable.find(ask["PointId"].num());
    if (!point) refuse(EErrorCode::InvalidId);
    return *point;
}

// The zone is added before the day is cut off, so that raid hours follow local time: 20:00 with a
// zone of eight hours becomes 04:00.
static std::string timeOfDay() { return SprintfHHMMSS(std::fmod(serverTime() + serverZone(), Day)); }

// An attacker whose client has gone holds the place for a few minutes, in which it may come back.
static double foughtUntil(const Value& slot) {
    // FightingTm is the start plus LongestFight, so taking LongestFight off again gives the start.
    // If a fight began at 1000, with a LongestFight of 600 and a lock of 180 seconds, the place is
    // held until 1600 while the attacker is online, but until 1180 once he is gone. No FightingTm
    // gives 0, which is long past.
    double latest = slot["FightingTm"].real();
    return latest && !isOnline(slot["Attacker"].num()) ? latest - LongestFight + secondsOf("fightingLockCD") : latest;
}
static bool isFought(const Value& slot) { return foughtUntil(slot) > serverTime(); }
// An empty slot is not assailable, so callers that need a holder may pass on a failed search as it
// is.
static bool isAssailable(const Value& slot) { return slot && slot["OccupyProtectTm"].real() <= serverTime() && !isFought(slot); }

static bool isPlayers(const Value& slot) { return slot && !isPerson(slot["Id"].num()); }
static int anyPerson() { return firstPerson + roll(0, people - 1); }

// Only the FV of both is weighed; no duel is played out for the moves of people.
static bool prevails(int attacker, int defender) { return outweighs(summaryOf(attacker)["FV"].real(), summaryOf(defender)["FV"].real()); }

// He has lost his point, and gets what it had yielded until then.
static void sendOff(Player& loser, const qoMinenodeRecord& point, int winner) {
    // The loser's ResCollectTm stays as it is here; harvest sets it anew when he next moves in
    // somewhere. The message goes out even if nothing has grown, then without the words about the
    // yield.
    int count = int(point.grownIn(serverTime() - loser.data["MineWar"]["ResCollectTm"].real()));
    std::vector<Award> yield;
    if (count > 0) yield.push_back({point.resOut.type, point.resOut.id, count});
    owe(loser.id(), "据点失守",
        fmt::format("主公的{}已被{}夺取{}。", point.name, nameOf(winner), count > 0 ? "，尚未收取的产出随信奉上" : ""), yield);
    loser.sync(MSG_ID::WS_MineWar_GetData_Req);
}

// ---- A server's map: by point {Slots: [{Id, OccupyProtectTm, FightingTm, Attacker}], BreakRepairTm}, the slots filled from the first

namespace {

// Building one plays all turns that are due, so even a request that only reads can move people.
// The const methods do change the stored map, since kept refers to it and is no copy; two MineMaps
// of one area therefore see each other's changes.
struct MineMap {
    explicit MineMap(int area);
    // Ids count from 1 and the list from 0, so the table's ids must run on without a gap, in the
    // order in which the points were added.
    Value at(int point) const { return kept["Points"][point - 1]; }
    Value slots(int point) const { return at(point)["Slots"]; }
    double repairedAt(int point) const { return at(point)["BreakRepairTm"].real() > serverTime() ? at(point)["BreakRepairTm"].real() : 0; }
    // A point in ruins does not count as held, even though players keep their slots there.
    bool isHeld(int point) const { return slots(point).size() > 0 && !repairedAt(point); }
    bool isExposed(const qoMinenodeRecord& point) const;
    bool isFoughtFor(int point) const;  // by a player, whose opponent must stay until the result
    bool isActive(const qoMinebuffRecord& buff) const;
    int pointOf(int id) const;
    State state() const;
    int attackCost() const { return state() == State::Busy ? 2 : 1; }

    void clear(int point, const Function<bool(int id)>& leaves) const;
    void scatter(int point) const;  // its people, but whoever is being fought
    double nextTurn() const;
    void takeTurn();
    void settle();
    std::string enrich() const;
    void challenge() const;
    void suffer() const;
    void ruin(const qoMinenodeRecord& point, const std::string& by) const;
    void log(const std::string& text, double time = serverTime()) const { writeLog(kept, "Log", text, time); }
    Value info() const;
    Value tips(int point) const;
    Value blessed(const Value& troop) const;

    int area;
    Value kept;
};

// A server's own players keep it up to date (below); who looks on from abroad, or is the first, finds it so too.
MineMap::MineMap(int area) : area(area) {
    // The number may come straight from a client that looks at or raids another server.
    if (area < 1 || area > areaCount) refuse(EErrorCode::InvalidId);
    Value all = sharedByAll("MineWar");
    if (!all[area]) {
        Value points = Value::list();
        for ([[maybe_unused]] auto& point : qoMinenodeTable) points.add({{"Slots", Value::list()}});
        all.set(std::to_string(area), {{"Points", points}});
    }
    kept = all[area];
    // takeTurn has to raise Turn or Day: the next moment is reckoned from these, and would
    // otherwise stay the same for ever. Missed turns are played in order, each at the moment it
    // was due.
    for (double turn; (turn = nextTurn()) <= serverTime();) {
        AtMoment then(turn);
        takeTurn();
    }
}

// People move once in a while, and settle anew in the morning. Of a time in which nobody has come the last few hours will do.
static constexpr int TurnSeconds = 15 * 60, MostTurns = 16;
// Turns are numbered by quarter hours of server time. If the map stands at turn 900 and it is now
// turn 1000, max(900, 984) + 1 gives 985, so the sixteen turns 985 to 1000 are made up for and the
// older ones skipped. A morning not yet settled goes first if it is earlier. A map that has no
// Turn yet is due at once.
static double nextMove(const Value& map) {
    int turn = std::max(map["Turn"].num(), int(serverTime() / TurnSeconds) - MostTurns) + 1;
    double morning = map["Day"].num() < serverDay() ? startOfDay(serverDay()) : Never;
    return map["Turn"] ? std::min(double(turn) * TurnSeconds, morning) : 0;
}
double MineMap::nextTurn() const { return nextMove(kept); }

void MineMap::takeTurn() {
    constexpr int challengeChance = 600, raidChance = 400;
    OnServer there(area);  // its own people play it
    if (kept["Day"].num() < serverDay()) settle();
    int turn = int(serverTime() / TurnSeconds);
    // Has to be read before Turn is set below. A map's first turn only settles people; nobody
    // challenges or raids yet.
    bool isFirst = !kept["Turn"];
    // The morning can fall into a quarter hour that has already been played; then settling was all
    // there was to do.
    if (turn <= kept["Turn"].num()) return;
    kept.set("Turn", turn);
    if (isFirst) return;
    if (luck(challengeChance)) challenge();
    if (isRaidTime(timeOfDay()) && luck(raidChance)) suffer();
    // Fills places at the richest points that came free since, one move at a time, until enrich
    // finds no more to do.
    for (std::string news; !(news = enrich()).empty();) log(news);
}

// Who is being fought stays where he is.
void MineMap::settle() {
    constexpr size_t Logged = 6;
    constexpr double Apart = 420;
    // Set so that the morning is not found due again.
    kept.set("Day", serverDay());
    for (auto& point : qoMinenodeTable) scatter(point.id);
    // Takes people in a row from a random start and wraps round at the end: with 100 people and a
    // start of 98 they are numbers 98, 99, 0, 1 and so on. The richest points are left out, as
    // enrich fills them afterwards from those who settled here.
    for (int i = 0, first = roll(0, people - 1); i < settlers[area - 1]; i++) {
        int id = firstPerson + (first + i) % people;
        std::vector<int> free;
        for (auto& point : qoMinenodeTable)
            if (!isRich(point) && slots(point.id).size() < MINE_SLOTS) free.push_back(point.id);
        // Whoever stayed because he is being fought has a slot already and must not get a second
        // one.
        if (!pointOf(id) && !free.empty()) slots(anyOf(free)).add({{"Id", id}});
    }
    std::vector<std::string> news;
    for (std::string one; !(one = enrich()).empty();) news.push_back(one);
    // Only the last six moves are told, spread over the time before now. With ten of them the log
    // gets the fifth first, dated 6 * 420 = 2520 seconds ago, and the tenth last, dated 420
    // seconds ago.
    for (size_t left = std::min(news.size(), Logged); left > 0; left--) log(news[news.size() - left], serverTime() - double(left) * Apart);
}

// The strongest of those who hold less takes what is free at the richest points; one slot in three stays for the others. "" once nobody does.
std::string MineMap::enrich() const {
    // Only people move up, never players, and only from points where no fight is going on. Players
    // do count among the holders on which the share is reckoned.
    std::vector<const qoMinenodeRecord*> free;
    int strongest = 0, wealthy = 0, all = 0;
    for (auto& point : qoMinenodeTable) {
        int holders = slots(point.id).size();
        all += holders;
        if (isRich(point)) {
            wealthy += holders;
            if (holders < MINE_SLOTS && !repairedAt(point.id)) free.push_back(&point);
        } else if (!isFoughtFor(point.id)) {
            for (Value slot : slots(point.id))
                if (int id = slot["Id"].num(); isPerson(id) && (!strongest || seniorityOf(id) > seniorityOf(strongest))) strongest = id;
        }
    }
    // Goes on while less than two thirds of all holders sit at the richest points: of 30 holders
    // 19 are too few (57 < 60), with 20 it stops (60 >= 60). Each move raises wealthy by one and
    // leaves all unchanged, so calling it again and again comes to an end.
    if (free.empty() || !strongest || 3 * wealthy >= 2 * all) return "";
    auto& point = **std::ranges::max_element(free, {}, [](auto* one) { return meritOf(*one); });
    // He leaves the old slot before he takes the new one; pointOf relies on nobody holding two.
    clear(pointOf(strongest), [strongest](int other) { return other == strongest; });
    slots(point.id).add({{"Id", strongest}});
    return nameOf(strongest) + "占领了" + nameOf(point);
}

// Somebody goes for a slot no worse than his own: a free one, or one whose holder he beats. From the richest points only the capital lures.
void MineMap::challenge() const {
    // A player's slot is entered twenty times and any other slot once, free ones included, so it
    // is drawn twenty times as often as one of those.
    constexpr int playersLure = 20;
    std::vector<std::pair<int, int>> targets;
    for (auto& point : qoMinenodeTable)
        for (int index = 0; index < MINE_SLOTS; index++)
            targets.insert(targets.end(), isPlayers(slots(point.id)[index]) ? playersLure : 1, {point.id, index});
    // Free slots are entered too, so the list is empty only if the table has no points at all.
    if (targets.empty()) return warnOfMissingRow("config/crossServer/mineNode");
    auto [target, index] = anyOf(targets);
    auto& point = qoMinenodeTable[target];
    int id = anyPerson(), from = pointOf(id);
    auto held = meritOf(qoMinenodeTable[from]), sought = meritOf(point);
    // Among the poorer points an equally good one will do, but whoever sits at one of the richest
    // moves only for something strictly better.
    if (!from || from == target || sought < held || (sought == held && isRich(point))) return;
    if (isFoughtFor(from) || repairedAt(target)) return;
    Value slot = slots(target)[index];
    int holder = slot["Id"].num();
    if (slot && (!isAssailable(slot) || !prevails(id, holder))) return;
    clear(from, [id](int other) { return other == id; });
    // The holder goes before the newcomer is added, so a full point never gets more than its
    // slots. For a free slot holder is 0, which is nobody's id, and nothing is removed.
    clear(point.id, [holder](int other) { return other == holder; });
    slots(point.id).add({{"Id", id}, {"OccupyProtectTm", after("occupyProtectCD")}});
    log(holder ? nameOf(id) + "击败" + nameOf(holder) + "，夺取了" + nameOf(point) : nameOf(id) + "占领了" + nameOf(point));
    if (auto player = playerOf(holder)) sendOff(*player, point, id);
}

// A raid from abroad, which likes the points of players best.
void MineMap::suffer() const {
    constexpr int playersLure = 6;
    if (state() == State::Idle || state() == State::Protect) return;
    std::vector<int> targets;
    // Holders are drawn, not points: one with a player and two people is entered 6 + 1 + 1 = 8
    // times, if all three are assailable. A single fight at a point keeps the whole point out, so
    // that no player's opponent vanishes.
    for (auto& point : qoMinenodeTable)
        for (Value slot : slots(point.id))
            if (!repairedAt(point.id) && isAssailable(slot) && !isFoughtFor(point.id) && isExposed(point))
                targets.insert(targets.end(), isPlayers(slot) ? playersLure : 1, slot["Id"].num());
    if (targets.empty()) return;
    int holder = anyOf(targets);
    if (prevails(anyPerson(), holder)) ruin(qoMinenodeTable[pointOf(holder)], unknownRaiders);
}

// Players keep their slots through the repair, since scatter sends off people only; their clients
// are told to fetch the new state.
void MineMap::ruin(const qoMinenodeRecord& point, const std::string& by) const {
    at(point.id).set("BreakRepairTm", after("breakRepairCD"));
    scatter(point.id);
    for (Value slot : slots(point.id))
        if (auto player = playerOf(slot["Id"].num())) player->sync(MSG_ID::WS_MineWar_GetData_Req);
    log(by + "摧毁了" + nameOf(point));
}

// Runs from the last slot to the first, because removing one moves up those behind it. moveOut
// also comes here with point 0 for somebody who holds none; that has to read as an empty list.
void MineMap::clear(int point, const Function<bool(int id)>& leaves) const {
    for (int i = slots(point).size(); i--;)
        if (leaves(slots(point)[i]["Id"].num())) slots(point).remove(i);
}

void MineMap::scatter(int point) const {
    clear(point, [&](int id) { return isPerson(id) && !isFought(slots(point).find("Id", id)); });
}

// The points of ring 2 always lie open. Those further in do so only when no point of ring 2 is
// held, so a single outer point with a holder and not in ruins still shields the capital.
bool MineMap::isExposed(const qoMinenodeRecord& point) const {
    return ringOf(point) == 2 || std::ranges::none_of(qoMinenodeTable, [&](auto& outer) { return ringOf(outer) == 2 && isHeld(outer.id); });
}

bool MineMap::isFoughtFor(int point) const {
    for (Value slot : slots(point))
        if (isFought(slot)) return true;
    return false;
}

// A row is told by x, anything else by y. All points on that line must be held; one that is empty
// or in ruins switches the buff off.
bool MineMap::isActive(const qoMinebuffRecord& buff) const {
    bool ofRow = buff.actCondition == qoMinebuffRecord::Row;
    return std::ranges::all_of(qoMinenodeTable, [&](auto& point) {
        return (ofRow ? point.x : point.y) != buff.actValue || isHeld(point.id);
    });
}

// 0 means that he holds none; callers test for it or rely on the table's answer for id 0.
int MineMap::pointOf(int id) const {
    for (auto& point : qoMinenodeTable)
        if (slots(point.id).find("Id", id)) return point.id;
    return 0;
}

State MineMap::state() const {
    if (repairedAt(capital)) return State::Protect;
    int occupants = 0;
    for (auto& point : qoMinenodeTable) occupants += slots(point.id).size();
    // The first band that is wide enough wins, so they must be listed with rising max. With 10, 30
    // and 60, 25 occupants fall into the second, and 61 go past the last and make the map Busy.
    for (Value band : mineSetting("serverMapState"))
        if (occupants <= band["max"].num()) return band["state"].num();
    return State::Busy;
}

// FightState tells whether a raid could reach the point, not whether a fight is going on there.
Value MineMap::info() const {
    Value points = Value::list(), buffs = Value::list();
    for (auto& point : qoMinenodeTable)
        points.add({{"PointId", point.id},
                    {"PlayerCount", slots(point.id).size()},
                    {"FightState", int(isExposed(point))},
                    {"BreakRepairTm", repairedAt(point.id)}});
    for (auto& buff : qoMinebuffTable) buffs.add({{"BuffId", buff.id}, {"BuffState", int(isActive(buff))}});
    return {{"PointList", points}, {"BuffList", buffs}};
}

// Lists all slots up to MINE_SLOTS, numbered from 1. A free one has zero times and no
// PlayerBaseInfo.
Value MineMap::tips(int point) const {
    Value list = Value::list();
    for (int i = 0; i < MINE_SLOTS; i++) {
        Value slot = slots(point)[i];
        Value entry = {{"Index", i + 1}, {"OccupyProtectTm", slot["OccupyProtectTm"].real()}, {"FightingTm", foughtUntil(slot)}};
        if (int id = slot["Id"].num()) entry.set("PlayerBaseInfo", area == currentServer() ? summaryOf(id) : summaryAbroad(id));
        list.add(entry);
    }
    return {{"IndexList", list}};
}

// In a raid each side fights with the altars of its own server.
Value MineMap::blessed(const Value& troop) const {
    // Shares of active buffs for the same attribute add up before they are applied: 0.25 and 0.25
    // make 1.5 times, and 1001 becomes 1501, cut to a whole number. The given troop itself is
    // changed, so passing it through twice would raise it twice.
    HeroAttributes shares{};
    for (auto& buff : qoMinebuffTable)
        if (isActive(buff)) shares.at(buff.buffAttrType) += buff.buffAddition;
    for (Value hero : troop["HeroList"]) {
        Value attrs = Value::list();
        for (Value attr : hero["HeroAttr"]) attrs.add(attrEntry(attr[0].num(), int(attr[2].real() * (1 + shares.at(attr[0].num())))));
        hero.set("HeroAttr", attrs);
    }
    describeBonus(troop, BonusKind::Altars, EAttrAdditionType::Percent, shares);
    return troop;
}

}

// ---- A player's own

static Value ownOf(Player& player) {
    Value own = player.own("MineWar");
    // Fills in the first allowance only. A count that has been spent down to 0 must still pass for
    // present here, or it would be filled up again at once.
    if (!own["AttackNum"]) own.set("AttackNum", mineSetting("initAttackNum"));
    return own;
}

// Bought actions can lift the count above the initial number, hence not a test for equality.
static bool hasAllActions(const Value& own) { return own["AttackNum"].num() >= mineSetting("initAttackNum").num(); }

static void spendActions(Player& player, int cost) {
    Value own = ownOf(player);
    if (own["AttackNum"].num() < cost) refuse(EErrorCode::NotEnoughCount);
    // The clock starts only when the count leaves its full state. With 5 as full, going from 5 to
    // 4 sets it, while going from 4 to 3 lets the time already waited stand.
    if (hasAllActions(own)) own.set("AttackRecoverTm", after("attackRecoverCD"));
    grow(own, "AttackNum", -cost);
}

// The first function tells when an action is due, Never if he has them all; the second gives one
// and starts the wait for the next.
static Due recovery(
    [](Player& player) {
        Value own = player.data["MineWar"];
        return own["AttackNum"] && !hasAllActions(own) ? own["AttackRecoverTm"].real() : Never;
    },
    [](Player& player) {
        grow(ownOf(player), "AttackNum");
        ownOf(player).set("AttackRecoverTm", after("attackRecoverCD"));
    });

// Building the MineMap is all the work, as its constructor plays the turns. The time is taken from
// a glance at the stored map, since building one just to ask would play them already.
static Due moves([](Player& player) { return player.data["MineWar"] ? nextMove(glanceByAll("MineWar")[homeOf(player)]) : Never; },
                 [](Player& player) { MineMap home(homeOf(player)); });

static int buyCost(Player& player) {
    Value prices = mineSetting("buyNumCost");
    // Prices go by how many he has bought today, and the last one holds from then on: with 20, 40
    // and 60, the fourth purchase looks up min(3, 2) = 2 and costs 60.
    return prices[std::min(player.doneToday("MineWarBuy"), prices.size() - 1)].num();
}

static Value baseInfo(Player& player) {
    MineMap home(homeOf(player));
    Value own = ownOf(player);
    auto& point = qoMinenodeTable[home.pointOf(player.id())];
    double since = own["ResCollectTm"].real();
    // The yield is full once maxOut has grown at count an hour: 80 at 10 an hour take 3600 * 80 /
    // 10 = 28800 seconds from the last collection. Without a point the id is 0 and nothing is
    // divided. With all actions at hand the stored recovery time is out of date, so a whole wait
    // from now is shown instead.
    return {{"OccupyPointId", point.id},
            {"IsDestroy", int(home.repairedAt(point.id) > 0)},
            {"AttackNum", own["AttackNum"]},
            {"AttackMaxNum", mineSetting("initAttackNum")},
            {"AttackRecoverTm", hasAllActions(own) ? Value(after("attackRecoverCD")) : own["AttackRecoverTm"]},
            {"NextAttackTm", own["NextAttackTm"].real()},
            {"BuyCost", buyCost(player)},
            {"ResCollectTm", since},
            {"ResFullTm", point.id ? since + 3600.0 * point.maxOut / point.resOut.count : 0}};
}

static Value mineData(Player& player) {
    return {{"MineWarBaseInfo", baseInfo(player)}, {"MineWarMapInfo", MineMap(homeOf(player)).info()}};
}

// Only reckons the yield and restarts the clock; the caller has to hand it out. Parts of a unit
// are dropped, as the clock starts anew from now.
static std::vector<Award> harvest(Player& player, int pointId) {
    auto& point = qoMinenodeTable[pointId];
    int count = int(point.grownIn(serverTime() - ownOf(player)["ResCollectTm"].real()));
    ownOf(player).set("ResCollectTm", serverTime());
    if (count <= 0) return {};
    return {{point.resOut.type, point.resOut.id, count}};
}

// He leaves his old point with what it has yielded.
static Value moveOut(Player& player, const MineMap& home) {
    // The old point must be looked up before its slot is cleared, as the yield depends on it.
    // Harvesting also sets ResCollectTm to now, which starts the yield at the new point, even for
    // somebody who had none. The slot returned is not in the map yet; the caller places it.
    int old = home.pointOf(player.id());
    player.gain(harvest(player, old));
    home.clear(old, [&](int id) { return id == player.id(); });
    return {{"Id", player.id()}, {"OccupyProtectTm", after("occupyProtectCD")}};
}

// ---- What he is told

static Answer data(MSG_ID::WS_MineWar_GetData_Req, [](Player& player, const Value&) { return mineData(player); });
// Gives nothing to a player who has not begun with the mines, as mineData would create his record.
static Value onceSeen(Player& player) { return player.data["MineWar"] ? mineData(player) : Value(); }
static Watch watched({.fetch = MSG_ID::WS_MineWar_GetData_Req, .view = onceSeen, .toldBy = {"WS_MineWar_"}, .clocks = {"AttackRecoverTm"}});

static Answer servers(MSG_ID::WS_MineWar_ServerList_Req, [](Player& player, const Value&) -> Value {
    Value list = Value::list();
    // Looking at the list brings the maps of all servers up to date. An attack at home costs one
    // action whatever the state; abroad it costs two while that server is Busy.
    for (int area = 1; area <= areaCount; area++) {
        MineMap map(area);
        list.add({{"ServerId", area},
                  {"SortId", area},
                  {"ServerName", areaName(area)},
                  {"MineState", map.state()},
                  {"ProtectTm", map.repairedAt(capital)},
                  {"AttackCost", area == homeOf(player) ? 1 : map.attackCost()},
                  {"SelfServer", int(area == homeOf(player))}});
    }
    return {{"ServerList", list}};
});

static Answer abroad(MSG_ID::WS_MineWar_CrossServerData_Req, [](Player&, const Value& ask) -> Value {
    return {{"TargetServerMapInfo", MineMap(ask["ServerId"].num()).info()}};
});

static Answer homePoint(MSG_ID::WS_MineWar_GetPointData_Req, [](Player& player, const Value& ask) -> Value {
    return {{"MineWarPointTipsInfo", MineMap(homeOf(player)).tips(pointOf(ask).id)}};
});
static Answer foreignPoint(MSG_ID::WS_MineWar_CrossServerPointData_Req, [](Player&, const Value& ask) -> Value {
    return {{"TargetServerPointTipsInfo", MineMap(ask["ServerId"].num()).tips(pointOf(ask).id)}};
});
static Answer logs(MSG_ID::WS_MineWar_GetLogData_Req, [](Player& player, const Value&) -> Value {
    // There is no Log until something has been written, and the client then gets an empty list.
    Value lines = MineMap(homeOf(player)).kept["Log"];
    return {{"LogList", lines ? lines : Value::list()}};
});

static Measure scores{ERankType::MineWarScore, [](const Player& player) { return Score{player.data["MineWar"]["Score"].num()}; },
                      [](const Value& person) {  // as if he had won once at home and once abroad on each of his days
                          // With an experience of 10 days that is (2 + 10) * 10 = 120.
                          return Score{int((homeScore + raidScore) * experienceOf(person["PlayerId"].num()))};
                      }};

// ---- At home

static Value withPoint(Player& player, int point, Value answer = Value::record()) {
    // Callers make their changes first, so that the answer shows the map as it is afterwards.
    answer.set("MineWarData", mineData(player));
    answer.set("MineWarPointTipsInfo", MineMap(homeOf(player)).tips(point));
    return answer;
}

// What challenging somebody and taking a free slot have in common: the point must be another than
// his own and not in ruins. The map checked is handed back for the caller to go on with.
static MineMap homeToMoveIn(Player& player, int point) {
    requireOpen(player, EFuncType::MineWar);
    MineMap home(homeOf(player));
    if (home.pointOf(player.id()) == point) refuse(EErrorCode::ConditionNotMet);
    if (home.repairedAt(point)) refuse(EErrorCode::MineWarPointDataChanged);
    return home;
}

// Ruins are tested here as well, since a point can be laid waste while a fight for it is still
// going on.
static bool hasRoom(const MineMap& home, int point) { return !home.repairedAt(point) && home.slots(point).size() < MINE_SLOTS; }

// Checks nothing itself; the caller must have made sure of hasRoom.
static void moveIn(Player& player, const qoMinenodeRecord& point) {
    MineMap home(homeOf(player));
    home.slots(point.id).add(moveOut(player, home));
    home.log(nameOf(player.id()) + "占领了" + nameOf(point));
}

static Answer occupy(MSG_ID::WS_MineWar_OccupyEmptyPoint_Req, [](Player& player, const Value& ask) {
    auto& point = pointOf(ask);
    MineMap home = homeToMoveIn(player, point.id);
    if (!hasRoom(home, point.id)) refuse(EErrorCode::MineWarPointDataChanged);
    // Comes after all the checks, so a refused request costs no action.
    spendActions(player, 1);
    moveIn(player, point);
    return withPoint(player, point.id);
});

static Answer collect(MSG_ID::WS_MineWar_CollectRes_Req, [](Player& player, const Value& ask) -> Value {
    int point = pointOf(ask).id;
    // He may have been driven out since his client last looked, and must not collect from a point
    // that is no longer his.
    if (MineMap(homeOf(player)).pointOf(player.id()) != point) refuse(EErrorCode::MineWarPointDataChanged);
    auto yield = harvest(player, point);
    if (yield.empty()) refuse(EErrorCode::ConditionNotMet);
    player.gain(yield);
    return {{"MineWarData", mineData(player)}};
});

static Answer buy(MSG_ID::WS_MineWar_BuyCount_Req, [](Player& player, const Value&) {
    requireOpen(player, EFuncType::MineWar);
    // The price depends on the number bought today, so it is paid before this purchase is counted.
    player.pay({ECommonAwardType::Diamond, 0, buyCost(player)});
    player.did("MineWarBuy");
    grow(ownOf(player), "AttackNum");
    return baseInfo(player);
});

// ---- Fights

static Value attack(Player& player, int area, int point, Value slot, int cost, const Troops& troops = {}) {
    // Also catches an empty slot, which callers pass when the opponent is no longer there.
    if (!isAssailable(slot)) refuse(EErrorCode::MineWarPointDataChanged);
    if (ownOf(player)["NextAttackTm"].real() > serverTime()) refuse(EErrorCode::ConditionNotMet);
    spendActions(player, cost);
    // The area and point are stored with the duel, and from them the result finds its way back to
    // the slot.
    Value order = openDuel(
        player, area == homeOf(player) ? homeFight : raidFight, slot["Id"].num(), {{"ServerId", area}, {"PointId", point}}, troops);
    ownOf(player).set("NextAttackTm", after("attackCD"));
    player.did("MineWar");
    if (area != homeOf(player)) player.did("MineWarCross");
    slot.set("FightingTm", serverTime() + LongestFight);  // nobody else may take the place that he is winning
    // foughtUntil asks whether this player is still online, and defenderOf lifts the hold only for
    // him.
    slot.set("Attacker", player.id());
    return {{"ServerId", area}, {"PointId", point}, {"PlayerId", slot["Id"]}, {"BattleInfo", order}};
}

// His slot, which is free for others to attack again; none if he has left it since.
static Value defenderOf(const Player& attacker, const Value& fight) {
    // Searched by the opponent's id, because positions shift when a slot before his is removed. If
    // the hold had run out and somebody else has attacked since, the fields are that one's and
    // stay.
    Value slot = MineMap(fight["ServerId"].num()).slots(fight["PointId"].num()).find("Id", fight["Opponent"]);
    if (slot["Attacker"].num() == attacker.id())
        for (auto* field : {"FightingTm", "Attacker"}) slot.remove(field);
    return slot;
}

// Abandoned fights of both kinds are given up: defenderOf is called only to free the slot, and the
// action spent is not given back.
static Arrival hasLeft([](Player& player) {  // a client that has just loaded is in no fight
    for (auto* mode : {&homeFight, &raidFight})
        if (Value fight = mode->pending(player)) {
            defenderOf(player, fight);
            mode->drop(player);
        }
});

// A lost fight brings neither score nor awards. The list is taken by value, so emptying it does
// not touch the table it came from.
static Value outcome(Player& player, const Value& fight, int score, std::vector<Award> awards) {
    if (!fight["Stars"].flag()) awards.clear();
    else grow(ownOf(player), "Score", score);
    player.gain(awards);
    return {{"Result", fight["Stars"]}, {"AwardList", awardList(awards)}, {"ResultInfo", fight["Record"]}};
}

static Answer challenge(MSG_ID::WS_MineWar_FightStart_Req, [](Player& player, const Value& ask) {
    int point = pointOf(ask).id;
    Value slot = homeToMoveIn(player, point).slots(point).find("Id", ask["PlayerId"].num());
    Value answer = attack(player, homeOf(player), point, slot, 1);
    answer.set("Index", ask["Index"].num());
    return homeFight.tellAgain(player, answer);
});

static void oust(Player& winner, Value slot, const qoMinenodeRecord& point) {
    MineMap home(homeOf(winner));
    // Must be read before the slot is overwritten, or the winner would be taken for the loser.
    int loser = slot["Id"].num();
    // The winner's Id and protection replace the loser's in the same slot, so the number of slots
    // taken does not change. His old slot is at another point, as homeToMoveIn refuses his own.
    for (auto [name, value] : moveOut(winner, home).fields()) slot.set(name, value);
    home.log(nameOf(winner.id()) + "击败" + nameOf(loser) + "，夺取了" + nameOf(point));
    if (auto other = playerOf(loser)) {
        sendOff(*other, point, winner.id());
        payDues(*other);
    }
}

static Answer challenged(MSG_ID::WS_MineWar_FightResult_Req, [](Player& player, const Value& ask) {
    Value fight = homeFight.close(player, ask), slot = defenderOf(player, fight);
    auto& point = pointOf(fight);
    bool won = fight["Stars"].flag();
    // A win leads to one of three ends: the opponent is still there and is driven out; he has gone
    // and there is room to move in; or there is none, and the action is given back and the wait
    // before the next attack lifted.
    if (won && slot) oust(player, slot, point);
    else if (won && hasRoom(MineMap(homeOf(player)), point.id)) moveIn(player, point);  // the other has moved away meanwhile
    else if (won) {
        grow(ownOf(player), "AttackNum");
        ownOf(player).remove("NextAttackTm");
        sendMail(player, "据点易主", fmt::format("主公得胜之时，对手已弃{}而去，据点也已被他人占满。本次行动力如数奉还。", point.name));
    }
    return withPoint(player, point.id, outcome(player, fight, homeScore, point.awardList));
});

static Answer raid(MSG_ID::WS_MineWar_CrossServerFightStart_Req, [](Player& player, const Value& ask) {
    requireOpen(player, EFuncType::CrossServerMineWar);
    auto& point = pointOf(ask);
    int area = ask["ServerId"].num();
    MineMap home(homeOf(player)), target(area);
    int own = home.pointOf(player.id());
    RaidBar bar = raidBar(timeOfDay(), target.state(), own, home.repairedAt(own) > 0);
    if (bar == RaidBar::Hours) refuse(EErrorCode::NotOpen);
    if (bar != RaidBar::None || area == homeOf(player)) refuse(EErrorCode::ConditionNotMet);
    if (!target.isExposed(point)) refuse(EErrorCode::MineWarPointDataChanged);
    // The raider picks the point, not the opponent: the first assailable slot is taken. If the
    // point is empty, in ruins, or all its holders are protected or being fought, the request is
    // refused below.
    if (target.isHeld(point.id))
        for (Value slot : target.slots(point.id))
            if (isAssailable(slot)) {
                int holder = slot["Id"].num();
                Troops troops{
                    home.blessed(lineup(player, Presence::Away)), target.blessed(troopOf(holder, Presence::Away)), summaryAbroad(holder)};
                return raidFight.tellAgain(player, attack(player, area, point.id, slot, target.attackCost(), troops));
            }
    refuse(EErrorCode::MineWarPointDataChanged);
});

// The raider's own server is told his name in any case; the raided one learns his server and name
// only if he does it openly.
static void destroy(Player& raider, int area, const qoMinenodeRecord& point, bool openly) {
    MineMap(area).ruin(point, openly ? fmt::format("{}区的{}", homeOf(raider), nameOf(raider.id())) : unknownRaiders);
    MineMap(homeOf(raider)).log(fmt::format("{}摧毁了{}区的{}", nameOf(raider.id()), area, nameOf(point)));
}

static Answer raided(MSG_ID::WS_MineWar_CrossServerFightResult_Req, [](Player& player, const Value& ask) {
    Value fight = raidFight.close(player, ask);
    int area = fight["ServerId"].num();
    // Has to come before the point is ruined: scatter spares whoever is being fought, so the
    // beaten holder would stay if his slot were still marked.
    defenderOf(player, fight);
    if (fight["Stars"].flag()) destroy(player, area, pointOf(fight), ask["IsNtf"].flag());
    Value answer = outcome(player, fight, raidScore, awardsIn(mineSetting("crossServerWinAward")));
    answer.set("MineWarData", mineData(player));
    answer.set("TargetServerMapInfo", MineMap(area).info());
    return answer;
});

void server::settleAtMine(Player& player, int point, double since) {
    MineMap home(homeOf(player));
    // Leaves first, so that if he already had a slot at this very point, his own place becomes
    // free and nobody else is pushed out.
    Value slot = moveOut(player, home);
    home.slots(point).remove(MINE_SLOTS - 1);
    home.slots(point).add(slot);
    // Comes last, because moveOut has just set the clock to now.
    ownOf(player).set("ResCollectTm", since);
}
