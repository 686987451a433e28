/*
 * Keeps the weapon empty: godId stays 0, so isEmpty() holds and isCanExec() is false, whatever
 * battleGod contains. Energy, rounds and deaths change nothing, and both big-skill calls return
 * false.
 */
#include "qoBaseSkill.h"

qoCombatLegend::qoCombatLegend(qoCombat& battle, ForceType side, const Value& battleGod) : battle(battle), forceType(side), battleGod(battleGod) {}
void qoCombatLegend::addEnergy(int) {}
void qoCombatLegend::newRound(int) {}
bool qoCombatLegend::execBigSkill() { return false; }
bool qoCombatLegend::checkAutoExecBigSkill() { return false; }
void qoCombatLegend::execInitPassiveSkill(qoHero&) {}
void qoCombatLegend::heroDied(qoHero&) {}
void qoCombatLegend::gatherEnergyBall(int) {}
void qoCombatLegend::gatherEnergyBallImmediate() {}
void qoCombatLegend::update(Time) {}
