#include "qoWealthHandler.h"
#include "client/core/events.h"
#include "client/online/msg_Sync.h"
#include "qoSelf.h"

Handler<qoWealthHandler> kWealthHandler;

std::span<const Currency> currencies() {
    static constexpr Currency all[] = {
        {ECommonAwardType::Gold, "Gold"},
        {ECommonAwardType::Diamond, "Diamond"},
        {ECommonAwardType::Food, "Food"},
        {ECommonAwardType::Tili, "Tili"},
        {ECommonAwardType::BarCard, "BarCard"},
        {ECommonAwardType::BarMoney, "BarMoney"},
        {ECommonAwardType::Soul, "Soul"},
        {ECommonAwardType::EquipSoul, "EquipSoul"},
        {ECommonAwardType::Arena, "Arena"},
        {ECommonAwardType::Bgz, "Bgz"},
        {ECommonAwardType::Legion, "Legion"},
        {ECommonAwardType::Horn, "Horn"},
        {ECommonAwardType::DollsMoney, "DollsMoney"},
        {ECommonAwardType::Buckle, "Buckle"},
        {ECommonAwardType::VoteTicket, "VoteTicket"},
        {ECommonAwardType::MazeMoney, "MazeMoney"},
        {ECommonAwardType::PurpleDiamond, "PurpleDiamond"},
        {ECommonAwardType::WishTicket, "WishTicket"},
    };
    return all;
}

static const char* fieldOf(int type) {
    for (auto& currency : currencies())
        if (currency.type == type) return currency.field;
    return nullptr;
}

void qoWealthHandler::updateWealth(const Value& wealth) {
    if (!wealth.isRecord()) return;
    g_GameData.set("Wealth", wealth);
    sendEvent(Event_Update_Wealth);
}

int qoWealthHandler::getWealthMoneyByType(ECommonAwardType type) const {
    const char* field = fieldOf(type);
    return field ? g_GameData["Wealth"][field].num() : 0;
}

bool qoWealthHandler::hasEnoughMoney(ECommonAwardType type, int amount) const {
    return fieldOf(type) && amount <= getWealthMoneyByType(type);
}

void qoWealthHandler::onFrameUpdate(double) {
    int tili = g_GameData["Wealth"]["Tili"].num(), limit = g_GameData["CapacityInfo"]["Tili"].num();
    if (tili < limit && lastTili > limit) WS_Common_HeartBeat_Req();  // it grows again: ask when
    lastTili = tili;
}
