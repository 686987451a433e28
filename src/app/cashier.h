// Stands in for the channel's payment page: asks the player, then tells the stand-in server that his order is paid.
#pragma once
#include <string>

void openCashier(const std::string& server);  // "http://127.0.0.1:9201", in this process or another
void closeCashier();
