/*
 * Finds the award for a rank, and describes a bracket in words.
 */
#include "qoCrossTurntableRankTable.h"
#include "rules/common/Cells.h"
#include <fmt/core.h>

CrossTurntableRankTable qoCrossTurntableRankTable("config/activity/crossTurntableRank", [](Cells& c, qoCrossTurntableRankRecord& r) {
    c >> r.rank >> r.rankAward;
});

// The last bracket that begins at or before the rank wins, so rows must ascend: with brackets from
// 1, 2 and 4, rank 5 gets the third.
std::vector<Award> CrossTurntableRankTable::getAwardByRank(int rank) const {
    std::vector<Award> awards;
    for (auto& bracket : *this)
        if (bracket.rank <= rank) awards = bracket.rankAward;
    return awards;
}

std::string CrossTurntableRankTable::getAwardStringByRank(int row, std::string (*nameOf)(const Award&)) const {
    if (row < 1 || row > end() - begin()) return "";
    auto* bracket = begin() + row - 1;
    // A bracket ends just before the next: starts of 4 and 7 give 4-6. The last one runs to
    // LastRank.
    int first = bracket->rank, last = bracket + 1 == end() ? LastRank : bracket[1].rank - 1;
    std::string text = first == last ? fmt::format("第{}名：", first) : fmt::format("第{}-{}名：", first, last);
    for (auto& award : bracket->rankAward) text += fmt::format("{}【{}X{}】", text.ends_with("】") ? "、" : "", nameOf(award), award.count);
    return text;
}
