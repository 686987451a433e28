// The guide book: for each feature a few small tasks, measured by what the player has done and what he owns.
#include "campaign.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/constants.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/task/qoTaskTables.h"
#include "rules/task/taskState.h"
#include "rules/tech/qoTechTable.h"
#include "server/heroes/heroes.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/people/battles.h"
#include "server/people/contests.h"
#include "server/social/friends.h"
#include <algorithm>
#include <map>
#include <vector>

// ---- What can be measured

using Measure = Function<int(Player&)>;
using Numbers = std::vector<int> (*)(Player&);  // one for each of his heroes, pieces, skills ...

// The name is kept as a bare pointer, so it has to outlive the measure. The string literals given
// in pages() do. The number is read afresh from player.done at each call.
static Measure deed(const char* name) {
    return [name](Player& player) { return player.done(name); };
}

// The biggest number wins: tempers 3, 7 and 5 measure 7. An empty list has to be caught first,
// because the maximum of an empty range is undefined; it measures 0.
static Measure highest(Numbers numbers) {
    return [numbers](Player& player) {
        auto all = numbers(player);
        return all.empty() ? 0 : std::ranges::max(all);
    };
}

// Counts how many numbers are at least the threshold: levels 8, 10 and 31 against 10 measure 2.
// The threshold itself counts, and an empty list gives 0.
static Measure reaching(Numbers numbers, int least) {
    return [=](Player& player) { return int(std::ranges::count_if(numbers(player), [least](int number) { return number >= least; })); };
}

// Gives one number for each hero, in the order of the list, so a count made by reaching() is a
// count of heroes.
static std::vector<int> ofHeroes(Player& player, const char* part, const char* field) {
    std::vector<int> all;
    for (Value hero : player.data["HeroList"]) all.push_back(hero[part][field].num());
    return all;
}

// The vector to add to comes in by value and goes out again, so a caller can gather several lists
// into one. Without it the result starts empty.
static std::vector<int> ofEntries(const Value& list, const char* field, std::vector<int> all = {}) {
    for (Value entry : list) all.push_back(entry[field].num());
    return all;
}

// The entries of all heroes end up in one flat vector. So reaching(skillLevels, 10) counts skills
// and not heroes: two skills of one hero weigh as much as one skill each of two.
static std::vector<int> ofHeroLists(Player& player, const char* list, const char* field) {
    std::vector<int> all;
    // The vector is moved into the call and assigned back from its result, so what earlier heroes
    // gave is kept and not copied for each hero.
    for (Value hero : player.data["HeroList"]) all = ofEntries(hero[list], field, std::move(all));
    return all;
}

// A piece counts the same in the bag as on a hero. The worn one lies a step deeper, under "Equip",
// which is why the second list can't go through ofEntries.
static std::vector<int> ofPieces(Player& player, const char* field) {
    std::vector<int> all = ofEntries(player.data["BagEquipList"], field);
    for (Value hero : player.data["HeroList"])
        for (Value worn : hero["EquipList"]) all.push_back(worn["Equip"][field].num());
    return all;
}

// An entry in the list of techs knows its id and level but is not asked for its type; that comes
// from the rule table, by TechId.
static std::vector<int> ofTechs(Player& player, ETechType type) {
    std::vector<int> all;
    for (Value tech : player.show("TechList"))
        if (qoTechTable[tech["TechId"].num()].type == type) all.push_back(tech["Level"].num());
    return all;
}

