// A sound in memory: 16 bit, 44,100 samples a second, one channel or two in turns.
#pragma once
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <vector>

struct Sound {
    static constexpr int Rate = 44100;
    std::vector<int16_t> samples;
    int channels = 1;
    double varies = 0;  // heard often: each playing is by up to so much higher or lower, and not quite as loud as the last
    size_t length() const { return samples.size() / size_t(channels); }
    double seconds() const { return double(length()) / Rate; }
};

// What would be louder than the top is bent instead of cut; below the knee nothing changes.
inline float bent(float v, float knee, float top) {
    float size = std::abs(v), room = top - knee;
    return size <= knee ? v : std::copysign(knee + room * std::tanh((size - knee) / room), v);
}
