// Which trap is to lie on a road of the design.
#include "client/ui/Window.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include "rules/common/colors.h"
#include "rules/maze/qoMazeEventTable.h"
#include <fmt/core.h>
#include <optional>

class qoMazeSelectWnd : public qoBaseWnd {
public:
    void init() override;
    void present(MazeSpot at);
    void refresh() override;
private:
    void showTip(const qoMazeEventRecord& trap);
    std::optional<Layout> ui;
    MazeSpot cell;
    // Points into the event table. Null means that no tip has been opened since the window was
    // presented, so refresh has none to redraw.
    const qoMazeEventRecord* chosen = nullptr;
};

static Window<qoMazeSelectWnd> window("MazeSelect", Dark | Outside);
void showMazeSelectWnd(int x, int y) { window.show().present({x, y}); }

// Measured by the best population, not the present one. The bound is included: a trap with unlock
// 500 opens at exactly 500.
static bool isUnlocked(const qoMazeEventRecord& trap) { return trap.unlock <= kMazeHandler->base("BestScore"); }

void qoMazeSelectWnd::init() {
    ui = load("xkbi/mazeselect.xkbi");
    ui->onTap("tip", [this] { ui->node("tip")->visible = false; });
}

// The same window object serves every cell, so the choice and the tip left from the last one are
// cleared before drawing.
void qoMazeSelectWnd::present(MazeSpot at) {
    cell = at;
    chosen = nullptr;
    ui->node("tip")->visible = false;
    refresh();
}

void qoMazeSelectWnd::refresh() {
    std::vector<const qoMazeEventRecord*> traps;
    // The table's buffs include other types, so a row's index counts in this filtered list and not
    // in the table.
    for (auto& event : qoMazeEventTable.buffs())
        if (event.buffType == EMazeEventType::Debuff) traps.push_back(&event);
    ui->rows("traps")->fill(int(traps.size()), [&](const Layout& row, int index) {
        // Refers to the table's record rather than to the local list, which is gone by the time
        // the tap handler uses it.
        auto& trap = *traps[size_t(index)];
        row.image("icon")->show(trap.itemIcon);
        row.label("lbName")->show(trap.name);
        row.node("btnTrap")->grey = isUnlocked(trap) ? AsAbove : Yes;
        row.onTap("btnTrap", [this, &trap] {
            chosen = &trap;
            ui->node("tip")->visible = true;
            showTip(trap);
        });
    });
    // An open tip is drawn again too, since the best population may have passed its condition.
    if (chosen) showTip(*chosen);
}

void qoMazeSelectWnd::showTip(const qoMazeEventRecord& trap) {
    bool unlocked = isUnlocked(trap);
    ui->image("tipIcon")->show(trap.itemIcon);
    ui->label("lbTipName")->show(trap.name);
    ui->label("lbLock")->show(unlocked ? "已解锁" : "未解锁");
    ui->label("lbEffect")->show("效果：" + trap.rem);
    ui->label("lbCost")->show(fmt::format("防御值：{}", trap.buffCost));
    ui->label("lbCondition")->show(trap.unlock ? fmt::format("人口数达到{}", trap.unlock) : "无解锁条件");
    for (auto* name : {"lbLock", "lbCondition"}) ui->label(name)->color(unlocked ? FONT_COLOR_GREEN : FONT_COLOR_RED);
    ui->node("btnPlace")->visible = unlocked;
    // Bound here and not in init, because the handler needs the trap whose tip is showing. The
    // cell is read through the window at the tap.
    ui->onTap("btnPlace", [this, &trap] {
        placeMazeTrap(trap, cell);
        hide();
    });
}
