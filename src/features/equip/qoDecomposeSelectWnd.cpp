// Where the furnaces' materials are chosen by hand. Both windows work on a copy of the list, and hand it back when it is confirmed.
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/bag/qoBagItemHandler.h"
#include "features/hero/hero.h"
#include "features/items/qoItem.h"
#include "pieces.h"
#include "rules/bag/qoItemTable.h"
#include "smelter.h"
#include <algorithm>
#include <fmt/core.h>

using Confirmed = CallWith<const Materials&>;

// ---- Up to five are ticked

void MaterialSelectWnd::init() {
    ui = load(file);
    ui->rows("cards")->empty = ui->node("nothing");
    // The caller hears of the choice from this button; ticks by themselves change just
    // selectIdList.
    ui->onTap("confirm", [this] {
        hide();
        confirmed(selectIdList);
    });
    initTab(*ui);
}

// selectTab comes last because it leads through doSelectTab to refresh, which draws from the list
// stored here.
void MaterialSelectWnd::setSelectdList(const Materials& list, const Confirmed& then) {
    selectIdList = list;
    confirmed = then;
    selectTab(firstTab);
}

void MaterialSelectWnd::doSelectTab() {
    refresh();
    ui->rows("cards")->scrollTo({});
}

void MaterialSelectWnd::refresh() {
    // Goes first, so that the ticks, the free-slot test and the count below don't reckon with
    // material that has been used up meanwhile.
    takeOutSpent(selectIdList);
    Materials all = offered();
    ui->rows("cards")->fill(int(all.size()), [&](const Layout& card, int i) {
        showMaterial(*card.get<qoItem>("cell"), all[i], [this, entry = all[i]] { toggle(entry); });
        card.node("tick")->visible = card.node("chosen")->visible = isSelect(all[i]);
        // When the slots are full the unticked cards turn grey, while the ticked ones stay as they
        // are, because a tap on them still frees a slot.
        card.node("cell")->grey = selectIdList.size() < FurnaceSlots || isSelect(all[i]) ? AsAbove : Yes;
        describe(card, all[i]);
    });
    ui->label("count")->show(fmt::format("({}/{})", selectIdList.size(), FurnaceSlots));
    for (size_t i = 0; i < FurnaceSlots; i++) {
        auto cell = ui->get<qoItem>("slot" + std::to_string(i + 1));
        cell->visible = i < selectIdList.size();
        if (cell->visible) showMaterial(*cell, selectIdList[i], [this, entry = selectIdList[i]] { toggle(entry); });
        cell->enabled = cell->visible && selectIdList[i].kind != DecomposeEntry::HeroFragment;
    }
}

bool MaterialSelectWnd::isSelect(const DecomposeEntry& entry) const {
    // A chosen fragment may carry a smaller count than the one on offer, so isSame decides here
    // instead of a comparison of all fields.
    return std::ranges::any_of(selectIdList, [&](auto& other) { return isSame(entry, other); });
}

// The order of the tests matters. A chosen entry is removed even when the slots are full; a new
// one needs a free slot; and a count above 1 is asked for first, so a stack of 30 enters the list
// through choose once the count window answers, while a single piece enters at once.
void MaterialSelectWnd::toggle(const DecomposeEntry& entry) {
    if (isSelect(entry)) {
        removeFirst(selectIdList, entry);
        return refresh();
    }
    if (selectIdList.size() >= FurnaceSlots) return showBubble("熔炼位已满");
    if (entry.count <= 1) return choose(entry, 1);
    Picked counted{this, [this, entry](int count) { choose(entry, count); }};
    if (entry.kind == DecomposeEntry::HeroFragment) showDecomposeHeroCountSelcetWnd(entry.equip, counted);
    else showDecomposeCountSelcetWnd(entry.equip, counted);
    giveWay();
}

// entry is a copy whose count gives way to the picked one: of 30 offered and 12 picked the list
// holds 12. toggle has tested for a free slot before.
void MaterialSelectWnd::choose(DecomposeEntry entry, int count) {
    entry.count = count;
    selectIdList.push_back(entry);
    refresh();
}

