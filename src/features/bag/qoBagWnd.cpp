// The bag: equipment and items, filtered, on the left; the chosen one on the right.
#include "bag.h"
#include "client/player/qoRedPointHandler.h"
#include "client/player/qoSelf.h"
#include "client/ui/Window.h"
#include "client/ui/qoTabWnd.h"
#include "features/city/qoFunHelper.h"
#include "features/city/qoLinkHelper.h"
#include "features/equip/qoEquipFragHandler.h"
#include "features/items/qoItem.h"
#include "qoBagDetail.h"
#include "qoBagItemHandler.h"
#include "rules/common/colors.h"
#include <algorithm>
#include <memory>
#include <tuple>

constexpr int Columns = 5, LeastLines = 4, Filters = 5;
// by EBagTab
static constexpr const char* filterTitles[][Filters] = {
    {}, {"全部", "武器", "坐骑", "护具", "碎片"}, {"全部", "宝箱", "材料", "宝石", "时装"}};

// rows and the cells on the left share their index, and chosen points into both. Selecting a tab
// leads to selectFilter, which fills the list and then chooses the first row; choose hands that
// row to panelDetail. refresh fills in the same way but looks for the former choice instead. Cells
// beyond the end of rows are mere fillers.
class qoBagWnd : public qoTabWnd {
public:
    void init() override;
    void refresh() override;  // what was chosen stays chosen, if it is still there
private:
    void onShow();
    void doSelectTab() override;
    void selectFilter(int chosen);
    void showAround();
    void showRoom();
    void fill();
    void showCell(const Layout& cell, int index);
    void choose(int index);
    bool onItems() const { return currTab == EBagTab::Item; }

    std::unique_ptr<qoBagDetail> panelDetail;
    std::vector<Ref<Button>> filters;
    Ref<Rows> items;
    Ref<Label> room;
    Ref<Image> full;
    Ref<Button> decompose, sell;
    Ref<Dot> newItem, newBox, newFashion;
    std::vector<BagRow> rows;
    // currSubTab counts from 1, like the names of the filter buttons, while chosen counts from 0
    // and lies outside rows when the list is empty.
    int currSubTab = 1, chosen = 0;
};
static Window<qoBagWnd> window("Bag", FullScreen, showBagWnd);
void showBagWnd() { window.show(); }

static Link links[] = {{"cuilian", showBagWnd}, {"fuling", showBagWnd}, {"upstars", showBagWnd}, {"zhuangbeijinjie", showBagWnd}};

void qoBagWnd::init() {
    Layout ui = load("xkbi/bag.xkbi");
    panelDetail = std::make_unique<qoBagDetail>(ui, *this);
    items = ui.rows("items");
    room = ui.label("room");
    full = ui.image("full");
    decompose = ui.button("decompose");
    sell = ui.button("sell");
    newItem = ui.get<Dot>("newItem");
    newBox = ui.get<Dot>("newBox");
    newFashion = ui.get<Dot>("newFashion");
    for (int i = 1; i <= Filters; i++) {
        filters.push_back(ui.button("filter" + std::to_string(i)));
        filters.back()->tap = [this, i] { selectFilter(i); };
    }
    sell->tap = showBagBatchWnd;
    decompose->tap = [this] {
        // When smelting is locked the player gets the tip and the bag stays open.
        if (qoFunHelper::isLockAndTip(EFuncType::Smelt)) return;
        execLink("equipDecompose");
        hide();
    };
    initTab(ui);
    showCB = [this] { onShow(); };
}

void qoBagWnd::onShow() {
    selectTab(EBagTab::Equip);
    if (!kBagItemHandler->getExpiredItems().empty()) showBagTimeLimitWnd();
}

void qoBagWnd::doSelectTab() {
    // A tab selected while the window is hidden stops here, before titles, list or detail are
    // touched.
    if (!isShow()) return;
    for (int i = 0; i < Filters; i++) filters[i]->titled(filterTitles[currTab][i]);
    selectFilter(1);
    showAround();
}

// The parameter hides the member of the same name: here chosen is the filter's number. The member
// is set by choose(0), which must follow fill because it reads the new rows and marks the new
// cells.
void qoBagWnd::selectFilter(int chosen) {
    currSubTab = chosen;
    for (int i = 0; i < Filters; i++) filters[i]->selected = i + 1 == chosen;
    fill();
    choose(0);
    items->scrollTo({});
}

