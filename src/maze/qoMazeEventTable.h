// What can lie in a maze. So far only the tools that players use there.
#pragma once
#include "core/Table.h"
#include <string>

struct qoMazeEventRecord {
    int eventId = 0, toolType = 0;                   // an EMazeToolType
    std::string name, desc;
    int range = 0, price = 0, weight = 0;            // steps or cells that it reaches; diamonds
    std::string earthIcon, itemIcon;
    int talkId = 0;
};
extern Table<qoMazeEventRecord> qoMazeEventTable;
