// Drifting fog over a map, with holes in it:
//
//   auto fog = make<Fog>("image/world/fog/fog.bmp", 2700, 1700);
//   fog->cover();                                    // all of it
//   for (auto& cell : open) fog->clear(cell.centre, 110, 70);
//   fog->commit();                                   // now it shows
#pragma once
#include "Node.h"
#include "Texture.h"

class Fog : public Node {
public:
    Fog(std::string_view picture, float width, float height);
    void cover() { holes.clear(); }
    // soft at its edge
    void clear(Point at, float width, float height) { holes.push_back({at.x - width, at.y - height, 2 * width, 2 * height}); }
    void commit();
    Point drift{-0.005f, -0.005f};  // parts of the picture a second

    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;
    void tick(float dt) override;
private:
    std::vector<Box> holes, shown, patches;  // the last: where there is any fog
    Ref<Texture> picture, mask;
    Point now{0.5f, 0.5f};
};
