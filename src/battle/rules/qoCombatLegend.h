// A side's god weapon: energy that rounds and fallen enemies fill, a big skill that spends it, and passive skills that
// every hero of both sides meets when he enters.
#pragma once
#include "Cast.h"
#include "engine/Value.h"

class qoCombat;

class qoCombatLegend {
public:
    qoCombatLegend(qoCombat& battle, ForceType side, const Value& battleGod);
    bool isEmpty() const { return godId == 0; }
    int getId() const { return godId; }
    int getEnergy() const { return energy; }
    void addEnergy(int n);
    bool isCanExec() const { return !isEmpty() && energy >= 100; }
    void newRound(int round);
    bool execBigSkill();                             // the player's touch
    bool checkAutoExecBigSkill();                    // between turns, where weapons act by themselves
    bool isExecBigSkilling() const { return actioning; }
    void execInitPassiveSkill(qoHero& hero);
    void heroDied(qoHero& hero);                     // of the player's weapon: may drop a ball of energy
    void gatherEnergyBall(int ball);                 // touched
    void gatherEnergyBallImmediate();                // all of them: a wave or the battle ends
    void update(Time span);                          // so much of action
private:
    [[maybe_unused]] qoCombat& battle;
    [[maybe_unused]] const ForceType forceType;
    Value battleGod;
    int godId = 0, energy = 0;
    bool actioning = false;
};
