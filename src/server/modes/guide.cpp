// The guide book: for each feature a few small tasks, measured by what the player has done and what he owns.
#include "campaign.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/task/qoTaskTables.h"
#include "rules/task/taskState.h"
#include "server/heroes/heroes.h"
#include "server/host/Answer.h"
#include "server/social/friends.h"
#include <algorithm>

static int heroesWith(Player& player, const char* field, int least) {
    int count = 0;
    for (Value hero : player.list("HeroList")) count += infoOf(hero)[field].num() >= least;
    return count;
}

static int heroesWithPartner(Player& player) {
    int count = 0;
    for (Value hero : player.list("HeroList")) count += hero["PartnerInfo"]["MasterTid"].num() > 0;
    return count;
}

static int alchemyLevel(Player& player) {
    constexpr int Alchemy = 3002;
    return player.list("TechList").find("TechId", Alchemy)["Level"].num();
}

namespace {
struct Measure {
    int func, index;
    const char* deed;                        // that is counted,
    int (*count)(Player& player) = nullptr;  // or what he has reached
};
}
static const Measure measures[] = {
    {3, 2, "FriendAction"},
    {4, 1, "Chat"},
    {5, 1, "DailyTask"},
    {5, 2, "ActiveDay"},
    {6, 1, "Arena"},
    {6, 2, "ArenaLike"},
    {7, 1, "Trial"},
    {8, 1, "TechUpgrade"},
    {9, 1, "LegionJoin"},
    {9, 2, "LegionDonate"},
    {9, 3, "LegionBoss"},
    {10, 1, "WorldResOccupy"},
    {10, 2, "WorldResGain"},
    {10, 3, "WorldTask"},
    {11, 1, "ShopBuy"},
    {12, 1, "Bgz"},
    {12, 2, "BgzBox"},
    {14, 1, "EliteLevel"},
    {15, 1, "NightmareLevel"},
    {15, 2, "NightmareChapter"},
    {16, 1, "Pata"},
    {16, 2, "TowerLayer"},
    {16, 3, "TowerLayer"},
    {17, 1, "EquipDecompose"},
    {17, 2, "GemCompose"},
    {18, 1, "HeroXilian"},
    {19, 1, "GemSet"},
    {20, 1, "EquipCuilian"},
    {21, 1, "EquipUpStar"},
    {25, 1, "GodUpgrade"},
    {25, 2, "GodSkillUp"},
    {30, 1, "Dolls"},
    {26, 1, "MazeDesign"},
    {26, 2, "MazeWin"},
    {27, 1, "CrossServer"},
    {28, 1, "MineWar"},
    {3, 1, nullptr, [](Player& p) { return int(friendsOf(p).size()); }},
    {24, 1, nullptr, [](Player& p) { return p.list("HeroList").size(); }},
    {35, 1, nullptr, [](Player& p) { return heroesWith(p, "Level", 10); }},
    {35, 2, nullptr, [](Player& p) { return heroesWith(p, "Level", 10); }},
    {36, 1, nullptr, [](Player& p) { return heroesWith(p, "Quality", 2); }},
    {36, 2, nullptr, [](Player& p) { return heroesWith(p, "Quality", 6); }},
    {37, 1, nullptr, [](Player& p) { return heroesWith(p, "KnowledgeExp", 1); }},
    {40, 1, nullptr, alchemyLevel},
    {40, 2, nullptr, alchemyLevel},
    {49, 1, nullptr, heroesWithPartner},
};

static bool isOpen(Player& player, const qoFunctionUnlockRecord& func) {
    ELevelType mode = func.id == EFuncType::NightmareLevel ? ELevelType::Elite : ELevelType::Normal;
    return player.level() >= func.requireLevel &&
           (!func.requireForce || starsOf(player, qoForceSetTable.getLastLevelId(func.requireForce), mode));
}

static Value entryOf(Player& player, const qoFunctionUnlockRecord& func) {
    Value tasks = Value::list();
    bool done = isOpen(player, func);
    for (auto& measure : measures) {
        if (measure.func != func.id) continue;
        int need = qoFunctionTaskTable.at(func.id, measure.index).maxCount,
            count = measure.deed ? player.done(measure.deed) : measure.count(player);
        tasks.add({{"Index", measure.index}, {"Count", std::min(count, need)}});
        done &= count >= need;
    }
    if (!func.guideBookTime || !tasks.size()) return {};
    int state = player.own("GuideBookTaken")[std::to_string(func.id)] ? Task_Taken : done ? Task_Waiting : Task_Going;
    return {{"FuncType", func.id}, {"State", state}, {"AchieveList", tasks}};
}

static Value book(Player& player) {  // in the order in which they open
    auto opens = [](const Value& entry) {
        auto& func = qoFunctionUnlockTable[entry["FuncType"].num()];
        return std::max(func.requireLevel, qoForceTable[func.requireForce + 1].loginLevel);
    };
    Value entries = Value::list();
    for (auto& func : qoFunctionUnlockTable)
        if (Value entry = entryOf(player, func)) entries.add(entry);
    entries.sort([&](const Value& a, const Value& b) { return opens(a) < opens(b); });
    return entries;
}
static Block block("GuideBook", book);
static Answer data(MSG_ID::WS_GuideBook_GetData_Req, [](Player& player, const Value&) -> Value { return {{"GuideBook", book(player)}}; });

static Answer award(MSG_ID::WS_GuideBook_Award_Req, [](Player& player, const Value& ask) -> Value {
    auto& func = qoFunctionUnlockTable[ask["FuncType"].num()];
    Value entry = entryOf(player, func);
    if (!entry) refuse(EErrorCode::InvalidId);
    if (stateOf(entry) == Task_Taken) refuse(EErrorCode::AwardAlreadyGain);
    if (stateOf(entry) != Task_Waiting) refuse(EErrorCode::ConditionNotMet);
    player.own("GuideBookTaken").set(std::to_string(func.id), 1);
    player.gain(func.AwardList);
    return {{"GuideBook", book(player)}};
});
