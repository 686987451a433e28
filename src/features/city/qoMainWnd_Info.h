// Who the player is and how far he has come: the upper left corner of his home.
#pragma once
#include "engine/Layout.h"

class qoMainWnd_Info {
public:
    explicit qoMainWnd_Info(const Layout& main);
    void refresh();
private:
    void showExp();
    void showOffice();
    Layout ui;
};
