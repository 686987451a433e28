// What may be seen and heard of a battle. The battle calls it and never waits for an answer, so whoever overrides nothing
// gets the same battle without a screen. Times are of action: the view lets them pass as fast as the battle plays.
#pragma once
#include "clock.h"
#include "places.h"
#include <string_view>

struct qoHero;
struct Missile;
struct Stone;
class qoBaseSkill;

struct qoCombatView {
    virtual ~qoCombatView() = default;

    // once: then back to how he rests
    virtual void animate(const qoHero&, std::string_view /*sequence*/, bool /*loop*/, Time /*from*/ = 0, double /*speed*/ = 1) {}
    virtual void move(const qoHero&, Point /*to*/, Time) {}
    virtual void freed(const qoHero&) {}        // his wave is over
    virtual void enter(const qoHero&, Time) {}  // runs in to his cell
    virtual void behit(const qoHero&, int /*effectId*/) {}
    virtual void hpChanged(const qoHero&, double /*amount*/, bool /*violent*/, int /*bubbles*/, Time /*delay*/, Time /*interval*/) {}
    virtual void died(const qoHero&) {}
    virtual void revived(const qoHero&) {}

    virtual void bubble(ECombatBubble, const qoHero& /*over*/, double /*number*/, Time /*delay*/, Time /*hold*/) {}
    virtual void skillName(const qoHero&, std::string_view /*name*/, Time /*delay*/) {}
    virtual void instantEffect(const qoHero&, int /*id*/, Time /*delay*/) {}
    virtual void cureEffect(const qoHero& /*healer*/, const qoHero&) {}
    virtual void bombEffect(const qoHero& /*caster*/, ForceType, Point, int /*id*/) {}
    virtual void missile(const Missile&) {}
    virtual void buffEffect(const qoHero&, int /*buffId*/, Anchor, std::string_view /*look*/) {}  // as long as he has the buff
    virtual void shake(const qoHero*) {}
    virtual void sound(std::string_view /*path*/) {}

    virtual void screen(const qoHero&, bool /*splash*/) {}  // his big skill: dark behind him
    virtual void lift(const qoHero&) {}
    virtual void stone(const Stone&, bool /*lands*/, Time /*delay*/) {}
    virtual void legend(int /*godId*/, ForceType, bool /*begins*/) {}  // the field darkens for its weapon, and is light again
    virtual void legendFull() {}

    virtual void formation() {}  // the sides' shapes
    virtual void readyStart() {}
    virtual void pkShow(ForceType /*winner*/) {}
    virtual void newRound(int) {}
    virtual void newWave(ForceType) {}
    virtual void qteRing(const qoHero* /*target*/) {}  // none: it is over
    virtual void qteGrade(EQTEEval) {}
    virtual void qteCombo(const qoHero& /*attacker*/) {}
    virtual void energyBall(int /*ball*/, const qoHero& /*dead*/) {}
    virtual void energyBallGathered(int /*ball*/, int /*energy*/) {}
    virtual void finish(int /*winForce*/) {}                             // a ForceType cheers; -1: nobody
    virtual bool talk(int /*section*/, int /*round*/) { return false; }  // true: a talk begins and holds the battle until pause(false)
};
