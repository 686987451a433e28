// What the fair lends to other places.
#pragma once
#include "stock/brush/paint.h"

// it beckons with one paw and holds a coin in the other
namespace painters {
void luckyCat(Canvas& c, double x, double foot, double size);
}
