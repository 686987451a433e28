/*
 * Reads the technologies and their upgrade costs; the cells of a row must stand in the order read.
 */
#include "qoTechTable.h"
#include "core/Cells.h"

// Three cells, so attr1 and attr2 take six.
static void read(Cells& c, TechAttr& a) { c >> a.type >> a.base >> a.growth; }

TechTable qoTechTable{"config/tech", [](Cells& c, qoTechRecord& r) {
    c >> r.id >> r.type >> r.name >> r.history >> r.description >> r.iconPath >> r.unlockLvl >> r.maxLvl >> r.upInterval >> r.attr1 >> r.attr2 >> r.upgradeId;
}};
LevelTable<qoTechUpgradeRecord> qoTechUpgradeTable{"config/techUpgrade", [](Cells& c, qoTechUpgradeRecord& r) { c >> r.upgradeId >> r.lvl >> r.cost; }};
