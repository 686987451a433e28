// Area effects that don't stand over the middle of their targets. Their pictures are drawn for these places.
//
//   cast.start().at(47_f).then(sweep(*this, 80)).hitAll();
#pragma once
#include "rules/battle/qoBaseSkill.h"

// The skill's area effect at a place, turned as for that side.
inline auto areaAt(qoBaseSkill& skill, ForceType side, Point place) {
    return [&skill, side, place] { skill.createBombEffect(side, place, skill.skillRecord.targetEffectId); };
}

// From the middle of a side so far towards the other, and up.
inline Point offMiddle(ForceType side, float ahead, float up) {
    Point middle = getCombatHeroPos(side, 5);
    return {middle.x + ahead * float(forward(side)), middle.y + up};
}

// Whence a hero strikes at whole sides: from his own, or from the other while he is charmed.
inline ForceType strikingSide(const qoHero& hero) { return hero.is(State::Meihuo) ? getFlipForceType(hero.forceType) : hero.forceType; }

// One that sets out from there, so far below the middle.
inline auto sweep(qoBaseSkill& skill, float below) {
    ForceType side = strikingSide(*skill.hero);
    return areaAt(skill, side, offMiddle(side, 80, -below));
}
