// The academy: a page for each family of technologies, on which its layout gives each its place, "tech1001".
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "client/ui/qoTabWnd.h"
#include "features/city/qoLinkHelper.h"
#include "qoTechHandler.h"
#include "qoTechItemDetail.h"
#include "rules/bag/qoItemTable.h"
#include "rules/tech/qoTechTable.h"
#include "tech.h"
#include <algorithm>

// init builds one cell for each record of qoTechTable and keeps it for the life of the window.
// refresh then only repaints those cells, the dots of the tabs and the detail pane, so call it
// whenever study results or the player's level change.
class qoTechWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
private:
    struct qoTechItem {
        const qoTechRecord* tech;
        Layout ui;
    };
    void doSelectTab() override;
    void select(int tech);
    static void show(const qoTechItem& item);
    bool waits(int family) const;

    const Ref<qoTechItemDetail> techItemDetail = make<qoTechItemDetail>();
    std::vector<qoTechItem> items;  // in the order in which they open
    // Filled in init in the order of the families, so the dot of a family stands at family - 1.
    std::vector<Ref<Dot>> notify;
};
static Window<qoTechWnd> window("Tech", FullScreen | Heavy, [] { showTechWnd(ETechTab::Hero); });
// A tab outside the range goes to the nearest end rather than to a page that doesn't exist.
void showTechWnd(ETechTab tab) { window.show().selectTab(std::clamp<int>(tab, ETechTab::Hero, ETechTab::Parter)); }

static Link links[] = {
    {"tech", [] { showTechWnd(ETechTab::Hero); }, EFuncType::Tech},
    {"tech_func", [] { showTechWnd(ETechTab::Func); }, EFuncType::Tech},
    {"tech_formation", [] { showTechWnd(ETechTab::Formation); }, EFuncType::Tech},
    {"tech_parter", [] { showTechWnd(ETechTab::Parter); }, EFuncType::Tech},
};

void qoTechWnd::init() {
    Layout ui = load("xkbi/tech.xkbi");
    ui.node("detail")->add(techItemDetail);
    for (auto& tech : qoTechTable) {
        Layout cell("xkbi/tb_techItem.xkbi");
        ui.node("tech" + std::to_string(tech.id))->add(cell.root());
        cell.image("icon")->show(tech.iconPath);
        cell.label("name")->show(tech.name);
        // Captures the id by value, because the loop variable is gone by the time of the tap.
        cell.onTap("frame", [this, id = tech.id] { select(id); });
        bob(*cell.node("up"), 3, 1.1f);
        items.push_back({&tech, cell});
    }
    // Stable, so technologies with the same unlockLvl keep the order of the table. doSelectTab
    // relies on the sorting: the first item of a family is the one that opens earliest.
    std::stable_sort(items.begin(), items.end(), [](auto& a, auto& b) { return a.tech->unlockLvl < b.tech->unlockLvl; });
    for (int family = ETechTab::Hero; family <= ETechTab::Parter; family++) notify.push_back(ui.get<Dot>("dot" + std::to_string(family)));
    // Comes last because doSelectTab searches items and refresh indexes notify, so both must be
    // filled before a tab is selected.
    initTab(ui);
}

void qoTechWnd::doSelectTab() {
    // Compares the tab with the type of the technology, so the numbers of ETechTab and ETechType
    // must agree. A family without technologies selects nothing and leaves the detail as it was.
    auto first = std::ranges::find(items, currTab, [](auto& item) { return item.tech->type; });
    if (first != items.end()) select(first->tech->id);
    refresh();
}

void qoTechWnd::select(int tech) {
    // Sets every cell, not just the new one, which also takes the mark off the one chosen before.
    for (auto& item : items) item.ui.node("chosen")->visible = item.tech->id == tech;
    techItemDetail->refresh(tech);
}

void qoTechWnd::refresh() {
    for (auto& item : items) show(item);
    for (int family = ETechTab::Hero; family <= ETechTab::Parter; family++) notify[family - 1]->show(waits(family));
    techItemDetail->forceRefresh();
}

bool qoTechWnd::waits(int family) const {
    // Formations are asked about as a whole; the other families light their dot as soon as one of
    // their own items can be upgraded.
    if (family == ETechType::Formation) return kTechHandler->hasTechFormationCanUpgrade();
    return std::ranges::any_of(items, [&](auto& item) { return item.tech->type == family && kTechHandler->canUpgrade(item.tech->id); });
}

void qoTechWnd::show(const qoTechItem& item) {
    auto& [tech, cell] = item;
    Value studied = kTechHandler->getStudyedTech(tech->id);
    int level = studied["Level"].num();
    // A Parter technology is lit by the player's level alone: with unlockLvl 30 it is grey at
    // level 29 and lit at 30, studied or not. The others are lit only once studied.
    bool lit = tech->type == ETechType::Parter ? g_Self->getLevel() >= tech->unlockLvl : bool(studied);
    cell.node("icon")->grey = lit ? AsAbove : Yes;
    cell.node("up")->visible = kTechHandler->canUpgrade(tech->id);
    cell.node("studied")->visible = bool(studied);
    cell.digits("level")->show(level);
    // Only cells of the Hero family get a summary. Before any study it names the first attribute
    // with +0 in place of a total.
    if (tech->type == ETechType::Hero)
        cell.label("summary")->show(studied ? totalGain(*tech, level) : getItemPropStr(tech->attr1.type) + std::string(" +0"));
}
