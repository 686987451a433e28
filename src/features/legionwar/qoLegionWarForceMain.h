// What lies over the war's map: the race of the two sides, the clock, the player's own figures and the ways to the war's other windows.
#pragma once
#include "engine/Layout.h"

class qoLegionWarForceMain : public Node {
public:
    qoLegionWarForceMain();
    void refreshDetail(bool takesPart);
    void update();             // each frame
    void spotlight(Point at);  // on the screen
    Function<void()> findSelf;
private:
    void onBlessTouchDown();
    void showBuffs();
    const Layout ui{"xkbi/legionwarforcemain.xkbi"};
    int64_t lastTipReqTime;
    bool takesPart = false;
};
