#include "qoTechTable.h"
#include "rules/common/Cells.h"
#include <algorithm>

static void read(Cells& c, TechAttr& a) { c >> a.type >> a.base >> a.growth; }

TechTable qoTechTable("config/tech", [](Cells& c, qoTechRecord& r) {
    c >> r.id >> r.type >> r.name >> r.history >> r.description >> r.iconPath >> r.unlockLvl >> r.maxLvl >> r.upInterval >> r.attr1 >>
        r.attr2 >> r.upgradeId;
});
LevelTable<qoTechUpgradeRecord> qoTechUpgradeTable("config/techUpgrade", [](Cells& c, qoTechUpgradeRecord& r) {
    c >> r.upgradeId >> r.lvl >> r.cost;
});

int qoTechRecord::needLevel(int level) const {
    level = std::clamp(level, 0, maxLvl);
    return upInterval > 1 ? unlockLvl + level * upInterval : std::max(unlockLvl, level + 1);
}

int qoTechRecord::getTechUpgradeCost(int level) const { return qoTechUpgradeTable.at(upgradeId, level).cost; }

qoTechRecord::Leap qoTechRecord::getTechMaxUpgradeCost(int level, int playerLevel, int food) const {
    Leap leap{0, std::max(level, 0)};
    while (leap.level < maxLvl && needLevel(leap.level) <= playerLevel && leap.cost + getTechUpgradeCost(leap.level) <= food)
        leap.cost += getTechUpgradeCost(leap.level++);
    return leap;
}
