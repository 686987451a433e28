// How a raid ends: with the exit's guards beaten, or by evacuation.
#include "base/number.h"
#include "client/ui/Window.h"
#include "client/ui/qoUIAnimation.h"
#include "features/battle/qoCombatSystem.h"
#include "features/battle/view/combatWindow.h"
#include "features/battle/view/settlement.h"
#include "features/items/qoItem.h"
#include "mazeDisplay.h"
#include "qoMazeHandler.h"
#include "rules/maze/qoMazeTables.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

namespace {

// ---- Won

class qoMazeBalanceWinWnd : public qoBaseWnd {
public:
    void init() override;
    bool onBack() override {
        closeSettlement(*this);
        showMazeMainWnd();  // which leads on to what can be doubled, unless the fight has outlasted the raid
        return true;
    }
    void refreshResultData();
private:
    std::optional<Layout> ui;
    Ref<Node> clock = make<Node>();
};
Window<qoMazeBalanceWinWnd> won("MazeBalanceWin", Dark);

void qoMazeBalanceWinWnd::init() {
    add(clock);
    ui = load("xkbi/mazebalance_win.xkbi");
}

void qoMazeBalanceWinWnd::refreshResultData() {
    hideCombatUI();
    hideCombatHeros();
    // The window is used again for the next win, so the layout is reset first and the button bound
    // after that, at each showing.
    ui->reset();
    ui->onTap("btnOk", [this] { onBack(); });
    Value data = g_CombatSystem.balanceAckData;
    auto& level = qoMazeLevelTable.getRecord(kMazeHandler->exitDifficulty);
    // The way is used as an index below, into the names from 0 and into the stars from 1. Clamping
    // keeps a missing or odd Level inside both: a 0 counts as 1 and reads name 0.
    int way = std::clamp(data["Level"].num(), 1, MazeWays), gain = level.gain(way);
    double rescued = data["RescueScore"].num(), score = kMazeHandler->base("Score");
    ui->label("lbGain")->show(
        fmt::format("{}({}奖励{}% x 基础{})", gain, mazeWayNames[way - 1], textOf(level.star[size_t(way)] * 100), level.baseScore));
    ui->label("lbRescue")->show(textOf(rescued));
    // The village's score already includes this win, so the earlier one is worked out backwards:
    // 1200 now, with a gain of 150 and 50 rescued, was 1000. The base record must therefore be
    // updated before this window opens.
    ui->digits("before")->show(score - gain - rescued);
    ui->digits("after")->show(score);
    // The layout has three cells. Spare ones are hidden, and awards past the third aren't shown
    // here.
    for (int i = 0; i < 3; i++) {
        auto cell = ui->get<qoItem>(fmt::format("award{}", i + 1));
        cell->visible = i < g_CombatSystem.awardList.size();
        if (cell->visible) cell->refreshAward(g_CombatSystem.awardList[i]);
    }
    Reveal reveal{*clock};
    for (auto* part : {"title", "gain", "rescue", "score", "awards", "award1", "award2", "award3", "btnOk"})
        reveal.next(*ui->node(part), 0.15f);
}

// ---- Evacuated

class qoMazeBalanceWnd : public qoBaseWnd {
public:
    void init() override;
    void present();
private:
    std::optional<Layout> ui;
    Ref<Node> clock = make<Node>();
};
Window<qoMazeBalanceWnd> evacuated("MazeBalance", Dark);

void qoMazeBalanceWnd::init() {
    add(clock);
    ui = load("xkbi/mazebalance.xkbi");
    ui->rows("list")->empty = ui->node("nothing");
    ui->onTap("btnOk", [this] { hide(); });
}

void qoMazeBalanceWnd::present() {
    auto& take = kMazeHandler->mazeResultBase;
    // Marks the take as seen, or the village would open this window again at every arrival. Score
    // and list stay in place and are read below.
    take.result = -1;
    ui->get<qoUIAnimation>("village")->playAnimationOnce("enter_lose", "loop");
    ui->digits("score")->show(take.Score);
    auto list = ui->rows("list");
    showMazeAwards(*list, take.MazeAwardList);
    Reveal reveal{*clock};
    // Lets the village's animation get under way before the first text appears.
    reveal.at = 5 / 6.f;
    auto next = [&](const char* name) {
        ui->node(name)->visible = true;
        reveal.next(*ui->node(name), 0.1f);
    };
    for (auto* part : {"title", "people", "heading"}) next(part);
    // Only the first 18 rows add a delay, so 40 rows take 18 x 0.05 = 0.9 rather than 2, and the
    // button isn't held back by a long list.
    for (int i = 0; i < list->count(); i++) reveal.next(*(*list)[i].node("award"), i < 18 ? 0.05f : 0);
    next("btnOk");
}

}

void showMazeBalanceWinWnd() { won.show().refreshResultData(); }
// A result of -1 means that nothing waits to be seen, and the call then does nothing.
void showMazeBalanceWnd() {
    if (kMazeHandler->mazeResultBase.result != -1) evacuated.show().present();
}
