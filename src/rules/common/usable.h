// Publishers bring tables of their own. What can't be used of them is told in the log, and goes no further.
//
//   static const auto tasks = usableRows(qoDailyTaskTable, "config/dailyTask", [](auto& task) { return deeds.contains(task.type); });
#pragma once
#include "Table.h"
#include <string>

void warnOfTable(std::string_view table, const std::string& what);
inline std::string_view tableBeingRead;

template <class Record>
std::vector<const Record*> usableRows(const Table<Record>& table, std::string_view name, bool (*usable)(const Record& record)) {
    std::vector<const Record*> rows;
    for (auto& record : table)
        if (usable(record)) rows.push_back(&record);
    if (size_t others = size_t(table.end() - table.begin()) - rows.size())
        warnOfTable(name, std::to_string(others) + " of its rows can't be used");
    return rows;
}
