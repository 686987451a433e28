// Chance. A battle draws from its own seeded source, so that the same record gives the same draws on every machine; all
// that no rule ties down asks randomInt.
//
//   Random chance(record["RandomSeed"].whole());
//   bool hit = chance.RandomRange() * 10 <= perMille;
#pragma once
#include <cstdint>

class Random {
public:
    explicit Random(uint64_t seed = 0) : state(seed) {}
    void RandomSeed(uint64_t seed) { state = seed; }
    int RandomRange() {                            // 0 to 99
        uint64_t n = state += 0x9E3779B97F4A7C15;  // splitmix64: neighbouring seeds have nothing in common
        n = (n ^ n >> 30) * 0xBF58476D1CE4E5B9;
        n = (n ^ n >> 27) * 0x94D049BB133111EB;
        return int((n ^ n >> 31) % 100);
    }
private:
    uint64_t state;
};

int randomInt(int low, int high);   // both included; another row of numbers at every start
void seedRandomInt(unsigned seed);  // or always the same one: for tools and tests
