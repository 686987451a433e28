// The player's part in a battle against the computer: quick-time events, which let a hero strike again when the player taps
// a closing ring in time, and the enemy that he tells his heroes to aim at.
#pragma once
#include "Cast.h"

class qoCombat;

constexpr int COMBAT_QTE_MAX_COMBO = 5, COMBAT_QTE_ROUND_PROTECT = 3;

class qoCombatQte {
public:
    explicit qoCombatQte(qoCombat& battle) : battle(battle) {}
    void checkQte(const Hit& hit);                   // after every hit that did damage: may open one, or go on with it
    qoHero* getQteAttack() const;                    // the hero who is in one
    qoHero* getQteTarget() const;
    bool isQteFxVisible() const { return ringTarget; }
    void onQteTouch();                               // the player's tap
    void update();                                   // a ring that runs out counts as missed
private:
    [[maybe_unused]] qoCombat& battle;
    qoHero* ringTarget = nullptr;
    [[maybe_unused]] Time ringTime = 0;
};

class qoCombatFocus {
public:
    explicit qoCombatFocus(qoCombat& battle) : battle(battle) {}
    bool setTarget(qoHero* hero);                    // by the player; not again for three rounds
    qoHero* getTarget() const { return target; }
    int getCountdown() const { return cdRound; }
    void newRound() { cdRound = cdRound > 0 ? cdRound - 1 : 0; }
    void heroDied(const qoHero& hero) { if (target == &hero) target = nullptr; }
    void clearTarget() { target = nullptr; }
private:
    qoCombat& battle;
    qoHero* target = nullptr;
    int cdRound = 0;
};
