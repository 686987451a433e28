// The hero trials: open by the day of the week, with a few attempts each, of which only a win spends one.
#include "rules/shop/qoVipTable.h"
#include "rules/trial/qoHeroTrialTables.h"
#include "server/heroes/heroes.h"
#include "server/host/Watch.h"
#include "server/host/calendar.h"
#include "server/host/locks.h"
#include "server/offers/targets.h"
#include "server/people/battles.h"
#include "server/people/contests.h"
#include "server/people/fights.h"
#include <algorithm>
#include <cmath>

// Lets a player fight or sweep the trials that are open today and keeps his best stars for each
// trial and difficulty. Both ways in go through attempted, which checks level, earlier stars and
// the day's attempts. A fight is opened by start, which keeps trial and level with it, and finish
// takes them from there when the result comes; sweep does without a battle. Both use reward for
// the awards and spendAttempt for the day's tally, and build the answer after that, so that it
// shows the new count.
static constexpr FightMode trialFight{"Trial"};

using Degree = qoHeroTrialDegreeRecord;

// Trial 3 at level 2 is kept under "3:2". Reading and writing the stars both go through this key.
static std::string keyOf(int trial, int level) { return std::to_string(trial) + ":" + std::to_string(level); }
static int trialStars(Player& player, int trial, int level) { return player.data["TrialStars"][keyOf(trial, level)].num(); }

static Value entryOf(Player& player, const qoHeroTrialBaseRecord& trial) {
    // Monday is 1 and Sunday 7. Day 0 gives (0 + 3) % 7 + 1 = 4, a Thursday, and day 4 gives 1, a
    // Monday.
    int weekday = (player.day() + 3) % 7 + 1;  // the days are counted from a Thursday
    // A limit of 0 stands for a day on which the trial is closed, and attempted tells the two
    // refusals apart by it.
    int limit = std::ranges::count(trial.openWeekTime, weekday) ? trial.openTimesEveryDay * qoVipTable[player.vip()].maxheroTrialTimes : 0;
    Value levels = Value::list();
    // Difficulties without a star are left out of the list.
    for (int level = ETrialLevel::Easy; level <= ETrialLevel::MaxCount; level++)
        if (int stars = trialStars(player, trial.trialId, level)) levels.add({{"TrailLevel", level}, {"MaxStar", stars}});
    return {{"TrialType", trial.trialId},
            {"FightCount", player.today("Trials")[trial.trialId].num()},
            {"LimitCount", limit},
            {"LevelList", levels}};
}

static Value allTrials(Player& player) {
    Value list = Value::list();
    for (auto& trial : qoHeroTrialBaseTable) list.add(entryOf(player, trial));
    return {{"TrialList", list}};
}
static Block block("TrialInfo", allTrials);
static Watch watched({.fetch = MSG_ID::WS_SyncData_GameInfo_Req, .block = "TrialInfo", .toldBy = {"WS_Trial_"}});
static Answer info(MSG_ID::WS_Trial_GetInfo_Req, [](Player& player, const Value&) -> Value {
    return {{"AllTrialInfo", allTrials(player)}};
});

static Target passedAll{
    ETargetTaskType::HeroTrial, [](Player& player, const qoTargetTaskRecord& target) {
        // One trial without a star at the difficulty in param2 is enough to fail the target.
        return std::ranges::all_of(qoHeroTrialBaseTable, [&](auto& trial) { return trialStars(player, trial.trialId, target.param2) > 0; });
    }};

// ---- An attempt

static const Degree& attempted(Player& player, const Value& ask) {
    requireOpen(player, EFuncType::Trial);
    auto* trial = qoHeroTrialBaseTable.find(ask["TrialType"].num());
    // An unknown trial and an unknown level both end as a null degree, so one check answers for
    // the two.
    auto* degree = trial ? qoHeroTrialDegreeTable.find(trial->trialId, ask["Level"].num()) : nullptr;
    if (!degree) refuse(EErrorCode::InvalidId);
    if (player.level() < degree->openLevel) refuse(EErrorCode::NotEnoughLevel);
    // Three stars on the difficulty just below are needed. Easy has none below it and is let
    // through.
    if (degree->difficultyId > ETrialLevel::Easy && trialStars(player, degree->trialId, degree->difficultyId - 1) < 3)
        refuse(EErrorCode::ConditionNotMet);
    Value entry = entryOf(player, *trial);
    // On a closed day the limit is 0, so even a count of 0 lands here and is told NotOpen. A count
    // of 3 with a limit of 3 is told NotEnoughCount.
    if (entry["FightCount"].num() >= entry["LimitCount"].num())
        refuse(entry["LimitCount"].flag() ? EErrorCode::NotEnoughCount : EErrorCode::NotOpen);
    return *degree;
}

