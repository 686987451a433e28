// A side's god weapon: energy that rounds and fallen heroes fill, a big skill that spends it, and passive skills that every
// hero of both sides meets when he enters.
#pragma once
#include "Cast.h"
#include "base/Value.h"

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
    bool canTouch() const;         // the player may let it loose now
    bool execBigSkill();           // he does
    bool checkAutoExecBigSkill();  // between turns, where weapons act by themselves
    bool isExecBigSkilling() const { return !steps.empty(); }
    void execInitPassiveSkill(qoHero& hero);
    std::vector<std::string> popPassiveBubble() const;  // what its passive skills are called

    // Balls of energy. The player's weapon keeps those of both sides: each feeds the other side's weapon.
    void heroDied(qoHero& hero);       // for good: may drop one
    void gatherEnergyBall(int ball);   // touched
    void gatherEnergyBallImmediate();  // all of them: a wave or the battle ends
    void update(Time span);            // so much of action
private:
    struct Values {
        bool found = false;
        double first = 0, second = 0;
    };
    struct Step {
        Time at;
        Function<void()> run;
    };
    struct Ball {
        int id;
        ForceType side;
        Time appeared, left;
        bool gathering = false, gathered = false;
    };
    Values getSkillValue(int index) const;
    bool isFree() const;
    void release();
    void strike(bool drains);
    void serve(qoHero& target);
    void feed(Ball& ball);
    void gather(Ball& ball);

    qoCombat& battle;
    const ForceType forceType;
    Value battleGod;
    int godId = 0, energy = 0, nextBall = 1;
    std::vector<Step> steps;  // of the big skill, while it acts
    Targets targetList;
    Time played = 0;
    std::vector<Ball> balls;
};
