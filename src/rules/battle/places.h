// Where heroes stand. Cells 1 to 3 are the front column from top to bottom, 4 to 6 the middle, 7 to 9 the back; a row is a
// lane from front to back. Points are those of a field of 1480 x 720, y up.
#pragma once
#include "base/Matrix.h"
#include "enums.h"

Point getCombatHeroPos(ForceType side, int cell);
constexpr int forward(ForceType side) { return side == ForceType::Left ? 1 : -1; }  // times x: towards the enemy
constexpr int getCombatGridOffset() { return 123; }
constexpr int getTargetFormationRow(int cell) { return cell < 1 || cell > 9 ? 0 : (cell - 1) % 3 + 1; }
constexpr int getTargetFormationColumn(int cell) { return cell < 1 || cell > 9 ? 0 : (cell - 1) / 3 + 1; }
constexpr bool isNextTo(int cell, int other) {  // above, below, before or behind it
    bool sameRow = getTargetFormationRow(cell) == getTargetFormationRow(other),
         sameColumn = getTargetFormationColumn(cell) == getTargetFormationColumn(other);
    int apart = cell > other ? cell - other : other - cell;
    return (sameColumn && apart == 1) || (sameRow && apart == 3);
}
Point getFormationRowCenterPos(ForceType side, int cell);       // the middle of the cell's column
Point getFormationLineFristFrontPos(ForceType side, int cell);  // before the front cell of its row
Point getFormationRowFrontPos(ForceType side, int cell);        // a little further
Point getFormationCenterFrontPos(ForceType side);
int getFormationId(const bool (&cells)[9]);  // 2001 to 2008, or 0
const bool* getFormationCells(int id);       // the nine cells of that shape: whether one must stand there