static Value answerFor(Player& player, const Degree& degree) {
    return {{"TrialInfo", entryOf(player, qoHeroTrialBaseTable[degree.trialId])},
            {"TrialType", degree.trialId},
            {"Level", degree.difficultyId}};
}

static void spendAttempt(Player& player, const Degree& degree) { grow(player.today("Trials"), std::to_string(degree.trialId)); }

// Works on a copy of the degree's awards, scales them by percent and then applies the double drop.
// Whole numbers are cut off, but nothing falls below 1: 500 at 50 percent is 250, and 5 at 10
// percent would be 0 and becomes 1.
static Value reward(Player& player, const Degree& degree, int percent) {
    auto awards = degree.awardList;
    // Added before the scaling, so this gold shrinks with the percentage as well. It is as much as
    // the first award's count, and an empty award list would throw here.
    if (degree.trialId == ETrialType::GoldCopy)
        awards.push_back({ECommonAwardType::Gold, 0, awards.at(0).count});  // the statue on its wagon
    for (auto& award : awards) award.count = std::max(award.count * percent / 100, 1);
    doubleDrop(player, EActDoubleDropType::HeroTrial, awards);
    player.gain(awards);
    player.did("Trial");
    return awardList(awards);
}

// A monster's difficulty lies mostly in his health: a harder armour would let no blow through.
static Value monsters(int formatId, double health) {
    auto& list = qoHeroTrialBossTable[formatId].monsterList;
    std::vector<Foe> foes;
    for (auto& monster : list) foes.push_back({monster.monsterId, monster.level, monster.position, 1, monster.isBoss});
    Value troop = wave(foes);
    // The second walk pairs heroes with monsters by position, so it relies on wave keeping the
    // order of foes.
    for (int i = 0; auto& monster : list) {
        Value hero = troop["HeroList"][i++];
        // Difficulty 4 doubles the health, since its root is 2, while the attacks grow just by
        // about 1.32, which is 4 to the power of 0.2.
        scale(hero, EAttrType::HP, EAttrType::HP, health * std::sqrt(monster.difficulty));
        for (int attack : {EAttrType::PhysicAttack, EAttrType::MagicAttack}) scale(hero, attack, attack, std::pow(monster.difficulty, 0.2));
    }
    return troop;
}

static Value mirrorOf(Player& player, const Degree& degree) {
    Value heroes = lineup(player)["HeroList"];
    // The player's own line-up at part strength: difficulty 1 fights at 0.5 of the attributes,
    // difficulty 2 at 0.6.
    for (Value hero : heroes) scale(hero, EAttrType::Force, EAttrType::MagicDefend, 0.4 + 0.1 * degree.difficultyId);
    return {{"HeroList", heroes}};
}

// The guards of the pass come out before their general does.
static Value vanguardOf(const Degree& degree) {
    // Taken from the last wave, whose boss is left out here. That wave itself still comes in full
    // at the end.
    Value troop = monsters(degree.waves.back(), 1), guards = Value::list();
    for (Value hero : troop["HeroList"])
        if (!infoOf(hero)["Boss"].flag()) guards.add(hero);
    return {{"HeroList", guards}};
}

