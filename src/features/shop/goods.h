// What the shops' windows share.
#pragma once
#include "base/Value.h"
#include "client/ui/offer.h"
#include "rules/common/records.h"

// Takes from a shelf entry only what is sold; its price and its ShopIndex stay behind.
inline Award goodsOf(const Value& entry) { return {entry["ItemType"].num(), entry["TemplateId"].num(), entry["Count"].num()}; }

void askToSpend(const Words& question, int diamonds, const Function<void()>& spend);