void qoBagWnd::showAround() {
    showRoom();
    decompose->visible = !onItems();
    decompose->grey = qoFunHelper::isLockNoTip(EFuncType::Smelt) ? Yes : AsAbove;
    sell->visible = onItems();
    newItem->show(kRedPointHandler->hasRedPoint(ERedPointType::Bag));
    newBox->show(onItems() && kBagItemHandler->hasBox());
    newFashion->show(onItems() && kBagItemHandler->hasFashion());
}

void qoBagWnd::showRoom() {
    int used = g_GameData[onItems() ? "BagItemList" : "BagEquipList"].size(), all = g_GameData["CapacityInfo"]["Bag"].num();
    // A capacity of 0 counts as full, which also avoids dividing by zero. With 45 of 60 the part
    // is 0.75 and gives the warning; from 0.8 on it is the error picture.
    double part = all > 0 ? double(used) / all : 1;
    room->show((onItems() ? "道具容量:" : "装备容量:") + std::to_string(used) + "/" + std::to_string(all));
    room->color(part < 0.5 ? rgb(0x1C1A17) : part < 0.8 ? rgb(0xB27A2A) : rgb(0xC8402C));
    full->show(part < 0.5 ? "" : part < 0.8 ? "image/bag/bag_warn.png" : "image/bag/bag_error.png");
    // The text moves right when the picture is shown, to leave room for it.
    room->x = part < 0.5 ? full->x - 18 : full->x + 26;
}

// ---- The list

void qoBagWnd::fill() {
    rows.clear();
    if (onItems())
        for (Value& item : kBagItemHandler->getBagByType(currSubTab)) rows.push_back({item});
    else rows = kBagEquipHandler->getEquipList(currSubTab);
    // Rounds up to whole lines: 11 rows make (11 + 4) / 5 = 3.
    int lines = (int(rows.size()) + Columns - 1) / Columns;
    // Only the first filter is padded, to full lines and at least four of them: 11 rows give 20
    // cells, 23 rows give 25. The other filters get exactly one cell for each row.
    items->fill(currSubTab == 1 ? std::max(lines, LeastLines) * Columns : int(rows.size()), [this](auto& cell, int i) {
        showCell(cell, i);
    });
}

void qoBagWnd::refresh() {
    // EquipId tells two pieces of one template apart, and isFrag keeps fragments from matching an
    // item with the same TemplateId.
    auto key = [](const BagRow& row) { return std::tuple(row.isFrag, row.bagItem["EquipId"].text(), row.bagItem["TemplateId"].num()); };
    auto canCompose = [](const BagRow& row) { return row.isFrag && kEquipFragHandler->isComplete(row.bagItem); };
    // Has to be copied before fill, which clears rows.
    BagRow before = chosen < int(rows.size()) ? rows[chosen] : BagRow();
    fill();
    auto same = std::ranges::find(rows, key(before), key);
    // For example, 60 fragments of 50 needed were complete, and composing leaves 10: the entry is
    // still found, but the choice goes to the first row.
    bool spent = same == rows.end() || (canCompose(before) && !canCompose(*same));  // what is left of fragments lies far behind
    choose(spent ? 0 : int(same - rows.begin()));
    showAround();
}

void qoBagWnd::showCell(const Layout& layout, int index) {
    auto cell = layout.get<qoItem>("cell");
    // A filler cell: it is dimmed, and no row is read for it.
    if (index >= int(rows.size())) {
        cell->grey = Yes;
        cell->alpha = 0.4f;
        return;
    }
    auto& row = rows[index];
    int id = row.bagItem["TemplateId"].num(), count = row.bagItem["Count"].num();
    if (isEquip(row)) cell->refreshEquip(row.bagItem);
    else cell->refreshAward({row.isFrag ? ECommonAwardType::EquipFrag : ECommonAwardType::Item, id, count});
    if (row.isFrag) cell->showCompose(kEquipFragHandler->isComplete(row.bagItem));
    // Done after the refresh, so that nothing it may have hung on these two gets in the way of
    // choosing by a tap.
    cell->down = cell->up = {};
    cell->tap = [this, index] { choose(index); };
}

void qoBagWnd::choose(int index) {
    chosen = index;
    // With an empty list index 0 is a filler cell, which must not be marked; the detail then gets
    // an empty row and shows "nothing".
    for (int i = 0; i < items->count(); i++) (*items)[i].node("chosen")->visible = i == index && i < int(rows.size());
    panelDetail->refreshDetail(index < int(rows.size()) ? rows[index] : BagRow());
}
