/*
 * Decides at each step whether to wait, begin a round or give somebody a turn. update settles a
 * loot attack first, then calls nextRound when the round is over, or else updateCurrRound, which
 * waits until the last turn has died down and picks what comes next: a quick-time repeat, the
 * script's hero or a legend, a big skill, a loot attack, and last an ordinary turn.
 * lastNormalSeqTime measures the wait and safeSeqTime limits it, so a stuck skill can't hold the
 * battle. index remembers for each side where its search goes on. Nothing moves before start.
 */
#include "base/log.h"
#include "qoBaseSkill.h"
#include <algorithm>
#include <fmt/format.h>

using enum ForceType;
using enum EPassiveTriggerType;

static bool hasSideFallen(const qoCombat& battle) {
    return battle.getCombatPlayer(Left).isAllDied() || battle.getCombatPlayer(Right).isAllDied();
}

static bool countsAllWaves(const qoCombat& battle) {  // towards the limit; else each wave has its own rounds
    return battle.start.trial == ETrialType::LimitRoundKill || battle.start.trial == ETrialType::LimitRoundSurvival;
}

// accumRound isn't cleared: resetSection comes through here for each wave, and trials that count
// all waves need the sum.
void qoCombatRound::reset() {
    started = turnKnown = looting = false;
    curRound = index[0] = index[1] = 0;
    attackerHero = redoHero = lootHero = nullptr;
    lastNormalSeqTime = 0;
    safeSeqTime = 6.5_s;
}
void qoCombatRound::start() {
    reset();
    started = true;
    nextRound();
}
void qoCombatRound::resetSection() { start(); }

void qoCombatRound::nextRound() {
    // turnKnown then stays false after a reset, and updateCurrRound gives no ordinary turn.
    if (hasSideFallen(battle)) return;
    accumRound++;
    curRound++;
    index[0] = index[1] = 0;
    attackerHero = nullptr;
    turnKnown = true;
    // Each round opens with the same side, whoever acted last in the one before.
    currAttackForceType = currBigSkillAttackForceType = battle.mpWinType;
    if (auto* script = battle.start.script) script->onRound(curRound);
    for (qoHero* hero : battle.getHeros()) hero->clearRoundFlag();
    battle.getLegend().newRound(curRound);
    battle.getEnemyLegend().newRound(curRound);
    battle.focus.newRound();
    battle.buffs.update();
    battle.view->newRound(curRound);
}

void qoCombatRound::checkBigSkillSeqTime(Time maxTimeout) {
    lastNormalSeqTime = 0;
    // A long skill stretches the limit but a short one doesn't shrink it: 9 seconds give 9, 2
    // seconds give 6.5.
    safeSeqTime = std::max(6.5_s, maxTimeout);
}

// attackerHero must be set and his turn begun before this call, as his curSkill decides how long
// the turn may take.
void qoCombatRound::turnBegan() {
    lastNormalSeqTime = 0;
    safeSeqTime = std::max(6.5_s, attackerHero->curSkill ? attackerHero->curSkill->maxTimeout : 0);
    for (qoHero* hero : battle.getHeros())
        for (auto& skill : hero->skills)
            if (!hero->isDie()) skill->turnBegins(*attackerHero);
}

void qoCombatRound::update() {
    if (!started) return;
    updateLootAttack();
    if (battle.getLegend().isExecBigSkilling() || looting) return;
    if (curRoundIsOver() && curRound <= maxRound) {
        // With a limit of 20 over all waves and 12 rounds spent on the first, round 8 of the
        // second is the last.
        bool isLast = (countsAllWaves(battle) ? accumRound : curRound) == maxRound;
        if (isLast && (anyActs() || battle.effects.flying())) countTime();  // the end, or the next wave, would cut it off
        else if (hasSideFallen(battle)) return;                             // no round follows, and nobody talks of one
        else if (!battle.view->talk(battle.getCombatPlayer(Right).curSection, curRound + 1)) nextRound();
        else battle.pause(true);
    } else updateCurrRound();
}

// Whether something that the last turn set off still goes on. Big skills are played, however late; nothing else holds for ever.
bool qoCombatRound::anyActs() const {
    if (battle.getLegend().isExecBigSkilling() || battle.getEnemyLegend().isExecBigSkilling()) return true;
    if (std::ranges::any_of(battle.getHeros(), &qoHero::isExecBigSkilling)) return true;
    // Past the limit the checks below no longer count, which lets updateCurrRound go on to the
    // next turn.
    if (lastNormalSeqTime > safeSeqTime) return false;
    if (attackerHero && !attackerHero->roundEnded) return true;
    if (battle.followUps.pending()) return true;
    for (qoHero* hero : battle.getHeros())
        if (hero->isActing() || hero->isReviving()) return true;
    // A fallen side counts as something still going on, so no new turn is picked until the limit
    // has passed.
    return hasSideFallen(battle);
}

