// The player's part in a battle against the computer: quick-time events, which let a hero strike again when the player taps
// a closing ring in time, and the enemy that he tells his heroes to aim at.
#pragma once
#include "Cast.h"

class qoCombat;

constexpr int COMBAT_QTE_MAX_COMBO = 5, COMBAT_QTE_ROUND_PROTECT = 3;

class qoCombatQte {
public:
    explicit qoCombatQte(qoCombat& battle) : battle(battle) {}
    void checkQte(const Hit& hit);  // after every hit that did damage: may open one, or go on with it
    qoHero* getQteAttack() const;   // the player's hero who is in one
    qoHero* getQteTarget() const;
    bool isQteFxVisible() const { return ringTarget; }  // everybody waits for the ring
    Time ringLength() const;                            // on the battle's clock, not that of actions
    EQTEEval onQteTouch();                              // the player's tap: the later the better, until the ring has closed
    void update();
private:
    bool opens(const Hit& hit);
    void showRing(qoHero& target, bool slow);
    void grade(qoHero& attacker, EQTEEval eval);
    void exit(qoHero& attacker);
    qoCombat& battle;
    qoHero* ringTarget = nullptr;
    Time ringBegan = 0;
    bool slowRing = false, touched = false;  // the first ring of a chain closes slowly
};

class qoCombatFocus {
public:
    explicit qoCombatFocus(qoCombat& battle) : battle(battle) {}
    bool setTarget(qoHero* hero);  // by the player; not again for three rounds
    qoHero* getTarget() const { return target; }
    int getCountdown() const { return cdRound; }
    void newRound() { cdRound = cdRound > 0 ? cdRound - 1 : 0; }
    void heroDied(const qoHero& hero) {
        if (target == &hero) target = nullptr;
    }
    void clearTarget() { target = nullptr; }
private:
    qoCombat& battle;
    qoHero* target = nullptr;
    int cdRound = 0;
};
