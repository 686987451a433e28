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
    isQteRedo = source.isQteRedo;
    if (&source != this) mustViolent = false;  // that was of its own last use
    Cast* steps = cast(selectTarget(), source);
    if (steps) play(*steps);
    return steps;
}

Cast* qoBaseSkill::cast(Targets targets, qoBaseSkill& source) {
    srcSkill = &source;
    if (!std::exchange(source.actioning, !targets.empty())) source.lastBeginTime = battle().now;
    if (targets.empty()) return nullptr;
    landed = 0;
    if (slot == 1 || source.maxTimeout > 5_s) battle().round.checkBigSkillSeqTime(source.maxTimeout > maxTimeout ? source : *this);
    if (hero->cast) {  // the use that it cuts off would never come to its end
        hero->cast->cutOff();
        for (auto& other : hero->skills) other->actioning = other.get() == &source;
    }
    hero->cast = make<Cast>(*this, std::move(targets));
    return hero->cast.get();
}

void qoBaseSkill::execSkill(bool redo) {
    isQteRedo = redo;
    srcSkill = this;
    if (hero->is(Meihuo) && isDamageSkill() && battle().getLivedHeroCount(hero->forceType) == 1) return;
    if (hero->is(LiuchanShield) && hero->liuchanShieldLevel >= 2) giveMp(*hero, 20);
    mustViolent = std::exchange(hero->nextMustViolent, false);
    lastBeginTime = battle().now;
    hitedTargetList.clear();
    thisRoundHitCount = 0;
    action();
}

bool qoBaseSkill::isActioning() {
    Time limit = battle().fastResulting() ? maxTimeout * 3 / 10 : maxTimeout;
    if (actioning && battle().now - lastBeginTime >= limit) actioning = false;
    return actioning;
}

void qoBaseSkill::immediatelyEnd() {
    actioning = false;
    checkHitedTargetPassiveSkill();
}

void qoBaseSkill::hited(const Hit& hit) {
    if (++landed == landings) srcSkill->actioning = false;
    if (hit.damage > 0) onHit(hit.target, hit);
}

void qoBaseSkill::enterIdle(bool followUp) {
    if (!hero->isDie()) battle().view->animate(*hero, hero->getIdleWeakSequence(), true);
    if (followUp) checkHitedTargetPassiveSkill();
    if (std::exchange(hero->needGotoNewFixPosition, false)) hero->moveTo(hero->fixPosition, 0);
}

void qoBaseSkill::checkHitedTargetPassiveSkill() {
    if (isQteRedo || !battle().fighting()) return;
    for (qoHero* other : battle().getHeros()) {
        bool controlled = other->is(Chenmo) || other->is(Hunmi) || other->is(Meihuo) || other->is(Fengyin) || other->is(Jiaoxie);
        if (other != hero && !other->isDie() && controlled && other->actsControlled()) addHitedTarget(*other);
    }
    for (size_t i = 0; i < hitedTargetList.size(); i++) {
        qoHero& target = *hitedTargetList[i];
        target.execPassiveSkill(target.isDie() ? DeathAttack : Beattacked);
        if (!target.isDie()) {
            if (target.is(DaqiaoAntiMp) && target.lastAttacker) giveMp(*target.lastAttacker, -10);
            if (target.is(Qinyin)) {
                qoHero* healer = &target;
                for (qoHero* friendly : battle().getHeros(target.forceType, true))
                    if (healer == &target &&
                        std::ranges::any_of(
                            friendly->skills, &qoBaseSkill::creditsQinyin, [](auto& skill) -> auto& { return *skill; }))
                        healer = friendly;
                target.addHp(healer, target.qinyinCureValue);
                createInstantEffect(target, 40080021);
                battle().buffs.removeBuff(target, BUFF_TYPE_MISC_QINYIN);
            }
        }
        battle().checkLiuchanShieldTrans(target);
        if (target.energy.visible && target.energy.kind == Energy::Baoli) target.energy.addCount();
    }
    hitedTargetList.clear();
}

void qoBaseSkill::addHitedTarget(qoHero& target) {
    if (std::ranges::find(hitedTargetList, &target) == hitedTargetList.end()) hitedTargetList.push_back(&target);
    if (hero->curSkill && hero->curSkill != this) hero->curSkill->addHitedTarget(target);
}

ESideType qoBaseSkill::getSideType(const Aim& aim) const {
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
void qoBaseSkill::createCureEffect(const qoHero& on) { battle().view->cureEffect(*hero, on); }
void qoBaseSkill::createBombEffect(ForceType side, Point place, int effectId) { battle().view->bombEffect(*hero, side, place, effectId); }
void qoBaseSkill::setEffects(int rise, int fly, int hit, int target) {
    skillRecord.riseEffectId = rise;
    skillRecord.flyEffectId = fly;
    skillRecord.hitEffectId = hit;
    skillRecord.targetEffectId = target;
}
void qoBaseSkill::playSound(const char* path) { battle().view->sound(path); }

constinit AnyUnit* AnyUnit::first = nullptr;

const AnyUnit* AnyUnit::find(int id, int avatarId, int slot) {
    const AnyUnit* usual = nullptr;
    for (auto* unit = first; unit; unit = unit->next) {
        if (unit->id != id || slot >= int(unit->slots.size())) continue;
        if (std::ranges::find(unit->avatars, avatarId) != unit->avatars.end()) return unit;
        if (unit->avatars.empty()) usual = unit;
    }
    return usual;
}

std::unique_ptr<qoBaseSkill> AnyUnit::create(qoHero& hero, int skillId) {
    static constexpr const char* motions[] = {"phyattack", "skill1", "skill2", "skill3", "skill4"};
    int slot = skillId % 10;
    const AnyUnit* unit = find(skillId / 10, hero.avatarId, slot);
    if (!unit) return nullptr;
    std::unique_ptr<qoBaseSkill> skill(unit->slots[slot]());
    skill->hero = &hero;
    skill->slot = slot;
    skill->skillRecord = qoHeroSkillTable[skillId];
    skill->sequenceName = motions[slot];
    skill->initMy();
    bool death = skill->form == qoBaseSkill::Death;
    if (skill->attackHitDelayTime < 0) skill->attackHitDelayTime = skill->form == qoBaseSkill::Magic && slot != 1 ? 5_f : 0;
    if (death) skill->hitFrame = COMBAT_DEATHATTACK_HITFRAME;
    if (!skill->skillDurationTime)
        skill->skillDurationTime = death ? COMBAT_DEATHATTACK_EFFECT_TIME : hero.getAnimDuration(skill->sequenceName);
    return skill;
}
