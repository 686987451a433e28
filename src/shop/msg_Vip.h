// Orders of a recharge. Who wants to buy calls qoChannelUtil_Pay::onPay.
#pragma once
#include <string_view>

void WS_Vip_CreateOrder_Req(int goods, std::string_view extra);      // extra: the receipt of a purchase in the app store
