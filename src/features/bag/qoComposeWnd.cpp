// Makes an item of others. A part that is made itself can be followed; the way there stands on the left, to go back.
#include "bag.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/quality.h"
#include "features/items/qoItem.h"
#include "msg_Bag.h"
#include "qoBagItemHandler.h"
#include "rules/bag/qoItemTable.h"
#include <algorithm>

constexpr int Slots = 4;

// itemIdList is the path walked so far, and its last id is the item shown. refresh and the compose
// button read that last id, so present must have put one in first; hiding the window empties the
// path.
class qoComposeWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void present(int item);
    void onHide() override { itemIdList.clear(); }
private:
    void showTrail();

    Ref<qoItem> target, parts[Slots];
    Ref<Label> name, state, counts[Slots];
    Ref<Rows> trail;
    Ref<Button> compose;
    std::vector<int> itemIdList;  // from the first to the one that is shown
};
static Window<qoComposeWnd> window("Compose", Dark | Outside);

void showComposeWnd(int id, int count) {
    // An unknown id closes the window, an item without a recipe leads to the ways to get it, and
    // only one with a recipe is shown here. Taps on the parts come through here too.
    auto* item = qoItemTable.find(id);
    if (!item) window.hide();
    else if (item->itemCompose.empty()) showGetWayWnd(id, {ECommonAwardType::Item, id, count});
    else window.show().present(id);
}

void qoComposeWnd::init() {
    Layout ui = load("xkbi/composewnd.xkbi");
    target = ui.get<qoItem>("target");
    name = ui.label("name");
    state = ui.label("state");
    trail = ui.rows("trail");
    for (int i = 0; i < Slots; i++) {
        parts[i] = ui.get<qoItem>("part" + std::to_string(i + 1));
        counts[i] = ui.label("count" + std::to_string(i + 1));
    }
    compose = ui.button("compose");
    compose->tap = [this] {
        if (kBagItemHandler->getItemCanCompose(itemIdList.back())) WS_Bag_ItemCompose_Req(itemIdList.back(), 1);
        else showBubble("材料不足");
    };
}

void qoComposeWnd::present(int item) {
    // Keeps each id in the path once. With 5, 8, 9 walked, choosing 8 cuts it to 5, 8, while
    // choosing 12 makes it 5, 8, 9, 12. Recipes that lead back to an earlier item therefore cannot
    // make it grow without end.
    auto known = std::ranges::find(itemIdList, item);
    if (known == itemIdList.end()) itemIdList.push_back(item);
    else itemIdList.erase(known + 1, itemIdList.end());
    showTrail();
    refresh();
}

void qoComposeWnd::showTrail() {
    int last = int(itemIdList.size()) - 1;
    trail->fill(last + 1, [&](const Layout& row, int i) {
        int item = itemIdList[i];
        auto cell = row.get<qoItem>("cell");
        cell->refreshAward({ECommonAwardType::Item, item, 0});
        cell->down = cell->up = {};
        // Holds the id and not the index, since present changes the list that the index belongs
        // to.
        cell->tap = [this, item] {
            if (item != itemIdList.back()) present(item);
        };
        row.node("now")->visible = i == last;
        row.node("arrow")->visible = i < last;
    });
    trail->showRow(last);
}

void qoComposeWnd::refresh() {
    auto& item = qoItemTable[itemIdList.back()];
    target->refreshAward({ECommonAwardType::Item, item.id, 0});
    name->show(item.name);
    colorByQuality(*name, item.quality);
    bool can = kBagItemHandler->getItemCanCompose(item.id);
    state->show(can ? "材料齐全，可以合成" : "材料不足");
    compose->grey = can ? AsAbove : Yes;
    for (int i = 0; i < Slots; i++) {
        // A recipe of two parts fills the first two slots; the others get the placeholder picture
        // and no count.
        bool used = i < int(item.itemCompose.size());
        counts[i]->visible = used;
        if (!used) {
            parts[i]->refreshOther("image/icon/item/nohaveitem.png");
            parts[i]->alpha = 0.4f;
            continue;
        }
        // Copied, because the tap below keeps it after this loop is over.
        auto part = item.itemCompose[i];
        int held = kBagItemHandler->getItemCountByTemplateId(part.itemId);
        parts[i]->refreshAward({ECommonAwardType::Item, part.itemId, 0}, {.name = true});
        parts[i]->down = parts[i]->up = {};
        parts[i]->tap = [part] { showComposeWnd(part.itemId, part.roundNum); };
        counts[i]->show(std::to_string(held) + "/" + std::to_string(part.roundNum));
        // 2 held of 3 needed is red, 3 of 3 is green.
        counts[i]->color(held < part.roundNum ? rgb(0xC8402C) : rgb(0x2F7D5B));
    }
}
