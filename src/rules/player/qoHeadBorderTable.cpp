/*
 * Loads the head frames and builds what is needed to show one: picture, name, colour and text.
 */
#include "qoHeadBorderTable.h"
#include "rules/common/Cells.h"
#include "rules/common/colors.h"

HeadBorderTable qoHeadBorderTable(
    "config/headBorder", [](Cells& c, qoHeadBorderRecord& r) { c >> r.borderId >> r.name >> r.sortId >> r.quality >> r.active >> r.desc; },
    &qoHeadBorderRecord::sortId);

HeadBorderTable::Look HeadBorderTable::getHeadBorderPath(int border) const {
    auto* row = find(border);
    // Frames without a row share picture 0 and have active 0; for the others the id names the
    // picture.
    if (!row) return {"image/icon/headborder/0.png", "默认头像框", FONT_COLOR_WHITE, "系统给定的默认头像框", 0};
    return {"image/icon/headborder/" + std::to_string(border) + ".png", row->name, qoColor::getItemColor(row->quality), row->desc,
            row->active};
}
