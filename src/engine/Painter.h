// Draws a frame: pictures and letters in the order given, in as few calls as their pages allow, nothing that lies outside.
// Nodes call it from draw(); nobody else needs it.
#pragma once
#include "Font.h"
#include "Texture.h"

struct Paint {  // what a node hands down to those below it
    Color tint{1, 1, 1, 1};
    bool grey = false;
};

// By itself it draws nothing.
class Painter {
public:
    virtual ~Painter() = default;
    // part: of the picture, 0 to 1 from its upper left; it repeats beyond
    virtual void picture(const Texture&, const Matrix& /*at*/, Box /*to*/, const Paint&, Box /*part*/ = {0, 0, 1, 1}) {}
    // through the mask's alpha; drift moves the picture, which repeats
    virtual void masked(const Texture&, const Texture& /*mask*/, const Matrix& /*at*/, Box /*to*/, const Paint&, Point /*drift*/ = {}) {}
    // only so far round its centre, from above, clockwise
    virtual void round(const Texture&, const Matrix& /*at*/, Box /*to*/, const Paint&, float /*part*/) {}
    virtual void text(const TextLines&, const Matrix& /*at*/, const Paint&) {}
    virtual void fill(const Matrix& /*at*/, Box /*to*/, const Paint&) {}
    virtual void veil(const Matrix& /*at*/, Box /*to*/, const Paint&, Point /*centre*/, float /*radius*/) {}  // a fill with a clear circle
    virtual void clip(const Matrix& /*at*/, Box /*to*/) {}                                                    // draws only inside, until
    virtual void unclip() {}
    virtual bool sees(const Matrix& /*at*/, Box) const { return true; }  // whether any of it lies on the screen and in the clip
    virtual bool ready(const Texture&) { return true; }  // it is on the card, or there was time in this frame to bring it there
    virtual void soon(const Texture&) {}                 // will be seen: made in a frame that has nothing else to make
    virtual void hold() {}                               // what is drawn from here on is seen together, or not at all, until
    virtual bool release() { return true; }              // false: some of it is left to the next frame, and so is all
    virtual bool complete() const { return true; }       // nothing has been left to the next frame so far
};
