// The herald: while the player looks at his city alone, every 40 seconds he calls out what is most urgent, and a touch leads there.
#pragma once
#include "engine/Layout.h"

class qoMainTip {
public:
    explicit qoMainTip(const Layout& main);
    void onSecond();
private:
    void play();
    Layout ui;
    int openTime = 0;  // seconds that he has waited
    const char* link = "";
};
