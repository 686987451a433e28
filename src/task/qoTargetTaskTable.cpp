/*
 * Reads the target tasks, whose cells must stand in this order.
 */
#include "qoTargetTaskTable.h"
#include "core/Cells.h"

Table<qoTargetTaskRecord> qoTargetTaskTable("config/targetTask", [](Cells& c, qoTargetTaskRecord& r) {
    c >> r.id >> r.type >> r.param1 >> r.param2 >> r.param3 >> r.award >> r.linkUrl;
});
