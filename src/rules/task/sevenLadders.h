// The eight ladders of the seven days, as client and server name them.
#pragma once
#include "rules/common/enums.h"
#include "rules/protocol/MSG_ID.h"

struct SevenLadder {  // its block of ActivityOs, and the field that tells its steps apart
    const char *block, *key;
    MSG_ID claim;
};

inline constexpr SevenLadder sevenLadders[] = {
    // by ESevenType
    {"LoginAward", "Day", MSG_ID::WS_ActivityOs_LoginAward_Req},  {"RechargeAward", "Diamond", MSG_ID::WS_ActivityOs_RechargeAward_Req},
    {"HalfPacks", "Day", MSG_ID::WS_ActivityOs_HalfPacks_Req},    {"FVAward", "FV", MSG_ID::WS_ActivityOs_FVAward_Req},
    {"ArenaAward", "Rank", MSG_ID::WS_ActivityOs_ArenaAward_Req}, {"LevelAward", "Level", MSG_ID::WS_ActivityOs_LevelAward_Req},
    {"PataAward", "Level", MSG_ID::WS_ActivityOs_PataAward_Req},  {"StarAward", "Star", MSG_ID::WS_ActivityOs_StarAward_Req},
};
constexpr const SevenLadder& sevenLadder(ESevenType type) { return sevenLadders[type - 1]; }
