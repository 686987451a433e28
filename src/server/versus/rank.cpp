// The rankings, and the contest that pays for places in seven of them. It is held once, in the world's first week.
#include "rank.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/texts.h"
#include "rules/rank/qoRankTables.h"
#include "rules/shop/qoVipTable.h"
#include "server/heroes/heroes.h"
#include "server/host/Watch.h"
#include "server/legion/legions.h"
#include "server/modes/campaign.h"
#include "server/people/contests.h"
#include "server/people/others.h"
#include "server/social/mail.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>

// Builds ordered lists of players, people, legions and heroes, and settles a contest over them. A
// Measure turns a player or a person into a Score; entrants merges and sorts both, and ranking
// makes the client's answer from that, comparing places with the snapshot of placesBefore. nextEnd
// tells when settlement is due: it first opens the contest, later freezes each category's list in
// shared data and mails the awards. noteTimes has to record when a player came to a value, because
// entrants orders equals by that time.
static constexpr int listed = 50, day = 86400, contestDays = 7;

// ---- What is measured

static int levelOf(const Value& person) { return person["Level"].num(); }
// Fixed for each id, from 0 to range - 1, so a person's score doesn't jump between two requests:
// id 8 with a range of 5 gives 248 % 5 = 3.
static int quirk(const Value& person, int range) { return person["PlayerId"].num() * 31 % range; }  // so that equals differ a little

static int furthestLevel(const Player& player) {  // levels are won in their order
    // A binary search, so every level with stars must stand before those without; a gap would lead
    // it astray. next is the first level not won, and the one before it is the answer. With none
    // won, the 0 keeps the player out of the list.
    auto* next = std::ranges::partition_point(qoForceSetTable, [&](auto& level) { return starsOf(player, level.id) > 0; });
    return next == qoForceSetTable.begin() ? 0 : next[-1].id;
}

// Where players of that level usually stand: at first they pass all that has opened, later a chapter takes them weeks.
static int usualChapter(int level) {
    int open = 1;
    for (auto& force : qoForceTable)
        if (force.loginLevel <= level) open = force.id;
    // The lower of two limits: level 45 gives 8 + 90 / 9 = 18 and level 100 gives 8 + 22 + 2 = 32,
    // unless fewer chapters are open at that level.
    return std::min(open, 8 + level * 2 / 9 + std::max(level - 98, 0));
}

static int rechargedBy(const Value& person) {  // what his VIP level asks for, and a part of the way to the next
    int vip = person["VipLevel"].num(), least = qoVipTable[vip].growthValue, next = qoVipTable[vip + 1].growthValue;
    // quirk is at most 4, so the sum stays below what the next level asks for. Dividing by 50
    // before the * 10 keeps the added part a multiple of 10: from 100 to 300 with quirk 3 it is
    // 600 / 50 * 10 = 120, in all 220.
    return vip ? least + (next - least) * quirk(person, 5) / 50 * 10 : 0;
}

// People must be scored on the same scale as players, since both are sorted together. For
// GameLevel, chapter 18 with quirk 3 becomes 180004, to stand beside the level ids of
// furthestLevel.
static Measure measures[] = {
    {ERankType::FV, [](const Player& player) { return Score{player.data["Formation"]["FV"].num()}; },
     [](const Value& person) { return Score{person["FV"].num()}; }},
    {ERankType::Level, [](const Player& player) { return Score{player.level()}; },
     [](const Value& person) { return Score{levelOf(person)}; }},
    {ERankType::GameLevel, [](const Player& player) { return Score{furthestLevel(player)}; },
     [](const Value& person) { return Score{usualChapter(levelOf(person)) * 10000 + 1 + quirk(person, 6)}; }},
    {ERankType::Consume, [](const Player& player) { return Score{player.done("SpendDiamond")}; },
     [](const Value& person) { return Score{person["VipLevel"].num() * 900 + levelOf(person) * 12}; }},
    {ERankType::Recharge, [](const Player& player) { return Score{player.done("Recharge")}; },
     [](const Value& person) { return Score{rechargedBy(person)}; }},
};

// When he came to that value, as far as it was noted; of other values nothing is known but that he has them now.
static Value reachedAt(const Player& player, ERankType type, int value) {
    Value noted = player.data["Reached"][type];
    return noted["Value"].num() == value ? noted["Tm"] : Value();
}

