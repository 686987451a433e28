// What a skill does, step by step, on the battle's clock:
//
//   cast.charge().start().at(8_f).hitAll().tail().back();
//
// A hero plays one cast at a time: a part of one use of a skill, or the whole of it (Use.h). Each ends by itself in the hero's
// idle, the passive skills of those who were hit, and the end of the turn.
#pragma once
#include "base/Function.h"
#include "base/Ref.h"
#include "clock.h"
#include "places.h"
#include <string>
#include <vector>

struct qoHero;
class Use;
class qoBaseSkill;
using Targets = std::vector<qoHero*>;

struct Hit {  // what one blow did
    qoHero &attacker, &target;
    qoBaseSkill& skill;
    EDamageResult result = EDamageResult::Hit;
    double damage = 0, absorbed = 0;  // absorbed: by his shields
    bool killed = false, violent = false, softened = false;
};

class Cast : public Counted {
public:
    Cast(qoBaseSkill& skill, Targets targets);

    // Time. Steps are written in the order in which they play; at() counts from the last start().
    Cast& at(Time sinceStart) {
        time = began + sinceStart;
        return *this;
    }
    Cast& wait(Time span) {
        time += span;
        return *this;
    }
    Cast& then(Function<void()> run);

    // The frame of a big skill: the others stand still from here,
    Cast& screen();
    Cast& lift();  // until here

    // The skill's opening: its name over the hero, its animation, and the effect on him, which may come later
    Cast& start(Time riseDelay = 0);
    Cast& start(const char* motion, Time length = 0);                      // with another animation than its own; tail() goes by that
    Cast& animate(const char* sequence, Time from = 0, double speed = 1);  // another animation, nothing else
    Cast& riseEffect();                                                    // once more
    Cast& sound(const char* path);

    // Moves
    Cast& charge();  // to the first target
    Cast& charge(Point to);
    Cast& move(Function<Point()> to, Time span);  // anywhere; the steps go on meanwhile
    Cast& jump(Function<Point()> to) { return move(std::move(to), 0); }
    Cast& back();  // to his own cell

    // What happens to the targets, in their order. onHit() of the skill follows every blow that did damage.
    Cast& hitAll();
    Cast& hitAll(Function<void(qoHero& target, const Hit& hit)> extra);  // more than onHit(), also without damage
    Cast& hitsAt(std::initializer_list<Time> times);                     // hitAll() at each of them, since the last start()
    Cast& hitColumn(int column);                                         // only who stands so deep: 1 to 3
    Cast& hitCell(int cell);
    Cast& each(Function<void(qoHero& target)> run);
    Cast& cureAll();
    Cast& targetEffects(Time delay = 0);  // the skill's effect on each of them
    Cast& bomb();                         // one over the middle of their side,
    Cast& bomb(Point place);              // or over a place
    Cast& shootAll();                     // a missile at each: the turn ends when the first has landed
    Cast& shootAt(Point place, Function<void()> landed = {}, Function<void()> ended = {});  // ended: 0.4 s later
    Cast& aimAgain(bool orLast = false);  // targets chosen anew, at this moment; orLast: the old ones while there are no others

    // The end. All of it comes by itself where a skill doesn't write it.
    Cast& tail();                      // the rest of the animation, 0.1 s at least
    Cast& tail(Time counted);          // the same, but so much of it counts as played
    Cast& idle(bool followUp = true);  // followUp: the passive skills of those who were hit
    Cast& release();                   // the turn may end
    // it doesn't end with the cast: a missile's call or another skill ends it (endUse)
    Cast& hold() {
        holds = true;
        return *this;
    }

    // A sibling adds its steps here; nothing while it isn't learnt: cast.hook<qoDianwei_3>()
    template <class Skill, class... More> Cast& hook(More&&... more);
    Cast& as(qoBaseSkill& skill, Targets targets);  // from here on another of his skills strikes

    const Targets& targets() const { return strike->targets; }
    qoHero& first() const { return *strike->targets.front(); }
    qoBaseSkill& skill() const { return *strike->skill; }

    qoBaseSkill& opener;  // whose steps these are at first,
    Use& use;             // and what they are a part of

    void advance(Time span);
    void cutOff();  // by another cast: whom it had stopped may move again
private:
    struct Step {
        Time at;
        Function<void()> run;
    };
    struct Strike : Counted {  // who hits whom; steps share it, so that targets may change
        qoBaseSkill* skill;
        Targets targets;
        Time length = 0;  // of the present animation, where it isn't the skill's own
    };
    Cast& open(const char* motion, Time length, Time riseDelay);
    Cast& hitWhere(Function<bool(int cell)> struck);
    void finish();
    qoHero& hero;
    Ref<Strike> strike;
    std::vector<Step> steps;
    size_t next = 0;
    Time time = 0, began = 0, played = 0;
    bool dark = false, finished = false, idles = false, releases = false, shoots = false, holds = false;
};
