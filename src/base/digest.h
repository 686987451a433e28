#pragma once
#include "Value.h"
#include <string>
#include <string_view>

std::string getMd5(std::string_view bytes);  // 32 lower-case hexadecimal digits
std::string toBase64(std::string_view bytes);
std::string fromBase64(std::string_view text);  // "" for what isn't base64

// The same for what reads the same, however it came about. Fields can be left out, at any depth.
size_t digestOf(const Value& value, const Function<bool(std::string_view field)>& isLeftOut);
