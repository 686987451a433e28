/*
 * Fills the numbered cells of a layout and hides those left over. The search ends at the first
 * number that is missing, so the names must run without a gap, and things beyond the last cell
 * aren't shown. The returned list holds the hidden cells too.
 */
#include "awardCells.h"

std::string numbered(const char* name, int index) { return name + std::to_string(index + 1); }

std::vector<Ref<Node>> fillCells(const Layout& ui, const char* name, int count, const Function<void(qoItem&, int)>& show) {
    std::vector<Ref<Node>> cells;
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
