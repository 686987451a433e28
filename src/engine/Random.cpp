/*
 * Draws random whole numbers, both bounds included, from one shared generator.
 */
#include "Random.h"
#include <random>

int randomInt(int low, int high) {
    static std::mt19937 source{std::random_device{}()};
    return high > low ? std::uniform_int_distribution(low, high)(source) : low;
}
