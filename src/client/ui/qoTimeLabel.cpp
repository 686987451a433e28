#include "qoTimeLabel.h"
#include "base/clock.h"
#include "engine/Layout.h"
#include "rules/common/texts.h"

static double now() { return double(millisecondNow()) / 1000; }

double qoTimeLabel::left() const { return end < 0 ? 0 : std::max(0.0, end - now()); }

void qoTimeLabel::start(double seconds) {
    end = seconds > 0 ? now() + seconds : -1;
    shown = -1;
    if (end < 0) show(normalTip);
    else write();
}

void qoTimeLabel::setSpecialString(std::string_view text) {
    end = -1;
    show(text);
}

void qoTimeLabel::write() {
    int seconds = int(std::lround(left()));
    if (seconds == shown) return;
    shown = seconds;
    bool hours = form == Auto && seconds > 60;
    show(before + (form == HHMMSS ? SprintfHHMMSS(seconds) : hours ? SprintfHHMM(seconds) : SprintfMMSS(seconds)) + after);
}

void qoTimeLabel::tick(float) {
    if (end < 0) return;
    if (left() > 0) return write();
    clear();
    if (over) over();
}

static Kind<qoTimeLabel> countdown("countdown", [](qoTimeLabel& l, const Element& e) {
    l.restyle(e.text());
    l.before = e["before"];
    l.after = e["after"];
    l.normalTip = e["text"];
    l.form = e["form"] == "ms" ? qoTimeLabel::MMSS : e["form"] == "auto" ? qoTimeLabel::Auto : qoTimeLabel::HHMMSS;
    l.show(l.normalTip);
});
