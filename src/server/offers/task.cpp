// Daily tasks, which follow the deeds that features count, with their boxes; and the chains of main tasks.
#include "activeness.h"
#include "rules/common/constants.h"
#include "rules/common/usable.h"
#include "rules/task/qoTaskTables.h"
#include "rules/task/taskState.h"
#include "server/host/Owed.h"
#include "server/host/Watch.h"
#include "server/host/locks.h"
#include "server/modes/campaign.h"
#include <algorithm>
#include <iterator>

using Type = ECommonAwardType;

// Taken outweighs reached, so a task stays taken even if what it asks for no longer holds.
static int stateFor(bool reached, bool taken) { return taken ? Task_Taken : reached ? Task_Waiting : Task_Going; }

static void mustWait(int state) {
    if (state != Task_Waiting) refuse(state == Task_Taken ? EErrorCode::AwardAlreadyGain : EErrorCode::ConditionNotMet);
}

// ---- Daily

// What counts for each type of task. The first is done by being there, and some ask for a fight, not for a victory.
static const std::map<int, std::vector<const char*>> deeds = {
    {2, {"NormalLevel"}},
    {3, {"EliteLevel"}},
    {5, {"ShopBuy"}},
    {6, {"BarDraw"}},
    {7, {"ExchangeGold"}},
    {8, {"ExchangeFood"}},
    {9, {"EquipUpgrade"}},
    {10, {"EquipDecompose"}},
    {11, {"NightmareLevel", "NightmareLost"}},
    {12, {"FriendAction"}},
    {13, {"HeroXilian"}},
    {14, {"Arena"}},
    {15, {"Trial"}},
    {16, {"Pata"}},
    {17, {"Bgz"}},
    {18, {"WorldResGain", "WorldResOccupy", "WorldResLost"}},
    {19, {"WorldTask"}},
    {20, {"LegionDonate"}},
    {21, {"MineWar"}},
};

// Keeps only types that can be measured. Since every other type has its entry in deeds, the
// functions below may use deeds.at without the risk of a throw; a new type needs an entry there to
// appear at all.
static const std::vector<const qoDailyTaskRecord*>& dailyTasks() {
    static const auto all = usableRows<qoDailyTaskRecord>(qoDailyTaskTable, "config/dailyTask", [](auto& task) {
        return task.type == EDailyTaskType::DailyAward || deeds.contains(task.type);
    });
    return all;
}

// All deeds of a type add up: 2 nightmares won and 1 lost make 3. The sum is cut at maxComplete,
// which lets stateOf compare with == and keeps the display from showing 3 of 2.
static int progressOf(Player& player, const qoDailyTaskRecord& task) {
    if (task.type == EDailyTaskType::DailyAward) return task.maxComplete;
    int count = 0;
    for (auto* deed : deeds.at(task.type)) count += player.doneToday(deed);
    return std::min(count, task.maxComplete);
}

// Only the first deed of a type is asked whether he may do it, so the one that stands for the
// feature must come first in the list.
static bool isOffered(Player& player, const qoDailyTaskRecord& task) {
    return player.level() >= task.requireLevel && (task.type == EDailyTaskType::DailyAward || mayDo(player, deeds.at(task.type).front()));
}

// A task that isn't offered counts as still going, even if its deeds are done, so it can't be
// claimed.
static int stateOf(Player& player, const qoDailyTaskRecord& task) {
    return stateFor(isOffered(player, task) && progressOf(player, task) == task.maxComplete, player.today("DailyTasks")[task.type].flag());
}

// Three sets of awards by level: up to 14, from 15 to just below the highest, and at the highest.
// The level at the time of paying counts, not the one at which the task was done.
static const std::vector<Award>& awardOf(const Player& player, const qoDailyTaskRecord& task) {
    return player.level() < 15 ? task.award0 : player.level() < MAX_ROLE_LEVEL ? task.award1 : task.award2;
}

namespace {
struct Boxes {                                 // of the day or of the week
    Value record;                              // Active, and the boxes that are taken
    std::map<int, std::vector<Award>> awards;  // by the activeness that opens each

    int active() const { return record["Active"].num(); }
    int state(int needed) const { return stateFor(active() >= needed, record[needed].flag()); }
    Value shown() const {
        Value list = Value::list();
        for (auto& [needed, award] : awards) list.add({{"Active", needed}, {"State", state(needed)}, {"AwardList", awardList(award)}});
        return {{"ActiveCount", active()}, {"AwardList", list}};
    }
    // Only gathers the awards of boxes that are open and not taken. It doesn't mark them.
    std::vector<Award> left() const {
        std::vector<Award> all;
        for (auto& [needed, award] : awards)
            if (state(needed) == Task_Waiting) all.insert(all.end(), award.begin(), award.end());
        return all;
    }
    // Checked against the boxes first, so at() below always finds its award. The box is marked in
    // the record, which is the player's own and not a copy.
    void open(Player& player, int needed) {
        if (!awards.contains(needed)) refuse(EErrorCode::InvalidId);
        mustWait(state(needed));
        record.set(std::to_string(needed), 1);
        player.gain(awards.at(needed));
    }
};
}

