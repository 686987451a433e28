// What the windows of the line-up have in common, as controls that their layouts hold and that know what to show:
//
//   <godframe name="god" at="24,24"/>                the god weapon that fights along; a tap leads to the others
//   <shape name="shape" at="120,24"/>                the shape that the line-up draws, once studied; a finger on it is told what it gives
//
// Their buttons "partners" and "blessings" tell what those give, as long as a finger holds them:
//
//   tellSummaries(ui);
#pragma once
#include "engine/Layout.h"

class GodFrame : public Button {
public:
    GodFrame();
    void refresh();  // with its window: it hides while there is no god
    bool press(const Touch& touch) override { return tap && Button::press(touch); }
private:
    const Ref<Image> icon;
    const Ref<Digits> level;
};

class ShapeSign : public Button {
public:
    ShapeSign();
    void refresh();
private:
    const Ref<Image> icon;
    const Ref<Digits> level;
};

void tellSummaries(const Layout& ui);
