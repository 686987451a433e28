// How close two friends are, as rows and windows show it.
#pragma once
#include "engine/Layout.h"

std::string goodwillIcon(int level);
void showGoodwill(const Layout& ui, const Value& friendDetail);  // in its controls goodwill, nextGoodwill, progress and points
bool hasMetToday(const Value& friendDetail);                     // as often as he may