// The last box asks for nearly all that the tasks of a day bring. One of them comes late, so whoever begins the day without it needs that
// much less.
static Boxes dayBoxes(Player& player) {
    Boxes boxes{player.today("Activeness"), {}};
    for (auto& row : qoActivenessRewardTable) boxes.awards[row.requireActive] = row.rewardItem;
    // With a last box at 100 and a task worth 10, it opens at 90. The box before it must lie
    // further away than that, since the map holds one box for each number.
    if (int less = boxes.record["WithoutMineWar"].num(); less && !boxes.awards.empty()) {
        // The key of a map's element can't be changed in place, so the element is taken out,
        // changed and put back.
        auto last = boxes.awards.extract(std::prev(boxes.awards.end()));
        last.key() -= less;
        boxes.awards.insert(std::move(last));
    }
    return boxes;
}

// Settled in the morning for the whole day. If he gains the task later that day, the last box
// stays lowered, so its number doesn't change under him.
static Morning beforeTheMineWar([](Player& player) {
    constexpr int MineWar = 21;
    if (auto* task = qoDailyTaskTable.find(MineWar); task && !isOffered(player, *task))
        player.today("Activeness").set("WithoutMineWar", task->active);
});

// Takes any week's record, the past one too, so weekBoxes can ask what was left in it.
static Boxes boxesIn(const Value& week) {
    return {week,
            {{200, {{Type::BarCard, 0, 10}, {Type::Gold, 0, 100000}}},
             {450, {{Type::BarMoney, 0, 2}, {Type::Item, 2040201, 20}}},
             {700, {{Type::BarMoney, 0, 5}, {Type::Item, 3052401, 1}, {Type::Diamond, 0, 200}}}}};
}

// Also turns the week over: whoever asks first in a new week has the old one paid out and a fresh
// record begun. The old boxes must be read before the record is replaced. Day 10, a Sunday, gives
// 13 / 7 = 1, and day 11 gives 2.
static Boxes weekBoxes(Player& player) {
    int week = (player.day() + 3) / 7;  // from Monday: the first of all days was a Thursday
    Value last = player.own("WeekActiveness");
    if (last["Week"].num() != week) {
        sendOwed(player, "周活跃未领奖励", "新的一周已经开始。主公上周尚未开启的宝箱，在此奉上。", boxesIn(last).left());
        player.data.set("WeekActiveness", {{"Week", week}});
    }
    return boxesIn(player.own("WeekActiveness"));
}

// Called for the change of week alone, so that it doesn't wait until he looks at his tasks.
static Morning newWeek([](Player& player) { weekBoxes(player); });

static Value dailyTask(Player& player) {
    Value tasks = Value::list(), daily = dayBoxes(player).shown();
    // Tasks he can't do yet are left out altogether instead of being shown as going.
    for (auto* task : dailyTasks())
        if (isOffered(player, *task))
            tasks.add({{"TaskType", task->type},
                       {"State", stateOf(player, *task)},
                       {"CompleteCount", progressOf(player, *task)},
                       {"NeedCount", task->maxComplete},
                       {"AwardList", awardList(awardOf(player, *task))}});
    daily.set("TaskList", tasks);
    daily.set("WeekTaskInfo", weekBoxes(player).shown());
    return daily;
}
static Block daily("DailyTask", dailyTask);

static Answer askDaily(MSG_ID::WS_DailyTask_GetData_Req, [](Player& player, const Value&) -> Value {
    return {{"DailyTask", dailyTask(player)}};
});
static Watch watchedDaily({.fetch = MSG_ID::WS_DailyTask_GetData_Req, .toldBy = {"WS_DailyTask_"}, .pace = Watch::Promptly});

// Marks the task as done and adds its activeness to day and week. It gives no award: that is left
// to the caller, who must also have checked that the task is waiting, for nothing here does.
static void report(Player& player, const qoDailyTaskRecord& task) {
    player.today("DailyTasks").set(std::to_string(task.type), 1);
    // Counts an active day once, at the task that crosses 50: from 45 with 10 more it does, from
    // 55 it doesn't again. It has to be asked before Active is raised below.
    if (int before = dayBoxes(player).active(); before < 50 && before + task.active >= 50) player.did("ActiveDay");
    // The boxes are copies, but their records are the player's own, so setting Active reaches his
    // data.
    for (Boxes boxes : {dayBoxes(player), weekBoxes(player)}) boxes.record.set("Active", boxes.active() + task.active);
    player.did("DailyTask");
}

// But for the task that only asks him to come for its award.
static std::vector<const qoDailyTaskRecord*> unreported(Player& player) {
    // A copy, because the erasing must not touch the list that all players share.
    auto tasks = dailyTasks();
    std::erase_if(tasks, [&](auto* task) { return task->type == EDailyTaskType::DailyAward || stateOf(player, *task) != Task_Waiting; });
    return tasks;
}

