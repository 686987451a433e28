// A hero as servers send him: {HeroBaseInfo, SkillList, ...}.
#pragma once
#include "base/Value.h"

inline Value baseInfoOf(const Value& hero) { return hero["HeroBaseInfo"]; }
inline int heroIdOf(const Value& hero) { return baseInfoOf(hero)["TemplateId"].num(); }
