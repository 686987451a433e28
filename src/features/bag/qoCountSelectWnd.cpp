// How many of a thing the player wants: the number at which repeated sweeps stop.
#include "bag.h"
#include "client/ui/CountBox.h"
#include "client/ui/Window.h"

// Lets the player set a number and hands it to the callback of whoever opened the window. Each
// opening replaces the callback of the one before.
class qoCountSelectWnd : public qoBaseWnd {
public:
    void init() override;
    void present(int number, const Picked& then);
private:
    Ref<CountBox> count;
    Picked picked;
};
static Window<qoCountSelectWnd> window("CountSelect", Dark | Outside);
void showCountSelcetWnd(int count, const Picked& picked) { window.show().present(count, picked); }

void qoCountSelectWnd::init() {
    Layout ui = load("xkbi/countselect.xkbi");
    count = ui.get<CountBox>("count");
    count->blank = 0;
    ui.onTap("confirm", [this] {
        // Hidden before the callback runs, so that a window it opens, even this one again, stays
        // open.
        hide();
        picked(count->count());
    });
}

void qoCountSelectWnd::present(int number, const Picked& then) {
    constexpr int Most = 1000;
    picked = then;
    count->start(number, Most);
}