// What the day's activeness would be if he claimed everything that is done: 60 with two waiting
// tasks of 10 and 5 gives 75. Nothing is marked by it.
int server::activenessReached(Player& player) {
    int sum = dayBoxes(player).active();
    for (auto* task : unreported(player)) sum += task->active;
    return sum;
}

// They open the boxes of the day and of the week all the same.
static Owed reported("日常任务", [](Player& player) {
    std::vector<Award> left;
    for (auto* task : unreported(player)) {
        report(player, *task);
        for (auto& award : awardOf(player, *task)) left.push_back(award);
    }
    // Comes after the loop, since each report raises the activeness and may open another box. The
    // week's boxes are not among these; weekBoxes pays them when the week changes.
    for (auto& award : dayBoxes(player).left()) left.push_back(award);
    return left;
});

// Looks among the usable tasks only. One that isn't offered is found, but its state is going, so
// mustWait turns it away.
static Answer complete(MSG_ID::WS_DailyTask_Complete_Req, [](Player& player, const Value& ask) -> Value {
    auto known = std::ranges::find(dailyTasks(), ask["TaskType"].num(), &qoDailyTaskRecord::type);
    if (known == dailyTasks().end()) refuse(EErrorCode::InvalidId);
    auto* task = *known;
    mustWait(stateOf(player, *task));
    report(player, *task);
    player.gain(awardOf(player, *task));
    return {{"DailyTask", dailyTask(player)}, {"BaseInfo", player.data["BaseInfo"]}};
});

// He names a box by its activeness, and for the last one that is the lowered number: 90 and not
// 100, if 10 were taken off this morning.
static Answer openDay(MSG_ID::WS_DailyTask_Award_Req, [](Player& player, const Value& ask) -> Value {
    dayBoxes(player).open(player, ask["Active"].num());
    return {{"DailyTask", dailyTask(player)}};
});

static Answer openWeek(MSG_ID::WS_DailyTask_WeekAward_Req, [](Player& player, const Value& ask) -> Value {
    weekBoxes(player).open(player, ask["Active"].num());
    return {{"DailyTask", dailyTask(player)}};
});

// ---- Main

static bool isReached(Player& player, const qoMainTaskRecord& task) {
    // Levels count by their stars, param2 naming the level and param3 the stars it needs. The
    // fight value is his best, so a weaker formation doesn't undo a task. A type not named here is
    // never reached, and its chain stops there.
    switch (task.type) {
    case EMainTaskType::GameLevelNormal: return starsOf(player, task.param2, ELevelType::Normal) >= task.param3;
    case EMainTaskType::GameLevelElite: return starsOf(player, task.param2, ELevelType::Elite) >= task.param3;
    case EMainTaskType::RoleLevel: return player.level() >= task.param1;
    case EMainTaskType::FightValue: return player.data["Formation"]["BestFV"].num() >= task.param1;
    default: return false;
    }
}

// The next one of each chain; of a chain only its last taken task is kept.
static std::vector<const qoMainTaskRecord*> openTasks(Player& player) {
    std::vector<const qoMainTaskRecord*> tasks;
    // Holds the id of the last taken task by type. With 105 there, the task whose preId is 105 is
    // open; where nothing has been taken yet it reads 0, so a chain begins with preId 0.
    Value last = player.own("MainTasks");
    for (auto& task : qoMainTaskTable)
        if (task.preId == last[task.type].num()) tasks.push_back(&task);
    return tasks;
}

static Value mainTask(Player& player) {
    Value list = Value::list();
    for (auto* task : openTasks(player))
        list.add({{"TaskId", task->id},
                  {"TaskType", task->type},
                  {"State", stateFor(isReached(player, *task), false)},
                  {"AwardList", awardList(task->award)}});
    return list;
}
static Block mainTasks("MainTask", mainTask);

static Answer askMain(MSG_ID::WS_MainTask_GetData_Req, [](Player& player, const Value&) -> Value {
    return {{"MainTask", mainTask(player)}};
});
static Watch watchedMain({.fetch = MSG_ID::WS_MainTask_GetData_Req, .toldBy = {"WS_MainTask_"}, .pace = Watch::Promptly});

static Answer takeMain(MSG_ID::WS_MainTask_Award_Req, [](Player& player, const Value& ask) -> Value {
    auto* task = qoMainTaskTable.find(ask["TaskId"].num());
    // Compares addresses within the table. An unknown id gives a null pointer, which is not among
    // the open tasks, so it is refused here before anything reads from it. The same goes for tasks
    // already taken or further down the chain.
    if (!std::ranges::count(openTasks(player), task)) refuse(EErrorCode::InvalidId);
    if (!isReached(player, *task)) refuse(EErrorCode::ConditionNotMet);
    // This one entry both marks the task as taken and opens the next, which the answer below
    // already shows.
    player.own("MainTasks").set(std::to_string(task->type), task->id);
    player.gain(task->award);
    return {{"MainTask", mainTask(player)}};
});
