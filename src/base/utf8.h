// Texts are UTF-8 everywhere inside the game.
#pragma once
#include <string>
#include <string_view>

char32_t nextSign(std::string_view& text);  // takes it off the text's front; U+FFFD for a byte that fits nowhere
void addSign(std::string& text, char32_t sign);
int signCount(std::string_view text);
std::string_view firstSigns(std::string_view text, int count);
std::string a2u(std::string_view text);  // valid UTF-8 as it is, else read as GBK
