// A tab whose word is given by its window, not by its picture. Open, it is paper, and the word turns to ink.
//
//   <tab name="open" size="244,68"/>          row.button("open")->titled("每日签到");
#include "engine/Layout.h"

namespace {
struct TitledTab : Button {
    void tick(float dt) override {
        Button::tick(dt);
        if (title) title->restyle(selected ? open : closed);
    }
    TextStyle closed, open;
};
}

static Kind<TitledTab> kind("tab", [](TitledTab& tab, const Element& e) {
    AnyKind::find("button")->apply(tab, e);
    tab.closed = tab.open = e.text();
    tab.open.color = e.color("open");
});
