/*
 * Turns a hero's template and grade into his battle attributes, and those into one fight value.
 * The grade gives the growth per level, growth and level give the three main attributes, and the
 * others are derived from these before bonuses of their own are added. Nothing is rounded until
 * the end.
 */
#include "attributes.h"
#include "base/number.h"
#include "growth.h"
#include "rules/common/enums.h"
#include "rules/common/usable.h"
#include "rules/equip/qoEquipTables.h"
#include <algorithm>
#include <cmath>

// One more star for every full 15 levels, up to startMax: from star 1, level 50 gives 1 + 3 = 4.
// The row of a quality holds the level needed to leave it, so the loop climbs until that level is
// too high or no quality is above.
HeroGrade gradeAt(const qoHeroRecord& hero, int level) {
    HeroGrade grade{.level = level, .quality = hero.quality, .star = std::min(hero.star + level / 15, hero.startMax)};
    while (hasQualityAbove(hero, grade.quality) && qoHeroQualityUpgradeTable.at(hero.qualityUpId, grade.quality).heroLvl <= level)
        grade.quality++;
    return grade;
}

std::array<double, 3> growthOf(const qoHeroRecord& hero, const HeroGrade& grade) {
    // The factors multiply: a phase of 1.5 for an awakened hero is 1.65, and a star factor of 1.2
    // makes it 1.98.
    double factor = qoHeroQualityUpgradeTable.at(hero.qualityUpId, grade.quality).attrPhase * (grade.awake ? 1.1 : 1);
    factor *= qoHeroTable.getHeroStarAttrGrow(hero.id, grade.star);
    return {hero.forceGrowth * factor, hero.intelligenceGrowth * factor, hero.tiliGrowth * factor};
}

// Points add to what he has by nature, shares to all of it: 0.2 is a fifth more.
HeroAttributes attributesOf(const qoHeroRecord& hero, const HeroGrade& grade, const HeroAttributes& points, const HeroAttributes& shares) {
    auto more = [&](int attr, double value) { return (value + points[attr]) * (1 + shares[attr]); };
    auto [forceUp, intelligenceUp, tiliUp] = growthOf(hero, grade);
    // The base values are those of level 1, so growth counts from level 2 on.
    double levels = grade.level - 1;
    double force = more(EAttrType::Force, hero.forceBase + forceUp * levels);
    double intelligence = more(EAttrType::Intelligence, hero.intelligenceBase + intelligenceUp * levels);
    double tili = more(EAttrType::Tili, hero.tiliBase + tiliUp * levels);
    // The order has to be that of EAttrType, by which the array is indexed.
    HeroAttributes power = {
        0,
        force,
        intelligence,
        tili,
        hero.hpBase + 14 * tili,
        hero.physicAttackBase + 2 * force + tili,
        hero.physicDefendBase + force + tili,
        hero.magicAttackBase + 2 * intelligence + tili,
        hero.magicDefendBase + intelligence + tili,
        hero.violentBase,
        hero.toughBase,
        hero.hitBase,
        hero.dodgeBase,
        hero.pierceDamageBase,
        hero.blockBase,
    };
    // Starts at HP because the main attributes have had their bonuses above; a second round would
    // count them twice.
    for (int attr = EAttrType::HP; attr <= EAttrType::MaxNum; attr++) power[attr] = more(attr, power[attr]);
    for (double& value : power) value = std::floor(value + 0.5);
    return power;
}

int fightValueOf(const HeroAttributes& power) {
    // Chosen once, at the first call. The filter matters because attr becomes an index into power.
    static const auto weights =
        usableRows<qoFvAttrRecord>(qoFvAttrTable, "config/fvAttr", [](auto& row) { return row.attr > 0 && row.attr <= EAttrType::MaxNum; });
    double sum = 0;
    for (auto* weight : weights) sum += power[weight->attr] * weight->value;
    return toInt(sum);
}
