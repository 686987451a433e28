// A battle that follows a script in place of its rules: the one that a new player sees first. Give one in CombatStart.
#pragma once
#include "Cast.h"

struct CombatScript {
    virtual ~CombatScript() = default;
    virtual void onRound(int /*round*/) {}
    virtual qoHero* getNextAttackerHero(qoHero* before) = 0;  // none: as usual
    virtual bool curRoundIsOver(const qoHero* attacker) = 0;
    virtual int getAttackSlot(const qoHero& hero) = 0;
    virtual Targets selectTarget(qoHero& /*attacker*/, const qoBaseSkill&) { return {}; }  // none: as usual
    virtual Hit calcDamage(qoHero& attacker, qoHero& target, qoBaseSkill& skill) = 0;
    virtual double calcLegendDamage(qoHero& target) = 0;
};
