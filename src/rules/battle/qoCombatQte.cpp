/*
 * Runs the chain of a quick-time event and the choice of a focus target. A hit that did damage
 * reaches checkQte, which opens a ring; a timely tap makes the attacker the redo hero of
 * battle.round, and the hit of his repeated turn comes back to checkQte and lengthens the chain. A
 * bad grade, the full combo or the fall of the enemies ends it through exit. The chain itself is
 * kept in the attacker's qte fields, while this class keeps just the ring on show.
 */
#include "qoBaseSkill.h"
#include <algorithm>

void qoCombatQte::checkQte(const Hit& hit) {
    qoHero &attacker = hit.attacker, &target = hit.target;
    int round = battle.round.getCurRound();
    if (battle.fastResulting() || hit.skill.thisRoundHitCount > 1) return;
    // A chain goes on only against the same target in the same round. A hit on somebody else falls
    // through to opens, which refuses an attacker who has had his event this round.
    if (attacker.lastQteLeftRound == round && attacker.qteTarget == &target) {
        attacker.qteComboCount++;
        battle.view->qteCombo(attacker);
        // The opening hit counts as 1, so a full chain is five hits with four rings between them.
        if (attacker.qteComboCount >= COMBAT_QTE_MAX_COMBO || target.player.isAllDied()) return exit(attacker);
        showRing(target, false);
    }
    if (!opens(hit)) return;
    attacker.lastQteLeftRound = target.lastQteRightRound = round;
    attacker.qteComboCount = 1;
    attacker.qteEval = EQTEEval::Bad;
    attacker.qteTarget = &target;
    showRing(target, true);
}

// The draw comes after everything that needs none.
bool qoCombatQte::opens(const Hit& hit) {
    qoHero &attacker = hit.attacker, &target = hit.target;
    int round = battle.round.getCurRound(), sections = hit.skill.damageSectionCount;
    // Refuses when the sections together would probably kill: three of 100 make 330 with the
    // margin, too much for a target with 330 left.
    if (target.isDie() || (sections > 1 && sections * hit.damage * 1.1 >= target.curHp)) return false;
    // A target who had a ring in round 2 is spared in rounds 3 and 4 and may get one again in
    // round 5.
    if (round - target.lastQteRightRound < COMBAT_QTE_ROUND_PROTECT || attacker.lastQteLeftRound == round) return false;
    if (attacker.forceType == ForceType::Right || target.forceType == ForceType::Left) return false;
    if (battle.isPvP() || hit.skill.slot > 2 || target.hasSkillExecing()) return false;

    auto beats = [](int one, int other) { return other == one % 3 + 1; };  // strength beats wit, wit stamina, stamina strength
    double boss = target.hasBossHalo || target.isBigBoss() ? 5 : 1, health = target.getHpPercent() <= 50 ? 5 : 2;
    double type = beats(attacker.heroType, target.heroType) ? 2 : beats(target.heroType, attacker.heroType) ? 0.5 : 1;
    double slot = hit.skill.slot == 1 ? 2 : hit.skill.slot == 2 ? 1.5 : 1;
    // The factors give from 10 (1 * 2 * 0.5 * 1 * 10) up to 1000 (5 * 5 * 2 * 2 * 10).
    if (!battle.chance.isSucceedRate(boss * health * type * slot * 10)) return false;
    // The last living enemy must be far from falling: two sections of 100 need more than 1600
    // points left.
    return battle.getLivedHeroCount(ForceType::Right) > 1 || sections * hit.damage * 8 < target.curHp;
}

void qoCombatQte::showRing(qoHero& target, bool slow) {
    ringTarget = &target;
    ringBegan = battle.now;
    slowRing = slow;
    touched = false;
    battle.view->qteRing(&target);
}

Time qoCombatQte::ringLength() const { return (slowRing ? 2.2_s : 1.2_s) * COMBAT_SPEED_10 / battle.speed; }

EQTEEval qoCombatQte::onQteTouch() {
    using enum EQTEEval;
    qoHero* attacker = getQteAttack();
    if (!ringTarget || touched || !attacker) return Bad;
    // Scaled so that a full ring is 1.2: Great begins after about 42% of its length and Perfect
    // after about 83%. For a ring of 2.2 seconds that is 0.92 and 1.83 seconds.
    double closed = 1.2 * (battle.now - ringBegan) / ringLength();
    EQTEEval eval = closed > 1.25 ? Bad : closed > 1 ? Perfect : closed > 0.5 ? Great : Good;
    grade(*attacker, eval);
    return eval;
}

void qoCombatQte::grade(qoHero& attacker, EQTEEval eval) {
    touched = true;
    battle.view->qteGrade(eval);
    attacker.qteEval = eval;
    if (eval == EQTEEval::Bad) exit(attacker);
    else battle.round.setRedoHero(&attacker);
}

void qoCombatQte::exit(qoHero& attacker) {
    // The round is kept although the chain is cleared, so that he can't open another one before
    // the next round.
    attacker.lastQteLeftRound = battle.round.getCurRound();
    attacker.qteEval = EQTEEval::Bad;
    attacker.qteComboCount = 0;
    attacker.qteTarget = nullptr;
    battle.round.setRedoHero(nullptr);
}

void qoCombatQte::update() {
    qoHero* attacker = getQteAttack();
    // A repeat that didn't hurt its target brings no new ring, and none is played once all enemies have fallen. Left open, the
    // event would keep him on his feet and hold all big skills.
    if (attacker && !ringTarget && !attacker->hasSkillExecing())
        if (!battle.round.isRedoDue() || attacker->qteTarget->player.isAllDied()) exit(*attacker);
    // A tapped ring also stays until its time is up, and the round waits for it, so the repeat
    // begins only then.
    if (!ringTarget || battle.now - ringBegan < ringLength()) return;
    // No tap in time counts as a bad one and ends the chain.
    if (attacker && !touched) grade(*attacker, EQTEEval::Bad);
    ringTarget = nullptr;
    battle.view->qteRing(nullptr);
}

qoHero* qoCombatQte::getQteAttack() const {
    for (qoHero* hero : battle.getCombatPlayer(ForceType::Left).heros)
        if (hero->isQting()) return hero;
    return nullptr;
}
qoHero* qoCombatQte::getQteTarget() const {
    qoHero* attacker = getQteAttack();
    return attacker ? attacker->qteTarget : nullptr;
}

bool qoCombatFocus::setTarget(qoHero* hero) {
    if (battle.isPvP() || cdRound > 0 || !hero || hero == target) return false;
    // newRound counts this down: a focus set in round 4 can be changed from round 7 on. The death
    // of the target clears it but not the wait.
    cdRound = 3;
    target = hero;
    battle.bubble(ECombatBubble::Focus, *hero);
    return true;
}
