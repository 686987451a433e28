// One use of a skill, from its beginning to its end: in its hero's turn, by a tap, or set off by a trigger. It belongs to the skill
// that began it, also while siblings go on with it (a chain): their srcSkill leads here. Who may come between a hero's uses, and
// how long each may last, is decided here alone:
//
//   He plays the steps of one use at a time. New ones take the place of what is left of the old, and every other use is over.
//   Nothing cuts off a use in which his big skill plays: what he would do besides waits for its end, unless he has fallen.
//   A use ends with its last steps, when its missiles have landed, or when nobody is left to hit. Where none of that comes, its
//   time runs out. While a big skill plays it doesn't run, so a chain that comes round for ever has an end of its own.
#pragma once
#include "base/Ref.h"
#include "clock.h"

class Cast;
class qoBaseSkill;

class Use {
public:
    explicit Use(qoBaseSkill& source) : source(source) {}
    qoBaseSkill& source;  // what began it

    void begin();
    void play(Ref<Cast> steps);  // its first, or its next ones
    bool end();                  // false: it was over already
    bool isActioning() const;
    bool isBig() const { return big; }  // his big skill plays in it, paid for or as a link of a chain
    bool isEndless() const;

    void advance(Time span);  // so much of its steps is played,
    void hold();              // or its hero stands still, for a step of the clock
private:
    bool actioning = false, big = false;
    Time began = 0, last = 0, played = 0;  // last: when it was still under way
};
