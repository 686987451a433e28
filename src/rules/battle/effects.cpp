/*
 * Carries a skill's missiles from launch to removal on the battle's clock. The flight time is
 * fixed at launch from the two end points, with a draw of the battle's luck for an arc. update()
 * calls land() when the flight is over, then runs ended after a further wait. One with a target
 * deals its damage at the landing and tells the skill at the end; one to a place shows its bomb
 * effect and runs the callbacks it was given.
 */
#include "qoBaseSkill.h"
#include <algorithm>
#include <cmath>

Missile::Missile(qoBaseSkill& skill) : attacker(*skill.hero), skill(skill) {}

// At the usual speed 600 points take 0.5 s; 900 would take 0.75 s and are cut to 0.6. The floor of
// one tick matters: update() lands a missile on the step that takes it out of the air, and a
// flight of 0 is never in it.
static Time flightTime(Point from, Point to, int effectId) {
    struct Quirk {
        int effectId;
        double speed, most;
    };
    static constexpr Quirk quirks[] = {{20070011, 1500, 0.25}, {30070011, 1500, 0.25}, {20020011, 1200 / 0.85, 0.25}};
    double speed = 1200, most = 0.6, distance = std::hypot(to.x - from.x, to.y - from.y);
    for (auto& quirk : quirks)
        if (quirk.effectId == effectId) {
            speed = quirk.speed;
            most = quirk.most;
        }
    return std::max(Time(std::min(distance / speed, most) * Second), 1);  // one at his own feet has to land too
}

// A thrown arc: 300 points are a unit, and things fall as they do.
static Time arcTime(Point from, Point to, double degrees) {
    double x = (to.x - from.x) / 300, y = (to.y - from.y) / 300, slope = std::tan(degrees * 3.14 / 180);
    // How far the missile falls below its line of launch, hence t = sqrt(2 x rise / 9.8): 600
    // level points at 45 degrees are 2 units, a rise of about 2, some 0.64 s.
    double rise = std::abs(x) * slope - y;
    if (rise <= 0 || x == 0) return flightTime(from, to, 0);  // too steep for an arc: it flies straight
    return std::max(Time((std::sqrt(rise * 2 / 9.8) - 0.003) * Second), 1);
}

void qoEffectSystem::createMissileEffect(qoBaseSkill& skill, qoHero& target) {
    qoHero& attacker = *skill.hero;
    Missile& missile = missiles.emplace_back(skill);
    missile.target = &target;
    missile.from = attacker.position;
    missile.to = target.position;
    missile.arc = skill.missilePathType == EPathType::Bezier;
    missile.effectId = skill.skillRecord.flyEffectId;
    missile.flight = missile.arc ? arcTime(missile.from, missile.to, 40 + battle.luck.range() % 6)
                                 : flightTime(missile.from, missile.to, missile.effectId);
    battle.view->missile(missile);
}

void qoEffectSystem::createMissileEffectPos(qoBaseSkill& skill, EPathType path, Point from, Point to, Function<void()> landed,
                                            Function<void()> ended) {
    Missile& missile = missiles.emplace_back(skill);
    missile.from = from;
    missile.to = to;
    missile.arc = path == EPathType::Bezier;
    missile.effectId = skill.skillRecord.flyEffectId;
    missile.bombEffectId = skill.skillRecord.targetEffectId;
    missile.landed = std::move(landed);
    missile.ended = std::move(ended);
    missile.flight = missile.arc ? arcTime(from, to, 40 + battle.luck.range() % 6) : 0.125_s + flightTime(from, to, 0);
    battle.view->missile(missile);
}

void qoEffectSystem::land(Missile& missile) {
    if (!missile.target) {
        battle.view->bombEffect(missile.attacker, getFlipForceType(missile.attacker.forceType), missile.to, missile.bombEffectId);
        if (missile.landed) missile.landed();
        return;
    }
    missile.target->resume();
    Hit hit = battle.calcDamage(missile.attacker, *missile.target, missile.skill);
    if (hit.damage > 0) missile.target->playBehitAnimation(missile.skill.skillRecord.hitEffectId, &missile.skill);
    // Holds a copy of the hit, as the local one is gone when update() runs this.
    missile.ended = [hit] { hit.skill.hited(hit); };
}

void qoEffectSystem::update(Time span) {
    for (auto at = missiles.begin(); at != missiles.end();) {
        Missile& missile = *at;
        // Read before the clock moves, so that land() runs once, even if this step also passes the
        // wait.
        bool flew = missile.isInTheAir();
        missile.flown += span;
        if (flew && !missile.isInTheAir()) land(missile);
        if (missile.flown < missile.flight + FIGHT_RANGEWAIT_TIME) {
            ++at;
            continue;
        }
        if (missile.ended) missile.ended();
        at = missiles.erase(at);
    }
}
