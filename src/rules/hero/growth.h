// How heroes grow: what levels, qualities, stars, awakening and skill levels cost and give.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <string>

struct qoHeroRecord;
bool canTrainTo(const qoHeroRecord& hero, int stage);  // of refining
bool hasQualityAbove(const qoHeroRecord& hero, int quality);

struct qoHeroUpgradeRecord {  // exp: to the next level
    int lvl = 0, exp = 0;
};
struct HeroUpgradeTable : Table<qoHeroUpgradeRecord> {
    using Table::Table;
    struct Progress {
        int level = 0, exp = 0, need = 0;
    };
    int getHeroUpgradeNeedExp(int level) const { return (*this)[level].exp; }
    Progress getLevelExpAfterAddExp(int level, int held, int added, int cap) const;  // at the cap with a full bar
};
extern HeroUpgradeTable qoHeroUpgradeTable;

struct qoHeroQualityRecord {
    int qualityLevel = 0, quality = 0;
};
struct HeroQualityTable : Table<qoHeroQualityRecord> {
    using Table::Table;
    struct Grade {
        int color = 3, step = 0;
    };
    Grade exchangeHeroQuality(int qualityLevel) const;  // the colour, and the steps above its first level
};
extern HeroQualityTable qoHeroQualityTable;

struct qoHeroQualityUpgradeRecord {  // from this quality to the next
    int id = 0, quality = 0, heroLvl = 0, gold = 0;
    std::vector<Award> item;
    double attrPhase = 0;  // what it makes of his growth
    std::string desc;
};
extern LevelTable<qoHeroQualityUpgradeRecord> qoHeroQualityUpgradeTable;

struct qoHeroStarUpgradeRecord {  // gold: soul jade, whatever its name
    int star = 0, gold = 0;
};
extern Table<qoHeroStarUpgradeRecord> qoHeroStarUpgradeTable;

struct qoHeroAwakeUpgradeRecord {
    int rarity = 0, star = 0;
    std::vector<Award> item;
};
extern LevelTable<qoHeroAwakeUpgradeRecord> qoHeroAwakeUpgradeTable;

struct qoHeroSkillUpgradeRecord {
    int id = 0, lvl = 0, skillPoint = 0;
};
struct HeroSkillUpgradeTable : LevelTable<qoHeroSkillUpgradeRecord> {
    using LevelTable::LevelTable;
    int getHeroSkillLevelUpNeed(int id, int level) const;  // more than anybody has, where there is no next level
    int getHeroSkillNeedPoint(int id, int from, int to) const;
    int getMaxLevel(int id) const;
};
extern HeroSkillUpgradeTable qoHeroSkillUpgradeTable;

struct qoHeroMainAttrUpgradeRecord {  // refining: the rows of an aptitude, a row a stage
    int id = 0, lvl = 0, max = 0, unlockLvl = 0, cost = 0;
    std::vector<int> itemRange;
    int itemCost = 0;
    std::vector<int> diamondRange;
    int diamondCost = 0;
};
struct HeroMainAttrUpgradeTable : LevelTable<qoHeroMainAttrUpgradeRecord> {
    using LevelTable::LevelTable;
    const qoHeroMainAttrUpgradeRecord* getRecord(int id, int stage) const { return find(id, stage < 1 ? 1 : stage); }
    int getMaxlvlCurrLevel(int id, int heroLevel) const;  // the highest stage that he can reach now
};
extern HeroMainAttrUpgradeTable qoHeroMainAttrUpgradeTable;

struct qoHeroExtraAttrUpgradeRecord {
    int id = 0, lvl = 0, costFrag = 0, hp = 0, physicAttack = 0, physicDefend = 0, magicAttack = 0, magicDefend = 0;
};
extern LevelTable<qoHeroExtraAttrUpgradeRecord> qoHeroExtraAttrUpgradeTable;

struct AttrPoints {
    EAttrType type;
    int value = 0;
};
struct qoHeroKnowledgeRecord {
    int id = 0, knowledgeLv = 0, gold = 0;
    std::vector<Award> item;
    int speedIncrease = 0, needMainLv = 0, upgradeNum = 0;
    std::vector<AttrPoints> attrIncrease;  // of the level as a whole
};
struct HeroKnowledgeTable : LevelTable<qoHeroKnowledgeRecord> {
    using LevelTable::LevelTable;
    int getNeedMainLvLimit(int id, int level) const { return at(id, level).needMainLv; }
    int getAttrById(int id, int level, int attr) const;  // what the next level adds
    int getMaxLvById(int id) const;
    int getMaxExpById(int id) const;
};
extern HeroKnowledgeTable qoHeroKnowledgeTable;

constexpr int LevelToReset = 10;  // that a hero needs before he can start again
int passingPrice(int vip);        // the diamonds for which a hero passes on what he has learnt
