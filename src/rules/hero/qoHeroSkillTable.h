// What skills are called, what they look like in battle, and how strong they are at a level. An id is the unit's id, then
// the slot.
#pragma once
#include "rules/common/Table.h"
#include <string>

struct qoHeroSkillRecord {
    int id = 0;
    std::string name, descBase, descLevel, icon;
    int upgradeId = 0;  // his rows in the table of skill points
    int riseEffectId = 0, riseAttackEffectId = 0, flyEffectId = 0, hitEffectId = 0, targetEffectId = 0;  // 0: none
    double skillBase = 0, skillGrowth = 0;
    double value(int level) const;  // what the skill adds at a level
};

struct SkillLabel {  // rich texts
    std::string base, now, next;
};

struct HeroSkillTable : Table<qoHeroSkillRecord> {
    using Table::Table;
    SkillLabel getSkillLabel(int level, const qoHeroSkillRecord& skill) const;  // level 0: not learnt yet
};
extern HeroSkillTable qoHeroSkillTable;
