// The bosses that friends fight together: a row for each of their levels, in two forms, of which the second is the stronger.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <array>
#include <string>

struct FriendBossForm {
    int templateId = 0, index = 0;  // index: his place in his line-up
    double difficult = 0;
    std::vector<Award> victoryAward, discoveryAward, participationAward, killAward;
    int time = 0;  // seconds that he stays
    std::string desc;
};
struct qoFriendBossRecord {
    int level = 0;
    std::array<FriendBossForm, 2> bossInfo;
    const FriendBossForm& form(int degree) const { return bossInfo[degree == 2]; }
};
extern Table<qoFriendBossRecord> qoFriendBossTable;