// These are plain functions because Numbers is a bare function pointer, which can't hold a lambda
// with captures. They differ in the part and field they read.
static std::vector<int> heroLevels(Player& player) { return ofHeroes(player, "HeroBaseInfo", "Level"); }
static std::vector<int> heroQualities(Player& player) { return ofHeroes(player, "HeroBaseInfo", "Quality"); }
static std::vector<int> heroStars(Player& player) { return ofHeroes(player, "HeroBaseInfo", "Star"); }
static std::vector<int> knowledgePoints(Player& player) { return ofHeroes(player, "HeroBaseInfo", "KnowledgeExp"); }
static std::vector<int> knowledgeLevels(Player& player) { return ofHeroes(player, "HeroBaseInfo", "KnowledgeLevel"); }
static std::vector<int> trainingStages(Player& player) { return ofHeroes(player, "WashInfo", "Level"); }
// These are ids and not levels. With a threshold of 1, reaching() counts the heroes whose
// MasterTid is set to 1 or more.
static std::vector<int> masters(Player& player) { return ofHeroes(player, "PartnerInfo", "MasterTid"); }
static std::vector<int> skillLevels(Player& player) { return ofHeroLists(player, "SkillList", "Level"); }
// Ids again: against a threshold of 1 each entry with a FateId of 1 or more counts, over all
// heroes together.
static std::vector<int> chosenFates(Player& player) { return ofHeroLists(player, "FateEquipList", "FateId"); }
static std::vector<int> pieceLevels(Player& player) { return ofPieces(player, "Level"); }
static std::vector<int> pieceQualities(Player& player) { return ofPieces(player, "Quality"); }
static std::vector<int> pieceStars(Player& player) {  // whole ones: each attempt brings a half
    std::vector<int> all = ofPieces(player, "Star");
    // Whole division drops the odd half: 5 halves are 2 stars, and 1 half is none yet.
    for (int& star : all) star /= 2;
    return all;
}
static std::vector<int> pieceTempers(Player& player) { return ofPieces(player, "CLevel"); }
static std::vector<int> shapeLevels(Player& player) { return ofTechs(player, ETechType::Formation); }
static std::vector<int> supportLevels(Player& player) { return ofTechs(player, ETechType::Parter); }
static std::vector<int> templeLevels(Player& player) { return ofEntries(player.show("TempleInfo"), "Level"); }

static int friendCount(Player& player) { return int(friendsOf(player).size()); }
static int godLevel(Player& player) { return player.show("GodInfo")["Level"].num(); }

// Gives 1 or 0, so it can stand among the counts. A rank of 0 or less counts as having none, hence
// the first test; without it such a player would pass as better than the first.
static int isAmongArenasBest(Player& player) {
    constexpr int Best = 50;
    return bestArenaRank(player) > 0 && bestArenaRank(player) <= Best;
}

// A chapter counts as soon as its last level has a star at the elite grade. The levels before it
// are not looked at.
static int eliteChapters(Player& player) {
    auto isCleared = [&](auto& force) { return starsOf(player, qoForceSetTable.getLastLevelId(force.id), ELevelType::Elite) > 0; };
    return int(std::ranges::count_if(qoForceTable, isCleared));
}

// Looks up one tech by its id instead of going by type, as ofTechs does.
static int alchemyLevel(Player& player) {
    constexpr int AlchemyTech = 3002;
    return player.data["TechList"].find("TechId", AlchemyTech)["Level"].num();
}

// ---- The pages

namespace {
// Those that no lock of the client names
enum Page {
    // These numbers share their keys with EFuncType in the map below, and a key given twice there
    // would lose its second row. They are also the keys under which the counts and the taken
    // awards are saved, so a name put in the middle would shift those after it onto other
    // features' records.
    HeroLevel = 35,
    HeroQuality,
    Tavern = 39,
    Alchemy,
    PieceLevel,
    Skills,
    HeroStars,
    PieceQuality,
    Shapes,
    Support,
    Treasure,
    Office
};
}

