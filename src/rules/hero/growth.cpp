/*
 * Defines the tables of hero growth and the calculations on them. Most are keyed by an id and a
 * level, and a row usually describes the step that starts at its level, so the methods look for
 * the next row to learn whether growth can go on. Where no row is found, each method has its own
 * fallback, which callers get instead of an error.
 */
#include "growth.h"
#include "qoHeroTable.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include <algorithm>

bool canTrainTo(const qoHeroRecord& hero, int stage) { return stage <= hero.tupo; }

// Both limits count: the hero's own maximum, and whether his upgrade path has a row for the next
// quality.
bool hasQualityAbove(const qoHeroRecord& hero, int quality) {
    return quality < hero.qualityMax && qoHeroQualityUpgradeTable.find(hero.qualityUpId, quality + 1);
}

HeroUpgradeTable qoHeroUpgradeTable("config/heroUpgrade", [](Cells& c, qoHeroUpgradeRecord& r) { c >> r.lvl >> r.exp; });

// Pays for level after level while a next one exists, and looks at the cap only afterwards. With
// needs of 100 and 150, level 1 holding 50 and given 120 has 170, pays 100 and ends at level 2
// with 70 of 150.
HeroUpgradeTable::Progress HeroUpgradeTable::getLevelExpAfterAddExp(int level, int held, int added, int cap) const {
    auto full = [&](int level) { return Progress{level, getHeroUpgradeNeedExp(level), getHeroUpgradeNeedExp(level)}; };
    // Added up in 64 bits, since the sum of two ints may not fit in an int.
    long long exp = (long long)held + added;
    int from = level;
    while (find(level + 1) && exp >= getHeroUpgradeNeedExp(level)) exp -= getHeroUpgradeNeedExp(level++);
    // Only a hero who would pass the cap gets the full bar; one who just reaches it keeps what is
    // left over.
    if (level > cap) return full(cap);
    // At the last level of the table, leftover experience shows as a full bar, and so does a hero
    // who was there already.
    if (!find(level + 1) && (exp > 0 || level == from)) return full(level);
    return {level, int(exp), getHeroUpgradeNeedExp(level)};
}

HeroQualityTable qoHeroQualityTable("config/heroQuality", [](Cells& c, qoHeroQualityRecord& r) { c >> r.qualityLevel >> r.quality; });

// The step is counted from the lowest level of the same quality: if 4, 5 and 6 share one, level 6
// is step 2. An unknown level gives the defaults, colour 3 and step 0.
HeroQualityTable::Grade HeroQualityTable::exchangeHeroQuality(int level) const {
    auto* row = find(level);
    if (!row) return {};
    int first = level;
    for (auto& other : *this)
        if (other.quality == row->quality) first = std::min(first, other.qualityLevel);
    return {row->quality, level - first};
}

LevelTable<qoHeroQualityUpgradeRecord> qoHeroQualityUpgradeTable("config/heroQualityUpgrade", [](Cells& c, qoHeroQualityUpgradeRecord& r) {
    c >> r.id >> r.quality >> r.heroLvl >> r.gold >> r.item >> r.attrPhase >> r.desc;
});
Table<qoHeroStarUpgradeRecord> qoHeroStarUpgradeTable("config/heroStarUpgrade", [](Cells& c, qoHeroStarUpgradeRecord& r) {
    c >> r.star >> r.gold;
});
LevelTable<qoHeroAwakeUpgradeRecord> qoHeroAwakeUpgradeTable("config/heroAwakeUpgrade", [](Cells& c, qoHeroAwakeUpgradeRecord& r) {
    c >> r.rarity >> r.star >> r.item;
});

HeroSkillUpgradeTable qoHeroSkillUpgradeTable("config/heroSkillUpgrade", [](Cells& c, qoHeroSkillUpgradeRecord& r) {
    c >> r.id >> r.lvl >> r.skillPoint;
});

int HeroSkillUpgradeTable::getHeroSkillLevelUpNeed(int id, int level) const {
    auto* row = find(id, level);
    return row ? row->skillPoint : 999999;
}

