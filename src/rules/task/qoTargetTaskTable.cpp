#include "qoTargetTaskTable.h"
#include "rules/common/Cells.h"

Table<qoTargetTaskRecord> qoTargetTaskTable("config/targetTask", [](Cells& c, qoTargetTaskRecord& r) {
    c >> r.id >> r.type >> r.param1 >> r.param2 >> r.param3 >> r.award >> r.linkUrl;
});
