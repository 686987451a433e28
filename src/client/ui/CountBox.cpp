/*
 * Builds the row of buttons around an edit box and keeps one number in bounds, whether it is
 * tapped, held or typed. start sets the limit, go and typed change the number, write shows it and
 * greys the buttons at the ends. changed is called last, so a listener reads the finished state.
 */
#include "CountBox.h"
#include "base/number.h"
#include "engine/Layout.h"
#include <algorithm>

constexpr float Repeat = 1 / 30.f;

CountBox::CountBox() : Node(500, 60) {
    auto button = [this](const char* picture, float x, float wide, const char* title) {
        auto made = make<Button>(std::string("ui/image/common/") + picture + ".png", wide, 60.f);
        if (*title) made->titled(title);
        // x is the left edge while put takes the middle: the plus button at 340, 60 wide, is put
        // at 370.
        made->put(x + wide / 2, 30);
        add(made);
        return made;
    };
    least = button("btn140x80_yellow", 0, 92, "最小");
    less = button("btn_minus", 100, 60, "");
    more = button("btn_plus", 340, 60, "");
    greatest = button("btn140x80_yellow", 408, 92, "最大");
    least->name = "least";
    less->name = "less";
    more->name = "more";
    greatest->name = "greatest";
    auto ground = make<Image>("ui/image/login/green_edit.png", 164.f, 56.f);
    ground->put(250, 30);
    add(ground);
    edit = make<EditBox>(164.f, 56.f);
    edit->whole = true;
    edit->name = "edit";
    edit->put(250, 30);
    edit->style = {.face = Face::Print, .size = 28, .color = rgb(0x1C1A17), .align = 0.5f};
    edit->digits = true;
    edit->most = 5;
    edit->changed = [this] { typed(); };
    add(edit);
    // step and leap are read at the tap, not here, and go catches whatever oversteps the ends.
    least->tap = [this] { go(leap ? number - leap : 1); };
    greatest->tap = [this] { go(leap ? number + leap : limit); };
    less->tap = less->hold = [this] { go(number - step); };
    more->tap = more->hold = [this] { go(number + step); };
    less->again = more->again = Repeat;
    write();
}

void CountBox::start(int count, int most) {
    limit = std::max(most, 0);
    // The lower bound sinks to 0 with the limit, since std::clamp needs low <= high. A count of 5
    // becomes 3 with a limit of 3, and 0 with a limit of 0.
    number = std::clamp(count, std::min(1, limit), limit);
    // These titles are set nowhere else after construction, so leap has to be set before start.
    least->titled(leap ? "-" + std::to_string(leap) : "最小");
    greatest->titled(leap ? "+" + std::to_string(leap) : "最大");
    write();
    if (changed) changed();
}

void CountBox::allow(int most) {
    // An unchanged limit does nothing, so repeated calls neither rewrite the box nor call changed.
    if (std::max(most, 0) != limit) start(count(), most);
}

void CountBox::go(int to) {
    to = std::clamp(to, std::min(1, limit), limit);
    // A finger held on a button at the end of the range doesn't call changed again and again.
    if (to == number) return;
    number = to;
    write();
    if (changed) changed();
}

void CountBox::typed() {
    // Noted now, because write fills the box again.
    bool deleted = edit->text.empty();
    // The limit is applied last and wins over blank: 99 with a limit of 12 gives 12, and a limit
    // of 0 gives 0.
    number = std::min(std::max(int(numberOf(edit->text)), blank), limit);
    write();
    // The number put in is selected, so that the next digit replaces it.
    if (deleted) edit->chooseAll();
    if (changed) changed();
}

void CountBox::write() {
    edit->show(std::to_string(number));
    least->grey = less->grey = number <= std::min(1, limit) ? Yes : AsAbove;
    more->grey = greatest->grey = number >= limit ? Yes : AsAbove;
}

static Kind<CountBox> kind("countbox", [](CountBox& box, const Element&) { box.resize(500, 60); });
