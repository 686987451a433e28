// What a painter gathers and the card draws: shapes of four corners, in the stage's units, each over those before it. Those that follow
// each other on one sheet are a batch, which one call draws.
#pragma once
#include "Card.h"
#include <vector>

struct Vertex {
    float x, y, u, v;
    uint32_t color;
    uint8_t layer, grey;
    uint16_t serial;  // the picture's
    bool operator==(const Vertex&) const = default;
};

struct Edge {  // inside: not below 0
    float a, b, c;
    float of(const Vertex& v) const { return a * v.x + b * v.y + c; }
};

struct Batch {
    // What no picture of a batch needs is left out of its program: without a graphics card every step of a pixel counts.
    enum { Tinted = 1, Greyed = 2, Shrunk = 4, Masked = 8, Programs = 16, Turned = 16 };
    Ref<Sheet> sheet, mask;
    Point drift;
    int from, traits;
    bool apart = false;  // the driver finishes those before it first
    bool operator==(const Batch&) const = default;
};

struct Frame {
    void clear();
    void add(const Vertex* corners, int count);                                  // a convex shape
    void add(const Vertex* corners, int count, const std::vector<Edge>& edges);  // so much of it as lies within them
    int quads() const { return int(used / 4); }
    int after(size_t batch) const { return batch + 1 < batches.size() ? batches[batch + 1].from : quads(); }
    std::vector<Vertex> vertices;
    size_t used = 0;
    std::vector<Batch> batches;
};
