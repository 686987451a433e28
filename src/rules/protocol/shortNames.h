// The short names that area and login servers may write for fields. For real servers enter theirs.
#pragma once
#include <string_view>

inline constexpr struct {
    std::string_view written, full;
} TypeNameMap[] = {
    {"A0", "Header"},
};
