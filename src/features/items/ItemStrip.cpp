/*
 * Makes a fixed set of cells from a layout element and afterwards only shows, places and fills
 * them. arrange has to come first, since show adds no cells and drops whatever exceeds them.
 * showAwards and showHeroes both go through show and differ in how a cell is filled.
 */
#include "ItemStrip.h"
#include "engine/Layout.h"
#include <algorithm>

void ItemStrip::arrange(const Element& e) {
    int count = std::max(int(e.number("count")), 1);
    float size = e.number("cell", 90), gap = e.number("gap", 8);
    columns = std::clamp(int(e.number("columns", float(count))), 1, count);
    step = size + gap;
    centred = e["align"] == "centre";
    // Lines are rounded up, and the last gap is taken off: 5 cells of 90 with a gap of 8 in 2
    // columns need 3 lines, 188 by 286.
    resize(float(columns) * step - gap, float((count + columns - 1) / columns) * step - gap);
    while (int(cells.size()) < count) {
        cells.push_back(make<qoItem>(size));
        cells.back()->Node::name = "item" + std::to_string(cells.size());
        cells.back()->tapTip = e["tip"] == "tap";
        add(cells.back());
    }
    // Hides all the cells; with a count of 0 the empty function is never called.
    show(0, {});
}

void ItemStrip::show(int count, const Function<void(qoItem&, int)>& fill) {
    count = std::min(count, int(cells.size()));
    for (int i = 0; i < int(cells.size()); i++) {
        qoItem& cell = *cells[i];
        // Ends what an earlier use may have left running on the cell, before it is placed anew.
        cell.stop();
        cell.scale = 1;
        cell.visible = i < count;
        if (!cell.visible) continue;
        // Only a short last line has unused places: 6 things in 4 columns leave 2 in the second
        // line, which moves it by one step when centred.
        int line = i / columns, unused = std::max(columns - (count - line * columns), 0);
        cell.put(cell.width / 2 + step * (float(i % columns) + (centred ? float(unused) / 2 : 0)),
                 height - cell.height / 2 - step * float(line));
        fill(cell, i);
    }
}

void ItemStrip::showAwards(const std::vector<Award>& awards) {
    show(int(awards.size()), [&](qoItem& cell, int i) { cell.refreshAward(awards[i]); });
}

void ItemStrip::showHeroes(const Value& heroList, bool hideLevels) {
    show(heroList.size(), [&](qoItem& cell, int i) {
        cell.refreshHero(heroList[i]);
        if (hideLevels) cell.setItemLevel("==");
    });
}

std::vector<Ref<qoItem>> ItemStrip::filled() const {
    auto seen = cells;
    std::erase_if(seen, [](auto& cell) { return !cell->visible; });
    return seen;
}

static Kind<ItemStrip> kind("itemstrip", [](ItemStrip& strip, const Element& e) { strip.arrange(e); });
