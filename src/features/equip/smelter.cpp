/*
 * Holds the chosen materials and moves them through a furnace with five slots. A list that is
 * handed over goes through refreshCanExchangeItemList, which empties and refills the slots and
 * ends in changed, where the buttons are greyed and the window's own showChoice is called. A tap
 * on a filled slot takes one entry out without laying the others anew. melt empties the list at
 * once but lets the slots fly into the fire before it clears them. build must run before all of
 * this, since it sets the slots, the fire and the ui.
 */
#include "smelter.h"
#include "client/core/qoAudioSystem.h"
#include "client/player/qoSelf.h"
#include "client/ui/bubble.h"
#include "features/city/qoFunHelper.h"
#include "features/items/qoItem.h"
#include "features/shop/shop.h"
#include "features/tips/tips.h"
#include <algorithm>
#include <utility>

// The key finds an entry again in its list: a piece by its own EquipId, the kinds that are counted
// by their TemplateId.
static constexpr struct {  // by DecomposeEntry::Kind
    const char *list, *key;
    int award;
} kinds[] = {{"BagEquipList", "EquipId", ECommonAwardType::Item},
             {"EquipFragList", "TemplateId", ECommonAwardType::EquipFrag},
             {"HeroFragList", "TemplateId", ECommonAwardType::HeroFrag},
             {"BagItemList", "TemplateId", ECommonAwardType::Item}};

bool isSame(const DecomposeEntry& one, const DecomposeEntry& other) {
    const char* key = kinds[one.kind].key;
    return one.kind == other.kind && one.equip[key].whole() == other.equip[key].whole();
}

void removeFirst(Materials& list, const DecomposeEntry& entry) {
    if (auto found = std::ranges::find_if(list, [&](auto& other) { return isSame(entry, other); }); found != list.end()) list.erase(found);
}

bool takeOutSpent(Materials& list) {
    Materials left;
    for (auto& entry : list) {
        auto& kind = kinds[entry.kind];
        Value now = g_GameData[kind.list].find(kind.key, entry.equip[kind.key]);
        // Ten fragments when chosen and eight now drop the entry; twelve now keep it, with the new
        // value and the count that was chosen.
        if (now && now["Count"].num() >= entry.equip["Count"].num()) left.push_back({now, entry.kind, entry.count});
    }
    bool spent = left.size() < list.size();
    list = std::move(left);
    return spent;
}

int gemsLeft(const Value& owned, const Materials& chosen) {
    return owned["Count"].num() - int(std::ranges::count_if(chosen, [&](auto& gem) { return isSame(gem, {owned, DecomposeEntry::Gem}); }));
}

void showMaterial(qoItem& cell, const DecomposeEntry& entry, Function<void()> tap) {
    int item = entry.equip["TemplateId"].num(), type = kinds[entry.kind].award;
    bool counted = entry.kind == DecomposeEntry::Fragment || entry.kind == DecomposeEntry::HeroFragment;
    if (entry.kind == DecomposeEntry::Piece) cell.refreshEquip(entry.equip);
    else cell.refreshAward({type, item, entry.count}, {.count = counted});
    cell.down = {};
    // Plain values are kept, because entry is only a reference and may be gone when a finger rests
    // on the cell.
    cell.hold = [item, hero = entry.kind == DecomposeEntry::HeroFragment] {
        showAwardTip(hero ? ECommonAwardType::HeroFrag : ECommonAwardType::Item, item);
    };
    cell.up = hideCommonTip;
    cell.tap = std::move(tap);
}

