// Something that the mouse's wheel moves in another way than a list, which scrolls: see Stage::wheel.
#pragma once
#include "base/Matrix.h"

struct Wheeled {
    virtual void wheel(Point at, float up) = 0;  // by so many notches, or a part of one
protected:
    ~Wheeled() = default;
};
