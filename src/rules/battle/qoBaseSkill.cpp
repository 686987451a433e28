/*
 * Carries a use of a skill from its start to its follow-ups, and builds skills from their ids.
 * execSkill() resets what belongs to one use and calls action(), which by default chooses targets
 * and plays the steps of the skill's form through playFor(), cast() and play(). A skill that a
 * sibling chained plays within the sibling's use, reached through srcSkill, so ending its cast
 * ends the sibling's turn. The units form a linked list that is searched by id, looks and slot.
 */
#include "qoBaseSkill.h"
#include "base/log.h"
#include <algorithm>
#include <cmath>

void qoBaseSkill::play(Cast& cast) {
    bool big = slot == 1;
    if (big) cast.screen();
    if (form == Melee) cast.charge();
    cast.start(riseEffectDelayTime).at(hitFrame);
    if (form == Magic) cast.targetEffects();
    cast.wait(attackHitDelayTime);
    if (form == Missile) cast.shootAll();
    else cast.hitAll();
    cast.tail();
    if (big) cast.lift();
    if (form != Death && (form != Missile || big)) cast.back();
    if (form == Missile && big) cast.idle();
}

bool qoBaseSkill::playFor(qoBaseSkill& source) {
    if (&source != this) mustViolent = false;  // that was of its own last use
    Cast* steps = cast(selectTarget(), source);
    if (steps) play(*steps);
    return steps;
}

Cast* qoBaseSkill::cast(Targets targets, qoBaseSkill& source) {
    // Set before the targets are looked at, because endUse() ends the use of srcSkill.
    srcSkill = &source;
    if (&source != this) isQteRedo = false;  // only the normal attack itself is a repeat, not what it goes on with
    if (targets.empty()) {
        endUse();
        return nullptr;
    }
    landed = 0;
    Ref<Cast> steps = make<Cast>(*this, std::move(targets));
    source.use.play(steps);
    return steps.get();
}

void qoBaseSkill::execSkill(bool redo) {
    isQteRedo = redo;
    srcSkill = this;
    // Charmed, he would strike his own side, where nobody but himself is alive; so the use doesn't
    // begin.
    if (hero->is(Meihuo) && isDamageSkill() && battle().getLivedHeroCount(hero->forceType) == 1) return;
    if (hero->is(LiuchanShield) && hero->liuchanShieldLevel >= 2) giveMp(*hero, 20);
    // Taken here, and handed back below only if no cast waits or runs and no hit was counted.
    mustViolent = std::exchange(hero->nextMustViolent, false);
    use.begin();
    hurtList.clear();
    thisRoundHitCount = 0;
    action();
    bool waits = hero->waitingCast && &hero->waitingCast->use == &use;
    // A passive skill whose condition fails leaves the certain hit to the next one.
    if (mustViolent && !waits && !use.isActioning() && thisRoundHitCount == 0) hero->nextMustViolent = std::exchange(mustViolent, false);
}

void qoBaseSkill::immediatelyEnd() {
    use.end();
    checkHitedTargetPassiveSkill();
}

void qoBaseSkill::hited(const Hit& hit) {
    // With 3 landings the third missile ends the turn, and a later one doesn't end it again.
    // onHit() comes after that, when the turn may be over.
    if (++landed == landings) endUse();
    if (hit.damage > 0) onHit(hit.target, hit);
}

void qoBaseSkill::enterIdle(bool followUp) {
    if (!hero->isDie() && !hero->is(Yikong)) battle().view->animate(*hero, hero->getIdleWeakSequence(), true);
    if (followUp) checkHitedTargetPassiveSkill();
}

void qoBaseSkill::checkHitedTargetPassiveSkill() {
    if (!isQteRedo) battle().followUps.run(*hero);
}

void qoBaseSkill::addHitedTarget(qoHero& target) {
    // It asks srcSkill and not itself: cast() clears the flag of a chained skill, while the one
    // that began the use still has it.
    if (!srcSkill->isQteRedo) battle().followUps.book(*hero, target);
}

ESideType qoBaseSkill::getSideType(const Aim& aim) const {
    // While he is charmed his blows go to his own side and his help to the enemy, but what is
    // aimed at himself stays with him.
    if (!hero->is(Meihuo)) return aim.side;
    if (aim.side == Enemy) return ESideType::Self;
    return aim.target == ETargetType::Self ? ESideType::Self : Enemy;
}

bool qoBaseSkill::runsAt(EPassiveTriggerType trigger) const {
    return passiveTriggerType == trigger || (alsoWhenDead && (trigger == DeathAttack || trigger == Beattacked));
}

