// Advice for a player who wants more: how strong he should be at his level, how to become so, and where to get what he lacks.
//
//   for (auto* way : waysOf(qoBeStrongTable, 1)) ...     // all of the type "武将类"
#pragma once
#include "rules/common/Table.h"
#include <string>
#include <vector>

struct qoBeRecommendRecord {
    int playerLevel = 0, recommend = 0;
};
struct BeRecommendTable : Table<qoBeRecommendRecord> {
    using Table::Table;
    int getRemFightByLevel(int level) const { return (*this)[level].recommend; }
};
extern BeRecommendTable qoBeRecommendTable;

struct qoBeResourceRecord {
    int type = 0, id = 0;  // types count from 1, and the ways of each
    std::string typeName, name, functionDesc;
    int star = 0;        // how much it is worth, 1 to 5; 0 in the table of strength
    std::string inkUrl;  // a link of qoLinkHelper
};
using AdviceTable = LevelTable<qoBeResourceRecord>;
extern AdviceTable qoBeResourceTable, qoBeStrongTable;
std::vector<const qoBeResourceRecord*> waysOf(const AdviceTable& table, int type);
std::vector<const qoBeResourceRecord*> typesOf(const AdviceTable& table);  // the first way of each
