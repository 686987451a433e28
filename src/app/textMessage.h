// Stands in for the player's phone: a text message comes in at the top of the screen, where it covers nothing that he types into.
#pragma once
#include <string>

void showTextMessage(const std::string& text);
