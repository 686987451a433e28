#include "qoFunctionUnlockTable.h"
#include "client/player/qoSelf.h"
#include "features/campaign/qoWarPathHandler.h"
#include "rules/common/Cells.h"
#include "rules/common/constants.h"

Table<qoFunctionUnlockRecord> qoFunctionUnlockTable("config/functionUnlock", [](Cells& c, qoFunctionUnlockRecord& r) {
    c >> r.id >> r.name >> r.requireForce >> r.requireLevel >> r.showTime >> r.icon >> r.functionDesc >> r.unlockDesc >> r.linkIcon >>
        r.linkUrl >> r.guideBookTime >> r.guideBookIcon >> r.AwardList;
    if (r.id == EFuncType::Friends) OPEN_FRIENDS_LEVEL = r.requireLevel;
    if (r.id == EFuncType::Legion) OPEN_LEGION_LEVEL = r.requireLevel;
});

const qoFunctionUnlockRecord* getCurNewFunction(bool afterLevelUp) {
    auto fight = kWarPathHandler->lastFight;
    for (auto& func : qoFunctionUnlockTable) {
        if (afterLevelUp && func.requireLevel > 0 && func.requireLevel == g_Self->getLevel()) return &func;
        ELevelType mode = func.id == EFuncType::NightmareLevel ? ELevelType::Elite : ELevelType::Normal;
        if (!func.requireForce || !g_Self->firstPassForce || fight.levelType != mode) continue;
        if (fight.levelId == kWarPathHandler->getLastLevelId(func.requireForce) &&
            kWarPathHandler->isBossLevelPass(mode, func.requireForce))
            return &func;
    }
    return nullptr;
}
