// The offices of the court, from the common man to the grand commander. A higher id is a higher office.
//
//   auto [name, color] = qoOfficeTable.getNameAndColor(player["OfficeId"].num());
#pragma once
#include "base/Color.h"
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

struct qoOfficeRecord {
    int officeId = 0;
    std::string name;
    int quality = 0;                                  // colours its name
    std::vector<Award> dailyAward, bestAward, award;  // its salary; for reaching it for the first time; of the contest of all servers
    int initDanGrading = 0;                           // the holder begins a new season as office 1000 + this
    int lvlRevise = 0;
    std::string desc, conditionDesc;
};
struct OfficeTable : Table<qoOfficeRecord> {
    using Table::Table;
    struct Name {
        std::string name;
        Color color;
    };
    Name getNameAndColor(int office) const;
    int getMaxLevel() const;  // the highest office
};
extern OfficeTable qoOfficeTable;
