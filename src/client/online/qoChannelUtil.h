// What depends on the distribution channel: how one logs in, how one pays, and who wants to be told of what. On the own account
// system the account windows and the account server do all of it.
#pragma once
#include "base/Value.h"
#include "client/core/Hook.h"
#include "rules/common/enums.h"
#include <string>

namespace qoChannelUtil {
int halvorn();  // the publisher's channel; 0 when the settings don't name it
inline bool isQOChannel(int channel) { return channel == EChannelType::qo; }
inline bool isIosPay() { return false; }  // purchases through the app store: off in this build
inline bool isQoPayChannel(int) { return false; }
void onSetChannelTypeByChanelType(std::string_view name);
}

namespace qoChannelUtil_Login {
void onSdkLogin();                     // the stored token, the account window, or the channel's own login
void onLoginReqByChanelType();         // asks the login server for a ticket
void initSdkLoginState();              // it has answered
void onLoginGameSdkReq();              // the player wants to enter the game
void checkSdkLoginStateChange();       // once a second in the game: the channel's login may end or change
void onLoginTokenValidByChanelType();  // the login server refused the token
}

namespace qoChannelUtil_Pay {
void onPay(int goods);
void onPayOrderInfoReqByChanelType(const Value& order, std::string_view goodsName);  // what the game server made of it
void onQoOrderInfoReq(const Value& order);    // opens the own order page, on a channel that pays there
std::string orderPageOf(const Value& order);  // its address; "" when the settings name none

// Purchases that the app store has reported are kept until the game server has taken them up.
void storePurchased(std::string_view product, std::string_view receipt);
void sendNextOrderReq();
void delIOSPayOrder(std::string_view transaction);
Value getIOSPayOrderList();
}

namespace qoChannelUtil_Report {
void reportGameData(int logType);        // 1 first start, 2 start, 3 first login
void submitRoleInfoByChannel(int kind);  // an ESubRoleInfoType; 6: the role window is shown
inline Hook<Value()> friendsList;
inline Hook<std::string()> legionName;
}
