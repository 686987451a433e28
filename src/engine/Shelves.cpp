/*
 * Finds room for pictures on pages cut into rows, and joins the room again when it is given back.
 * put picks the row that wastes least height and cuts an empty one to size; take returns a stretch
 * and merges empty neighbours. Rows stay sorted by page and height, which both rely on. With no
 * page added yet, or none with room, put answers page -1 and the caller may call addPage.
 */
#include "Shelves.h"
#include <algorithm>

void Shelves::addPage() {
    shelves.push_back({pages, 0, side - kept, {{0, side}}});
    if (kept) shelves.push_back({pages, side - kept, kept, {{0, side}}});
    pages++;
}

Shelves::Place Shelves::put(int width, int height, bool anywhere) {
    Shelf* best = nullptr;
    int bestWaste = side + 1;
    for (auto& shelf : shelves) {
        if (!anywhere && shelf.y >= side - kept) continue;
        bool empty = shelf.empty(side);
        int waste = shelf.height - height;
        if (waste < 0 || std::ranges::none_of(shelf.gaps, [&](Gap gap) { return gap.width >= width; })) continue;
        // For a height of 40 an empty row counts as a waste of 18: a used one of 56 wins with 16,
        // one of 64 loses with 24.
        if (empty) waste = height / 4 + 8;  // a new shelf is better than one that is much too high
        if (waste < bestWaste) {
            best = &shelf;
            bestWaste = waste;
        }
    }
    if (!best) return {};
    if (best->empty(side)) {
        // Rounded up to 8, so that similar heights share a row: 41 takes 48, and the rest becomes
        // an empty row below.
        int high = std::min((height + 7) / 8 * 8, best->height), rest = best->height - high;
        best->height = high;
        if (rest) {
            size_t at = best - shelves.data();
            shelves.insert(shelves.begin() + at + 1, {best->page, best->y + high, rest, {{0, side}}});
            // Inserting may have moved the rows in memory, so the pointer is found again by its
            // index.
            best = &shelves[at];
        }
    }
    auto gap = std::ranges::find_if(best->gaps, [&](Gap gap) { return gap.width >= width; });
    Place place{best->page, gap->x, best->y};
    gap->x += width;
    gap->width -= width;
    if (!gap->width) best->gaps.erase(gap);
    return place;
}

// Place and width must be those of an earlier put: the row is looked up without a check.
void Shelves::take(Place place, int width) {
    auto shelf = std::ranges::find_if(shelves, [&](auto& s) { return s.page == place.page && s.y == place.y; });
    auto& gaps = shelf->gaps;
    auto next = std::ranges::find_if(gaps, [&](Gap gap) { return gap.x > place.x; });
    // Put in from left to right, then joined with the gap after it and the one before, so no two
    // gaps touch.
    next = gaps.insert(next, {place.x, width});
    if (next + 1 != gaps.end() && next->x + next->width == next[1].x) {
        next->width += next[1].width;
        gaps.erase(next + 1);
    }
    if (next != gaps.begin() && next[-1].x + next[-1].width == next->x) {
        next[-1].width += next->width;
        gaps.erase(next);
    }
    if (!shelf->empty(side)) return;
    auto joins = [&](auto one, auto two) {
        // The kept foot never joins the row above, or other pictures could fill it.
        return two != shelves.end() && one->page == two->page && two->y != side - kept && one->empty(side) && two->empty(side);
    };
    if (joins(shelf, shelf + 1)) {
        shelf->height += shelf[1].height;
        shelves.erase(shelf + 1);
    }
    if (shelf != shelves.begin() && joins(shelf - 1, shelf)) {
        shelf[-1].height += shelf->height;
        shelves.erase(shelf);
    }
}
