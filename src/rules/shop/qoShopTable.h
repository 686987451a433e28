// All goods that shops may offer. The server stocks its shelves from it; the client only learns where a thing can be bought.
#pragma once
#include "base/Value.h"
#include "rules/common/Table.h"

struct qoShopRecord {
    int index = 0, shoptype = 0, awardType = 0, templateId = 0, count = 0;
    int comeOutLevel = 0, clearLevel = 0, viplvl = 0;  // to whom it is offered
    int moneyType = 0, price = 0;
    bool isSale = false;  // offered at all
    int grid = 0, weight = 0;
};
extern Table<qoShopRecord> qoShopTable;

Value shopSettings(int shop);  // dailyRefreshTime, refreshMaxCount, refreshMoney
// around a moment, as times of the server
struct Renewals {
    double last = 0, next = 0;
};
Renewals shopRenewals(int shop, double now, int zone);
constexpr int MerchantGone = 3771;                // the error of the one on the world map
bool canBuyFlip(const Value& shopKingInfo);       // of the emperor's cards: while more lie face down than he may turn
int priceAfter(int bought, const Value& ladder);  // the last step holds for all that follow
