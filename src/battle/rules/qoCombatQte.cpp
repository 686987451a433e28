/*
 * No quick-time event opens, so its getters return null. An accepted focus sets cdRound to 3, and
 * three newRound() calls free it again.
 */
#include "qoBaseSkill.h"

void qoCombatQte::checkQte(const Hit&) {}
qoHero* qoCombatQte::getQteAttack() const { return nullptr; }
qoHero* qoCombatQte::getQteTarget() const { return nullptr; }
void qoCombatQte::onQteTouch() {}
void qoCombatQte::update() {}

bool qoCombatFocus::setTarget(qoHero* hero) {
    if (battle.isPvP() || cdRound > 0 || !hero || hero == target) return false;
    cdRound = 3;
    target = hero;
    battle.bubble(ECombatBubble::Focus, *hero);
    return true;
}
