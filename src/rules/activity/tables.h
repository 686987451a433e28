// The tables of the regular activities. That of the wish turntable is keyed: config/actWishTurntable.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <array>
#include <string>

struct qoActLoginVipRecord {
    int day = 0;
    std::vector<Award> AwardList;
};
struct ActLoginVipTable : Table<qoActLoginVipRecord> {
    using Table::Table;
    int getDiamondByDay(int day) const;
};
extern ActLoginVipTable qoActLoginVipTable;

struct qoActCrazyUpgradeRecord {
    int level = 0;
    std::vector<Award> AwardList;
    bool rank100 = false;  // the first hundred who claim it get twice as much
};
extern Table<qoActCrazyUpgradeRecord> qoActCrazyUpgradeTable;

struct qoActCrazyAnswerLibsRecord {
    int index = 0, libId = 0;
    std::string content;
    std::array<std::string, 4> answersItem;
    int answerIndex = 0;  // the right one, from 1
};
extern Table<qoActCrazyAnswerLibsRecord> qoActCrazyAnswerLibsTable;
constexpr int QUIZ_LENGTH = 10;  // questions a day

constexpr int VIP_GIFT_ACTIVENESS = 100;  // of the day's tasks, for the VIP login gift
