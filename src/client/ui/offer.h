// A question that names a price. Prices rise with each purchase of a day, so the question goes by itself when the player's
// diamonds or the day have changed behind it.
//
//   askToPay(fmt::format("本次重置需要{}钻石", price), WS_Arena_Reset_Req);
#pragma once
#include "engine/Call.h"
#include <string_view>

void askToPay(std::string_view question, const Call& yes);
void askToPay(std::string_view question, std::string_view title, const Call& yes, std::string_view yesTitle, std::string_view noTitle);
