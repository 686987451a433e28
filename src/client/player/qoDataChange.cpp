#include "qoDataChange.h"
#include "Roster.h"
#include "client/online/qoWsMsgHandler.h"
#include "qoRedPointHandler.h"
#include "qoSelf.h"
#include "qoWealthHandler.h"
#include "rules/player/currencies.h"
#include <algorithm>

void qoDataChange::update(const Value& ack) {
    Value wealth = ack["RetData"]["Wealth"], changes = ack["RetData"]["DataChange"];
    showGains(wealth, changes);  // first, while the snapshot still holds what was there before
    kWealthHandler->updateWealth(wealth);
    if (!changes.isRecord()) return;
    Roster::update(changes);
    kRedPointHandler->refreshHero();
    kRedPointHandler->refreshShop();
}

// ---- Gains

static bool showsItsOwn(MSG_ID answer, const Value& wealth) {
    switch (answer) {
    case MSG_ID::WS_Common_DiamondExchange_Ack: {
        auto rose = [&](const char* field) { return wealth[field].num() > g_GameData["Wealth"][field].num(); };
        return !rose("BarMoney") && !rose("WishTicket") && !rose("VoteTicket");
    }
    case MSG_ID::WS_Hero_WearEquip_Ack:
    case MSG_ID::WS_Hero_SwapEquip_Ack:
    case MSG_ID::WS_GameLevel_FightResult_Ack:
    case MSG_ID::WS_Bar_Draw_Ack:
    case MSG_ID::WS_GameLevel_SaoDang_Ack:
    case MSG_ID::WS_Trial_FightResult_Ack:
    case MSG_ID::WS_Pata_StartSaoDang_Ack:
    case MSG_ID::WS_Pata_FightResult_Ack:
    case MSG_ID::WS_Treasure_Start_Ack:
    case MSG_ID::WS_Treasure_TenStart_Ack:
    case MSG_ID::WS_Treasure_FastStart_Ack:
    case MSG_ID::WS_Trial_SaoDang_Ack:
    case MSG_ID::WS_FriendsBoss_FightResult_Ack:
    case MSG_ID::WS_WorldRes_FightResult_Ack:
    case MSG_ID::WS_WorldBoss_FightResult_Ack:
    case MSG_ID::WS_Bag_OpenBox_Ack:
    case MSG_ID::WS_Bag_SelectableBoxOpen_Ack:
    case MSG_ID::WS_ActivityGm_RobTreasure_Ack:
    case MSG_ID::WS_ShopKing_GetAward_Ack:
    case MSG_ID::WS_Maze_Sweep_Ack:
    case MSG_ID::WS_Maze_RandDouble_Ack:
    case MSG_ID::WS_ActivityGm_LimitTimeHero_Ack:
    case MSG_ID::WS_Arena_SaoDang_Ack:
    case MSG_ID::WS_ActivityGm_CrossTurntable_Ack: return true;
    default: return false;
    }
}

static void add(std::vector<Award>& gains, const Award& gain) {
    if (gain.count <= 0) return;
    for (auto& known : gains)
        if (known.type == gain.type && known.id == gain.id && known.quality == gain.quality) {
            known.count += gain.count;
            return;
        }
    gains.push_back(gain);
}

void qoDataChange::showGains(const Value& wealth, const Value& changes) {
    if (showsItsOwn(g_WsMsgHandler->lastRecvMsgId, wealth)) return;
    std::vector<Award> gains;
    if (wealth.isRecord())
        for (auto& [type, field] : currencies()) {
            int gain = std::max(wealth[field].num(), 0) - std::max(g_GameData["Wealth"][field].num(), 0);
            if (type != ECommonAwardType::Tili || gain > 1) add(gains, {type, -1, gain});  // a single point grows by itself
        }
    auto addUpdated = [&](const char* kind, const char* list, int type) {
        for (Value entry : changes[kind]["Update"])
            add(gains, {type, entry["TemplateId"].num(),
                        entry["Count"].num() - g_GameData[list].find("TemplateId", entry["TemplateId"])["Count"].num()});
    };
    auto addNew = [&](const char* kind, int type) {
        for (Value entry : changes[kind]["New"])
            add(gains, {type, entry["TemplateId"].num(), entry["Count"].num(), std::max(entry["Quality"].num(), 1)});
    };
    addUpdated("BagItem", "BagItemList", ECommonAwardType::Item);
    addUpdated("HeroFrag", "HeroFragList", ECommonAwardType::HeroFrag);
    addUpdated("EquipFrag", "EquipFragList", ECommonAwardType::EquipFrag);
    addNew("BagItem", ECommonAwardType::Item);
    addNew("BagEquip", ECommonAwardType::Item);
    addNew("HeroFrag", ECommonAwardType::HeroFrag);
    addNew("EquipFrag", ECommonAwardType::EquipFrag);
    if (gains.empty()) return;
    awardList = gains;
    presentGains(gains);
}
