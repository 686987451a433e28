// Runes, one for each hero, and three slots for them: a tap puts one into the first, a drag into any, and a tap on a slot empties it.
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "client/ui/qoTabWnd.h"
#include "cross.h"
#include "engine/Stage.h"
#include "features/hero/qoHeroHandler.h"
#include <fmt/core.h>
#include <optional>

static constexpr int slots = 3;
static constexpr float dragFrom = 20;  // a finger that has moved further carries the rune

class qoCSRuneSelectWnd : public qoTabWnd {
public:
    void init() override;
private:
    void doSelectTab() override;
    void bindRune(const Layout& cell);
    void drop(const Touch& touch);
    void fillSlot(int slot, bool filled);
    std::optional<Layout> ui;
};

static Window<qoCSRuneSelectWnd> window("CSRuneSelect", Dark, showCSRuneSelectWnd);
void showCSRuneSelectWnd() { window.show().selectTab(ECSRuneTab::First); }

void qoCSRuneSelectWnd::init() {
    ui.emplace(load("xkbi/cs_runeselect.xkbi"));
    ui->rows("runes")->empty = ui->node("nothing");
    for (int slot = 1; slot <= slots; slot++) {
        ui->onTap(fmt::format("slot{}", slot), [this, slot] { fillSlot(slot, false); });
        breathe(*ui->node(fmt::format("add{}", slot)));
    }
    initTab(*ui);
}

void qoCSRuneSelectWnd::doSelectTab() {
    auto heroes =
        currTab == ECSRuneTab::First ? kHeroHandler->getWorkHeros()
        : currTab == ECSRuneTab::Second
            ? kHeroHandler->getEntourageHeros()
            : kHeroHandler->getNoUseHeros();
    ui->rows("runes")->fill(int(heroes.size()), [this](const Layout& cell, int) { bindRune(cell); });
}

void qoCSRuneSelectWnd::bindRune(const Layout& cell) {
    auto pad = cell.get<Pad>("touch");
    Node *rune = cell.node("rune").get(), *carried = ui->node("carried").get();
    pad->moved = [this, rune, carried](const Touch& touch) {
        if (!carried->visible && touch.moved() <= dragFrom) return;
        Point at = carried->parent()->toOwn(touch.at);
        carried->put(at.x, at.y);
        carried->visible = true;
        rune->visible = ui->rows("runes")->movable = false;
    };
    pad->lifted = [this, rune, carried](const Touch& touch) {
        if (!touch.lost) {
            if (carried->visible) drop(touch);
            else fillSlot(1, true);
        }
        carried->visible = false;
        rune->visible = ui->rows("runes")->movable = true;
    };
}

void qoCSRuneSelectWnd::drop(const Touch& touch) {
    for (int slot = 1; slot <= slots; slot++)
        if (ui->node(fmt::format("slot{}", slot))->has(touch.at)) fillSlot(slot, true);
}

void qoCSRuneSelectWnd::fillSlot(int slot, bool filled) {
    ui->node(fmt::format("rune{}", slot))->visible = filled;
    ui->node(fmt::format("add{}", slot))->visible = !filled;
}
