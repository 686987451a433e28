// Publishers bring tables of their own. What can't be used of them is told in the log, and goes no further.
//
//   static const auto tasks = usableRows(qoDailyTaskTable, "config/dailyTask", [](auto& task) { return deeds.contains(task.type); });
#pragma once
#include "Table.h"
#include <string>

void warnOfMissingRow(std::string_view table);  // once for each table
void warnOfTable(std::string_view table, const std::string& what);
inline std::string_view tableBeingRead;

template <class Record>
std::vector<const Record*> usableRows(const Table<Record>& table, std::string_view name, bool (*usable)(const Record& record)) {
    std::vector<const Record*> rows;
    for (auto& record : table)
        if (usable(record)) rows.push_back(&record);
    if (size_t others = size_t(table.end() - table.begin()) - rows.size())
        warnOfTable(name, std::to_string(others) + " of its rows can't be used");
    if (rows.empty()) warnOfMissingRow(name);
    return rows;
}

// A row on which a feature relies, as that table has been searched for it. An empty one stands for a row that is missing, and the log says so.
//
//   auto& first = neededRow(qoOfficeTable, "config/office", qoOfficeTable.begin());
template <class Record> const Record& neededRow(const Table<Record>& table, std::string_view name, const Record* found) {
    if (found != table.end()) return *found;
    warnOfMissingRow(name);
    return table[-1];
}
template <class Record> const Record& lastRow(const Table<Record>& table, std::string_view name) {
    return neededRow(table, name, table.end() - (table.begin() != table.end()));
}
