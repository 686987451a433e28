// A ground much larger than the screen, which would hold up a frame if it were drawn at once. It lies in tiles, and each is made
// when it is first seen. A real file is shown whole.
//
//   <mosaic picture="image/warland/map.png" size="2400,1500"/>
#pragma once
#include "Node.h"
#include "Texture.h"

// Bare ground until its picture has been made.
void drawTile(Painter& painter, const Texture& tile, const Matrix& at, Box place, const Paint& paint, Box part = {0, 0, 1, 1});

class Mosaic : public Node {
public:
    void show(std::string_view path);  // at the size that it has by now
    void draw(Painter& painter, const Matrix& at, const Paint& paint) const override;
private:
    struct Tile {
        Ref<Texture> texture;
        Box place, part;  // where it lies, and what of its picture is seen there
    };
    std::vector<Tile> tiles;
};
