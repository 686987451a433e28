// The player's tasks: the main ones, and those of the day with the boxes that their activeness opens.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoTabWnd.h"
#include "features/activity/activity.h"
#include "features/campaign/campaign.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/rareAwards.h"
#include "features/lineup/lineup.h"
#include "msg_Task.h"
#include "qoDailyHandler.h"
#include "qoTaskHandler.h"
#include "rules/task/qoTaskTables.h"
#include "rules/task/taskState.h"
#include "task.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

static constexpr size_t MostTasks = 60;
static constexpr double FullWeek = 700;  // activeness at the end of the week's bar

// Both tabs are drawn from the snapshot and keep no tasks of their own; requests only go out.
// refresh redraws the current tab and the dots of both, so it can be called whenever the data
// changes.
class qoTaskWnd : public qoTabWnd {
public:
    void init() override;
    void present(ETaskType tab);
    void refresh() override;
private:
    // Only the daily tab can be refused. The test of the tab comes first, so choosing the main
    // tasks never brings up the tip about the lock.
    bool bopen(int tab) override { return tab != ETaskType::Daily || !qoFunHelper::isLockAndTip(EFuncType::DailyTask); }
    void doSelectTab() override;
    void showMainTasks();
    void showMainTask(const Layout& row, const Value& task);
    void showDailyTasks();
    void showDailyTask(const Layout& row, const Value& task);
    void showWeek(const Value& week);

    std::optional<Layout> ui;
    bool needReq = true;  // the daily list is asked for once an opening
    int waiting = 0;      // daily tasks whose awards can be taken
};

static Window<qoTaskWnd> window("Task", FullScreen, [] { showTaskWnd(ETaskType::Success); });
void showTaskWnd(ETaskType tab) { window.show().present(tab); }

static Link links[] = {
    {"daily", [] { showTaskWnd(ETaskType::Daily); }, EFuncType::DailyTask},
    {"success", [] { showTaskWnd(ETaskType::Success); }, EFuncType::MainTask},
};

void qoTaskWnd::init() {
    ui = load("xkbi/task.xkbi");
    ui->rows("mainTasks")->empty = ui->node("allDone");
    initTab(*ui);
    WS_MainTask_GetData_Req();  // from then on the server tells when it changes
}

// needReq must be set before selectTab, which may lead straight to doSelectTab.
void qoTaskWnd::present(ETaskType tab) {
    needReq = true;
    selectTab(tab);
    // If the daily tab is locked, bopen refuses it and currTab stays what it was. That tab is then
    // filled instead, so the window doesn't open on old rows.
    if (currTab != tab) doSelectTab();
    ui->rows("dailyTasks")->scrollTo({});
}

void qoTaskWnd::doSelectTab() {
    // The flag is only taken down on the daily tab, since && stops before the exchange elsewhere.
    // A look at the main tasks first doesn't use up the request.
    if (currTab == ETaskType::Daily && std::exchange(needReq, false)) WS_DailyTask_GetData_Req();
    refresh();
}

void qoTaskWnd::refresh() {
    if (currTab == ETaskType::Daily) showDailyTasks();
    else showMainTasks();
    ui->get<Dot>("notifySuccess")->show(kTaskHandler->hasFinishTask());
    ui->get<Dot>("notifyDaily")->show(kDailyHandler->hasFinishDaily());
    tab(ETaskType::Daily)->grey = qoFunHelper::isLockNoTip(EFuncType::DailyTask) ? Yes : AsAbove;
}

// ---- Rows

static void showTask(const Layout& row, const Value& task, std::string_view icon, std::string_view title, std::string_view description) {
    // The one state picks what the row offers: the way to the task, its award, or the mark that it
    // is taken, which also greys the body.
    int state = stateOf(task);
    row.image("icon")->show(icon);
    row.label("title")->show(title);
    row.label("description")->show(description);
    showShining(row, awardsOf(task["AwardList"]));
    row.node("btnGoto")->visible = state == Task_Going;
    row.node("btnGetAward")->visible = state == Task_Waiting;
    row.node("taken")->visible = state == Task_Taken;
    row.node("body")->grey = state == Task_Taken ? Node::Yes : Node::AsAbove;
    if (state == Task_Waiting) row.image("ground")->show("ui/image/common/cell_sel.png");
}

