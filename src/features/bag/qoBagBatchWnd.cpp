// Sells many things at once: the player ticks whole stacks.
#include "bag.h"
#include "client/player/qoSelf.h"
#include "client/ui/MessageBox.h"
#include "client/ui/Window.h"
#include "client/ui/bubble.h"
#include "features/items/qoItem.h"
#include "msg_Bag.h"
#include "rules/bag/qoItemTable.h"
#include <algorithm>
#include <numeric>
#include <tuple>

constexpr int Filters = 7;  // all, then a quality each from the best
// The limit for the whole sale, held as a double like the sums compared with it.
constexpr double MostGold = 100000000;

// shown holds the entries in the order of the rows, so a row's index is also its index there;
// selectIdList holds the ticked ones. refresh rebuilds both from the bag, while mark changes a
// single tick and its row.
class qoBagBatchWnd : public qoBaseWnd {
public:
    void init() override;
    void refresh() override;
    void selectFilter(int chosen);
private:
    bool isTicked(const Value& entry) const { return std::ranges::count(selectIdList, entry); }
    void mark(int index);
    void refreshPrice();
    void sell();

    std::vector<Ref<Button>> filters;
    Ref<Rows> items;
    Ref<Digits> total;
    Ref<Button> sale;
    std::vector<Value> shown, selectIdList;
    int filter = 1;
};
static Window<qoBagBatchWnd> window("BagBatch", Dark, showBagBatchWnd);
void showBagBatchWnd() { window.show().selectFilter(1); }

// Converted to double before multiplying, so a large stack at a high price doesn't overflow an
// int.
static double priceOf(const Value& entry) { return double(itemOf(entry).sellPrice) * entry["Count"].num(); }
static double priceOf(const std::vector<Value>& entries) {
    return std::accumulate(entries.begin(), entries.end(), 0.0, [](double sum, auto& entry) { return sum + priceOf(entry); });
}

void qoBagBatchWnd::init() {
    Layout ui = load("xkbi/bagbatch.xkbi");
    items = ui.rows("items");
    items->empty = ui.node("nothing");
    total = ui.digits("total");
    sale = ui.button("sell");
    sale->tap = [this] { sell(); };
    // The controls and the filters count from 1, the vector from 0: filter 1 is filters[0].
    for (int i = 1; i <= Filters; i++) {
        filters.push_back(ui.button("filter" + std::to_string(i)));
        filters.back()->tap = [this, i] { selectFilter(i); };
    }
}

void qoBagBatchWnd::selectFilter(int chosen) {
    for (int i = 0; i < Filters; i++) filters[i]->selected = i + 1 == chosen;
    filter = chosen;
    // Ticks don't carry over to another filter, so what is sold is always among the rows shown.
    selectIdList.clear();
    refresh();
    items->scrollTo({});
}

// A stack that has changed since it was ticked isn't any more.
void qoBagBatchWnd::refresh() {
    shown.clear();
    // Filter 2 gives Black, filter 3 one below it, and so on to filter 7 at five below. For filter
    // 1 the value is one above Black, but it isn't used, as that filter lets every quality
    // through.
    int quality = EItemQuality::Black - (filter - 2);
    for (Value entry : g_GameData["BagItemList"])
        if (auto& item = itemOf(entry); item.id && qoItemTable.isItemCanSell(item.id) && (filter == 1 || item.quality == quality))
            shown.push_back(entry);
    // The minus puts higher types first; subtype, quality and id then rise. Being stable, the sort
    // keeps equal entries in the order of the bag.
    std::ranges::stable_sort(shown, {}, [](const Value& entry) {
        auto& item = itemOf(entry);
        return std::tuple(-item.type, item.subType, item.quality, item.id);
    });
    std::vector<Value> ticked;
    // Entries are matched by their whole content as json: a ticked stack of 10 that now holds 8
    // finds no match and loses its tick. The current entry replaces the old one.
    for (auto& before : selectIdList)
        if (auto now = std::ranges::find(shown, before.json(), &Value::json); now != shown.end()) ticked.push_back(*now);
    selectIdList = ticked;
    // Comes after the ticks are settled, since the rows ask isTicked for their signs.
    items->fill(int(shown.size()), [this](const Layout& row, int i) {
        for (auto* sign : {"chosen", "tick"}) row.node(sign)->visible = isTicked(shown[i]);
        auto cell = row.get<qoItem>("cell");
        cell->refreshAward({ECommonAwardType::Item, itemOf(shown[i]).id, shown[i]["Count"].num()}, {.name = true});
        // The cell's own press handlers are cleared, so here it answers only to the tap that ticks
        // it.
        cell->down = cell->up = {};
        cell->tap = [this, i] { mark(i); };
    });
    refreshPrice();
}

void qoBagBatchWnd::mark(int index) {
    Value entry = shown[index];
    bool add = !isTicked(entry);
    // Only adding is limited; a tick can be removed at any time. With 99,999,000 ticked, a stack
    // worth 1,500 is refused, while a total of exactly 100,000,000 passes.
    if (add && priceOf(selectIdList) + priceOf(entry) > MostGold) return showBubble("出售总价不得超过1亿");
    if (add) selectIdList.push_back(entry);
    else std::erase(selectIdList, entry);
    // Only this row's signs change, so the list needn't be filled again.
    for (auto* sign : {"chosen", "tick"}) (*items)[index].node(sign)->visible = add;
    refreshPrice();
}

void qoBagBatchWnd::refreshPrice() {
    total->show(priceOf(selectIdList));
    sale->grey = selectIdList.empty() ? Yes : AsAbove;
}

void qoBagBatchWnd::sell() {
    if (selectIdList.empty()) return showBubble("请选择物品");
    std::vector<std::pair<int, int>> list;
    int best = 0;
    for (auto& entry : selectIdList) {
        list.emplace_back(itemOf(entry).id, entry["Count"].num());
        // The highest quality among the ticked decides which question is put: from Golden on it
        // carries a warning.
        best = std::max(best, itemOf(entry).quality);
    }
    const char* question =
        best < EItemQuality::Golden
            ? "一键出售会出售所选物品,是否出售？"
            : "一键出售会出售所选物品，是否出售？警告：包含高品质物品，请慎重考虑。";
    // The list is copied into the answer, so what is sold is what was ticked when the question was
    // put, even if a refresh changes the ticks meanwhile.
    g_MessageBox.showYesNo(question, {this, [this, list] {
                                          WS_Bag_SaleItem_Req(list);
                                          hide();
                                      }});
}
