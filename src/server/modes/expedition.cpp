// The tomb. Each morning it closes over again: eight layers, in each of which one of five guarded holes leads down.
// Today's raid is kept in the form of BgzInfo; what lasts is the score, what has been taken for it, and the deepest layer.
#include "expedition.h"
#include "rules/common/keyed.h"
#include "rules/expedition/qoBgzTables.h"
#include "rules/player/qoPlayerUpgradeTable.h"
#include "rules/shop/qoVipTable.h"
#include "server/heroes/boxes.h"
#include "server/heroes/heroes.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/calendar.h"
#include "server/host/locks.h"
#include "server/people/battles.h"
#include "server/people/contests.h"
#include "server/people/fights.h"
#include "server/people/foes.h"
#include "server/people/people.h"
#include "server/versus/rank.h"
#include "worldmap.h"
#include <algorithm>
#include <cmath>

// Runs a daily descent through guarded layers. raidOf gives the day's raid to all requests,
// guardOf builds the guard of a hole out of one of the world's people, start opens the fight and
// notes the hole, and finish marks it and calls passLayer when it was the way down. After that
// State is 1 and the layer's box has to be opened before the next fight. A reset begins the raid
// again on the same day, and only then can sweep run through the layers without battles.
static constexpr FightMode tombFight{"Tomb"};

// ---- Today's raid

static void arrive(Value raid, int level) {
    Value holes = Value::list();
    for (int hole = 0; hole < BgzHoles; hole++) holes.add({{"State", 0}});
    raid.set("CurLevel", level);
    raid.set("LayerList", holes);
}

// Clears what belongs to one raid. ResetCount, Passed, Might and DayScore are the day's and stay
// as they are through a reset.
static void enter(Value raid) {
    arrive(raid, 1);
    raid.set("State", 0);
    raid.set("DayFightCnt", 0);
    raid.set("LineList", Value::list());
}

static Value raidOf(Player& player) {
    Value raid = player.today("Tomb");
    // Layers count from 1, so a level of 0 means that today's raid hasn't begun.
    if (!raid["CurLevel"]) enter(raid);
    return raid;
}

static Morning closed([](Player& player) { raidOf(player); });

static int levelOf(const Value& raid) { return raid["CurLevel"].num(); }
static bool hasFights(const Value& raid) { return raid["DayFightCnt"].num() < bgzCommon("dayFightCnt").num(); }
static bool hasResets(Player& player) { return raidOf(player)["ResetCount"].num() < qoVipTable[player.vip()].bgzReset; }

static Value bgzInfo(Player& player) {
    Value raid = raidOf(player), kept = player.data["TombScore"];
    Value info = {
        {"LayerList", raid["LayerList"]},
        {"LineList", raid["LineList"]},
        {"TotalScore", kept["Total"].num()},
        {"ScoreAwardList", kept["Taken"] ? kept["Taken"] : Value::list()},
        {"TotalFightCnt", bgzCommon("dayFightCnt")},
        {"TotalResetCount", qoVipTable[player.vip()].bgzReset}};
    for (auto* count : {"CurLevel", "State", "DayScore", "DayFightCnt", "ResetCount"}) info.set(count, raid[count].num());
    return info;
}

static Value whole(Player& player) { return {{"BgzInfo", bgzInfo(player)}}; }
static Block block("BgzInfo", bgzInfo);
static Watch watched({.fetch = MSG_ID::WS_SyncData_GameInfo_Req, .block = "BgzInfo", .toldBy = {"WS_Bgz_"}});
static Measure scores{
    ERankType::Bgz,
    [](const Player& player) {
        Value kept = player.data["TombScore"];
        // The player is const here, so today's record is read directly instead of through raidOf,
        // which may write. The clamp is needed because CurLevel goes one past the last layer once
        // that is passed.
        int deepest = std::max(kept["Deepest"].num(), levelOf(player.data["Today"]["Tomb"]));
        return Score{kept["Total"].num(), std::clamp(deepest, 1, BgzLayers)};
    },
    [](const Value& person) {  // as if he had come as deep on each of his days
        // A person of level 65 is taken to pass 6 layers a day, which earns the scores of layers 1
        // to 6 together.
        int layers = std::clamp(person["Level"].num() / 10, 1, BgzLayers), daily = 0;
        for (int layer = 1; layer <= layers; layer++) daily += bgzLayer(layer)["score"].num();
        return Score{int(daily * experienceOf(person["PlayerId"].num())), layers};
    }};
