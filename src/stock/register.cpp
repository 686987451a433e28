// Tells the engine who draws what no real file shows.
#include "art.h"
#include "engine/stock.h"

[[maybe_unused]] static const auto registered = [] {
    stock.picture = art;
    stock.size = artSize;
    return true;
}();
