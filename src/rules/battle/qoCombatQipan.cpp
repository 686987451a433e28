#include "qoBaseSkill.h"
#include <algorithm>

void qoCombatQipan::setQizi(int cell, EQiziType colour, Time delay, Call hit, Call end) {
    if (cell < 1 || cell > 9) return;
    EQiziType acting = colour ? colour : colours[cell - 1];
    colours[cell - 1] = colour;
    if (!acting) return;
    for (Act& act : acts)  // one that still falls there won't strike, but all come to their end, as their skills wait for it
        if (act.lands && act.stone.cell == cell) act.hit = {};
    Stone stone{side, cell, acting};
    Time rest = FIGHT_RANGEWAIT_TIME * 11 / 10 + (colour ? 10_f : 0);
    acts.push_back({stone, colour != NoQizi, delay + 8_f, rest, std::move(hit), std::move(end)});
    battle.view->stone(stone, colour != NoQizi, delay);
}

bool qoCombatQipan::setRandomPosQizi(EQiziType colour, Time delay, Call hit, Call end) {
    std::vector<int> free;
    for (int cell = 1; cell <= 9; cell++)
        if (!getQizi(cell)) free.push_back(cell);
    if (free.empty()) return false;
    setQizi(free[battle.luck.range() % free.size()], colour, delay, std::move(hit), std::move(end));
    return true;
}

int qoCombatQipan::getQiziCount(EQiziType colour) const { return int(std::ranges::count(colours, colour)); }

bool qoCombatQipan::randomOneColor() {
    bool white = isAllOneColor(Heiqi) || (!isAllOneColor(Baiqi) && battle.chance.isSucceedRate(500));
    for (int cell = 1; cell <= 9; cell++) {
        if (!getQizi(cell)) continue;
        colours[cell - 1] = white ? Baiqi : Heiqi;
        battle.view->stone({side, cell, colours[cell - 1]}, true, 0);
    }
    return white;
}

void qoCombatQipan::update(Time span) {
    std::vector<std::pair<Call, Stone>> due;  // called after the loop, as they may set further stones
    std::erase_if(acts, [&](Act& act) {
        if ((act.left -= span) > 0) return false;
        bool strikes = act.rest > 0;
        due.emplace_back(std::move(strikes ? act.hit : act.end), act.stone);
        act.left += std::exchange(act.rest, 0);
        return !strikes;
    });
    for (auto& [call, stone] : due)
        if (call) call(stone);
}
