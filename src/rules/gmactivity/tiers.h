// What client and server both go by: above all the kinds of activities that are a ladder of tiers, each claimed once it is reached.
#pragma once
#include "rules/common/enums.h"
#include "rules/protocol/MSG_ID.h"
#include <string_view>

struct ETierState {
    enum { NotReached = 0, Waits = 1, Claimed = 2 };
};
constexpr int FullActiveness = 100;          // of a day, which the activity for it asks
constexpr int TurntableRankTime = 7 * 3600;  // before its end, when the ranks stand and nobody may turn

struct TierKind {
    std::string_view kind;
    const char *list, *need;  // the record's tiers; what each asks for, by which it is claimed too
    const char* total;        // the record's field that says how far the player is; "": none
    MSG_ID claim;
    int type = 0;  // its EGmActivityType, where a new one has a red point until it is seen
};

inline constexpr TierKind tierKinds[] = {
    {"FundWelfare", "WelfareList", "Count", "FundCount", MSG_ID::WS_ActivityGm_FundWelfare_Req},
    {"RechargeDaily", "DayList", "Day", "Count", MSG_ID::WS_ActivityGm_RechargeDaily_Req, EGmActivityType::RechargeDaily},
    {"RechargeDailySum", "RechargeList", "Diamond", "Count", MSG_ID::WS_ActivityGm_RechargeDailySum_Req, EGmActivityType::RechargeDailySum},
    {"RechargeDailySingle", "RechargeList", "Diamond", "", MSG_ID::WS_ActivityGm_RechargeDailySingle_Req,
     EGmActivityType::RechargeDailySingle},
    {"RechargeSingle", "RechargeList", "Diamond", "", MSG_ID::WS_ActivityGm_RechargeSingle_Req, EGmActivityType::RechargeSingle},
    {"RechargeSum", "RechargeList", "Diamond", "Count", MSG_ID::WS_ActivityGm_RechargeSum_Req, EGmActivityType::RechargeSum},
    {"ConsumSum", "ConsumList", "Diamond", "Count", MSG_ID::WS_ActivityGm_ConsumSum_Req, EGmActivityType::ConsumSum},
    {"ConsumDailySum", "ConsumList", "Diamond", "Count", MSG_ID::WS_ActivityGm_ConsumDailySum_Req, EGmActivityType::ConsumDailySum},
    {"LoginDailySum", "DayList", "Day", "Count", MSG_ID::WS_ActivityGm_LoginDailySum_Req},
    {"BarDrawGift", "DrawList", "Count", "TotalCount", MSG_ID::WS_ActivityGm_GetBarDrawGift_Req},
    {"CollectHeroGift", "CollectList", "Count", "TotalCount", MSG_ID::WS_ActivityGm_GetCollectHeroGift_Req},
};

inline const TierKind* tierKindOf(std::string_view kind) {
    for (auto& tiers : tierKinds)
        if (tiers.kind == kind) return &tiers;
    return nullptr;
}
