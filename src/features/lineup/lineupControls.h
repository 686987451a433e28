// What the windows of the line-up have in common, as controls that their layouts hold and that know what to show:
//
//   <godframe name="god" at="24,24"/>                the god weapon that fights along; a tap leads to the others
//   <shape name="shape" at="120,24"/>                the shape that the line-up draws, once studied; a finger on it is told what it gives
//
// Their buttons "partners" and "blessings" tell what those give, as long as a finger holds them:
//
//   tellSummaries(ui);
#pragma once
#include "client/core/events.h"
#include "engine/Layout.h"
#include <optional>

class GodFrame : public Button {
public:
    GodFrame();
    void refresh();  // whenever its window is shown: it hides while there is no god
    bool press(const Touch& touch) override { return tap && Button::press(touch); }
protected:
    void unheld() override {
        ear.reset();
        Button::unheld();
    }
private:
    const Ref<Image> icon;
    const Ref<Digits> level;
    std::optional<Ear> ear;  // of Event_Update_GodInfo
};

class ShapeSign : public Button {
public:
    ShapeSign();
    void refresh();  // after every change of the line-up
private:
    const Ref<Image> icon;
    const Ref<Digits> level;
};

void tellSummaries(const Layout& ui);
