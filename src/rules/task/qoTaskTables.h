// Tasks: those of each day with the boxes for their activeness, the chains of main tasks, and those of the guide book.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

struct qoDailyTaskRecord {
    int type = 0, requireLevel = 0, maxComplete = 0, active = 0;
    std::vector<Award> award0, award1, award2;         // before level 15, before the highest level, at it
    std::string description, linkName, icon, linkUrl;  // linkName: its title
};
extern Table<qoDailyTaskRecord> qoDailyTaskTable;

struct qoActivenessRewardRecord {
    int id = 0;
    std::string icon;
    int requireActive = 0;
    std::string rewardTypeDesc;
    std::vector<Award> rewardItem;
};
extern Table<qoActivenessRewardRecord> qoActivenessRewardTable;

struct qoMainTaskRecord {
    int id = 0, preId = 0, type = 0;  // an EMainTaskType, which says what the parameters mean
    int param1 = 0, param2 = 0, param3 = 0;
    std::vector<Award> award;
    std::string linkUrl;
};
struct MainTaskTable : Table<qoMainTaskRecord> {
    using Table::Table;
    struct Words {
        std::string title, description;
    };
    Words getTitleAndDesc(int id) const;
};
extern MainTaskTable qoMainTaskTable;

struct qoFunctionTaskRecord {  // at(an EFuncType, 1 to 3)
    int id = 0, indexId = 0;
    std::string taskDesc;
    int maxCount = 0;
};
extern LevelTable<qoFunctionTaskRecord> qoFunctionTaskTable;
