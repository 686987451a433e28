/*
 * Grades a battle from the player's side and collects what each hero did in it. calcFightResult
 * picks the first rule that fits the kind of battle and sets result and winForce together.
 * calcHeroFightData fills heros on its own, and resultInfo merely reads that, so it gives two
 * empty lists unless the data has been calculated first.
 */
#include "qoBaseSkill.h"
#include <algorithm>

using enum ForceType;

static EBattleResult byLosses(int died) { return died <= 0 ? EBattleResult::Win3 : died == 1 ? EBattleResult::Win2 : EBattleResult::Win1; }
static EBattleResult byWave(int wave) { return wave == 1 ? EBattleResult::Win3 : wave == 2 ? EBattleResult::Win2 : EBattleResult::Win1; }

// Only the last wave of each side counts.
void qoCombatResult::calcFightResult(const qoCombat& battle) {
    using Trial = ETrialType;
    ForceType me = battle.getMyForceType();
    auto &mine = battle.getCombatPlayer(me), &enemy = battle.getCombatPlayer(getFlipForceType(me));
    int alive = mine.getLivedHeroCount(), died = mine.getHeroDiedCount(), foes = enemy.getLivedHeroCount(), trial = battle.start.trial;
    auto end = [&](bool won, EBattleResult grade) {
        // The grade counts only for a win; otherwise it is dropped and the other side is the
        // winner.
        result = won ? grade : EBattleResult::Fail;
        winForce = int(won ? me : getFlipForceType(me));
    };

    // Goes before the rules by trial, so these battles are graded by waves whatever trial is set:
    // a win in wave 1 gives Win3, in wave 2 Win2, later Win1.
    if (battle.start.type == COMBAT_TYPE_LEGIONDISPUTE || battle.start.level == ELevelType::Nightmare)
        return end(alive && !foes, byWave(mine.curSection));
    // Being alive is enough, whatever enemies are left. Two losses still give Win2 here, where
    // byLosses would give Win1.
    if (trial == Trial::LimitRoundSurvival)
        return end(alive, died <= 0 ? EBattleResult::Win3 : died <= 2 ? EBattleResult::Win2 : EBattleResult::Win1);
    // With both sides standing the share of health decides, in whole percent, and a tie such as 40
    // to 40 is lost.
    if (trial == Trial::NarrowMeet && foes) return end(alive && mine.getCurrHpPercent() > enemy.getCurrHpPercent(), EBattleResult::Win1);
    if (trial == Trial::NarrowMeet) return end(alive, byWave(mine.curSection));
    if (trial == Trial::GoldCopy)
        return end(true, enemy.isAllDied()                ? EBattleResult::Win3
                         : enemy.getCurrHpPercent() >= 50 ? EBattleResult::Win2
                                                          : EBattleResult::Win1);
    bool defends = me == Right;  // who has attacked loses when the time or the rounds are over
    // An attacker needs all foes down within maxRound; a defender just needs somebody alive.
    end(alive && (defends || (!foes && battle.round.getCurRound() <= battle.round.maxRound)), byLosses(died));
}

void qoCombatResult::calcHeroFightData(const qoCombat& battle) {
    for (ForceType side : {Left, Right}) {
        auto& fights = heros[side == Left ? 0 : 1];
        fights.clear();
        double best = 0;
        size_t mvp = 0;
        for (qoHero* hero : battle.getHeros(side)) {
            fights.push_back({hero->templateId, hero->damageStat, hero->cureStat, hero->behitStat, false, hero->killStat, hero->isDie()});
            // 1000 damage, 500 cure and 400 taken give 1000 + 600 + 600 = 2200.
            double score = hero->damageStat + hero->cureStat * 1.2 + hero->behitStat * 1.5;
            // On equal scores the earlier hero keeps the title, and a side whose scores are all
            // zero has no mvp.
            if (score > best) {
                best = score;
                mvp = fights.size() - 1;
            }
        }
        if (best > 0) fights[mvp].mvp = true;
    }
}

Value qoCombatResult::resultInfo() const {
    Value sides = Value::list();
    for (auto& fights : heros) {
        Value side = Value::list();
        // Each hero is a list without names, so the order of its values is the format, with flags
        // sent as 0 or 1.
        for (auto& fight : fights)
            side.add(Value::list({fight.templateId, fight.damage, fight.cure, fight.behit, int(fight.mvp), fight.kills, int(fight.died)}));
        sides.add(side);
    }
    return sides;
}
