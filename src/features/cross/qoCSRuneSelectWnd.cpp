// Runes, one for each hero, and three slots for them: a tap puts one into the first, a drag into any, and a tap on a slot empties it.
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "client/ui/qoIconHelper.h"
#include "client/ui/qoTabWnd.h"
#include "cross.h"
#include "engine/Stage.h"
#include "features/hero/qoHeroHandler.h"
#include "rules/hero/qoHeroTable.h"
#include <fmt/core.h>
#include <optional>

// Lets the player lay hero runes into three slots by tap or by drag. The tab decides which heroes
// are listed, and bindRune gives each cell handlers for a moving and a lifted finger. Both
// gestures end in fillSlot. What is chosen lives only in the images and visibility of the slots,
// and the single node "carried" serves as the picture under the finger as well as the sign that a
// drag is on.
static constexpr int slots = 3;
static constexpr float dragFrom = 20;  // a finger that has moved further carries the rune

class qoCSRuneSelectWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;
private:
    void doSelectTab() override { refresh(); }
    void bindRune(const Layout& cell, int hero);
    void drop(const Touch& touch, int hero);
    void fillSlot(int slot, int hero);  // 0 empties it
    std::optional<Layout> ui;
};

static Window<qoCSRuneSelectWnd> window("CSRuneSelect", Dark, showCSRuneSelectWnd);
void showCSRuneSelectWnd() { window.show().selectTab(ECSRuneTab::First); }

void qoCSRuneSelectWnd::init() {
    ui.emplace(load("xkbi/cs_runeselect.xkbi"));
    ui->rows("runes")->empty = ui->node("nothing");
    for (int slot = 1; slot <= slots; slot++) {
        ui->onTap(fmt::format("slot{}", slot), [this, slot] { fillSlot(slot, 0); });
        breathe(*ui->node(fmt::format("add{}", slot)));
    }
    initTab(*ui);
}

// Any tab other than the first two lists the heroes not in use.
void qoCSRuneSelectWnd::refresh() {
    auto heroes =
        currTab == ECSRuneTab::First ? kHeroHandler->getWorkHeros()
        : currTab == ECSRuneTab::Second
            ? kHeroHandler->getEntourageHeros()
            : kHeroHandler->getNoUseHeros();
    ui->rows("runes")->fill(int(heroes.size()), [&](const Layout& cell, int i) {
        bindRune(cell, heroes[size_t(i)]["HeroBaseInfo"]["TemplateId"].num());
    });
}

void qoCSRuneSelectWnd::bindRune(const Layout& cell, int hero) {
    cell.image("rune")->show(qoIconHelper::getHeroIconPath(hero));
    cell.label("name")->show(qoHeroTable[hero].name);
    auto pad = cell.get<Pad>("touch");
    // The handlers keep these plain pointers, so they may run only while the cell and the layout
    // exist.
    Node *rune = cell.node("rune").get(), *carried = ui->node("carried").get();
    pad->moved = [this, rune, carried](const Touch& touch) {
        // The threshold counts only until the drag begins. After that the rune follows the finger
        // even back to within 20 of where it started.
        if (!carried->visible && touch.moved() <= dragFrom) return;
        // The touch has to be turned into the coordinates of the parent, in which the node is
        // placed.
        Point at = carried->parent()->toOwn(touch.at);
        carried->put(at.x, at.y);
        carried->visible = true;
        // The list must not scroll under a drag, and its own rune is hidden so that it seems to
        // have been picked up.
        rune->visible = ui->rows("runes")->movable = false;
    };
    pad->lifted = [this, rune, carried, hero](const Touch& touch) {
        // A lost touch fills no slot, but the lines below still have to end the drag, or the list
        // would stay fixed and the rune hidden.
        if (!touch.lost) {
            // Visibility tells a drag from a tap here, so it must be read before it is reset
            // below.
            if (carried->visible) drop(touch, hero);
            else fillSlot(1, hero);
        }
        carried->visible = false;
        rune->visible = ui->rows("runes")->movable = true;
    };
}

// A rune let go outside the slots changes nothing. One dropped on a filled slot replaces what was
// there.
void qoCSRuneSelectWnd::drop(const Touch& touch, int hero) {
    for (int slot = 1; slot <= slots; slot++)
        if (ui->node(fmt::format("slot{}", slot))->has(touch.at)) fillSlot(slot, hero);
}

// The image is set only for a real hero. Emptying just hides it and brings the plus sign back, so
// hero 0 is never looked up.
void qoCSRuneSelectWnd::fillSlot(int slot, int hero) {
    bool filled = hero != 0;
    if (filled) ui->image(fmt::format("rune{}", slot))->show(qoIconHelper::getHeroIconPath(hero));
    ui->node(fmt::format("rune{}", slot))->visible = filled;
    ui->node(fmt::format("add{}", slot))->visible = !filled;
}
