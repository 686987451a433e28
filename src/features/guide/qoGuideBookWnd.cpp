// The guide book: a page for each feature, with a few small tasks and an award for all of them.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/items/rareAwards.h"
#include "features/task/msg_Task.h"
#include "guide.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/task/qoTaskTables.h"
#include "rules/task/taskState.h"
#include <algorithm>
#include <fmt/format.h>
#include <optional>

namespace {

// The limits of what is drawn: refresh fills at most 100 rows, and showTasks asks for the task
// indices 1 to 3.
constexpr int MostEntries = 100, MostTasks = 3;

Value book() { return g_GameData["GuideBook"]; }
// An id of 0 in the record tells refresh that there is no page to show.
const qoFunctionUnlockRecord& recordOf(const Value& entry) { return qoFunctionUnlockTable[entry["FuncType"].num()]; }

class qoGuideBookWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void open(int tab);
private:
    void present(int tab);
    void selectTab(int tab) {
        currTab = tab;
        refresh();
    }
    void showEntry(const Layout& row, int tab);
    void showTasks(const Value& entry);
    static int firstOpen();
    void turnToAward();
    void onGoto();
    void onGet();
    // Pages count from 1, the book's entries from 0. The entry is looked up at each call, so a
    // refresh after an answer shows the new state.
    Value chosen() const { return book()[currTab - 1]; }
    std::optional<Layout> ui;
    int currTab = 1;
    bool seeksAward = false;  // the next answer turns to the first page whose award waits; news of his progress leaves it where it is
};
Window<qoGuideBookWnd> window("GuideBook", FullScreen, [] { showGuideBookWnd(); });

void qoGuideBookWnd::init() {
    ui = load("xkbi/guideBook.xkbi");
    ui->onTap("btnGoto", [this] { onGoto(); });
    ui->onTap("btnGet", [this] { onGet(); });
    ui->node("light")->run().turnBy(12, 1).repeat();
    on(Event_GuideBook_Ack, [this] {
        // Tested in this order, the flag stays set while the window is hidden; an answer that
        // finds the window open uses it up.
        if (isShow() && std::exchange(seeksAward, false)) turnToAward();
    });
}

void qoGuideBookWnd::open(int tab) {
    seeksAward = true;
    // Tab 0 leaves the choice to firstOpen. A tab that is named holds until the next answer, which
    // may turn to a waiting award.
    if (!tab) tab = firstOpen();
    present(tab);
}

int qoGuideBookWnd::firstOpen() {  // or the first, when he has had all awards
    // Unfinished pages count as well as waiting ones: with the states taken, taken, unfinished it
    // returns 3.
    for (int i = 0; i < book().size(); i++)
        if (stateOf(book()[i]) != Task_Taken) return i + 1;
    return 1;
}

void qoGuideBookWnd::present(int tab) {
    // The refresh inside selectTab clamps currTab and fills the rows; scrolling to the row relies
    // on both.
    selectTab(tab);
    ui->rows("entries")->showRow(currTab - 1);
}

// Unlike firstOpen it passes over unfinished pages. When no award waits, the page stays as it is.
void qoGuideBookWnd::turnToAward() {
    for (int i = 0; i < book().size(); i++)
        if (stateOf(book()[i]) == Task_Waiting) return present(i + 1);
}

void qoGuideBookWnd::refresh() {
    // The inner max keeps the upper bound at 1 for an empty book, since std::clamp needs its
    // bounds in order. Tab 9 in a book of 7 entries becomes 7.
    currTab = std::clamp(currTab, 1, std::max(book().size(), 1));
    ui->rows("entries")->fill(std::min(book().size(), MostEntries), [this](const Layout& row, int i) { showEntry(row, i + 1); });
    auto& record = recordOf(chosen());
    ui->node("page")->visible = record.id;
    if (!record.id) return;
    bool locked = qoFunHelper::isLockNoTip(record.id);
    int state = stateOf(chosen());
    ui->image("icon")->show(record.linkIcon);
    ui->label("lbTitle")->show(record.name);
    ui->label("lbDesc")->show(record.functionDesc);
    ui->label("lbLock")->show(locked ? record.unlockDesc : "");
    ui->node("btnGoto")->grey = locked ? Yes : AsAbove;
    // Plain when an award waits and the feature is open, grey when tasks are unfinished or the
    // feature is locked. Once the award is taken the button goes, and spriteYlq is shown instead.
    ui->node("btnGet")->grey = state == Task_Waiting && !locked ? AsAbove : Yes;
    ui->node("btnGet")->visible = state != Task_Taken;
    ui->node("spriteYlq")->visible = state == Task_Taken;
    showTasks(chosen());
    showShining(*ui, record.AwardList);
}

