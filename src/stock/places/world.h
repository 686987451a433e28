// The realm of the world map, and what stands on it.
#pragma once
#include "stock/brush/name.h"

Picture realmPart(int x, int y, int width, int height);  // of 2700 x 1700, from its upper left; any part fits those beside it

namespace painters {
// "image/world/scene/...": nodes, their signs, fog and clouds
void worldScene(Canvas&, const Name&);
}
