// What heroes can wear, and the series that add to their powers when collected.
#pragma once
#include "rules/common/Table.h"
#include <string>

struct qoFashionRecord {
    int fashionId = 0, heroTid = 0, avatarId = 0, itemTid = 0, quality = 0;
    double attrRate = 0;  // to attack, defence and health, while owned
    std::string description;
    int turnNum = 0;  // fragments of its hero for one that is owned already
};
extern Table<qoFashionRecord> qoFashionTable;

struct qoHeroFationHallRecord {
    int id = 0;
    std::string name;
    std::vector<int> fationList, heroList;
    double add2 = 0, add3 = 0, add4 = 0;  // for as many fashions of the series
    std::string linkIcon;
    double bonusFor(int owned) const { return owned == 2 ? add2 : owned == 3 ? add3 : owned == 4 ? add4 : 0; }
};
extern Table<qoHeroFationHallRecord> qoHeroFationHallTable;
