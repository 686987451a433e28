// The player's legion. So far it only answers what other features ask.
#pragma once
#include "core/enums.h"
#include "engine/Value.h"
#include "player/Handler.h"

struct qoLegionHandler {
    bool hasNotify = false;                                             // something waits for him there
    int getUnlockLevel(ELegionTechType) const { return 0; }             // the level of the legion that opens a technology
    int getBossTemplate(int) const { return 0; }                        // the hero that a boss is
    Value legionMemberDetail;                                           // none until asked for; its MemberList
    Value legionDetail;                                                 // none until asked for; its LegionBaseInfo
};
inline Handler<qoLegionHandler> kLegionHandler;
