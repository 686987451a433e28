// Orders of a recharge, and the gifts that come with it. The shop buys by qoChannelUtil_Pay::onPay, other features by buyOffer.
#pragma once
#include "rules/shop/qoVipTable.h"
#include <string_view>

void buyOffer(int goods);                                          // and tells the channel's ad tracking of the tap
void WS_Vip_CreateOrder_Req(int goods, std::string_view extra);    // extra: the receipt of a purchase in the app store
void WS_Vip_QOCreateOrder_Req(int goods, std::string_view extra);  // on the own channel of payment

void tellRecharge();  // "充值成功", and what it brought if that came with a new line

void WS_Vip_VipGiftBuy_Req(int vipLevel);
void WS_Vip_DailyLimitAward_Req(int goods);
void WS_Vip_FirstCardAward_Req(FirstCard card);
void WS_ActivityAct_FirstRecharge_Req();
