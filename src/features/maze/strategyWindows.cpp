// The strategies that a raider carries: he uses one that he holds, buys one that he lacks, or draws one by chance.
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/shop/shop.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include "rules/maze/qoMazeEventTable.h"
#include <fmt/core.h>
#include <optional>

namespace {

class qoMazeToolWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    void showTool(const Layout& cell, const qoMazeEventRecord& tool);
    void use(const qoMazeEventRecord& tool);
    Ref<Rows> cells;
};
Window<qoMazeToolWnd> tools("MazeTool", Dark | Outside, showMazeToolWnd);

void qoMazeToolWnd::init() { cells = load("xkbi/mazetool.xkbi").rows("tools"); }

void qoMazeToolWnd::refresh() {
    auto& all = qoMazeEventTable.tools();
    // Cell 0 is the draw, so there is one cell more than there are tools, and cell n shows tool n
    // - 1.
    cells->fill(1 + int(all.end() - all.begin()), [&](const Layout& cell, int index) {
        if (index > 0) showTool(cell, all.begin()[index - 1]);
        else cell.onTap("btnIcon", showMazeRandomWnd);  // the layout shows the draw
    });
}

void qoMazeToolWnd::showTool(const Layout& cell, const qoMazeEventRecord& tool) {
    // Empty when his bag has no such tool. The code below takes that as the sign to offer the shop
    // instead of the use.
    Value held = kMazeHandler->mazeChallengeInfo["MazeBagList"].find("ID", tool.eventId);
    cell.image("icon")->show(tool.itemIcon);
    cell.label("lbName")->show(tool.name);
    cell.label("lbCount")->show(std::to_string(held["TotalCount"].num()));
    if (held["TempCount"].num() > 0) cell.label("lbTemp")->show("临时:" + held["TempCount"].text());
    // Normal only for a tool that he holds and that would do something now. A held one without use
    // is greyed, but its tap is still bound, to say why.
    cell.node("btnIcon")->grey = held && kMazeHandler->hasUse(tool.toolType) ? AsAbove : Yes;
    auto ask = [this, &tool] {
        // Asked again at the tap, because the maze may have changed since the cell was drawn.
        if (!kMazeHandler->hasUse(tool.toolType)) return showBubble("此时使用没有效果");
        g_MessageBox.showYesNo("确定使用" + tool.name + "道具吗？(" + tool.desc + ")", {this, [this, &tool] { use(tool); }});
    };
    if (held) return cell.onTap("btnIcon", ask);
    cell.node("btnBuy")->visible = true;
    // For a tool he lacks, the icon leads to the shop just as the buy button does.
    for (auto* name : {"btnIcon", "btnBuy"}) cell.onTap(name, [&tool] { showShopBuyTool(tool.eventId); });
}

void qoMazeToolWnd::use(const qoMazeEventRecord& tool) {
    hide();
    releaseMazeMove();  // he may have been choosing a direction for another one
    // These four need no direction and go straight to the server; the others wait until he has
    // picked a cell. FSKL is among the four although hasUse looks for a neighbouring spot that
    // suits it.
    switch (tool.toolType) {
    case EMazeToolType::WZSY:
    case EMazeToolType::JCTQ:
    case EMazeToolType::FSKL:
    case EMazeToolType::DZXY: return WS_Maze_UseTool_Req(tool.eventId);
    default: return aimMazeTool(tool);
    }
}

class qoMazeRandomWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
private:
    std::optional<Layout> ui;
};
Window<qoMazeRandomWnd> draw("MazeRandom", Dark);

void qoMazeRandomWnd::init() {
    ui = load("xkbi/mazerandom.xkbi");
    ui->onTap("btnDraw", [] {
        // Counted again at the tap rather than relying on the grey of the last refresh.
        if (kMazeHandler->left("RandTool") > 0) WS_Maze_RandTool_Req();
        else showBubble("抽取次数已用完");
    });
}

void qoMazeRandomWnd::refresh() {
    int left = kMazeHandler->left("RandTool");
    // Shows what is left, not what is used: 3 draws taken of 10 read 7/10.
    ui->label("lbCost")->show(
        fmt::format("抽取消耗{}钻石，今日抽取次数{}/{}", kMazeHandler->base("RandToolCost"), left, kMazeHandler->base("RandToolLimit")));
    ui->button("btnDraw")->grey = left > 0 ? AsAbove : Yes;
}

}

void showMazeToolWnd() { tools.show().refresh(); }
void showMazeRandomWnd() { draw.show().refresh(); }