// Adds the rows from the first level up to, but without, the target: 3 to 5 takes rows 3 and 4. A
// missing row adds 999999, which keeps the sum out of reach.
int HeroSkillUpgradeTable::getHeroSkillNeedPoint(int id, int from, int to) const {
    int sum = 0;
    for (int level = from; level < to; level++) sum += getHeroSkillLevelUpNeed(id, level);
    return sum;
}

// The highest number of an id's rows.
template <class Record> static int highest(const Table<Record>& table, int id, int Record::*number, int atLeast) {
    // Without a row for the id the caller's lower bound comes back, which can so serve as a sign
    // of that.
    for (auto& row : table)
        if (row.id == id) atLeast = std::max(atLeast, row.*number);
    return atLeast;
}

int HeroSkillUpgradeTable::getMaxLevel(int id) const {
    int level = highest(*this, id, &qoHeroSkillUpgradeRecord::lvl, 0);
    // 0 means that the id has no rows; 99 then stands in as the limit.
    return level ? level : 99;
}

HeroMainAttrUpgradeTable qoHeroMainAttrUpgradeTable("config/heroMainAttrUpgrade", [](Cells& c, qoHeroMainAttrUpgradeRecord& r) {
    c >> r.id >> r.lvl >> r.max >> r.unlockLvl >> r.cost >> r.itemRange >> r.itemCost >> r.diamondRange >> r.diamondCost;
});

// One stage above the highest row that his level has unlocked. If rows 1, 2 and 3 unlock at 10, 20
// and 30, a hero of level 25 gets 3. The result is at most 100, which is also the answer for an
// unknown id.
int HeroMainAttrUpgradeTable::getMaxlvlCurrLevel(int id, int heroLevel) const {
    int open = 0;
    bool known = false;
    for (auto& row : *this) {
        if (row.id != id) continue;
        known = true;
        if (row.unlockLvl <= heroLevel) open = std::max(open, row.lvl);
    }
    return known ? std::min(open + 1, 100) : 100;
}

LevelTable<qoHeroExtraAttrUpgradeRecord>
    qoHeroExtraAttrUpgradeTable("config/heroExtraAttrUpgrade", [](Cells& c, qoHeroExtraAttrUpgradeRecord& r) {
        c >> r.id >> r.lvl >> r.costFrag >> r.hp >> r.physicAttack >> r.physicDefend >> r.magicAttack >> r.magicDefend;
    });

struct Thing {
    int id = 0, count = 0;
};
static void read(Cells& c, Thing& t) { c >> t.id >> t.count; }
static void read(Cells& c, AttrPoints& a) { c >> a.type >> a.value; }

HeroKnowledgeTable qoHeroKnowledgeTable("config/heroKnowledge", [](Cells& c, qoHeroKnowledgeRecord& r) {
    constexpr int item = 21;
    std::vector<Thing> things;
    c >> r.id >> r.knowledgeLv >> r.gold >> things >> r.speedIncrease >> r.needMainLv >> r.upgradeNum >> r.attrIncrease;
    // The file gives only an id and a count; the same first value is put before each pair to make
    // an Award.
    for (auto& thing : things) r.item.push_back({item, thing.id, thing.count});
});

// Rows hold totals, so the gain is a difference: 30 at this level and 42 at the next give 12. An
// attribute that a row doesn't list counts as 0, and without a next level nothing is gained.
int HeroKnowledgeTable::getAttrById(int id, int level, int attr) const {
    auto value = [&](const qoHeroKnowledgeRecord& row) {
        int value = 0;
        for (auto& a : row.attrIncrease)
            if (a.type == attr) value = a.value;
        return value;
    };
    auto *now = find(id, level), *next = find(id, level + 1);
    return now && next ? value(*next) - value(*now) : 0;
}
int HeroKnowledgeTable::getMaxLvById(int id) const { return highest(*this, id, &qoHeroKnowledgeRecord::knowledgeLv, 1); }
int HeroKnowledgeTable::getMaxExpById(int id) const { return highest(*this, id, &qoHeroKnowledgeRecord::upgradeNum, 1); }

int passingPrice(int vip) {
    int price = 0;
    // Both ends of a range belong to it. Where ranges overlap the last one wins, and outside all
    // of them the price is 0.
    for (Value range : keyed("config/gameCommon")["chuangong"]["cost"])
        if (vip >= range["minVip"].num() && vip <= range["maxVip"].num()) price = range["costNum"].num();
    return price;
}
