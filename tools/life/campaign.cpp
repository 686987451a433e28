// The campaign: onwards until he loses, and the rest of his stamina for what he wishes for.
#include "Life.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/shop/qoVipTable.h"
#include "rules/task/qoTargetTaskTable.h"
#include <algorithm>
#include <fmt/format.h>

namespace life {

// Caps one request: 100 stamina at 6 a run would pay for 16, but runsLeft answers 10 and the loops
// come round again for the rest.
constexpr int LongestSweep = 10;

namespace {
struct Stage {
    const qoForceSetRecord* level;
    ELevelType mode;
    int stamina() const { return level->in(mode).loginTili + level->in(mode).winTili; }
    bool exists() const { return mode <= level->levelType && !level->in(mode).heroList.empty(); }
    Value named() const { return {{"LevelId", level->id}, {"LevelType", mode}, {"TeamList", Value::list()}}; }
};
}

static bool fight(Life& life, const Stage& stage) {
    Value started = life.line.ask(MSG_ID::WS_GameLevel_FightStart_Req, stage.named());
    if (!life.line.fight(started, {.type = COMBAT_TYPE_LEVEL, .level = stage.mode}, MSG_ID::WS_GameLevel_FightResult_Req)) return false;
    // A level without an entry gets a zero here, and that zero marks it as a new conquest; it has
    // to be tested before the line that raises it.
    int& best = life.stars[{stage.level->id, stage.mode}];
    if (!best) life.months.conquered();
    // A worse repeat doesn't lower the record: after 3 stars a win with 2 leaves 3, which canSweep
    // asks for.
    best = std::max(best, life.line.settlement["Result"].num());
    return true;
}

// ---- Onwards

static void takeChapterAwards(Life& life, int chapter, ELevelType mode) {
    constexpr int MostStars = 9;
    constexpr int targets[] = {ETargetTaskType::GameLevelNormal, ETargetTaskType::GameLevelElite, ETargetTaskType::GameLevelHard};
    constexpr const char* modes[] = {"chapter", "elite chapter", "nightmare chapter"};
    life.note(fmt::format("{} {}", modes[mode - 1], chapter));
    for (auto& target : qoTargetTaskTable)
        if (target.type == targets[mode - 1] && target.param2 == chapter)
            life.line.ask(MSG_ID::WS_TargetTask_Award_Req, {{"TaskId", target.id}});
    for (int stars = 1; stars <= MostStars; stars++)
        if (qoForceStarAwardTable.getRecord(mode, chapter, stars))
            life.line.ask(MSG_ID::WS_GameLevel_StarAward_Req, {{"ForceId", chapter}, {"LevelType", mode}, {"StarCount", stars}});
}

// Who has beaten him he leaves alone until tomorrow, unless he has grown much since.
static bool attack(Life& life, const Stage& stage) {
    constexpr double Much = 1.05;
    auto& [day, power] = life.defeats[stage.mode];
    // Beaten at a power of 1000, he stays away at 1040 and tries again at 1060, or at whatever
    // power he has on another day.
    if (day == life.day && life.power() < power * Much) return false;
    bool won = fight(life, stage);
    life.months.tried("campaign", won);
    if (!won) life.defeats[stage.mode] = {life.day, life.power()};
    return won;
}

// Goes through the levels in the table's order and stops at the first new one he can't enter or
// win, so none is passed over. The table must therefore list them in the order of play.
static void advance(Life& life, ELevelType mode) {
    for (auto& level : qoForceSetTable) {
        Stage stage{&level, mode};
        if (!stage.exists() || life.starsOf(level.id, mode)) continue;
        int last = qoForceSetTable.getLastLevelId(level.forceId);
        if (life.line.level() < qoForceTable[level.forceId].loginLevel || life.line.count({Type::Tili}) < stage.stamina()) return;
        if (mode != ELevelType::Normal && !life.starsOf(last, mode - 1)) return;
        if (!attack(life, stage)) return;
        // Comes when the chapter's last level is first won in this mode, since a level that has
        // stars is skipped above.
        if (level.id == last) takeChapterAwards(life, level.forceId, mode);
    }
}

// Normal goes first: stars won there can open elite chapters in the same call, and those in turn
// nightmare ones.
void advanceCampaign(Life& life) {
    advance(life, ELevelType::Normal);
    if (life.isOpen(EFuncType::EliteLevel)) advance(life, ELevelType::Elite);
    if (life.isOpen(EFuncType::NightmareLevel)) advance(life, ELevelType::Nightmare);
}

// ---- Again and again

namespace {
class Farm {
public:
    explicit Farm(Life& life);
    bool gather(const Award& wish);  // one sweep's worth; false when it drops nowhere that he may go
    bool learn();                    // where he gains most experience
private:
    int runsLeft(const Stage& stage);
    bool canSweep(const Stage& stage) const;
    void run(const Stage& stage, int times);
    int& fought(const Stage& stage) { return fights[{stage.level->id, stage.mode}]; }
    Life& life;
    // Shared by the whole farm, not kept for each stage. A battle takes one, lost or won, and at
    // zero only stages he can sweep are left, so normal levels without a limit of entries can't
    // keep him fighting.
    int patience = 15;            // for battles that he can't sweep
    std::vector<Stage> mastered;  // the last first
    std::map<std::pair<int, int>, int> fights;
};

Farm::Farm(Life& life) : life(life) {
    for (Value chapter : life.line.ask(MSG_ID::WS_GameLevel_GetData_Req)["ForceSection"])
        for (Value mode : chapter["ForceList"])
            for (Value level : mode["LevelList"]) {
                Stage stage{&qoForceSetTable[level["LevelId"].num()], mode["LevelType"].num()};
                fought(stage) = level["FightCount"].num();
                if (isGeneralLevel(stage.level->id)) mastered.insert(mastered.begin(), stage);
            }
}

bool Farm::canSweep(const Stage& stage) const {
    return stage.mode != ELevelType::Nightmare && life.starsOf(stage.level->id, stage.mode) == 3 && life.line.count(SweepTicket) > 0;
}

int Farm::runsLeft(const Stage& stage) {
    if (patience <= 0 && !canSweep(stage)) return 0;
    int affordable = std::min(life.line.count({Type::Tili}) / stage.stamina(), LongestSweep);
    // Normal has no limit of entries. Elsewhere 3 entries with 1 fought leave 2, even if stamina
    // would pay for 8.
    return stage.mode == ELevelType::Normal
               ? affordable
               : std::min(affordable, qoForceTable[stage.level->forceId].entries(stage.mode) - fought(stage));
}

void Farm::run(const Stage& stage, int times) {
    bool sweeps = canSweep(stage);
    // Several at once need the VIP level and a ticket each: of 8 runs with 5 tickets it asks for
    // 5. Without the level it is one at a time.
    int count = sweeps && life.line.vip() >= qoVipTable.minlevelSweepOpenlv() ? std::min(times, life.line.count(SweepTicket)) : 1;
    Value fields = stage.named();
    fields.set("Count", count);
    // A refused sweep falls through to a battle, which costs patience too.
    if (sweeps && life.line.ask(MSG_ID::WS_GameLevel_SaoDang_Req, fields)) {
        fought(stage) += count;
        return;
    }
    patience--;
    // A stage he loses is struck off, so that this farm doesn't choose it again.
    if (fight(life, stage)) fought(stage)++;
    else std::erase_if(mastered, [&](auto& other) { return other.level == stage.level && other.mode == stage.mode; });
}

bool Farm::gather(const Award& wish) {
    // The stage is copied because run may erase it from mastered; for the same reason the loop is
    // left right after run.
    for (Stage stage : mastered)
        for (auto& drop : qoForceLevelAwardTable[stage.level->in(stage.mode).awardItemList].awardList)
            if (drop.type == wish.type && drop.id == wish.id && runsLeft(stage) > 0) {
                run(stage, runsLeft(stage));
                return true;
            }
    return false;
}

bool Farm::learn() {
    for (Stage stage : mastered)
        if (stage.mode == ELevelType::Normal && life.starsOf(stage.level->id, stage.mode) == 3 && runsLeft(stage) > 0) {
            run(stage, runsLeft(stage));
            return true;
        }
    return false;
}
}

void spendStamina(Life& life) {
    // Wished for before the loop, so that tickets are gathered along with the rest.
    life.wish(SweepTicket);
    Farm farm(life);
    for (bool goesOn = true; goesOn;) {
        goesOn = false;
        // Wishes are tested anew each round, since the last run may have fulfilled them. Each gets
        // at most one run a round, so that the first doesn't take all the stamina.
        for (auto& wish : life.wishList) goesOn |= life.wishes(wish) && farm.gather(wish);
    }
    while (farm.learn()) {}
}

}
