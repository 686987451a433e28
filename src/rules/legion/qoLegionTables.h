// The legion's numbers: its settings, its technologies and their levels, and what its bosses, gifts and envelopes hold.
//
//   if (level < qoLegionTechTable.getUnlocak(ELegionTechType::Training)) ...
//   int slots = techRung(ELegionTechType::Training, techLevel).limit;
#pragma once
#include "base/Value.h"
#include "rules/common/Table.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"
#include <string>

const Value& legionSettings();
Value trainMode(int mode);         // needHour, needMoney, needMoneyType, point; none for a mode that isn't there
int continuePrice(int continues);  // of the lucky cat, after so many today: diamonds, 0 while it is free
std::vector<Award> rollingAward(int heads);
constexpr int MostAdvisers = 2;
constexpr int Reels = 5, HeadSymbol = 7;  // a reel shows one of seven symbols, of which the last wins
int countHeads(const Value& reels);

// ---- Technologies

struct qoLegionTechRecord {
    int id = 0;  // ELegionTechType
    std::string name;
    int unlock = 0, upgradeId = 0;  // the legion's level that opens it; its ladder, 0 without levels
    std::string title;
};
struct LegionTechTable : Table<qoLegionTechRecord> {
    using Table::Table;
    int getUnlocak(ELegionTechType tech) const { return (*this)[tech].unlock; }
};
extern LegionTechTable qoLegionTechTable;

struct qoLegionTechUpgradeRecord {
    int id = 0, lv = 0, exp = 0, limit = 0;  // exp fills this level; limit is what the technology allows at it
    std::string desc;
};
struct LegionTechUpgradeTable : LevelTable<qoLegionTechUpgradeRecord> {
    using LevelTable::LevelTable;
    const qoLegionTechUpgradeRecord* getTechLvByTrainIdx(int ladder, int limit) const;  // the first level that allows so many
};
extern LegionTechUpgradeTable qoLegionTechUpgradeTable;
const qoLegionTechUpgradeRecord& techRung(ELegionTechType tech, int level);  // an empty one beyond its ladder

// ---- Gifts

struct qoLegionDailyAwardRecord {
    int level = 0;
    std::vector<Award> dailyAward1, dailyAward2, dailyAward3;  // of the leader, an adviser, a member
    const std::vector<Award>& of(ELegionOffice office) const;
};
extern Table<qoLegionDailyAwardRecord> qoLegionDailyAwardTable;

struct qoLegionBlessRecord {  // expire: hours that it adds
    int level = 0;
    double addition = 0;
    int cost = 0, expire = 0, vipLvl = 0;
};
extern Table<qoLegionBlessRecord> qoLegionBlessTable;

struct qoLegionHongbaoRecord {
    int type = 0;  // ELegionHongbaoType
    std::string name;
    int diamond = 0;
    std::vector<Award> awardList, hongbao;  // for the sender; in the envelope
    int num = 0, min = 0, needVip = 0;      // its shares, and the smallest of them
    Award content() const { return hongbao.empty() ? Award() : hongbao[0]; }
};
extern Table<qoLegionHongbaoRecord> qoLegionHongbaoTable;

// ---- Bosses

bool legionBossesRest(int day);         // on Mondays nobody fights them,
constexpr int LegionBossesRest = 3733;  // and this is how a fight is refused

struct qoLegionBossRecord {
    int id = 0, teampId = 0, level = 0, formationIndex = 0;  // teampId: the hero that he is
    double difficult = 0;
    bool isboss = false;
    std::vector<Award> combatAward, passAward;
};
extern Table<qoLegionBossRecord> qoLegionBossTable;

struct qoLegionBossAwardRankRecord {  // id: the place by damage
    int id = 0;
    std::vector<Award> rankAward;
};
extern Table<qoLegionBossAwardRankRecord> qoLegionBossAwardRankTable;
