// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/enums.h"
#include "rules/common/records.h"

void showShopWnd(EShopTab tab = {});  // without one: the tab that was open last
void showShopWorldWnd();
void showShopBuyConfirm(const Value& goods, EShopType shop);
// Of what others sell: the price is that of all, and the window goes when they are no longer on offer. Whoever sells by the lot counts 份.
void showBuyConfirm(const Award& goods, int count, const Award& price, Function<void()> buy, Function<bool()> isOnOffer,
                    const char* unit = nullptr);
void hideBuyConfirm();
void showShopBuyTool(int tool);  // of the maze
void showShopAutoSell();         // if the bag holds what is good for nothing else
void showShopKingWnd(const Value& shop);
void showGoldenTouch(EExchangeType type, int times = 1);
struct ExchangeCount {
    int used = 0, most = 0;
};
ExchangeCount exchangesToday(EExchangeType type);  // for diamonds; the most is that of the VIP level
void showVipBuyWnd();
void showVipTequan();  // what the levels grant, at the one that was looked at last
void showVipTequanOf(int level);
void showVipServerWnd();
void showFirstRechargeWnd();
void showSmallGiftWnd();
void showDbCardGiftWnd();
