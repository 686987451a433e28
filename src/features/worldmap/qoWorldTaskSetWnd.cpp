// A new team for a task: who goes, how likely they are to succeed, and the window in which they are picked.
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "engine/Call.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/awardCells.h"
#include "features/items/needs.h"
#include "features/tips/tips.h"
#include "msg_World.h"
#include "qoWorldHandler.h"
#include "rules/hero/heroEntry.h"
#include "rules/hero/qoHeroTable.h"
#include "rules/worldmap/qoWorldTables.h"
#include "worldmap.h"
#include <algorithm>
#include <fmt/core.h>
#include <optional>

namespace {

using Team = std::vector<int>;  // heroes, in the order picked

// ---- Picking

class qoWorldHeroSelectWnd : public qoTabWnd {
public:
    void init() override {
        ui.emplace(load("xkbi/world_heroselect.xkbi"));
        ui->rows("heroes")->empty = ui->node("nobody");
        ui->onTap("btnConfirm", [this] {
            confirmed(team);
            hide();
        });
        initTab(*ui);
    }
    void refresh() override;
    // The window works on its own copy of the team, so leaving it without btnConfirm changes
    // nothing for the caller. team has to be set before selectTab(), because showing the tab reads
    // it.
    void present(const Team& chosen, const CallWith<const Team&>& confirm) {
        team = chosen;
        confirmed = confirm;
        selectTab(currTab);
    }
private:
    // Another tab starts at its top. toggle() calls refresh() alone, so the list isn't sent back
    // there after each pick.
    void doSelectTab() override {
        refresh();
        ui->rows("heroes")->scrollTo({});
    }
    void showHero(const Layout& cell, const Value& hero);
    void toggle(int hero);

    std::optional<Layout> ui;
    Team team;
    CallWith<const Team&> confirmed;
};

// Heroes who have left in the meantime drop out of the team as well as the list. The tab narrows
// only the list: those picked under another tab stay in the team and in the count. Heroes of equal
// FV keep the order in which the handler gave them.
void qoWorldHeroSelectWnd::refresh() {
    auto isAway = [away = kWorldHandler->getWordTaskCanNotSelheroList()](int hero) { return std::ranges::count(away, hero) > 0; };
    std::erase_if(team, isAway);
    std::vector<Value> heroes = kHeroHandler->getHeroByTabType(currTab);
    std::erase_if(heroes, [&](auto& hero) { return isAway(heroIdOf(hero)); });
    std::ranges::stable_sort(heroes, std::greater(), [](auto& hero) { return hero["HeroBaseInfo"]["FV"].real(); });
    ui->rows("heroes")->fill(int(heroes.size()), [&](const Layout& cell, int i) { showHero(cell, heroes[i]); });
    ui->label("count")->show(fmt::format("{}/{}", team.size(), TASK_TEAM_SIZE));
}

void qoWorldHeroSelectWnd::showHero(const Layout& cell, const Value& hero) {
    auto& kind = qoHeroTable[heroIdOf(hero)];
    bool chosen = std::ranges::count(team, kind.id);
    auto head = cell.get<qoItem>("head");
    head->refreshHero(hero["HeroBaseInfo"]);
    head->grey = !chosen && team.size() >= TASK_TEAM_SIZE ? Yes : AsAbove;
    cell.label("name")->show(kind.name);
    cell.image("type")->show(qoIconHelper::getHeroTypeIconPath(kind.heroType));
    cell.digits("power")->show(hero["HeroBaseInfo"]["FV"].num());
    cell.node("chosen")->visible = chosen;
    cell.onTap("pick", [this, id = kind.id] { toggle(id); });
}

// A second tap takes the hero out, and those picked after him move up a slot. With a full team
// nothing changes, so the bubble comes without a refresh().
void qoWorldHeroSelectWnd::toggle(int hero) {
    if (std::ranges::count(team, hero)) std::erase(team, hero);
    else if (team.size() < TASK_TEAM_SIZE) team.push_back(hero);
    else return showBubble("队伍已满,请选择武将下阵");
    refresh();
}

void showWorldHeroSelectWnd(const Team& chosen, const CallWith<const Team&>& confirm);
Window<qoWorldHeroSelectWnd> picker("WorldHeroSelect", Dark | Outside, [] { showWorldHeroSelectWnd({}, {}); });
void showWorldHeroSelectWnd(const Team& chosen, const CallWith<const Team&>& confirm) { picker.show().present(chosen, confirm); }

// ---- Setting out

class qoWorldTaskSetWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(const Value& entry);
private:
    void showTask();
    std::vector<Value> heroes() const;
    // Worked out anew at each call and not stored, so the rate shown and the price checked in
    // onStart() follow the current task, team and steps.
    TaskChance chance() const { return {task, heroes(), steps}; }
    void showTeam();
    void showSlot(int slot, const Value& hero);
    bool hasHeroes() const;
    void onStep(int by);
    void onStart();

    std::optional<Layout> ui;
    Value task;
    Team team;
    int steps = 0;  // of success, bought with diamonds
};

