/*
 * Loads the legion's tables and reads its settings, which are looked up by key rather than by row.
 * A technology holds no levels itself: its upgradeId names a ladder in the upgrade table, and
 * techRung follows that link. The rest prices and rewards the lucky cat and tells on which days
 * the bosses rest.
 */
#include "qoLegionTables.h"
#include "rules/common/Cells.h"
#include "rules/common/keyed.h"
#include <algorithm>
#include <chrono>

LegionTechTable qoLegionTechTable("config/legion/legionTech", [](Cells& c, qoLegionTechRecord& r) {
    c >> r.id >> r.name >> r.unlock >> r.upgradeId >> r.title;
});
LegionTechUpgradeTable qoLegionTechUpgradeTable("config/legion/legionTechUpgrade", [](Cells& c, qoLegionTechUpgradeRecord& r) {
    c >> r.id >> r.lv >> r.exp >> r.limit >> r.desc;
});
Table<qoLegionDailyAwardRecord> qoLegionDailyAwardTable("config/legion/legionDailyAward", [](Cells& c, qoLegionDailyAwardRecord& r) {
    c >> r.level >> r.dailyAward1 >> r.dailyAward2 >> r.dailyAward3;
});
Table<qoLegionBlessRecord> qoLegionBlessTable("config/legion/legionBless", [](Cells& c, qoLegionBlessRecord& r) {
    c >> r.level >> r.addition >> r.cost >> r.expire >> r.vipLvl;
});
Table<qoLegionHongbaoRecord> qoLegionHongbaoTable("config/legion/legionHongbao", [](Cells& c, qoLegionHongbaoRecord& r) {
    c >> r.type >> r.name >> r.diamond >> r.awardList >> r.hongbao >> r.num >> r.min >> r.needVip;
});
Table<qoLegionBossRecord> qoLegionBossTable("config/legion/legionBoss", [](Cells& c, qoLegionBossRecord& r) {
    c >> r.id >> r.teampId >> r.level >> r.formationIndex >> r.difficult >> r.isboss >> r.combatAward >> r.passAward;
});
Table<qoLegionBossAwardRankRecord> qoLegionBossAwardRankTable(
    "config/legion/legionBossRankAward", [](Cells& c, qoLegionBossAwardRankRecord& r) { c >> r.id >> r.rankAward; });

// The limit must match exactly. Where several levels of a ladder allow the same number, the first
// in the table is taken; the caller has to expect nullptr when none does.
const qoLegionTechUpgradeRecord* LegionTechUpgradeTable::getTechLvByTrainIdx(int ladder, int limit) const {
    auto* found = std::find_if(begin(), end(), [=](auto& rung) { return rung.id == ladder && rung.limit == limit; });
    return found == end() ? nullptr : found;
}

// The first lookup turns the technology into its ladder, the second finds the level on it.
const qoLegionTechUpgradeRecord& techRung(ELegionTechType tech, int level) {
    return qoLegionTechUpgradeTable.at(qoLegionTechTable[tech].upgradeId, level);
}

// Whoever is neither leader nor adviser gets the member's awards.
const std::vector<Award>& qoLegionDailyAwardRecord::of(ELegionOffice office) const {
    return office == ELegionOffice::Leader ? dailyAward1 : office == ELegionOffice::Adviser ? dailyAward2 : dailyAward3;
}

// ---- Settings

const Value& legionSettings() { return keyed("config/legion/legionBase"); }

Value trainMode(int mode) { return legionSettings()["train"]["trainMode"].find("modeType", mode); }

int continuePrice(int continues) {
    Value rolling = legionSettings()["rolling"], prices = rolling["costDiamond"];
    int free = rolling["freeNum"].num();
    // Once the free ones are used up, the price list starts at its first entry, and its last entry
    // holds for all further ones. With 3 free and prices 10, 20, 50, continues 2 costs 0, 3 costs
    // 10, and 5 or 9 costs 50.
    return continues < free ? 0 : prices[std::min(continues - free, prices.size() - 1)].num();
}

std::vector<Award> rollingAward(int heads) {
    std::vector<Award> awards;
    // These awards are objects with named fields, not table cells, so they are put together by
    // hand in the order type, id, count.
    for (Value award : legionSettings()["rolling"]["levelAward"].find("headCount", heads)["award"])
        awards.push_back({award["awardType"].num(), award["awardId"].num(), award["awardCount"].num()});
    return awards;
}

// The day is counted from 1970-01-01, a Thursday, so day 4 is the first Monday. No time zone is
// applied here: the caller settles that when counting the day.
bool legionBossesRest(int day) { return std::chrono::weekday(std::chrono::sys_days(std::chrono::days(day))) == std::chrono::Monday; }

int countHeads(const Value& reels) {
    int heads = 0;
    // All five reels are read, whatever their order: 7, 3, 7, 1, 7 makes 3 heads.
    for (int i = 0; i < Reels; i++) heads += reels[i].num() == HeadSymbol;
    return heads;
}
