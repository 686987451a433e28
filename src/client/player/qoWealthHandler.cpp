/*
 * Replaces the Wealth record in the player's snapshot and reads single currencies from it by the
 * field that wealthFieldOf names.
 */
#include "qoWealthHandler.h"
#include "client/core/events.h"
#include "client/online/msg_Sync.h"
#include "qoSelf.h"
#include "rules/player/currencies.h"

Handler<qoWealthHandler> kWealthHandler;

void qoWealthHandler::updateWealth(const Value& wealth) {
    // Anything but a record leaves the old amounts standing and sends no event.
    if (!wealth.isRecord()) return;
    g_GameData.set("Wealth", wealth);
    sendEvent(Event_Update_Wealth);
}

int qoWealthHandler::getWealthMoneyByType(ECommonAwardType type) const {
    const char* field = wealthFieldOf(type);
    return field ? g_GameData["Wealth"][field].num() : 0;
}

bool qoWealthHandler::hasEnoughMoney(ECommonAwardType type, int amount) const {
    // The field is tested as well, because the 0 returned for a type without one would otherwise
    // satisfy an amount of 0.
    return wealthFieldOf(type) && amount <= getWealthMoneyByType(type);
}

void qoWealthHandler::onFrameUpdate(double) {
    int tili = g_GameData["Wealth"]["Tili"].num(), limit = g_GameData["CapacityInfo"]["Tili"].num();
    if (tili < limit && lastTili > limit) WS_Common_HeartBeat_Req();  // it grows again: ask when
    lastTili = tili;
}
