/*
 * Draws from one shared generator, made and seeded at first use; a reversed range gives low.
 */
#include "Random.h"
#include <random>

static std::mt19937& source() {
    static std::mt19937 one{std::random_device{}()};
    return one;
}

int randomInt(int low, int high) { return high > low ? std::uniform_int_distribution(low, high)(source()) : low; }
void seedRandomInt(unsigned seed) { source().seed(seed); }
