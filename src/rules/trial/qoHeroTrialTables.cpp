/*
 * Fills the three hero trial tables through readers that take the cells in column order, and lists
 * the awards of the trials' degrees as ways to get those items.
 */
#include "qoHeroTrialTables.h"
#include "rules/bag/ItemSource.h"
#include "rules/common/Cells.h"
#include "rules/common/constants.h"

Table<qoHeroTrialBaseRecord> qoHeroTrialBaseTable("config/trial/heroTrialBase", [](Cells& c, qoHeroTrialBaseRecord& r) {
    c >> r.trialId >> r.name >> r.desc >> r.openWeekTime >> r.openTimesEveryDay >> r.fightType >> r.roundCount;
});

Table<qoHeroTrialBossRecord> qoHeroTrialBossTable("config/trial/heroTrialBoss", [](Cells& c, qoHeroTrialBossRecord& r) {
    c >> r.formatId;
    for (int slot = 0; slot < MAX_FIGHT_CELL; slot++) {
        qoHeroTrialBossRecord::Monster monster;
        c >> monster.monsterId >> monster.position >> monster.isBoss >> monster.level >> monster.difficulty;
        // An empty slot's five cells are read all the same, so that the next monster starts at its
        // own column. The list closes up over such gaps, so position, not the index, tells where a
        // monster stands.
        if (monster.monsterId) r.monsterList.push_back(monster);
    }
});

LevelTable<qoHeroTrialDegreeRecord> qoHeroTrialDegreeTable("config/trial/heroTrialDegree", [](Cells& c, qoHeroTrialDegreeRecord& r) {
    c >> r.trialId >> r.difficultyId >> r.desc >> r.openLevel >> r.awardList >> r.waves;
});

static ItemSource source([](ItemWays& ways) {
    for (auto& row : qoHeroTrialDegreeTable)
        for (auto& award : row.awardList)
            if (award.id > 0) ways.add(EItemGetWayType::GetWay_Trial, award.id, award.type, row.trialId);
});
