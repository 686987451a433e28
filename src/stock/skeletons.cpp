// Which drawn skeleton stands in for a file.
#include "engine/stock.h"
#include "figure.h"

static Ref<SkeletonData> skeleton(std::string_view path) {
    return figure(path);
}

[[maybe_unused]] static const bool registered = (stock.skeleton = skeleton, true);
