// What players read while the game loads.
#pragma once
#include "rules/common/Table.h"
#include <string>

struct qoLoadTipRecord {  // desc: with marks of colour
    int id = 0;
    std::string desc;
};
struct LoadTipTable : Table<qoLoadTipRecord> {
    using Table::Table;
    std::string getRandomDesc() const;
};
extern LoadTipTable qoLoadTipTable;
