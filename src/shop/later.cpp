// Windows that aren't built yet: whoever builds one deletes its line.
#include "shop.h"
#include "ui/bubble.h"

// Each function answers with the same notice and ignores its arguments, so callers can already be
// written against the real signatures. A second definition elsewhere would clash with the one here
// when the program is linked.
void showShopWnd(EShopTab) { notOpenYet(); }
void showShopWorldWnd() { notOpenYet(); }
void showShopBuyConfirm(const Value&, EShopType) { notOpenYet(); }
void showShopBuyTool(int) { notOpenYet(); }
void showShopAutoSell(const Value&) { notOpenYet(); }
void showShopKingWnd(const Value&) { notOpenYet(); }
void showGoldenTouch(EExchangeType, int) { notOpenYet(); }
void showVipBuyWnd() { notOpenYet(); }
void showVipTequan() { notOpenYet(); }
void showVipServerWnd() { notOpenYet(); }
void showFirstRechargeWnd() { notOpenYet(); }
void showSmallGiftWnd() { notOpenYet(); }
void showDbCardGiftWnd() { notOpenYet(); }
