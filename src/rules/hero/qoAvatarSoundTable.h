// What heroes sound like: for each family of looks and each motion a cry or a blow, and what every hit of it sounds like.
//
//   auto [path, delay] = qoAvatarSoundTable.getSound(1002, "phyattack");
#pragma once
#include "rules/common/Table.h"
#include <string>
#include <string_view>
#include <vector>

struct qoSoundRecord {
    int avatarId = 0;
    std::string sequenceName, sound1, sound2;
    double sound1Frame = 0, sound2Frame = 0;  // seconds
    std::string attackSound;
    int skillIndex = -1;  // 0 for "phyattack", 1 to 4 for "skill1" to "skill4"
};

struct AvatarSoundTable : ListTable<qoSoundRecord> {  // in any order; of two rows for one motion the later holds
    using ListTable::ListTable;
    std::vector<const qoSoundRecord*> getSoundList(int avatar) const;
    const qoSoundRecord* getAttackSoundRecord(int avatar, int skillIndex) const;           // none, and a warning
    std::pair<std::string, double> getSound(int avatar, std::string_view sequence) const;  // and the seconds until it starts
};
extern AvatarSoundTable qoAvatarSoundTable;
