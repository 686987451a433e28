// A task node: what it asks and may bring, and the teams that are out for it.
#include "client/player/qoTimeHandler.h"
#include "client/ui/Window.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/awardCells.h"
#include "msg_World.h"
#include "qoWorldHandler.h"
#include "rules/common/texts.h"
#include "rules/worldmap/qoWorldTables.h"
#include "site.h"
#include "worldmap.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

constexpr int FirstTaskNode = 11, Previews = 4, MostTeams = 50;

class qoWorldTaskWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int node);
    void refresh() override;
    void onSecond() override;
    int nodeId = FirstTaskNode;
private:
    // Asked of the handler each time and not kept, so refresh(), onSecond() and btnSend work with
    // its current entry.
    Value task() const { return kWorldHandler->getWorldTaskInfoById(nodeId); }
    void showTeam(const Layout& row, const Value& team) const;
    void showProgress(const Layout& row, const Value& team) const;

    std::optional<Layout> ui;
    Ref<Rows> teams;
};

static Window<qoWorldTaskWnd> window("WorldTask", Dark);

// Without an entry it stays with its node: a link may come before the map has been fetched.
void showWorldTaskWnd(const Value& task) {
    auto& shown = window.show();
    shown.present(task ? task["NodeId"].num() : shown.nodeId);
}

void qoWorldTaskWnd::init() {
    ui.emplace(load("xkbi/world_task.xkbi"));
    teams = ui->rows("teams");
    teams->empty = ui->node("noTeams");
    ui->onTap("btnSend", [this] {
        showWorldTaskSetWnd(task());
        giveWay();
    });
}

// getRandomIndex counts from 1. Awards with an id already drawn are passed over: if the shuffled
// ids are 7, 7, 3, 5, 9, 2, the result is 7, 3, 5, 9. A pool with fewer different ids gives fewer
// than four.
static std::vector<Award> someOf(const std::vector<Award>& pool) {
    std::vector<Award> drawn;
    for (int number : getRandomIndex(int(pool.size()), int(pool.size())))
        if (auto& award = pool[number - 1]; drawn.size() < Previews && !std::ranges::count(drawn, award.id, &Award::id))
            drawn.push_back(award);
    return drawn;
}

void qoWorldTaskWnd::present(int node) {
    nodeId = node;
    // Drawn here and not in refresh(), so that the preview doesn't change with each update while
    // the window shows the same node.
    showAwards(*ui, "maybe", someOf(qoWorldTaskTable.ofNode(node).awardPreview));
    refresh();
}

void qoWorldTaskWnd::refresh() {
    auto& row = qoWorldTaskTable.ofNode(nodeId);
    // The clamp keeps left between 0 and maxTeamCnt: with a maximum of 3 and a count of 5 it is 0.
    // The button below also asks for an entry, so it stays off without one even if left is
    // positive.
    int left = row.maxTeamCnt - std::clamp(task()["DailyCount"].num(), 0, row.maxTeamCnt);
    showSite(*ui, nodeId);
    ui->label("name")->show(row.name);
    ui->label("desc")->show(row.desc);
    ui->label("duration")->show(fmt::format("{}分钟", row.needTm));
    ui->label("left")->show(fmt::format("{}/{}", left, row.maxTeamCnt));
    ui->button("btnSend")->enabled = task() && left > 0;
    Value out = task()["TeamList"];
    teams->fill(std::min(out.size(), MostTeams), [&](const Layout& cell, int i) { showTeam(cell, out[i]); });
}

void qoWorldTaskWnd::showTeam(const Layout& row, const Value& team) const {
    std::vector<Value> heroes;
    for (Value id : team["HeroList"])
        if (Value hero = kHeroHandler->getHeroByTemplateId(id.num())) heroes.push_back(hero["HeroBaseInfo"]);
    fillCells(row, "hero", int(heroes.size()), [&](qoItem& cell, int i) { cell.refreshHero(heroes[i]); });
    row.digits("rate")->show(fmt::format("{};", team["Rate"].num()));

    // Filled in even while the team is out; showProgress() hides this part until the time is over.
    // A failed team shows the same awards in grey, as missed.
    bool success = team["Result"].num() == 1;
    showAwards(row, "award", awardsOf(team["AwardList"]), {.count = false});
    row.label("caption")->show(success ? "收获:" : "错失:");
    row.label("count")->show(fmt::format("x{}", team["AwardList"][0]["Count"].num()));
    row.image("stamp")->show(success ? "image/common/seal_成功.png" : "image/common/seal_unact_失败.png");
    row.node("award1")->grey = success ? AsAbove : Yes;
    row.node("btnGet")->visible = success;
    row.node("btnConfirm")->visible = !success;
    // Both buttons send the same request. It names the team by its own Index, not by its row.
    for (auto* button : {"btnGet", "btnConfirm"})
        row.onTap(button, [node = nodeId, index = team["Index"].num()] { WS_WorldTask_Gain_Req(node, index); });
    showProgress(row, team);
}

void qoWorldTaskWnd::showProgress(const Layout& row, const Value& team) const {
    // needTm is in minutes, and at least one is assumed, so that the division below never has 0
    // under it.
    double left = std::max(team["EndTm"].real() - kTimeHandler->getServerTime(), 0.0),
           total = std::max(qoWorldTaskTable.ofNode(nodeId).needTm, 1) * 60;
    row.node("progress")->visible = left > 0;
    row.node("result")->visible = left == 0;
    row.label("time")->show(SprintfHHMMSSNo24(left));
    // Rounded up to a whole percent: with 30 minutes in all and 1000 s left, 800 of 1800 s are
    // 44.4 percent, shown as 0.45.
    row.bar("bar")->show(std::ceil(100 * (total - left) / total) / 100);
}

// Only the progress changes here, including the switch to the result when the time runs out. Row i
// is matched with team i of the current list, so a changed list needs a refresh() to fill the rows
// anew.
void qoWorldTaskWnd::onSecond() {
    for (int i = 0; i < teams->count(); i++) showProgress((*teams)[i], task()["TeamList"][i]);
}