// By feature, in the order of its rows in the table of tasks.
static const std::map<int, std::vector<Measure>>& pages() {
    using F = EFuncType;
    // Qualities are compared as numbers, so a better hero also counts for the lower steps: heroes
    // of 2, 6 and 11 measure 3, 2 and 1 in the three tasks.
    constexpr int PurplePlusFive = 6, GoldenHero = 11;
    // The place in a row is the task's index less one, so measures must not be reordered or left
    // out. The same measure given twice is meant: each task holds it against a maxCount of its
    // own.
    static const std::map<int, std::vector<Measure>> all = {
        {F::Friends, {friendCount, deed("FriendAction"), deed("FriendGiveTili")}},
        {F::Chat, {deed("Chat"), deed("Chat")}},
        {F::DailyTask, {deed("DailyTask"), deed("ActiveDay"), deed("DailyTask")}},
        {F::Arena, {deed("Arena"), deed("ArenaLike"), isAmongArenasBest}},
        {F::Trial, {deed("Trial"), deed("Trial")}},
        {F::Tech, {deed("TechUpgrade"), deed("TechUpgrade")}},
        {F::Legion, {deed("LegionJoin"), deed("LegionDonate"), deed("LegionBoss")}},
        {F::World, {deed("WorldResOccupy"), deed("WorldResGain"), deed("WorldTask")}},
        {F::Shop, {deed("ShopBuy"), deed("ShopBuy")}},
        {F::Bgz, {deed("Bgz"), deed("BgzBox"), deed("BgzBox")}},
        {F::EliteLevel, {deed("EliteLevel"), eliteChapters, deed("EliteLevel")}},
        {F::NightmareLevel, {deed("NightmareLevel"), deed("NightmareChapter")}},
        {F::Pata, {deed("Pata"), deed("TowerLayer"), deed("TowerLayer")}},
        {F::Smelt, {deed("EquipDecompose"), deed("GemCompose")}},
        {F::HeroRefresh, {deed("HeroXilian"), reaching(trainingStages, 2), reaching(trainingStages, 2)}},
        {F::GemSet, {deed("GemHole"), deed("GemSet"), deed("GemSet")}},
        {F::Cuilian, {deed("EquipCuilian"), highest(pieceTempers)}},
        {F::EquipUpStar, {deed("EquipUpStar"), highest(pieceStars)}},
        {F::Fate, {reaching(heroLevels, 1), reaching(heroLevels, 1), reaching(chosenFates, 1)}},
        {F::God, {deed("GodUpgrade"), deed("GodSkillUp"), godLevel}},
        {F::Maze, {deed("MazeDesign"), deed("MazeWin"), deed("MazeWin")}},
        {F::CrossServer, {deed("CrossServer"), deed("CrossServer")}},
        {F::MineWar, {deed("MineWar"), deed("MineWar"), deed("MineWarCross")}},
        {F::HeroSoul, {deed("SoulLit"), deed("SoulLit")}},
        {HeroLevel, {reaching(heroLevels, 10), reaching(heroLevels, 10), reaching(heroLevels, 30)}},
        {HeroQuality, {reaching(heroQualities, 2), reaching(heroQualities, PurplePlusFive), reaching(heroQualities, GoldenHero)}},
        {F::Knowledge, {reaching(knowledgePoints, 1), highest(knowledgeLevels)}},
        {F::Temple, {highest(templeLevels), highest(templeLevels)}},
        {Tavern, {deed("NormalBar"), deed("HighBar"), deed("BarDraw")}},
        {Alchemy, {alchemyLevel, alchemyLevel}},
        {PieceLevel, {deed("EquipUpgrade"), highest(pieceLevels), reaching(pieceLevels, 20)}},
        {Skills, {highest(skillLevels), reaching(skillLevels, 10), highest(skillLevels)}},
        {HeroStars, {reaching(heroStars, 3), reaching(heroStars, 3), reaching(heroStars, 5)}},
        {PieceQuality, {deed("EquipQualityUpgrade"), reaching(pieceQualities, EItemQuality::Golden)}},
        {Shapes, {reaching(shapeLevels, 2), reaching(shapeLevels, 2), highest(shapeLevels)}},
        {Support, {reaching(supportLevels, 1), supportersOf}},
        {Treasure, {deed("Treasure"), deed("Treasure")}},
        {Office, {deed("OfficeAward"), deed("OfficeAward")}},
        {F::Follower, {reaching(masters, 1), reaching(masters, 1)}},
    };
    return all;
}

