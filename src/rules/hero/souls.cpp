/*
 * Loads the worth of fragments, the souls and the halls, and ties a position in a hall to its
 * hero, its soul bonus and its attribute. Positions count from 1 to 5 throughout, and the order
 * attack, magic, the two defences, blood is written out both in getAddition and in soulAttrOf, so
 * the two must change together.
 */
#include "souls.h"
#include "rules/common/Cells.h"
#include "rules/common/enums.h"
#include "rules/common/keyed.h"
#include <algorithm>

HeroFragTable qoHeroFragTable("config/heroSoulFrag", [](Cells& c, qoHeroFragRecord& r) { c >> r.rarity >> r.num; });

HeroSoulTable qoHeroSoulTable(
    "config/heroSoul",
    [](Cells& c, qoHeroSoulRecord& r) {
        c >> r.id >> r.quality >> r.qualityDesc >> r.grade >> r.gradeDesc >> r.openLevel;
        // The price fills a single cell with several items, so a second reader splits it while the
        // outer one moves on by one column.
        Cells(itemsOf(c.next())) >> r.price;
        c >> r.addAttack >> r.addMagic >> r.addAttackDefense >> r.addMagicDefense >> r.addBlood;
    },
    RowOrder::AsInFile);

// The pointers lead into the table itself, and the souls keep the order of its rows.
std::vector<const qoHeroSoulRecord*> HeroSoulTable::getRecord(int quality) const {
    std::vector<const qoHeroSoulRecord*> souls;
    for (auto& soul : *this)
        if (soul.quality == quality) souls.push_back(&soul);
    return souls;
}

int HeroSoulTable::getAddition(const qoHeroSoulRecord& soul, int position) {
    int additions[] = {soul.addAttack, soul.addMagic, soul.addAttackDefense, soul.addMagicDefense};
    return position >= 1 && position <= 4 ? additions[position - 1] : soul.addBlood;
}

HeroSoulHallTable qoHeroSoulHallTable(
    "config/heroSoulHall",
    [](Cells& c, qoHeroSoulHallRecord& r) {
        c >> r.id >> r.name >> r.openLevel;
        for (int& hero : r.heroId) {
            c >> hero;
            // Counts filled positions only: heroes 12, 0, 15, 0, 0 make num 2.
            r.num += hero > 0;
        }
    },
    &qoHeroSoulHallRecord::openLevel);

int HeroSoulHallTable::getHeroID(int hall, int position) const {
    return position >= 1 && position <= 5 ? (*this)[hall].heroId[position - 1] : 0;
}

// The search starts at 1000, which is also the answer for an empty table; ids 3 and 7 give 3.
int HeroSoulHallTable::getMinForceId() const {
    int id = 1000;
    for (auto& hall : *this) id = std::min(id, hall.id);
    return id;
}
int HeroSoulHallTable::getMaxForceId() const {
    int id = 0;
    for (auto& hall : *this) id = std::max(id, hall.id);
    return id;
}

int soulAttrOf(int position) {
    constexpr int attrs[] = {
        EAttrType::PhysicAttack, EAttrType::MagicAttack, EAttrType::PhysicDefend, EAttrType::MagicDefend, EAttrType::HP};
    // The clamp keeps the index within the list: position 0 counts as 1, and 7 as 5.
    return attrs[std::clamp(position, 1, SoulPositions) - 1];
}

double soulStarShare(int star) { return keyed("config/gameCommon")["heroSoulHall"]["addValue"]["Star" + std::to_string(star)].real(); }
