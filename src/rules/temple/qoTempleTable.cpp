#include "qoTempleTable.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"

static void read(Cells& c, TempleAttr& a) { c >> a.type >> a.value; }

TempleTable qoTempleTable("config/temple", [](Cells& c, qoTempleRecord& r) {
    c >> r.lvl >> r.exp >> r.requireLvl;
    for (auto& room : r.growth) c >> room;
    for (int& skill : r.skillId) c >> skill;
    for (auto& sprite : r.backSprite) c >> sprite;
});

TempleTable::Progress TempleTable::rise(Progress held, int playerLevel) const {
    for (; held.level < maxLevel(); held.level++) {
        auto& step = (*this)[held.level];
        if (held.exp < step.exp || playerLevel < step.requireLvl) return held;
        held.exp -= step.exp;
    }
    return {maxLevel(), 0};
}

int heroFragExp() { return keyed("config/templeBase")["heroFragExp"].num(); }
int templeCost() { return keyed("config/templeBase")["templeCost"].num(); }
