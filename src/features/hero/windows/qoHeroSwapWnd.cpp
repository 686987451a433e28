// Two heroes face each other and trade what they wear: slot by slot, or all at once.
#include "base/clock.h"
#include "client/ui/Window.h"
#include "features/equip/msg_Equip.h"
#include "features/equip/pieces.h"
#include "features/hero/hero.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroAvatar.h"
#include "features/items/qoItem.h"
#include "rules/bag/qoItemTable.h"
#include "rules/common/colors.h"
#include "sections.h"
#include <algorithm>
#include <utility>

namespace {

// Gives an empty Value when the hero wears nothing in the slot; callers test it as a condition
// before they read its fields.
Value wornBy(const OwnHero& hero, int slot) { return hero.entry["EquipList"].find("EEquipType", slot)["Equip"]; }
// An empty slot is sent with the equipment id 0, so a swap can also move a piece to a hero who
// wears nothing there.
Value slotOf(const OwnHero& hero, int slot) { return equipSlot(hero.id, wornBy(hero, slot) ? wornBy(hero, slot)["EquipId"] : Value(0)); }

// Nothing fits everybody, which lets a piece be traded against an empty slot. A piece fits if the
// type of the hero is in the list of its template.
bool fits(const Value& equip, const OwnHero& hero) {
    return !equip || std::ranges::count(qoItemTable[equip["TemplateId"].num()].heroTypeList, hero.record().heroType);
}

// The side, "left" or "right", is the beginning of the control names: "left" writes to leftCell
// and leftName.
void showWorn(const Layout& row, const std::string& side, const OwnHero& hero, int slot) {
    Value equip = wornBy(hero, slot);
    auto cell = row.get<qoItem>(side + "Cell");
    if (equip) cell->refreshEquip(equip, hero.id, slot);
    else showEmptySlot(*cell, slot);
    row.label(side + "Name")->show(equip ? equipName(equip) : "空");
    row.label(side + "Name")->color(equip ? qoColor::getItemColor(equip["Quality"].num()) : FONT_COLOR_WHITE);
}

class qoHeroSwapWnd : public qoBaseWnd {
public:
    void init() override;
    void onHide() override { hideHeroSelect(); }
    void present(const OwnHero& other, const OwnHero& current);
    void refresh() override;
private:
    void fill();
    void showHero(const std::string& side, const OwnHero& hero);
    void showSlot(const Layout& row, int slot);
    bool canSwap(int slot) const;
    bool isSecondClick(int slot);

    OwnHero heroDefault, heroSwap;
    // Slots count from 1, which leaves 0 free to stand for the button that swaps all.
    std::pair<int, int64_t> lastSwap;  // the slot, 0 for all, and when
    std::optional<Layout> ui;
};

Window<qoHeroSwapWnd> window("HeroSwap", FullScreen);

void qoHeroSwapWnd::init() {
    ui = load("xkbi/heroswap.xkbi");
    ui->onTap("btnSwapAll", [this] {
        if (!isSecondClick(0)) WS_Hero_SwapEquip_Req(heroDefault.id, heroSwap.id);
    });
}

// It would only swap them back.
bool qoHeroSwapWnd::isSecondClick(int slot) {
    constexpr int DoubleClick = 400;
    // Each click is remembered, even one that is then refused, so the time starts again with it:
    // of clicks on one slot at 0, 300 and 600 ms just the first counts. A click on another slot
    // passes at once and takes the place of the remembered one.
    auto [before, when] = std::exchange(lastSwap, std::pair(slot, millisecondNow()));
    return slot == before && millisecondNow() - when < DoubleClick;
}

// Both heroes are stored in any case, but drawn only if both exist, since fill reads the records
// of the two.
void qoHeroSwapWnd::present(const OwnHero& other, const OwnHero& current) {
    heroSwap = other;
    heroDefault = current;
    if (other && current) fill();
}

// The stored heroes are replaced by their present state before drawing, else the old equipment
// would be shown after a swap. If either no longer exists, the window closes.
void qoHeroSwapWnd::refresh() {
    heroSwap = heroSwap.again();
    heroDefault = heroDefault.again();
    if (heroSwap && heroDefault) fill();
    else hide();
}

void qoHeroSwapWnd::fill() {
    showHero("left", heroDefault);
    showHero("right", heroSwap);
    bool any = false;
    // Magic serves as the number of rows, being the last slot. Row 0 is slot 1, hence i + 1. The
    // rows must be filled before the button below, as they collect whether any slot can be
    // swapped.
    ui->rows("slots")->fill(EEquipType::Magic, [&](const Layout& row, int i) {
        showSlot(row, i + 1);
        any |= canSwap(i + 1);
    });
    ui->node("btnSwapAll")->grey = any ? AsAbove : Yes;
}

// The check goes crosswise: each piece must fit the hero who would receive it. Two empty slots
// have nothing to trade. If only one side wears something, that piece alone decides.
bool qoHeroSwapWnd::canSwap(int slot) const {
    Value own = wornBy(heroDefault, slot), other = wornBy(heroSwap, slot);
    return (own || other) && fits(own, heroSwap) && fits(other, heroDefault);
}

void qoHeroSwapWnd::showHero(const std::string& side, const OwnHero& hero) {
    ui->image(side + "Moon")->show(hallPicture("moon", hero.record().country));
    ui->get<qoHeroAvatar>(side + "Avatar")->refresh(hero.id, hero.info["AvatarId"].num());
    ui->get<qoItem>(side + "Head")->refreshHero(hero.info);
    ui->digits(side + "Power")->show(hero.info["FV"].num());
    setHeroName(*ui->label(side + "Hero"), hero.info);
}

void qoHeroSwapWnd::showSlot(const Layout& row, int slot) {
    showWorn(row, "left", heroDefault, slot);
    showWorn(row, "right", heroSwap, slot);
    row.button("btnSwap")->enabled = canSwap(slot);
    // Just the slot is captured by value; the heroes are read from the window at the tap, so the
    // request names what they wear then, not when the row was drawn.
    row.onTap("btnSwap", [this, slot] {
        if (!isSecondClick(slot)) WS_Hero_WearEquip_Req(slotOf(heroDefault, slot), slotOf(heroSwap, slot));
    });
}

}

void showHeroSwapWnd(const Value& other, const Value& current) { window.show().present(OwnHero(other), OwnHero(current)); }