server::Measure::Measure(ERankType type, Score (*ofPlayer)(const Player&), Score (*ofPerson)(const Value&))
    : type(type), ofPlayer(ofPlayer), ofPerson(ofPerson), standing("Rank" + std::to_string(type), [type, ofPlayer](const Player& player) {
          Score score = ofPlayer(player);
          // entrants reads these three by index, so their order must not change.
          return Value::list({score.value, score.extra, reachedAt(player, type, score.value)});
      }) {}

static const Measure& measureOf(ERankType type) {
    for (auto* measure = Measure::first; measure; measure = measure->next)
        if (measure->type == type) return *measure;
    refuse(EErrorCode::InvalidId);
}

// ---- Players by a measure

namespace {
struct Entrant {
    int id;
    Score score;
    double since;
};
}

static std::string clockText() { return SprintfHHMM(double((int64_t(serverTime()) + serverZone()) % day)); }

static Value bookOf(ERankType type) {  // Seen: the people's values and since when; Places: who stood there, and Before: an hour earlier
    Value book = shared("Rankings/" + std::to_string(type));
    if (!book["Seen"]) {
        book.set("Seen", Value::record());
        shared("Rankings").clear();  // where earlier versions had all of them
    }
    return book;
}

// The people grow in the morning. Who is seen for the first time may have done so a day earlier, but not before there was a server.
static double reachedSince(int id, bool wasSeen) {
    double from = wasSeen ? startOfDay(serverDay()) : std::max(serverTime() - 2 * day, shared("Contest")["Start"].real());
    // The id picks a fixed share of the span, 0 to 96 parts of 97. For someone seen before, at
    // 10:00, id % 97 = 48 gives 36000 * 48 / 97 = 17814 seconds after midnight, about 04:56.
    return std::floor(from + (serverTime() - from) * (id % 97) / 97);
}

static std::vector<Entrant> entrants(ERankType type) {
    auto& measure = measureOf(type);
    Value seen = bookOf(type)["Seen"];
    std::vector<Entrant> all;
    for (int id = firstPerson; id < firstPerson + people; id++) {
        Score score = measure.ofPerson(personInfo(id));
        // A person's time is set only when his value changes and then stays, or his place among
        // equals would wander from request to request. seen is a view into the shared book, so
        // setting it here also keeps it.
        if (seen[id]["Value"].num() != score.value)
            seen.set(std::to_string(id), {{"Value", score.value}, {"Tm", reachedSince(id, bool(seen[id]))}});
        all.push_back({id, score, seen[id]["Tm"].real()});
    }
    for (int id : allPlayers()) {
        Value standing = measure.standing.of(id), since = standing[2];
        // A player without a noted time counts as having come to his value just now, and so stands
        // after equals who have one.
        all.push_back({id, {standing[0].num(), standing[1].num()}, since ? since.real() : serverTime()});
    }
    std::erase_if(all, [](const Entrant& one) { return one.score.value <= 0; });
    // Highest value first, then the earlier time; extra doesn't count. What still ties keeps the
    // order of collection, people before players.
    std::ranges::stable_sort(all, {}, [](const Entrant& one) { return std::pair(-one.score.value, one.since); });
    return all;
}

static std::vector<int> placesBefore(ERankType type, const std::vector<Entrant>& now) {
    Value book = bookOf(type);
    // The first request in a new hour moves the old snapshot to Before and stores the present
    // order as Places. Before must be set first, as Places is then overwritten. Without an older
    // snapshot both are the same, and no change shows.
    if (int hour = int(serverTime() / 3600); book["Hour"].num() != hour) {
        Value places = Value::list();
        for (auto& one : now) places.add(one.id);
        book.set("Before", book["Places"] ? book["Places"] : places);
        book.set("Places", places);
        book.set("Hour", hour);
    }
    std::vector<int> before;
    for (Value id : book["Before"]) before.push_back(id.num());
    return before;
}

