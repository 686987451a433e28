// The soul hall: halls of five heroes, and the souls that each position takes. And what surplus fragments are worth.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

struct qoHeroFragRecord {  // soul jade for each fragment
    int rarity = 0, num = 0;
};
struct HeroFragTable : Table<qoHeroFragRecord> {
    using Table::Table;
    int getHunyunNum(int rarity) const { return (*this)[rarity].num; }
};
extern HeroFragTable qoHeroFragTable;

struct qoHeroSoulRecord {
    int id = 0, quality = 0;
    std::string qualityDesc;
    int grade = 0;
    std::string gradeDesc;
    int openLevel = 0;  // of the player
    Award price;
    int addAttack = 0, addMagic = 0, addAttackDefense = 0, addMagicDefense = 0, addBlood = 0;
};
struct HeroSoulTable : Table<qoHeroSoulRecord> {
    using Table::Table;
    std::vector<const qoHeroSoulRecord*> getRecord(int quality) const;
    static int getAddition(const qoHeroSoulRecord& soul, int position);
};
extern HeroSoulTable qoHeroSoulTable;

struct qoHeroSoulHallRecord {
    int id = 0;
    std::string name;
    int openLevel = 0;
    int heroId[5] = {};  // by position; 0: nobody
    int num = 0;         // positions with a hero
};
struct HeroSoulHallTable : Table<qoHeroSoulHallRecord> {
    using Table::Table;
    int getHeroID(int hall, int position) const;
    int getMinForceId() const;
    int getMaxForceId() const;
};
extern HeroSoulHallTable qoHeroSoulHallTable;

constexpr int SoulPositions = 5, SoulQualities = 5;
int soulAttrOf(int position);    // an EAttrType
double soulStarShare(int star);  // more of a position's souls, for its hero's stars
