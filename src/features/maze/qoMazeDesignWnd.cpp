// The player designs his maze in three steps: roads, an exit, traps. Each is tested before it is left, and kept in his file.
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/ui.h"
#include "engine/ZoomMap.h"
#include "features/guide/qoGuide.h"
#include "features/tips/tips.h"
#include "mazeDisplay.h"
#include "qoMazeDesignLevelPanel.h"
#include "rules/common/constants.h"
#include "rules/maze/qoMazeEventTable.h"
#include "rules/maze/qoMazeTables.h"
#include <fmt/core.h>
#include <optional>

using Step = EMazeStep;
using Panel = qoMazeDesignLevelPanel;

// The working copy lives in the panel, and each change of step writes it to the file, so the work
// can go on at the step where it was left. A change of the design has to be followed by
// calDesignCount(), which brings the counter, the highlights and the next button into line with
// it.
class qoMazeDesignWnd : public qoBaseWnd {
public:
    void init() override;
    bool onBack() override;
    void gotoForce();
    void randomAck(MazeGrid layout);
    void makeDebuff(const qoMazeEventRecord& trap, MazeSpot at);
private:
    void refresh() override { calDesignCount(); }
    void refreshDetail();
    int calDesignCount();  // what is left of the step's limit
    int showCount();
    void onDigPit(Panel::Tool tool);
    std::string objection();
    void onRandom();
    void onNext();
    void onLast();
    void goTo(EMazeStep step);
    void save();
    void leave();
    void centre() { map->look(qoMazeEarthManager::placeOf(mazeEntry), map->zoom()); }

    std::optional<Layout> ui;
    Ref<ZoomMap> map;
    Ref<Panel> panel = make<Panel>();
    // This is the panel's own design, so taps there and steps here change one object. The panel
    // has to be declared first, as members are made in that order.
    MazeDesign& design = panel->design;
    const qoMazeMapEventRecord* mapRecord = nullptr;
    std::string drawn;  // the roads that chance has laid
};

static Window<qoMazeDesignWnd> window("MazeDesign", FullScreen);
void showMazeDesignWnd() { window.show().gotoForce(); }
void hideMazeDesignWnd() { window.hide(); }
void takeRandomMazeDesign(const MazeGrid& layout) {
    if (auto* shown = window.shown()) shown->randomAck(layout);
}
void placeMazeTrap(const qoMazeEventRecord& trap, MazeSpot at) {
    if (auto* shown = window.shown()) shown->makeDebuff(trap, at);
}

void qoMazeDesignWnd::init() {
    ui = load("xkbi/mazeDesign.xkbi");
    map = bindMazeMap(*ui, 0.3f);
    map->content->add(panel);
    map->tapped = [this](Point at) {
        // The limit is counted before the change, to tell openEarth() what is left, and again
        // after it, to show the result. Dividing by the zoom keeps the reach at 30 on the screen:
        // at zoom 0.5 that is 60 on the map.
        panel->openEarth(panel->touched(at, 30 / map->zoom()), calDesignCount());
        calDesignCount();
    };
    ui->onTap("btnRule", [] { showRuleWnd(RuleType_MazeDesign); });
    ui->onTap("btnDig", [this] { onDigPit(Panel::Build); });
    ui->onTap("btnPit", [this] { onDigPit(Panel::Restore); });
    ui->onTap("btnNext", [this] { onNext(); });
    ui->onTap("btnLast", [this] { onLast(); });
    ui->onTap("btnRandom", [this] { onRandom(); });
}

// It goes on from what was last saved.
void qoMazeDesignWnd::gotoForce() {
    // Changes left unsaved on an earlier visit are overwritten here. The record that holds the
    // limits is chosen by the best score and has to be set before refreshDetail() counts.
    design = kMazeHandler->localSelfMapInfo = qoMazeHandler::getMazeSelfMap();
    mapRecord = &qoMazeMapEventTable.getRecord(kMazeHandler->base("BestScore"));
    centre();
    refreshDetail();
}

void qoMazeDesignWnd::refreshDetail() {
    constexpr const char* hints[] = {
        "点击高亮位置即可放置出口，点击出口可取消放置。", "防御陷阱不可放置在必经之路上。", "从入口到出口至少有一条道路上没有陷阱。"};
    bool roads = design.step == Step::PathDesign;
    ui->node("tools")->visible = roads;
    ui->node("btnLast")->visible = !roads;
    ui->button("btnNext")->titled(design.step < Step::EventDesign ? "下一步" : "提交");
    ui->image("step")->show(fmt::format("image/maze/step_{}.png", int(design.step)));
    for (int step = Step::PathDesign; step <= Step::TestMaze; step++)
        ui->node(fmt::format("step{}", step))->grey = step == design.step ? AsAbove : Yes;
    calDesignCount();
    // The road step leaves its hint and the redrawing to onDigPit(), which also goes back to
    // building. For the other steps the hints are counted from the exit step, which has index 0.
    if (roads) return onDigPit(Panel::Build);
    ui->label("lbHint")->show(hints[design.step - Step::ExitDesign]);
    panel->refreshEarth();
}