static Value ranking(ERankType type, int viewer) {
    auto all = entrants(type);
    auto before = placesBefore(type, all);
    Value answer = {{"RankList", Value::list()}, {"RankTime", clockText()}};
    for (int place = 1; place <= int(all.size()); place++) {
        auto& [id, score, since] = all[place - 1];
        // Goes on past the listed places only to find the viewer; settlement passes 0 to name
        // nobody, so that no SelfRankInfo gets into the kept list.
        if (place > listed && id != viewer) continue;
        Value player = summaryOf(id);
        double extra = type == ERankType::FV ? player["VipLevel"].real() : score.extra ? score.extra : since;
        auto stood = std::ranges::find(before, id);
        // Positive means he climbed: index 6 is place 7, and at place 4 now that gives 6 + 1 - 4 =
        // 3. Who wasn't in the snapshot gets 0.
        int change = stood == before.end() ? 0 : int(stood - before.begin()) + 1 - place;
        Value info = {{"Rank", place}, {"RankValue", score.value}, {"ExtraValue", extra}, {"RankChange", change}};
        if (id == viewer) answer.set("SelfRankInfo", info);
        if (place <= listed) answer["RankList"].add({{"PlayerBaseInfo", player}, {"RankInfo", info}});
    }
    return answer;
}

static Answer common(MSG_ID::WS_Rank_Comm_Req, [](Player& player, const Value& ask) {
    return ranking(ask["RankType"].num(), player.id());
});

// ---- Legions and heroes

static Value legionRanking() {
    std::vector<Value> all;
    for (auto& legion : legions())
        all.push_back(
            {{"LegionId", legion.id()},
             {"IconId", legion.badge()},
             {"Level", legion.level()},
             {"LegionName", legion.name()},
             {"FV", legion.power()},
             {"MemberCount", legion.members().size()},
             {"MaxMemberCount", legion.info()["MaxMemberCount"]}});
    std::ranges::stable_sort(all, std::greater(), [](const Value& legion) { return legion["FV"].real(); });
    Value list = Value::list();
    for (int place = 1; place <= std::min(int(all.size()), listed); place++) {
        all[place - 1].set("Rank", place);
        list.add(all[place - 1]);
    }
    return {{"RankList", list}, {"RankTime", clockText()}};
}
static Answer ofLegions(MSG_ID::WS_Rank_Legion_Req, [](Player&, const Value&) { return legionRanking(); });

static double worthOf(const Value& hero) { return infoOf(hero)["FV"].real(); }

static Value bestOf(const Player& player) {
    Value best;
    for (Value hero : player.data["HeroList"])
        if (worthOf(hero) > worthOf(best)) best = hero;
    return best;
}
static Trait bestWorth("BestHero", [](const Player& player) { return worthOf(bestOf(player)); });

static double bestWorthOf(int id) {
    if (!isPerson(id)) return bestWorth.of(id).real();
    double best = 0;
    for (Value hero : personHeroes(id)) best = std::max(best, hero["FV"].real());
    return best;
}

static Value bestHeroOf(int id) {
    if (!isPerson(id)) return bestOf(*World::here->glanceAt(id));
    Value best, heroes = personHeroes(id), troop = troopOf(id)["HeroList"];
    // heroes and troop are read with one index, so both lists must hold the same heroes in the
    // same order.
    for (int i = 0; i < heroes.size(); i++)
        if (heroes[i]["FV"].real() > worthOf(best)) {
            best = troop[i];
            best.set("HeroBaseInfo", heroes[i]);
        }
    best.set("EquipList", personEquipment(id, kindOf(best).heroType));
    return best;
}

static Answer ofHeroes(MSG_ID::WS_Rank_Hero_Req, [](Player&, const Value&) -> Value {
    std::vector<std::pair<int, double>> all;
    for (auto& owner : entrants(ERankType::FV)) all.emplace_back(owner.id, bestWorthOf(owner.id));
    std::ranges::stable_sort(all, std::greater(), [](auto& entry) { return entry.second; });
    // Cut before the details are gathered, so bestHeroOf runs for the listed owners only.
    all.resize(std::min(all.size(), size_t(listed)));
    Value list = Value::list();
    for (auto& [owner, worth] : all)
        list.add({{"Rank", list.size() + 1}, {"RankValue", worth}, {"HeroDetail", bestHeroOf(owner)}, {"PlayerBaseInfo", tipsOf(owner)}});
    return {{"RankList", list}, {"RankTime", clockText()}};
});

// ---- The contest

static constexpr struct {
    // days counts from the contest's Start: 3 ends 3 * 86400 = 259200 seconds later. contestDays
    // must stay the longest of them, as schedule takes it for the end of the whole.
    int type, days;
    const char* name;
} categories[] = {{ERankType::FV, 7, "个人战力"},      {ERankType::Level, 6, "个人等级"},     {ERankType::Consume, 5, "个人消费"},
                  {ERankType::PataLevel, 4, "定军山"}, {ERankType::GameLevel, 3, "副本进度"}, {ERankType::Legion, 3, "军团战力"},
                  {ERankType::Recharge, 3, "个人充值"}};

