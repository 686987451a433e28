// A game of go on a side's formation: stones lie on its cells for the whole battle and strike when they land or lift.
#pragma once
#include "base/Function.h"
#include "clock.h"
#include "enums.h"
#include <array>

class qoCombat;

enum EQiziType { NoQizi, Heiqi, Baiqi };  // none, black, white
// colour: what it is, or was when it lifts
struct Stone {
    ForceType side;
    int cell;
    EQiziType colour;
};

class qoCombatQipan {
public:
    using Call = Function<void(const Stone&)>;
    qoCombatQipan(qoCombat& battle, ForceType side) : battle(battle), side(side) {}
    void setQizi(int cell, EQiziType colour, Time delay, Call hit, Call end);  // NoQizi lifts the stone that lies there
    bool setRandomPosQizi(EQiziType colour, Time delay, Call hit, Call end);   // false: no cell is free
    EQiziType getQizi(int cell) const { return cell >= 1 && cell <= 9 ? slots[cell - 1].colour : NoQizi; }
    int getQiziCount(EQiziType colour) const;
    bool isFull() const { return getQiziCount(NoQizi) == 0; }
    bool isEmpty() const { return getQiziCount(NoQizi) == 9; }
    bool isAllOneColor(EQiziType colour) const { return !isEmpty() && getQiziCount(colour) + getQiziCount(NoQizi) == 9; }
    bool randomOneColor();  // turns them all to one colour: true for white
    void update(Time span);
private:
    struct Slot {
        EQiziType colour = NoQizi, acting = NoQizi;
        Time left = 0, rest = 0;
        Call hit, end;
    };
    qoCombat& battle;
    const ForceType side;
    std::array<Slot, 9> slots;
};
