#include "qoOfficeTable.h"
#include "rules/common/Cells.h"
#include "rules/common/colors.h"
#include <algorithm>

OfficeTable qoOfficeTable("config/office", [](Cells& c, qoOfficeRecord& r) {
    c >> r.officeId >> r.name >> r.quality >> r.dailyAward >> r.bestAward >> r.award >> r.initDanGrading >> r.lvlRevise >> r.desc >>
        r.conditionDesc;
});

OfficeTable::Name OfficeTable::getNameAndColor(int office) const {
    auto* record = find(office);
    return record ? Name{record->name, qoColor::getItemColor(record->quality)} : Name{"无", FONT_COLOR_WHITE};
}

int OfficeTable::getMaxLevel() const {
    int highest = 0;
    for (auto& record : *this) highest = std::max(highest, record.officeId);
    return highest;
}
