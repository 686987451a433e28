/*
 * Defines the tables of fashions and of their series; cells are read in turn, so the reads have to
 * follow the order of the file's columns.
 */
#include "fashion.h"
#include "rules/common/Cells.h"

Table<qoFashionRecord> qoFashionTable("config/fashion", [](Cells& c, qoFashionRecord& r) {
    c >> r.fashionId >> r.heroTid >> r.avatarId >> r.itemTid >> r.quality >> r.attrRate >> r.description >> r.turnNum;
});
Table<qoHeroFationHallRecord> qoHeroFationHallTable(
    "config/heroFashionHall",
    [](Cells& c, qoHeroFationHallRecord& r) {
        c >> r.id >> r.name >> r.fationList >> r.heroList >> r.add2 >> r.add3 >> r.add4 >> r.linkIcon;
    },
    RowOrder::AsInFile);
