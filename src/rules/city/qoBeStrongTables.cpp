/*
 * Fills the recommended strengths and two advice tables that share one record type, and offers two
 * selections from the latter. Both return pointers into the table and copy no rows.
 */
#include "qoBeStrongTables.h"
#include "rules/common/Cells.h"

BeRecommendTable qoBeRecommendTable("config/beRecommend", [](Cells& c, qoBeRecommendRecord& r) { c >> r.playerLevel >> r.recommend; });
AdviceTable qoBeResourceTable("config/beResource", [](Cells& c, qoBeResourceRecord& r) {
    c >> r.type >> r.id >> r.typeName >> r.name >> r.functionDesc >> r.star >> r.inkUrl;
});
// There is no star column here, so star keeps its 0.
AdviceTable qoBeStrongTable("config/beStrong", [](Cells& c, qoBeResourceRecord& r) {
    c >> r.type >> r.id >> r.typeName >> r.name >> r.functionDesc >> r.inkUrl;
});

std::vector<const qoBeResourceRecord*> waysOf(const AdviceTable& table, int type) {
    std::vector<const qoBeResourceRecord*> ways;
    for (auto& way : table)
        if (way.type == type) ways.push_back(&way);
    return ways;
}

std::vector<const qoBeResourceRecord*> typesOf(const AdviceTable& table) {
    std::vector<const qoBeResourceRecord*> types;
    // Only the previous entry is compared, so rows of a type must stand together: types 1, 1, 2, 1
    // would give three entries.
    for (auto& way : table)
        if (types.empty() || types.back()->type != way.type) types.push_back(&way);
    return types;
}
