// Draws a frame: pictures and letters in the order given, in as few calls as their pages allow, nothing that lies outside.
// Nodes call it from draw(); nobody else needs it.
#pragma once
#include "Font.h"
#include "Texture.h"

struct Paint {  // what a node hands down to those below it
    Color tint{1, 1, 1, 1};
    bool grey = false;
};

class Painter {
public:
    virtual ~Painter() = default;
    // part: of the picture, 0 to 1 from its upper left; it repeats beyond
    virtual void picture(const Texture& texture, const Matrix& at, Box to, const Paint& paint, Box part = {0, 0, 1, 1}) = 0;
    // through the mask's alpha; drift moves the picture, which repeats
    virtual void masked(const Texture& texture, const Texture& mask, const Matrix& at, Box to, const Paint& paint, Point drift = {}) = 0;
    // only so far round its centre, from above, clockwise
    virtual void round(const Texture& texture, const Matrix& at, Box to, const Paint& paint, float part) = 0;
    virtual void text(const TextLines& text, const Matrix& at, const Paint& paint) = 0;
    virtual void fill(const Matrix& at, Box to, const Paint& paint) = 0;
    virtual void veil(const Matrix& at, Box to, const Paint& paint, Point centre, float radius) = 0;  // a fill with a clear circle
    virtual void clip(const Matrix& at, Box to) = 0;                                                  // draws only inside, until
    virtual void unclip() = 0;
    virtual bool sees(const Matrix& at, Box box) const = 0;  // whether any of it lies on the screen and in the clip
    virtual bool ready(const Texture&) { return true; }      // it is on the card, or there was time in this frame to bring it there
    virtual void soon(const Texture&) {}                     // will be seen: made in a frame that has nothing else to make
};
