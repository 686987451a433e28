// The pools from which the tavern draws. The server draws by these weights, and the sheet of rates shows the same ones.
#pragma once
#include "rules/common/Table.h"
#include "rules/common/enums.h"

struct qoHeroRecord;

struct EBarAwardPoolType : Enum {
    using Enum::Enum;
    enum {
        NormalFirst = 1,
        NormalFirstPaid = 2,
        NormalTen = 3,
        Normal = 4,  // "Ten": the one draw in ten that is sure to be a hero
        HighFirst = 5,
        HighFirstPaid = 6,
        HighTen = 7,
        High = 8,
    };
};

struct qoBarRewardRecord {
    int poolType = 0, awardType = 0, templateId = 0, count = 0, weight = 0, viplimit = 0;
    bool bPreview = false;
};

struct BarRewardTable : ListTable<qoBarRewardRecord> {
    using ListTable::ListTable;
    std::vector<const qoBarRewardRecord*> getPool(EBarAwardPoolType pool, int vipLevel) const;
    std::vector<const qoHeroRecord*> getHeroPreViewByCountry(ECountryType country) const;  // the rarest first
};
extern BarRewardTable qoBarRewardTable;
