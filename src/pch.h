// Precompiled for every group. A source still includes what it uses: the second compiler builds without this.
#include "base/Value.h"
#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>
