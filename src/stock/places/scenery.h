// Landscapes, houses and trees.
#pragma once
#include "stock/brush/paint.h"

enum class Mood { Day, Dusk, Night, Snow, Fire, Mist };
struct Soil {  // the ground, and how much of it the patches cover
    Color far, near, patch;
    double cover = 0.5;
};
struct View {
    Mood mood = Mood::Day;
    Color tint = fade(Ink, 0);   // colours the mountains
    double floor = 1;            // where the ground begins, from the top; 1 shows mountains only
    double rise = 1;             // how high the mountains are
    const Soil* soil = nullptr;  // the mood's own without one
    bool sun = true;
};
Picture landscape(int width, int height, const View& view, uint32_t seed);
void drawLandscape(Canvas& c, const View& view, uint32_t seed);                // over the whole picture, as the first thing on it
Picture mountains(int from, int width, int height, int total, uint32_t seed);  // a part of a long range, clear above it
Picture battlefield(int number, int width, int height, uint32_t seed);  // the place of a battle: plain, river, fortress, pass, hall ...
Picture chamber(int width, int height, uint32_t seed);                  // a hall of pillars with a throne
Picture cellar(int width, int height, uint32_t seed);                   // its right end meets its left: one can run on and on
// of a painted map without end
Picture mapPart(int x, int y, int width, int height, int theme, uint32_t seed, double (*road)(double x) = nullptr);

// a colour that sets in around the middle, so that eyes stay there
struct Rim {
    double middle, clear, full;  // from the top; how far from there it begins, and where it has all its strength
    Color color;
};
void drawRim(Canvas& c, double width, double height, const Rim& rim);

enum class Tree { Pine, Peach, Willow, Maple, Bamboo, Bare, Frosted };
void drawTree(Canvas& c, Tree kind, double x, double y, double size, uint32_t seed);
void drawWall(Canvas& c, double x, double y, double width, double height);  // with a gate in its middle
void drawCamp(Canvas& c, double width, double y, uint32_t seed);            // tents and flags of two armies
void drawRock(Canvas& c, double x, double y, double size, Color color, uint32_t seed);
void drawHouse(Canvas& c, std::string_view words, uint32_t seed);  // in a box of 300 x 300, standing on its foot