static Answer info(MSG_ID::WS_Bgz_GetInfo_Req, [](Player& player, const Value&) { return whole(player); });

static Value openRaid(Player& player) {
    requireAwake(player, EFuncType::Bgz);
    return raidOf(player);
}

static Value unfinishedRaid(Player& player) {
    Value raid = openRaid(player);
    // An unopened box blocks the way, because emptyBox finds its layer as the one before CurLevel
    // and would miss it after another step.
    if (raid["State"].flag() || levelOf(raid) > BgzLayers) refuse(EErrorCode::ConditionNotMet);
    return raid;
}

int server::tombLayersPassed(Player& player) { return raidOf(player)["Passed"].num(); }
bool server::isTombOver(Player& player) { return !hasFights(raidOf(player)) && !hasResets(player); }

// ---- Guards: a match for him as he was at his first look of the day, more so with each layer

static double mightToday(Player& player) {
    Value raid = raidOf(player);
    // Kept from the first look on, so growing stronger during the day doesn't make the guards
    // stronger, not even after a reset.
    if (!raid["Might"]) raid.set("Might", provenPower(player));
    return raid["Might"].real();
}

// Fits out the person's heroes as they would be at the given level. power is set anew on each
// call, since guardOf tries one level after another.
static Value troopAt(int person, int level, double& power) {
    Value heroes = personHeroes(person);
    power = 0;
    for (Value hero : heroes) {
        auto& kind = qoHeroTable[heroAt(person, hero["Index"].num(), level)];
        HeroGrade grade = gradeAt(kind, level);
        hero.set("TemplateId", kind.id);
        hero.set("Level", grade.level);
        hero.set("Quality", grade.quality);
        hero.set("Star", grade.star);
        hero.set("FV", fightValueOf(attributesOf(kind, grade)));
        power += hero["FV"].real();
    }
    return heroes;
}

static Value guardOf(Player& player, const Value& ask) {
    Value raid = unfinishedRaid(player);
    int hole = ask["Index"].num();
    // Holes are numbered from 1 and LayerList from 0. A hole already beaten can't be fought again.
    if (hole < 1 || hole > BgzHoles || raid["LayerList"][hole - 1]["State"].flag()) refuse(EErrorCode::InvalidId);
    double wanted = mightToday(player) * bgzLayer(levelOf(raid))["difficultyPower"].real(), power = 0;
    // Day, layer and hole alone make this number, and the wanted power is fixed for the day too,
    // so meet and start arrive at the same guard. With five holes, layer 1 hole 5 gives 10 and
    // layer 2 hole 1 gives 11, so no two in a raid share one.
    int person = personOfPower(wanted, 3 * serverDay() + levelOf(raid) * BgzHoles + hole);
    // Tried from the highest level downwards until the troop is no stronger than wanted, or level
    // 1 is reached.
    int level = qoPlayerUpgradeTable.maxLevel();
    Value heroes = troopAt(person, level, power), tips = tipsOf(person);
    while (power > wanted && level > 1) heroes = troopAt(person, --level, power);
    tips.set("Level", level);
    // Shows the power aimed at rather than the troop's own, as Strength makes up most of the
    // difference.
    tips.set("FV", std::round(wanted));
    constexpr double Handicap = 0.96;  // so that the deepest layer falls about as often as it stands
    // For a wanted 1000 and a troop of 800 the ratio is 0.96 * 1000 / 800 = 1.2. The inner max
    // avoids dividing by zero, the outer one keeps a troop from being weakened.
    return {
        {"PlayerTipsInfo", tips}, {"HeroList", heroes}, {"Strength", strengthFor(std::max(Handicap * wanted / std::max(power, 1.0), 1.0))}};
}

