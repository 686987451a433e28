/*
 * Loads, for each level, the experience needed and the tili given.
 */
#include "qoPlayerUpgradeTable.h"
#include "rules/common/Cells.h"

PlayerUpgradeTable qoPlayerUpgradeTable("config/playerUpgrade", [](Cells& c, qoPlayerUpgradeRecord& r) { c >> r.lvl >> r.exp >> r.tili; });
