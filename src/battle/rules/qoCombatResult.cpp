/*
 * Judges a battle from the left side's view and copies each hero's statistics. The left wins only
 * with survivors against none; no dead gives Win3, one Win2, more Win1, and a defeat leaves result
 * as it was.
 */
#include "qoBaseSkill.h"

void qoCombatResult::calcFightResult(const qoCombat& battle) {
    auto &mine = battle.getCombatPlayer(ForceType::Left), &enemy = battle.getCombatPlayer(ForceType::Right);
    bool won = mine.getLivedHeroCount() && !enemy.getLivedHeroCount();
    winForce = int(won ? ForceType::Left : ForceType::Right);
    if (won) result = mine.getHeroDiedCount() ? mine.getHeroDiedCount() == 1 ? EBattleResult::Win2 : EBattleResult::Win1 : EBattleResult::Win3;
}
void qoCombatResult::calcHeroFightData(const qoCombat& battle) {
    for (int side = 0; side < 2; side++)
        for (qoHero* hero : battle.getHeros(ForceType(side + 1)))
            heros[side].push_back({hero->templateId, hero->damageStat, hero->cureStat, hero->behitStat, false, hero->killStat, hero->isDie()});
}
Value qoCombatResult::resultInfo() const { return {}; }
