// The templates of all heroes, troops and bosses. Whoever knows a hero by his id only asks here for the rest.
//
//   label->show(qoHeroTable[1001].name);
#pragma once
#include "rules/common/Table.h"
#include <array>
#include <map>
#include <string>

struct qoHeroRecord {
    int id = 0;
    std::string name, description0, description, description2;  // description0: his role in a few words
    int avatarId = 0;
    std::vector<int> fashionList;
    int rarity = 0, heroType = 0, attackType = 0, country = 0, sex = 0;
    int star = 0, startMax = 0, quality = 0, qualityMax = 0;  // of a new hero, and the highest
    // his rows in the tables of growth; tupo: his highest refining stage
    int qualityUpId = 0, awakeId = 0, tupo = 0, extraAttrUpId = 0, knowledgeId = 0;
    bool openAwaken = false;
    std::vector<int> extraAttrList;
    std::array<double, 8> starNeedFrag{}, attrStar{};  // from star 1
    std::array<int, 5> skillId{}, skillLvl{};          // by slot; skillLvl: the quality level that unlocks it
    std::vector<int> skillSequence;                    // the slots in the order of his turns
    double forceBase = 0, forceGrowth = 0, intelligenceBase = 0, intelligenceGrowth = 0, tiliBase = 0, tiliGrowth = 0;
    double hpBase = 0, physicAttackBase = 0, magicAttackBase = 0, physicDefendBase = 0, magicDefendBase = 0;
    double violentBase = 0, toughBase = 0, hitBase = 0, dodgeBase = 0, pierceDamageBase = 0, blockBase = 0;
    int preShow = 0;
    bool heroBookShow = false;
    std::vector<std::string> shortWord1, shortWord2;  // when he provokes, and when he is provoked
};

struct HeroTable : Table<qoHeroRecord> {
    using Table::Table;
    int getHeroType(int id) const;  // -1 for an unknown hero, as his rarity
    int getHeroRarity(int id) const;
    int getHeroSkillId(int id, int slot) const;  // slots 1 to 5, else 0
    int getHeroSkillLockLevel(int id, int slot) const;
    double getHeroStarUpNeedFrag(int id, int star) const;  // from the star before
    double getHeroStarAttrGrow(int id, int star) const;
    int getHeroStarRate(int id, int stars) const;  // the fragments of all these stars
    std::map<int, int> getNeedShowList() const;    // id and type of the heroes shown before the player has them
};
extern HeroTable qoHeroTable;
