// Missiles: what a skill shoots. They fly on the battle's clock, whatever a hero does meanwhile, and their flight depends on
// where heroes stand, never on art.
#pragma once
#include "Cast.h"
#include <algorithm>
#include <list>

class qoCombat;

struct Missile {  // to a hero, or to a place
    explicit Missile(qoBaseSkill& skill);
    qoHero& attacker;
    qoBaseSkill& skill;
    qoHero* target = nullptr;  // hit when it lands
    Point from, to;
    bool arc = false;
    int effectId = 0, bombEffectId = 0;
    Function<void()> landed, ended;  // of one to a place: when it lands, and 0.4 s later
    Time flight = 0, flown = 0;
    bool isInTheAir() const { return flown < flight; }
};

class qoEffectSystem {
public:
    explicit qoEffectSystem(qoCombat& battle) : battle(battle) {}
    void createMissileEffect(qoBaseSkill& skill, qoHero& target);  // deals the skill's damage, then tells it: hited()
    void createMissileEffectPos(qoBaseSkill& skill, EPathType path, Point from, Point to, Function<void()> landed = {},
                                Function<void()> ended = {});
    void update(Time span);
    bool flying() const { return !missiles.empty(); }
    template <class Test> bool any(Test test) const { return std::ranges::any_of(missiles, test); }  // in the air, or just landed
private:
    void land(Missile& missile);
    qoCombat& battle;
    std::list<Missile> missiles;  // one that lands may shoot another
};
