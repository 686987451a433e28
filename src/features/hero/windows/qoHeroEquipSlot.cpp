// A place for a piece of equipment beside the hero: what he wears there, and what could be done about it.
#include "detail.h"
#include "features/equip/equip.h"
#include "features/equip/qoBagEquipHandler.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "rules/equip/qoEquipTables.h"
#include "rules/hero/bonds.h"

// Works out what could be done about one equipment place and draws the place accordingly.
// equipMarks() gathers the marks: an empty place can only be marked as better, when the bag holds
// something for it, while a worn piece is also tested for forging and levels. showHeroEquipSlot()
// turns them into dot, arrow and plus, then sets up either an empty cell that opens the choice or
// a filled one that opens the card. glows() adds the shine of a worn piece.
EquipMarks equipMarks(const OwnHero& hero, int slot) {
    Value worn = kHeroHandler->getHeroEquipByPos(hero.id, slot), equip = worn["Equip"];
    if (!worn) return {.better = !kBagEquipHandler->getBagEquipByPos(slot, hero.record().heroType).empty()};
    return {
        .better = kHeroHandler->hasBestEquipCanChange(hero.entry, slot),
        .forge = kBagEquipHandler->getEquipCanEnchant(equip) || kBagEquipHandler->getEquipCanJueXing(equip) ||
                 kBagEquipHandler->getEquipCanCuilian(equip),
        .level = kHeroHandler->equipCanUpgrade(worn),
    };
}

// A piece of a suit shines in company, any other for a fate.
static bool glows(int hero, const qoItemRecord& item) {
    // Both tests are needed: a piece whose suit id is unknown to the table is judged by fate
    // instead.
    if (item.emboitementId > 0 && qoEquipSuitTable.find(item.emboitementId)) {
        std::vector<int> suit;
        for (auto* piece : qoItemTable.getSuitList(item.emboitementId)) suit.push_back(piece->id);
        // The piece itself is part of the suit list, so the threshold of 2 asks for company.
        return kHeroHandler->getEmboitement(hero, suit) >= 2;
    }
    return qoFateTable.isFateItem(hero, item.id);
}

void showHeroEquipSlot(const Layout& ui, const OwnHero& hero, int slot) {
    Value equip = kHeroHandler->getHeroEquipByPos(hero.id, slot)["Equip"];
    auto marks = equipMarks(hero, slot);
    // Red outranks the arrow: a place that can be levelled shows its arrow only when nothing
    // better and no forging is at hand.
    bool red = marks.better || marks.forge;
    ui.get<Dot>("dot")->show(red);
    ui.node("arrow")->visible = marks.level && !red;
    ui.node("plus")->visible = !equip && marks.better;
    // An empty place ends the test before its TemplateId is looked up.
    ui.node("glow")->visible = equip && glows(hero.id, qoItemTable[equip["TemplateId"].num()]);
    qoItem* cell = ui.get<qoItem>("btnFrame").get();
    if (!equip) {
        showEmptySlot(*cell, slot);
        cell->tap = [id = hero.id, slot] { showEquipSelectWnd(id, slot); };
        return;
    }
    cell->refreshEquip(equip, hero.id, slot);
    // The card opens on the press and is anchored at the middle of the cell's right edge. Hero and
    // slot are copied, as the handler outlives this call.
    cell->down = [cell, hero, slot] { showHeroEquipSlotTips(hero, slot, cell->toWorld({cell->width, cell->height / 2})); };
    // Cleared so that no earlier handler runs when the finger leaves.
    cell->up = {};
}