// Sorts the list itself, then picks from it. A task that isn't wanted takes up none of the
// MostTasks places, because it is passed over before it is counted.
static std::vector<Value> inOrder(const Value& list, const Function<bool(const Value&)>& wanted) {
    sortTasks(list);
    std::vector<Value> tasks;
    for (Value task : list)
        if (tasks.size() < MostTasks && wanted(task)) tasks.push_back(task);
    return tasks;
}

void qoTaskWnd::showMainTasks() {
    // Tasks whose id the table doesn't know are dropped here, so showMainTask can index the table
    // without a test. Those already taken go too.
    auto tasks = inOrder(g_GameData["MainTask"], [](const Value& task) {
        return stateOf(task) != Task_Taken && qoMainTaskTable.find(task["TaskId"].num());
    });
    // The rows borrow the local tasks by reference, so the filling must be over before this
    // returns.
    ui->rows("mainTasks")->fill(int(tasks.size()), [&](const Layout& row, int i) { showMainTask(row, tasks[size_t(i)]); });
}

void qoTaskWnd::showMainTask(const Layout& row, const Value& task) {
    // The tap handlers below keep this reference, which works because it points into the table and
    // not into the task.
    auto& record = qoMainTaskTable[task["TaskId"].num()];
    auto [title, description] = qoMainTaskTable.getTitleAndDesc(record.id);
    showTask(row, task, fmt::format("image/icon/task/task{}.jpg", record.type), title, description);
    row.onTap("btnGetAward", [&record] { WS_MainTask_Award_Req(record.id); });
    bool elite = record.linkUrl == "WarPathElite", closed = elite && isLinkClosed("eliteLevel");
    row.node("btnGoto")->grey = closed ? Yes : AsAbove;
    // closed is the answer from when the row was drawn. A closed elite link leaves this window
    // standing, but execLink is still called. Any linkUrl other than the two war paths opens the
    // formation.
    row.onTap("btnGoto", [this, &record, elite, closed] {
        if (!closed) hide();
        if (record.linkUrl == "WarPath") showWarPath(ELevelType::Normal);
        else if (elite) execLink("eliteLevel");
        else showFormationWnd();
    });
}

void qoTaskWnd::showDailyTask(const Layout& row, const Value& task) {
    auto& record = qoDailyTaskTable[task["TaskType"].num()];
    showTask(row, task, record.icon, record.linkName, record.description);
    row.label("active")->show(fmt::format("活跃度:{}", record.active));
    row.node("progress")->visible = stateOf(task) == Task_Going;
    row.digits("count")->show(fmt::format("{}/{}", task["CompleteCount"].num(), task["NeedCount"].num()));
    row.onTap("btnGetAward", [&record] { WS_DailyTask_Complete_Req(record.type); });
    bool closed = isLinkClosed(record.linkUrl);
    row.node("btnGoto")->grey = closed ? Yes : AsAbove;
    row.onTap("btnGoto", [this, &record, closed] {
        // The two exchanges leave this window open beneath them; other links hide it unless they
        // are closed.
        bool above = record.type == EDailyTaskType::ExchangeGold || record.type == EDailyTaskType::ExchangeFood;
        if (!above && !closed) hide();
        execLink(record.linkUrl);
    });
}

// ---- Boxes