// A hero's big skill is played to its end, while others stand still and their time with them.
void qoCombatRound::countTime() {
    if (std::ranges::none_of(battle.getHeros(), &qoHero::isExecBigSkilling)) lastNormalSeqTime += Step;
}

void qoCombatRound::updateCurrRound() {
    if (battle.getEnemyLegend().isExecBigSkilling()) return;
    countTime();
    if (anyActs()) return;
    if (lastNormalSeqTime > safeSeqTime) {
        timeouts++;
        echo(fmt::format("---------------------warnning: normal attack timeout: {}", double(lastNormalSeqTime) / Second));
    }

    // A dead hero may still have a skill to act out, and an open ring must close, before anybody
    // else is given a turn.
    if (checkActionDead(Left) || checkActionDead(Right) || battle.qte.isQteFxVisible()) return;
    if (redoHero && !redoHero->isDie()) {
        // Taking the hero out makes isRedoDue false, so qoCombatQte::update can end the chain if
        // his repeat brings no new ring. The side to act next isn't touched: a repeat costs no
        // turn.
        attackerHero = std::exchange(redoHero, nullptr);
        attackerHero->roundBeginQteNormal();
        battle.bubble(ECombatBubble::Redo, *attackerHero);
        return turnBegan();
    }
    if (hasSideFallen(battle)) {  // however long its fall takes: a turn now could only hurt the winners
        lastNormalSeqTime = 0;
        return;
    }
    if (auto* script = battle.start.script) {
        lastNormalSeqTime = 0;
        // A script that names nobody leaves attackerHero null, and the choice goes on below
        // without asking the legends.
        if ((attackerHero = script->getNextAttackerHero(attackerHero))) {
            attackerHero->roundBegin();
            turnBegan();
            return;
        }
    } else if (battle.getLegend().checkAutoExecBigSkill() || battle.getEnemyLegend().checkAutoExecBigSkill()) return;
    // Against another player the sides have a separate alternation for big skills; otherwise the
    // side whose turn is next is asked first.
    ForceType first = battle.isPvP() ? currBigSkillAttackForceType : currAttackForceType;
    if (checkAutoBigSkill(first) || checkAutoBigSkill(getFlipForceType(first))) {
        lastNormalSeqTime = 0;
        currBigSkillAttackForceType = getFlipForceType(currBigSkillAttackForceType);
        return;
    }
    if (!turnKnown) return;
    // A side with no turns left yields to the other: with five heroes against three the order is L
    // R L R L R L L.
    if (sideIsDone(Left)) currAttackForceType = Right;
    else if (sideIsDone(Right)) currAttackForceType = Left;
    ForceType side = currAttackForceType, other = getFlipForceType(side);
    lastNormalSeqTime = 0;
    // Comes before the turn passes to the other side, so that after the loot attack this side
    // still has the turn it was about to take.
    if (checkLootAttack(other)) return;
    currAttackForceType = other;
    if (qoHero* hero = nextOf(side)) {
        attackerHero = hero;
        hero->roundBegin();
        turnBegan();
    } else attackerHero = nullptr;
}

bool qoCombatRound::sideIsDone(ForceType side) const {
    return std::ranges::none_of(battle.getCombatPlayer(side).heros, [](qoHero* hero) { return !hero->isDie() && !hero->roundEnded; });
}

qoHero* qoCombatRound::nextOf(ForceType side) {
    auto& heros = battle.getCombatPlayer(side).heros;
    for (int i = fightIndex(side); i < int(heros.size()); i++) {
        if (heros[i]->isDie() || heros[i]->hadTurn) continue;  // the search comes round again for one who was raised
        // After the last hero the index goes back to 0. If somebody at position 1 was raised
        // without having had a turn, the next search finds him, while hadTurn keeps the others
        // from acting twice.
        fightIndex(side) = i + 1 < int(heros.size()) ? i + 1 : 0;
        return heros[i];
    }
    return nullptr;
}