int qoMazeDesignWnd::calDesignCount() {
    int left = showCount();
    panel->dim(left <= 0);
    ui->node("btnNext")->grey = objection().empty() ? AsAbove : Yes;
    return left;
}

// What is left can fall below zero: traps worth 14 under a limit of 12 show 14/12 and return -2.
int qoMazeDesignWnd::showCount() {
    auto count = [&](const char* before, int used, int limit) {
        ui->label("lbCount")->show(fmt::format("{}{}/{}", before, used, limit));
        return limit - used;
    };
    switch (design.step) {
    case Step::PathDesign: return count("", design.map.roads(), mapRecord->grid);
    case Step::ExitDesign: return count("", design.map.count(EMazeEventType::Exit), 1);
    case Step::EventDesign: return count("防御值:", design.map.trapCost(), mapRecord->debuff);
    default: ui->label("lbCount")->show(""); return 0;
    }
}

void qoMazeDesignWnd::onDigPit(Panel::Tool tool) {
    panel->tool = tool;
    panel->refreshEarth();
    ui->node("marker")->x = ui->node(tool == Panel::Build ? "btnDig" : "btnPit")->x;
    ui->label("lbHint")->show(tool == Panel::Build ? "点击高亮处可以修路。" : "点击修好的道路即可还原。");
    calDesignCount();
}

// The button stands beside the one that goes on, and roads are laid one by one.
void qoMazeDesignWnd::onRandom() {
    // No question is asked while nothing of the player's can be lost: there are no roads, or they
    // are still exactly what chance laid last. One road changed by hand makes the texts differ.
    if (!design.map.roads() || design.map.list().json() == drawn) return WS_Maze_RandMaze_Req();
    g_MessageBox.showYesNo("随机生成会取代已修好的道路，是否继续？", WS_Maze_RandMaze_Req);
}

// The layout is a copy because its exits are taken out; the exit belongs to the next step. Its
// text is kept only after that, so that it matches the design until a road is changed.
void qoMazeDesignWnd::randomAck(MazeGrid layout) {
    if (design.step != Step::PathDesign) return;  // he has gone on with the roads that he had
    while (auto* exit = layout.exit()) layout.remove(exit->at);
    design.map = layout;
    drawn = layout.list().json();
    panel->refreshEarth();
    calDesignCount();
    centre();
}

void qoMazeDesignWnd::makeDebuff(const qoMazeEventRecord& trap, MazeSpot at) {
    // The cell is looked up when the choice arrives, and a trap goes only onto one that is in the
    // design. Its cost isn't weighed here; objection() does that before the step can be left.
    if (design.map.find(at)) design.map.lay(trap.eventId, at);
    panel->refreshEarth();
    calDesignCount();
}

// ---- From step to step

std::string qoMazeDesignWnd::objection() {
    // The first test that fails gives the text. Building by hand stops at the number that is also
    // the minimum, so the roads must reach it exactly: with 20 in the record, 19 are refused here
    // and a 21st in editPath(). The guide is spared the minimum.
    if (!design.map.isLinked()) return "所有节点必须与入口连接";
    if (!g_Guide->isGuiding() && design.map.roads() < mapRecord->grid) return fmt::format("最低路径要求{}步", mapRecord->grid);
    if (design.step == Step::ExitDesign && design.map.count(EMazeEventType::Exit) != 1) return "请放置一个出口";
    if (design.step == Step::EventDesign && design.map.trapCost() > mapRecord->debuff) return "防御值已超标。";
    return "";
}

void qoMazeDesignWnd::onNext() {
    if (auto why = objection(); !why.empty()) return showBubble(why);
    // The entry goes in after the tests and before saving, so that both the file and the submitted
    // maze hold it.
    design.map.put({mazeEntry, EMazeEventType::Entry});
    if (design.step >= Step::EventDesign) {
        save();
        WS_Maze_MapDesignSubmit_Req(design.map);
        return;
    }
    goTo(design.step + 1);
}

void qoMazeDesignWnd::onLast() {
    if (design.step == Step::PathDesign) return;
    // Going back undoes the step that is left: its exit or its traps are removed, while the work
    // of earlier steps stays. goTo() then saves that, so declining to save in onBack() doesn't
    // bring them back.
    if (auto* exit = design.map.exit(); exit && design.step == Step::ExitDesign) design.map.remove(exit->at);
    for (auto& cell : design.map)
        if (cell.hasEvent() && design.step == Step::EventDesign) cell.type = EMazeEventType::Empty;
    goTo(design.step - 1);
}

void qoMazeDesignWnd::goTo(EMazeStep step) {
    design.step = step;
    save();
    refreshDetail();
}

void qoMazeDesignWnd::save() { qoMazeHandler::saveMazeSelfMap(kMazeHandler->localSelfMapInfo = design); }

bool qoMazeDesignWnd::onBack() {
    // Declining loses only what has changed since the last save, as goTo() saves at each change of
    // step.
    showMessageNewBoxWnd(
        "需要保存修改吗？", "是否保存",
        {this,
         [this] {
             save();
             leave();
         }},
        "保存", {this, [this] { leave(); }}, "不保存");
    return true;
}

void qoMazeDesignWnd::leave() {
    hide();
    if (kMazeHandler->isReleased()) askMaze();
}
