// A pop-up that celebrates something: its controls appear one after the other, and it can be left once the last one has.
//
//   appear({"title", "avatar", "award", "finish", "close"});
#pragma once
#include "client/ui/Window.h"
#include "client/ui/effects.h"
#include <optional>

class Celebration : public qoBaseWnd {
public:
    bool onBack() override;
protected:
    const Layout& arrange(const char* file);  // its button "finish" leaves the window, too
    void appear(std::initializer_list<const char*> names, float start = 0.5f, float step = 0.25f);
    virtual void left() {}  // what comes after it
    std::optional<Layout> ui;
    Ref<Node> last;  // closed to taps until this one is seen
};

void shine(Node& light);                        // it turns behind what is celebrated
void fillHeroCard(const Layout& ui, int hero);  // his picture, his part in the story and his great skill
void bounceHeroCard(Image& card, int hero);     // he introduces himself
