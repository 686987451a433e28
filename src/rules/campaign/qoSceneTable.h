// The fields on which battles are fought: a ground, and what moves before and behind those who fight.
#pragma once
#include "rules/common/Table.h"
#include <string>
#include <vector>

struct qoSceneRecord {
    struct Layer {  // a skeleton, or a picture when the path ends like one
        std::string path;
        bool front = false;
        double x = 0, y = 0, scale = 1;
    };
    int id = 0;
    std::string bg;
    std::vector<Layer> layers;
    double bgY = 0;  // its middle, where that isn't the screen's
};
extern Table<qoSceneRecord> qoSceneTable;
