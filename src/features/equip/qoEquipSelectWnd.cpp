// Chooses what a hero wears in one slot: first the pieces of the bag that fit him, then those that fragments could make.
#include "base/log.h"
#include "client/ui/Window.h"
#include "client/ui/quality.h"
#include "equip.h"
#include "features/bag/qoGetWayHandler.h"
#include "features/hero/msg_Hero.h"
#include "features/hero/qoHeroHandler.h"
#include "features/items/qoItem.h"
#include "msg_Equip.h"
#include "pieces.h"
#include "qoBagEquipHandler.h"
#include "qoEquipFragHandler.h"
#include "rules/hero/bonds.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <optional>
#include <tuple>
#include <utility>

// `listEquip` drives the whole window: pieces from the bag, blanks that fill their last row, one
// row of blanks for the separator, then the kinds that fragments make. Cards, `chosen` and
// `separator` are all positions in it, so they hold only until getEquipList builds it again.
class qoEquipSelectWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(int wearer, EEquipType type);
private:
    struct Entry {  // without an item it is a blank that completes a row
        int item = 0;
        Value equip;  // none: only its fragments
    };
    void getEquipList();
    void showCard(const Layout& card, int index);
    void select(int index);
    void onEquipUp();
    void onGetWay() const;

    std::optional<Layout> ui;
    Ref<Rows> cards;
    std::vector<Entry> listEquip;
    int hero = 0, slot = 0, separator = 0, chosen = 0;  // separator: the first entry of its row
};
static Window<qoEquipSelectWnd> window("EquipSelect", DarkAll);
void showEquipSelectWnd(int hero, EEquipType type) { window.show().present(hero, type); }

static bool canCompose(int item) {
    return kEquipFragHandler->getEquipFragCount(item) >= kEquipFragHandler->getEquipComposeNeeds(item).frags;
}

void qoEquipSelectWnd::init() {
    ui = load("xkbi/hero_equipselect.xkbi");
    cards = ui->rows("cards");
    cards->scrolled = [this] { ui->node("more")->visible = cards->more(Scroll::Up) > 1; };
    breathe(*ui->node("more"));
    ui->onTap("btnWear", [this] { onEquipUp(); });
    ui->onTap("btnGetWay", [this] { onGetWay(); });
}

void qoEquipSelectWnd::present(int wearer, EEquipType type) {
    hero = wearer;
    slot = type;
    // With the old list gone, refresh() finds no earlier choice and starts from the first entry,
    // even if `chosen` still holds a position from the last hero or slot.
    listEquip.clear();
    refresh();
}

// Of equal pieces the one that his fate asks for comes first.
void qoEquipSelectWnd::getEquipList() {
    auto* record = qoHeroTable.find(hero);
    // The list stays empty for an unknown hero, and select() then hides the details.
    if (!record) return echo("error hero template id: " + std::to_string(hero));
    auto pieces = kBagEquipHandler->getBagEquipByPos(slot, record->heroType);
    // Sorted downwards by quality, then level, then fate. As true is greater than false, a fated
    // piece wins only between equals in the first two.
    std::ranges::stable_sort(pieces, std::greater(), [this](auto& piece) {
        return std::tuple(piece["Quality"].num(), piece["Level"].num(), qoFateTable.isFateItem(hero, piece["TemplateId"].num()));
    });
    for (Value& equip : pieces) listEquip.push_back({equip["TemplateId"].num(), equip});
    while (listEquip.size() % cards->columns) listEquip.emplace_back();
    // With 5 pieces in rows of 4, three blanks bring the list to 8, which becomes `separator`.
    // Entries 8 to 11 are the separator's row, and the kinds start at 12.
    separator = int(listEquip.size());
    listEquip.resize(separator + cards->columns);
    auto kinds = qoItemTable.getNeedShowEquipList(slot, record->heroType);
    // Here the lowest quality comes first, unlike the pieces above. The fate is negated because
    // this order is ascending and false sorts before true.
    std::ranges::stable_sort(kinds, {}, [this](auto* item) { return std::pair(item->quality, !qoFateTable.isFateItem(hero, item->id)); });
    for (auto* item : kinds) listEquip.push_back({item->id, {}});
}

