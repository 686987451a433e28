// The card of a piece that a hero wears: what it gives, and the ways to change it, forge it or take it off.
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include "detail.h"
#include "engine/Stage.h"
#include "features/equip/equip.h"
#include "features/equip/msg_Equip.h"
#include "features/equip/pieces.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include <algorithm>

namespace {

// Shows the card of a worn piece beside a given point, with buttons to change it, upgrade it or
// take it off. present() stores hero, place and point, and fill() draws from them; refresh() takes
// the hero anew and draws again, or hides the card once the place is empty. The piece itself is
// not stored: worn() looks it up by hero and place on each call, so the buttons act on what is
// worn at the tap.
class qoHeroEquipSlotTips : public qoBaseWnd {
public:
    void init() override;
    void present(const OwnHero& shown, int slot, Point where);
    void refresh() override;
private:
    void fill();
    Value worn() const { return kHeroHandler->getHeroEquipByPos(hero.id, itemSubType)["Equip"]; }
    void bind(const char* button, Function<void()> act);

    std::optional<Layout> ui;
    OwnHero hero;
    int itemSubType = 0;
    Point beside;
};

Window<qoHeroEquipSlotTips> window("HeroEquipSlotTips", Outside);

void qoHeroEquipSlotTips::init() {
    ui = load("xkbi/heroEquipSlotTips.xkbi");
    bind("btnChange", [this] { showEquipSelectWnd(hero.id, itemSubType); });
    bind("btnUpgrade", [this] { showEquipDetailWnd(worn(), hero.id); });
    bind("btnUnload", [this] {
        // The piece goes to the bag and to no hero, which is what the 0 in HeroTid says.
        WS_Hero_WearEquip_Req(equipSlot(hero.id, worn()["EquipId"]), {{"SlotType", EEquipSlotType::Bag}, {"HeroTid", 0}});
    });
}

void qoHeroEquipSlotTips::bind(const char* button, Function<void()> act) {
    ui->onTap(button, [this, act] {
        // The card is hidden before the act, so that it is out of the way of a window that the act
        // may open.
        hide(false);
        // If the piece has gone since the card was drawn, the tap merely closes it. This spares
        // each act its own test.
        if (worn()) act();
    });
}

void qoHeroEquipSlotTips::present(const OwnHero& shown, int slot, Point where) {
    hero = shown;
    itemSubType = slot;
    beside = where;
    fill();
    // The same window serves one piece after another, so the text goes back to its start.
    // refresh() leaves the scroll alone, and the reader keeps his place.
    ui->get<Scroll>("sheetView")->scrollTo({});
}

void qoHeroEquipSlotTips::refresh() {
    // The hero has to be renewed before fill() compares his equipment for the marks.
    hero = hero.again();
    if (worn()) fill();
    else hide();
}

void qoHeroEquipSlotTips::fill() {
    constexpr float rim = 12;
    describeOnCard(*ui, worn(), hero.id);
    auto marks = equipMarks(hero, itemSubType);
    ui->get<Dot>("dotChange")->show(marks.better);
    ui->get<Dot>("dotUpgrade")->show(marks.forge);
    ui->node("arrow")->visible = marks.level && !marks.forge;
    Node& card = *ui->root();
    // Half the card and one rim of 12: a height of 300 gives 174. It is capped at half the stage,
    // since for a taller card the lower bound of the clamp below would exceed the upper one, which
    // std::clamp does not allow.
    float half = std::min(card.height / 2 + 2 * rim, Stage::Height / 2.f);
    // The card starts one rim to the right of the point and follows its height, but is pushed back
    // from the upper and lower edges of the stage.
    card.put(beside.x + rim + card.width / 2, std::clamp(beside.y, half, Stage::Height - half));
}

}

void showHeroEquipSlotTips(const OwnHero& hero, int slot, Point beside) { window.show().present(hero, slot, beside); }
void hideHeroEquipSlotTips() { window.hide(); }
