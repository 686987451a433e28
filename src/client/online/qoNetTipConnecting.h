// The waiting circle: from a request to its answer nothing can be touched. Without an answer it gives up and says so. Each of
// the two connections has its own.
#pragma once
#include "engine/Controls.h"

class qoNetTipConnecting {
public:
    void show();  // or goes on for as long again
    void answered() { hide(); }
    void update();  // each frame
    bool isShow() const { return bool(lock); }
private:
    void hide();
    Ref<Counted> lock;
    Ref<Image> sprite;
    double lastTime = 0;
};
