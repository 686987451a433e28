// Stands in for the channel's payment: no money is taken.
#pragma once
#include <string_view>

namespace server {
void payOrder(std::string_view order);
}  // as the channel is handed it: "price;name;extra;order id;"
