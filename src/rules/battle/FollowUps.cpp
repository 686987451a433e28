/*
 * Keeps the pairs of striker and target that still wait for an answer, and settles them. book()
 * fills the list, update() goes over both sides and calls run() for a striker at rest, and run()
 * takes his pairs out and passes the targets to followUp(). Outside a fight update() drops
 * whatever is left.
 */
#include "qoBaseSkill.h"
#include <algorithm>

void FollowUps::book(qoHero& striker, qoHero& target) {
    Entry entry{&striker, &target};
    if (std::ranges::find(hitedTargetList, entry) == hitedTargetList.end()) hitedTargetList.push_back(entry);
}

bool FollowUps::owes(const qoHero& striker) const {
    return std::ranges::find(hitedTargetList, &striker, &Entry::striker) != hitedTargetList.end();
}

bool FollowUps::pending() const { return !hitedTargetList.empty() || battle.effects.any(&Missile::isInTheAir); }

void FollowUps::update() {
    if (!battle.fighting()) return hitedTargetList.clear();
    for (ForceType side : {ForceType::Left, ForceType::Right})
        for (qoHero* hero : battle.getCombatPlayer(side).heros) {
            if (hero->curSkill && !hero->curSkill->isActioning()) hero->curSkill->checkHitedTargetPassiveSkill();
            auto isHis = [hero](const Missile& missile) { return &missile.attacker == hero; };
            // This waits for the striker's missiles to be gone altogether, landed ones too, while
            // run() called directly waits just for those still in the air.
            if (owes(*hero) && !hero->isActing() && !battle.effects.any(isHis)) run(*hero);
        }
}

void FollowUps::run(qoHero& striker) {
    auto isComing = [&](const Missile& missile) { return &missile.attacker == &striker && missile.isInTheAir(); };
    if (!battle.fighting() || battle.effects.any(isComing)) return;
    for (qoHero* other : battle.getHeros())  // who throws controls back does so after anybody's use
        if (other != &striker && !other->isDie() && other->isControlled() && other->actsControlled()) book(striker, *other);

    Targets targets;
    for (Entry entry : hitedTargetList)
        if (entry.striker == &striker) targets.push_back(entry.target);
    // His entries leave the list before the first answer, for an answer may strike and book again.
    // Such new pairs stay for a later run, and the loop below goes over its own copy.
    std::erase_if(hitedTargetList, [&](Entry entry) { return entry.striker == &striker; });
    for (qoHero* target : targets) followUp(*target);
}

// The melody that he has heard heals him. It counts as the work of the first of his side who plays such.
static void playMelody(qoHero& target) {
    constexpr int MelodyEffect = 40080021;
    Targets side = target.battle.getHeros(target.forceType, true);
    auto player = std::ranges::find_if(side, [](qoHero* hero) { return std::ranges::any_of(hero->skills, &qoBaseSkill::creditsQinyin); });
    // If nobody on his side has such a skill, the healing counts as his own.
    target.addHp(player == side.end() ? &target : *player, target.qinyinCureValue);
    target.battle.view->instantEffect(target, MelodyEffect, 0);
    target.battle.buffs.removeBuff(target, BUFF_TYPE_MISC_QINYIN);
}

void FollowUps::followUp(qoHero& target) {
    if (target.isDie()) battle.buffs.update();  // he answers free of what ends with his death, as a charm laid on by the last blow
    target.execPassiveSkill(target.isDie() ? EPassiveTriggerType::DeathAttack : EPassiveTriggerType::Beattacked);
    // Asked anew, since the passives that have just run may have changed whether he lives.
    if (!target.isDie()) {
        if (target.is(State::DaqiaoAntiMp) && target.lastAttacker) {
            target.lastAttacker->addMp(-10);
            battle.bubble(ECombatBubble::MpDown, *target.lastAttacker);
        }
        if (target.is(State::Qinyin)) playMelody(target);
    }
    battle.checkLiuchanShieldTrans(target);
    if (target.energy.visible && target.energy.kind == Energy::Baoli) target.energy.addCount();
}