static Answer meet(MSG_ID::WS_Bgz_GetBossInfo_Req, [](Player& player, const Value& ask) -> Value {
    return {{"PlayerTipsInfo", guardOf(player, ask)}};
});

// ---- Fights

static void passLayer(Player& player, int stars, std::vector<Award>& awards) {
    constexpr int ScoreOfACoin = 10;
    // All that concerns the passed layer has to be read and written before arrive below moves
    // CurLevel on and replaces the holes.
    Value raid = raidOf(player), layer = bgzLayer(levelOf(raid));
    // With a layer score of 100 and a rate of 0.8 for his stars he gets 80 points, and 8 coins
    // further down.
    int score = int(layer["score"].real() * bgzCommon("scoreRate").find("result", stars)["rate"].real());
    grow(raid, "DayScore", score);
    grow(player.own("TombScore"), "Total", score);
    for (Value fixed : layer["fixedList"]) awards.push_back({fixed["awardType"].num(), fixed["awardId"].num(), fixed["awardCount"].num()});
    awards.push_back({ECommonAwardType::Bgz, 0, score / ScoreOfACoin});
    raid["LineList"].add({{"Level", levelOf(raid)}, {"Index", tombHole(player, levelOf(raid) - 1)}});
    raid.set("Passed", std::max(raid["Passed"].num(), levelOf(raid)));
    raid.set("State", 1);
    arrive(raid, levelOf(raid) + 1);
    // After arrive on purpose: the deepest layer is the one reached, not the one passed.
    player.data["TombScore"].set("Deepest", std::max(player.data["TombScore"]["Deepest"].num(), levelOf(raid)));
}

static Answer start(MSG_ID::WS_Bgz_FightStart_Req, [](Player& player, const Value& ask) -> Value {
    // guardOf also makes the checks: the raid must be awake and unfinished, and the hole valid and
    // unbeaten.
    Value guard = guardOf(player, ask), raid = raidOf(player);
    if (!hasFights(raid)) refuse(EErrorCode::NotEnoughCount);
    std::vector<Foe> foes;
    for (Value hero : guard["HeroList"])
        foes.push_back({hero["TemplateId"].num(), hero["Level"].num(), hero["Index"].num(), guard["Strength"].real()});
    Value troop = wave(foes);
    troop.set("BattleGod", personTroop(guard["PlayerTipsInfo"]["PlayerId"].num())["BattleGod"]);
    Value order = battle(player, {lineup(player)}, {troop}, guard["PlayerTipsInfo"]);
    // Counted at the start, so a fight that is lost or never finished is used up as well.
    grow(raid, "DayFightCnt");
    raid.set("Hole", ask["Index"].num());  // gone when a morning, a reset or a sweep comes before the result
    tombFight.open(player, order);
    return tombFight.tellAgain(player, {{"BattleInfo", order}});
});

static Answer finish(MSG_ID::WS_Bgz_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value raid = raidOf(player);
    int stars = tombFight.close(player, ask)["Stars"].num(), hole = raid["Hole"].num();
    std::vector<Award> awards;
    if (stars && hole) {
        awards = bgzLevelAward(levelOf(raid));
        // Every beaten hole is marked and brings the layer's award, whether or not it leads down.
        // This comes before passLayer, which puts new holes in place.
        raid["LayerList"][hole - 1].set("State", 1);
        if (hole == tombHole(player, levelOf(raid) - 1)) passLayer(player, stars, awards);
    } else if (stars) tellItCameLate(player, "摸金校尉");
    raid.remove("Hole");
    // The layer's fixed awards and coins are in the list by now, so they take part in the
    // doubling.
    doubleDrop(player, EActDoubleDropType::Bgz, awards);
    player.gain(awards);
    player.did("Bgz");
    return {{"BgzInfo", bgzInfo(player)},
            {"Result", stars},
            {"AwardList", awardList(summed(awards))},
            {"BaseInfo", player.data["BaseInfo"]},
            {"GodInfo", player.show("GodInfo")}};
});

// ---- Awards

