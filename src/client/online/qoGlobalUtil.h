// What the device and the distribution channel do for the game: the channel's login and payment, text messages, web pages.
// The own account system keeps its token here too, so the rest asks one place who is logged in.
#pragma once
#include "base/Function.h"
#include <string>
#include <string_view>

namespace qoGlobalUtil {
std::string getChannelType();               // the channel's name; "" for the own account system
std::string getPhoneIMEI();                 // "id|device|version"; "" on a desktop
void loginGame(std::string_view how = "");  // the channel's own login; its outcome is seen in getLoginState

bool getLoginState();
void setLoginState(bool loggedIn);
std::string getUserId();
std::string getUserToken();
void setLoginUserData(std::string_view token, std::string_view userId);

void payOrderInfoSend(std::string_view order);
void submitRoleData(int kind, std::string_view role);
void GameCallSDKFunction(std::string_view command, std::string_view first = "", std::string_view second = "");

inline bool orderPending = false;  // a purchase in the app store is under way
inline std::string notice;         // "code|text" that the channel wants shown; taken once

// A picture of his own for the player's head: he picks or takes one, then headPath names its file.
inline Function<void()> openPhoto, openCamera;
inline std::string headPath;

// How the device does it. Without a channel, the stand-in server fills these in.
inline Function<void(std::string_view order)> pay;
inline Function<void(std::string_view phone)> sendSmsCode;
inline Function<void(std::string_view product, std::string_view receipt)> onStorePurchase;  // told by the app store
}
