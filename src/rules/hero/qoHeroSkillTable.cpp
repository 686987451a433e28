/*
 * Loads hero skills, works out their value at a level and builds the coloured texts that describe
 * them. A label joins the fixed description with that of the current and the next level, where the
 * value replaces the placeholder.
 */
#include "qoHeroSkillTable.h"
#include "rules/common/Cells.h"
#include "rules/common/colors.h"
#include "rules/common/texts.h"
#include <algorithm>
#include <cmath>

HeroSkillTable qoHeroSkillTable("config/heroSkill", [](Cells& c, qoHeroSkillRecord& r) {
    c >> r.id >> r.name >> r.descBase >> r.descLevel >> r.icon >> r.upgradeId;
    c >> r.riseEffectId >> r.riseAttackEffectId >> r.flyEffectId >> r.hitEffectId >> r.targetEffectId >> r.skillBase >> r.skillGrowth;
});

// The growing sum is multiplied by a factor that rises by a half every five levels: 1 from level
// 1, 1.5 from 6, 2 from 11. Base 100 and growth 10 give 150 at level 5, but 160 * 1.5 = 240 at
// level 6.
double qoHeroSkillRecord::value(int level) const { return (skillBase + skillGrowth * level) * std::floor(0.2 * level + 1.8) * 0.5; }

// White, but for the part from the first opening to the last closing sign.
static std::string stressed(const std::string& text, char open, char close) {
    // Two bracketed parts become one green stretch, with the words between them. Without a proper
    // pair the text comes back with no colours added.
    size_t from = text.find(open), to = text.rfind(close);
    if (from == text.npos || to == text.npos || to < from) return text;
    std::string_view all = text;
    return getRichColorString(all.substr(0, from), HEX_FONT_COLOR_WHITE) +
           getRichColorString(all.substr(from, to + 1 - from), HEX_FONT_COLOR_GREEN) +
           getRichColorString(all.substr(to + 1), HEX_FONT_COLOR_WHITE);
}

SkillLabel HeroSkillTable::getSkillLabel(int level, const qoHeroSkillRecord& skill) const {
    auto at = [&](int level) {
        std::string text = skill.descLevel;
        // Only the first %d is filled, with the fraction cut off.
        if (size_t place = text.find("%d"); place != text.npos) text.replace(place, 2, std::to_string(int(skill.value(level))));
        return stressed(text, '[', ']');
    };
    // A skill at level 0 shows the text of level 1 and no next level.
    return {stressed(skill.descBase, '(', ')'), at(std::max(level, 1)), level ? at(level + 1) : ""};
}