void qoGuideBookWnd::showEntry(const Layout& row, int tab) {
    Value entry = book()[tab - 1];
    auto& record = recordOf(entry);
    row.image("ground")->show(tab == currTab ? "ui/image/common/cell_sel.png" : "ui/image/common/cell.png");
    row.image("icon")->show(record.linkIcon);
    row.label("name")->show(record.name);
    row.node("spriteLock")->visible = qoFunHelper::isLockNoTip(record.id);
    row.node("icon")->grey = row.node("spriteLock")->visible ? Yes : AsAbove;
    row.node("spriteYlq")->visible = stateOf(entry) == Task_Taken;
    row.get<Dot>("notify")->show(stateOf(entry) == Task_Waiting);
    // The tab is captured by value because the handler outlives this call. selectTab fills all
    // rows again, which also takes the highlight off the former one.
    row.onTap("btnFrame", [this, tab] { selectTab(tab); });
}

// A task is listed when it has both a rule record and progress in the entry. They are gathered
// first because fill wants the number of rows: with records 1 to 3 but progress for 1 and 3, two
// rows appear, numbered 1 and 3.
void qoGuideBookWnd::showTasks(const Value& entry) {
    std::vector<std::pair<const qoFunctionTaskRecord*, int>> tasks;
    for (int index = 1; index <= MostTasks; index++) {
        Value progress = entry["AchieveList"].find("Index", index);
        if (auto* task = qoFunctionTaskTable.find(entry["FuncType"].num(), index); task && progress)
            tasks.emplace_back(task, progress["Count"].num());
    }
    ui->rows("tasks")->fill(int(tasks.size()), [&](const Layout& row, int i) {
        auto [task, count] = tasks[size_t(i)];
        row.label("lbTask")->show(fmt::format("{}.{}", task->indexId, task->taskDesc));
        row.label("lbNum")->show(fmt::format("进度：{}/{}", count, task->maxCount));
        row.label("lbNum")->color(rgb(count >= task->maxCount ? 0x61E23E : 0xF7F0E0));
        // The max keeps a task with a maxCount of 0 from dividing by zero; 2 of 5 gives 0.4.
        row.bar("bar")->show(double(count) / std::max(task->maxCount, 1));
    });
}

// Modes that fill the screen take its place; other features open above it.
void qoGuideBookWnd::onGoto() {
    using Func = EFuncType;
    constexpr int modes[] = {
        Func::Pata, Func::NormalLevel, Func::EliteLevel, Func::NightmareLevel, Func::MineWar, Func::World, Func::CrossServer, Func::Arena};
    auto& record = recordOf(chosen());
    if (qoFunHelper::isLockAndTip(record.id)) return;
    if (std::ranges::count(modes, record.id)) hide();
    execLink(record.linkUrl);
}

// A locked feature is refused first, then unfinished tasks or an award already taken. The request
// names the feature's id, not the tab, and the answer then turns to the next waiting award.
void qoGuideBookWnd::onGet() {
    int func = recordOf(chosen()).id;
    if (qoFunHelper::isLockAndTip(func)) return;
    if (stateOf(chosen()) != Task_Waiting) return showBubble("手册任务尚未完成");
    seeksAward = true;
    WS_GuideBook_Award_Req(func);
}

}

void showGuideBookWnd(int tab) { window.show().open(tab); }
