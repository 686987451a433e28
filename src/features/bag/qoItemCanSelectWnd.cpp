// A box of which the player takes one thing of his choice.
#include "bag.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "client/ui/qoIconHelper.h"
#include "features/items/qoItem.h"
#include "msg_Bag.h"
#include "qoBagItemHandler.h"
#include "rules/bag/qoItemTable.h"
#include <utility>

// present fills the rows and clears the choice; a tap on a cell goes through refreshSelect, which
// moves the marks and sets the button. obstacle alone decides whether the box can be opened, for
// the button's colour as well as for the tap. The window closes in refresh, once the number of
// boxes has dropped.
class qoItemCanSelectWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override {
        // boxes takes the new count either way: from 3 to 2 hides the window, from 2 to 3 keeps it
        // open and makes 3 the number to compare with.
        if (owned() < std::exchange(boxes, owned())) hide();  // one has been opened
        else showWhetherItOpens();
    }
    void present(const Value& awardList, const qoItemRecord& box);
private:
    int owned() const { return kBagItemHandler->getItemCountByTemplateId(box->id); }
    const char* obstacle() const;  // nullptr: it can be opened
    void showWhetherItOpens() { confirm->grey = obstacle() ? Yes : AsAbove; }
    void refreshSelect(int index);
    void onConfirm();

    Ref<Rows> awards;
    Ref<Button> confirm;
    Value awardList;
    const qoItemRecord* box = nullptr;
    int selectIndex = 0;  // counted from 1
    int boxes = 0;        // that he had when it was last shown
};
static Window<qoItemCanSelectWnd> window("ItemCanSelect", Dark | Outside);

void showItemCanSelcetWnd(const Value& awardList, const Value& bagItem) {
    auto* box = qoItemTable.find(bagItem["TemplateId"].num());
    // An unknown template or an empty stack opens nothing, so present can rely on a record.
    if (box && bagItem["Count"].num() > 0) window.show().present(awardList, *box);
}

void qoItemCanSelectWnd::init() {
    Layout ui = load("xkbi/itemCanselect.xkbi");
    awards = ui.rows("awards");
    confirm = ui.button("confirm");
    confirm->tap = [this] { onConfirm(); };
}

void qoItemCanSelectWnd::present(const Value& list, const qoItemRecord& opened) {
    awardList = list;
    box = &opened;
    // Taken at each opening, so that refresh doesn't compare with the count of another box.
    boxes = owned();
    awards->fill(awardList.size(), [this](const Layout& row, int i) {
        Value item = awardList[i]["Item"];
        auto cell = row.get<qoItem>("cell");
        cell->refreshAward({item["Type"].num(), item["Id"].num(), item["Count"].num()}, {.name = true});
        cell->tap = [this, i] { refreshSelect(i + 1); };
    });
    awards->scrollTo({});
    // 0 matches no row, so the marks of an earlier choice vanish and the button turns grey until
    // something is picked.
    refreshSelect(0);
}

void qoItemCanSelectWnd::refreshSelect(int index) {
    selectIndex = index;
    for (int i = 0; i < awards->count(); i++)
        for (auto* mark : {"chosen", "tick"}) (*awards)[i].node(mark)->visible = i + 1 == index;
    showWhetherItOpens();
}

const char* qoItemCanSelectWnd::obstacle() const {
    // The order decides which reason the player reads: no box, then no choice, then no key. A key
    // of 0 means the box needs none.
    if (owned() < 1) return "没有足够物品";
    if (!selectIndex) return "请选择物品";
    return box->key && kBagItemHandler->getItemCountByTemplateId(box->key) < 1 ? "没有足够钥匙" : nullptr;
}

void qoItemCanSelectWnd::onConfirm() {
    if (auto* why = obstacle()) return showBubble(why);
    // obstacle has ruled out 0, so the index is at least 1 and taking one off gives the place in
    // the list.
    Value item = awardList[selectIndex - 1]["Item"];
    std::string name = qoIconHelper::getAwardIconPath(item["Type"].num(), item["Id"].num()).name;
    // The box and the choice are read when the player agrees, not when he is asked. The index goes
    // out counted from 1.
    g_MessageBox.showYesNo("确定要选择 \"" + name + "\" 吗？", {this, [this] { WS_Bag_SelectableBoxOpen_Req(box->id, 1, selectIndex); }});
}
