/*
 * Fills the numbered controls of a layout and checks whether the player can pay a price.
 * showAwards hands its work to fillCells, which finds the controls by number and lets a callback
 * fill those it shows.
 */
#include "parts.h"
#include "client/player/qoWealthHandler.h"
#include "client/ui/bubble.h"
#include "rules/worldmap/qoWorldTables.h"

std::string numbered(const char* name, int index) { return name + std::to_string(index + 1); }

std::vector<Ref<Node>> fillCells(const Layout& ui, const char* name, int count, const Function<void(qoItem&, int)>& show) {
    std::vector<Ref<Node>> cells;
    // The walk ends at the first number that the layout lacks, whatever count says. With three
    // cells, count 5 leaves the last two items out, and count 2 hides the third cell but still
    // returns it.
    for (int i = 0; ui.has(numbered(name, i)); i++) {
        auto cell = ui.get<qoItem>(numbered(name, i));
        cell->visible = i < count;
        if (cell->visible) show(*cell, i);
        cells.push_back(cell);
    }
    return cells;
}

std::vector<Ref<Node>> showAwards(const Layout& ui, const char* name, const std::vector<Award>& awards, qoItem::Shown what) {
    return fillCells(ui, name, int(awards.size()), [&](qoItem& cell, int i) { cell.refreshAward(awards[i], what); });
}

void showSite(const Layout& ui, int node) {
    auto& row = qoWorldNodeTable[node];
    ui.image("site")->show(row.picture());
    ui.label("title")->show(row.name);
    ui.label("desc")->show(row.desc);
}

static bool has(ECommonAwardType money, int price, const char* lack) {
    bool enough = kWealthHandler->hasEnoughMoney(money, price);
    if (!enough) showBubble(lack);
    return enough;
}
bool hasDiamonds(int price) { return has(ECommonAwardType::Diamond, price, "钻石不足"); }
bool hasFood(int price) { return has(ECommonAwardType::Food, price, "粮草不足"); }
