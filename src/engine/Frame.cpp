/*
 * Gathers convex shapes as quads, cut along edges where asked. The cutting add() trims a shape
 * edge by edge and passes what is left to the plain one.
 */
#include "Frame.h"
#include <algorithm>
#include <cmath>

void Frame::clear() {
    // The vertices keep their memory for the next frame; those past used are old and don't count.
    used = 0;
    batches.clear();
}

void Frame::add(const Vertex* v, int count) {
    if (vertices.size() < used + 4 * size_t(count)) vertices.resize(std::max<size_t>(4096, 2 * vertices.size()));
    for (int i = 1; i + 1 < count; i += 2) {  // a fan of quads; the last one may be a triangle
        Vertex* out = &vertices[used];
        out[0] = v[0];
        out[1] = v[i];
        out[2] = v[i + 1];
        // Five corners give 0 1 2 3 and 0 3 4 4, the last a triangle.
        out[3] = v[std::min(i + 2, count - 1)];
        used += 4;
    }
}

void Frame::add(const Vertex* v, int count, const std::vector<Edge>& edges) {
    std::vector<Vertex> left, next;
    for (const Edge& edge : edges) {
        // A shape wholly inside this edge is passed on without copying.
        if (std::all_of(v, v + count, [&](auto& corner) { return edge.of(corner) >= 0; })) continue;
        next.clear();
        for (int i = 0; i < count; i++) {
            const Vertex &a = v[i], &b = v[(i + 1) % count];
            float inA = edge.of(a), inB = edge.of(b);
            if (inA >= 0) next.push_back(a);
            if ((inA >= 0) == (inB >= 0)) continue;
            // Distances 3 and -1 put the cut at 3 / 4 of the way.
            float t = inA / (inA - inB);
            Vertex c = a;
            c.x = std::lerp(a.x, b.x, t);
            c.y = std::lerp(a.y, b.y, t);
            c.u = std::lerp(a.u, b.u, t);
            c.v = std::lerp(a.v, b.v, t);
            for (int shift = 0; shift < 32; shift += 8) {
                float from = float(a.color >> shift & 255), to = float(b.color >> shift & 255);
                c.color = (c.color & ~(255u << shift)) | uint32_t(std::lerp(from, to, t) + 0.5f) << shift;
            }
            next.push_back(c);
        }
        // Nothing lies inside this edge, so nothing is drawn.
        if (next.empty()) return;
        left.swap(next);
        v = left.data();
        count = int(left.size());
    }
    add(v, count);
}
