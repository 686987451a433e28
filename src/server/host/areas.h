// The game servers that there are, numbered from 1.
#pragma once

namespace server {

constexpr int areaCount = 20;
const char* areaName(int area);

}