static std::vector<Award> emptyBox(Player& player) {  // of the layer that he has passed
    Value raid = raidOf(player);
    std::vector<Award> awards;
    // passLayer has already moved on, hence the layer before. Each entry holds what to draw from
    // and how many times.
    for (Value box : bgzLayer(levelOf(raid) - 1)["boxAward"])
        for (int i = 0; i < box[1].num(); i++) draw(box[0].num(), awards);
    raid.set("State", 0);
    player.did("BgzBox");
    return awards;
}
static void openBox(Player& player) { player.gain(emptyBox(player)); }

static Owed unopened("摸金校尉", [](Player& player) {
    Value raid = raidOf(player);
    std::vector<Award> left;
    // The awards are handed back here, not given as openBox does.
    if (raid["State"].flag()) left = emptyBox(player);
    return left;
});

static Unused resets("摸金校尉", [](Player& player) {
    Value raid = player.today("Tomb");
    // Each reset costs the same, whatever its number. No fight since the last one means that it
    // wasn't used.
    return paidInVain(raid["ResetCount"].num(), !raid["DayFightCnt"].flag(), [](int) { return bgzCommon("resetCostDiamond").num(); });
});

static Answer box(MSG_ID::WS_Bgz_GetAward_Req, [](Player& player, const Value&) {
    if (!raidOf(player)["State"].flag()) refuse(EErrorCode::ConditionNotMet);
    openBox(player);
    return whole(player);
});

static Answer scored(MSG_ID::WS_Bgz_GetScoreAward_Req, [](Player& player, const Value& ask) {
    auto* row = qoBgzScoreAwardTable.find(ask["Score"].num());
    Value kept = player.own("TombScore"), taken = kept["Taken"];
    if (!row) refuse(EErrorCode::InvalidId);
    if (taken.find("Score", row->score)) refuse(EErrorCode::AwardAlreadyGain);
    if (kept["Total"].num() < row->score) refuse(EErrorCode::ConditionNotMet);
    taken.add({{"Score", row->score}});
    // At the first claim there is no Taken yet, so the list must be stored after the addition.
    kept.set("Taken", taken);
    player.gain(row->awardList);
    return whole(player);
});

// ---- A second raid, which can be swept

static Answer reset(MSG_ID::WS_Bgz_Reset_Req, [](Player& player, const Value&) {
    Value raid = openRaid(player);
    if (player.vip() < BgzResetVip) refuse(EErrorCode::NotEnoughVipLevel);
    if (!hasResets(player)) refuse(EErrorCode::NotEnoughCount);
    player.pay({ECommonAwardType::Diamond, 0, bgzCommon("resetCostDiamond").num()});
    // Before enter, which sets State to 0 and the layer to 1, and with that the waiting box would
    // be lost.
    if (raid["State"].flag()) openBox(player);
    grow(raid, "ResetCount");
    raid.remove("Hole");
    enter(raid);
    return whole(player);
});

// Counts as a win with three stars that finds the way down at once, so a layer costs one fight.
// The box is opened straight away, which leaves State at 0 for the next layer.
static void sweepLayer(Player& player) {
    auto awards = bgzLevelAward(levelOf(raidOf(player)));
    passLayer(player, EBattleResult::Win3, awards);
    grow(raidOf(player), "DayFightCnt");
    doubleDrop(player, EActDoubleDropType::Bgz, awards);
    player.gain(awards);
    player.did("Bgz");
    openBox(player);
}

static Answer sweep(MSG_ID::WS_Bgz_SaoDang_Req, [](Player& player, const Value&) {
    Value raid = unfinishedRaid(player);
    // The day's first raid has to be fought; only one begun by a reset can be swept.
    if (!raid["ResetCount"].flag()) refuse(EErrorCode::ConditionNotMet);
    if (!hasFights(raid)) refuse(EErrorCode::NotEnoughCount);
    raid.remove("Hole");
    while (levelOf(raid) <= BgzLayers && hasFights(raid)) sweepLayer(player);
    return whole(player);
});

// Neither fights nor depth are checked here, so the caller must not ask for more layers than are
// left below him.
void server::raidTomb(Player& player, int layers, int score) {
    grow(player.own("TombScore"), "Total", score);
    for (int i = 0; i < layers; i++) sweepLayer(player);
}
