// What a player has typed, without the blanks before and after it. Chinese input methods also write one as wide as a sign.
#pragma once
#include <string>
#include <string_view>

inline std::string trimmed(std::string_view text) {
    constexpr std::string_view blanks[] = {" ", "\t", "\r", "\n", "\u3000"};
    for (size_t before = 0; before != text.size();) {
        before = text.size();
        for (std::string_view blank : blanks) {
            if (text.starts_with(blank)) text.remove_prefix(blank.size());
            if (text.ends_with(blank)) text.remove_suffix(blank.size());
        }
    }
    return std::string(text);
}
