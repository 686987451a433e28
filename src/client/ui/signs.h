// A house's sign hangs below the box of its button, where a button feels nothing. So a touch on it is felt higher up:
//
//     bool press(const Touch& touch) override { return Button::press(feltAbove(*sign, touch)); }       // and so lift()
#pragma once
#include "engine/Node.h"
#include "engine/Stage.h"

inline Touch feltAbove(const Node& sign, Touch touch) {
    if (!sign.visible || !sign.has(touch.at)) return touch;
    touch.at.y += sign.height;
    touch.start.y += sign.height;
    return touch;
}
