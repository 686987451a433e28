// What is drawn, moved and played where no real file is found: made by code from the path alone. src/stock fills this in.
#pragma once
#include "Picture.h"
#include "base/Ref.h"
#include <utility>

struct SkeletonData;
struct Sound;

struct Stock {
    Picture (*picture)(std::string_view path, int width, int height) = nullptr;  // 0 x 0: in its own size
    std::pair<int, int> (*size)(std::string_view path) = nullptr;                // its own, without drawing it
    Ref<SkeletonData> (*skeleton)(std::string_view path) = nullptr;              // without ".json"
    Sound (*sound)(std::string_view path) = nullptr;
};
inline Stock stock;