// The choice follows its piece, and goes from fragments to the piece that has been made of them. Else the first one is chosen.
void qoEquipSelectWnd::refresh() {
    // The old list is kept for comparison: `picked` is what was chosen, and `before` tells which
    // pieces were already there.
    std::vector<Entry> before = std::exchange(listEquip, {});
    Entry picked = chosen < int(before.size()) ? before[chosen] : Entry();
    getEquipList();
    cards->fill(int(listEquip.size()), [this](const Layout& card, int index) { showCard(card, index); });
    auto id = [](const Entry& entry) { return entry.equip["EquipId"].text(); };
    // Looks for a piece of the picked kind whose id was not in the old list. Without that last
    // test, a piece of the same kind owned all along would be taken for the new one.
    auto isMade = [&](const Entry& entry) {
        return !picked.equip && entry.equip && entry.item == picked.item && !std::ranges::count(before, id(entry), id);
    };
    auto place = std::ranges::find_if(listEquip, isMade);
    bool made = place != listEquip.end();
    // The item and the piece's id must both match. A fragment entry has no piece, so it finds
    // itself again and not a finished piece of its kind.
    if (!made) place = std::ranges::find_if(listEquip, [&](auto& entry) { return entry.item == picked.item && id(entry) == id(picked); });
    // Blanks have item 0, as has the default entry when nothing was picked; without the first test
    // that entry would match a blank.
    bool follows = picked.item && place != listEquip.end();
    // A piece just made stands in the upper part, away from the fragments, so its row is brought
    // into view. A choice that merely stays the same leaves the scroll alone.
    if (made) cards->showRow(int(place - listEquip.begin()));
    if (!follows) {
        cards->scrollTo({});
        // Takes the first entry with an item, passing over the blanks that open the list when no
        // piece fits. If there is none, the position equals the list's size, which select()
        // accepts.
        place = std::ranges::find_if(listEquip, &Entry::item);
    }
    cards->scrolled();  // a short list never moves
    select(int(place - listEquip.begin()));
}

void qoEquipSelectWnd::showCard(const Layout& card, int index) {
    auto& [item, equip] = listEquip[index];
    bool parting = index >= separator && index < separator + cards->columns;
    // The whole separator row takes the separator's height, though only its first card shows it;
    // the other blanks keep the height of a normal card, so that rows stay even.
    card.root()->height = card.node(parting ? "separator" : "card")->height;
    card.node("separator")->visible = index == separator;
    card.node("card")->visible = item;
    if (!item) return;
    auto cell = card.get<qoItem>("cell");
    if (equip) {
        cell->refreshEquip(equip);
    } else {
        cell->refreshAward({ECommonAwardType::EquipFrag, item});
        cell->setItemNumber(std::to_string(kEquipFragHandler->getEquipFragCount(item)));
        cell->showCompose(canCompose(item));
    }
    cell->setNeedTip(false);
    cell->tap = [this, index] { select(index); };
    card.label("name")->show(qoItemTable[item].name);
    colorByQuality(*card.label("name"), equip ? equip["Quality"].num() : qoItemTable[item].quality);
    card.node("fate")->visible = qoFateTable.isFateItem(hero, item);
}

void qoEquipSelectWnd::select(int index) {
    chosen = index;
    for (int i = 0; i < cards->count(); i++) (*cards)[i].node("chosen")->visible = i == index;
    // A position equal to the list's size means that there is nothing to choose: the details are
    // hidden and the list is not read.
    ui->node("panelDetail")->visible = index < int(listEquip.size());
    if (index >= int(listEquip.size())) return;
    auto& [item, equip] = listEquip[index];
    if (equip) describePiece(*ui, equip);
    else describeTemplate(*ui, item);
    ui->node("btnWear")->visible = bool(equip);
    ui->node("btnGetWay")->visible = ui->node("needed")->visible = !equip;
    ui->label("needed")->show("合成需要碎片：" + std::to_string(kEquipFragHandler->getEquipComposeNeeds(item).frags));
    ui->button("btnGetWay")->titled(canCompose(item) ? "合成" : "获取途径");
}

void qoEquipSelectWnd::onEquipUp() {
    if (chosen >= int(listEquip.size()) || !listEquip[chosen].equip) return;
    Value worn = kHeroHandler->getHeroEquipByPos(hero, slot)["Equip"];
    // The first slot is the piece in the bag, given with hero 0. The second is the hero's own,
    // with the id of what he wears now, or 0 when the place is empty.
    WS_Hero_WearEquip_Req(equipSlot(0, listEquip[chosen].equip["EquipId"]), equipSlot(hero, worn ? worn["EquipId"] : Value(0)));
    hide();
}

void qoEquipSelectWnd::onGetWay() const {
    int item = listEquip[chosen].item;
    if (canCompose(item)) return showFragComposeWnd(kEquipFragHandler->getEquipFragData(item), ELinkType::Equip);
    // Passes the full number that the piece needs, not what is still lacking: for a need of 50
    // with 20 owned, it is 50.
    kGetWayHandler->openGetWay(item, {ECommonAwardType::EquipFrag, item, kEquipFragHandler->getEquipComposeNeeds(item).frags});
}
