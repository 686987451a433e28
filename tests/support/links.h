// Every link to a feature that a table gives to players.
#pragma once
#include "rules/city/qoBeStrongTables.h"
#include "rules/player/qoFunctionUnlockTable.h"
#include "rules/rank/qoRankTables.h"
#include "rules/task/qoTaskTables.h"
#include <set>
#include <string>
#include <vector>

// Collects the links of five tables in a set, so they come out sorted and a link shared by several
// rows comes once.
inline std::vector<std::string> linksOfTables() {
    std::set<std::string> names;
    for (auto& row : qoFunctionUnlockTable) names.insert(row.linkUrl);
    for (auto& row : qoDailyTaskTable) names.insert(row.linkUrl);
    for (auto& row : qoActSgWuShuangTable) names.insert(row.linkUrl);
    for (auto* table : {&qoBeStrongTable, &qoBeResourceTable})
        for (auto& row : *table) names.insert(row.inkUrl);
    // Rows without a link have left one empty name at most; without any, this does nothing.
    names.erase("");
    return {names.begin(), names.end()};
}
