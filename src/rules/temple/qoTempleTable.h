// The hero temple: three rooms, one for each kind of hero, that surplus fragments of the best heroes make rise.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/records.h"
#include <string>

int heroFragExp();  // the experience that a fragment gives
int templeCost();   // and the soul jade that it takes

struct TempleAttr {
    int type = 0, value = 0;
};
struct qoTempleRecord {
    int lvl = 0, exp = 0, requireLvl = 0;  // exp and the player's level to rise from here
    std::vector<TempleAttr> growth[3];     // by room: of the level as a whole
    int skillId[3] = {};                   // buffs; 0: none yet
    std::string backSprite[3];
};
struct TempleTable : Table<qoTempleRecord> {
    using Table::Table;
    int maxLevel() const { return int(end() - begin()) - 1; }  // from 0

    struct Progress {
        int level = 0;
        double exp = 0;
    };
    Progress rise(Progress held, int playerLevel) const;  // as far as the experience and the player's level allow
};
extern TempleTable qoTempleTable;
