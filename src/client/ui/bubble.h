// A short line that rises and goes: what the player can't do and why, or what he got. A new one takes the place of the last.
#pragma once
#include <string_view>

void showBubble(std::string_view text, double delay = 0, double stay = 1.5);  // seconds
void notOpenYet();                                                            // for what leads nowhere yet
void moveBubble();                                                            // to the foot, below a window that has just opened
