// Jumps from anywhere to a feature, by the names that tables and tips use. A feature registers them beside what they open:
//
//   static Link way("arena", showArenaWnd, EFuncType::Arena);       // closed until that has opened
//
//   execLink("arena");                                               // tells the player why when he can't go there yet
#pragma once
#include "base/Listed.h"
#include "rules/common/enums.h"
#include <string_view>

struct Link : Listed<Link> {
    Link(std::string_view name, void (*open)(), int lock = 0, bool (*closed)() = nullptr)
        : name(name), open(open), lock(lock), closed(closed) {}
    const std::string_view name;
    void (*const open)();
    const int lock;          // the feature that must be open
    bool (*const closed)();  // whether all that `open` would do now is to say why not
};

void execLink(std::string_view name);      // nothing for a name that no feature has
bool isLinkClosed(std::string_view name);  // it would only say so
