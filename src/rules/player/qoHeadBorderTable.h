// The frames that players wear around their heads, in the order in which they are offered (the file's).
//
//   auto border = qoHeadBorderTable.getHeadBorderPath(base["HeadBorderId"].num());
//   ui.image("spriteBorder")->show(border.image);
#pragma once
#include "base/Color.h"
#include "rules/common/Table.h"
#include <string>

struct qoHeadBorderRecord {
    int borderId = 0;
    std::string name;
    int sortId = 0, quality = 0, active = 0;
    std::string desc;
};

struct HeadBorderTable : Table<qoHeadBorderRecord> {
    using Table::Table;
    struct Look {
        std::string image, name;
        Color color;       // of the name
        std::string desc;  // what unlocks it
        int active = 0;    // 1: by the player, once he may; 0: by itself
    };
    Look getHeadBorderPath(int border) const;  // the common one, which everybody has, for 0 and unknown ones
};
extern HeadBorderTable qoHeadBorderTable;