void server::openContest(double since) {
    // Back to midnight in the server's zone: opened at 15:30, the contest starts 55800 seconds
    // earlier, so its first day is a short one.
    shared("Contest").set("Start", since - double((int64_t(since) + serverZone()) % day));
    // With an empty Final no category is settled; opening a running contest again would therefore
    // pay again.
    shared("Contest").set("Final", Value::record());
}

static void payWinners(ERankType type, const char* name, const Value& list) {
    for (int place = 1; Value entry : list) {
        auto winners = type == ERankType::Legion ? legionById(entry["LegionId"].num()).members()
                                                 : std::vector{entry["PlayerBaseInfo"]["PlayerId"].num()};
        // Ids for which playerOf finds no player get no mail but still use up their place.
        for (int id : winners)
            if (auto player = playerOf(id))
                sendMail(*player, "开服争霸奖励", fmt::format("恭喜主公在{}榜上位列第{}名。", name, place),
                         qoOpenSerTable.getAwardByRank(place, type));
        place++;
    }
}

static Value finalListOf(ERankType type) { return shared("Contest/" + std::to_string(type)); }
static bool isSettled(ERankType type) { return bool(shared("Contest")["Final"][type]); }

// 0 without a contest makes settlement due at once, so that it opens one; Never follows when all
// categories are settled, and until then the earliest end of an unsettled one.
static double nextEnd(Player&) {
    Value contest = glance("Contest");
    double next = contest["Start"] ? Never : 0;
    for (auto& [type, days, name] : categories)
        if (!contest["Final"][type]) next = std::min(next, contest["Start"].real() + days * day);
    return next;
}

static Due settlement(nextEnd, [](Player&) {
    Value contest = shared("Contest");
    if (!contest["Start"]) return openContest(serverTime());
    for (auto& [type, days, name] : categories) {
        if (isSettled(type) || serverTime() < contest["Start"].real() + days * day) continue;
        Value last = type == ERankType::Legion ? legionRanking() : ranking(type, 0), kept = finalListOf(type);
        for (auto [field, value] : last.fields()) kept.set(field, value);
        kept.set("State", 1);
        // Marked before paying: the other way round, a failure between two mails would leave the
        // category open, and the next pass would pay the first places twice.
        contest["Final"].set(std::to_string(type), 1);
        payWinners(type, name, last["RankList"]);
    }
});

// Of equals the earlier one stands higher, and some lists tell the time.
static Settle noteTimes([](Player& player) {
    for (auto& category : categories) {
        if (category.type == ERankType::Legion) continue;
        int value = measureOf(category.type).ofPlayer(player).value;
        // Only a changed value gets a new time, so the note keeps the moment when the value was
        // first met here.
        if (player.data["Reached"][category.type]["Value"].num() != value)
            player.own("Reached").set(std::to_string(category.type), {{"Value", value}, {"Tm", serverTime()}});
    }
});

static Value schedule(Player&) {
    Value tabs = Value::list();
    double start = shared("Contest")["Start"].real(), end = start + contestDays * day;
    for (auto& category : categories)
        tabs.add({{"RankType", category.type}, {"State", int(isSettled(category.type))}, {"EndTm", start + category.days * day}});
    return {{"EndTm", end}, {"RankActList", tabs}, {"FVRank", {{"EndTm", end}}}};
}
static Block block("ActivityOp", schedule);
static Watch
    watched({.block = "ActivityOp", .toldBy = {"WS_ActivityOpenSer_GetData", "WS_Login_GameComplete"}, .pace = Watch::FromArrival});
static Answer data(MSG_ID::WS_ActivityOpenSer_GetData_Req, [](Player& player, const Value&) -> Value {
    return {{"ActivityOp", schedule(player)}};
});

static Answer category(MSG_ID::WS_ActivityOpenSer_GetRank_Req, [](Player& player, const Value& ask) -> Value {
    int type = ask["RankType"].num();
    // Checked against categories, since ranking takes any type that has a Measure.
    if (std::ranges::none_of(categories, [&](auto& known) { return known.type == type; })) refuse(EErrorCode::InvalidId);
    if (type == ERankType::Legion) player.answerAs(MSG_ID::WS_ActivityOpenSer_GetLegionRank_Ack);
    if (isSettled(type)) return finalListOf(type);
    return type == ERankType::Legion ? legionRanking() : ranking(type, player.id());
});