static Answer start(MSG_ID::WS_Trial_FightStart_Req, [](Player& player, const Value& ask) -> Value {
    auto& degree = attempted(player, ask);
    double health = degree.trialId == ETrialType::GoldCopy ? 0.03 : 1;  // a battle gives the transport a hundred times what it is told
    std::vector<Value> foes;
    for (int formatId : degree.waves)
        foes.push_back(degree.trialId == ETrialType::ImageFight ? mirrorOf(player, degree) : monsters(formatId, health));
    std::vector<Value> own{lineup(player)};
    // The vanguard goes in front of the table's waves, and the reserves stand behind the first
    // line-up.
    if (degree.trialId == ETrialType::NarrowMeet) {
        constexpr int ReserveWaves = 2;  // one for each star that can be lost
        for (Value& reserve : reserves(player, ReserveWaves)) own.push_back(reserve);
        foes.insert(foes.begin(), vanguardOf(degree));
    }
    Value order = battle(player, own, foes), answer = answerFor(player, degree);
    order.set("MaxRound", qoHeroTrialBaseTable[degree.trialId].roundCount);
    // No attempt is spent yet; finish sees to that when the fight is won.
    trialFight.open(player, order, {{"TrialType", degree.trialId}, {"Level", degree.difficultyId}});
    answer.set("BattleInfo", order);
    return answer;
});

// The transport pays for the damage done, in stars too: for one that has got away the battle gives more to who has done less.
static int starsOf(const Degree& degree, int stars, int percent) {
    // Win1 and Win2 are graded anew by the damage done: 49 percent gives Win1 and 50 gives Win2.
    // Other results, a defeat among them, pass unchanged.
    bool gotAway = degree.trialId == ETrialType::GoldCopy && (stars == EBattleResult::Win1 || stars == EBattleResult::Win2);
    return !gotAway ? stars : percent < 50 ? EBattleResult::Win1 : EBattleResult::Win2;
}

static Answer finish(MSG_ID::WS_Trial_FightResult_Req, [](Player& player, const Value& ask) -> Value {
    Value fight = trialFight.close(player, ask), awards = Value::list();
    auto& degree = qoHeroTrialDegreeTable.at(fight["TrialType"].num(), fight["Level"].num());
    // The percentage counts for GoldCopy alone; for other trials neither the stars nor the awards
    // depend on it.
    int percent = ask["HpPercent"].num(), stars = starsOf(degree, fight["Stars"].num(), percent);
    // A won transport pays at least a tenth and at most the whole: 3 percent counts as 10, and 140
    // as 100.
    if (stars > 0) awards = reward(player, degree, degree.trialId == ETrialType::GoldCopy ? std::clamp(percent, 10, 100) : 100);
    if (stars > 0 && fight["Tm"].real() >= startOfDay(player.day())) spendAttempt(player, degree);  // not one of the new day
    // Stars only rise here, so a poorer win later doesn't close the next difficulty or the sweep.
    if (stars > trialStars(player, degree.trialId, degree.difficultyId))
        player.own("TrialStars").set(keyOf(degree.trialId, degree.difficultyId), stars);
    Value answer = answerFor(player, degree);
    answer.set("Result", stars);
    answer.set("GodInfo", player.show("GodInfo"));
    answer.set("AwardList", awards);
    answer.set("BaseInfo", player.data["BaseInfo"]);
    return answer;
});

static Answer sweep(MSG_ID::WS_Trial_SaoDang_Req, [](Player& player, const Value& ask) -> Value {
    auto& degree = attempted(player, ask);
    if (!qoVipTable[player.vip()].heroTrialSweepbOpen) refuse(EErrorCode::NotEnoughVipLevel);
    if (trialStars(player, degree.trialId, degree.difficultyId) < 3) refuse(EErrorCode::ConditionNotMet);
    // Otherwise one attempt could be paid twice, here and again when finish closes the fight.
    trialFight.drop(player);  // it may have been begun with the attempt that goes now
    spendAttempt(player, degree);
    Value awards = reward(player, degree, 100), answer = answerFor(player, degree);
    answer.set("AwardList", awards);
    return answer;
});

// Writes stars without any fight: 3 for difficulties below the given one, and 1 to 3 by trial id
// for that one itself, so that trial 4 gets 1 + 4 % 3 = 2. Higher difficulties are left alone.
// Unlike finish it sets the number even where more stars stood before.
void server::passTrials(Player& player, ETrialLevel level) {
    for (auto& degree : qoHeroTrialDegreeTable)
        if (degree.difficultyId <= level)
            player.own("TrialStars")
                .set(keyOf(degree.trialId, degree.difficultyId), degree.difficultyId < level ? 3 : 1 + degree.trialId % 3);
}
