// What a hero is worth in battle: by his growth, which is his template, level, quality, stars and awakening, and by what he
// wears and has learnt. By EAttrType; the first is unused.
//
//   auto power = attributesOf(qoHeroTable[1001], {.level = 50, .quality = 12, .star = 3});
#pragma once
#include "qoHeroTable.h"

struct HeroGrade {
    int level = 1, quality = 1, star = 1;
    bool awake = false;
};
HeroGrade gradeAt(const qoHeroRecord& hero, int level);  // how far one of that level has come, whom no player trains
using HeroAttributes = std::array<double, 15>;

std::array<double, 3> growthOf(const qoHeroRecord& hero, const HeroGrade& grade);  // of strength, intelligence and stamina, a level
HeroAttributes
attributesOf(const qoHeroRecord& hero, const HeroGrade& grade, const HeroAttributes& points = {}, const HeroAttributes& shares = {});
int fightValueOf(const HeroAttributes& power);
