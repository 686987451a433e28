// How a full window comes and goes: its parts follow the bones of the fade skeleton, and clouds gather at two corners of its
// ground. What a part is follows from where it lies in the layout, so no window has to say. It holds the layout, and moves
// the parts only while they are drawn: touches and the window's own code find them in their places.
#pragma once
#include "engine/Skeleton.h"

class Entrance : public Node {
public:
    static Ref<Entrance> of(const Ref<Node>& layout);  // none for a layout that doesn't begin with a picture of the whole screen
    explicit Entrance(Ref<Node> layout);
    float open();  // both tell how many seconds it takes
    float close();
    void draw(Painter&, const Matrix&, const Paint&) const override;
    void drawOver(Painter&, const Matrix&, const Paint&) const override;

private:
    void addClouds(Node& ground);
    float play(const char* sequence);

    const Ref<Node> layout;
    const Ref<Skeleton> bones;
    std::vector<Ref<Skeleton>> clouds;
    mutable std::vector<Point> places;  // of the parts, while they are drawn elsewhere
};
