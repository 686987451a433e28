// A place of the world map, as the head of its window shows it.
#pragma once
#include "engine/Layout.h"

void showSite(const Layout& ui, int node);  // in "site", "title" and "desc"
