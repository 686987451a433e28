/*
 * Turns a side and a cell into a point of the field, from which the places before a row follow,
 * and finds a formation's id by its nine cells or its cells by the id.
 */
#include "places.h"
#include <algorithm>

Point getCombatHeroPos(ForceType side, int cell) {
    static constexpr float edges[2][3] = {{329, 301, 276}, {830, 868, 893}}, lines[] = {368, 277, 186}, depths[] = {34, 157, 280};
    int row = getTargetFormationRow(cell), column = getTargetFormationColumn(cell);
    if (!row) return {};
    bool left = side == ForceType::Left;
    // The left side's front is its right edge, so its depths are read backwards: cell 1 is at 329
    // + 280 = 609, cell 7 at 329 + 34 = 363. On the right cell 1 is at 830 + 34 = 864.
    return {edges[left ? 0 : 1][row - 1] + depths[left ? 3 - column : column - 1], lines[row - 1]};
}

static Point before(ForceType side, int cell, float distance) {
    Point place = getCombatHeroPos(side, cell);
    return {place.x + distance * float(forward(side)), place.y};
}

// Cell 4 is in column 2, whose middle is 2 * 3 - 1 = 5.
Point getFormationRowCenterPos(ForceType side, int cell) { return getCombatHeroPos(side, getTargetFormationColumn(cell) * 3 - 1); }
Point getFormationLineFristFrontPos(ForceType side, int cell) { return before(side, getTargetFormationRow(cell), 80); }
Point getFormationRowFrontPos(ForceType side, int cell) { return before(side, getTargetFormationRow(cell), 100); }
Point getFormationCenterFrontPos(ForceType side) { return before(side, 2, 80); }

constexpr int firstShape = 2001;
static constexpr bool shapes[8][9] = {
    {0, 1, 0, 1, 1, 1, 0, 1, 0}, {1, 0, 0, 1, 1, 0, 0, 1, 1}, {1, 1, 1, 0, 1, 0, 0, 1, 0}, {0, 1, 1, 1, 0, 1, 1, 0, 0},
    {0, 1, 0, 1, 0, 1, 1, 0, 1}, {1, 0, 1, 0, 1, 0, 1, 0, 1}, {1, 0, 1, 1, 0, 1, 0, 1, 0}, {1, 0, 0, 1, 1, 1, 0, 0, 1},
};

int getFormationId(const bool (&cells)[9]) {
    for (int i = 0; i < 8; i++)
        if (std::equal(cells, cells + 9, shapes[i])) return firstShape + i;
    return 0;
}

const bool* getFormationCells(int id) { return id >= firstShape && id < firstShape + 8 ? shapes[id - firstShape] : nullptr; }
