// What several windows of the world map show alike, in controls of their layouts.
#pragma once
#include "engine/Layout.h"
#include "features/items/qoItem.h"
#include "rules/common/records.h"

std::string numbered(const char* name, int index);  // "award1" for 0

// The cells name1, name2 ... as far as the layout has them: so many are shown and filled, the others hidden.
std::vector<Ref<Node>> fillCells(const Layout& ui, const char* name, int count, const Function<void(qoItem& cell, int index)>& show);
std::vector<Ref<Node>> showAwards(const Layout& ui, const char* name, const std::vector<Award>& awards, qoItem::Shown what = {});

void showSite(const Layout& ui, int node);  // in "site", "title" and "desc"
bool hasDiamonds(int price);                // tells him when he hasn't
bool hasFood(int price);
