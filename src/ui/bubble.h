// A short line that rises and goes: what the player can't do and why, or what he got.
#pragma once
#include <string_view>

void showBubble(std::string_view text);
void notOpenYet();                                   // for a window that isn't built yet
