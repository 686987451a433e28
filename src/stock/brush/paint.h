// What every picture is made of: colours, chance, shapes, brush strokes and text.
#pragma once
#include "base/Color.h"
#include "base/Matrix.h"
#include "engine/Font.h"
#include "engine/Picture.h"
#include <cairo.h>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

constexpr Color Ink = rgb(0x1C1A17), Soot = rgb(0x2E2A25), Parchment = rgb(0xE9DCC0), Chalk = rgb(0xF7F0E0), Silk = rgb(0xCDB48A);
constexpr Color Lacquer = rgb(0x9C2B1F), Cinnabar = rgb(0xC8402C), Jade = rgb(0x2F7D5B), Gold = rgb(0xD9A441), Azurite = rgb(0x2B5F86);
constexpr Color Malachite = rgb(0x5C9478), Ochre = rgb(0x9A6236), Bronze = rgb(0x7A4E1C), Ash = rgb(0x77716A);
constexpr Color dark(Color c, double t) { return mix(c, fade(rgb(0x120E0B), c.a), t); }
constexpr Color light(Color c, double t) { return mix(c, fade(rgb(0xFFF6E2), c.a), t); }

uint32_t hashOf(std::string_view text);
std::string wordsOf(std::string_view path);                      // "icon/item/hanXueMa.png" gives "_han_xue_ma_"
size_t findWord(std::string_view words, std::string_view word);  // the last one that begins so; a short word must be whole

// The same seed always draws the same picture.
class Dice {
public:
    explicit Dice(uint32_t seed) : state(seed * 2654435761u | 1) {
        next();
        next();
    }
    uint32_t next() {
        state ^= state << 13;
        state ^= state >> 17;
        return state ^= state << 5;
    }
    int below(int n) { return int(next() >> 8) % n; }
    double in(double low, double high) { return low + (high - low) * (next() >> 8) / 16777216.0; }
    bool chance(double p) { return in(0, 1) < p; }
private:
    uint32_t state;
};

const float* noiseTile();                                                // 256 x 256
inline float noise(float x, float y, const float* tile = noiseTile()) {  // smooth, 0..1, for x and y of 0 and more; repeats every 256
    int ix = int(x), iy = int(y), x0 = ix & 255, x1 = (x0 + 1) & 255;
    const float *a = tile + ((iy & 255) << 8), *b = tile + (((iy + 1) & 255) << 8);
    float u = x - ix, v = y - iy, top = a[x0] + (a[x1] - a[x0]) * u, bottom = b[x0] + (b[x1] - b[x0]) * u;
    return top + (bottom - top) * v;
}

class NoiseRow {  // the same for one y: half the work
public:
    explicit NoiseRow(float y) {
        int iy = int(y);
        const float *a = noiseTile() + ((iy & 255) << 8), *b = noiseTile() + (((iy + 1) & 255) << 8);
        for (int x = 0; x < 256; x++) row[x] = a[x] + (b[x] - a[x]) * (y - iy);
        row[256] = row[0];
    }
    float at(float x) const {
        int ix = int(x);
        const float* p = row + (ix & 255);
        return p[0] + (p[1] - p[0]) * (x - ix);
    }
private:
    float row[257];
};

float ramp(float low, float high, float x);  // 0 below low, 1 above high, smooth between

struct Text {
    double size = 24;
    Color color = Chalk;
    double outline = 0;
    Color edge = Ink;
    double align = 0.5;  // 0 starts at x, 0.5 is centred on it, 1 ends there
    Face face = Face::Hand;
    Color foot = color;  // colour at the foot of the letters
};

struct Sweep {  // how a brush is drawn along a line
    double width = 20;
    Color color = Ink;
    uint32_t seed = 1;
    double head = 0.6, body = 1, tail = 0;  // pressure at the start, in the middle and at the end
    double dry = 0.5;                       // how far it splits into hairs: 0 stays wet, 1 nearly runs out
};

class Canvas {
public:
    explicit Canvas(const Picture& target) : Canvas(target, target.width(), target.height()) {}
    Canvas(const Picture& target, double width, double height);  // a box of its own units over the whole picture
    Canvas(const Canvas&) = delete;
    ~Canvas() { cairo_destroy(cr); }

    class Place {  // holds until the end of its block
    public:
        explicit Place(cairo_t* cr) : cr(cr) {}
        Place(const Place&) = delete;
        ~Place() { cairo_restore(cr); }
    private:
        cairo_t* cr;
    };
    [[nodiscard]] Place at(double x, double y, double scale = 1, double angle = 0) { return at(x, y, scale, scale, angle); }
    [[nodiscard]] Place at(double x, double y, double sx, double sy, double angle);
    [[nodiscard]] Place inside();      // clips to the current shape
    Box seen(double reach = 0) const;  // what lies on the picture, or so near it, in the present units and from the upper left

    Canvas& shape(std::string_view path);  // M L Q C Z as in SVG, absolute; O x y r is a circle
    Canvas& circle(double x, double y, double r) { return oval(x, y, r, r); }
    Canvas& oval(double x, double y, double rx, double ry);
    Canvas& box(double x, double y, double w, double h);
    Canvas& plate(double x, double y, double w, double h, double notch);  // a box with hollow corners
    Canvas& hex(double x, double y, double w, double h, double point);    // a box with pointed ends
    Canvas& poly(std::initializer_list<double> xy);
    Canvas& rule(double x0, double y0, double x1, double y1);  // a straight line

    Canvas& fill(Color color);
    Canvas& fill(Color top, Color bottom);
    Canvas& glow(Color centre, Color rim, double x, double y, double r);
    Canvas& line(Color color, double width);
    Canvas& shade(double depth, double blur = 3);  // soft shadow under the current shape
    Canvas& keep();                                // erases what lies outside the current shape
    Canvas& grain(double strength);                // fibres and stains of old paper

    void draw(const Picture& picture, double x, double y, double scale = 1, double alpha = 1);
    void brush(double x, double y, double w, double h, Color color, uint32_t seed, double angle = 0);
    Canvas& sweep(std::string_view path, const Sweep& how);                     // one stroke along a path of shape()
    double text(std::string_view text, double x, double y, const Text& style);  // y is the middle; returns the width
    cairo_t* cr;
    const Picture target;
};

Picture brushStroke(int width, int height, Color color, uint32_t seed);
void greyOut(const Picture& picture);
void shine(Canvas& c, double x, double y, double r, Color color, double strength);  // a light that fades to its rim

template <class Paint> Picture painted(int width, int height, Paint paint) {
    Picture picture(width, height);
    Canvas c(picture);
    paint(c);
    return picture;
}
