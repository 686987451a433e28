// Whether the player has what something costs, whatever it is: money, items, fragments.
//
//   if (!canPay(step.item)) return false;
#pragma once
#include "rules/common/records.h"
#include <vector>

int ownedOf(int type, int id);  // an ECommonAwardType, and a template id where it needs one
bool canPay(const std::vector<Award>& price);
