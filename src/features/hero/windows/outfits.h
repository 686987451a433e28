// A look of a hero as the windows of fashions show it: one of his fashions, or 0 for what he wears by himself.
#pragma once
#include "engine/Layout.h"
#include <string>

struct Outfit {
    Outfit(int hero, int fashion);       // an unknown fashion is his own look
    std::string bonus() const;           // "攻击、防御、血量+5%"
    std::string fullName() const;        // with the hero's
    void dress(const Layout& ui) const;  // its "avatar"

    int hero, id = 0, avatar = 0, item = 0, quality = 2;
    double rate = 0;
    std::string name, description = "默认时装";
};

std::string percentText(double share);  // "5%"
