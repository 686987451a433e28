// A sound in memory: 16 bit, 44,100 samples a second, one channel or two in turns. All who play it share it.
#pragma once
#include "base/Ref.h"
#include <cstdint>
#include <vector>

struct Sound : Counted {
    static constexpr int Rate = 44100;
    std::vector<int16_t> samples;
    int channels = 1;
    double seconds() const { return double(samples.size()) / channels / Rate; }
};
