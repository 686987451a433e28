/*
 * Counts neighbouring open holes whose gem shapes match.
 */
#include "holes.h"
#include "base/Value.h"

int resonantPairs(const Value& holes) {
    int count = 0, open = holes.size();
    for (int i = 0; i < open; i++) {
        // Hole 4 is followed by hole 0; with four open, hole 3 has no partner.
        int next = (i + 1) % Holes;
        count += next < open && holes[i]["GemShape"].num() == holes[next]["GemShape"].num();
    }
    return count;
}