// ---- Equipment and its fragments

class qoEquipDecomposeSelectWnd : public MaterialSelectWnd {
public:
    qoEquipDecomposeSelectWnd() : MaterialSelectWnd("xkbi/equip_decompose_mat.xkbi", EDecomposeBagTab::Equip) {}
private:
    Materials offered() const override;
    void describe(const Layout& card, const DecomposeEntry& entry) const override;
};
static Window<qoEquipDecomposeSelectWnd> equipment("EquipDecomposeSelect", DarkAll);
void showEquipDecomposeSelect(const Materials& chosen, const Confirmed& confirmed) { equipment.show().setSelectdList(chosen, confirmed); }

// A whole piece counts as 1, so toggle takes it without asking for a number; fragments bring their
// stock.
Materials qoEquipDecomposeSelectWnd::offered() const {
    bool frags = currTab == EDecomposeBagTab::EquipFrag;
    Materials all;
    for (Value owned : g_GameData[frags ? "EquipFragList" : "BagEquipList"])
        all.push_back({owned, frags ? DecomposeEntry::Fragment : DecomposeEntry::Piece, frags ? owned["Count"].num() : 1});
    return all;
}

void qoEquipDecomposeSelectWnd::describe(const Layout& card, const DecomposeEntry& entry) const {
    auto name = card.get<qoItem>("cell")->name;
    name->visible = true;
    name->show(equipName(entry.equip));
}

// ---- Gems: one at a time, all of the first one's level

class qoGemsDecomposeSelectWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void setSelectdList(const Materials& list, const Confirmed& then);
private:
    void showCard(const Layout& card, const Value& owned);
    void pick(const Value& owned);
    Ref<Rows> cards;
    Materials selectIdList;
    Confirmed confirmed;
};
static Window<qoGemsDecomposeSelectWnd> gems("GemsDecomposeSelect", DarkAll);
void showGemsDecomposeSelect(const Materials& chosen, const Confirmed& confirmed) { gems.show().setSelectdList(chosen, confirmed); }

void qoGemsDecomposeSelectWnd::init() {
    Layout ui = load("xkbi/gems_decompose_mat.xkbi");
    cards = ui.rows("cards");
    cards->empty = ui.node("nothing");
}

void qoGemsDecomposeSelectWnd::setSelectdList(const Materials& list, const Confirmed& then) {
    selectIdList = list;
    confirmed = then;
    refresh();
}

void qoGemsDecomposeSelectWnd::refresh() {
    takeOutSpent(selectIdList);
    std::vector<Value> offered = kBagItemHandler->getComposeGems();
    // A stack for which gemsLeft finds none drops out, so a gem can be picked again just as long
    // as some of it remain.
    std::erase_if(offered, [&](auto& owned) { return gemsLeft(owned, selectIdList) <= 0; });
    cards->fill(int(offered.size()), [&](const Layout& card, int i) { showCard(card, offered[i]); });
}

void qoGemsDecomposeSelectWnd::showCard(const Layout& card, const Value& owned) {
    auto cell = card.get<qoItem>("cell");
    cell->refreshAward({ECommonAwardType::Item, owned["TemplateId"].num(), gemsLeft(owned, selectIdList)}, {.name = true});
    cell->setNeedTip(false);
    // An empty list takes any gem; afterwards the first gem sets the subType. A gem that doesn't
    // fit is greyed but keeps its tap, which says why.
    bool fits = selectIdList.empty() || itemOf(selectIdList.front().equip).subType == itemOf(owned).subType;
    cell->grey = fits ? AsAbove : Yes;
    cell->tap = [this, owned, fits] {
        if (fits) pick(owned);
        else showBubble("只能放入同级宝石");
    };
}

// Each opening adds one gem and closes: the list as it came in, plus this gem, goes back to the
// caller. With the slots full the tap has no effect and the window stays.
void qoGemsDecomposeSelectWnd::pick(const Value& owned) {
    if (selectIdList.size() >= FurnaceSlots) return;
    selectIdList.push_back({owned, DecomposeEntry::Gem});
    hide();
    confirmed(selectIdList);
}