void qoWorldTaskSetWnd::init() {
    ui.emplace(load("xkbi/world_taskset.xkbi"));
    ui->onTap("btnPlus", [this] { onStep(1); });
    ui->onTap("btnMinus", [this] { onStep(-1); });
    ui->onTap("btnStart", [this] { onStart(); });
    for (int slot = 0; slot < TASK_TEAM_SIZE; slot++) {
        breathe(*ui->node(numbered("add", slot)));
        ui->button(numbered("slot", slot))->up = hideCommonTip;
        // Whichever slot is tapped, the whole team goes to the picker and the whole team comes
        // back; the slot number plays no part.
        ui->onTap(numbered("slot", slot), [this] {
            showWorldHeroSelectWnd(team, {this, [this](const Team& picked) {
                                              team = picked;
                                              showTeam();
                                          }});
            giveWay();
        });
    }
}

void qoWorldTaskSetWnd::present(const Value& entry) {
    task = entry;
    team = {};
    steps = 0;
    showTask();
}

// In the morning it asks for other types, and a god domain makes it easier.
void qoWorldTaskSetWnd::refresh() {
    // If the handler has no entry for the node now, the one given to present() stays, so the
    // window still has a task to show.
    if (Value now = kWorldHandler->getWorldTaskInfoById(task["NodeId"].num())) task = now;
    std::erase_if(team, [away = kWorldHandler->getWordTaskCanNotSelheroList()](int hero) { return std::ranges::count(away, hero); });
    showTask();
}

void qoWorldTaskSetWnd::showTask() {
    auto& row = qoWorldTaskTable.ofNode(task["NodeId"].num());
    ui->label("title")->show(row.name);
    ui->label("duration")->show(fmt::format("{}分钟", row.needTm));
    showMoney(*ui->digits("food"), {ECommonAwardType::Food, 0, row.needFood});
    ui->digits("needPower")->show(task["FV"].num());
    showTeam();
}

// A hero the handler doesn't find is left out, so this can be shorter than team, and the later
// ones move up.
std::vector<Value> qoWorldTaskSetWnd::heroes() const {
    std::vector<Value> infos;
    for (int id : team)
        if (Value hero = kHeroHandler->getHeroByTemplateId(id)) infos.push_back(hero["HeroBaseInfo"]);
    return infos;
}

void qoWorldTaskSetWnd::showTeam() {
    // Gives back steps that the team no longer needs. With 3 steps, if 2 would already reach 100
    // and 1 would give 95, it ends at 2. This has to happen before chance() is called, since rate
    // and price depend on steps.
    std::vector<Value> chosen = heroes();
    while (steps && TaskChance(task, chosen, steps - 1).rate >= 100) steps--;  // a stronger team needs fewer
    TaskChance now = chance();
    // Pads with empty values so that each slot has one to show. It comes after the loop above,
    // which has to reckon with real heroes only.
    chosen.resize(TASK_TEAM_SIZE);
    for (int i = 0; i < TASK_TEAM_SIZE; i++) {
        // matched may be shorter than the row of slots; asked keeps the index inside it. Slots
        // beyond it show neither a type nor a check mark.
        bool asked = i < int(now.matched.size()), met = asked && now.matched[i];
        showSlot(i, chosen[i]);
        ui->image(numbered("type", i))->show(asked ? qoIconHelper::getHeroTypeIconPath(task["AttrList"][i].num()) : "");
        ui->node(numbered("type", i))->alpha = met ? 1 : 0.55f;
        ui->node(numbered("check", i))->visible = met;
    }
    ui->digits("power")->show(now.fightValue);
    showMoney(*ui->digits("price"), {ECommonAwardType::Diamond, 0, now.price});
    ui->label("rate")->show(fmt::format("成功率:{}%", now.rate));
    ui->bar("chance")->show(now.rate / 100.0);
    ui->node("btnStart")->grey = team.empty() ? Yes : AsAbove;
    ui->node("btnPlus")->grey = team.empty() || now.rate >= 100 ? Yes : AsAbove;
    ui->node("btnMinus")->grey = team.empty() || !steps ? Yes : AsAbove;
}

void qoWorldTaskSetWnd::showSlot(int slot, const Value& hero) {
    auto cell = ui->get<qoItem>(numbered("hero", slot));
    if (hero) cell->refreshHero(hero);
    else cell->refreshOther("");
    ui->node(numbered("add", slot))->visible = !hero;
    // An empty slot gets an empty function, so that no tip of a hero who was there before is left
    // on it.
    ui->button(numbered("slot", slot))->hold = hero ? Function<void()>([hero] { showHeroTip(hero); }) : Function<void()>();
}

// Not a mere question: it also tells the player what is missing. onStep() and onStart() ask it
// first, so without heroes they go no further than this bubble.
bool qoWorldTaskSetWnd::hasHeroes() const {
    if (team.empty()) showBubble("请先选择武将");
    return !team.empty();
}

void qoWorldTaskSetWnd::onStep(int by) {
    if (!hasHeroes() || (by > 0 && chance().rate >= 100)) return;
    // There is one price per step, so the length of addRateCost is the most he can buy: with 5
    // prices steps runs from 0 to 5. Taking a step back is allowed at a rate of 100, adding one
    // isn't.
    steps = std::clamp(steps + by, 0, worldSettings("task")["addRateCost"].size());
    showTeam();
}

// The request carries the number of steps, not their price. The window closes without waiting for
// the answer.
void qoWorldTaskSetWnd::onStart() {
    if (!hasHeroes() || !hasDiamonds(chance().price)) return;
    WS_WorldTask_Start_Req(task["NodeId"].num(), steps, team);
    hide();
}

Window<qoWorldTaskSetWnd> window("WorldTaskSet", Dark | Outside);

}

void showWorldTaskSetWnd(const Value& task) { window.show().present(task); }
