/*
 * Loads the features that open as the player grows, and passes two of their levels on to global
 * settings.
 */
#include "qoFunctionUnlockTable.h"
#include "rules/common/Cells.h"
#include "rules/common/constants.h"

Table<qoFunctionUnlockRecord> qoFunctionUnlockTable("config/functionUnlock", [](Cells& c, qoFunctionUnlockRecord& r) {
    c >> r.id >> r.name >> r.requireForce >> r.requireLevel >> r.showTime >> r.icon >> r.functionDesc >> r.unlockDesc >> r.linkIcon >>
        r.linkUrl >> r.guideBookTime >> r.guideBookIcon >> r.AwardList;
    // Set while the rows are read, so the file's levels hold only from then on.
    if (r.id == EFuncType::Friends) OPEN_FRIENDS_LEVEL = r.requireLevel;
    if (r.id == EFuncType::Legion) OPEN_LEGION_LEVEL = r.requireLevel;
});