Targets qoBaseSkill::friends() const { return battle().getHeros(hero->forceType, true); }
Targets qoBaseSkill::enemies() const { return battle().getHeros(getFlipForceType(hero->forceType), true); }
int qoBaseSkill::count(const Targets& heros, State state) {
    return int(std::ranges::count_if(heros, [=](qoHero* hero) { return hero->is(state); }));
}
Hit qoBaseSkill::strike(qoHero& target, double fixedDamage) {
    Hit hit = calcDamage(target, fixedDamage);
    if (hit.damage > 0) {
        // A target is listed once, however many blows hit it, while onHit() runs for each blow
        // that did damage.
        if (std::ranges::find(hurtList, &target) == hurtList.end()) hurtList.push_back(&target);
        target.playBehitAnimation(skillRecord.hitEffectId, this);
        onHit(target, hit);
    }
    return hit;
}
double qoBaseSkill::calcCure(qoHero& target) { return battle().calcCure(*hero, target, *this); }

void qoBaseSkill::shoot(Point to, Function<void()> landed, Function<void()> ended) {
    Point hand{hero->position.x + 30, hero->position.y + 80};
    battle().effects.createMissileEffectPos(*this, missilePathType, hand, to, std::move(landed), std::move(ended));
}

void qoBaseSkill::giveMp(qoHero& target, double mp) {
    target.addMp(mp);
    bubble(mp > 0 ? MpUp : MpDown, target);
}

void qoBaseSkill::popupSkillBubble(Time delay) {
    if (slot >= 2) battle().view->skillName(*hero, skillRecord.name, delay);
}
void qoBaseSkill::popupStringBubble(std::string_view text) { battle().view->skillName(*hero, text, 0); }
void qoBaseSkill::bubble(ECombatBubble kind, const qoHero& over, Time delay) { battle().bubble(kind, over, 0, delay); }
void qoBaseSkill::createInstantEffect(const qoHero& on, int effectId, Time delay) {
    if (effectId) battle().view->instantEffect(on, effectId, delay);
}
void qoBaseSkill::createCureEffect(const qoHero& on) {
    if (!on.isDie()) battle().view->cureEffect(*hero, on);
}
void qoBaseSkill::createBombEffect(ForceType side, Point place, int effectId) { battle().view->bombEffect(*hero, side, place, effectId); }
void qoBaseSkill::setEffects(int rise, int fly, int hit, int target) {
    // This changes the skill's own copy of its row, not qoHeroSkillTable.
    skillRecord.riseEffectId = rise;
    skillRecord.flyEffectId = fly;
    skillRecord.hitEffectId = hit;
    skillRecord.targetEffectId = target;
}
void qoBaseSkill::playSound(const char* path) { battle().view->sound(path); }

// Units are static objects that link themselves in as they are constructed, in no fixed order
// between source files. constinit makes this null before the first of them runs; a later
// initialization would drop those already linked.
constinit AnyUnit* AnyUnit::first = nullptr;

const AnyUnit* AnyUnit::find(int id, int avatarId, int slot) {
    const AnyUnit* usual = nullptr;
    for (auto* unit = first; unit; unit = unit->next) {
        // A variant with too few slots is passed over, so the usual unit supplies the skills it
        // lacks. Otherwise a variant for these looks wins at once, wherever the usual unit stands
        // in the list.
        if (unit->id != id || slot >= int(unit->slots.size())) continue;
        if (std::ranges::find(unit->avatars, avatarId) != unit->avatars.end()) return unit;
        if (unit->avatars.empty()) usual = unit;
    }
    return usual;
}

const UnitTraits& AnyUnit::traitsOf(int avatar) {
    static const UnitTraits usual;
    for (auto* unit = first; unit; unit = unit->next) {
        bool isUsual = unit->avatars.empty() && unit->id == avatar;
        if (isUsual || std::ranges::find(unit->avatars, avatar) != unit->avatars.end()) return unit->traits;
    }
    return usual;
}

std::unique_ptr<qoBaseSkill> AnyUnit::create(qoHero& hero, int skillId) {
    static constexpr const char* motions[] = {"phyattack", "skill1", "skill2", "skill3", "skill4"};
    // 10162 is slot 2 of unit 1016. There are five motions, so a unit can't have more than five
    // slots.
    int slot = skillId % 10;
    const AnyUnit* unit = find(skillId / 10, hero.avatarId, slot);
    if (!unit) return nullptr;
    std::unique_ptr<qoBaseSkill> skill(unit->slots[slot]());
    skill->hero = &hero;
    skill->slot = slot;
    skill->skillRecord = qoHeroSkillTable[skillId];
    skill->sequenceName = motions[slot];
    // It may use hero, slot and skillRecord, so they are set before. The defaults come after it,
    // filling in a delay below 0 and a duration of 0; a Death form has its hitFrame replaced in
    // any case.
    skill->initMy();
    bool death = skill->form == qoBaseSkill::Death;
    if (skill->attackHitDelayTime < 0) skill->attackHitDelayTime = skill->form == qoBaseSkill::Magic && slot != 1 ? 5_f : 0;
    if (death) skill->hitFrame = COMBAT_DEATHATTACK_HITFRAME;
    if (!skill->skillDurationTime)
        skill->skillDurationTime = death ? COMBAT_DEATHATTACK_EFFECT_TIME : hero.getAnimDuration(skill->sequenceName);
    return skill;
}
