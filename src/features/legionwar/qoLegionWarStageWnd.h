// The card beside a point that was tapped on the war's map: who holds it, what it yields, and what the player can do there.
#pragma once
#include "engine/Layout.h"

class qoLegionWarStageWnd : public Node {
public:
    qoLegionWarStageWnd();
    void open(int point, Point beside);  // on the screen
    void refresh();
    void update();  // each frame: its buttons follow the clock
private:
    void showRates(const Value& state, bool ours);
    void showBoss();
    void onMove();
    const Layout ui{"xkbi/legionwar_stagewnd.xkbi"};
    int point = 0;
};
