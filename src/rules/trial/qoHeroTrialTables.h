// The hero trials: the five kinds, what each asks and gives at its six difficulties, and who waits there.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

struct qoHeroTrialBaseRecord {
    int trialId = 0;
    std::string name, desc;
    std::vector<int> openWeekTime;  // 1 is Monday
    int openTimesEveryDay = 0, fightType = 0, roundCount = 0;
};
extern Table<qoHeroTrialBaseRecord> qoHeroTrialBaseTable;

struct qoHeroTrialBossRecord {  // a wave
    struct Monster {
        int monsterId = 0, position = 0;
        bool isBoss = false;
        int level = 0;
        double difficulty = 0;
    };
    int formatId = 0;
    std::vector<Monster> monsterList;
};
extern Table<qoHeroTrialBossRecord> qoHeroTrialBossTable;

struct qoHeroTrialDegreeRecord {
    int trialId = 0, difficultyId = 0;
    std::string desc;
    int openLevel = 0;
    std::vector<Award> awardList;
    std::vector<int> waves;
    int formatId() const { return waves.empty() ? 0 : waves.back(); }  // the one that is shown before the fight
};
extern LevelTable<qoHeroTrialDegreeRecord> qoHeroTrialDegreeTable;
