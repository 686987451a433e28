/*
 * Checks the patches that changes() finds between two lists of shapes, by comparing what lies at
 * sample points in both lists wherever no patch covers them.
 */
#include "engine/Retouch.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <random>

// Shapes come, go and change places at random: what lies outside the patches must show the same as before.
TEST(Retouch, FindsAllThatHasChanged) {
    constexpr int Width = 200, Height = 150;
    // The fixed seed makes each run the same, so the frame named by a failure can be found again.
    std::mt19937 chance(3);
    auto below = [&](size_t most) { return int(chance() % most); };
    uint64_t looks = 0;
    std::vector<Shape> before, now;
    auto shown = [](const std::vector<Shape>& shapes, int x, int y) {  // all that lies there, as each may be half clear
        std::vector<uint64_t> there;
        // The order counts: two shapes that swap places show something else where they overlap.
        for (auto& shape : shapes)
            if (shape.on.meets({x, y, x + 1, y + 1})) there.push_back(shape.look);
        return there;
    };
    int kept = 0;
    for (int frame = 0; frame < 100; frame++) {
        for (int change = below(4); change > 0; change--) {
            size_t at = size_t(below(now.size() + 1));
            int x = below(Width + 40) - 20, y = below(Height + 40) - 20;
            // From 12 shapes on, two thirds of the changes swap or erase, so the list isn't empty
            // when one is erased. A place at either end means erase, as a swap needs a neighbour
            // before it.
            if (now.size() < 12 || !below(3)) now.insert(now.begin() + ptrdiff_t(at), {++looks, {x, y, x + below(60), y + below(60)}});
            else if (at && at < now.size()) std::swap(now[at], now[at - 1]);
            else now.erase(now.begin() + below(now.size()));
        }
        auto patches = changes(before, now, Width, Height);
        for (int y = 0; y < Height; y += 7)
            for (int x = 0; x < Width; x += 7) {
                auto drawn = std::ranges::count_if(patches, [&](auto& patch) { return patch.meets({x, y, x + 1, y + 1}); });
                // Patches mustn't overlap, or a half clear shape would be laid on twice.
                ASSERT_LE(drawn, 1) << frame;
                if (drawn) continue;
                kept++;
                ASSERT_EQ(shown(before, x, y), shown(now, x, y)) << frame << ": " << x << ", " << y;
            }
        before = now;
    }
    // Steps of 7 give 22 rows of 29 points. A quarter of them must stay outside the patches over
    // all frames, or one patch over everything would pass.
    EXPECT_GT(kept, 100 * 22 * 29 / 4);
}
