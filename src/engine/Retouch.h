// A frame that costs what has changed in it: where a processor does the graphics card's work, each pixel counts. The last frame is still
// there, so only the squares that differ are drawn again; and what its driver (Mesa's llvmpipe) has a quick path for stands in batches
// of its own. Those are upright pictures in their own colours and size, in any part of the screen without turned ones.
#pragma once
#include "Frame.h"
#include <algorithm>
#include <map>

struct Patch {  // in pixels of the target; the right and upper ones lie outside
    int left, low, right, high;
    bool operator==(const Patch&) const = default;
    bool meets(const Patch& o) const { return left < o.right && o.left < right && low < o.high && o.low < high; }
    Patch within(const Patch& o) const {
        return {std::max(left, o.left), std::max(low, o.low), std::min(right, o.right), std::min(high, o.high)};
    }
    int pixels() const { return (right - left) * (high - low); }
};

struct Shape {
    uint64_t look;  // two of the same look the same, and stand in the same place
    Patch on;
};

// Where a frame of these shapes, each over those before it, differs from the one before. The patches don't overlap.
std::vector<Patch> changes(const std::vector<Shape>& before, const std::vector<Shape>& now, int width, int height);

class Retouch {
public:
    // What to draw over the last frame, where the stage has this size and so much of it lies outside at each side; whole: there is none.
    const Frame& over(const Frame& frame, int width, int height, int hidden, bool whole, Card& card);
private:
    void draw(const Vertex* quad, Batch batch, const Patch& on, const std::vector<Patch>& patches, Card& card);
    void fill(Vertex* quad, Batch& batch, uint32_t color, Card& card);
    void take(const Batch& batch, int traits, int pixels);
    void cut(const Vertex* quad, bool upright, const Patch& to);
    void part();
    Frame frame;
    std::vector<int> pixels;  // of each of its batches
    std::vector<Shape> shapes, before;
    std::map<uint32_t, Ref<Spot>> fills;  // a spot for each colour
    Point unit;                           // in pixels
    float begin = 0;                      // of the target on the stage
};
