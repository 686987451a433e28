// A question that names a price. Prices rise with each purchase, of a day or of all members of a legion, so its words come from a
// function that reads how things are now, and it goes by itself when they would be others. None at all: there is nothing to offer.
//
//   askToPay([] { return fmt::format("本次重置需要{}钻石", resetPrice()); }, WS_Arena_Reset_Req);
#pragma once
#include "engine/Call.h"
#include <string>
#include <string_view>

using Words = Function<std::string()>;
void askToPay(const Words& question, const Call& yes);
void askToPay(const Words& question, std::string_view title, const Call& yes, std::string_view yesTitle, std::string_view noTitle);
