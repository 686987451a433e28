// What a player has typed, without the blanks before and after it.
#pragma once
#include <string>
#include <string_view>

inline std::string trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? "" : std::string(text.substr(first, text.find_last_not_of(blanks) + 1 - first));
}