bool qoCombatRound::curRoundIsOver() const {
    // A ring, a repeat that is due or an unfinished turn keeps the round open, even when a side
    // has wholly fallen.
    if (battle.qte.isQteFxVisible() || (redoHero && !redoHero->isDie()) || (attackerHero && !attackerHero->roundEnded)) return false;
    if (battle.getCombatPlayer(Left).isAllRealDied() || battle.getCombatPlayer(Right).isAllRealDied()) return true;
    if (auto* script = battle.start.script) return script->curRoundIsOver(attackerHero);
    for (ForceType side : {Left, Right}) {
        auto& heros = battle.getCombatPlayer(side).heros;
        for (int i = fightIndex(side); i < int(heros.size()); i++) {
            if (heros[i]->isDie()) continue;
            if (!heros[i]->roundEnded) return false;
            // A living hero whose turn has ended may still be answering a hit or a death, and the
            // round waits for him.
            for (auto trigger : {Beattacked, DeathAttack, FriendDied, EnemyDied, NonMyDied})
                if (heros[i]->isExecSkill(trigger)) return false;
        }
    }
    return true;
}

bool qoCombatRound::isTimeOver() const {
    bool all = countsAllWaves(battle);
    // Unless all waves share the limit, it can end the battle only once a side is in its last
    // wave.
    if (!all && !battle.getCombatPlayer(Left).isLastSection() && !battle.getCombatPlayer(Right).isLastSection()) return false;
    // Below the limit time isn't over and above it it is; only the last round itself needs the
    // checks that follow.
    if (int round = all ? accumRound : curRound; round != maxRound) return round > maxRound;
    if (all && battle.getCombatPlayer(Right).isAllRealDied()) return true;
    // However long a side takes to fall, its next wave still comes.
    return curRoundIsOver() && !anyActs() && !hasSideFallen(battle);
}

qoHero* qoCombatRound::guessNextAttackHero(ForceType side) const {
    auto& heros = battle.getCombatPlayer(side).heros;
    int from = fightIndex(side), count = int(heros.size());
    // Unlike nextOf, this moves no index and asks nothing about turns already taken. It goes once
    // round the side, and at < count also covers an empty one.
    for (int i = 0; i <= count; i++) {
        int at = from + i < count ? from + i : from + i - count;
        if (at < count && !heros[at]->isDie() && !heros[at]->is(State::Hunmi)) return heros[at];
    }
    return nullptr;
}

bool qoCombatRound::checkAutoBigSkill(ForceType side) {
    // any_of stops at the first hero who answers true, so nobody after him is asked in the same
    // step.
    return std::ranges::any_of(battle.getHeros(side, true), &qoHero::checkAutoBigSkill);
}

bool qoCombatRound::checkActionDead(ForceType side) {
    for (qoHero* hero : battle.getHeros(side)) {
        if (!hero->isDie()) continue;
        for (auto& skill : hero->skills)
            if (skill->actionDead()) return true;
    }
    return false;
}

// A living hero may strike before the other side's turn. It costs him nothing of his own.
bool qoCombatRound::checkLootAttack(ForceType side) {
    for (qoHero* hero : battle.getHeros(side, true)) {
        // Read before the attack, which may change it, so that endLootAttack can give him back the
        // turn he had.
        bool ended = hero->roundEnded;
        if (!hero->execLootAttackSkill()) continue;
        lootHero = hero;
        looting = true;
        lootRoundEnded = ended;
        lootTime = 0;
        return true;
    }
    return false;
}

void qoCombatRound::endLootAttack() {
    looting = false;
    // If he has meanwhile gone on to another skill, that one owns curSkill and roundEnded, and
    // both are left alone.
    if (lootHero->curSkill && lootHero->curSkill->passiveTriggerType != LootAttack) return;
    lootHero->roundEnded = lootRoundEnded || lootHero->hadTurn;
    lootHero->curSkill = nullptr;
}

void qoCombatRound::updateLootAttack() {
    if (!looting) return;
    lootTime += Step;
    bool held = std::ranges::any_of(battle.getHeros(), &qoHero::isExecBigSkilling);
    const qoBaseSkill* skill = lootHero->curSkill;
    // one that may go on with a big skill asks for more time
    bool chains = skill && skill->passiveTriggerType == LootAttack && skill->maxTimeout > 5_s;
    // Another hero's big skill puts off the normal end but not the limit below, which is 3
    // seconds, or the skill's own time if that is above 5: 4 seconds still give 3, while 8 give 8.
    bool done = !held && (hasSideFallen(battle) || lootHero->lootAttackIsOver());
    if (done || lootHero->isDie() || lootTime > (chains ? skill->maxTimeout : 3_s)) endLootAttack();
}
