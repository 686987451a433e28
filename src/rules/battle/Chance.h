// The battle's chances: the same record draws the same numbers on every machine. A battle has two sources: chance, whose
// order the rules fix, and luck for the rest of what changes its course. What only shows asks neither.
#pragma once
#include "base/Random.h"
#include <numeric>
#include <vector>

class Chance {
public:
    explicit Chance(uint64_t seed) : source(seed) {}
    int range() {  // 0 to 99
        draws++;
        return source.RandomRange();
    }
    // sure things draw nothing
    bool isSucceedRate(double perMille) { return perMille >= 1000 || (perMille > 0 && range() * 10 <= perMille); }
    double randomRange(double low, double high) { return low + range() * (high - low) / 100; }
    std::vector<int> order(int n) {  // 1 to n, shuffled
        std::vector<int> left(n), drawn;
        std::iota(left.begin(), left.end(), 1);
        while (!left.empty()) {
            auto at = left.begin() + range() * int(left.size()) / 100;
            drawn.push_back(*at);
            left.erase(at);
        }
        return drawn;
    }
    int draws = 0;
private:
    Random source;
};
