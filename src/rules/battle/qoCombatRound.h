// Whose turn it is. The sides act alternately, a hero at a time in the order of their cells; between two turns everything
// that the last one set off comes to its end, or its time runs out.
#pragma once
#include "Cast.h"

class qoCombat;

class qoCombatRound {
public:
    explicit qoCombatRound(qoCombat& battle) : battle(battle) {}
    void reset();         // of a battle
    void start();         // its first round
    void resetSection();  // of a wave: round 1 at once
    void update();
    int getCurRound() const { return curRound; }  // within the wave: what every rule by rounds means
    int getAccumRound() const { return accumRound; }
    int getFightIndex(ForceType side) const { return fightIndex(side); }  // how far its turns of this round have come
    bool isTimeOver() const;
    void setRedoHero(qoHero* hero) { redoHero = hero; }
    bool isRedoDue() const { return redoHero; }
    void checkBigSkillSeqTime(Time maxTimeout);
    qoHero* guessNextAttackHero(ForceType side) const;
    qoHero* attackerHero = nullptr;  // whose turn began last
    int maxRound = 20;
    int timeouts = 0;            // turns that had to be cut off: a skill that never ends is a fault
    Time lastNormalSeqTime = 0;  // since then
private:
    void nextRound();
    void updateCurrRound();
    bool curRoundIsOver() const;
    bool sideIsDone(ForceType side) const;
    bool anyActs() const;
    void countTime();
    bool checkAutoBigSkill(ForceType side);
    bool checkActionDead(ForceType side);
    bool checkLootAttack(ForceType side);
    void endLootAttack();
    void updateLootAttack();
    void turnBegan();
    qoHero* nextOf(ForceType side);
    int& fightIndex(ForceType side) { return index[side == ForceType::Left ? 0 : 1]; }
    int fightIndex(ForceType side) const { return index[side == ForceType::Left ? 0 : 1]; }

    qoCombat& battle;
    bool started = false, turnKnown = false;
    int curRound = 0, accumRound = 0, index[2] = {};
    ForceType currAttackForceType = ForceType::Left, currBigSkillAttackForceType = ForceType::Left;
    Time safeSeqTime = 6.5_s;
    qoHero *redoHero = nullptr, *lootHero = nullptr;
    bool looting = false, lootRoundEnded = false;
    Time lootTime = 0;
};
