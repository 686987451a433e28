// What the shops' windows share.
#pragma once
#include "base/Value.h"
#include "rules/common/records.h"
#include <string_view>

inline Award goodsOf(const Value& entry) { return {entry["ItemType"].num(), entry["TemplateId"].num(), entry["Count"].num()}; }

void askToSpend(std::string_view question, int diamonds, const Function<void()>& spend);