const Layout& FurnaceWnd::build(const char* file, int rule) {
    Layout furnace = load("xkbi/furnace.xkbi");
    for (size_t i = 0; i < FurnaceSlots; i++) {
        std::string suffix = std::to_string(i + 1);
        auto place = furnace.node("place" + suffix);
        slots[i] = {place, furnace.node("plus" + suffix), furnace.get<qoItem>("slot" + suffix), {place->x, place->y}};
        furnace.onTap("add" + suffix, [this] { onAdd(); });
    }
    fire = furnace.node("fire");
    clearButton = furnace.button("clear");
    furnace.onTap("clear", [this] { refreshCanExchangeItemList({}); });
    furnace.onTap("autoAdd", [this] {
        if (std::string why = whyNotAutoAdd(); !why.empty()) showBubble(why);
        else onAutoAdd();
    });
    furnace.onTap("settings", [this] { onSettings(); });
    furnace.onTap("rule", [rule] { showRuleWnd(rule); });
    furnace.onTap("shop", [this] {
        if (qoFunHelper::isBuildingLockAndTip(EBuildingType::Shop)) return;
        showShopWnd(EShopTab::Mystery);
        giveWay();
    });
    showCB = [this] { refreshCanExchangeItemList({}); };
    return ui.emplace(load(file));
}

void FurnaceWnd::refresh() {
    // A copy goes in, as the function assigns to selectedList itself. While the fire burns the
    // list is empty, so nothing counts as spent and the flight is not cut short.
    if (takeOutSpent(selectedList)) refreshCanExchangeItemList(Materials(selectedList));
    else changed();
}

void FurnaceWnd::byHandOnly() {
    Ref<Node> autoAdd = findNode(this, "autoAdd");
    autoAdd->visible = findNode(this, "settings")->visible = false;
    // The middle of the two places: 100 and 300 give 200. A second call would shift the button
    // again.
    clearButton->x = (clearButton->x + autoAdd->x) / 2;
}

void FurnaceWnd::refreshCanExchangeItemList(const Materials& list) {
    selectedList = list;
    fire->stop();
    for (size_t i = 0; i < FurnaceSlots; i++) {
        empty(slots[i]);
        if (i < selectedList.size()) fill(i, selectedList[i]);
    }
    changed();
}

// A melted slot ends at the fire with a scale of 0, so it has to be put back home at full size.
void FurnaceWnd::empty(Slot& slot) {
    slot.cell->stop();
    slot.cell->visible = false;
    slot.place->stop();
    slot.place->put(slot.home.x, slot.home.y);
    slot.place->scale = 1;
    breathe(*slot.plus);
}

// A slot that is emptied leaves a gap until the list is laid anew.
void FurnaceWnd::fill(size_t index, const DecomposeEntry& entry) {
    qoItem& cell = *slots[index].cell;
    showMaterial(cell, entry, [this, index, entry] {
        if (selectedList.empty()) return;  // it is on its way into the fire
        // The entry is searched for instead of using the index: once a slot has been emptied, list
        // and slots no longer run side by side.
        removeFirst(selectedList, entry);
        empty(slots[index]);
        changed();
    });
    cell.run().wait(0.2f * float(index)).show().scaleTo(1.05f, 0.1f).scaleTo(1, 0.1f);
}

void FurnaceWnd::changed() {
    clearButton->enabled = !selectedList.empty();
    findNode(this, "autoAdd")->grey = whyNotAutoAdd().empty() ? AsAbove : Yes;
    findNode(this, "shop")->grey = qoFunHelper::isBuildingLockNoTip(EBuildingType::Shop) ? Yes : AsAbove;
    showChoice();
}

void FurnaceWnd::onMelt(std::string_view button, Function<void()> act) {
    ui->onTap(button, [this, act = std::move(act)] {
        if (!isPerforming()) act();
    });
}

void FurnaceWnd::melt(Function<void()> finished) {
    constexpr float Flight = 0.8f;
    if (selectedList.empty()) return;
    selectedList.clear();
    // A cell that still waits to pop up is not visible but runs, and has to fly along too.
    for (Slot& slot : slots)
        if (slot.cell->visible || slot.cell->running())
            slot.place->run().moveTo(fire->x, fire->y, Flight).ease(In).along().scaleTo(0, Flight);
    // The sound comes after 0.8 seconds and the slots are cleared after 1.6. finished runs last,
    // so that the clearing does not touch what it shows. With an empty list melt has returned
    // above and finished is not called.
    fire->run().wait(Flight).then([] { g_Audio.playSound(UI_HERO_DECOMPOSE_SUCCESS); }).wait(Flight).then([this, finished] {
        refreshCanExchangeItemList({});
        if (finished) finished();
    });
}
