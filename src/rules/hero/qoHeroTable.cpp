/*
 * Reads the hero configuration into records and answers questions by hero id and by place. The
 * chain of >> is the column layout of the file, so a field added or moved here has to move there
 * too. Lookups of skills, fragments and star factors go through at(), which counts places from 1
 * and gives 0 outside the list.
 */
#include "qoHeroTable.h"
#include "rules/common/Cells.h"
#include <algorithm>
#include <cmath>

HeroTable qoHeroTable("config/hero", [](Cells& c, qoHeroRecord& r) {
    c >> r.id >> r.name >> r.description0 >> r.description >> r.description2 >> r.avatarId >> r.fashionList;
    c >> r.rarity >> r.heroType >> r.attackType >> r.country >> r.sex >> r.star >> r.startMax >> r.quality >> r.qualityMax;
    c >> r.qualityUpId >> r.awakeId >> r.openAwaken >> r.tupo >> r.extraAttrList >> r.extraAttrUpId >> r.knowledgeId;
    for (double& fragments : r.starNeedFrag) c >> fragments;
    for (double& factor : r.attrStar) c >> factor;
    // Each skill id is followed by its unlock level, so both arrays are filled in one pass.
    for (int slot = 0; slot < 5; slot++) c >> r.skillId[slot] >> r.skillLvl[slot];
    c >> r.skillSequence >> r.forceBase >> r.forceGrowth >> r.intelligenceBase >> r.intelligenceGrowth >> r.tiliBase >> r.tiliGrowth;
    c >> r.hpBase >> r.physicAttackBase >> r.magicAttackBase >> r.physicDefendBase >> r.magicDefendBase;
    c >> r.violentBase >> r.toughBase >> r.hitBase >> r.dodgeBase >> r.pierceDamageBase >> r.blockBase >> r.preShow;
    // This cell has to be taken although nobody keeps it, or heroBookShow and the words after it
    // would read the wrong columns.
    c.next();  // for the operators' tool
    c >> r.heroBookShow >> r.shortWord1 >> r.shortWord2;
    if (!r.avatarId) r.avatarId = r.id;  // his usual looks bear his number
});

// Of five skills, slot 5 is list[4], while slots 0 and 6 give 0.
template <class T, size_t n> static T at(const std::array<T, n>& list, int place) {
    return place >= 1 && place <= int(n) ? list[place - 1] : T();
}

int HeroTable::getHeroType(int id) const {
    auto* hero = find(id);
    return hero ? hero->heroType : -1;
}
int HeroTable::getHeroRarity(int id) const {
    auto* hero = find(id);
    return hero ? hero->rarity : -1;
}
int HeroTable::getHeroSkillId(int id, int slot) const { return at((*this)[id].skillId, slot); }
int HeroTable::getHeroSkillLockLevel(int id, int slot) const { return at((*this)[id].skillLvl, slot); }
double HeroTable::getHeroStarUpNeedFrag(int id, int star) const { return at((*this)[id].starNeedFrag, star); }
// Stars above 8 keep the eighth factor; star 0 still gives 0.
double HeroTable::getHeroStarAttrGrow(int id, int star) const { return at((*this)[id].attrStar, std::min(star, 8)); }

int HeroTable::getHeroStarRate(int id, int stars) const {
    double sum = 0;
    for (int star = 1; star <= stars; star++) sum += getHeroStarUpNeedFrag(id, star);
    // Rounded up once, after the sum: 2.5 and 2.5 fragments make 5, not 6.
    return int(std::ceil(sum));
}

std::map<int, int> HeroTable::getNeedShowList() const {
    std::map<int, int> list;
    for (auto& hero : *this)
        if (hero.preShow > 0) list[hero.id] = hero.heroType;
    return list;
}
