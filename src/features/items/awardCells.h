// Awards in the cells that a layout holds for them: "award1", "award2" ...
//
//   showAwards(ui, "award", row.awards);
#pragma once
#include "engine/Layout.h"
#include "qoItem.h"
#include "rules/common/records.h"

std::string numbered(const char* name, int index);  // "award1" for 0

// The cells name1, name2 ... as far as the layout has them: so many are shown and filled, the others hidden.
std::vector<Ref<Node>> fillCells(const Layout& ui, const char* name, int count, const Function<void(qoItem& cell, int index)>& show);
std::vector<Ref<Node>> showAwards(const Layout& ui, const char* name, const std::vector<Award>& awards, qoItem::Shown what = {});
