// Targets that are reached once and pay once: chapters of the campaign, layers of the tower, trials, the handbook, the soul hall.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

struct qoTargetTaskRecord {
    int id = 0, type = 0;  // an ETargetTaskType, which says what the parameters mean
    int param1 = 0, param2 = 0, param3 = 0;
    std::vector<Award> award;
    std::string linkUrl;
};
extern Table<qoTargetTaskRecord> qoTargetTaskTable;
