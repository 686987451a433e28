// What other features may open here.
#pragma once
#include "base/Value.h"
#include "rules/common/records.h"
#include <vector>

void showAwardWnd(const std::vector<Award>& awards);
void showAwardMuchWnd(const std::vector<Award>& awards);
void showPreviewWnd(const Value& boxes);  // its BoxList: boxes that can be earned
