// What fights against players are called.
#pragma once
#include "rules/battle/enums.h"
#include <string>

// Names only the types listed here; for others the text is empty, so a caller must be ready for a
// fight without a name.
inline std::string nameOf(CombatType type) {
    switch (type) {
    case COMBAT_TYPE_OCCUPY_PLAYER: return "资源争夺";
    case COMBAT_TYPE_ARENA: return "竞技场";
    case COMBAT_TYPE_ARENARECORD: return "竞技场回放";
    case COMBAT_TYPE_FRIEND: return "好友切磋";
    case COMBAT_TYPE_RANDROB: return "马车资源争夺";
    default: return "";
    }
}
