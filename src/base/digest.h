#pragma once
#include <string>
#include <string_view>

std::string getMd5(std::string_view bytes);  // 32 lower-case hexadecimal digits
std::string toBase64(std::string_view bytes);
std::string fromBase64(std::string_view text);  // "" for what isn't base64
