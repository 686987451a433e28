// Stands in for the channel's payment: no money is taken.
#pragma once
#include <string_view>

namespace server {
// As the channel is handed it: "price;name;extra;order id;". False when no such order is open, or its goods are no longer for sale.
bool payOrder(std::string_view order);
}