// An empty value means that the feature has no guide entry, either because its guideBookTime is 0
// or because it has no measures here. book() leaves it out, and award refuses it.
static Value entryOf(Player& player, const qoFunctionUnlockRecord& func) {
    auto page = pages().find(func.id);
    if (!func.guideBookTime || page == pages().end()) return {};
    Value tasks = Value::list(), counted = player.own("GuideBookCounted")[std::to_string(func.id)];
    // Tasks may be fulfilled before the feature opens. Starting from this flag keeps the entry at
    // Task_Going until then.
    bool done = hasOpened(player, func.id);
    for (auto& measure : page->second) {
        // The index follows from the tasks added so far, so it starts at 1, while the reported
        // counts are read from 0.
        int index = tasks.size() + 1, need = qoFunctionTaskTable.at(func.id, index).maxCount;
        // The greater of the present measure and the last reported count holds: with 3 friends
        // reported and 1 left, it stays 3.
        int count = std::max(measure(player), counted[index - 1].num());
        // What is shown stops at the goal, so 7 of 5 reads as 5. That capped number is also what
        // gets saved as reported, and it is still enough to fulfil the task.
        tasks.add({{"Index", index}, {"Count", std::min(count, need)}});
        done &= count >= need;
    }
    // Taken comes before the other states, so an entry whose award was given stays so whatever the
    // measures say now.
    int state = player.own("GuideBookTaken")[std::to_string(func.id)] ? Task_Taken : done ? Task_Waiting : Task_Going;
    return {{"FuncType", func.id}, {"State", state}, {"AchieveList", tasks}};
}

static Value book(Player& player) {  // in the order in which they open
    // Gives the level by which the entries are sorted. It is an order for the page only; whether a
    // feature is open is asked of hasOpened.
    auto opens = [](const Value& entry) {
        auto& func = qoFunctionUnlockTable[entry["FuncType"].num()];
        if (func.id == EFuncType::Temple) return MAX_ROLE_LEVEL;  // it waits for a hero of eight stars
        constexpr int AfterTheFirstLessons = 5;
        // What counts is the chapter after the required one: with requireForce 3 the loginLevel of
        // chapter 4 is used. This goes before requireLevel if both are set.
        if (func.requireForce) return qoForceTable[func.requireForce + 1].loginLevel;
        return func.requireLevel ? func.requireLevel : AfterTheFirstLessons;
    };
    Value entries = Value::list();
    for (auto& func : qoFunctionUnlockTable)
        if (Value entry = entryOf(player, func)) entries.add(entry);
    entries.sort([&](const Value& a, const Value& b) { return opens(a) < opens(b); });
    return entries;
}
static Block block("GuideBook", book);
static Watch watched({.fetch = MSG_ID::WS_GuideBook_GetData_Req, .view = book, .toldBy = {"WS_GuideBook_"}});

// His client asks after each change. What it has been told stays so, though pieces are melted and friends leave.
static Answer data(MSG_ID::WS_GuideBook_GetData_Req, [](Player& player, const Value&) -> Value {
    // The book is built before anything is saved, since it merges the old counts with the new
    // measures. Saving bare measures instead would let a count fall.
    Value all = book(player);
    for (Value entry : all) {
        Value counts = Value::list();
        for (Value task : entry["AchieveList"]) counts.add(task["Count"]);
        // The list keeps the order of the tasks, because entryOf reads it back by position under
        // the same key.
        player.own("GuideBookCounted").set(entry["FuncType"].text(), counts);
    }
    return {{"GuideBook", all}};
});

static Answer award(MSG_ID::WS_GuideBook_Award_Req, [](Player& player, const Value& ask) -> Value {
    auto& func = qoFunctionUnlockTable[ask["FuncType"].num()];
    // The state is worked out anew from the player's data; the request gives no more than the
    // feature's number.
    Value entry = entryOf(player, func);
    if (!entry) refuse(EErrorCode::InvalidId);
    if (stateOf(entry) == Task_Taken) refuse(EErrorCode::AwardAlreadyGain);
    if (stateOf(entry) != Task_Waiting) refuse(EErrorCode::ConditionNotMet);
    // entryOf reads this mark as Task_Taken, so asking again ends at the refusal above.
    player.own("GuideBookTaken").set(std::to_string(func.id), 1);
    player.gain(func.AwardList);
    // Built again after the mark is set, so that the answer already shows the entry as taken.
    return {{"GuideBook", book(player)}};
});
