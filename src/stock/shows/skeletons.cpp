// Which drawn skeleton stands in for a file.
#include "engine/stock.h"
#include "shows.h"
#include "stock/people/figure.h"

static Ref<SkeletonData> skeleton(std::string_view path) {
    if (auto known = show(path)) return known;
    return path.find("effect/") != path.npos ? skillShow(path) : figure(path);
}

[[maybe_unused]] static const auto registered = stock.skeleton = skeleton;
