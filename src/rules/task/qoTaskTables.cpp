#include "qoTaskTables.h"
#include "rules/campaign/qoForceTables.h"
#include "rules/common/Cells.h"
#include <fmt/core.h>

Table<qoDailyTaskRecord> qoDailyTaskTable("config/dailyTask", [](Cells& c, qoDailyTaskRecord& r) {
    c >> r.type >> r.requireLevel >> r.maxComplete >> r.active >> r.award0 >> r.award1 >> r.award2 >> r.description >> r.linkName >>
        r.icon >> r.linkUrl;
});

Table<qoActivenessRewardRecord> qoActivenessRewardTable("config/activenessReward", [](Cells& c, qoActivenessRewardRecord& r) {
    c >> r.id >> r.icon >> r.requireActive >> r.rewardTypeDesc >> r.rewardItem;
});

MainTaskTable qoMainTaskTable("config/mainTask", [](Cells& c, qoMainTaskRecord& r) {
    c >> r.id >> r.preId >> r.type >> r.param1 >> r.param2 >> r.param3 >> r.award >> r.linkUrl;
});

LevelTable<qoFunctionTaskRecord> qoFunctionTaskTable("config/functionTask", [](Cells& c, qoFunctionTaskRecord& r) {
    c >> r.id >> r.indexId >> r.taskDesc >> r.maxCount;
});

MainTaskTable::Words MainTaskTable::getTitleAndDesc(int id) const {
    auto& task = (*this)[id];
    auto& chapter = qoForceTable.getRecordName(task.param1);
    switch (task.type) {
    case EMainTaskType::BuildingUpgrade: return {"民以食为天", fmt::format("请提升农田等级到{}级。", task.param2)};
    case EMainTaskType::GameLevelNormal: return {"普通关卡", fmt::format("完成{}第{}关讨伐。", chapter, task.param2 % 100)};
    case EMainTaskType::GameLevelElite: return {"精英挑战", fmt::format("完成{}第{}场精英挑战。", chapter, task.param2 % 100 / 3)};
    case EMainTaskType::RoleLevel: return {"升级狂人", fmt::format("玩家升到{}级。", task.param1)};
    case EMainTaskType::FightValue: return {"高战牛人", fmt::format("队伍战斗力达到{}。", task.param1)};
    default: return {};
    }
}
