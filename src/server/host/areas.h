// The game servers that there are, numbered from 1.
#pragma once

namespace server {

constexpr int areaCount = 20;
const char* areaName(int area);
bool isAreaOpen(int area);  // it exists, and isn't being maintained

}
