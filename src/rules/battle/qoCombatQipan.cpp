/*
 * Keeps nine cells of stones and runs a countdown for each. setQizi fills a slot with its two
 * calls, and update takes it through landing or lifting, the hit call, a rest and the end call,
 * after which the slot is idle. The colour changes as soon as setQizi is called, so counts and
 * free cells don't wait for the countdown.
 */
#include "qoBaseSkill.h"
#include <algorithm>

void qoCombatQipan::setQizi(int cell, EQiziType colour, Time delay, Call hit, Call end) {
    if (cell < 1 || cell > 9) return;
    Slot& slot = slots[cell - 1];
    // A lifted stone leaves its cell free at once, while acting keeps its old colour for the calls
    // still to come. Lifting from an empty cell does nothing and drops both calls.
    EQiziType acting = colour ? colour : slot.colour;
    Time rest = colour ? 10_f + FIGHT_RANGEWAIT_TIME * 11 / 10 : FIGHT_RANGEWAIT_TIME * 11 / 10;
    slot = acting ? Slot{colour, acting, delay + 8_f, rest, std::move(hit), std::move(end)} : Slot{};
    if (acting) battle.view->stone({side, cell, acting}, colour != NoQizi, delay);
}

bool qoCombatQipan::setRandomPosQizi(EQiziType colour, Time delay, Call hit, Call end) {
    std::vector<int> free;
    for (int cell = 1; cell <= 9; cell++)
        if (!getQizi(cell)) free.push_back(cell);
    if (free.empty()) return false;
    setQizi(free[battle.luck.range() % free.size()], colour, delay, std::move(hit), std::move(end));
    return true;
}

int qoCombatQipan::getQiziCount(EQiziType colour) const { return int(std::ranges::count(slots, colour, &Slot::colour)); }

bool qoCombatQipan::randomOneColor() {
    // A board all of one colour turns to the other; only a mixed or empty one is left to the draw.
    bool white = isAllOneColor(Heiqi) || (!isAllOneColor(Baiqi) && battle.chance.isSucceedRate(500));
    for (int cell = 1; cell <= 9; cell++) {
        if (!getQizi(cell)) continue;
        slots[cell - 1].colour = white ? Baiqi : Heiqi;
        battle.view->stone({side, cell, slots[cell - 1].colour}, true, 0);
    }
    return white;
}

void qoCombatQipan::update(Time span) {
    for (int cell = 1; cell <= 9; cell++) {
        Slot& slot = slots[cell - 1];
        if (!slot.acting || (slot.left -= span) > 0) continue;
        Stone stone{side, cell, slot.acting};
        if (Call hit = std::exchange(slot.hit, {})) {
            // The slot is brought up to date before the call, because hit may set the same cell
            // anew. Adding to left keeps the overshoot: at -2, a rest of 30 leaves 28.
            slot.left += std::exchange(slot.rest, 0);
            hit(stone);
        } else if (slot.rest > 0) {
            slot.left += std::exchange(slot.rest, 0);
        } else {
            slot.acting = NoQizi;
            if (Call end = std::exchange(slot.end, {})) end(stone);
        }
    }
}
