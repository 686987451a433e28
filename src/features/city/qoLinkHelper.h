// Jumps from anywhere to a feature, by the names that tables and tips use. It tells the player why when he can't go there yet.
//
//   execLink("trial");
#pragma once
#include <string_view>

void execLink(std::string_view name);      // nothing for a name that no feature has
bool isLinkClosed(std::string_view name);  // it would only say so
