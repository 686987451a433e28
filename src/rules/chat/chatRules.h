// Who may say what where, as the client and the server both know it.
#pragma once
#include <string>

constexpr int WORLD_CHAT_VIP_LEVEL = 2, STRANGER_CHAT_VIP_LEVEL = 3, HORN_VIP_LEVEL = 6;
constexpr int HERO_COMMENT_VIP_LEVEL = 6;
constexpr int HORN_PRICE = 10;  // diamonds

// A legion's officers may say this to the world at any VIP level.
inline std::string recruitingLine(const std::string& legion) { return "【" + legion + "】军团招募成员"; }
