/*
 * Builds one side's heroes wave by wave, moves the side on to its next wave and adds up how it
 * stands. initHeros makes each hero in battle.allHeros, which owns him, and keeps a bare pointer
 * in heros, so heros holds the current wave while allHeros remembers the earlier ones.
 * gotoNextSection calls initHeros with curSection + 1, since waves count from 1 and formations
 * from 0. The questions at the end look at the current wave, apart from the damage carried over in
 * lastBossStatAccum.
 */
#include "base/log.h"
#include "qoBaseSkill.h"
#include "rules/hero/qoHeroTable.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>

qoCombatPlayer::qoCombatPlayer(qoCombat& battle, ForceType side, const Value& formations, const Value& infos)
    : battle(battle), forceType(side), battleFormation(formations), playerBaseInfoList(infos), maxSection(formations.size()),
      legend(battle, side, formations[0]["BattleGod"]), qipan(battle, side) {
    // Only the first wave's heroes count towards pkValue.
    for (Value entry : formations[0]["HeroList"]) pkValue += entry["HeroBaseInfo"]["KnowledgeExp"].num();
}

void qoCombatPlayer::initHeros(int wave) {
    for (qoHero* old : heros) {  // they stay in memory, but nothing goes on with them
        battle.buffs.removeHeroAllBuff(*old);
        old->stopCasts();
        battle.view->freed(*old);
    }
    heros.clear();
    Value formation = battleFormation[wave - 1];
    // The old wave is already gone here: without a formation the side stays empty and curSection
    // keeps its value. isAllDied is then true, as all_of is for an empty list.
    if (!formation) return;
    Value info = playerBaseInfoList[0];
    int count = 0;
    for (Value entry : formation["HeroList"]) {
        int cell = entry["HeroBaseInfo"]["Index"].num();
        if (cell < 1 || cell > 9) continue;
        // An entry with a bad cell was skipped before this count and takes none of the five
        // places, but one with an unknown template does take one.
        if (++count > 5) {
            echoInfo(fmt::format("------warning--------- qoCombatPlayer:initHeros:{}", count));
            continue;
        }
        // The record can be checked only once the hero exists. He is the last in allHeros until
        // then, so pop_back removes just him, and heros gets his pointer only after the check.
        auto& hero = *battle.allHeros.emplace_back(std::make_unique<qoHero>(battle, *this, entry, formation["Factor"].real()));
        if (!hero.heroRecord->id) {  // nobody knows such a unit
            echoError(fmt::format("warning: no hero of template {}", hero.templateId));
            battle.allHeros.pop_back();
            continue;
        }
        hero.fv = info["FV"].num();
        hero.vip = info["VipLevel"].num();
        heros.push_back(&hero);
        for (Value id : formation["BuffList"]) {
            const qoBuffRecord* row = qoBuffTable.find(id.num());
            if (!row) {
                echoInfo("warning: invalid buffId");
                continue;
            }
            battle.buffs.createBuff(&hero, hero, row->id, row->param1, row->param2, row->round);
            // Set, not added: the same list is gone through for each hero, and adding would count
            // a bonus of 10 five times for five heroes.
            if (row->buffType == BUFF_TYPE_LI_ZHI) lizhiDamageAdd = row->param1;
            if (row->buffType == BUFF_TYPE_ZHI_TI) zhitiDamageAdd = row->param1;
            if (row->buffType == BUFF_TYPE_TI_LI) tiliDamageAdd = row->param1;
        }
    }
    // The order in heros is the order of turns: qoCombatRound keeps its place in it as an index.
    std::ranges::stable_sort(heros, {}, &qoHero::cell);
    curSection = wave;
}

void qoCombatPlayer::gotoNextSection() {
    battle.focus.clearTarget();
    // Zero makes the call below ask for wave 1 again: with three waves, 3 becomes 0 and then 1.
    if (isEndless() && curSection >= maxSection) curSection = 0;
    if (curSection >= maxSection) return;
    // Must come before initHeros, which empties heros and with it this wave's damage.
    for (qoHero* hero : heros) lastBossStatAccum += hero->damageStat;
    initHeros(curSection + 1);
    for (qoHero* hero : heros) {
        battle.getCombatPlayer(ForceType::Left).legend.execInitPassiveSkill(*hero);
        battle.getCombatPlayer(ForceType::Right).legend.execInitPassiveSkill(*hero);
    }
}

// The waves of such a trial come round again, unless nobody has been in any of them.
bool qoCombatPlayer::isEndless() const {
    if (forceType != ForceType::Right || battle.start.trial != ETrialType::LimitRoundSurvival) return false;
    // allHeros still holds the heroes of past waves, so this stays true when the current wave has
    // been cleared.
    return std::ranges::any_of(battle.allHeros, [](auto& hero) { return hero->forceType == ForceType::Right; });
}
bool qoCombatPlayer::isLastSection() const { return !isEndless() && curSection >= maxSection; }

bool qoCombatPlayer::curSectionIsOver() const {  // what still went on would strike who has left the field
    if (!isAllRealDied() || legend.isExecBigSkilling() || battle.followUps.pending() || battle.effects.flying()) return false;
    return std::ranges::none_of(battle.getHeros(), [](const qoHero* hero) { return hero->cast || hero->isActing(); });
}

bool qoCombatPlayer::isAllDied() const { return std::ranges::all_of(heros, &qoHero::isDie); }
bool qoCombatPlayer::isAllRealDied() const { return std::ranges::all_of(heros, &qoHero::isRealDied); }
int qoCombatPlayer::getLivedHeroCount() const { return int(std::ranges::count(heros, false, &qoHero::isDie)); }

static double sum(const Targets& heros, double qoHero::*what) {
    double all = 0;
    for (qoHero* hero : heros) all += hero->*what;
    return all;
}
double qoCombatPlayer::getMaxTotalHp() const { return sum(heros, &qoHero::maxHp); }
double qoCombatPlayer::getCurTotalHp() const { return sum(heros, &qoHero::curHp); }
// Rounded to the nearest whole number, so 1 of 300 points gives 0 though somebody lives. An empty
// side gives 0 without dividing by zero.
int qoCombatPlayer::getCurrHpPercent() const { return heros.empty() ? 0 : int(std::floor(getCurTotalHp() / getMaxTotalHp() * 100 + 0.5)); }
double qoCombatPlayer::getBigBossHitHpStat() const { return lastBossStatAccum + std::ceil(sum(heros, &qoHero::damageStat)); }
double qoCombatPlayer::getBigBossCurrHpPercent() const {
    auto boss = std::ranges::find_if(heros, &qoHero::isBigBoss);
    return boss == heros.end() ? 0 : (*boss)->getBigBossDamagePercent();
}
