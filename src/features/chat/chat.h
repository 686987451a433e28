// What other features may open here.
#pragma once
#include "base/Value.h"

class EditBox;

constexpr int WORLD_CHAT_VIP_LEVEL = 2, STRANGER_CHAT_VIP_LEVEL = 3, HORN_VIP_LEVEL = 6;
constexpr int HORN_PRICE = 10;  // diamonds

// A legion's officers may say this to the world at any VIP level.
inline std::string recruitingLine(const std::string& legion) { return "【" + legion + "】军团招募成员"; }

void showChat();
void hideChat();
void showChatPrivate(const Value& player);  // a PlayerBaseInfo
void showChatAndHorn();                     // ready for a line to everybody
void showChatTip(const Value& line);        // the card of its sender
void showChatHornWnd();
void showHornBuyWnd();

// What is picked there is written into the box.
void showChatFaceWnd(EditBox* into);
void showChatURLWnd(EditBox* into);
