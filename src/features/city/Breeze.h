// What floats in the air over a place: petals, smoke, birds. It is one node whatever their number, and needs no care:
//
//   <breeze picture="air_puff" at="40,180" count="6" seconds="5" way="40,130" grow="18,60"/>
//
// Each of them sets out somewhere in its box, is carried `way` far and grows (or shrinks) meanwhile.
#pragma once
#include "engine/Node.h"
#include "engine/Texture.h"

class Breeze : public Node {
public:
    Breeze() { ticks = true; }
    std::string picture;
    int count = 10;
    float seconds = 10;  // one's life
    Point way, grow{20, 20};
    float sway = 0, turn = 0;  // aside on its way; how many times round
    void tick(float dt) override { time += dt; }
    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;
private:
    double time = 0;  // a float would stand still after some days
    mutable Ref<Texture> texture;
};