static void showChest(Button& chest, Node& light, int number, int state) {
    // The second digit of the picture is the state: 1 before it is earned, 2 when it can be
    // opened, 3 when it is empty. The second box, ready to open, is giftbox22.png.
    chest.show(fmt::format("image/warpath/forcedetail/giftbox{}{}.png", number, state == Task_Going ? 1 : state == Task_Taken ? 3 : 2));
    light.visible = state == Task_Waiting;
    // Each refresh comes through here, so the old turn is stopped and the angle reset first;
    // otherwise the turns would pile up, and a box that has been opened would keep a tilted light.
    light.stop();
    light.angle = 0;
    if (light.visible) light.run().turnBy(360, 5).repeat().inStep();
}

// The activeness that a box needs is also what names it in the request. The handler keeps copies
// of needed, active and state, so it judges by what the slot showed when it was drawn.
static void showDayBox(const Layout& slot, int number, const Value& box, int active) {
    int needed = box["Active"].num(), state = stateOf(box);
    showChest(*slot.button("box"), *slot.node("light"), number, state);
    slot.digits("count")->show(box["AwardList"][0]["Count"].num());
    slot.label("needed")->show(fmt::format("活跃度{}", needed));
    slot.node("taken")->visible = state == Task_Taken;
    slot.node("box")->grey = needed > active ? Node::Yes : Node::AsAbove;
    slot.onTap("box", [=] {
        if (state == Task_Taken) showBubble("奖励已领取");
        else if (needed > active) showBubble("活跃度不足");
        else WS_DailyTask_Award_Req(needed);
    });
}

void qoTaskWnd::showWeek(const Value& week) {
    int active = week["ActiveCount"].num();
    auto bar = ui->bar("weekBar");
    bar->show(active / FullWeek);
    ui->digits("weekActive")->show(active);
    for (int number = 1; number <= 3; number++) {
        Value box = week["AwardList"][number - 1];
        int needed = box["Active"].num();
        auto place = ui->node(fmt::format("week{}", number));
        auto chest = ui->button(fmt::format("weekBox{}", number));
        place->visible = bool(box);
        // Puts the box where its need falls on the bar, whose x is taken as its middle. A need of
        // 350 gives 0.5 - 0.5 = 0, the middle; 700 gives half the width to the right. The clamp
        // keeps a greater need at the end.
        place->x = bar->x + bar->width * float(std::clamp(needed / FullWeek, 0.0, 1.0) - 0.5);
        showChest(*chest, *ui->node(fmt::format("weekLight{}", number)), number, stateOf(box));
        ui->label(fmt::format("weekNeeded{}", number))->show(std::to_string(needed));
        chest->tap = [=] {
            // A box that is taken or not yet earned only shows what is in it; the request goes out
            // just for one that can be opened.
            if (stateOf(box) == Task_Taken || needed > active) showOnlineAwardWnd(box["AwardList"]);
            else WS_DailyTask_WeekAward_Req(needed);
        };
    }
}

void qoTaskWnd::showDailyTasks() {
    Value daily = g_GameData["DailyTask"], boxes = daily["AwardList"];
    // Types unknown to the table are dropped, as showDailyTask indexes it without a test.
    auto tasks = inOrder(daily["TaskList"], [](const Value& task) { return qoDailyTaskTable.find(task["TaskType"].num()) != nullptr; });
    ui->rows("dailyTasks")->fill(int(tasks.size()), [&](const Layout& row, int i) { showDailyTask(row, tasks[size_t(i)]); });
    int ready = int(std::ranges::count(tasks, Task_Waiting, stateOf));
    // The new count is stored each time, but the list moves only when it has grown: from 1 to 2 it
    // goes to the top, while from 2 to 1, after an award was collected, it stays.
    if (std::exchange(waiting, ready) < ready) ui->rows("dailyTasks")->scrollTo({});  // what he has just done has moved there
    int active = daily["ActiveCount"].num();
    ui->digits("dayActive")->show(active);
    ui->rows("dayBoxes")->fill(std::min(boxes.size(), 4), [&](const Layout& slot, int i) { showDayBox(slot, i + 1, boxes[i], active); });
    showWeek(daily["WeekTaskInfo"]);
}
